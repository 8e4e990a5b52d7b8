import { expect, it } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import type { Evento } from '../../nucleo/tipos/casa';
import { eventosBase } from './dia';

// A Monday.
const HOY = '2026-03-02';
const trabajo = (que: string, hora: string, fecha: string) =>
  ({ id: `${fecha}${hora}`, que, hora, fecha, tipo: 'trabajo', repite: '', nota: '' }) as Evento;

it.each<[string, boolean, Evento[]]>([
  ['two dinners with clients', true, ['03', '10'].map(d => trabajo('Con clientes', '21:00', `2026-03-${d}`))],
  ['one afternoon shift', false, [trabajo('Turno de tarde', '15:00', '2026-03-05')]],
  ['nights', false, ['03', '04', '05'].map(d => trabajo('Noche', '22:00', `2026-03-${d}`))],
  ['a shift long ago', true, [trabajo('Turno de tarde', '15:00', '2026-01-05')]],
  ['a night bus', true, [trabajo('Autobús nocturno', '23:00', '2026-03-05')]],
])('with %s, the agenda has office hours: %s', (_, hay, eventos) => {
  Object.assign(D, { disponibilidad });
  ponerS({ ...S_VACIO(), eventos });
  vaciarMemo();
  expect(eventosBase(HOY).filter(({ que }) => que === 'Trabajo')).toHaveLength(hay ? 1 : 0);
});

it('has the cooking session that the app came with only where it still is on that day', () => {
  Object.assign(D, { disponibilidad });
  const enDomingo = (dia: number) => {
    ponerS({ ...S_VACIO(), sesion: { dia, visto: '' } });
    vaciarMemo();
    return eventosBase('2026-03-08').map(({ que }) => que);
  };
  expect([enDomingo(0), enDomingo(3)]).toEqual([['Sesión de cocina'], []]);
});
