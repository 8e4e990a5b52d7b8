import type { DatosDeportes } from '../../nucleo/tipos/cuidados';

declare module '../../cascara/mundo' {
  interface Datos {
    deportes: DatosDeportes;
  }
}
