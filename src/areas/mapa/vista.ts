import type { Destino } from './destinos';

declare module '../../cascara/mundo' {
  interface Vista {
    /** Every place the search finds; forgotten on entering the map. */
    destinos?: Destino[] | null;
  }
}
