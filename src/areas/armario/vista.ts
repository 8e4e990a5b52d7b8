import type { ColorPrenda, TipoPrenda } from '../../nucleo/hogar/armario';

/** What was chosen for a day; it counts for no other. */
export interface EleccionRopa {
  dia: string;
  formalidad?: number;
  temperatura?: number;
  lluvia?: boolean;
}

declare module '../../cascara/mundo' {
  interface Datos {
    prendas_tipos: {
      partes: { id: string; nombre: string }[];
      formalidades: { id: number; nombre: string }[];
      tipos: TipoPrenda[];
      colores: ColorPrenda[];
    };
  }
  interface Vista {
    armTab?: string;
    /** Tomorrow's date while the proposals are for tomorrow. */
    armDia?: string | null;
    armElecciones?: EleccionRopa[];
    /** How often "Otra idea" was tapped today. */
    armOtra?: { dia: string; veces: number };
  }
}
