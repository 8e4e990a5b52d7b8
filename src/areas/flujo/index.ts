import { type Area, vecinos } from '../../cascara';
import { CONTROLES_SUPER, estrechar, soloVista } from './grafico/estado';
import { bloqueSuperGrafico } from './grafico/tarjeta';

const repinta = () => vecinos.renderFinanzas?.();

export const flujo: Area = {
  nombre: 'flujo',
  acciones: { ...soloVista(CONTROLES_SUPER, repinta) },
  tramos: {
    super: (desde, hasta) => {
      estrechar(desde, hasta);
      repinta();
    },
  },
  vecinos: { bloqueSuperGrafico },
};
