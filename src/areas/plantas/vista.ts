import type { TipoPlanta } from '../../nucleo/hogar/plantas';

declare module '../../cascara/mundo' {
  interface Datos {
    plantas_tipos: { tipos: TipoPlanta[] };
  }
}
