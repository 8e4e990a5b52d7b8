// The dishes that could be made ahead, with a tap each to have the session make them.

import { chip, fila, lista, plegable, rotulo, toque } from '../../cascara';
import type { PlatoCandidato } from '../../nucleo/cocina/sesion';
import { ET_HUECO } from '../../nucleo/comida/planificador';
import { DIAS3, diaSemana } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { avisoDe } from '../comida/servicios';

function comoQueda({ puede, porQue, congelar, enSesion, cocinado }: PlatoCandidato): string {
  if (cocinado) return 'ya hecho en la sesión';
  if (enSesion && puede) return congelar ? 'se hace en la sesión y se congela' : 'se hace en la sesión';
  if (!puede) return porQue;
  return congelar ? 'aguanta congelado' : 'aguanta hasta ese día';
}

function filaPlato(plato: PlatoCandidato): Html {
  const { iso, hueco, nombre, puede, cocinado, enSesion } = plato;
  const texto = enSesion ? 'En la sesión' : 'Hacerlo en la sesión';
  return fila(esc(nombre), {
    guia: rotulo(DIAS3[diaSemana(iso)]!),
    detalle: html`${avisoDe(iso, hueco)}${esc(`${ET_HUECO[hueco]} · ${comoQueda(plato)}`)}`,
    clase: puede ? '' : 'hecha',
    bajo:
      puede &&
      !cocinado &&
      chip(esc(texto), toque('sesion-plato', { iso, h: hueco }), enSesion, `${texto}: ${nombre}`),
  });
}

export function bloqueAdelantar(candidatos: readonly PlatoCandidato[]): Html {
  if (!candidatos.length) return NADA;
  const pueden = candidatos.filter(({ puede }) => puede);
  const no = candidatos.filter(({ puede }) => !puede);
  return html`
    <section>
      <h3 class="grupo">Lo que se puede dejar hecho</h3>
      <div class="card">
        <p class="hint">
          Los platos de esos días que aguantan desde la sesión hasta su día. Lo que marques entra en la coreografía de arriba, se compra para la sesión y ese día solo hay que calentarlo.${
            !candidatos.some(({ enSesion }) => enSesion) && esc(' Nada se marca solo.')
          }
        </p>
        ${pueden.length > 0 && lista(pueden.map(filaPlato))}
        ${plegable({
          clave: 'sesion-nopuede',
          etiqueta: 'Los que no',
          resumen: String(no.length),
          icono: 'info',
          seccion: 'comida',
          html: no.length ? () => lista(no.map(filaPlato)) : '',
        })}
      </div>
    </section>
  `;
}
