import { type Area, pulsa, V } from '../../cascara';
import { acciones } from './acciones';
import { bloqueDespensa, renderDespensa } from './despensa';

export const despensa: Area = {
  nombre: 'despensa',
  vista: { buscaDespensa: '' },
  acciones,
  // Ticking on the list changes it with every tap.
  secciones: {
    compra: { pinta: renderDespensa, ancla: 'despensa', nombre: 'la despensa', soloALaVista: true },
  },
  bloques: { 'q-despensa': bloqueDespensa },
  entradas: [
    {
      campo: '#busca-despensa',
      al: campo => {
        V.buscaDespensa = campo.value;
        renderDespensa();
      },
    },
  ],
  intros: [{ campo: '#add-despensa', al: () => pulsa('add-despensa') }],
};
