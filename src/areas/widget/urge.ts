import { VENCE } from '../../cascara';
import { intenta } from '../../nucleo/registro';

/** The one thing with a date that presses most. The order of the areas decides, not the days left. */
export const loQueUrgeHoy = (): string =>
  intenta(
    'widget-urge',
    () => {
      for (const { cosas } of VENCE) {
        const urge = cosas().find(una => una.urge)?.urge;
        if (urge) return urge;
      }
      return '';
    },
    '',
  );
