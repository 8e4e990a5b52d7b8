import { afterEach, expect, it, vi } from 'vitest';
import { ponerS, S } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { avisosDeTratamientos } from './avisos';

const HOY = '2026-03-02';
const en = (iso: string, hora: string | null | undefined) => new Date(`${iso}T${hora}+01:00`);

afterEach(() => {
  vi.useRealTimers();
  ponerS(S_VACIO());
});

it('a dose that was forgotten is no longer asked for once the next of the same medicine is near', () => {
  const t = { desde: HOY, hasta: '', aviso: true, notas: '', hecho: {} };
  const tratamientos = [
    { ...t, id: 'e', que: 'Enalapril', momentos: ['cena'] },
    { ...t, id: 'p', que: 'Paracetamol', momentos: ['comida', 'cena', 'noche'] },
  ];
  ponerS({
    ...S_VACIO(),
    perfil: { ...S_VACIO().perfil, modulos: { botiquin: true } },
    botiquin: { items: [], documentos: [], tratamientos },
  });
  const pide = (hora: string) => {
    const ahora = en(HOY, hora).getTime();
    vi.useFakeTimers({ now: ahora });
    const dias = () => [HOY];
    return [...avisosDeTratamientos.suenan!({ ahora, hoy: HOY, dias, noches: dias, en })].map(
      ({ body }) => body,
    );
  };
  const todas = ['Paracetamol', 'Enalapril · Paracetamol', 'Paracetamol'];
  expect(pide('20:40')).toEqual(todas);
  expect(pide('22:40')).toEqual(todas.slice(1));
  expect(pide('22:50')).toEqual(['Enalapril', 'Paracetamol']);
  // Nor when it was put off until then.
  S.avisos.luego = { 'trat:cena': en(HOY, '23:30').getTime() };
  expect(pide('22:30')).toEqual(['Enalapril', 'Paracetamol']);
});
