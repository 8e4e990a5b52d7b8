import { difDias, MESES } from '../../fechas';
import type { Nivel } from '../../tipos/casa';
import { inicioDeVentana } from './estado';

/** Frequencies to choose from, in days. */
export const FRECS = [1, 2, 3, 4, 5, 7, 10, 14, 21, 30, 45, 60, 90, 120, 180, 365] as const;
export const CARGAS: readonly (readonly [Nivel, string])[] = [
  [1, 'suave'],
  [2, 'normal'],
  [3, 'de las gordas'],
];
export const IMPORTANCIAS: readonly (readonly [Nivel, string])[] = [
  [1, 'si no se hace, no pasa nada'],
  [2, 'conviene'],
  [3, 'innegociable'],
];

export function textoFrec(dias: number): string {
  if (dias === 1) return 'cada día';
  if (dias === 7) return 'cada semana';
  if (dias === 14 || dias === 21) return `cada ${dias / 7} semanas`;
  if (dias < 25 || (dias < 60 && Math.abs(dias - 30) > 7)) return `cada ${dias} días`;
  if (dias < 340) {
    const meses = Math.round(dias / 30.4);
    return meses <= 1 ? 'cada mes' : `cada ${meses} meses`;
  }
  const anios = Math.round(dias / 365);
  return anios <= 1 ? 'cada año' : `cada ${anios} años`;
}

/** "mayo y junio"; the months in the order of the year. */
export function mesesTexto(meses: readonly number[]): string {
  const nombres = [...new Set(meses)].sort((a, b) => a - b).map(mes => MESES[mes - 1] ?? '');
  const ultimo = nombres.pop() ?? '';
  return nombres.length ? `${nombres.join(', ')} y ${ultimo}` : ultimo;
}

export interface Ritmo {
  cada: number;
  veces: number;
  ultima: string;
  /** Days more than the frequency asks; null without one. */
  desvio: number | null;
  /** So much slower that the frequency may be the one that is wrong. */
  holgado: boolean | null;
}

/**
 * How often something is really done; null with fewer than three days, one of which may be a guess. `meses`: what is
 * only due in some months is not late over the others.
 */
export function ritmoReal(
  hechas: readonly (string | null | undefined)[] | null | undefined,
  frec?: number | null,
  meses: readonly number[] = [],
): Ritmo | null {
  const dias = [...new Set(hechas)].filter(dia => !!dia).sort() as string[];
  if (dias.length < 3) return null;
  // What comes once a year has no gaps within a season.
  const temporada = (dia: string) => meses.length > 0 && (frec ?? 0) < 365 && inicioDeVentana(meses, dia);
  const saltos = dias
    .slice(1)
    .flatMap((dia, i) => (temporada(dia) === temporada(dias[i]!) ? difDias(dias[i]!, dia) : []))
    .filter(salto => salto > 0);
  if (!saltos.length) return null;
  const cada = Math.round(saltos.reduce((suma, salto) => suma + salto, 0) / saltos.length);
  return {
    cada,
    veces: dias.length,
    ultima: dias.at(-1)!,
    desvio: frec ? cada - frec : null,
    holgado: frec ? cada > frec * 1.3 : null,
  };
}
