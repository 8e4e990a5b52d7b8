declare module '../../cascara/mundo' {
  interface Vista {
    /** The shop whose lines show. */
    tienda: string;
    /** The batches that were folded or unfolded, by their day. */
    tandaAbierta: Record<string, boolean>;
    /** The price sheet covers the review of prices, and goes back to it. */
    revision?: boolean;
    /** The line of the list that shows its lesser controls. */
    lineaAbierta?: string;
  }
}

export {};
