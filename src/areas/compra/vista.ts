declare module '../../cascara/mundo' {
  interface Vista {
    /** The price sheet covers the review of prices, and goes back to it. */
    revision?: boolean;
    /** The line of the list that shows its lesser controls. */
    lineaAbierta?: string;
  }
}

export {};
