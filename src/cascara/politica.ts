// Which sites the page may call. Those of every copy of the app stand in `index.html`; the services of this one stand
// in its own configuration, so the policy is put once that has been read, and nothing calls anybody before.

import { D } from './mundo';
import { $ } from './pagina';

const sitioDe = (direccion: string | undefined): string => {
  try {
    return direccion ? new URL(direccion, location.href).origin : '';
  } catch {
    return '';
  }
};

/** From now on the page can call nobody else. What never leaves the device (`data:`, `blob:`) stays readable. */
export function cerrarSitios() {
  const fijos = $<HTMLMetaElement>('meta[name="sitios"]');
  // A start that is tried again finds it in place.
  if (!fijos) return;
  const politica = document.createElement('meta');
  politica.httpEquiv = 'Content-Security-Policy';
  politica.content = [
    "connect-src 'self' data: blob:",
    fijos.content,
    ...[D.nube?.puente, D.nube?.puenteBanco].map(sitioDe),
  ].join(' ');
  fijos.replaceWith(politica);
}
