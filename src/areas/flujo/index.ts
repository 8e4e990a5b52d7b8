import { type Area, vecinos } from '../../cascara';
import { soloVista } from '../finanzas/servicios';
import { CONTROLES_SUPER, estrechar } from './grafico/estado';
import { bloqueSuperGrafico } from './grafico/tarjeta';
import { acciones as deLaTarjeta } from './liquidacion';
import { bloqueFaltaMes, bloquePrevision, acciones as delMes, tarjetaMes } from './mes';
import { vistaFlujo } from './tab';
import { CONTROLES_TENDENCIAS } from './tendencias';

export const flujo: Area = {
  nombre: 'flujo',
  vista: { finCatModo: 'mes', finSinCat: [] },
  acciones: {
    ...soloVista({ ...CONTROLES_SUPER, ...CONTROLES_TENDENCIAS }),
    ...deLaTarjeta,
    ...delMes,
  },
  tramos: {
    super: (desde, hasta) => {
      estrechar(desde, hasta);
      vecinos.renderFinanzas?.();
    },
  },
  vecinos: { vistaFlujo, bloqueSuperGrafico, bloqueFaltaMes, bloquePrevision, tarjetaMes },
};
