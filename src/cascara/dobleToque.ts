// A double tap by habit or by mistake: its second half falls where the first one has just changed the page.

/** Tells layers apart; every sheet, screen and step of the welcome has a heading of its own. */
function capaDe(t: Element) {
  const capa = t.closest('#hoja, .pantalla, #bienvenida, #toast');
  return capa ? `${capa.id} ${capa.querySelector('h2')?.textContent}` : '';
}

/** Tells controls apart, also when the first tap has moved another one into the place of its own. */
const mandoDe = (t: Element) => JSON.stringify({ ...t.closest<HTMLElement>('[data-accion]')?.dataset });

/** Who aims at what has just come up takes longer, and moves; the browser may still count two taps. */
const SIN_MIRAR = { ms: 250, px: 12 };

/** What one tap starts and the next would take back, or do for good. */
const SE_PIENSA =
  '[data-seguro], [data-forzar], [data-accion="tomado"], [aria-pressed], [aria-checked], [aria-expanded]';

/**
 * Keeps the second half from what the first one brought under the finger, and from being the second thought
 * that a button with consequences asks for.
 */
export function escucharDobleToque() {
  let antes = { capa: '', mando: '', cuando: 0, x: 0, y: 0 };
  document.addEventListener(
    'click',
    e => {
      const t = e.target as Element;
      const ahora = {
        capa: capaDe(t),
        mando: mandoDe(t),
        cuando: e.timeStamp,
        x: e.clientX,
        y: e.clientY,
      };
      const aCiegas =
        e.detail > 1 &&
        ahora.cuando - antes.cuando < SIN_MIRAR.ms &&
        Math.hypot(ahora.x - antes.x, ahora.y - antes.y) < SIN_MIRAR.px;
      const esOtro = ahora.capa !== antes.capa || ahora.mando !== antes.mando;
      if (aCiegas && (esOtro || t.closest(SE_PIENSA))) {
        e.preventDefault();
        e.stopPropagation();
      } else antes = ahora;
    },
    { capture: true },
  );
}
