import { type GrupoVence, toque } from '../../cascara';
import { sanidadDeMascotas, textoSanidad } from './estado';

export const vence: GrupoVence = {
  grupo: 'Animales',
  icono: 'pata',
  cosas: () =>
    sanidadDeMascotas().map(({ m, item, e }) => {
      const nombre = `${item.nombre} · ${m.nombre}`;
      return {
        nombre,
        icono: 'salud',
        dias: e.dias,
        estado: e.estado,
        plazo: textoSanidad(e),
        botones: [['Ya está hecho', toque('hecho-sanidad', { id: m.id, k: item.id })]],
        urge: nombre,
      };
    }),
};
