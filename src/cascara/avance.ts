import { avanceDelDia, textoAvance } from '../nucleo/avance';
import { cuantos, esc } from '../nucleo/formato';
import { type Html, html, NADA } from '../nucleo/html';
import type { Viaje } from '../nucleo/tipos/casa';
import { modulo } from './modulos';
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

/** The medicines, supplements and habits that wait for their tick: with any, no sentence says that the day is done. */
export function porMarcar(iso: string): string {
  const { habitos, tomas } = marcas(iso);
  const faltan = (unos: readonly (boolean | undefined)[]) => unos.filter(hecho => !hecho).length;
  const quedan = [
    [vecinos.tomasPorDar?.(iso) ?? 0, 'toma de medicina', 'tomas de medicina'],
    [faltan(tomas), 'suplemento', 'suplementos'],
    [faltan(habitos), 'hábito', 'hábitos'],
  ] as const;
  return quedan.flatMap(([n, uno, varios]) => (n ? cuantos(n, uno, varios) : [])).join(' · ');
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
  const hecho = hechos === total && !porMarcar(iso);
  const texto = hecho ? 'Todo lo de hoy está hecho' : textoAvance(avance);
  return html`
    <div class="avance-dia" role="group" aria-label="Lo de hoy">
      <p class="hint">${esc(texto)}</p>
      <div class="barra" role="img" aria-label="${pct} % hecho"><i style="width:${pct}%"></i></div>
    </div>
  `;
}
