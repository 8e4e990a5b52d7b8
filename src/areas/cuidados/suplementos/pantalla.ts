// What one takes, and what of the rest would or would not make sense.

import { boton, D, fila, icoSeguro, lista, modulo, pon, toque } from '../../../cascara';
import { esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { type Recomendacion, recomendaciones } from '../../../nucleo/salud/suplementos';
import { ctxSuplementos } from './contexto';
import { catalogoSupl, enDescanso, losQueTomas, pendiente, suplComoSeVive, toma } from './estado';
import { gruposDeSupl, lineaDescansos } from './hoy';

export const EVIDENCIA: Readonly<Record<string, string>> = {
  alta: 'evidencia alta',
  media: 'evidencia media',
  floja: 'evidencia floja',
};
export const evidenciaDe = (cual: string): string => EVIDENCIA[cual] ?? cual;

export function tarjetaMisSuplementos(): Html {
  const grupos = suplComoSeVive();
  const descansos = lineaDescansos();
  if (!grupos.length && !descansos)
    return html`
      <section class="card">
        <h3>Lo que tomas</h3>
        <p class="hint">
          Todavía nada. Marca «Lo tomo» en cualquiera de abajo y te recuerdo a su hora que te toca.
        </p>
      </section>
    `;
  return html`
    <section class="card">
      <div class="card-cab"><h3>Lo que tomas</h3><span class="hint">${toma().length}</span></div>
      ${gruposDeSupl(grupos)}
      ${descansos}
      <p class="hint">
        Toca uno para marcarlo como tomado. La hora y los descansos se cambian desde su ficha.
      </p>
      ${boton('Apuntar días pasados', toque('tomas-pasadas'), { clase: 'suave' })}
    </section>
  `;
}

export const fichaSupl = ({ supl, porque }: Recomendacion): Html =>
  fila(esc(supl.nombre), {
    tap: toque('ver-suplemento', { id: supl.id }),
    guia: icoSeguro(supl.icono, { tam: 20 }),
    detalle: html`${esc(supl.dosis)}<br>${esc(`${mayuscula(porque)} · ${evidenciaDe(supl.evidencia)}`)}`,
    abre: true,
  });

const filaPrescindible = ({ supl, porque }: Recomendacion): Html =>
  fila(esc(supl.nombre), {
    tap: toque('ver-suplemento', { id: supl.id }),
    guia: icoSeguro(supl.icono, { tam: 20 }),
    detalle: esc(mayuscula(porque || supl.prescinde_si)),
    clase: 'vacia',
    abre: true,
  });

const ENCAJAN = 5;

export function renderSuplementos() {
  if (!modulo('suplementos')) return;
  const otros = recomendaciones(catalogoSupl(), ctxSuplementos()).filter(
    ({ supl }) => !toma().includes(supl.id),
  );
  const encajan = otros.filter(({ prescindible }) => !prescindible).slice(0, ENCAJAN);
  const resto = otros.filter(({ prescindible }) => prescindible);
  pon(
    'suplementos',
    html`
      <div class="tablero">
        ${tarjetaMisSuplementos()}
        <section>
          <h3 class="grupo">Lo que encajaría contigo</h3>
          <div class="card">
            ${
              encajan.length
                ? lista(encajan.map(fichaSupl))
                : html`
                  <p class="hint">
                    Nada más, de momento. No es un fallo: con lo que comes y lo que haces, ninguno de los otros aporta lo suficiente como para recomendarlo.
                  </p>
                `
            }
          </div>
        </section>
        <section>
          <h3 class="grupo">Lo que no te hace falta</h3>
          <p class="hint">
            Están aquí a propósito, con el motivo. Saber por qué <b>no</b> necesitas algo vale tanto como lo otro.
          </p>
          <div class="card">${lista(resto.map(filaPrescindible))}</div>
        </section>
        <section class="card">
          <h3>Antes de nada</h3>
          <p class="hint">${esc(D.suplementos?.aviso || 'Nada de esto sustituye a hablar con tu médico.')}</p>
        </section>
      </div>
    `,
  );
}

/** The line under "Salud". */
export function resumenSuplementos(): string {
  const n = toma().length;
  if (!n) return 'Sin ninguno apuntado';
  const faltan = suplComoSeVive()
    .flatMap(({ dentro }) => dentro)
    .filter(pendiente).length;
  const descansan = losQueTomas().filter(({ id }) => enDescanso(id)).length;
  return [
    `${n} ${n === 1 ? 'apuntado' : 'apuntados'}`,
    faltan ? `${faltan} sin tomar hoy` : 'todo tomado hoy',
    descansan > 0 && `${descansan} de descanso`,
  ]
    .filter(Boolean)
    .join(' · ');
}
