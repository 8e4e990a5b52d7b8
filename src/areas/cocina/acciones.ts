import { type Ctx, guardar, invalidar, mutar, receta, S, type Seccion, toast } from '../../cascara';
import { diasDeLaSesion, hacerBases } from '../../nucleo/cocina/sesion';
import { HUECOS } from '../../nucleo/comida/planificador';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { notaVacios, paraLasBases, planearDias } from '../comida/servicios';
import { basesALaCompra, cambiarMenu } from '../compra/servicios';
import { gastarLoComido } from '../despensa/servicios';
import { accionesMarcha } from './marcha';
import { deSuDia, diasSesion, firmaSesion, fueraEnSesion, marcarSesionVista, sesionS } from './sesion';

const TODO: readonly Seccion[] = ['casa', 'hoy', 'comida', 'compra'];

function planearSesion() {
  // What was seen of the menu goes back with it.
  const planear = () => {
    const hecho = planearDias(diasSesion());
    marcarSesionVista();
    return hecho.vacios;
  };
  const vacios = cambiarMenu('el plan de antes', planear, { claves: ['sesion'] });
  toast(`Menú hecho para esos días${notaVacios(vacios)}`, { conDeshacer: true });
}

const porHacer = (dias: readonly string[]) => hacerBases({ dias, plan: S.plan, ...paraLasBases() });

/** What its bases used leaves the pantry now; their dishes will not take it again. */
function gastarBases({ lotes, plan }: ReturnType<typeof porHacer>) {
  for (const { r, tandas } of lotes) gastarLoComido({ r: r.id, rac: tandas * (r.raciones || 1) });
  S.plan = plan;
}

function gastarSesion(dias: readonly string[]): number {
  gastarBases(porHacer(dias));
  const hechos = dias
    .flatMap(iso => HUECOS.map(hueco => S.plan[iso]?.[hueco]))
    .filter(celda => !!celda?.r && celda.enSesion && !celda.cocinado);
  for (const celda of hechos) {
    gastarLoComido(celda);
    celda!.cocinado = true;
  }
  return hechos.length;
}

/**
 * A session whose bases were bought, and that nobody marked, was cooked on its day, unless one was away. Whoever did not
 * cook takes it back, for good.
 */
export function darPorHecha() {
  const { enLista } = S.sesion ?? {};
  if (!enLista || enLista >= hoyISO()) return;
  S.sesion.enLista = '';
  guardar();
  const bases = porHacer(diasDeLaSesion(enLista));
  if (fueraEnSesion(enLista) || !bases.lotes.length) return;
  mutar('la sesión', ['plan', 'despensa', 'despensaFalto'], TODO, () => gastarBases(bases));
  toast(deSuDia('Doy por hecha la sesión del domingo'), { conDeshacer: true });
}

function sesionHecha() {
  const platos = mutar('la sesión', ['sesion', 'plan', 'despensa', 'despensaFalto'], TODO, () => {
    const sesion = sesionS();
    const yaVisto = sesion.visto === firmaSesion();
    const hechos = gastarSesion(diasSesion());
    // The menu is the same: only that its dishes are made.
    if (yaVisto) marcarSesionVista();
    Object.assign(sesion, { hecha: hoyISO(), enCurso: null, enLista: '' });
    return hechos;
  });
  const adelantado = platos ? ` · ${cuantos(platos, 'plato hecho', 'platos hechos')} para la semana` : '';
  toast(`Apuntado${adelantado}. No te la vuelvo a proponer en unos días`, { conDeshacer: true });
}

function alternarPlato({ iso = '', h }: Ctx) {
  const celda = S.plan[iso]?.[h as HuecoId];
  if (!celda?.r) return;
  if (celda.cocinado) {
    toast('Eso ya está hecho: se cocinó en la sesión');
    return;
  }
  const marcado = !!celda.enSesion;
  cambiarMenu(marcado ? 'quitarlo de la sesión' : 'hacerlo en la sesión', () => {
    if (marcado) delete celda.enSesion;
    else celda.enSesion = true;
  });
  const nombre = receta(celda.r)?.nombre ?? 'Eso';
  toast(`${nombre} ${marcado ? 'se hará su día' : 'se hará en la sesión'}`, { conDeshacer: true });
}

function basesACompra() {
  const { nuevas, ampliadas } = basesALaCompra();
  const mas = ampliadas ? ` y ${cuantos(ampliadas, 'ampliada', 'ampliadas')}` : '';
  toast(nuevas || ampliadas ? `${nuevas} a la lista${mas}` : 'Ya lo tenías todo', {
    conDeshacer: true,
    boton: { accion: 'ir-compra', texto: 'Ver la lista' },
  });
}

export const acciones = {
  ...accionesMarcha,
  'planear-sesion': planearSesion,
  'sesion-hecha': sesionHecha,
  'sesion-plato': alternarPlato,
  'sesion-vista': () => {
    marcarSesionVista();
    invalidar('comida');
  },
  'bases-a-compra': basesACompra,
};
