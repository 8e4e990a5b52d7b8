import { VENCE } from '../../cascara';
import { anotar } from '../../nucleo/registro';

/** The one thing with a date that presses most. The order of the areas decides, not the days left. */
export function loQueUrgeHoy(): string {
  try {
    for (const { cosas } of VENCE) {
      const urge = cosas().find(una => una.urge)?.urge;
      if (urge) return urge;
    }
  } catch (error) {
    anotar('widget-urge', error);
  }
  return '';
}
