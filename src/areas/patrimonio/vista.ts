declare module '../../cascara/mundo' {
  interface Vista {
    /** The positions that are unfolded in the securities account. */
    finVal?: Set<string>;
    // The long chart of what one owns: its window, the stretch in view, the point whose detail is open.
    finPatrimVentana?: number;
    finPatrimTramo?: [number, number] | null;
    finPatrimFoto?: string;
    /** The days of the columns drawn: a tap brings only the column. */
    finPatrimFotos?: string[];
    /** Only one's own snapshots, nothing reconstructed. */
    finPatrimSinEstimar?: boolean;
    finSinClase?: string[];
    /** The projection in today's euros. */
    proyEurosDeHoy?: boolean;
  }
}

export {};
