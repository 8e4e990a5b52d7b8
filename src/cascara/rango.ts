// Dragging over a long chart chooses a range of it. A press that does not move stays a tap.

/** What each area does with a chosen range, by the name of its chart. */
export const TRAMOS = new Map<string, (desde: number, hasta: number) => void>();

const UMBRAL_RANGO = 8;

interface Gesto {
  dibujo: SVGSVGElement;
  nombre: string;
  x: number;
  indice: number;
  arrastra: boolean;
}
let _rango: Gesto | null = null;

const cifra = (dibujo: SVGSVGElement, dato: string, siNo: number) => Number(dibujo.dataset[dato]) || siNo;

/** The point of the chart under a position of the screen. */
export function indiceEn(dibujo: SVGSVGElement, x: number): number {
  const caja = dibujo.getBoundingClientRect();
  const n = cifra(dibujo, 'n', 1);
  const ancho = cifra(dibujo, 'ancho', 100);
  const util = (caja.width * (ancho - cifra(dibujo, 'margen', 0))) / ancho;
  if (n < 2 || !(util > 0)) return 0;
  return Math.min(n - 1, Math.max(0, Math.round(((x - caja.left) / util) * (n - 1))));
}

const quitarBanda = (dibujo: SVGSVGElement) => dibujo.querySelector('.graf-banda')?.remove();

function pintarBanda({ dibujo, x }: Gesto, hasta: number) {
  const caja = dibujo.getBoundingClientRect();
  if (!caja.width) return;
  const ancho = cifra(dibujo, 'ancho', 100);
  const [a = 0, b = 0] = [x, hasta]
    .map(px => Math.min(ancho, Math.max(0, ((px - caja.left) / caja.width) * ancho)))
    .sort((uno, otro) => uno - otro);
  let banda = dibujo.querySelector('.graf-banda');
  if (!banda) {
    banda = document.createElementNS('http://www.w3.org/2000/svg', 'rect');
    banda.setAttribute('class', 'graf-banda');
    banda.setAttribute('pointer-events', 'none');
    dibujo.prepend(banda);
  }
  const medidas = { x: a, y: 0, width: b - a, height: dibujo.viewBox.baseVal?.height || 100 };
  for (const [nombre, valor] of Object.entries(medidas)) banda.setAttribute(nombre, String(valor));
}

function alPulsar(e: PointerEvent) {
  const dibujo = (e.target as Element).closest?.<SVGSVGElement>('svg[data-rango]');
  if (!dibujo) return;
  _rango = {
    dibujo,
    nombre: dibujo.dataset.rango ?? '',
    x: e.clientX,
    indice: indiceEn(dibujo, e.clientX),
    arrastra: false,
  };
}

function alMover(e: PointerEvent) {
  if (!_rango) return;
  if (!_rango.arrastra) {
    if (Math.abs(e.clientX - _rango.x) <= UMBRAL_RANGO) return;
    _rango.arrastra = true;
    // Captured only now: from the press on, it would take the click away from the chart's own tap zones.
    try {
      _rango.dibujo.setPointerCapture(e.pointerId);
    } catch {
      // The drag works without it while the pointer stays over the chart.
    }
  }
  pintarBanda(_rango, e.clientX);
}

function alSoltar(e: PointerEvent) {
  const hecho = _rango;
  _rango = null;
  if (!hecho) return;
  quitarBanda(hecho.dibujo);
  if (!hecho.arrastra) return;
  tragarClic();
  const alFinal = indiceEn(hecho.dibujo, e.clientX);
  // A chart already narrowed counts its points from the first one shown.
  const primero = cifra(hecho.dibujo, 'desde', 0);
  const [a, b] = [Math.min(hecho.indice, alFinal) + primero, Math.max(hecho.indice, alFinal) + primero];
  if (b - a >= 1) TRAMOS.get(hecho.nombre)?.(a, b);
}

/** The click that the browser makes out of a finished drag is not a tap. */
function tragarClic() {
  const traga = (e: Event) => e.stopPropagation();
  addEventListener('click', traga, { capture: true, once: true });
  setTimeout(() => removeEventListener('click', traga, { capture: true }), 0);
}

function alCancelar() {
  if (_rango) quitarBanda(_rango.dibujo);
  _rango = null;
}

export function escucharRango() {
  document.addEventListener('pointerdown', alPulsar);
  document.addEventListener('pointermove', alMover);
  document.addEventListener('pointerup', alSoltar);
  document.addEventListener('pointercancel', alCancelar);
}
