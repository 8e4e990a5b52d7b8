import type { FamiliaAvisos } from '../../cascara';
import { avisosDePapeles as suenan } from '../../nucleo/avisos/hogar';
import { venceDePapeles } from './estado';

export const avisosDePapeles: FamiliaAvisos = {
  tipo: 'papel',
  suenan: calendario => suenan(venceDePapeles(60), calendario),
};
