import { type Area, pulsa, V } from '../../cascara';
import { acciones } from './acciones';
import { bloqueDespensa, hayAlgoAsi, renderDespensa } from './despensa';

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
      campo: '#add-despensa',
      al: campo => {
        V.buscaDespensa = campo.value;
        renderDespensa();
      },
    },
  ],
  intros: [
    {
      campo: '#add-despensa',
      // Who has found something only wants the keyboard out of the way.
      al: campo => (hayAlgoAsi(campo.value) ? campo.blur() : pulsa('add-despensa')),
    },
  ],
};
