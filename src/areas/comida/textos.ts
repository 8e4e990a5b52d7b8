// Words that several food screens share.

import { S, toast } from '../../cascara';
import {
  ALERGENOS,
  combinaDietas,
  ET_DIETA,
  encajaDieta,
  etAlergeno,
  noSeSabeQueLleva,
  yaCocinada,
} from '../../nucleo/comida/planificador';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, listar, mayuscula } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import {
  alergenosDeReceta,
  comensales,
  dietaDelDia,
  platosQueComo,
  vetadosDelDia,
  vetosDelDia,
} from './hogar';

/** For how many one cooks from now on. The menu is never redone behind the user's back. */
export function decirComensales() {
  const n = comensales();
  toast(n === 1 ? 'Cocinamos para ti' : `Cocinamos para ${n}`, {
    boton: { accion: 'rehacer-menu', texto: 'Rehacer el menú' },
  });
}

/** What follows a toast about a menu that left slots empty. */
export const notaVacios = (n: number): string =>
  n > 0 ? ` · ${cuantos(n, 'hueco', 'huecos')} sin plato` : '';

/** What follows a toast about a menu that the pantry does not reach for. */
export function notaFaltan(faltan: readonly { p: string }[] | null | undefined): string {
  const n = new Set((faltan ?? []).map(({ p }) => p)).size;
  if (!n) return '';
  return n === 1 ? ' · antes de la compra falta 1 cosa' : ` · antes de la compra faltan ${n} cosas`;
}

/** What some dishes have that those who eat that day, or live here, cannot: "lleva gluten y huevos", "no es vegano". */
export function porQueNo(platos: readonly Receta[], iso = hoyISO()): string {
  const vetados = vetadosDelDia(iso);
  const lleva = ALERGENOS.filter(
    ({ id }) => vetados.has(id) && platos.some(plato => alergenosDeReceta(plato).includes(id)),
  ).map(({ nombre }) => nombre.toLowerCase());
  if (lleva.length) return `lleva ${listar(lleva)}`;
  const sinSaber = vetados.size ? platos.find(noSeSabeQueLleva) : undefined;
  if (sinSaber) return sinSaber.mia ? 'no tiene apuntado qué lleva' : 'no se sabe qué lleva';
  const dieta = dietaDelDia(iso);
  return platos.every(plato => encajaDieta(yaCocinada(plato, S.perfil.dieta), dieta)) ? '' : `no es ${dieta}`;
}
/** The same of a meal still to come. Of one bought at work no guest eats. */
export function porQueNoEse(iso: string, celda: HuecoPlan | null | undefined): string {
  if (!celda || celda.comido || iso < hoyISO()) return '';
  const platos = platosQueComo(celda).map(({ r }) => r);
  return porQueNo(platos, celda.porHabitual ? '' : iso);
}

/** The same on a line of its own, before the rest. */
export function avisoDe(iso: string, hueco: HuecoId): Html | false {
  const porque = porQueNoEse(iso, S.plan[iso]?.[hueco]);
  return !!porque && html`<em class="urge">${esc(mayuscula(porque))}</em><br>`;
}

/** What follows the name of a meal that somebody cannot eat: " · lleva gluten". */
export function notaPorQueNo(iso: string, hueco: HuecoId): string {
  const porque = porQueNoEse(iso, S.plan[iso]?.[hueco]);
  return porque && ` · ${porque}`;
}

/** What the guests of a date cannot eat: " · sin gluten · vegetariana". */
export function notaVetosDia(iso: string): string {
  const vetos = vetosDelDia(iso);
  if (!vetos) return '';
  const dieta = combinaDietas(S.perfil.dieta, vetos.dieta);
  const partes = (vetos.alergias ?? []).map(id => `sin ${etAlergeno(id).toLowerCase()}`);
  if (dieta !== combinaDietas(S.perfil.dieta, '')) partes.push(ET_DIETA[dieta]);
  return partes.map(parte => ` · ${parte}`).join('');
}
