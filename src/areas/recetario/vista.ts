declare module '../../cascara/mundo' {
  interface Vista {
    /** What the recipe book shows. */
    filtro: string;
    busca: string;
  }
}

export {};
