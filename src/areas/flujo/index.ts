import { type Area, pintaSeccion } from '../../cascara';
import { soloVista } from '../finanzas/servicios';
import { CONTROLES_SUPER, estrechar } from './grafico/estado';
import { acciones as deLaTarjeta } from './liquidacion';
import { acciones as delMes } from './mes';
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
      pintaSeccion('mod-finanzas');
    },
  },
};
