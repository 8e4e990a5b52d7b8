declare module '../../cascara/mundo' {
  interface Vista {
    /** The open tab; an old name may stand here until the next repaint. */
    finTab?: string;
    /** The month that the money screens were set to. */
    finMes?: string;
    /** How many shops the queue shows, and the one that is looked at movement by movement. */
    finColaVistos?: number;
    finColaGrupo?: string;
    /** The category whose movements are in view, and their order inside each month. */
    finCatSub?: string;
    finCatOrden?: 'fecha' | 'importe';
    /** How many proposals of each kind are shown. */
    finCuadrarVistos?: Record<string, number>;
    /** The month that is being explained. */
    finMesExplicado?: string;
  }
}

export {};
