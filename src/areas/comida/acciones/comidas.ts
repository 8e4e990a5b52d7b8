// Taps that say what was eaten, at home or out.

import {
  $,
  $$,
  type Acciones,
  type Ctx,
  cerrarHoja,
  D,
  grave,
  guardar,
  invalidar,
  marcados,
  marcar,
  producto,
  quitarToast,
  receta,
  recordar,
  S,
  seVeHoja,
  toast,
  V,
} from '../../../cascara';
import { alComer } from '../../../nucleo/comida/congelador';
import { MACROS } from '../../../nucleo/comida/macros';
import { ET_HUECO, macrosDe } from '../../../nucleo/comida/planificador';
import { cuantos as enDespensa } from '../../../nucleo/compra/despensa';
import { aCents } from '../../../nucleo/dinero/finanzas';
import { fechaCorta, hoyISO } from '../../../nucleo/fechas';
import { cuantos, enCampo, leerNumero } from '../../../nucleo/formato';
import { ficheroDeFoto } from '../../../nucleo/fotos';
import type { HuecoId, HuecoPlan, Macros } from '../../../nucleo/tipos/comida';
import { enApp, movil } from '../../../plataforma';
import { cambiarMenu, cargoDeFuera, conLaLista } from '../../compra/servicios';
import { gastarLoComido } from '../../despensa/servicios';
import { borrarFotoFuera, fotoDeFuera, olvidarFotoFuera } from '../../fotos/servicios';
import { apuntarComida } from '../../salud/servicios';
import { comensalesDelDia } from '../hogar';
import { claveFoto, hojaFuera, tituloFuera } from '../hojaFuera';
import { desmarcar, LO_DE_UNA_COMIDA, marcarFuera, ponerPlato } from '../hueco';
import { comerEnCasa, comerFuera } from '../plan';
import { notaPorQueNo } from '../textos';
import { aqui, MENU } from './platos';

/** Meals whose energy is on its way to the health records. */
const enviando = new Set<string>();

/**
 * Writes the energy of a meal of today to the health records, once however often it is marked. What is
 * remembered stands apart from the plan, which undo and a new dish replace.
 */
async function apuntarEnergia(iso: string, h: HuecoId, kcal: number): Promise<boolean> {
  const clave = claveFoto(iso, h);
  const hechas = () => (S.salud?.comidas?.dia === iso ? S.salud.comidas.huecos : []);
  if (iso !== hoyISO() || !(kcal > 0) || enviando.has(clave) || hechas().includes(h)) return false;
  enviando.add(clave);
  try {
    if (!(await apuntarComida(kcal))) return false;
    S.salud.comidas = { dia: iso, huecos: [...hechas(), h] };
    guardar();
    return true;
  } finally {
    enviando.delete(clave);
  }
}

function listo() {
  guardar();
  cerrarHoja();
  invalidar('hoy', 'comida', 'compra');
}

async function comido(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = S.plan[iso]?.[h];
  if (!celda?.r) return;
  const paso = recordar(celda.comido ? 'Desmarcar la comida' : 'Marcar la comida', LO_DE_UNA_COMIDA, [
    'hoy',
    'comida',
    'compra',
  ]);
  if (celda.comido) {
    const devuelto = desmarcar(iso, h);
    listo();
    if (devuelto.length) toast('Desmarcada, y devuelto a la despensa', { conDeshacer: true });
    // What still says that it was eaten is no longer so.
    else quitarToast();
    return;
  }
  celda.comido = true;
  const cambios = gastarLoComido(celda, 1, { iso, h });
  const mesa = { iso, comensales: comensalesDelDia(iso), hoy: hoyISO() };
  S.congelador = alComer(S.congelador, celda, mesa);
  listo();

  const plato = receta(celda.r);
  const nombre = plato?.nombre ?? 'Comida';
  const acabados = cambios.filter(({ id }) => !enDespensa(S.despensa, id));
  const despensa = acabados.length
    ? ` Se acabó: ${acabados.map(({ id }) => producto(id).nombre).join(', ')}.`
    : cambios.length
      ? ' Descontado de la despensa.'
      : '';
  const metidas = celda.tomado?.metidas ?? 0;
  const congelador = metidas ? ` ${cuantos(metidas, 'ración', 'raciones')} al congelador.` : '';
  const conFoto = enApp() && !celda.sobras && plato && !S.fotosRecetas[plato.id] && movil.archivos;
  const kcal = Math.round(macrosDe(celda, receta).kcal);
  const apuntada = await apuntarEnergia(iso, h, kcal);
  toast(
    `${apuntada ? `Apuntadas ${kcal} kcal en Health Connect.` : `${nombre}, hecho.`}${despensa}${congelador}`,
    {
      conDeshacer: paso,
      ...(conFoto && { boton: { accion: 'foto-receta', texto: 'Hazle una foto', id: plato.id } }),
    },
  );
}

