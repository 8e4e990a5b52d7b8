import { type Area, D } from '../../cascara';
import { miembros } from './hogar';
import { completarLoginWeb, haySesion, tokenActual, usarConfig } from './sesion';

export const cuenta: Area = {
  nombre: 'cuenta',
  alCargarDatos: () => usarConfig(D.nube),
  vecinos: { haySesion, tokenActual, miembros, completarLoginWeb },
};
