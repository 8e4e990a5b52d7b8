// What a day asks of the house, how much it bears, and the week ahead.

import { D, memoPintado, S, vecinos } from '../../../cascara';
import { factorAgenda, minutosOcupados } from '../../../nucleo/agenda/calendario';
import * as reglas from '../../../nucleo/casa/tareas';
import { diasSeguidos, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { eventosQueDescargan } from '../../calendario/servicios';
import { tipoDe } from '../../comida/servicios';
import { fueraHoy } from '../../viajes/servicios';
import { historia } from './estado';

/** The tasks awake, the most urgent first. */
export const tareasOrdenadas = (): reglas.Ordenada[] => {
  const hoy = hoyISO();
  return memoPintado(`tareas-orden-${hoy}`, () =>
    reglas.tareasOrdenadas(D.tareas.tareas, { ...historia(), hoy }),
  );
};

/** Never above 1: a busy day only takes away. */
export const factorAgendaDe = (iso: string): number =>
  factorAgenda(minutosOcupados(eventosQueDescargan(), iso));

/** What makes a day bear more or less housework than usual, as the budget line names it. */
const factores = (iso: string): readonly (readonly [que: string, factor: number])[] => [
  ['la energía', vecinos.factorEnergiaDe?.(iso) ?? 1],
  ['el ciclo', vecinos.factorCicloDe?.(iso) ?? 1],
  ['la agenda', factorAgendaDe(iso)],
];

export const factorCasa = (iso: string): number =>
  memoPintado(`casa-factor-${iso}`, () => factores(iso).reduce((total, [, factor]) => total * factor, 1));

/** What was done that day and what fits of the rest. */
export const tareasDeHoy = (iso = hoyISO()): reglas.DelDia[] =>
  memoPintado(`tareas-dia-${iso}`, () =>
    reglas.tareasDeHoy(D.tareas.tareas, {
      ...historia(),
      hoy: iso,
      libre: tipoDe(iso).libre,
      factor: factorCasa(iso),
      deViaje: fueraHoy(iso),
      movidaDe: id => S.tareas[id]?.movida,
    }),
  );

/** Where each task due would fit in the seven days from `desde`. */
export const semanaDeCasa = (desde = sumaDias(hoyISO(), 1)): reglas.DiaDeCasa[] =>
  reglas.semanaDeCasa(D.tareas.tareas, {
    ...historia(),
    dias: diasSeguidos(desde, 7),
    topeDe: iso => reglas.topeDelDia(tipoDe(iso).libre, factorCasa(iso)),
    estaFueraEn: fueraHoy,
  });

export interface PresupuestoCasa {
  tope: number;
  usados: number;
  /** What lowers the budget, and what raises it. */
  menos: string[];
  mas: string;
}

export function presupuestoCasa(
  iso = hoyISO(),
  lista: readonly reglas.DelDia[] = tareasDeHoy(iso),
): PresupuestoCasa {
  const cuentan = factores(iso);
  return {
    ...reglas.presupuestoDe(lista, { libre: tipoDe(iso).libre, factor: factorCasa(iso) }),
    menos: cuentan.filter(([, factor]) => factor < 1).map(([que]) => que),
    mas: cuentan.find(([, factor]) => factor > 1)?.[0] ?? '',
  };
}

export function lineaPresupuesto({ tope, usados, menos, mas }: PresupuestoCasa): Html {
  const porQue = menos.length ? ` · menos por ${menos.join(' y ')}` : mas && ` · más por ${mas}`;
  return html`<p class="hint">${esc(`Hoy caben ${tope} min de casa y la lista lleva ${usados}${porQue}`)}</p>`;
}
