import type { Area } from '../../cascara';
import { acciones as deLaCartera } from './cartera/confirmar';
import { acciones as delBroker } from './cartera/leer';
import { acciones as deLaCuenta, cambios as enLaCuenta } from './cuenta';
import { acciones as delLote, cambios as enElLote } from './lote/previa';
import { acciones as delExtracto, cambios as enElExtracto } from './previa';
import { acciones as deLaTarjeta } from './tarjeta';
import { acciones as deTraer } from './traer';
import './vista';

export const extractos: Area = {
  nombre: 'extractos',
  acciones: {
    ...deTraer,
    ...delExtracto,
    ...deLaTarjeta,
    ...deLaCuenta,
    ...delLote,
    ...delBroker,
    ...deLaCartera,
  },
  cambios: [...enElExtracto, ...enLaCuenta, ...enElLote],
};
