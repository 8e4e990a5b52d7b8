import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  conDestello,
  escrito,
  grave,
  guardar,
  invalidar,
  irAPapeles,
  mutar,
  numeroDe,
  type PasoDeshacer,
  type Repintable,
  recordar,
  S,
  toast,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { estadoContrato, estadoGarantia, tipoDelCargo } from '../../nucleo/hogar/papeles';
import { idNuevo } from '../../nucleo/ids';
import type { Contrato, Garantia } from '../../nucleo/tipos/modulos';
import { quitarDocumentoPapeles } from '../finanzas/servicios';
import { adjuntar, acciones as deAdjuntos, ficheroElegido, notaDelFichero } from './adjuntos';
import { contratoDe, delDia, documentosDe, garantiaDe, papeles, recsVivos, tiposContrato } from './estado';
import { hojaContrato, hojaGarantia } from './hojas';

const SECCIONES: readonly Repintable[] = ['hoy', 'mod-papeles', 'todo', 'cabecera'];
const cambiar = (etiqueta: string, cambio: () => void) => mutar(etiqueta, ['papeles'], SECCIONES, cambio);
const pon = (cambio: Partial<typeof S.papeles>) => {
  S.papeles = { ...papeles(), ...cambio };
};

/**
 * Saves a record and then its file, so that it stands whatever the phone makes of that. `paso` is its undo step: another
 * may be the newest one by the time that the file is written.
 */
async function conFichero(paso: PasoDeshacer, tipo: string, ref: string, mes: string, dicho: string) {
  guardar();
  invalidar(...SECCIONES);
  const fichero = ficheroElegido();
  cerrarHoja();
  const guardado = fichero ? await adjuntar(tipo, ref, mes, fichero) : true;
  toast(dicho + notaDelFichero(fichero?.name ?? '', guardado), { conDeshacer: paso });
}

function proximoDe({ nombre, ...c }: Contrato): string {
  const { permanencia, renueva } = estadoContrato({ nombre, ...c }, hoyISO());
  if (permanencia && !permanencia.pasada)
    return `${nombre}: la permanencia acaba ${delDia(permanencia.fecha)}`;
  return renueva ? `${nombre}: renueva ${delDia(renueva.fecha)}` : `${nombre}: apuntado`;
}

function guardarContrato() {
  const datos = {
    tipo: escrito('ct-tipo') || 'otro',
    nombre: escrito('ct-nombre'),
    proveedor: escrito('ct-proveedor'),
    desde: escrito('ct-desde'),
    permanenciaHasta: escrito('ct-perm'),
    notas: escrito('ct-notas'),
    renueva: escrito('ct-renueva') as Contrato['renueva'],
    renuevaEl: escrito('ct-renueva-el'),
    huella: escrito('ct-huella'),
  };
  if (!datos.nombre) return grave('¿Cómo se llama?', 'ct-nombre');
  const viejo = contratoDe(escrito('ct-id'));
  const nuevo: Contrato = { ...viejo, id: viejo?.id ?? idNuevo('ct'), ...datos };
  conDestello(`ct:${nuevo.id}`);
  const paso = recordar(viejo ? 'el contrato' : 'apuntar un contrato', ['papeles'], SECCIONES);
  const { contratos } = papeles();
  pon({ contratos: viejo ? contratos.map(c => (c === viejo ? nuevo : c)) : [...contratos, nuevo] });
  return conFichero(paso, 'contrato', nuevo.id, hoyISO().slice(0, 7), proximoDe(nuevo));
}

function quitarContrato({ id }: Ctx) {
  const c = contratoDe(id);
  if (!c) return;
  const { baja, ...deAlta } = c;
  cambiar(baja ? 'dar de alta el contrato' : 'dar de baja el contrato', () =>
    pon({
      contratos: papeles().contratos.map(uno => (uno === c ? (baja ? deAlta : { ...c, baja: true }) : uno)),
    }),
  );
  cerrarHoja();
  toast(baja ? `${c.nombre}: de alta otra vez` : `${c.nombre}: de baja. Se queda por si vuelve`, {
    conDeshacer: true,
  });
}

function desdeFijo({ k }: Ctx) {
  const rec = recsVivos().find(({ huella }) => huella === k);
  if (!rec) return;
  const { id = 'otro', nombre, renueva } = tipoDelCargo(tiposContrato(), rec) ?? {};
  hojaContrato('', {
    tipo: id,
    nombre: id === 'otro' ? rec.concepto : nombre,
    proveedor: rec.concepto,
    huella: rec.huella,
    renueva: renueva ?? '',
  });
}

function ignorar(k: string | undefined) {
  if (!k) return;
  pon({ ignora: { ...papeles().ignora, [k]: hoyISO() } });
  guardar();
  invalidar('mod-papeles');
}

function guardarGarantia() {
  const que = escrito('ga-que');
  if (!que) return grave('¿Qué es?', 'ga-que');
  const vieja = garantiaDe(escrito('ga-id'));
  const nueva: Garantia = {
    ...vieja,
    id: vieja?.id ?? idNuevo('ga'),
    que,
    comprado: escrito('ga-comprado'),
    meses: Math.min(240, Math.max(1, Math.round(numeroDe('ga-meses') ?? 1))),
    tienda: escrito('ga-tienda'),
    notas: escrito('ga-notas'),
    movId: escrito('ga-mov'),
    cents: Math.max(0, Math.round((numeroDe('ga-importe') ?? 0) * 100)),
  };
  conDestello(`ga:${nueva.id}`);
  const paso = recordar(vieja ? 'la garantía' : 'apuntar una garantía', ['papeles'], SECCIONES);
  const { garantias } = papeles();
  pon({ garantias: vieja ? garantias.map(g => (g === vieja ? nueva : g)) : [...garantias, nueva] });
  const { fin, vigente } = estadoGarantia(nueva, hoyISO());
  const dicho = !fin ? 'apuntada' : vigente ? `cubierto hasta ${delDia(fin)}` : 'la garantía ya acabó';
  return conFichero(paso, 'garantia', nueva.id, (nueva.comprado || hoyISO()).slice(0, 7), `${que}: ${dicho}`);
}

function quitarGarantia({ id }: Ctx) {
  const g = garantiaDe(id);
  if (!g) return;
  cambiar('quitar la garantía', () => {
    for (const doc of documentosDe(g.id)) quitarDocumentoPapeles(doc.id);
    pon({ garantias: papeles().garantias.filter(una => una !== g) });
  });
  cerrarHoja();
  toast(`${g.que}: quitada`, { conDeshacer: true });
}

export const acciones: Acciones = {
  ...deAdjuntos,
  'abrir-papeles': ({ b }) => irAPapeles(b.dataset.t),
  'nuevo-contrato': () => hojaContrato(),
  'ver-contrato': ({ id }) => hojaContrato(id),
  'contrato-desde-fijo': desdeFijo,
  'contrato-fijo-no': ({ k }) => ignorar(k),
  'guardar-contrato': guardarContrato,
  'quitar-contrato': quitarContrato,
  'nueva-garantia': () => hojaGarantia(),
  'ver-garantia': ({ id }) => hojaGarantia(id),
  'garantia-mov-no': ({ id }) => ignorar(id),
  'guardar-garantia': guardarGarantia,
  'quitar-garantia': quitarGarantia,
};
