import { afterEach, expect, test, vi } from 'vitest';
import { ponerS } from '../../cascara';
import { S_VACIO } from '../../estado';
import { ponerZona, ZONA_CASA } from '../../nucleo/fechas';
import { vuelveEl } from './propuestas';
import { ajustarZona, otraHora, zonaDeDia } from './zona';

test.each([
  ['Asia/Tokyo', '2026-03-04', '08:30', true],
  ['Asia/Tokyo', '2026-03-05', '08:30', true],
  ['Asia/Tokyo', '2026-03-05', '14:30', true],
  ['Asia/Tokyo', '2026-03-05', '23:00', false],
  ['Asia/Tokyo', '2026-03-06', '08:30', false],
  // It comes twice that day: the breakfast, and the taxi, are those before the flight.
  ['America/New_York', '2026-03-05', '08:30', true],
  ['America/New_York', '2026-03-05', '14:30', false],
])('leaving for %s at noon on the 5th, %s at %s is an hour of home: %s', (zona, iso, hora, enCasa) => {
  const viaje = { id: 'vj1', desde: '2026-03-05', hasta: '2026-03-12', que: '', origen: 'mano' as const };
  ponerS({ ...S_VACIO(), fuera: [{ ...viaje, salgo: '12:00', vuelvo: '15:00', zona }] });
  expect(zonaDeDia(iso, hora)).toBe(enCasa ? 'Europe/Madrid' : zona);
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('back from where the phone told the hour, the next doses are still to be counted', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const movilEn = (timeZone: string, ahora: string) => {
    vi.setSystemTime(new Date(ahora));
    const opciones = { ...new Intl.DateTimeFormat('es').resolvedOptions(), timeZone };
    vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(opciones);
    ajustarZona({ repintar: false });
  };
  const viaje = { id: 'vj1', desde: '2026-03-05', hasta: '2026-03-12', que: '', origen: 'mano' as const };
  ponerS({ ...S_VACIO(), fuera: [{ ...viaje, zona: 'auto' }] });
  movilEn('Asia/Tokyo', '2026-03-08T10:00+09:00');
  movilEn('Europe/Madrid', '2026-03-12T16:00+01:00');
  const horas = ['2026-03-12', '2026-03-13', '2026-03-15'].map(iso => otraHora(iso, '23:00'));
  expect(horas).toEqual([true, true, false]);
});

test('back after two nights in another hour, the first dose at home is still to be counted', () => {
  const viaje = { id: 'vj1', desde: '2026-03-05', hasta: '2026-03-07', que: '', origen: 'mano' as const };
  ponerS({
    ...S_VACIO(),
    fuera: [{ ...viaje, salgo: '10:00', vuelvo: '07:00', zona: 'America/New_York' }],
  });
  const horas = ['2026-03-05', '2026-03-07', '2026-03-09'].map(iso => otraHora(iso, '08:30'));
  expect(horas).toEqual([false, true, false]);
});

test('both days of a trip are spent away, unless one comes back at an hour of the last or flies home on it', () => {
  const vuelo = (sale: string, llega: string) => {
    const [inicioMs, finMs] = [Date.parse(sale), Date.parse(llega)];
    return { id: sale, cal: 'a', que: 'Vuelo', fecha: sale.slice(0, 10), inicioMs, finMs };
  };
  const eventos = [
    vuelo('2026-03-05T10:00+01:00', '2026-03-06T08:00+09:00'),
    vuelo('2026-03-09T11:00+09:00', '2026-03-09T18:00+01:00'),
  ];
  const cal = { ...S_VACIO().cal, eventos: eventos as never[] };
  ponerS({ ...S_VACIO(), cal, perfil: { ...S_VACIO().perfil, modulos: { calendario: true } } });
  const viaje = { id: 'vj1', desde: '2026-03-05', hasta: '2026-03-07', que: '', origen: 'cal' as const };
  ponerZona('Asia/Tokyo');
  const vueltas = [viaje, { ...viaje, vuelvo: '19:00' }, { ...viaje, hasta: '2026-03-09' }].map(vuelveEl);
  ponerZona(ZONA_CASA);
  expect(vueltas).toEqual(['2026-03-08', '2026-03-07', '2026-03-09']);
});
