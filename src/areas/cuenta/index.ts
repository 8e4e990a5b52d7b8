import { type Area, D } from '../../cascara';
import { comparte, dominios, hayCasa, miembros, nombreMiembro } from './hogar';
import { completarLoginWeb, haySesion, tokenActual, usarConfig } from './sesion';

export const cuenta: Area = {
  nombre: 'cuenta',
  alCargarDatos: () => usarConfig(D.nube),
  vecinos: {
    haySesion,
    tokenActual,
    hayCasa,
    miembros,
    nombreDe: nombreMiembro,
    comparte,
    dominios,
    completarLoginWeb,
  },
};
