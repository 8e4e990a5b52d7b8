import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  escrito,
  grave,
  guardar,
  invalidar,
  marcados,
  mutar,
  numeroDe,
  type Repintable,
  S,
  toast,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import { type Cumple, comoSeLlama, esDiaDelAnio, proximaFecha } from '../../nucleo/hogar/cumples';
import { idNuevo } from '../../nucleo/ids';
import type { Cumples, Persona } from '../../nucleo/tipos/modulos';
import { sincronizarCalendario } from '../calendario/servicios';
import {
  ajustesRegalos,
  contarEnSuMesa,
  cumplesDeGoogle,
  cumplesDeMano,
  deMano,
  idDe,
  proximoDe,
  regalosPendientes,
} from './estado';
import { hojaCumple, hojaRegalo, hojaVerCumple } from './hojas';

const SECCIONES: readonly Repintable[] = ['hoy', 'agenda', 'mod-cumples', 'todo'];

const cambiar = (etiqueta: string, cambio: () => void) =>
  mutar(etiqueta, ['cumples', 'eventos', 'perfil'], SECCIONES, cambio);
const ponPersonas = (personas: Persona[]) => {
  S.cumples = { ...S.cumples, personas };
};
const cambiaPersona = (id: string, datos: Partial<Persona>) =>
  ponPersonas(cumplesDeMano().map(p => (p.id === id ? { ...p, ...datos } : p)));

/** The entry that goes with somebody of the calendar: it keeps the name found there, for when the date moves. */
const gemela = (p: Cumple, prefijo = 'cu'): Persona => ({
  id: idNuevo(prefijo),
  nombre: comoSeLlama(p),
  dia: p.dia,
  mes: p.mes,
  anio: p.anio,
  regalo: '',
  notas: '',
  ...(p.origen === 'google' && { enGoogle: p.nombre }),
});

function guardarCumple() {
  const nombre = escrito('cu-nombre');
  const [dia, mes] = [numeroDe('cu-dia') ?? 0, Number(escrito('cu-mes'))];
  if (!nombre) return grave('¿De quién es?', 'cu-nombre');
  if (!esDiaDelAnio(dia, mes)) return grave('El día no es un día', 'cu-dia');
  const anio = numeroDe('cu-anio');
  if (anio && anio < 100) return grave('Pon el año con sus cuatro cifras', 'cu-anio');
  const vieja = deMano(escrito('cu-id'));
  const regalo = escrito('cu-regalo');
  const datos = {
    nombre,
    dia,
    mes,
    regalo,
    notas: escrito('cu-notas'),
    dieta: escrito('cu-dieta'),
    anio: anio && anio > 1900 && anio <= Number(hoyISO().slice(0, 4)) ? anio : null,
    alergias: marcados('cu-alergias', 'alergia'),
    avisoDias: Math.min(60, Math.max(0, Math.round(numeroDe('cu-aviso') ?? 0))),
    // An idea left as it was is still for the birthday that it was for.
    regaloPara:
      regalo && regalo === vieja?.regalo
        ? vieja.regaloPara
        : (proximaFecha({ dia, mes }, hoyISO()) ?? undefined),
  };
  cambiar(vieja ? 'editar el cumpleaños' : 'apuntar un cumpleaños', () => {
    if (!vieja) return ponPersonas([...cumplesDeMano(), { id: idNuevo('cu'), ...datos }]);
    cambiaPersona(vieja.id, datos);
    contarEnSuMesa({ ...vieja, ...datos });
  });
  cerrarHoja();
  toast(vieja ? 'Guardado' : `${nombre}: apuntado`, { conDeshacer: true });
}

function quitar({ id }: Ctx) {
  const p = deMano(id);
  if (!p) return;
  cambiar('quitar el cumpleaños', () => ponPersonas(cumplesDeMano().filter(otra => otra.id !== id)));
  cerrarHoja();
  toast(`${p.nombre}: quitado`, { conDeshacer: true });
}

/** Somebody who is only in the calendar gets a card of their own to write on. */
function editar({ id }: Ctx) {
  if (!deMano(id)) {
    const uno = proximoDe(id);
    if (!uno) return;
    const nueva = { ...gemela(uno.p), avisoDias: S.cumples?.avisoDias ?? 3 };
    ponPersonas([...cumplesDeMano(), nueva]);
    guardar();
    invalidar('mod-cumples');
    hojaCumple(nueva.id);
    return;
  }
  hojaCumple(id);
}

async function buscar() {
  toast('Buscando en un año de calendario…');
  await sincronizarCalendario({ forzar: true });
  invalidar('hoy', 'mod-cumples');
  const n = cumplesDeGoogle().length;
  if (n) toast(cuantos(n, 'cumpleaños encontrado', 'cumpleaños encontrados'));
  else grave('No he encontrado ninguno. Mira el Diagnóstico en Ajustes → Mis datos');
}

export const resolver = (clave: string, como: 'si' | 'no') => {
  S.cumples = { ...S.cumples, resueltos: { ...S.cumples.resueltos, [clave]: como } };
};

function noHaceFalta({ k = '' }: Ctx) {
  if (!k) return;
  mutar('la decisión del regalo', ['cumples'], ['hoy', 'mod-cumples'], () => resolver(k, 'no'));
  toast('Vale, este año no', { conDeshacer: true });
}

const ponRegalos = (regalos: Cumples['regalos']) => {
  S.cumples = { ...S.cumples, regalos };
  guardar();
  invalidar('mod-cumples', 'hoy');
};

function preguntar() {
  const { on, dias } = ajustesRegalos();
  ponRegalos({ on: !on, dias: dias || 10 });
  toast(on ? 'Apagado. Lo que tengas apuntado se queda' : 'Te aviso con tiempo de los regalos');
}
export const cambiarAntelacion = ({ value }: HTMLInputElement) =>
  ponRegalos({ on: ajustesRegalos().on, dias: Number(value) });

function guardarRegalo() {
  const [clave, idea] = [escrito('rg-clave'), escrito('rg-idea')];
  const pregunta = regalosPendientes().find(una => una.clave === clave);
  if (!pregunta) {
    cerrarHoja();
    return;
  }
  const { p, fecha } = pregunta;
  cambiar('la idea de regalo', () => {
    resolver(clave, 'si');
    if (!idea) return;
    if (p.origen === 'festivo') {
      const festiva = { nombre: p.nombre, que: p.que ?? '', fecha, idea };
      S.cumples = { ...S.cumples, ideas: { ...S.cumples.ideas, [clave]: festiva } };
      return;
    }
    const suya = { regalo: idea, regaloPara: fecha };
    const mano = deMano(idDe(p));
    if (mano) cambiaPersona(mano.id, suya);
    else ponPersonas([...cumplesDeMano(), { ...gemela(p, 'c'), ...suya }]);
  });
  cerrarHoja();
  toast(idea ? 'Apuntado' : 'Vale', { conDeshacer: true });
}

export const acciones: Acciones = {
  'nuevo-cumple': () => hojaCumple(),
  'ver-cumple': ({ id }) => hojaVerCumple(id),
  'editar-cumple': editar,
  'guardar-cumple': guardarCumple,
  'quitar-cumple': quitar,
  'buscar-cumples': buscar,
  'regalo-no': noHaceFalta,
  'regalo-idea': ({ k }) => hojaRegalo(k),
  'regalos-on': preguntar,
  'guardar-regalo': guardarRegalo,
};
