// The account's card, which stands on the map and at the top of the settings.

import { boton, comparte, fila, filaInterruptor, modulo, S, toque, vecinos } from '../../cascara';
import { MODO_DEMO } from '../../estado';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { clavesDe } from '../../nucleo/nube/perfil';
import type { Cuenta } from '../../nucleo/tipos/hogar';
import { sinSitio } from './firestore';
import { disponible, sesionCaida } from './sesion';

const entrar = () => boton('Entrar con Google', toque('entrar-google'), { clase: 'ancho' });

const DE_LA_COMPRA = ['compra', 'menu', 'bote'];

const deLaDemo = (): Html =>
  html`
    <section class="card">
      <h3>Esto es una demo</h3>
      <p>Una casa inventada, rehecha cada día</p>
      <p class="hint">
        Toca lo que quieras: nada sale de este navegador y mañana la casa vuelve a empezar. Para usar Olva con lo tuyo, empieza tu propia casa: la demo no se mezcla con ella.
      </p>
      <a class="btn ancho" href="./">Empezar la mía</a>
    </section>
  `;

function sinCuenta(): Html {
  const hay = disponible();
  return html`
    <section class="card">
      <h3>Sin cuenta</h3>
      <p>Todo vive en este móvil</p>
      <p class="hint">
        Entrar con Google guarda tus preferencias, deja sincronizar todo —cifrado— con otro móvil o con el ordenador, y compartir la casa con otra persona. Lo que hay ahora no se pierde ni se toca, y la app sigue funcionando igual sin conexión.
      </p>
      ${hay.ok ? entrar() : html`<p class="hint">${esc(hay.motivo)}</p>`}
    </section>
  `;
}

const noSube = (texto: string): Html =>
  html`<div class="nota">${ico('aviso', { tam: 20 })}<span>${esc(texto)}</span></div>`;

export const boteSinSitio = (): Html | false =>
  sinSitio.has('bote') &&
  comparte('bote') &&
  noSube(
    'El bote ya no cabe en la casa compartida: lo nuevo sigue a salvo aquí, pero los demás no lo ven. Saldad las cuentas y cread otra casa, que empieza con el bote vacío.',
  );

function laCasa({ hogar }: Cuenta): Html {
  if (!hogar)
    return html`
      <div class="acciones">
        ${boton('Crear una casa compartida', toque('crear-hogar'), { clase: 'suave ancho' })}
        ${boton('Entrar con un código', toque('unirse-hogar'), { clase: 'suave ancho' })}
      </div>
    `;
  const cuantosSon = cuantos(hogar.miembros || 1, 'persona', 'personas');
  return html`
    ${fila(esc(hogar.nombre || 'Nuestra casa'), {
      detalle: html`${esc(cuantosSon)} · código <b>${esc(hogar.codigo)}</b>`,
    })}
    ${boteSinSitio()}
    <div class="acciones">
      ${boton('Compartir el código', toque('compartir-hogar'), { clase: 'mini suave' })}
      ${boton('Salir de la casa compartida', toque('salir-hogar'), { clase: 'mini ghost' })}
    </div>
  `;
}

/** What of the profile grows with the years. */
const CRECEN = [
  ['diario', 'El diario'],
  ['deporte', 'El deporte'],
] as const;

function conCuenta(cuenta: Cuenta): Html {
  const { nombre, email, hogar } = cuenta;
  const [inicial = '?'] = nombre || email;
  const cifrada = !!vecinos.sincro?.activa();
  const intimo = !cifrada && (modulo('diario') || modulo('ciclo'));
  // In a home that shares the menu, or with the diary in the account, it would not be true.
  const soloAjustes = !cifrada && !S.perfil.nubeSensible && !(hogar && DE_LA_COMPRA.some(comparte));
  return html`
    <section class="card">
      ${fila(esc(nombre || email), {
        guia: html`<span class="foto redonda inicial" aria-hidden="true">${esc(inicial.toUpperCase())}</span>`,
        detalle: esc(email),
      })}
      ${
        sesionCaida() &&
        html`
          <div class="nota">
            ${ico('aviso', { tam: 20 })}
            <span>
              La sesión ha caducado. Lo nuevo espera en este dispositivo hasta que vuelvas a entrar.
            </span>
          </div>
          ${entrar()}
        `
      }
      ${
        soloAjustes &&
        html`
          <p class="hint">
            Sin la sincronización completa, nada de salud, comida, compra ni dinero sale de este móvil. La excepción son tus recetas y gustos, los suplementos, el deporte, el peso que escribes y los antojos, que van a tu cuenta con tus ajustes.
          </p>
        `
      }
      ${vecinos.sincro?.bloque()}
      ${
        intimo &&
        filaInterruptor(
          html`aria-label="Replicar diario y ciclo en la cuenta" ${toque('nube-sensible')}`,
          !!S.perfil.nubeSensible,
          'Replicar también diario y ciclo',
          'Lo más íntimo que guarda la app. Apagado, se queda en este móvil; encendido, lo recuperas al entrar en otro. Las fotos no suben nunca.',
        )
      }
      ${
        !cifrada &&
        CRECEN.filter(([clave]) => sinSitio.has(clave) && clavesDe(S).includes(clave)).map(([, nombre]) =>
          noSube(
            `${nombre} ya no cabe en tu cuenta: lo nuevo sigue a salvo aquí, pero no sube. Guárdalo también fuera en Ajustes → Mis datos → Exportar copia.`,
          ),
        )
      }
      ${laCasa(cuenta)}
      <div class="acciones">
        ${boton('Cerrar sesión', toque('salir-google'), { clase: 'mini ghost' })}
        ${boton('Borrar mi cuenta y mis datos de la nube', toque('borrar-cuenta'), { clase: 'mini ghost' })}
      </div>
    </section>
  `;
}

export function tarjetaCuenta(): Html {
  if (MODO_DEMO) return deLaDemo();
  return S.cuenta?.uid ? conCuenta(S.cuenta) : sinCuenta();
}
