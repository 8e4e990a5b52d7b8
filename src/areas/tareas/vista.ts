declare module '../../cascara/mundo' {
  interface Vista {
    /** Whose tasks show. */
    deQuien: string;
    /** The months of the open form. */
    tpMeses: Set<number>;
    /** The day on which a chore was last offered along with another. */
    yaQueEstoyDicho?: string;
    /** What the laundry did in the wardrobe, for the next toast. */
    avisoColada?: string;
    /** The list whose sheet is open. */
    listaMenu?: string;
  }
}

export {};
