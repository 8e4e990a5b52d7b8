declare module '../../cascara/mundo' {
  interface Vista {
    /** A guided review of prices is under way. */
    revision?: boolean;
    /** The line of the list that shows its lesser controls. */
    lineaAbierta?: string;
  }
}

export {};
