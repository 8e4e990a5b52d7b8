// The bottom sheet: the one dialog of the app.

import { recordarFoco } from '../nucleo/foco';
import type { Html } from '../nucleo/html';
import { abrirCapa, cerrarCapa, trasCerrar } from './capas';
import { hayFallo } from './fallo';
import { $, pon, sinMovimiento } from './pagina';
import { quitarToast, toast } from './toast';
import { vecinos } from './vecinos';

const elemento = () => $('#hoja');
export const hayHoja = (): boolean => elemento()?.hidden === false;

/** Whether the open sheet is the one with that title. */
export const seVeHoja = (titulo: string | undefined): boolean =>
  hayHoja() && $('#hoja-titulo')?.textContent === titulo;

/** Opens the sheet, or replaces what it shows. Title and subtitle are plain texts, escaped here. */
export function hoja(titulo: string, sub: string, cuerpo: Html) {
  mostrar(titulo, sub, () => pon('hoja-cuerpo', cuerpo));
  // What `V` knew of a form put aside is now that of this one: taken up again, it would be saved over another record.
  if ($('#hoja-cuerpo .pie-fijo') && $('#toast [data-accion="retomar-hoja"]')) quitarToast();
}

function mostrar(titulo: string, sub: string, llenar: () => void) {
  const caja = elemento();
  if (!caja) return;
  const [elTitulo, elSub] = [$('#hoja-titulo'), $('#hoja-sub')];
  if (elTitulo) elTitulo.textContent = titulo;
  if (elSub) {
    elSub.textContent = sub;
    elSub.hidden = !sub;
  }
  llenar();
  caja.hidden = false;
  // Opened from the failure screen it must show above it.
  caja.classList.toggle('sobre-fallo', hayFallo());
  for (const rueda of [$('#hoja-cuerpo'), $('.hoja-caja', caja)]) rueda?.scrollTo(0, 0);
  const dialogo = $('.hoja-caja', caja);
  if (dialogo) abrirCapa(dialogo);
}

/** Shows a sheet again after a change in it: the reader keeps the place, the keyboard its control. */
export function rehacerHoja(abre: () => void) {
  const caja = $('.hoja-caja', elemento() ?? undefined);
  const abierta = hayHoja();
  const alto = caja?.scrollTop ?? 0;
  const volver = recordarFoco();
  abre();
  if (!abierta || !caja) return;
  caja.scrollTo(0, alto);
  volver();
}

export function cerrarHoja() {
  const caja = elemento();
  if (!caja || caja.hidden) return;
  // The stopwatch of a guide lives in the sheet and ends with it.
  vecinos.pararGuia?.();
  caja.hidden = true;
  // It shows what it held until it is out of sight.
  const vaciar = () => {
    if (caja.hidden) $('#hoja-cuerpo')?.replaceChildren();
  };
  if (sinMovimiento()) vaciar();
  else setTimeout(vaciar, 210);
  const dialogo = $('.hoja-caja', caja);
  if (dialogo) cerrarCapa(dialogo);
}

/** Whether a form holds words that closing it would lose. */
const aMedias = (cuerpo: Element): boolean =>
  !!$('.pie-fijo', cuerpo as HTMLElement) &&
  [...cuerpo.querySelectorAll<HTMLInputElement>('input[type="text"], textarea')].some(
    ({ value, defaultValue }) => !!value.trim() && value !== defaultValue,
  );

let retomar = () => {};
export function retomarHoja() {
  quitarToast();
  retomar();
}

/** Closed by the user, perhaps by a slip of the finger: what was being written can be taken up again. */
export function soltarHoja() {
  const cuerpo = $('#hoja-cuerpo');
  const escrito = !!cuerpo && hayHoja() && aMedias(cuerpo);
  if (escrito) {
    const titulo = $('#hoja-titulo')?.textContent ?? '';
    const sub = $('#hoja-sub')?.textContent ?? '';
    const dentro = [...cuerpo.childNodes];
    retomar = () => mostrar(titulo, sub, () => cuerpo.replaceChildren(...dentro));
  }
  cerrarHoja();
  if (escrito)
    toast('No se ha guardado lo que escribías', { boton: { accion: 'retomar-hoja', texto: 'Seguir' } });
}

const esperan: (() => void)[] = [];
/** What one goes on typing would go to the sheet, and press its buttons. */
const escribiendo = () => !!document.activeElement?.matches('input, textarea');
const ocupada = () => hayHoja() || hayFallo() || $('#bienvenida')?.hidden === false || escribiendo();

function atender() {
  if (!ocupada()) esperan.shift()?.();
}

const enUnMomento = () => {
  if (esperan.length) setTimeout(atender, 400);
};

/** For sheets that open by themselves: they wait until the user has closed the one in front, or left the field. */
export function cuandoHojaLibre(abre: () => void) {
  esperan.push(abre);
  trasCerrar(enUnMomento);
  document.addEventListener('focusout', enUnMomento);
  atender();
}
