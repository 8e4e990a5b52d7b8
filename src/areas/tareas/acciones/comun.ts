import { type Clave, cerrarHoja, invalidar, mutar, toast } from '../../../cascara';
import { refrescarTareas } from '../servicios/lista';

/** Where a change of a task shows. */
export const SECCIONES = ['hoy', 'casa', 'agenda', 'cabecera'] as const;

/** Paints what shows tasks. */
export function alDia() {
  invalidar(...SECCIONES);
}

/** A change made in a sheet, which closes; then it says what came of it, with undo. */
export function cambiar<T>(
  etiqueta: string,
  claves: readonly Clave[],
  cambio: () => T,
  texto: (de: T) => string,
) {
  const de = mutar(etiqueta, claves, SECCIONES, cambio);
  cerrarHoja();
  alDia();
  toast(texto(de), { conDeshacer: true });
}

/** The same, for what changes the very list of tasks. */
export const cambiarLista = (etiqueta: string, claves: readonly Clave[], cambio: () => void, texto: string) =>
  cambiar(
    etiqueta,
    claves,
    () => {
      cambio();
      refrescarTareas();
    },
    () => texto,
  );
