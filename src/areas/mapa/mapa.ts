import { filasIndice, pon, V } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { tarjetaCuenta } from '../cuenta/servicios';
import { tarjetaInstalar } from '../instalar/servicios';
import { renderBusca } from './busca';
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
              <div class="card"><div class="lista">${filasIndice(filas)}</div></div>
            </section>
          `,
      )}
  `;

export function renderMapa() {
  // Something changed: a module that was switched on has names to be found by.
  V.destinos = null;
  const cuenta = tarjetaCuenta();
  pon('todo-cuenta', html`${tarjetaInstalar()}${cuenta}`);
  // The account has a card in the settings too: a switch touched in one shows in the other.
  pon('aj-cuenta', cuenta);
  pon('todo-modulos', html`<div class="tablero">${indiceAgrupado(filasModulos())}</div>${loQueNoUso()}`);
  renderBusca();
}
