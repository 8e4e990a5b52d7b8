import type { EstadoEscucha } from './puente';

declare module '../../cascara/mundo' {
  interface Vista {
    /** What the listener last said of itself; null asks it again at the next repaint. */
    _pagosEstado?: (EstadoEscucha & { cargando?: true }) | null;
    /** The apps ticked in the open sheet. */
    pagosElegidos?: string[];
  }
}
