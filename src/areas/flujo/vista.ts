declare module '../../cascara/mundo' {
  interface Vista {
    /** How the categories are drawn, and which are left out. */
    finCatModo: string;
    finSinCat: string[];
    // What the long chart is set to; `normalizaEstado` checks it at every paint.
    finSuperVista?: string;
    finSuperModo?: string;
    finSuperVentana?: number;
    finSuperNivel?: string | null;
    finSuperTramo?: [number, number] | null;
    finSuperMes?: string;
    finSuperApagadas?: string[];
    /** How many movements the detail lists; nothing for the first few. */
    finSuperOps?: number;
    /** The months of the columns drawn: a tap brings only the column. */
    finSuperEtiquetas?: string[];
  }
}

export {};
