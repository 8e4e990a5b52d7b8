// The next thing of a day that has an hour.

export interface ConHora {
  hora: string;
  que: string;
}
export interface Proximo extends ConHora {
  /** Minutes until then. */
  min: number;
}

const minutosDe = (hora: string): number => {
  const [h = 0, m = 0] = hora.split(':').map(Number);
  return h * 60 + m;
};

/** The earliest that is not past; the first one given, of several at once. */
export const proximoConHora = (cosas: readonly ConHora[], ahora: number): Proximo | null =>
  cosas
    .map(({ hora, que }) => ({ hora: hora.padStart(5, '0'), que, min: minutosDe(hora) - ahora }))
    .filter(({ min }) => min >= 0)
    .sort((a, b) => a.min - b.min)[0] ?? null;

export function enCuanto(min: number): string {
  if (min <= 5) return 'ahora';
  return min < 60 ? `en ${min} min` : `en ${Math.floor(min / 60)} h`;
}
