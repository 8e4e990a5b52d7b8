import { expect, test } from 'vitest';
import { sumaDias } from '../fechas';
import {
  conFecha,
  diasDelMes,
  duracionMedia,
  estadoCiclo,
  factorCiclo,
  sangradoHasta,
  sigueAbierta,
} from './ciclo';

const con = (reglas: string[], mas = {}) => ({ reglas, duracion: 28, sangrado: 5, ...mas });
const REGULAR = con(['2025-11-03', '2025-12-01', '2025-12-31', '2026-01-26']);
const el = (dia: string, c = REGULAR) => {
  const e = estadoCiclo(c, dia);
  if (!e.registrado) throw new Error('sin registrar');
  return e;
};

test('three cycles of 28, 30 and 26 days tell the next period; fewer tell nothing', () => {
  expect(el('2026-02-05')).toMatchObject({
    dia: 11,
    faltan: 18,
    proximaRegla: '2026-02-23',
    duracion: 28,
    variacion: 4,
    confianza: 'alta',
    fase: 'ovulacion',
    ventana: { desde: '2026-02-04', hasta: '2026-02-10' },
  });
  const una = con(['2026-01-26']);
  expect(el('2026-02-05', una)).toMatchObject({ ciclos: 0, confianza: 'baja', faltan: 18 });
  expect([...diasDelMes(una, '2026-02', '2026-02-05')]).toEqual([]);
  expect([...diasDelMes(REGULAR, '2026-02', '2026-02-05')]).toHaveLength(5);
  expect(estadoCiclo(null, '2026-02-05').registrado).toBe(false);
});

test.each([
  [20, 0],
  [21, 1],
  [40, 1],
  [41, 0],
])('an interval of %i days', (dias, ciclos) =>
  expect(duracionMedia(con(['2026-01-01', sumaDias('2026-01-01', dias)])).ciclos).toBe(ciclos),
);

test('cycles of more than forty days: nobody knows on which day they are past the middle', () => {
  const largos = con(['2026-01-01', '2026-02-15', '2026-03-31']);
  const fases = ['2026-04-02', '2026-04-12', '2026-04-25'].map(dia => el(dia, largos).fase);
  expect(fases).toEqual(['regla', null, null]);
});

test('one period that nobody wrote down leaves the others regular; with two, the cycles may be that long', () => {
  const reglas = ['2025-10-09', '2025-12-04', '2026-01-29', '2026-02-26', '2026-03-26', '2026-04-23'];
  const confianza = (desde: number) => el('2026-05-01', con(reglas.slice(desde))).confianza;
  expect([confianza(1), confianza(0)]).toEqual(['alta', 'media']);
});

test('a period is late from the fourth day on', () => {
  const atrasada = (dia: string) => el(dia).atrasada;
  expect([atrasada('2026-02-26'), atrasada('2026-02-27')]).toEqual([false, true]);
});

test('the house asks for less while bleeding, and from three days before the next period until it comes', () => {
  const factores = ['2026-01-26', '2026-02-05', '2026-02-19', '2026-02-20', '2026-03-07'].map(d =>
    factorCiclo(el(d)),
  );
  expect(factores).toEqual([0.85, 1, 1, 0.92, 0.92]);
  expect(factorCiclo(null)).toBe(1);
});

test('a period of seven days can be noted: it stays open until someone says that it is over', () => {
  const hoy = '2026-02-02';
  expect(sigueAbierta(REGULAR, el(hoy))).toBe(true);
  expect(sangradoHasta('2026-01-26', hoy)).toBe(7);
  expect(sigueAbierta({ ...REGULAR, cerrada: '2026-01-26' }, el(hoy))).toBe(false);
  expect(['2026-02-05', '2026-02-06'].map(dia => sigueAbierta(REGULAR, el(dia)))).toEqual([true, false]);
});

test('a date put right moves its period, closed or not, and leaves the others', () => {
  const [antes, hoy, otro] = ['2026-01-30', '2026-03-02', '2026-02-28'];
  const apuntado = { reglas: [antes, hoy], cerrada: hoy };
  expect(conFecha(apuntado, otro)).toEqual({ reglas: [antes, otro], cerrada: otro });
  expect(conFecha(apuntado, '2026-01-05')).toEqual({ reglas: ['2026-01-05', antes, hoy], cerrada: hoy });
});
