import { listaIndice, pon } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { tarjetaCuenta } from '../cuenta/servicios';
import { tarjetaInstalar } from '../instalar/servicios';
import { renderBusca } from './busca';
import { olvidarDestinos } from './destinos';
import { filasModulos, type GrupoIndice, loQueNoUso } from './modulos';

export const indiceAgrupado = (grupos: readonly GrupoIndice[]): Html =>
  html`
    ${grupos
      .filter(({ filas }) => filas.length)
      .map(
        ({ titulo, filas }) =>
          html`
            <section>
              <h3 class="grupo">${esc(titulo)}</h3>
              <div class="card">${listaIndice(filas)}</div>
            </section>
          `,
      )}
  `;

/** The account has a card in the settings too: a switch touched in one shows in the other. */
export function renderCuenta() {
  // Something changed: a module that was switched on has names to be found by.
  olvidarDestinos();
  pon('aj-cuenta', tarjetaCuenta());
}

export function renderMapa() {
  pon('todo-cuenta', html`${tarjetaInstalar()}${tarjetaCuenta()}`);
  pon('todo-modulos', html`<div class="tablero">${indiceAgrupado(filasModulos())}</div>${loQueNoUso()}`);
  renderBusca();
}
