import type { Alergeno } from '../../nucleo/tipos/comida';

/** What the open form of an own product has marked, beside its fields. */
export interface FormularioProducto {
  basico: boolean;
  /** Someone said that it contains none of the fourteen allergens. */
  ninguno: boolean;
  alergenos: Set<Alergeno>;
}

declare module '../../cascara/mundo' {
  interface Vista {
    buscaDespensa: string;
    np?: FormularioProducto;
  }
}
