import { anotar } from '../nucleo/registro';
import { movil } from '../plataforma';
import { hayHoja, soltarHoja } from './hoja';
import { V } from './mundo';
import { cerrarPantalla, irA } from './navegacion';
import { $ } from './pagina';
import { PANTALLAS } from './pantallas';

export const hayBienvenida = (): boolean => $('#bienvenida')?.hidden === false;

/** One step back, from the top layer down. False only on Today with nothing open. */
export function atras(): boolean {
  if (hayBienvenida()) return true;
  if (hayHoja()) soltarHoja();
  else if (PANTALLAS.length) cerrarPantalla();
  else if (V.panel && V.panel !== 'hoy') irA('hoy');
  else return false;
  return true;
}

const hayAtras = (): boolean =>
  hayBienvenida() || hayHoja() || PANTALLAS.length > 0 || (!!V.panel && V.panel !== 'hoy');

/** In a browser, the phone's back button would leave the page: it comes here while there is a step to go back. */
function atrasDelNavegador() {
  let espera: CloseWatcher | null = null;
  const alDia = () => {
    if (hayAtras() === !!espera) return;
    espera?.destroy();
    espera = espera ? null : new CloseWatcher();
    espera?.addEventListener('close', () => {
      espera = null;
      atras();
      alDia();
    });
  };
  // What opens or closes a layer is a tap or moves the focus.
  for (const suceso of ['click', 'focusin', 'keyup'])
    document.addEventListener(suceso, () => setTimeout(alDia));
  alDia();
}

let _atrasPuesto = false;

/** Start-up can run again, and two handlers would go back twice: this one is registered once. */
export function escucharAtras() {
  const { app } = movil;
  if (_atrasPuesto) return;
  _atrasPuesto = true;
  if (!app?.addListener) {
    if ('CloseWatcher' in window) atrasDelNavegador();
    return;
  }
  try {
    app.addListener('backButton', () => {
      if (!atras()) void app.exitApp?.();
    });
  } catch (error) {
    anotar('boton-atras', error);
  }
}
