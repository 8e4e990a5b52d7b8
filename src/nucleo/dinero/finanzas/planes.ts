// What the user decided (caps, goals) turned into answers. No target is ever made up.

import { type Lista, porClave, presentes } from '../../listas';
import { mesDeISO, mesesEntre } from '../../meses';
import { type Categoria, type Centimos, centimos, type Movimiento, type Objetivo } from '../../tipos/dinero';
import { mapaSubs, subDe } from './catalogo';
import { enCents, porCiento, suma } from './importes';

export interface LineaPresupuesto {
  id: string;
  nombre: string;
  icono?: string;
  tope: Centimos;
  usado: Centimos;
  queda: Centimos;
  parte: number;
  pasado: boolean;
}

export function presupuesto(
  topes: Record<string, Centimos> | null | undefined,
  movimientos: Lista<Movimiento>,
  mes: string,
  cats: Lista<Categoria>,
): LineaPresupuesto[] {
  const subs = mapaSubs(cats);
  const padres = new Map((cats ?? []).map(c => [c.id, c]));
  const gastos = presentes(movimientos).filter(m => {
    const sub = subDe(m, subs);
    return mesDeISO(m.fecha) === mes && m.cents < 0 && sub && !sub.traspaso;
  });
  const porPadre = porClave(gastos, m => subDe(m, subs)!.padre);
  return Object.entries(topes ?? {})
    .filter(([, tope]) => tope > 0)
    .map(([id, tope]) => {
      const padre = padres.get(id);
      const usado = suma(porPadre.get(id) ?? [], m => -m.cents);
      return {
        id,
        nombre: padre?.nombre ?? id,
        icono: padre?.icono,
        tope,
        usado,
        queda: centimos(tope - usado),
        parte: porCiento(usado, tope),
        pasado: usado > tope,
      };
    })
    .sort((a, b) => b.parte - a.parte);
}

export interface EstadoObjetivo {
  meta: Centimos;
  lleva: Centimos;
  falta: Centimos;
  parte: number;
  listo: boolean;
  /** Months up to the wanted one, this month and that one counted. */
  mesesQueFaltan: number | null;
  alRitmo: number | null;
  llega: boolean | null;
  aporteNecesario: Centimos | null;
}

export function estadoObjetivo(objetivo: Partial<Objetivo> | null | undefined, hoy: string): EstadoObjetivo {
  const meta = enCents(objetivo?.cents);
  const lleva = enCents(objetivo?.lleva);
  const aporte = enCents(objetivo?.aporteMes);
  const falta = centimos(Math.max(0, meta - lleva));
  const estado: EstadoObjetivo = {
    meta,
    lleva,
    falta,
    parte: meta > 0 ? Math.min(100, porCiento(lleva, meta)) : 0,
    listo: falta === 0,
    mesesQueFaltan: null,
    alRitmo: null,
    llega: null,
    aporteNecesario: null,
  };
  if (!meta || estado.listo) return estado;
  const alRitmo = aporte > 0 ? Math.ceil(falta / aporte) : null;
  if (!objetivo?.para) return { ...estado, alRitmo };
  const quedan = mesesEntre(hoy, objetivo.para) + 1;
  return {
    ...estado,
    alRitmo,
    mesesQueFaltan: quedan,
    llega: quedan > 0 && alRitmo !== null && alRitmo <= quedan,
    aporteNecesario: quedan > 0 ? centimos(Math.ceil(falta / quedan)) : null,
  };
}

/** Months of fixed costs that the cash would cover, with one decimal; null without a known fixed cost. */
export function colchon(
  liquido: number | null | undefined,
  fijoMes: number | null | undefined,
): number | null {
  const fijo = Number(fijoMes) || 0;
  if (fijo <= 0) return null;
  const decimas = ((Number(liquido) || 0) * 10) / fijo;
  return (Math.sign(decimas) * Math.round(Math.abs(decimas))) / 10 + 0;
}
