import type { PasoSesion } from '../../nucleo/cocina/sesion';

declare module '../../cascara/mundo' {
  interface Vista {
    /** The schedule last painted, which the running session goes by. */
    pasosSesion?: readonly PasoSesion[];
  }
}
