import { type Area, S } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeMascotas } from './avisos';
import { resumenMascotas, sanidadDeMascotas } from './estado';
import { vence } from './vence';

export const mascotas: Area = {
  nombre: 'mascotas',
  modulos: {
    mascotas: {
      icono: 'pata',
      nombre: 'Animales',
      de: 'Sus tareas entran en Casa con las demás, y su cartilla avisa como la ITV.',
      palabras: 'mascotas perro gato veterinario vacunas',
      enMapa: () => ({
        destino: 'mod-seres',
        familia: 'casa',
        resumen: resumenMascotas(),
        punto: sanidadDeMascotas().length ? 'ambar' : '',
        vacia: !S.mascotas.length,
      }),
    },
  },
  acciones,
  vence: [vence],
  avisos: { cartilla: avisosDeMascotas },
};
