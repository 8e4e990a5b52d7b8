// What the screens of committed money share.

import { icoSeguro } from '../../cascara';
import { cts, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { subDe } from '../finanzas/servicios';

export const iconoSub = (sub: string | undefined, siNo = 'info'): Html =>
  icoSeguro(subDe(sub)?.icono ?? siNo, { tam: 20 });

/** An amount at the end of a row; `cola` says what it is for: "/mes". */
export const importe = (cents: number, cola = ''): Html =>
  html`<b class="importe">${cts(cents)}</b>${cola && html`<small>${esc(cola)}</small>`}`;
