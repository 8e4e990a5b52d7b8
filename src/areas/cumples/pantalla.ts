// Everybody's birthdays, those of the calendar and those noted by hand.

import {
  boton,
  botonAnadir,
  campoLista,
  conActual,
  destelloDe,
  fila,
  filaInterruptor,
  lista,
  modulo,
  pon,
  S,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { elCuando } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { comoSeLlama, ideaPara, type Proximo } from '../../nucleo/hogar/cumples';
import { type Html, html, NADA } from '../../nucleo/html';
import {
  ajustesRegalos,
  cumplesDeGoogle,
  cumplesProximos,
  idDe,
  ideasFestivas,
  regalosPendientes,
  textoCumple,
} from './estado';

const CERCA = 45;
const ANTELACIONES = [3, 5, 7, 10, 14, 21, 30];

const buscar = (texto: string): Html => boton(texto, toque('buscar-cumples'), { clase: 'suave' });

/** Why there may be fewer than one expects. */
function notaDelCalendario(): Html {
  const texto = (que: string) => html`<p class="hint">${esc(que)}</p>`;
  if (!modulo('calendario'))
    return texto(
      'El módulo de Google Calendar está apagado, así que aquí solo está lo que apuntes a mano. Enciéndelo en Ajustes → Perfil.',
    );
  const { eventos = [], cumples = [], vistoCumples } = S.cal ?? {};
  if (!vistoCumples && !eventos.length && !cumples.length)
    return texto(
      'Todavía no he bajado nada de Google. Entra en Google Calendar desde «Todo», marca tus calendarios y toca «Mirar ahora».',
    );
  if (!vistoCumples)
    return html`
      ${texto(
        'Tengo tu agenda pero todavía no he hecho la pasada larga de cumpleaños: la agenda son cinco semanas y un cumpleaños puede caer dentro de once meses. Dale abajo a buscarlos.',
      )}
      ${buscar('Buscar mis cumpleaños')}
    `;
  if (cumplesDeGoogle().length) return NADA;
  return html`
    <p class="hint">
      He mirado un año entero de tu calendario y no he encontrado ningún cumpleaños. Google los guarda <b>en tu calendario principal</b> desde 2024, aunque muchas cuentas conservan uno aparte llamado «Cumpleaños»: comprueba en Google Calendar que los que quieres estén marcados.
    </p>
    ${buscar('Volver a buscarlos')}
  `;
}

function filaCumple(uno: Proximo): Html {
  const { p, dias, fecha } = uno;
  const idea = ideaPara(p, fecha);
  return fila(esc(comoSeLlama(p)), {
    tap: toque('ver-cumple', { id: idDe(p) }),
    guia: dias ? ico('campana', { tam: 20 }) : ico('estrella', { tam: 20, lleno: true }),
    detalle: html`
      ${esc(textoCumple(uno))}
      ${p.origen === 'google' && esc(' · de Google')}
      ${idea && html`<br>${ico('estrella', { tam: 14 })} ${esc(idea)}`}
    `,
    fin:
      dias <= CERCA &&
      html`<span class="pill${!dias && esc(' verde')}">${esc(dias ? `${dias} d` : 'hoy')}</span>`,
    clase: destelloDe(`cu:${idDe(p)}`),
  });
}

const grupo = (titulo: string, cumples: readonly Proximo[]): Html | false =>
  cumples.length > 0 &&
  html`
    <section class="pila">
      <h3 class="grupo">${esc(titulo)}</h3>
      <div class="card">${lista(cumples.map(filaCumple))}</div>
    </section>
  `;

export function tarjetaRegalos(): Html {
  const { on, dias } = ajustesRegalos();
  const pendientes = regalosPendientes().length;
  const ideas = ideasFestivas();
  return html`
    <section class="pila">
      <h3 class="grupo">Regalos</h3>
      <div class="card">
        ${filaInterruptor(
          toque('regalos-on'),
          on,
          'Preguntarme si hace falta regalo',
          'Unos días antes de cada cumpleaños, y también antes de una boda o un aniversario que tengas en el calendario. Se contesta una vez al año por persona.',
          ico('estrella', { tam: 20 }),
        )}
        ${
          on &&
          html`
            ${campoLista(
              'rg-dias',
              'Con cuánta antelación',
              conActual(ANTELACIONES, dias || 10, n => `${cuantos(n, 'día', 'días')} antes`),
              dias || 10,
            )}
            <p class="hint">
              ${esc(
                pendientes
                  ? `Ahora mismo hay ${cuantos(pendientes, 'pendiente', 'pendientes')} en Hoy.`
                  : 'Ahora mismo no hay ninguno pendiente.',
              )}
            </p>
          `
        }
        ${
          ideas.length > 0 &&
          lista(
            ideas.map(({ nombre, que, fecha, idea }) =>
              fila(esc(idea), {
                guia: ico('estrella', { tam: 20 }),
                detalle: esc(`Para ${nombre} · ${que} es ${elCuando(fecha)}`),
              }),
            ),
          )
        }
      </div>
    </section>
  `;
}

export function renderCumples() {
  const todos = cumplesProximos();
  const nota = notaDelCalendario();
  const apuntar = boton('Apuntar un cumpleaños', toque('nuevo-cumple'));
  pon(
    'cumples-cuerpo',
    todos.length
      ? html`
        ${botonAnadir('Apuntar un cumpleaños', toque('nuevo-cumple'))}
        ${nota && html`<div class="card">${nota}</div>`}
        <div class="tablero">
          ${grupo(
            'Los que vienen',
            todos.filter(({ dias }) => dias <= CERCA),
          )}
          ${grupo(
            'Más adelante',
            todos.filter(({ dias }) => dias > CERCA),
          )}
          ${tarjetaRegalos()}
        </div>
      `
      : html`
        ${vacio('campana', 'Todavía no hay ninguno', '', apuntar)}
        ${nota && html`<div class="card">${nota}</div>`}
      `,
  );
}
