import { type Area, D } from '../../cascara';
import { comparte, dominios, hayCasa, miembros, nombreMiembro } from './hogar';
import { haySesion, tokenActual, usarConfig } from './sesion';
import { volverDeEntrar } from './volver';

export const cuenta: Area = {
  nombre: 'cuenta',
  alCargarDatos: () => usarConfig(D.nube),
  alArrancar: volverDeEntrar,
  vecinos: { haySesion, tokenActual, hayCasa, miembros, nombreDe: nombreMiembro, comparte, dominios },
};
