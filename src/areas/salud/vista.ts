declare module '../../cascara/mundo' {
  interface Vista {
    /** What the readings show: which block, and how many days up to today. */
    salud?: { tab: string; rango: number };
  }
}

export {};
