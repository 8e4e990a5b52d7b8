// How much of a month's allowance is used, in tokens.

export type Uso = Readonly<Record<string, number>>;

const MESES_GUARDADOS = 3;

export function usoDelMes(uso: Uso | null | undefined, mes: string): number {
  const tokens = Number(uso?.[mes]);
  return tokens > 0 ? tokens : 0;
}

export function apuntaUso(uso: Uso | null | undefined, mes: string, tokens: number): Record<string, number> {
  const nuevo = { ...uso, [mes]: usoDelMes(uso, mes) + (tokens > 0 ? tokens : 0) };
  return Object.fromEntries(Object.entries(nuevo).sort().slice(-MESES_GUARDADOS));
}

/** Without a cap nothing ever reaches it. */
export const topeAlcanzado = (uso: Uso | null | undefined, mes: string, tope = 0): boolean =>
  tope > 0 && usoDelMes(uso, mes) >= tope;
