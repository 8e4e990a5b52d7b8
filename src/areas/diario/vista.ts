declare module '../../cascara/mundo' {
  interface Vista {
    /** By day, what was typed in the diary's sheet and not saved yet. */
    diario?: Record<string, { texto: string; animo: string }>;
  }
}

export {};
