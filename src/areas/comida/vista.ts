import type { Html } from '../../nucleo/html';
import type { Receta, RefHueco } from '../../nucleo/tipos/comida';

declare module '../../cascara/mundo' {
  interface Vista {
    /** Where a dish being moved comes from. */
    swap?: RefHueco | null;
    /** What the search of the open "add something" sheet looks among, and how it writes a row. */
    listaMas?: { otras: readonly Receta[]; fila: (receta: Receta) => Html } | null;
    /** By date and slot, the dishes that "something else here" has taken away. */
    rechazadas?: Record<string, Set<string>>;
    /** A photograph taken for the eating-out sheet and not saved yet; `k` is its date and slot. */
    fotoFuera?: { k: string; nombre: string } | null;
  }
}
