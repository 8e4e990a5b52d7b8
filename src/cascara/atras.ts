import { anotar } from '../nucleo/registro';
import { movil } from '../plataforma';
import { cerrarHoja, hayHoja } from './hoja';
import { V } from './mundo';
import { cerrarPantalla, irA } from './navegacion';
import { $ } from './pagina';
import { PANTALLAS } from './pantallas';

export const hayBienvenida = (): boolean => $('#bienvenida')?.hidden === false;

/** One step back, from the top layer down. False only on Today with nothing open. */
export function atras(): boolean {
  if (hayBienvenida()) return true;
  if (hayHoja()) cerrarHoja();
  else if (PANTALLAS.length) cerrarPantalla();
  else if (V.panel && V.panel !== 'hoy') irA('hoy');
  else return false;
  return true;
}

let puesto = false;

/** Start-up can run again, and two handlers would go back twice: this one is registered once. */
export function escucharAtras() {
  const { app } = movil;
  if (!app?.addListener || puesto) return;
  puesto = true;
  try {
    app.addListener('backButton', () => {
      if (!atras()) void app.exitApp?.();
    });
  } catch (error) {
    anotar('boton-atras', error);
  }
}
