import type { Pantalla } from './area';

/** The open stacked screens, bottom first. The only record of which are open. */
export const PANTALLAS: Pantalla[] = [];
