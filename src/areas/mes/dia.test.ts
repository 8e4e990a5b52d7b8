import { expect, it } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { eventosBase } from './dia';

it('has the hours that the app came with, and the cooking session only where it still is on that day', () => {
  Object.assign(D, { disponibilidad });
  const [MARTES, DOMINGO] = ['2026-03-03', '2026-03-08'];
  const suyos = (iso: string, dia = 0) => {
    ponerS({ ...S_VACIO(), sesion: { dia, visto: '' } });
    vaciarMemo();
    return eventosBase(iso).map(({ que }) => que);
  };
  expect(suyos(MARTES)).toEqual(['Trabajo', 'Entreno']);
  expect([suyos(DOMINGO), suyos(DOMINGO, 3)]).toEqual([['Sesión de cocina'], []]);
});
