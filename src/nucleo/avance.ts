// How much of what is ticked by hand today is done. It counts and judges nothing.

export interface ParteAvance {
  /** As it reads in the breakdown: "casa". */
  que: string;
  hechos: number;
  total: number;
}
export interface Avance {
  hechos: number;
  total: number;
  pct: number;
  partes: ParteAvance[];
}

/** Adds up the parts that have something due; null when none has. */
export function avanceDelDia(partes: readonly ParteAvance[]): Avance | null {
  const vivas = partes
    .filter(parte => Number(parte.total) > 0)
    .map(({ que, hechos, total }) => ({
      que,
      hechos: Math.min(Number(hechos) || 0, Number(total)),
      total: Number(total),
    }));
  if (!vivas.length) return null;
  const hechos = vivas.reduce((suma, parte) => suma + parte.hechos, 0);
  const total = vivas.reduce((suma, parte) => suma + parte.total, 0);
  return { hechos, total, pct: Math.round((hechos / total) * 100), partes: vivas };
}

export function textoAvance(avance: Avance | null): string {
  if (!avance) return '';
  const { hechos, total, partes } = avance;
  const desglose = partes.length > 1 ? partes.map(p => `${p.que} ${p.hechos}/${p.total}`) : [];
  return [`${hechos} de ${total} hechas`, ...desglose].join(' · ');
}
