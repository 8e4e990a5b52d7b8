import { type Area, vecinos } from '../../cascara';
import { CONTROLES_SUPER, estrechar, soloVista } from './grafico/estado';
import { bloqueSuperGrafico } from './grafico/tarjeta';
import { acciones as deLaTarjeta } from './liquidacion';
import { bloqueFaltaMes, bloquePrevision, acciones as delMes, tarjetaMes } from './mes';
import { vistaFlujo } from './tab';
import { CONTROLES_TENDENCIAS } from './tendencias';

const repinta = () => vecinos.renderFinanzas?.();

export const flujo: Area = {
  nombre: 'flujo',
  acciones: {
    ...soloVista({ ...CONTROLES_SUPER, ...CONTROLES_TENDENCIAS }, repinta),
    ...deLaTarjeta,
    ...delMes,
  },
  tramos: {
    super: (desde, hasta) => {
      estrechar(desde, hasta);
      repinta();
    },
  },
  vecinos: { vistaFlujo, bloqueSuperGrafico, bloqueFaltaMes, bloquePrevision, tarjetaMes },
};
