import type { TicketCasado } from '../../nucleo/tipos/compra';

declare module '../../cascara/mundo' {
  interface Vista {
    /** The receipt under review. */
    ticket?: TicketCasado;
  }
}
