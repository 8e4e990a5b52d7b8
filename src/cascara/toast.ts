import { recordarFoco } from '../nucleo/foco';
import { esc } from '../nucleo/formato';
import { type Html, html, NADA } from '../nucleo/html';
import { $, pon } from './pagina';
import { type PasoDeshacer, PILA } from './pila';

export interface BotonToast {
  accion: string;
  texto: string;
  id?: string;
  iso?: string;
  h?: string;
}
export interface OpcionesToast {
  /** Only after a change that recorded an undo step: the newest one, or the one given when the toast comes late. */
  conDeshacer?: boolean | PasoDeshacer;
  /** Announced at once by screen readers: refusals and failures. */
  grave?: boolean;
  boton?: BotonToast;
  /** The field that it speaks of: marked and focused until one types there. */
  campo?: string;
  /** It says what is going on: it stays until the next one, or until `quitarToast`. */
  mientras?: boolean;
}

let numero = 0;
let espera: ReturnType<typeof setTimeout> | undefined;

const botonDe = ({ accion, texto, id, iso, h }: BotonToast) =>
  html`
    <button
      type="button"
      class="toast-btn"
      data-accion="${esc(accion)}"${
        id !== undefined && html` data-id="${esc(id)}"`
      }${iso !== undefined && html` data-iso="${esc(iso)}"`}${h !== undefined && html` data-h="${esc(h)}"`}
    >
      ${esc(texto)}
    </button>
  `;

/** Gives the keyboard back to the control that had it before it went into the toast. */
let volver = () => {};

function escribe(caja: HTMLElement, contenido: Html) {
  const dentro = caja.contains(document.activeElement);
  if (!dentro) volver = recordarFoco();
  pon(caja, contenido);
  if (dentro) volver();
}

/** Marks a field, or a group of chips or rows, until one writes or chooses there. */
function senala(id: string) {
  const sitio = document.getElementById(id);
  if (!sitio) return;
  const pliegue = sitio.closest('[id^="pleg-"][hidden]')?.previousElementSibling as HTMLElement | null;
  pliegue?.click();
  sitio.setAttribute('aria-invalid', 'true');
  for (const tipo of ['input', 'click'])
    sitio.addEventListener(tipo, () => sitio.removeAttribute('aria-invalid'), { once: true });
  (sitio.matches('input, select, textarea') ? sitio : $('button', sitio))?.focus();
}

export function toast(
  texto: string,
  { conDeshacer = false, grave = false, boton, mientras = false, campo }: OpcionesToast = {},
) {
  const caja = $('#toast');
  if (!caja) return;
  const paso = conDeshacer === true ? PILA.at(-1) : conDeshacer || undefined;
  const conBoton = !!(paso ?? boton);
  caja.setAttribute('aria-live', grave ? 'assertive' : 'polite');
  escribe(
    caja,
    html`
      <span>${esc(texto)}</span>
      ${paso && botonDe({ accion: 'deshacer', texto: 'Deshacer', id: String(paso.n) })}
      ${boton && botonDe(boton)}
    `,
  );
  caja.classList.toggle('con-boton', conBoton);
  caja.classList.add('on');
  if (campo) senala(campo);
  clearTimeout(espera);
  const propio = ++numero;
  if (!mientras) espera = setTimeout(() => ocultarToast(propio), conBoton ? 8000 : 2400);
}

/** What is refused or has failed, and the field that it speaks of. */
export const grave = (texto: string, campo?: string) => toast(texto, { grave: true, campo });

/** Hides the toast; with a number, only while that toast is still the one shown. */
export function ocultarToast(seq?: number) {
  const caja = $('#toast');
  const caduco = () => seq !== undefined && seq !== numero;
  if (!caja || caduco()) return;
  caja.classList.remove('on');
  // Emptied after the fade, so that no hidden button stays within reach of the keyboard.
  setTimeout(() => {
    if (caduco() || caja.classList.contains('on')) return;
    caja.classList.remove('con-boton');
    escribe(caja, NADA);
  }, 260);
}

export function quitarToast() {
  clearTimeout(espera);
  ocultarToast(++numero);
}
