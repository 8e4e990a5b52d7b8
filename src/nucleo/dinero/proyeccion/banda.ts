// What surrounds the projected line: how far the market could move it, what each big expense costs in the end, and
// the same figures in today's euros.

import { type Centimos, centimos } from '../../tipos/dinero';
import type { EscenarioResuelto } from './escenario';
import type { Partida } from './partida';
import { type PuntoProyectado, proyectar } from './proyectar';

/** % a year that can be taken out of what is invested. */
export const RETIRO_PCT = 3.5;
/** Beyond twenty years half a year between the nodes is enough. */
const MESES_FINOS = 240;

export interface Banda {
  baja: (Centimos | null)[];
  alta: (Centimos | null)[];
}

export function bandaDe(partida: Partida, esc: EscenarioResuelto, meses: number, volPct: number): Banda {
  const n = Math.max(1, Math.round(meses));
  const sigma = Math.max(0, volPct);
  const paso = n > MESES_FINOS ? 6 : 1;
  const nodo = (k: number): readonly [number, number] | null => {
    const d = sigma / Math.sqrt(k / 12);
    // No growth factor below a loss of everything.
    if (esc.rentPct - d < -100) return null;
    const neto = (mas: number) =>
      proyectar(partida, { ...esc, rentPct: esc.rentPct + mas }, k).final.neto as number;
    const [a, b] = [neto(-d), neto(d)];
    return [Math.min(a, b), Math.max(a, b)];
  };
  const banda: Banda = { baja: [partida.neto], alta: [partida.neto] };
  let [antes, desde]: [readonly [number, number] | null, number] = [[partida.neto, partida.neto], 0];
  for (let k = paso; desde < n; k = Math.min(k + paso, n)) {
    const hasta = Math.min(k, n);
    const ahora = nodo(hasta);
    for (let m = desde + 1; m <= hasta; m++) {
      const entre = (lado: 0 | 1) =>
        m === hasta && ahora
          ? centimos(ahora[lado])
          : antes && ahora
            ? centimos(
                Math.round(antes[lado] + ((ahora[lado] - antes[lado]) * (m - desde)) / (hasta - desde)),
              )
            : null;
      banda.baja.push(entre(0));
      banda.alta.push(entre(1));
    }
    [antes, desde] = [ahora, hasta];
  }
  return banda;
}

export interface Impacto {
  id: string;
  /** Final net worth with the expense minus without it. */
  deltaFinal: Centimos;
  /** No projected month took it. */
  fuera: boolean;
  /** Its month ran out of cash. */
  agota: boolean;
}
export function impactoEventos(partida: Partida, esc: EscenarioResuelto, meses: number): Impacto[] {
  const { serie, final } = proyectar(partida, esc, meses);
  return esc.eventos.map((evento, i) => {
    const sin = proyectar(partida, { ...esc, eventos: esc.eventos.filter((_, j) => j !== i) }, meses);
    const suMes = serie.find(({ mes }) => mes === evento.mes);
    return {
      id: evento.id,
      deltaFinal: centimos(final.neto - sin.final.neto),
      fuera: !serie.some(({ avisos }) => avisos.includes(`evento:${evento.id}`)),
      agota: !!suMes?.avisos.some(aviso => aviso === 'rescate' || aviso === 'descubierto'),
    };
  });
}

const EN_EUROS = ['efectivo', 'invertido', 'inmueble', 'otro', 'deuda', 'bruto', 'neto'] as const;

/** An amount of month `k` in today's euros. */
export const enEurosDeHoy = <T extends number | null>(cents: T, ipcPct: number, k: number): T =>
  (cents === null ? null : Math.round(cents / (1 + ipcPct / 100) ** (k / 12)) + 0) as T;

export const deflactar = (serie: readonly PuntoProyectado[], ipcPct: number): PuntoProyectado[] =>
  serie.map(punto => ({
    ...punto,
    ...Object.fromEntries(EN_EUROS.map(campo => [campo, enEurosDeHoy(punto[campo], ipcPct, punto.k)])),
  }));

/** The years that the axis names, about `objetivo` of them. */
export function etiquetasEje(serie: readonly { mes: string }[], { objetivo = 6 } = {}): string[] {
  const paso = Math.max(1, Math.ceil(serie.length / 12 / objetivo));
  const primero = Number(serie[0]?.mes.slice(0, 4));
  return serie.map(({ mes }, i) => {
    if (i === 0) return 'hoy';
    const anio = Number(mes.slice(0, 4));
    return mes.endsWith('-01') && (anio - primero) % paso === 0 ? String(anio) : '';
  });
}

/** The month in which cash and investments have grown by what a goal still lacks. */
export function mesParaMeta(
  serie: readonly Pick<PuntoProyectado, 'mes' | 'efectivo' | 'invertido'>[] | null | undefined,
  faltaCents: number,
): string | null {
  const [hoy] = serie ?? [];
  if (!hoy) return null;
  const falta = Number(faltaCents) || 0;
  if (falta <= 0) return hoy.mes;
  const tiene = (punto: typeof hoy) => punto.efectivo + punto.invertido;
  return serie!.find(punto => tiene(punto) - tiene(hoy) >= falta)?.mes ?? null;
}

export const rentaDeLoInvertido = (cents: number, pct = RETIRO_PCT): Centimos =>
  centimos(Math.round((cents * pct) / 1200));
