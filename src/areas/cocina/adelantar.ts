// The dishes that could be made ahead, with a tap each to have the session make them.

import { chip, fila, lista, plegable, rotulo, S, toque } from '../../cascara';
import type { PlatoCandidato } from '../../nucleo/cocina/sesion';
import { ET_HUECO, sobrasDe } from '../../nucleo/comida/planificador';
import { cabeLaSobra } from '../../nucleo/comida/raciones';
import { DIAS3, diaSemana, fechaCorta } from '../../nucleo/fechas';
import { esc, listar } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { avisoDe } from '../comida/servicios';
import type { CoreografiaSesion } from './sesion';

function comoQueda({ puede, porQue, congelar, enSesion, cocinado }: PlatoCandidato): string {
  if (cocinado) return 'ya hecho en la sesión';
  if (enSesion && puede) return congelar ? 'se hace en la sesión y se congela' : 'se hace en la sesión';
  if (!puede) return porQue;
  return congelar ? 'aguanta congelado' : 'aguanta hasta ese día';
}

/** What is left over of it is cooked in the session as well, and has to keep from then on. */
function lasSobras({ id, iso, r, puede, congelar }: PlatoCandidato, sesionIso: string): string {
  const tarde = sobrasDe(S.plan, id, iso).filter(sobra => !cabeLaSobra(sesionIso, sobra.iso, r));
  if (!puede || congelar || !tarde.length) return '';
  const dias = listar(tarde.map(sobra => fechaCorta(sobra.iso)));
  return ` · las sobras del ${dias}${r.congela ? ', al congelador' : ' no aguantan'}`;
}

function filaPlato(plato: PlatoCandidato, sesionIso: string): Html {
  const { iso, hueco, nombre, puede, cocinado, enSesion } = plato;
  const texto = enSesion ? 'En la sesión' : 'Hacerlo en la sesión';
  return fila(esc(nombre), {
    guia: rotulo(DIAS3[diaSemana(iso)]!),
    detalle: html`
      ${avisoDe(iso, hueco)}
      ${esc(`${ET_HUECO[hueco]} · ${comoQueda(plato)}${lasSobras(plato, sesionIso)}`)}
    `,
    clase: puede ? '' : 'hecha',
    bajo:
      puede &&
      !cocinado &&
      chip(esc(texto), toque('sesion-plato', { iso, h: hueco }), enSesion, `${texto}: ${nombre}`),
  });
}

export function bloqueAdelantar({ candidatas, sesionIso }: CoreografiaSesion): Html {
  if (!candidatas.length) return NADA;
  const pueden = candidatas.filter(({ puede }) => puede);
  const no = candidatas.filter(({ puede }) => !puede);
  return html`
    <section>
      <h3 class="grupo">Lo que se puede dejar hecho</h3>
      <div class="card">
        <p class="hint">
          Los platos de esos días que aguantan desde la sesión hasta su día. Lo que marques entra en la coreografía de arriba, se compra para la sesión y ese día solo hay que calentarlo.${
            !candidatas.some(({ enSesion }) => enSesion) && esc(' Nada se marca solo.')
          }
        </p>
        ${pueden.length > 0 && lista(pueden.map(plato => filaPlato(plato, sesionIso)))}
        ${plegable({
          clave: 'sesion-nopuede',
          etiqueta: 'Los que no',
          resumen: String(no.length),
          icono: 'info',
          seccion: 'comida',
          html: no.length ? () => lista(no.map(plato => filaPlato(plato, sesionIso))) : '',
        })}
      </div>
    </section>
  `;
}
