import { chip, SEMANA } from '../../cascara';
import { DIAS } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { LETRAS } from '../../nucleo/salud/habitos';

/** The weekdays by their letters, as chips to mark; `dato` is the attribute that holds the day. */
export const chipsDeDias = (dato: string, marcados: readonly number[]): Html =>
  html`
    ${SEMANA.map((dia, i) =>
      chip(esc(LETRAS[i]), html`data-${esc(dato)}="${dia}"`, marcados.includes(dia), DIAS[dia]),
    )}
  `;
