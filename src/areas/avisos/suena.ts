import { S } from '../../cascara';
import { movil } from '../../plataforma';

/** For whatever offers a notice: why it would not ring, in a sentence; nothing when it would. */
export function porQueNoSuena(): string {
  if (!movil.avisos) return 'Los avisos solo suenan en la app instalada.';
  return S.avisos.on ? '' : 'Ahora no sonará: los avisos están desactivados en Ajustes.';
}
