import type { Pantalla } from './area';

/** The open stacked screens, bottom first. The only record of which are open. */
export const PANTALLAS: Pantalla[] = [];

/** What their areas do when nobody sees them any more. */
export const AL_TAPARSE = new Map<Pantalla, () => unknown>();
