import type { DiaPlan, HuecoId, HuecoPlan, Plan, RefHueco } from '../../tipos/comida';
import type { LineaCompra, ParaQue } from '../../tipos/compra';
import type { Huellas } from '../../tipos/hogar';
import { mismo } from './contenido';
import { claveCompra, hija } from './entradas';

/** A meal of the plan: null was emptied by somebody. */
export type Celda = HuecoPlan | null | undefined;

export interface CambioPlan extends RefHueco {
  antes: Celda;
  ahora: Celda;
}

const huecosDe = (dia: DiaPlan | null | undefined): HuecoId[] => Object.keys(dia ?? {}) as HuecoId[];

/** A plan of all days of both, each meal as `celda` says. One that is undefined is left out. */
export const porHuecos = (uno: Plan, otro: Plan, celda: (iso: string, hueco: HuecoId) => Celda): Plan =>
  Object.fromEntries(
    Object.keys({ ...uno, ...otro }).map(iso => {
      const huecos = huecosDe({ ...uno[iso], ...otro[iso] }).map(
        hueco => [hueco, celda(iso, hueco)] as const,
      );
      return [iso, Object.fromEntries(huecos.filter(([, queda]) => queda !== undefined))];
    }),
  );

/** Meal by meal: what only the other side has planned, and of two different ones the other's where `remotoGana`. */
export function fusionarPlan(
  local: Plan | null | undefined,
  remoto: Plan | null | undefined,
  { hoy = '', remotoGana = false }: { hoy?: string; remotoGana?: boolean } = {},
): { plan: Plan; cambios: CambioPlan[] } {
  const plan: Plan = { ...local };
  const cambios: CambioPlan[] = [];
  for (const [iso, diaRemoto] of Object.entries(remoto ?? {})) {
    if (iso < hoy) continue;
    const dia: DiaPlan = { ...plan[iso] };
    for (const hueco of huecosDe({ ...dia, ...diaRemoto })) {
      const [antes, ahora] = [dia[hueco], diaRemoto[hueco]];
      const falta = !(hueco in dia);
      if ((!falta && !remotoGana) || mismo(antes ?? null, ahora ?? null)) continue;
      if (ahora === undefined) delete dia[hueco];
      else dia[hueco] = ahora;
      if (!falta) cambios.push({ iso, hueco, antes, ahora });
    }
    plan[iso] = dia;
  }
  return { plan, cambios };
}

/**
 * The menu with what there was at home on days gone by that this device does not know, or has planned only afterwards:
 * by it one reckons what is left in the pantry. The same object when there is nothing of the kind.
 */
export function conLoQueHubo(plan: Plan, hogar: Plan, hoy: string): Plan {
  const vividos: Plan = {};
  for (const [iso, diaDelHogar] of Object.entries(hogar)) {
    if (iso >= hoy) continue;
    const dia = plan[iso];
    if (!dia) {
      vividos[iso] = diaDelHogar;
      continue;
    }
    const hubo = Object.entries(diaDelHogar).filter(([hueco, alli]) => {
      const aqui = dia[hueco as HuecoId];
      const seSupuso = aqui?.tarde && !aqui.comido;
      return seSupuso && alli?.r && (alli.r !== aqui.r || !alli.tarde);
    });
    if (hubo.length) vividos[iso] = { ...dia, ...Object.fromEntries(hubo) };
  }
  return Object.keys(vividos).length ? { ...plan, ...vividos } : plan;
}

/** Whether the dish that a leftover is of stands in the plan. */
export const estaSuPlato = (plan: Plan, { r, de = '' }: HuecoPlan): boolean =>
  Object.values(plan[de] ?? {}).some(celda => celda?.r === r && !celda?.sobras);

/**
 * Without the leftovers of dishes that nobody is going to cook: one side dropped the dish, the other kept its leftovers.
 * `loHabia` tells whether the dish was to be there at all.
 */
export function sinSobrasHuerfanas(plan: Plan, loHabia: (sobra: HuecoPlan) => boolean): Plan {
  return Object.fromEntries(
    Object.entries(plan).map(([iso, dia]) => {
      const quedan = Object.entries(dia).filter(([, celda]) => {
        const deNevera = celda?.sobras && !celda.congelada && !celda.comido;
        return !deNevera || !loHabia(celda) || estaSuPlato(plan, celda);
      });
      return [iso, Object.fromEntries(quedan)];
    }),
  );
}

/**
 * The list without what was put in it here for dishes that `plan` has no more: two have planned the same week, and passed
 * their menus to the list. What the home has agreed on and still asks for stays, and so does what was bought.
 */
export function sinLoDeOtroMenu(
  { plan: antes, compra = [] }: { plan?: Plan; compra?: LineaCompra[] },
  plan: Plan,
  hogar: { acordado: Huellas | undefined; compra: readonly LineaCompra[] },
): LineaCompra[] {
  const seSirve = (dia: DiaPlan | undefined, r: string) =>
    Object.values(dia ?? {}).some(celda => celda?.r === r || celda?.mas?.some(plato => plato.r === r));
  const yaNoSeSirve = ({ iso, r }: ParaQue) => seSirve(antes?.[iso], r) && !seSirve(plan[iso], r);
  const delHogar = new Set(hogar.compra.map(claveCompra));
  const quedan = compra.filter(linea => {
    const { hecho, manual, para = [] } = linea;
    const clave = claveCompra(linea);
    const loPideElHogar = delHogar.has(clave);
    if (hecho || manual || (loPideElHogar && hija(hogar.acordado, clave))) return true;
    // The home asks for it too, for its own dishes: here it goes as soon as one dish is gone.
    return loPideElHogar ? !para.some(yaNoSeSirve) : !para.length || !para.every(yaNoSeSirve);
  });
  return quedan.length < compra.length ? quedan : compra;
}

/** Whether one eats something else: that it was eaten, cooked or pinned meanwhile changes no menu. */
export const otroPlato = (antes: Celda, ahora: Celda): boolean =>
  (antes?.r ?? '') !== (ahora?.r ?? '') || !!antes?.fuera !== !!ahora?.fuera;
