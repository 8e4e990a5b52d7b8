import type { FichaOFF } from '../../nucleo/compra/codigos';

declare module '../../cascara/mundo' {
  interface Vista {
    /** How many packages of a known product were scanned, while its sheet asks. */
    escaneo?: { pid: string; n: number };
    /** A barcode that nobody has explained yet, with what the open database says of it. */
    escaneado?: { codigo: string } & (FichaOFF | { nombre?: undefined });
  }
}
