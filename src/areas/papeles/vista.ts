import type { TipoContrato } from '../../nucleo/hogar/papeles';

declare module '../../cascara/mundo' {
  interface Datos {
    contratos_tipos: {
      tipos: TipoContrato[];
      garantia_meses?: number;
      garantia_minimo_cents?: number;
      garantia_pistas?: string[];
    };
  }
}
