declare module '../../cascara/mundo' {
  interface Vista {
    /** The shop whose lines show. */
    tienda: string;
    /** The batches that were folded or unfolded, by their day. */
    tandaAbierta: Record<string, boolean>;
    /** Prices are being reviewed, until one says that it is done: after each of them the review is there again. */
    revision?: boolean;
    /** The line of the list that shows its lesser controls. */
    lineaAbierta?: string;
  }
}

export {};
