import { afterEach, expect, it, vi } from 'vitest';
import { ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { numerar } from '../../../nucleo/avisos/cola';
import type { Tratamiento } from '../../../nucleo/tipos/cuidados';
import { avisosDeTratamientos } from './avisos';

const HOY = '2026-03-02';
const en = (iso: string, hora: string | null | undefined) => new Date(`${iso}T${hora}+01:00`);

afterEach(() => {
  vi.useRealTimers();
  ponerS(S_VACIO());
});

const t = { desde: HOY, hasta: '', aviso: true, notas: '', hecho: {} };
const calendario = (hora: string, tratamientos: Tratamiento[], luego = {}) => {
  ponerS({
    ...S_VACIO(),
    perfil: { ...S_VACIO().perfil, modulos: { botiquin: true } },
    avisos: { ...S_VACIO().avisos, luego },
    botiquin: { items: [], documentos: [], tratamientos },
  });
  const ahora = en(HOY, hora).getTime();
  vi.useFakeTimers({ now: ahora });
  const dias = () => [HOY];
  return { ahora, hoy: HOY, dias, noches: dias, en };
};

it('a dose that was forgotten is no longer asked for once the next of the same medicine is near', () => {
  const tratamientos = [
    { ...t, id: 'e', que: 'Enalapril', momentos: ['cena'] },
    { ...t, id: 'p', que: 'Paracetamol', momentos: ['comida', 'cena', 'noche'] },
  ];
  const pide = (hora: string, luego = {}, suHora = en) =>
    [...avisosDeTratamientos.suenan!({ ...calendario(hora, tratamientos, luego), en: suHora })].map(
      ({ body }) => body,
    );
  const todas = ['Paracetamol', 'Enalapril · Paracetamol', 'Paracetamol'];
  expect(pide('20:10')).toEqual(todas);
  expect(pide('20:20')).toEqual(todas.slice(1));
  expect(pide('22:20')).toEqual(['Enalapril', 'Paracetamol']);
  // Nor when it was put off until then.
  expect(pide('22:00', { 'trat:cena': en(HOY, '23:30').getTime() })).toEqual(['Enalapril', 'Paracetamol']);
  // Nor on the day of a flight on which both are due at the same minute.
  const deVuelo = (iso: string, hora: string | null | undefined) =>
    en(iso, hora === '14:30' ? '21:00' : hora);
  expect(pide('07:00', {}, deVuelo)).toEqual(todas.slice(1));
});

it.each([
  ['12:00', '', ['Enalapril · Insulina 10 u · Metformina']],
  // Shortly before lunch nobody is asked for breakfast's insulin because of the pills beside it.
  ['12:20', '', ['Enalapril · Metformina']],
  ['20:10', '', ['Enalapril', 'Insulina 8 u']],
  ['20:40', '', ['Insulina 8 u']],
  // Nobody has touched it: it stays as it rang.
  ['14:20', 'Enalapril · Insulina 10 u · Metformina', []],
  ['16:00', 'Enalapril · Metformina', ['Insulina 8 u']],
  // The others were not taken after all.
  ['09:10', 'Enalapril', ['Enalapril · Insulina 10 u · Metformina']],
])('at %s, with «%s» in the tray, what is nearer than its next dose rings again', (hora, body, pide) => {
  const tratamientos = [
    { ...t, id: 'e', que: 'Enalapril', momentos: ['desayuno'] },
    { ...t, id: 'i', que: 'Insulina 10 u', momentos: ['desayuno'] },
    { ...t, id: 'j', que: 'Insulina 8 u', momentos: ['comida'] },
    { ...t, id: 'm', que: 'Metformina', momentos: ['desayuno', 'cena'] },
  ];
  const dias = calendario(hora, tratamientos);
  const avisos = numerar('tratamientos', avisosDeTratamientos.suenan!(dias), {
    ...avisosDeTratamientos,
    ...dias,
    sonados: [{ id: 650, title: 'Con el desayuno', body, at: en(HOY, '08:30').getTime() }],
  });
  expect(avisos.filter(({ otraVez }) => otraVez).map(({ body }) => body)).toEqual(pide);
});

it.each([
  ['', []],
  [HOY, ['Amoxicilina']],
])('in the evening, breakfast’s dose of a course until «%s» still rings: %j', (hasta, pide) => {
  const dias = calendario('21:00', [{ ...t, id: 'a', que: 'Amoxicilina', momentos: ['desayuno'], hasta }]);
  const avisos = numerar('tratamientos', avisosDeTratamientos.suenan!(dias), {
    ...avisosDeTratamientos,
    ...dias,
  });
  expect(avisos.map(({ body }) => body)).toEqual(pide);
});

it('lunch’s dose still rings in the evening when the next day, spent far to the east, has begun there', () => {
  const dias = calendario('19:00', [{ ...t, id: 'a', que: 'Amoxicilina', momentos: ['comida'] }]);
  const suenan = avisosDeTratamientos.suenan!({
    ...dias,
    en: (iso, hora) => new Date(`${iso}T${hora}${iso > HOY ? '+09:00' : '+01:00'}`),
  });
  expect(numerar('tratamientos', suenan, { ...avisosDeTratamientos, ...dias })).toHaveLength(1);
});

it.each([
  [`${HOY}T21:10`, 'Enalapril: tomado'],
  ['2026-03-03T00:30', 'Enalapril: tomado'],
  ['2026-03-03T21:10', 'Enalapril: tomado (ayer)'],
])('ticked on its notice at %s, a dose reads «%s»', (cuando, texto) => {
  calendario('21:00', [{ ...t, id: 'e', que: 'Enalapril', momentos: ['cena'] }]);
  const extra = { tipo: 'trat', iso: HOY, trat: [{ id: 'e', momento: 'cena' }] };
  const pulsada = { accion: 'tomado', extra, titulo: '', iso: HOY, diferida: false };
  const ahora = Date.parse(`${cuando}+01:00`);
  expect(
    avisosDeTratamientos.alPulsar!({ ...pulsada, cuando: ahora, pulsado: cuando.slice(0, 10) })?.texto,
  ).toBe(texto);
});
