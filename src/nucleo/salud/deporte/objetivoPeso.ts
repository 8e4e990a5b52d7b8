import { num } from '../../formato';
import { redondeoA } from '../../redondeo';

/** Energy of a kilo of body weight. */
const KCAL_KILO = 7700;
const MARGEN_KG = 0.5;

export interface AjustePeso {
  /** Energy a day: negative to lose weight. */
  delta: number;
  semanas: number;
  kgSemana: number;
  sentido: 'bajar' | 'subir';
  porque: string;
}
interface Meta {
  kg?: number | null;
  objetivoKg?: number | null;
  /** Per cent of the body weight a week. */
  ritmo?: number | null;
  /** The day's energy without the goal. */
  kcal?: number | null;
  /** No goal asks to eat less than this. */
  minimo?: number;
}

/** What a goal changes in the meals of a day; null when nothing is known or left to change. */
export function ajusteKcal({ kg, objetivoKg, ritmo, kcal, minimo = 0 }: Meta): AjustePeso | null {
  if (!(kg && kg > 0 && objetivoKg && objetivoKg > 0 && kcal && kcal > 0)) return null;
  const falta = objetivoKg - kg;
  if (Math.abs(falta) < MARGEN_KG) return null;
  const r = Math.min(1, Math.max(0.25, Number(ritmo) || 0.5));
  const alDia = Math.round((((kg * r) / 100) * KCAL_KILO) / 7);
  const baja = falta < 0;
  const delta = baja
    ? -Math.min(alDia, Math.round(kcal * 0.25), 750, Math.max(0, kcal - minimo))
    : Math.min(Math.round(alDia * 0.6), Math.round(kcal * 0.15), 400);
  if (!delta) return null;
  const kgSemana = (Math.abs(delta) * 7) / KCAL_KILO;
  return {
    delta,
    semanas: Math.ceil(Math.abs(falta) / kgSemana),
    kgSemana: redondeoA(kgSemana, 2),
    sentido: baja ? 'bajar' : 'subir',
    porque: baja
      ? `Perder un ${num(r, 2)} % del peso a la semana es lo que deja conservar el músculo; más rápido se pierde masa.`
      : 'Para ganar músculo basta un superávit pequeño: más se convierte en grasa.',
  };
}
