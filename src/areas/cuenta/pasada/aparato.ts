import type { Documento } from '../../../estado';
import type { Documentos } from '../firestore';

/** What a pass asks of the device that it runs on. */
export interface Aparato {
  /** The document of this moment: it may be another one after each wait. */
  doc(): Documento;
  /** The door by which a cloud changes it, and stores it. */
  fundir(une: (S: Documento) => Documento): boolean;
  nube: Documentos;
  hoy(): string;
  ahora(): string;
}

/** Who writes much meanwhile is met again at the next pass. */
export const INTENTOS = 5;
