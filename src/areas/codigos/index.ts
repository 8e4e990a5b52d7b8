import type { Area } from '../../cascara';
import { acciones } from './acciones';
import './vista';

export const codigos: Area = { nombre: 'codigos', acciones };
