declare module '../../cascara/mundo' {
  interface Vista {
    /** How many buttons of notices, of those pressed while the app was closed, changed something the last time. */
    accionesRecogidas?: number;
  }
}

export {};
