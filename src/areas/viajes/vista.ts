declare module '../../cascara/mundo' {
  interface Vista {
    /** The proposal that filled the open trip sheet. */
    sugFuera?: string;
  }
}

export {};
