declare module '../../cascara/mundo' {
  interface Vista {
    /** Whether the account has an encrypted copy: not asked yet, being asked, or "?" when nobody could tell. */
    sincroHay?: boolean | null | '?';
    /** The rescue code, until one says that it is kept. */
    codigoRescate?: string;
  }
}

export {};
