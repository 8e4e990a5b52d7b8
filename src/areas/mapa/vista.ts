import type { Destino } from './destinos';

declare module '../../cascara/mundo' {
  interface Vista {
    /** Every place the search finds; forgotten when the map is painted. */
    destinos?: Destino[] | null;
  }
}
