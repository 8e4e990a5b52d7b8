import { type Ctx, invalidar, mutar, receta, S, toast } from '../../cascara';
import { hacerBases } from '../../nucleo/cocina/sesion';
import { meter } from '../../nucleo/comida/congelador';
import { HUECOS } from '../../nucleo/comida/planificador';
import { difDias, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { notaVacios, paraLasBases, planearDias } from '../comida/servicios';
import { basesALaCompra, cambiarMenu } from '../compra/servicios';
import { gastarLoComido } from '../despensa/servicios';
import { accionesMarcha } from './marcha';
import { deAhora, diasSesion, firmaSesion, marcarSesionVista, sesionS } from './sesion';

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

/**
 * What the session used leaves the pantry now; its dishes, and those made of its bases, will not take it again. Tells how
 * many dishes it made.
 */
function gastarSesion(): number {
  const dias = diasSesion();
  const { lotes, plan } = hacerBases({ dias, plan: S.plan, ...paraLasBases() });
  for (const { r, tandas } of lotes) gastarLoComido({ r: r.id, rac: tandas * (r.raciones || 1) });
  S.plan = plan;
  const platos = dias.flatMap(iso =>
    HUECOS.flatMap(hueco => {
      const celda = plan[iso]?.[hueco];
      return celda?.r && celda.enSesion && !celda.cocinado && !celda.comido ? { iso, celda } : [];
    }),
  );
  for (const { iso, celda } of platos) {
    gastarLoComido(celda);
    celda.cocinado = true;
    const { r = '', congelar, rac = receta(r)?.raciones ?? 1 } = celda;
    if (!congelar) continue;
    // On its day they would be frozen for the second time. Another phone of the home gives them the same id.
    const id = `cg${iso}-${r}`;
    S.congelador = meter(S.congelador, { id, r, raciones: congelar, desde: hoyISO() });
    celda.rac = rac - congelar;
    delete celda.congelar;
  }
  return platos.length;
}

/** Told up to three days late, it is the session gone by that was done, on its day: what the screen shows is the next one. */
function diaEnQueSeHizo(): string {
  const { iso, enCurso } = deAhora();
  return !enCurso && difDias(hoyISO(), iso) > 3 ? sumaDias(iso, -7) : hoyISO();
}

function sesionHecha() {
  const claves = ['sesion', 'plan', 'despensa', 'despensaFalto', 'congelador'] as const;
  const platos = mutar('la sesión', claves, ['casa', 'hoy', 'comida', 'compra'], () => {
    const sesion = sesionS();
    const yaVisto = sesion.visto === firmaSesion();
    const hecha = diaEnQueSeHizo();
    const hechos = hecha < hoyISO() ? 0 : gastarSesion();
    // The menu is the same: only that its dishes are made.
    if (yaVisto) marcarSesionVista();
    Object.assign(sesion, { hecha, enCurso: null, enLista: '' });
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
