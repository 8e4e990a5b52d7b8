import type { CambioEjecutable } from './propuestas';

declare module '../../cascara/mundo' {
  interface Vista {
    /** The menu changes in the sheet that asks for them; what nobody has confirmed is no data. */
    cambiosMenu?: CambioEjecutable[] | null;
  }
}