function fuera(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = S.plan[iso]?.[h];
  cerrarHoja();
  // A meal already noted as eaten out keeps its note.
  if (celda?.fuera && !celda.porHabitual) {
    hojaFuera(iso, h);
    return;
  }
  const paso = recordar('comer fuera', LO_DE_UNA_COMIDA, MENU);
  conLaLista(() => comerFuera([{ iso, hueco: h }]));
  invalidar(...MENU);
  hojaFuera(iso, h);
  paso.alDeshacer = () => {
    if (seVeHoja(tituloFuera(h))) cerrarHoja();
  };
  toast(`${ET_HUECO[h]} del ${fechaCorta(iso)}, fuera`, { conDeshacer: paso });
}

const campo = (id: string) => $<HTMLInputElement>(`#fuera-${id}`);

function elegirTipo({ id, b }: Ctx) {
  const tipo = D.fuera?.tipos.find(uno => uno.id === id);
  if (!tipo) return;
  for (const macro of MACROS) {
    const casilla = campo(macro);
    if (casilla) casilla.value = String(tipo[macro]);
  }
  const euros = campo('eur');
  if (euros && !euros.value && tipo.precio > 0) euros.value = enCampo(tipo.precio);
  marcar($$('#fuera-tipos .chip'), chip => chip === b);
}

async function apuntarFuera(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const leido = (id: string) => Math.max(0, leerNumero(campo(id)?.value) ?? 0);
  const nutricion = Object.fromEntries(MACROS.map(m => [m, Math.round(leido(m))])) as unknown as Macros;
  const [elegido] = marcados('fuera-tipos', 'id');
  const tipo = D.fuera?.tipos.find(({ id }) => id === elegido);
  if (!nutricion.kcal && !tipo) return grave('Elige algo o pon al menos las calorías', 'fuera-kcal');
  const antes = S.plan[iso]?.[h];
  const cents = aCents(leido('eur'));
  const cargo = cents > 0 ? cargoDeFuera(iso) : undefined;
  const movId =
    cents > 0 && antes?.movId && antes.cents === cents ? antes.movId : cargo?.cents === -cents && cargo.id;
  const pendiente = V.fotoFuera?.k === claveFoto(iso, h) ? V.fotoFuera.nombre : undefined;
  const foto = pendiente ?? antes?.foto;
  const detalles: HuecoPlan = {
    ...(tipo && { tipo: tipo.id }),
    nombre: tipo?.nombre ?? 'Fuera de casa',
    nutricion,
    ...(foto && { foto }),
    ...(cents > 0 && { cents }),
    ...(movId && { movId }),
  };
  conLaLista(() => marcarFuera(iso, h, true, detalles));
  V.fotoFuera = null;
  if (antes?.foto !== foto) borrarFotoFuera(ficheroDeFoto(antes?.foto));
  cerrarHoja();
  invalidar(...MENU);
  const apuntadas = await apuntarEnergia(iso, h, nutricion.kcal);
  toast(apuntadas ? `Apuntadas ${nutricion.kcal} kcal en Health Connect` : 'Apuntado');
}

function noApuntar(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  olvidarFotoFuera();
  borrarFotoFuera(ficheroDeFoto(S.plan[iso]?.[h]?.foto));
  conLaLista(() => marcarFuera(iso, h, true));
  cerrarHoja();
  invalidar(...MENU);
  toast('Quitado del menú y recolocado');
}

/** A meal that was going to be eaten out is cooked at home after all. */
function enCasa(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  olvidarFotoFuera();
  const celda = S.plan[iso]?.[h];
  const plato = receta(celda?.r);
  if (celda?.fuera && celda.porHabitual && plato) {
    const ponerlo = () => {
      ponerPlato(iso, h, plato.id);
      const nueva = S.plan[iso]?.[h];
      const rac = comensalesDelDia(iso);
      if (nueva && celda.mas) nueva.mas = celda.mas.map(({ r }) => ({ r, ...(rac > 1 && { rac }) }));
    };
    cambiarMenu('hacerlo en casa', ponerlo, { claves: ['gustos'] });
    toast(`${plato.nombre}, hoy en casa${notaPorQueNo(iso, h)}`, { conDeshacer: true });
    return;
  }
  borrarFotoFuera(ficheroDeFoto(celda?.foto));
  conLaLista(() => comerEnCasa(iso, h));
  guardar();
  invalidar(...MENU);
}

export const comidas: Acciones = {
  comido,
  fuera,
  'que-comi': ctx => hojaFuera(aqui(ctx).iso, aqui(ctx).h),
  'fuera-tipo': elegirTipo,
  'fuera-ok': apuntarFuera,
  'fuera-nada': noApuntar,
  'foto-fuera': ctx => fotoDeFuera(aqui(ctx).iso, aqui(ctx).h),
  dentro: enCasa,
};
