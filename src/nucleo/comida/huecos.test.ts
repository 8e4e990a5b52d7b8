import { afterEach, expect, test } from 'vitest';
import type { Receta } from '../tipos/comida';
import {
  CATALOGO_HUECOS,
  configurarHuecos,
  HUECOS,
  huecosFuera,
  macrosDe,
  platosDe,
  repartoDe,
} from './huecos';

afterEach(() => {
  configurarHuecos(CATALOGO_HUECOS);
});

test.each([
  [
    ['cena', 'desayuno', 'cena'],
    ['desayuno', 'cena'],
  ],
  [['cena'], CATALOGO_HUECOS],
  [['toString', 'siesta'], CATALOGO_HUECOS],
  [null, CATALOGO_HUECOS],
])('choosing %j leaves %j, in the one shared list', (elegidos, activos) => {
  const compartida = HUECOS;
  expect(configurarHuecos(elegidos)).toEqual(activos);
  expect(compartida).toEqual(activos);
});

const [desde, hasta] = ['2026-05-01', '2026-05-04'];
test.each([
  [
    'one day out and back',
    desde,
    { desde, hasta: desde, salgo: '09:00', vuelvo: '19:00' },
    'almuerzo comida merienda',
  ],
  ['leaving after lunch', desde, { desde, hasta, salgo: '15:00' }, 'merienda cena'],
  ['leaving at lunch time', desde, { desde, hasta, salgo: '14:00' }, 'comida merienda cena'],
  ['back for the night', hasta, { desde, hasta, vuelvo: '21:00' }, CATALOGO_HUECOS.join(' ')],
  [
    'a day in the middle',
    '2026-05-02',
    { desde, hasta, salgo: '15:00', vuelvo: '9:00' },
    CATALOGO_HUECOS.join(' '),
  ],
  ['an hour that cannot be', desde, { desde, hasta, salgo: '25:00' }, CATALOGO_HUECOS.join(' ')],
])('%s: the slots away', (_, iso, viaje, fuera) => {
  expect(huecosFuera(iso, viaje).join(' ')).toBe(fuera);
});

const recetas = {
  guiso: { id: 'guiso', raciones: 2, nutricion: { kcal: 1000, prot: 60, carb: 80, gras: 40 } },
  fruta: { id: 'fruta', nutricion: { kcal: 80, prot: 1, carb: 18, gras: 0 } },
} as unknown as Record<string, Receta>;
const receta = (id: string) => recetas[id];

test('a slot gives its dish at the size of the day and each accompaniment once', () => {
  const hueco = { r: 'guiso', rac: 3, porcion: 1.5, mas: [{ r: 'fruta' }, { r: 'borrada' }] };
  expect(platosDe(hueco, receta).map(({ r, factor }) => [r.id, factor])).toEqual([
    ['guiso', 1.5],
    ['fruta', 1],
  ]);
  expect(macrosDe(hueco, receta)).toEqual({ kcal: 830, prot: 46, carb: 78, gras: 30 });
});

test('nothing is cooked for a leftover, and a meal away gives what was noted', () => {
  const sobra = { r: 'guiso', sobras: true, de: desde, mas: [{ r: 'fruta' }] };
  expect(platosDe(sobra, receta).map(plato => plato.sobra)).toEqual([true, false]);
  const trabajo = { r: 'guiso', fuera: true, porHabitual: true, nutricion: { kcal: 700 } };
  expect(platosDe(trabajo, receta)).toEqual([]);
  expect(macrosDe(trabajo, receta)).toEqual({ kcal: 700, prot: 0, carb: 0, gras: 0 });
  expect(macrosDe({ fuera: true, porViaje: true }, receta).kcal).toBe(0);
});

test('the shares of the day add up to 1, whatever was asked for', () => {
  const reparto = repartoDe(['desayuno', 'comida', 'cena'], { comida: { kcal: 40 }, cena: { kcal: 0 } });
  expect(reparto.comida).toBeCloseTo(0.4 / 0.83);
  expect(Object.values(reparto).reduce((a, b) => a + b, 0)).toBeCloseTo(1);
});
