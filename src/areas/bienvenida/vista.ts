export interface Respuestas {
  /** The step on screen. */
  n: number;
  /** Kilos. */
  peso: number | null;
  /** Weekdays with time to cook. */
  libres: Set<number>;
  equipo: Map<string, boolean>;
  /** Basics that are not at home. */
  fuera: Set<string>;
}

declare module '../../cascara/mundo' {
  interface Vista {
    /** The welcome's answers so far; null while it is closed. */
    bien?: Respuestas | null;
  }
}
