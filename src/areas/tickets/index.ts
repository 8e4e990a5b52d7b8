import type { Area } from '../../cascara';
import { acciones } from './acciones';
import './vista';

export const tickets: Area = { nombre: 'tickets', acciones };
