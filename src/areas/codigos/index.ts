import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { meterCodigo, resolverCodigo } from './escaner';
import './vista';

export const codigos: Area = {
  nombre: 'codigos',
  acciones,
  inspeccion: { resolverCodigo, meterCodigo },
};
