declare module '../../cascara/mundo' {
  interface Vista {
    /** What is folded at the end of the day is open. */
    tambien: boolean;
  }
}

export {};
