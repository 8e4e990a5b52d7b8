// Whether anything would ring at all.

import { invalidar, S } from '../../cascara';
import { movil } from '../../plataforma';

/** Whether the phone lets the app ring, as it said the last time. */
let permitido = true;
export const dejaSonar = (): boolean => permitido;

export function anotarPermiso(display: string) {
  if ((display === 'granted') === permitido) return;
  permitido = !permitido;
  invalidar('aj-avisos');
}

/** For whatever offers a notice: why it would not ring, in a sentence; nothing when it would. */
export function porQueNoSuena(): string {
  if (!movil.avisos) return 'Los avisos solo suenan en la app instalada.';
  if (!permitido) return 'Ahora no sonará: falta el permiso de notificaciones en los ajustes del móvil.';
  return S.avisos.on ? '' : 'Ahora no sonará: los avisos están desactivados en Ajustes.';
}
