// The timer of one step: the running one, or the way to start it.

import { chip, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { minutosDePaso, vencido } from '../../nucleo/cocina/temporizador';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Destino } from '../../nucleo/tipos/casa';
import { temporizadorDePaso } from './servicios/lista';
import { cifraViva } from './servicios/tira';

export interface PasoConReloj {
  paso: string;
  /** What the recipe or the plan gives it. */
  min: number;
  etiqueta: string;
  plato: string;
  /** A recipe to come back to, or any other place. */
  ir: string | Destino;
}

export function chipTemporizador({ paso, min, etiqueta, plato, ir }: PasoConReloj): Html {
  const t = temporizadorDePaso(paso);
  if (t) {
    const acabado = vencido(t, Date.now());
    return chip(
      cifraViva(t),
      toque(acabado ? 'temp-parar' : 'temp-ajustar', { id: String(t.id), k: paso }),
      true,
      acabado ? 'Quitar el temporizador' : 'Cambiar el tiempo',
    );
  }
  if (!(min > 0)) return NADA;
  const mios = minutosDePaso(paso, min, S.tiemposPaso, S.plan);
  const destino = typeof ir === 'string' ? { receta: ir } : ir;
  (V.chipsReloj ??= {})[paso] = { min: mios, minReceta: min, etiqueta, plato, ir: destino };
  const tuyo = mios !== min;
  return chip(
    html`${ico('reloj', { tam: 18 })}${num(mios, 2)}′${tuyo && esc('*')}`,
    toque('temp-paso', { k: paso }),
    undefined,
    `Temporizador de ${cuantos(mios, 'minuto', 'minutos')}${tuyo ? `, tu tiempo; la receta dice ${num(min, 2)}` : ''}`,
  );
}

/** The same chip anew, from what it was painted with. */
export function otraVezElChip(paso: string): Html {
  const empezado = V.chipsReloj?.[paso];
  return empezado
    ? chipTemporizador({ ...empezado, paso, min: empezado.minReceta, ir: empezado.ir ?? {} })
    : NADA;
}
