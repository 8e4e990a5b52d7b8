// What is worth knowing on coming home, one message a part of the day. With nothing useful to say, none.

import { enSuDia } from '../cocina/sesion';
import { cuantos, listar } from '../formato';
import type { HuecoId } from '../tipos/comida';

export interface Franja {
  id: string;
  /** Whole hours; the last one does not belong to it. */
  desde: number;
  hasta: number;
  /** At the time of a meal only that meal is told. */
  hueco?: HuecoId;
}
export const FRANJAS: readonly Franja[] = [
  { id: 'comida', desde: 13, hasta: 16, hueco: 'comida' },
  { id: 'cena', desde: 20, hasta: 23, hueco: 'cena' },
  { id: 'tarde', desde: 16, hasta: 20 },
  { id: 'maniana', desde: 7, hasta: 13 },
];

export interface ContextoLlegada {
  plato?: string;
  minutos?: number;
  /** The dish is made from a base of the cooking session, which is on this weekday. */
  base?: boolean;
  sesion?: number;
  tareas?: readonly { nombre: string; minutos?: number }[];
  caducan?: readonly string[];
  /** Pending lines of the shopping list. */
  compra?: number;
  energia?: number | null;
}
export interface Mensaje {
  titulo: string;
  cuerpo: string;
}

const deComer = ({ hueco }: Franja, { plato, minutos, base, sesion }: ContextoLlegada): Mensaje | null =>
  plato
    ? {
        titulo: hueco === 'comida' ? 'Toca comer' : 'Toca cenar',
        cuerpo: [plato, minutos && `${minutos} min`, base && enSuDia('sale de la base del domingo', sesion)]
          .filter(Boolean)
          .join(' · '),
      }
    : null;

export function mensajeDe(franja: Franja, ctx: ContextoLlegada): Mensaje | null {
  if (franja.hueco) return deComer(franja, ctx);
  const { tareas = [], caducan = [], compra = 0, energia } = ctx;
  const n = tareas.length;
  if (caducan.length) {
    const ademas = n ? `. Y hay ${cuantos(n, 'tarea', 'tareas')}` : '';
    return { titulo: 'Gasta esto', cuerpo: `Se te va ${listar(caducan.slice(0, 2))}${ademas}` };
  }
  if (n) {
    const corta = tareas.reduce((a, b) => ((b.minutos ?? 0) < (a.minutos ?? 0) ? b : a));
    return {
      titulo: typeof energia === 'number' && energia < 50 ? 'Si te queda cuerpo' : 'Un rato y fuera',
      cuerpo: `${corta.nombre} · ${corta.minutos ?? 0} min${n > 1 ? ` (y ${n - 1} más)` : ''}`,
    };
  }
  if (compra >= 3)
    return { titulo: 'Nada pendiente en casa', cuerpo: `Te faltan ${compra} cosas de la compra` };
  return null;
}

export interface FicheroPresencia {
  dia: string;
  franjas: (Pick<Franja, 'desde' | 'hasta'> & Mensaje)[];
}
/** Whoever reads it takes the first part of the day that fits, so they stand in order. */
export const ficheroPresencia = (
  dia: string,
  porFranja: (franja: Franja) => ContextoLlegada | null | undefined,
): FicheroPresencia => ({
  dia,
  franjas: FRANJAS.flatMap(franja => {
    const mensaje = mensajeDe(franja, porFranja(franja) ?? {});
    return mensaje ? [{ desde: franja.desde, hasta: franja.hasta, ...mensaje }] : [];
  }).sort((a, b) => a.desde - b.desde),
});
