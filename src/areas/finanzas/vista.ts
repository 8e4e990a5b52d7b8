declare module '../../cascara/mundo' {
  interface Vista {
    /** The month that the money screens were set to. */
    finMes?: string;
  }
}

export {};
