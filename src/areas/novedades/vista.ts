export interface Version {
  version: string;
  titulo?: string;
  /** Where the change is seen: "Casa · Cocina · Recetario". */
  donde?: string;
  lineas?: string[];
}

declare module '../../cascara/mundo' {
  interface Datos {
    cambios: {
      /** Newest first: the first is the version being run. */
      versiones: Version[];
    };
  }
}
