import { $ } from '../../cascara';
import { movil } from '../../plataforma';

/** Tells the updater that this bundle works, or it would bring back the one before; and says which one it is. */
export async function avisarArranqueCorrecto() {
  const { actualizador } = movil;
  if (!actualizador) return;
  try {
    await actualizador.notifyAppReady();
    const { bundle, native } = await actualizador.current();
    // The bundle that came with the installed app has no number of its own.
    const version = bundle?.version === 'builtin' ? native : bundle?.version;
    for (const pie of [$('#version'), $('#version-ajustes')])
      if (pie) pie.textContent = `Olva · versión ${version || '—'}`;
  } catch {
    // Nothing that the user could do about it.
  }
}
