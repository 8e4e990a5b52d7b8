// What this area adds to the view and to the data files.

import type { DatosHabitos, DatosSuplementos, TipoBotiquin } from '../../nucleo/tipos/cuidados';

declare module '../../cascara/mundo' {
  interface Datos {
    suplementos: DatosSuplementos;
    habitos: DatosHabitos;
    botiquin_tipos: { tipos: TipoBotiquin[] };
  }
  interface Vista {
    /** A day further back, in the sheet of past doses. */
    tomasDia?: string;
    /** The habit whose sheet is open, and the weekdays chosen in it. */
    habito?: { id: string; dias: Set<number> };
  }
}
