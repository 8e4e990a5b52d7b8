import { expect, test } from 'vitest';
import catalogo from '../../../public/data/prendas_tipos.json';
import type { Prenda } from '../tipos/modulos';
import * as A from './armario';

const HOY = '2026-03-02';
const TIPOS = catalogo.tipos as A.TipoPrenda[];
const prenda = (tipo: string, mas: Partial<Prenda> = {}): Prenda => ({
  id: `${tipo}-${mas.color ?? ''}`,
  tipo,
  nombre: tipo,
  usos: [],
  foto: '',
  color: '',
  marca: '',
  talla: '',
  comprada: '',
  precio: 0,
  favorita: false,
  ...mas,
});
const contexto = (mas: A.ContextoRopa = {}): A.ContextoRopa => ({
  hoy: HOY,
  colores: catalogo.colores,
  ...mas,
});
const quieto = () => 0.5;
const basico = [prenda('camiseta'), prenda('vaquero'), prenda('zapatilla')];
const proponer = (prendas: Prenda[], mas: A.ContextoRopa = {}, n?: number) =>
  A.conjuntos(prendas, TIPOS, contexto(mas), quieto, n);

test.each([
  ['calor', [false, true, true]],
  ['frio', [true, false, false]],
  ['entretiempo', [true, true, false]],
  ['todo', [true, true, true]],
])('season %s at 16, 20 and 27 degrees', (temporada, vale) =>
  expect([16, 20, 27].map(grados => A.valeParaHoy(temporada, grados))).toEqual(vale),
);

test('how dressed an outfit is counts most', () => {
  const piezas = [prenda('camiseta'), prenda('pantalon-vestir'), prenda('zapato')];
  expect(A.puntuaConjunto(piezas, contexto({ formalidad: 4 }), TIPOS)).toEqual({
    pts: -72,
    formalidad: 2,
    razones: ['va justo de arreglado', 'los colores pegan'],
  });
});

test('colours clash between two that are not neutral, and tiredness has a limit', () => {
  const ayer = { usos: ['2026-03-01'] };
  const rojo = prenda('camiseta', { color: 'rojo', ...ayer });
  const verde = prenda('vaquero', { color: 'verde', ...ayer });
  const pts = (...piezas: Prenda[]) => A.puntuaConjunto(piezas, contexto(), TIPOS).pts;
  expect([pts(rojo, verde), pts(rojo, { ...verde, color: 'negro' })]).toEqual([-54, -36]);
  expect(pts(rojo, rojo, rojo, rojo)).toBe(-60);
});

test('without shoes it says what is missing', () => {
  expect(proponer([prenda('vestido')])).toEqual({ propuestas: [], falta: ['calzado'] });
  expect(proponer([]).falta).toEqual(['calzado', 'algo de arriba', 'algo de abajo']);
  expect(proponer([prenda('vestido'), prenda('zapato')]).propuestas).toHaveLength(1);
});

test('a coat comes up to 16 degrees; what was worn today, is dirty or is for the bed does not', () => {
  const con = [...basico, prenda('abrigo')];
  expect([16, 17].map(temperatura => proponer(con, { temperatura }).propuestas[0]?.piezas.length)).toEqual([
    4, 3,
  ]);
  expect(proponer([...basico.slice(1), prenda('camiseta', { usos: [HOY] })]).falta).toEqual([
    'algo de arriba',
  ]);
  const calzadas = basico.map(p => (p.tipo === 'zapatilla' ? { ...p, usos: [HOY] } : p));
  expect([proponer(calzadas).falta, proponer(calzadas, { repiten: A.AGUANTAN }).falta]).toEqual([
    ['calzado'],
    [],
  ]);
  expect(proponer([prenda('pijama'), prenda('zapatilla')]).falta).toEqual([
    'algo de arriba',
    'algo de abajo',
  ]);
  expect(proponer([prenda('pijama'), prenda('zapatilla')], { formalidad: 1 }).propuestas).toHaveLength(1);
});

test('each further proposal brings something new', () => {
  const dosPares = [...basico, prenda('vestido'), prenda('zapatilla', { id: 'otra' })];
  const vistas = new Set<string>();
  for (const { piezas } of proponer(dosPares, {}, 9).propuestas) {
    expect(piezas.some(({ id }) => !vistas.has(id))).toBe(true);
    for (const { id } of piezas) vistas.add(id);
  }
});

test('eight of each part at most are combined', () => {
  const muchas = ['camiseta', 'vaquero', 'zapatilla', 'vestido', 'abrigo'].flatMap(tipo =>
    Array.from({ length: 20 }, (_, i) => prenda(tipo, { id: `${tipo}${i}` })),
  );
  let sorteos = 0;
  A.conjuntos(muchas, TIPOS, contexto({ temperatura: 10 }), () => {
    sorteos++;
    return 0.5;
  });
  expect(sorteos).toBe(5 * 20 + 4608);
});

test('an empty wardrobe lacks it all, the most first', () =>
  expect(A.huecos([prenda('camisa', { retirada: HOY })], TIPOS).map(h => [h.que, h.faltan])).toEqual([
    ['ropa interior', 7],
    ['camisetas o similares', 5],
    ['pantalones', 3],
    ['ropa de deporte', 2],
    ['algo arreglado de arriba', 2],
    ['calzado formal', 1],
    ['algo de abrigo', 1],
    ['ropa de lluvia', 1],
  ]));

test('what a garment costs each time', () => {
  const usada = prenda('camisa', { precio: 30, comprada: '2025-08-01', usos: ['a', 'b', 'c', 'd'] });
  expect(A.desgaste(usada, HOY)).toMatchObject({ porUso: 7.5, sinEstrenar: false });
  expect(A.desgaste({ ...usada, usos: [] }, HOY)).toMatchObject({ porUso: null, sinEstrenar: true });
  expect(A.desgaste({ ...usada, comprada: '2027-01-01' }, HOY).dias).toBeNull();
});

test('worn, washed and clean again; shoes stay out of the washing machine', () => {
  const puestas = basico.map(p => A.ponerse(A.ponerse(p, HOY, TIPOS), HOY, TIPOS));
  expect(puestas.map(p => [p.estado, p.usos])).toEqual([
    ['sucia', [HOY]],
    ['sucia', [HOY]],
    ['limpia', [HOY]],
  ]);
  const lavando = A.alLavar([...puestas, prenda('camisa', { estado: 'sucia', retirada: HOY })]);
  expect([lavando.cambiadas, A.cuentas(lavando.prendas)]).toEqual([
    2,
    { limpia: 1, sucia: 0, lavando: 2, retiradas: 1, total: 3 },
  ]);
  expect(A.alRecoger(lavando.prendas).cambiadas).toBe(2);
});
