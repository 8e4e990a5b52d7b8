/** Sorts texts, days and hours by their characters. */
export const compara = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);
