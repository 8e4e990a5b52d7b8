// Who answers, how it behaves, what leaves the device, and how much it may spend.

import {
  boton,
  campo,
  campoLista,
  campoNumero,
  filaInterruptor,
  lista,
  ponCampos,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import {
  CASILLAS,
  fichaDe,
  haceImagenes,
  IDS_CASILLAS,
  MODELOS_IMAGEN,
  PROVEEDORES,
  TURNOS_A_LA_API,
} from '../../nucleo/asistente/asistente';
import { esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { contextoAsistente } from './datos';
import {
  asist,
  claveAsistente,
  manosLibres,
  modeloAsist,
  proponeCosas,
  proveedorAsist,
  usoAsistenteMes,
} from './estado';
import { _asistente } from './momento';

/* Who answers */

/** A model to type, or to pick from those that are known to work. */
const campoModelo = (
  id: string,
  etiqueta: string,
  valor: string,
  vacio: string,
  modelos: readonly string[],
) =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="text"
        id="${esc(id)}"
        list="${esc(id)}-lista"
        autocomplete="off"
        autocapitalize="off"
        spellcheck="false"
        value="${esc(valor)}"
        placeholder="${esc(vacio)}"
      >
      <datalist id="${esc(id)}-lista">
        ${modelos.map(uno => html`<option value="${esc(uno)}"></option>`)}
      </datalist>
    `,
  );

function imagenes(): Html {
  const proveedor = proveedorAsist();
  if (!haceImagenes(proveedor))
    return html`
      <p class="hint">
        ${esc(fichaDe(proveedor).nombre)} no sabe hacer imágenes por esta API. Los gráficos sí: los dibuja la app.
      </p>
    `;
  return html`
    ${campoModelo(
      'as-modelo-img',
      'Modelo de imagen (opcional)',
      asist().modeloImagen ?? '',
      'ninguno: no dibuja imágenes',
      MODELOS_IMAGEN.gemini.modelos,
    )}
    <p class="hint">
      Vacío, el asistente no dibuja imágenes y no las ofrece. Con uno puesto, puede ilustrar una respuesta cuando aporte; se cobra aparte y una imagen cuesta bastante más que un párrafo. Los gráficos no son esto: esos los dibuja la app y no cuestan nada.
    </p>
  `;
}

const cobra = (): Html =>
  proveedorAsist() === 'anthropic'
    ? html`
      <b>Cada pregunta se cobra del saldo de tu cuenta de API en ${esc(fichaDe('anthropic').consola)}</b>, no de tu suscripción de Claude: son cuentas distintas y no hay forma de que una app cargue contra el plan.
    `
    : html`Lo que cobre —o no— depende del cupo del servicio.`;

function quienResponde(): Html {
  const proveedor = proveedorAsist();
  const { nombre, pista, gratis, modelo, modelos } = fichaDe(proveedor);
  const [clave, propio] = [claveAsistente(), proveedor === 'openai_compat'];
  return html`
    <section class="card">
      <h3>${ico('info', { tam: 20 })}Quién responde</h3>
      ${campoLista(
        'as-proveedor',
        'Proveedor',
        Object.entries(PROVEEDORES).map(([id, ficha]) => [id, ficha.nombre]),
        proveedor,
      )}
      <p class="hint">
        ${esc(gratis)}. Hace falta una clave de ese servicio; se guarda en este móvil, una por proveedor.${
          propio &&
          html` El servicio tiene que estar en la lista de sitios permitidos de la app (docs/asistente.md): si no, la llamada sale como «sin red».`
        }
      </p>
      ${
        propio &&
        campo(
          'as-url',
          'URL del servicio (…/v1/chat/completions)',
          html`
            <input
              type="url"
              id="as-url"
              autocomplete="off"
              value="${esc(asist().url)}"
              placeholder="https://ejemplo.es/v1/chat/completions"
            >
          `,
        )
      }
      ${campo(
        'as-clave',
        `Clave de ${nombre}`,
        // With "off" browsers offer the phrase of the encrypted copy here.
        html`
          <input
            type="password"
            id="as-clave"
            autocomplete="new-password"
            value="${esc(clave)}"
            placeholder="${esc(pista)}"
          >
        `,
      )}
      ${!clave && boton('Guardar la clave', toque('as-guardar-clave'), { clase: 'ancho' })}
      ${campoModelo('as-modelo', 'Modelo', modeloAsist(), modelo || 'el nombre del modelo', modelos)}
      ${imagenes()}
      <p class="hint">
        La clave se queda en este móvil: no entra en las copias, en la exportación ni en la nube. ${cobra()} Cuando el saldo o el cupo se acaban, la API lo dice y el asistente se para solo.
      </p>
      ${clave && boton('Quitar la clave', toque('as-quitar-clave'), { clase: 'mini ghost' })}
    </section>
  `;
}

/* The rest */

const comoSePorta = (): Html => html`
  <section class="card">
    <h3>${ico('micro', { tam: 20 })}Cómo se comporta</h3>
    ${lista([
      filaInterruptor(
        toque('as-manos'),
        manosLibres(),
        'Manos libres',
        'Al dictar, manda la pregunta sola, lee la respuesta en voz alta y vuelve a escuchar. Para cocinar. Enciende el micrófono sin que lo pidas cada vez',
      ),
      filaInterruptor(
        toque('as-acciones'),
        proponeCosas(),
        'Que pueda proponer cosas',
        'Botones bajo la respuesta —rehacer un día, añadir a la compra, marcar una tarea—. Nada se hace hasta que los tocas',
      ),
    ])}
    <p class="hint">Dictar necesita permiso de micrófono y la app funciona entera sin él.</p>
  </section>
`;

const queSale = (): Html => html`
  <section class="card">
    <h3>${ico('despensa', { tam: 20 })}Qué sale del móvil</h3>
    ${lista(
      IDS_CASILLAS.map(id =>
        filaInterruptor(toque('as-casilla', { k: id }), !!asist()[id], CASILLAS[id].nombre, CASILLAS[id].de),
      ),
    )}
    <p class="hint">
      El diario y el ciclo no tienen casilla: no salen. La salud y el dinero van apagados y, marcados, salen solo en resumen. Va en cada mensaje, fresco, con la hora, la siguiente comida, cuántos coméis y los últimos ${TURNOS_A_LA_API} mensajes de la conversación; el resto se queda en este móvil.
    </p>
    ${boton(_asistente.verContexto ? 'Ocultar' : 'Ver lo que se enviaría', toque('as-ver-contexto'), { clase: 'mini ghost' })}
    ${_asistente.verContexto && html`<pre class="registro">${esc(contextoAsistente() || '(nada marcado)')}</pre>`}
  </section>
`;

function cuantoGasta(): Html {
  const { tope = 0 } = asist();
  return html`
    <section class="card">
      <h3>${ico('balanza', { tam: 20 })}Cuánto puede gastar</h3>
      ${campoNumero({
        id: 'as-tope',
        etiqueta: 'Tope al mes, en miles de tokens (0 es sin tope)',
        valor: Math.round(tope / 1000),
        entero: true,
      })}
      <p class="hint">
        Este mes llevas <b>${num(usoAsistenteMes())}</b> tokens${tope > 0 && html` de ${num(tope)}`}. Al llegar al tope el asistente deja de responder hasta el mes que viene.
      </p>
    </section>
  `;
}

export const renderAjustesAsistente = () =>
  ponCampos(
    'aj-asistente-cuerpo',
    html`<div class="tablero">${quienResponde()}${comoSePorta()}${queSale()}${cuantoGasta()}</div>`,
  );
