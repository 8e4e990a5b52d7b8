import { afterEach, expect, it, vi } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import type { Evento } from '../../nucleo/tipos/casa';
import { contarEnSuMesa } from './estado';

afterEach(() => {
  vi.useRealTimers();
});

it('what a friend tells that they cannot eat counts for the dinner that they are invited to already', () => {
  vi.useFakeTimers({ now: new Date('2027-01-05T12:00+01:00') });
  const cena = (persona: string, fecha: string) =>
    ({ fecha, invitados: { n: 1, alergias: ['soja'], dieta: '', personas: [persona] } }) as unknown as Evento;
  ponerS({ ...S_VACIO(), eventos: [cena('ana', '2027-01-09'), cena('luis', '2027-01-10')] });
  const deAmbas = { alergias: ['gluten', 'soja'], dieta: 'vegano' };
  S.perfil.vetosDia = { '2027-01-09': { alergias: ['soja'], dieta: '' } };
  contarEnSuMesa({ id: 'ana', alergias: ['gluten'], dieta: 'vegano' } as never);
  expect(S.perfil.vetosDia).toEqual({ '2027-01-09': deAmbas });
  expect(S.eventos.map(({ invitados }) => invitados)).toMatchObject([deAmbas, { alergias: ['soja'] }]);
});
