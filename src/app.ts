import type { Area } from './cascara';
import { empezar } from './cascara/inicio';

/** The areas of the app, in the order in which they paint where several share a section. */
const AREAS: readonly Area[] = [];

void empezar(AREAS);
