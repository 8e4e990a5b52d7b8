import { expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import type { Evento } from '../../nucleo/tipos/casa';
import { moverTarea, refrescarTareas } from '../tareas/servicios';
import { limpiezaDe, ponerMesa } from './invitados';

it('keeps the places of those whom somebody else at home has invited, whoever comes or is called off here', () => {
  const fecha = '2027-01-09';
  const vienen = (n: number): Evento[] => [
    {
      id: 'e',
      fecha,
      hora: '',
      que: 'Cena',
      nota: '',
      tipo: 'en-casa',
      invitados: { n, hueco: 'cena' },
    } as never,
  ];
  ponerS(S_VACIO());
  const trasCambiar = (antes: Evento[], ahora: Evento[]) => {
    S.eventos = ahora;
    ponerMesa(fecha, antes);
    return S.perfil.comensalesDia?.[fecha];
  };
  S.perfil.comensales = 2;
  expect(trasCambiar([], vienen(1))).toBe(3);
  S.cuenta = {
    uid: 'b',
    email: '',
    nombre: '',
    foto: '',
    hogar: { codigo: 'CASA22', nombre: '', miembros: 2 },
  };
  S.hogar.dominios = { menu: true };
  S.perfil.comensalesDia = { [fecha]: 5 };
  expect(trasCambiar([], vienen(1))).toBe(5);
  expect(trasCambiar(vienen(1), vienen(4))).toBe(6);
  expect(trasCambiar(vienen(4), vienen(1))).toBe(3);
  S.perfil.comensalesDia = { [fecha]: 5 };
  expect(trasCambiar(vienen(1), [])).toBe(5);
});

it('what was brought forward to the eve of guests stays there, though the event changes or others come the day after', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime('2027-01-05T12:00+01:00');
  ponerDatos(datosDeSerie());
  // It falls due on the eve anyway, and would wait for room.
  ponerS({ ...S_VACIO(), tareas: { bano: { ultima: '2027-01-01', hechas: ['2027-01-01'] } } });
  refrescarTareas();
  const ofrece = () =>
    ['2027-01-08', '2027-01-09'].map(vispera =>
      limpiezaDe('2027-01-10', vispera).some(({ id }) => id === 'bano'),
    );
  const antes = ofrece();
  moverTarea('bano', '2027-01-08');
  expect([antes, ofrece()]).toEqual([
    [true, true],
    [false, false],
  ]);
  vi.useRealTimers();
});
