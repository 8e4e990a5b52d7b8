import type { Destino } from './destinos';

declare module '../../cascara/mundo' {
  interface Vista {
    /** Every place the search finds; forgotten when one comes to the map, and when it changes. */
    destinos?: Destino[] | null;
  }
}
