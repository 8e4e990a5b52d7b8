import { type Area, pulsa } from '../../cascara';
import { accionesHogar } from './acciones';
import { accionesBote } from './bote';
import { accionesRamitas, liquidarRamitas } from './ramitas';
import { accionesReparto } from './reparto';
import './vista';

export const hogar: Area = {
  nombre: 'hogar',
  acciones: { ...accionesHogar, ...accionesReparto, ...accionesRamitas, ...accionesBote },
  grupos: [{ caja: 'bo-entre', atributo: 'data-uid', varios: true }],
  intros: [
    { campo: '#ho-nombre', al: () => pulsa('crear-hogar-ok') },
    { campo: '#ho-codigo', al: () => pulsa('unirse-hogar-ok') },
  ],
  vecinos: { liquidarRamitas },
};
