import { type Area, invalidar, pulsa, V } from '../../cascara';
import { accionesAjustes } from './acciones/ajustes';
import { accionesLista } from './acciones/lista';
import { accionesPrecios } from './acciones/precios';
import { bloqueAjustes, renderTiendas } from './ajustes';
import { bloqueLista, renderCompra } from './lista';
import { aprietoSuper, comprasHasta, costeLista, costeRacion, faltanAntesDeCompra } from './servicios';
import './vista';

export const compra: Area = {
  nombre: 'compra',
  vista: { tienda: 'todas', tandaAbierta: {} },
  acciones: { ...accionesLista, ...accionesAjustes, ...accionesPrecios },
  secciones: {
    compra: { pinta: renderCompra, ancla: 'lista', nombre: 'la compra', soloALaVista: true },
  },
  pantallas: { 'aj-compra': renderTiendas },
  bloques: { 'q-lista': bloqueLista, 'aj-compra': bloqueAjustes },
  grupos: [
    {
      caja: 'seg-tienda',
      atributo: 'data-tienda',
      al: tienda => {
        V.tienda = tienda;
        invalidar('compra');
      },
    },
  ],
  intros: [{ campo: '#add-compra', al: () => pulsa('add-compra') }],
  vecinos: { costeLista, aprietoSuper, comprasHasta, costeRacion },
  inspeccion: { faltanAntesDeCompra },
};
