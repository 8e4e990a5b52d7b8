import type { ColorPrenda, TipoPrenda } from '../../nucleo/hogar/armario';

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
    /** Chosen in the wardrobe; they hold for Today too, until one chooses again. */
    armFormal?: number;
    armTemp?: number;
    armLluvia?: boolean;
    /** How often "Otra idea" was tapped today. */
    armOtra?: { dia: string; veces: number };
  }
}
