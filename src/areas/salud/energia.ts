// The energy of a day: what the user typed, else what Samsung says, else what the app works out.

import { memoPintado, S, vecinos } from '../../cascara';
import { hoyISO, sumaDias, ZONA_CASA, zonaActiva } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import * as nucleo from '../../nucleo/salud/energia';
import { hrvDe, pasosDe, saludDatos, suenoDe } from './datos';

/** What the user's own days are usually like. */
export const baseSalud = (): nucleo.Base =>
  memoPintado('salud-base', () => nucleo.baseDe(saludDatos() ?? {}, zonaActiva(), ZONA_CASA));

const deSamsung = (valor: number, razon: string): nucleo.PuntuacionEnergia => {
  const { id: nivel, nombre: banda } = nucleo.BANDA_SAMSUNG(valor);
  return { valor, razon, nivel, banda, escala: 'samsung' };
};

/** Null where there is nothing to tell it from, and for a day whose night is still to come. */
export const energia = (iso = hoyISO()): nucleo.PuntuacionEnergia | null =>
  memoPintado(`energia:${iso}`, () => {
    const { energiaManual, energiaSamsung } = S.salud ?? {};
    const aMano = energiaManual?.[iso];
    if (aMano) return { ...deSamsung(aMano, 'la que apuntaste de Samsung'), aMano: true };
    const leida = energiaSamsung?.[iso];
    if (leida) return { ...deSamsung(leida, 'la de Samsung Health'), deSamsung: true };
    const datos = saludDatos();
    if (!datos || iso > hoyISO()) return null;
    const noche = suenoDe(iso);
    const ayer = sumaDias(iso, -1);
    // What was done yesterday is paid today.
    const ejercicio = (vecinos.ejercicioDe?.(ayer) ?? []).reduce((suma, { min }) => suma + (min ?? 0), 0);
    const signos = {
      sueno: noche?.min,
      horaDormir: nucleo.horaDormirDe(noche),
      reposo: datos.reposo?.[iso],
      hrv: hrvDe(iso),
      pasos: pasosDe(ayer),
      ejercicio,
    };
    return Object.values(signos).some(Boolean) ? nucleo.energiaDe(signos, baseSalud()) : null;
  });

/** Samsung's score of a day, typed or read. */
export const energiaDeHoy = (iso = hoyISO()): number | null =>
  S.salud?.energiaManual?.[iso] ?? S.salud?.energiaSamsung?.[iso] ?? null;

/** How much housework one's energy allows: 1 is the usual, also while the user does not want it to count. */
export function factorEnergiaDe(iso: string): number {
  const { valor, escala } = energia(iso) ?? {};
  return nucleo.factorEnergia(valor, S.salud, escala);
}

const TONO: Readonly<Record<nucleo.Nivel, string>> = {
  alta: '',
  excelente: '',
  buena: '',
  media: ' ocre',
  regular: ' ocre',
  baja: ' terracota',
  atencion: ' terracota',
};

const ET_NIVEL: Readonly<Record<string, string>> = { alta: 'Buena', media: 'Normal', baja: 'Floja' };
/** The score in a word. */
export const nombreEnergia = ({ banda, nivel }: nucleo.PuntuacionEnergia): string =>
  banda ?? ET_NIVEL[nivel] ?? '';

/** The score in a ring that it fills. */
export const anilloEnergia = (
  { valor, nivel }: nucleo.PuntuacionEnergia,
  { dec = 0, de100 = true } = {},
): Html =>
  html`
    <span class="anillo${esc(TONO[nivel])}" style="--v:${esc(valor)}">
      ${num(valor, dec)}
      ${de100 && html`<small>/100</small>`}
    </span>
  `;
