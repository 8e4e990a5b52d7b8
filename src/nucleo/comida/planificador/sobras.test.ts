import { expect, test } from 'vitest';
import type { Plan, Receta } from '../../tipos/comida';
import { HUECOS } from '../huecos';
import { ajustarFijados, faltanRaciones, soltarSobras } from './sobras';

const receta = (id: string): Receta => ({
  id,
  nombre: id,
  minutos: 30,
  equipo: [],
  momento: ['comida', 'cena'],
  ingredientes: [],
  nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  raciones: 4,
  sobras: true,
});
const opciones = { receta, comensalesDe: () => 1, apta: () => true };
const [LUNES, MARTES, MIERCOLES] = ['2026-03-09', '2026-03-10', '2026-03-11'];
const plan = (): Plan => ({
  [LUNES]: { comida: { r: 'pisto', rac: 2 }, cena: { r: 'guiso', restantes: 1 } },
  [MARTES]: { comida: { r: 'lentejas', sobras: true, de: LUNES }, cena: null },
  [MIERCOLES]: { cena: { r: 'lentejas', sobras: true, de: LUNES, comido: true } },
});

test('the leftovers of a dish that nobody will cook go, and only their slots look for others', () => {
  const con = plan();
  soltarSobras(con, LUNES, { r: 'lentejas', restantes: 0 }, opciones);
  expect(con[MARTES]).toEqual({ comida: { r: 'guiso', sobras: true, de: LUNES }, cena: null });
  expect(con[LUNES]?.cena?.restantes).toBe(0);
  expect(con[MIERCOLES]).toEqual(plan()[MIERCOLES]);
});

test('a slot left without its leftovers is free again, one that somebody emptied is not', () => {
  const con = plan();
  con[LUNES]!.cena = null;
  soltarSobras(con, LUNES, { r: 'lentejas', restantes: 0 }, opciones);
  expect(con[MARTES]).toEqual({ cena: null });
});

test('a pinned dish is cooked for those who eat now, and for its leftovers', () => {
  const con: Plan = {
    [LUNES]: {
      comida: { r: 'fideua', fijo: true, rac: 2, mas: [{ r: 'pan', rac: 2 }] },
      cena: { r: 'guiso', rac: 2 },
    },
    [MARTES]: { comida: { r: 'fideua', sobras: true, de: LUNES } },
  };
  ajustarFijados(con, [LUNES, MARTES], { receta, comensalesDe: iso => (iso === LUNES ? 6 : 2) });
  expect(con[LUNES]).toEqual({
    comida: { r: 'fideua', fijo: true, rac: 8, restantes: 0, mas: [{ r: 'pan', rac: 6 }] },
    cena: { r: 'guiso', rac: 2 },
  });
});

test.each([{ comido: true }, { cocinado: true }])('what was made already is still there: %j', hecho => {
  const con = plan();
  soltarSobras(con, LUNES, { r: 'lentejas', ...hecho }, opciones);
  expect(con).toEqual(plan());
});

test.each([
  [2, 2, []],
  // Four eat what was to be left over for the day after.
  [4, 2, [`${LUNES} cena`, `${MARTES} comida`]],
  [2, 3, [`${MARTES} comida`, `${MARTES} cena`]],
])('with %i at table on Monday and %i on Tuesday, too little is cooked for %j', (lunes, martes, cortas) => {
  const con: Plan = {
    [LUNES]: { comida: { r: 'guiso' }, cena: { r: 'pisto', rac: 2 } },
    [MARTES]: {
      desayuno: { r: 'tostada', rac: 2, comido: true },
      comida: { r: 'guiso', sobras: true, de: LUNES },
      merienda: { r: 'suya' },
      cena: { r: 'crema', sobras: true, congelada: true, de: '2026-02-01' },
    },
  };
  const suya: Receta = { ...receta('suya'), raciones: 1, ajena: true };
  const mesa = {
    receta: (id: string) => (id === 'suya' ? suya : receta(id)),
    comensalesDe: (iso: string) => (iso === LUNES ? lunes : martes),
    congeladas: () => 2,
  };
  const huecos = [LUNES, MARTES].flatMap(iso => HUECOS.map(hueco => ({ iso, hueco })));
  const faltan = huecos.filter(ref => faltanRaciones(con, ref, mesa));
  expect(faltan.map(({ iso, hueco }) => `${iso} ${hueco}`)).toEqual(cortas);
});
