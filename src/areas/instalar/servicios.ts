// Installing the browser app on the device. Inside the phone app there is nothing to offer.

import { boton, empiezaLimpio, invalidar, toast, toque } from '../../cascara';
import { MODO_DEMO } from '../../estado';
import { ico } from '../../iconos';
import { type Html, html, NADA } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { enApp } from '../../plataforma';

/** The browser's offer to install, held until the user wants it. It prompts only once. */
interface Oferta extends Event {
  prompt(): Promise<unknown>;
  userChoice: Promise<unknown>;
}
let _instalar: Oferta | null = null;

const CLAVE_NO_INSTALAR = 'olva-instalar-no';

const yaInstalada = () =>
  matchMedia('(display-mode: standalone)').matches || !!(navigator as { standalone?: boolean }).standalone;

/** An iPad that asks for the desktop site says that it is a Mac: no Mac has a touch screen. */
const esIphone = () =>
  /iphone|ipad|ipod/i.test(navigator.userAgent) ||
  (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1);

function dijoQueNo(): boolean {
  try {
    return !!localStorage.getItem(CLAVE_NO_INSTALAR);
  } catch {
    return false;
  }
}

/** The offer can come before the app has anything to paint. */
const repintaMapa = () => {
  if (document.documentElement.classList.contains('listo')) invalidar('todo');
};

export function escucharInstalacion() {
  addEventListener('beforeinstallprompt', e => {
    e.preventDefault();
    _instalar = e as Oferta;
    repintaMapa();
  });
  addEventListener('appinstalled', () => {
    _instalar = null;
    repintaMapa();
    toast('Olva ya está instalada');
  });
}

const CLAVE_CONSERVAR = 'olva-conservar';

/** Short of disk, a browser clears away the homes that it was not asked to keep. */
export async function conservar() {
  if (enApp() || MODO_DEMO || empiezaLimpio()) return;
  // Some hand the question on to the user, for whom once is enough.
  if (localStorage.getItem(CLAVE_CONSERVAR) && !yaInstalada()) return;
  localStorage.setItem(CLAVE_CONSERVAR, '1');
  await navigator.storage?.persist?.();
}

export function tarjetaInstalar(): Html {
  if (enApp() || MODO_DEMO || yaInstalada() || dijoQueNo()) return NADA;
  if (!_instalar && !esIphone()) return NADA;
  return html`
    <section class="card">
      <h3>${ico('descargar', { tam: 20 })}Instálala en este dispositivo</h3>
      <p class="hint">
        Se abre desde la pantalla de inicio, a pantalla completa y sin la barra del navegador. Lo que apuntes aquí es lo mismo que ves ahora.
      </p>
      ${
        _instalar
          ? boton('Instalar Olva', toque('instalar-app'), { clase: 'ancho' })
          : html`
            <p class="hint">
              En Safari, toca <b>Compartir</b> (el cuadrado con la flecha hacia arriba) y luego <b>Añadir a pantalla de inicio</b>.
            </p>
          `
      }
      ${boton('Ahora no', toque('instalar-no'), { clase: 'ghost ancho' })}
    </section>
  `;
}

export async function instalarApp() {
  const oferta = _instalar;
  if (!oferta) {
    toast('Este navegador no deja instalarla con un botón: búscalo en su menú');
    return;
  }
  _instalar = null;
  try {
    await oferta.prompt();
    await oferta.userChoice;
  } catch (error) {
    anotar('instalar', error);
  }
  repintaMapa();
}

export function noInstalar() {
  try {
    localStorage.setItem(CLAVE_NO_INSTALAR, '1');
  } catch {
    // The card comes back with the next paint.
  }
  repintaMapa();
  toast('Vale. Si cambias de idea, está en el menú del navegador');
}
