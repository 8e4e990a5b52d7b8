// Drawing the sheet down with a finger closes it.

import { soltarHoja } from './hoja';
import { $ } from './pagina';

/** How far or how fast it must go; less than that and it springs back. */
const LEJOS = 110;
const RAPIDO = 0.6;
/** What is moved along itself by the same gesture. */
const PROPIOS = 'textarea, input[type="range"], [data-arrastra]';

interface Gesto {
  x: number;
  y: number;
  hora: number;
  /** Only once it is clear that the finger goes down, and that nothing is left to scroll. */
  tira: boolean;
}
let gesto: Gesto | null = null;

function empieza(e: TouchEvent) {
  const [dedo] = e.touches;
  const t = e.target as Element;
  const caja = t.closest('.hoja-caja');
  const arriba = !!t.closest('.hoja-caja > header') || caja?.scrollTop === 0;
  gesto =
    dedo && e.touches.length === 1 && caja && arriba && !t.closest(PROPIOS)
      ? { x: dedo.clientX, y: dedo.clientY, hora: e.timeStamp, tira: false }
      : null;
}

function mueve(e: TouchEvent) {
  const [dedo] = e.touches;
  const hoja = $('#hoja');
  if (!gesto || !dedo || !hoja) return;
  const baja = dedo.clientY - gesto.y;
  if (!gesto.tira) {
    if (Math.hypot(baja, dedo.clientX - gesto.x) < 8) return;
    if (baja < Math.abs(dedo.clientX - gesto.x) || !e.cancelable) {
      gesto = null;
      return;
    }
    gesto.tira = true;
    hoja.classList.add('arrastrando');
  }
  e.preventDefault();
  hoja.style.setProperty('--arrastre', `${Math.max(0, baja)}px`);
}

function suelta(e: TouchEvent) {
  const hoja = $('#hoja');
  const [dedo] = e.changedTouches;
  if (gesto?.tira && hoja && dedo) {
    const baja = dedo.clientY - gesto.y;
    hoja.classList.remove('arrastrando');
    if (e.type === 'touchend' && (baja > LEJOS || (baja > 30 && baja / (e.timeStamp - gesto.hora) > RAPIDO)))
      soltarHoja();
    hoja.style.removeProperty('--arrastre');
  }
  gesto = null;
}

export function escucharArrastre() {
  const hoja = $('#hoja');
  hoja?.addEventListener('touchstart', empieza, { passive: true });
  hoja?.addEventListener('touchmove', mueve, { passive: false });
  hoja?.addEventListener('touchend', suelta);
  hoja?.addEventListener('touchcancel', suelta);
}
