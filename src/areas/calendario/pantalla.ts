// The screen of Google's calendar. It paints what was last read and never waits.

import { boton, fila, filaInterruptor, invalidar, lista, pon, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { frescura } from '../../nucleo/agenda/calendario';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Cal } from '../../nucleo/tipos/casa';
import { disponible, puentePuede, tokenVivo } from './permiso';

/** Whether the bridge of this deployment can renew permissions; null until it has answered. Asked once a run. */
let puenteVivo: boolean | null = null;
let preguntado = false;
async function mirarPuenteGoogle() {
  if (preguntado) return;
  preguntado = true;
  puenteVivo = await puentePuede();
  if (puenteVivo !== null) invalidar('mod-calendario');
}

const hace = (): string => {
  const edad = frescura(S.cal.visto);
  return edad ? ` · visto ${edad}` : '';
};

/** The line of the map. */
export function resumenCalendario(): string {
  const { cals, fallo } = S.cal;
  if (!cals.length) return 'Sin conectar';
  if (fallo === 'caducado') return 'Hay que volver a entrar';
  return cuantos(cals.length, 'calendario', 'calendarios') + hace();
}

/** What is said of the permission. What connecting said is believed until a renewal fails. */
function conectado(): Html {
  const { token, fallo, eventos } = S.cal;
  const largo = !!token?.largo && fallo !== 'caducado';
  const vale = largo || tokenVivo(S.cal);
  if (!largo) void mirarPuenteGoogle();
  return html`
    ${fila(esc(vale ? 'Conectado' : 'Hay que volver a entrar'), {
      guia: ico(vale ? 'check' : 'aviso', { tam: 20 }),
      detalle: esc(cuantos(eventos.length, 'evento', 'eventos') + (hace() || ' · sin mirar todavía')),
    })}
    ${
      vale
        ? boton('Mirar ahora', toque('cal-refrescar'), { clase: 'suave ancho' })
        : boton('Volver a entrar', toque('cal-conectar'), { clase: 'ancho', apagado: !disponible().ok })
    }
    <p class="hint">
      ${
        largo
          ? esc(
              'El permiso se renueva solo: no hay que volver a tocarlo. Si alguna vez lo quitas desde tu cuenta de Google, aquí se dirá.',
            )
          : html`
            El permiso de Google dura una hora. <b>Mientras tanto sigues viendo lo último que bajó:</b> la agenda no se queda en blanco por eso.${puenteVivo === false && esc(' Este despliegue no puede renovarlo solo.')}
          `
      }
    </p>
  `;
}

export function listaCalendarios(): Html {
  const { todos = [], cals } = S.cal;
  if (!todos.length) return html`<p class="hint">Todavía no se han buscado tus calendarios.</p>`;
  return lista(
    todos.map(({ id, nombre = id, principal }) =>
      filaInterruptor(
        toque('cal-marcar', { id }),
        cals.includes(id),
        nombre,
        principal ? 'Tu calendario principal' : id,
        ico('agenda', { tam: 20 }),
      ),
    ),
  );
}

function cuales(): Html {
  return html`
    <section class="card">
      <h3>Qué calendarios entran</h3>
      <div id="cal-cuales">${listaCalendarios()}</div>
      ${boton('Volver a buscar calendarios', toque('cal-calendarios'), { clase: 'ghost ancho', apagado: !tokenVivo(S.cal) })}
    </section>
  `;
}

export type OpcionCal = keyof Cal['opciones'];
const OPCIONES: readonly (readonly [OpcionCal, icono: string, nombre: string, de: string])[] = [
  [
    'avisos',
    'campana',
    'Avisarme antes',
    'Con la misma antelación que tus eventos. Los de todo el día no avisan.',
  ],
  [
    'fuera',
    'comida',
    'Proponerme comer fuera',
    'Si algo pisa la hora de comer o de cenar, te lo propone en Hoy. No cambia el menú solo.',
  ],
  [
    'casa',
    'casa',
    'Descargar las tareas',
    'Un día lleno de eventos pide menos casa. Nunca más: solo descarga.',
  ],
];

export function renderCalendario() {
  const hay = disponible();
  const enchufado = S.cal.cals.length > 0;
  pon(
    'calendario-cuerpo',
    html`
      <section class="card">
        <p class="hint">
          <b>Solo se lee.</b> Olva no crea, cambia ni borra nada en tu calendario. Lo que baja se guarda en el móvil y solo sale de él cifrado, si sincronizas todo, o con lo que preguntas al asistente, si le dejas ver la agenda; a la casa compartida no va nunca.
        </p>
        ${!hay.ok && html`<p><b>${esc(hay.motivo)}</b></p>`}
        ${enchufado ? conectado() : boton('Conectar mi calendario', toque('cal-conectar'), { clase: 'ancho', apagado: !hay.ok })}
      </section>
      ${
        enchufado &&
        html`
          ${cuales()}
          <section class="card">
            <h3>Qué hace con ellos</h3>
            ${lista(
              OPCIONES.map(([id, icono, nombre, de]) =>
                filaInterruptor(
                  toque('cal-opcion', { id }),
                  S.cal.opciones[id] !== false,
                  nombre,
                  de,
                  ico(icono, { tam: 20 }),
                ),
              ),
            )}
          </section>
          <section class="card">
            ${boton('Desconectar el calendario', toque('cal-desconectar'), { clase: 'peligro ancho' })}
            <p class="hint">
              Se borra la copia local de los eventos y el permiso. Nada de tu calendario de Google se toca.
            </p>
          </section>
        `
      }
    `,
  );
}
