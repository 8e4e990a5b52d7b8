// What goes on with the assistant while the app runs. Nothing of it is saved.

import type { Imagen } from '../../nucleo/asistente/asistente';
import type { Posible } from '../voz/servicios';

interface Momento {
  /** A question is on its way. */
  enviando: boolean;
  /** What has come of its answer. */
  parcial: string;
  /** The model that the last refusal recommended. */
  sugerido: string | null;
  verContexto: boolean;
  /** What the voice can do here; missing until it is known. */
  voz?: Posible;
  dictando: boolean;
  /** An answer is being read aloud. */
  leyendo: boolean;
}
export const _asistente: Momento = {
  enviando: false,
  parcial: '',
  sugerido: null,
  verContexto: false,
  dictando: false,
  leyendo: false,
};

/** Hundreds of kilobytes each: by their description, for as long as the app runs. */
export const _imagenes = new Map<string, Imagen | 'pidiendo'>();
