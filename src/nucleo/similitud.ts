import { num } from './formato';
import type { Macros, Receta } from './tipos/comida';

const ESCALAS: Record<keyof Macros, { peso: number; escala: number }> = {
  kcal: { peso: 1, escala: 250 },
  prot: { peso: 1, escala: 25 },
  carb: { peso: 0.35, escala: 40 },
  gras: { peso: 0.35, escala: 15 },
};

/** A recipe's nutrition for one person. */
export function porRacion(receta: Receta): Macros {
  const { kcal = 0, prot = 0, carb = 0, gras = 0 }: Partial<Macros> = receta.nutricion ?? {};
  const n = receta.raciones || 1;
  return { kcal: kcal / n, prot: prot / n, carb: carb / n, gras: gras / n };
}

const macrosDePlato = (plato: Receta | Partial<Macros>): Partial<Macros> =>
  'kcal' in plato ? plato : 'nutricion' in plato ? porRacion(plato) : {};

/** How far apart two dishes are for one person; 0 for the same. */
export function distanciaMacros(a: Receta | Partial<Macros>, b: Receta | Partial<Macros>): number {
  const [ma, mb] = [macrosDePlato(a), macrosDePlato(b)];
  return (Object.keys(ESCALAS) as (keyof Macros)[]).reduce((suma, macro) => {
    const { peso, escala } = ESCALAS[macro];
    return suma + (peso * Math.abs((ma[macro] || 0) - (mb[macro] || 0))) / escala;
  }, 0);
}

const conSigno = (valor: number, unidad: string): string =>
  `${valor > 0 ? '+' : '−'}${num(Math.abs(valor))} ${unidad}`;

/** The difference in words: "+120 kcal", "−60 kcal · +12 g prot.", "casi lo mismo". */
export function desvioLegible(receta: Receta, objetivo: Receta | Partial<Macros> | null | undefined): string {
  if (!objetivo) return '';
  const plato = porRacion(receta);
  const meta = macrosDePlato(objetivo);
  const kcal = Math.round(plato.kcal - (meta.kcal || 0));
  const prot = Math.round(plato.prot - (meta.prot || 0));
  const partes: string[] = [];
  if (Math.abs(kcal) > 40) partes.push(conSigno(kcal, 'kcal'));
  if (Math.abs(prot) > 5) partes.push(conSigno(prot, 'g prot.'));
  return partes.join(' · ') || 'casi lo mismo';
}
