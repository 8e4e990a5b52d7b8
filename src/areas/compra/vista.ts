declare module '../../cascara/mundo' {
  interface Vista {
    /** A guided review of prices is under way. */
    revision?: boolean;
  }
}

export {};
