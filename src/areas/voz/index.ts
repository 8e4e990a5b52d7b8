import type { Area } from '../../cascara';
import { silencio } from './servicios';

export const voz: Area = { nombre: 'voz', alIrse: silencio };
