declare module '../../cascara/mundo' {
  interface Vista {
    /** The open tab; an old name may stand here until the next repaint. */
    finTab?: string;
    /** The month that the money screens were set to. */
    finMes?: string;
  }
}

export {};
