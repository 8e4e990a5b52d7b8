// A double tap by habit or by mistake: its second half falls where the first one has just changed the page.

/** Tells layers apart; every sheet, screen and step of the welcome has a heading of its own. */
function capaDe(t: Element) {
  const capa = t.closest('#hoja, .pantalla, #bienvenida, #toast');
  return capa ? `${capa.id} ${capa.querySelector('h2')?.textContent}` : '';
}

/** Milliseconds. Who aims at what has just come up takes longer, though the browser may still count two. */
const SIN_MIRAR = 250;

/**
 * Keeps the second half from what the first one brought under the finger, and from being the second thought
 * that a button with consequences asks for.
 */
export function escucharDobleToque() {
  let antes = { capa: '', cuando: 0 };
  document.addEventListener(
    'click',
    e => {
      const t = e.target as Element;
      const capa = capaDe(t);
      const aCiegas = capa !== antes.capa && e.timeStamp - antes.cuando < SIN_MIRAR;
      if (e.detail > 1 && (aCiegas || t.closest('[data-seguro], [data-forzar]'))) {
        e.preventDefault();
        e.stopPropagation();
      } else antes = { capa, cuando: e.timeStamp };
    },
    { capture: true },
  );
}
