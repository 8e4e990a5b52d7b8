import { expect, test } from 'vitest';
import type { ItemBotiquin, Tratamiento } from '../tipos/cuidados';
import { centimos } from '../tipos/dinero';
import {
  acabados,
  adherencia,
  alternarToma,
  enCurso,
  estadoCaducidad,
  gastoDelMes,
  loQueFalta,
  mudarTomas,
  paraElViaje,
  tomasDeHoy,
} from './botiquin';
import { MOMENTOS_SUPL, primeraHora } from './tomas';

const HOY = '2026-03-10';
const item = (mas: Partial<ItemBotiquin>): ItemBotiquin => ({
  id: 'x',
  nombre: 'x',
  tipo: 'tiritas',
  caduca: '',
  n: 1,
  viaje: false,
  notas: '',
  ...mas,
});
const trat = (mas: Partial<Tratamiento> = {}): Tratamiento => ({
  id: 't',
  que: 'Amoxicilina',
  momentos: ['desayuno', 'noche'],
  desde: HOY,
  hasta: '2026-03-16',
  aviso: true,
  notas: '',
  hecho: {},
  ...mas,
});

test.each([
  ['2026-03-09', 'pasado'],
  [HOY, 'pronto'],
  ['2026-04-09', 'pronto'],
  ['2026-04-10', 'ok'],
  ['2026-4-1', undefined],
])('something that expires on %s', (caduca, estado) =>
  expect(estadoCaducidad({ caduca }, HOY)?.estado).toBe(estado),
);

test('the kit lacks what is used up or past its date, not what has no date', () => {
  const tipo = { id: 'tiritas', nombre: 'Tiritas', icono: '', basico: true, viaje: true, para: '' };
  const faltan = (mas: Partial<ItemBotiquin>) => loQueFalta([item(mas)], [tipo], HOY).length;
  expect([faltan({}), faltan({ caduca: HOY }), faltan({ n: 0 }), faltan({ caduca: '2026-03-09' })]).toEqual([
    ...[0, 0, 1, 1],
  ]);
  expect(paraElViaje([item({ tipo: 'otro', viaje: true })], [tipo], HOY)).toMatchObject({
    llevar: [{ tipo: 'otro' }],
    faltan: [{ id: 'tiritas' }],
  });
});

test('seven days twice a day are fourteen doses, the last day included', () => {
  const t = trat();
  expect(['2026-03-09', HOY, '2026-03-16', '2026-03-17'].map(dia => enCurso(t, dia))).toEqual([
    ...[false, true, true, false],
  ]);
  expect([acabados([t], '2026-03-16'), acabados([t], '2026-03-17')]).toEqual([[], [t]]);
  expect(adherencia(t, '2026-03-16')).toMatchObject({ posibles: 14, quedan: 1 });
  expect(adherencia(t, '2026-04-20')).toMatchObject({ posibles: 14, quedan: null });
  expect([adherencia(t, '2026-03-09'), adherencia(trat({ hasta: '2026-03-02' }), HOY)]).toEqual([null, null]);
});

test('doses are ticked by moment, and marks of a moment no longer prescribed do not count', () => {
  let hecho = alternarToma({}, HOY, 'noche');
  hecho = alternarToma(hecho, HOY, 'cena');
  const t = trat({ hecho });
  expect(tomasDeHoy([t], HOY, MOMENTOS_SUPL).map(({ m, dentro }) => [m.id, dentro[0]?.hecho])).toEqual([
    ['desayuno', false],
    ['noche', true],
  ]);
  expect(adherencia(t, HOY)).toMatchObject({ tomadas: 1, posibles: 2, parte: 50 });
  expect(alternarToma(alternarToma(hecho, HOY, 'cena'), HOY, 'noche')).toEqual({});
  expect(primeraHora('noche', ['00:30', '23:00'])).toBe('23:00');
  // Whoever has breakfast before a night's end has it early, not late.
  expect(primeraHora('desayuno', ['06:00', '04:30'])).toBe('04:30');
});

test('a refund is no spending, and a month without charges says nothing', () => {
  const mv = (cents: number, fecha = HOY) => ({ fecha, cents: centimos(cents) });
  expect(gastoDelMes([mv(-1000), mv(-550), mv(300), mv(-99, '2026-02-10')], '2026-03')).toBe(1550);
  expect(gastoDelMes([mv(300)], '2026-03')).toBeNull();
});

test.each([
  ['taken at dinner, it is not asked for again at bedtime', ['cena'], ['cena'], ['noche'], ['noche']],
  [
    'what is still to come stays to come',
    ['desayuno', 'cena'],
    ['desayuno'],
    ['desayuno', 'noche'],
    ['desayuno'],
  ],
  ['one more a day is one more to take', ['cena'], ['cena'], ['cena', 'noche'], ['cena']],
])('the moments of a treatment change: %s', (_, momentos, tomadas, nuevos, quedan) =>
  expect(mudarTomas(trat({ momentos, hecho: { [HOY]: tomadas } }), HOY, nuevos)).toEqual({ [HOY]: quedan }),
);
