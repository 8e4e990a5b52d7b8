import { afterEach, describe, expect, it, vi } from 'vitest';
import * as F from './fechas';

afterEach(() => {
  F.ponerZona(F.ZONA_CASA);
  vi.useRealTimers();
});

describe('the active zone', () => {
  it('rules today and now', () => {
    vi.useFakeTimers({ now: Date.parse('2026-07-09T22:30:00Z') });
    expect([F.hoyISO(), F.horaAhora(), F.minutosAhora()]).toEqual(['2026-07-10', '00:30', 30]);
    expect(F.ponerZona('America/Mexico_City')).toBe(true);
    expect([F.hoyISO(), F.horaAhora(), F.enCasa()]).toEqual(['2026-07-09', '16:30', false]);
    expect(F.ponerZona('Nada/Nadie')).toBe(true);
    expect(F.enCasa()).toBe(true);
    expect(F.ponerZona(F.ZONA_CASA)).toBe(false);
  });
});

describe('day arithmetic', () => {
  it('ignores changes of summer time', () => {
    expect(F.sumaDias('2026-03-28', 1)).toBe('2026-03-29');
    expect(F.sumaDias('2026-03-29', 1)).toBe('2026-03-30');
    expect(F.difDias('2026-03-28', '2026-03-30')).toBe(2);
  });
  it('starts weeks on Monday', () => {
    expect(F.lunesDe('2026-03-08')).toBe('2026-03-02');
    expect(F.lunesDe('2026-03-09')).toBe('2026-03-09');
  });
});

it.each([
  ['', ''],
  ['2026-03-05', 'hoy'],
  ['2026-03-06', 'mañana'],
  ['2026-03-04', 'ayer'],
  ['2026-03-08', 'domingo'],
  ['2026-03-12', 'en 7 días'],
  ['2026-03-03', 'hace 2 días'],
])('cuando(%j) is %j', (dia, texto) => expect(F.cuando(dia, '2026-03-05')).toBe(texto));

it.each([
  ['2026-07-10', '09:00', 'Europe/Madrid', '2026-07-10T07:00'],
  ['2026-01-10', '09:00', 'Europe/Madrid', '2026-01-10T08:00'],
  ['2026-07-10', '02:00', 'America/Mexico_City', '2026-07-10T08:00'],
  ['2026-07-10', '09:00', 'Pacific/Honolulu', '2026-07-10T19:00'],
  ['2026-07-10', '01:00', 'Asia/Tokyo', '2026-07-09T16:00'],
  ['2026-01-10', '09:00', 'Pacific/Auckland', '2026-01-09T20:00'],
  ['2026-01-10', '09:00', 'Pacific/Kiritimati', '2026-01-09T19:00'],
  ['2026-03-29', '02:30', 'Europe/Madrid', '2026-03-29T01:30'],
  ['2026-10-25', '02:30', 'Europe/Madrid', '2026-10-25T01:30'],
])('%s at %s in %s is %sZ', (dia, hora, zona, utc) =>
  expect(F.instanteEn(dia, hora, zona)?.toISOString().slice(0, 16)).toBe(utc),
);

it.each([
  ['2026-07-10', '9'],
  ['', '09:00'],
])('%j at %j is no instant', (dia, hora) => expect(F.instanteEn(dia, hora)).toBeNull());

it('tells offsets and cities', () => {
  expect(F.desfaseMinutos('America/New_York', F.ZONA_CASA, Date.parse('2026-07-10T12:00Z'))).toBe(-360);
  expect([0, 90, -420, 270].map(F.desfaseTexto)).toEqual(['la misma hora', '+1 h 30', '−7 h', '+4 h 30']);
  expect(
    ['America/Mexico_City', 'America/Argentina/Buenos_Aires', 'Atlantic/Canary'].map(F.zonaLegible),
  ).toEqual(['Ciudad de México', 'Buenos Aires', 'Canarias']);
});

it.each([
  ['2027-01-08', 'vie 8', 'viernes 8 de enero'],
  ['2026-12-31', 'jue 31', 'jueves 31 de diciembre de 2026'],
  ['2026-12-01', '1 dic 2026', 'martes 1 de diciembre de 2026'],
  ['2027-03-05', '5 mar', 'viernes 5 de marzo'],
  ['', '', ''],
])('on 2 January, %s reads "%s" and "%s"', (dia, corta, larga) =>
  expect([F.fechaClara(dia, '2027-01-02'), F.fechaClara(dia, '2027-01-02', { larga: true })]).toEqual([
    corta,
    larga,
  ]),
);
