import type { CatalogoGim } from '../../nucleo/tipos/gimnasio';

declare module '../../cascara/mundo' {
  interface Datos {
    ejercicios: CatalogoGim;
  }
  interface Vista {
    /** The exercise whose tools are out, as "session:place". */
    gimAbierto?: string;
    /** What stands in the fields of a set and is not logged yet, by the id of the field, and its day. */
    gimTecleado?: { iso: string; campos: Record<string, string> };
  }
}
