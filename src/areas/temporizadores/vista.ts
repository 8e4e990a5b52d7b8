import type { Destino } from '../../nucleo/tipos/casa';

declare module '../../cascara/mundo' {
  interface Vista {
    /** The tick that is running. */
    tictac?: ReturnType<typeof setInterval> | null;
    /** The channel on which timers ring, once the phone has said what it can do. */
    canalTemp?: string;
    /** What the strip shows: empty, it is built anew. */
    tiraDe?: string;
    /** What the start chip of each step starts, by step id. */
    chipsReloj?: Record<
      string,
      { min: number; minReceta: number; etiqueta: string; plato: string; ir: Destino | null }
    >;
    /** The sheet that adjusts a timer; `volver`: the recipe it covers, read down to `alto`. */
    ajusteTemp?: { id: number; volver: string | null; alto: number } | null;
    /** What a timer of the free sheet is for. */
    hojaTemp?: { ir: Destino; plato: string; alto: number };
  }
}
