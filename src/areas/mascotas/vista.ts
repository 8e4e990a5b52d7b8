import type { TipoMascota } from '../../nucleo/hogar/mascotas';

declare module '../../cascara/mundo' {
  interface Datos {
    mascotas_tipos: { tipos: TipoMascota[] };
  }
}
