// What the stored plan holds, as the screens ask for it. It changes nothing, and needs no planner.

import { receta, S, V } from '../../cascara';
import { diasDe7, HUECOS, macrosDe, platosDe } from '../../nucleo/comida/huecos';
import { planDeRaciones } from '../../nucleo/comida/raciones';
import { diasSeguidos, hoyISO, lunesDe, sumaDias } from '../../nucleo/fechas';
import type { HuecoId, HuecoPlan, Macros, Receta, RefHueco } from '../../nucleo/tipos/comida';
import { comensales, comensalesDelDia } from './hogar';

export { diasDe7 } from '../../nucleo/comida/huecos';

/** The Monday of the planned week. */
export const lunesBase = (): string => S.semana || lunesDe(hoyISO());

export const lunesVista = (): string => sumaDias(lunesBase(), 7 * V.semana);
/** Whether a week holds anything: an outing that emptied a day leaves the menu of the others. */
export const hayMenu = (lunes: string): boolean => huecosDeSemana(lunes).length > 0;

const enDias = (dias: readonly string[]): (RefHueco & { celda: HuecoPlan })[] =>
  dias.flatMap(iso =>
    HUECOS.flatMap(hueco => {
      const celda = S.plan[iso]?.[hueco];
      return celda ? { iso, hueco, celda } : [];
    }),
  );
/** What a week holds, in the order in which it is eaten. */
export const huecosDeSemana = (lunes: string) => enDias(diasDe7(lunes));

/** For how many a dish is cooked next: for the guests of that day too. */
export function comensalesDeReceta(id: string): number {
  const porVenir = Object.keys(S.plan).filter(iso => iso >= hoyISO());
  const proxima = enDias(porVenir.sort()).find(({ celda }) =>
    platosDe(celda, receta).some(({ r, sobra }) => r.id === id && !sobra),
  );
  return proxima ? comensalesDelDia(proxima.iso) : comensales();
}
/** Portions to cook: those chosen on the recipe's sheet, else those that suit so many diners. */
export const racDe = (plato: Receta, diners = comensalesDeReceta(plato.id)): number =>
  V.rac[plato.id] ?? planDeRaciones(plato, diners).rac;

export const esFijado = (hueco: HuecoPlan | null | undefined): boolean =>
  !!hueco?.fijo && !!hueco.r && (!hueco.sobras || !!hueco.congelada);
export const fijadosDesde = (lunes: string, desde = lunes): { iso: string; h: HuecoId }[] =>
  huecosDeSemana(lunes)
    .filter(({ iso, celda }) => iso >= desde && esFijado(celda))
    .map(({ iso, hueco }) => ({ iso, h: hueco }));

/** Whether all the meals of a date are eaten out: there is nothing to plan. */
export const todoFuera = (iso: string): boolean => HUECOS.every(hueco => S.plan[iso]?.[hueco]?.fuera);
/** Whether a date has dishes. */
export const hayPlatos = (iso: string): boolean =>
  enDias([iso]).some(({ celda }) => !!celda.r && !celda.fuera);

/** What one person gets from a day, eaten or not. */
export function nutriDia(iso: string): Macros {
  const suma: Macros = { kcal: 0, prot: 0, carb: 0, gras: 0 };
  for (const { celda } of enDias([iso])) {
    const macros = macrosDe(celda, receta);
    for (const macro of ['kcal', 'prot', 'carb', 'gras'] as const) suma[macro] += macros[macro];
  }
  return suma;
}

/** The next day, within a week, on which something is cooked with a product. */
export const diaQueUsa = (p: string): string | null => {
  const hoy = hoyISO();
  const dias = diasSeguidos(hoy, 7);
  const usa = ({ celda }: { celda: HuecoPlan }) =>
    platosDe(celda, receta).some(({ r, sobra }) => !sobra && r.ingredientes.some(i => i.p === p));
  return enDias(dias).find(usa)?.iso ?? null;
};

/** The first meal of a week whose dish opens a package of that product. */
export function huecoQueAbre(lunes: string, p: string): { iso: string; h: HuecoId } | null {
  const abre = huecosDeSemana(lunes).find(
    ({ celda }) => !celda.sobras && receta(celda.r)?.ingredientes.some(i => i.p === p),
  );
  return abre ? { iso: abre.iso, h: abre.hueco } : null;
}
