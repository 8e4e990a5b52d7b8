import { expect, it } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { eventosBase } from './dia';

it('has the cooking session that the app came with only where it still is on that day', () => {
  Object.assign(D, { disponibilidad });
  const enDomingo = (dia: number) => {
    ponerS({ ...S_VACIO(), sesion: { dia, visto: '' } });
    vaciarMemo();
    return eventosBase('2026-03-08').map(({ que }) => que);
  };
  expect([enDomingo(0), enDomingo(3)]).toEqual([['Sesión de cocina'], []]);
});
