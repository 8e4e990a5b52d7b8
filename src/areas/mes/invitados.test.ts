import { expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import type { Evento } from '../../nucleo/tipos/casa';
import { ponerMesa } from './invitados';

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
