import type { DatosCarrera, PasoGuia, SesionDelDia } from '../../nucleo/salud/carrera';

export interface Guia {
  pasos: PasoGuia[];
  /** The current step; as many as there are steps once it is over. */
  i: number;
  /** Seconds into the step, as of the last tick. */
  seg: number;
  marcha: boolean;
  /** The instant from which the step counts. */
  t0: number | null;
  nombre: string;
  sesion: SesionDelDia;
}

declare module '../../cascara/mundo' {
  interface Datos {
    carrera: DatosCarrera;
  }
  interface Vista {
    guia?: Guia;
    guiaTimer?: ReturnType<typeof setInterval> | null;
    /** Whether the bridge offers Strava; null while it is asked. */
    stravaHay?: boolean | null;
  }
}
