import { avanceDelDia, textoAvance } from '../nucleo/avance';
import { esc } from '../nucleo/formato';
import { type Html, html, NADA } from '../nucleo/html';
import type { Viaje } from '../nucleo/tipos/casa';
import { modulo } from './pagina';
import { vecinos } from './vecinos';

const parte = (que: string, marcas: readonly (boolean | undefined)[]) => ({
  que,
  hechos: marcas.filter(Boolean).length,
  total: marcas.length,
});

const marcas = (iso: string) => ({
  habitos: (modulo('habitos') && vecinos.habitosDeHoy?.(iso).map(h => h.hecho)) || [],
  tomas: (modulo('suplementos') && vecinos.suplDeHoy?.(iso).flatMap(m => m.dentro.map(t => t.hecho))) || [],
});

/** Whether a habit, a supplement or a medicine still waits for its tick: no sentence says then that the day is done. */
export function quedaPorMarcar(iso: string): boolean {
  const { habitos, tomas } = marcas(iso);
  return [...habitos, ...tomas].some(hecho => !hecho) || !!vecinos.tomasPorDar?.(iso);
}

/** The first line of Today: how much of what is ticked by hand is done. Away from home nothing is asked. */
export function lineaAvance(
  iso: string,
  tareas: readonly { hecha?: boolean }[],
  viaje: Viaje | null | undefined,
): Html {
  if (viaje) return NADA;
  const { habitos, tomas } = marcas(iso);
  const avance = avanceDelDia([
    parte(
      'casa',
      tareas.map(t => t.hecha),
    ),
    parte('hábitos', habitos),
    parte('suplementos', tomas),
  ]);
  if (!avance) return NADA;
  const { hechos, total, pct } = avance;
  const texto = hechos === total && !quedaPorMarcar(iso) ? 'Todo lo de hoy está hecho' : textoAvance(avance);
  return html`
    <div class="avance-dia" role="group" aria-label="Lo de hoy">
      <p class="hint">${esc(texto)}</p>
      <div class="barra" role="img" aria-label="${pct} % hecho"><i style="width:${pct}%"></i></div>
    </div>
  `;
}
