import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html, type Trozo } from '../../nucleo/html';

/** A card of Today: what it is about, how much of it, and the rest. */
export const tarjeta = (icono: string, titulo: string, cuenta: string | number, cuerpo: Trozo): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
        <span class="hint">${esc(cuenta)}</span>
      </div>
      ${cuerpo}
    </section>
  `;
