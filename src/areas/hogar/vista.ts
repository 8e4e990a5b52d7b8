// What only this area keeps in the holders.

import type { Canje } from '../../nucleo/nube/ramitas';

declare module '../../cascara/mundo' {
  interface Vista {
    /** Whether one asked to see who carries how much. */
    balance?: boolean;
  }
  interface Datos {
    canjes: { canjes: Canje[] };
  }
}
