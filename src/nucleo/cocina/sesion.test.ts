import { describe, expect, it } from 'vitest';
import { ingredientesDe } from '../compra/compra';
import { sumaDias } from '../fechas';
import type { HuecoPlan, Paso, Plan, Receta } from '../tipos/comida';
import * as bases from './bases';
import * as sesion from './sesion';

const receta = (id: string, campos: Partial<Receta> = {}): Receta => ({
  id,
  nombre: id,
  minutos: 30,
  equipo: ['sarten'],
  momento: ['comida'],
  ingredientes: [],
  nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  raciones: 2,
  ...campos,
});

const DOMINGO = '2026-03-01';
const dias = sesion.diasDeLaSesion(DOMINGO);
const [LUNES, MARTES, , , VIERNES] = dias as [string, string, string, string, string];

describe('what the session cooks', () => {
  const recetario = [
    receta('garbanzos', {
      base: true,
      raciones: 5,
      vale_por: ['bote'],
      pasos: [{ que: 'Remojar', min: 0, equipo: 'crudo', antes: true }, 'Cocer'],
    }),
    receta('curri', {
      usa_base: ['garbanzos'],
      sobras: true,
      raciones: 4,
      ingredientes: [
        { p: 'bote', c: 400, u: 'g' },
        { p: 'curri', c: 10, u: 'g' },
      ],
    }),
    receta('ensalada', { usa_base: ['garbanzos'] }),
    receta('guiso', { sobras: true, aguanta: 3, pasos: ['Guisar'] }),
    receta('breve', { sobras: true, aguanta: 1 }),
    receta('lasana', { sobras: true, congela: true }),
    receta('pan', { componente: true }),
  ];
  const busca = (id: string) => recetario.find(r => r.id === id);
  const plan = (huecos: [string, 'comida' | 'cena', HuecoPlan][]): Plan => {
    const p: Plan = {};
    for (const [iso, hueco, h] of huecos) p[iso] = { ...p[iso], [hueco]: h };
    return p;
  };
  const entrada = (p: Plan, libres = 0) => ({
    dias,
    plan: p,
    receta: busca,
    sesionIso: DOMINGO,
    congelador: new Map([['garbanzos', { raciones: libres }]]),
  });

  it.each([
    ['Enciende el horno a 200 °C. Pica la cebolla.', 'Pica la cebolla.'],
    ['Enciende el horno a 200 °C y lamina el puerro.', 'Lamina el puerro.'],
    ['Mientras, enciende el horno a 200 °C, pica la cebolla.', 'Mientras, pica la cebolla.'],
    ['Enciende el horno a 200 °C.', 'Enciende el horno a 200 °C.'],
  ])('switches the oven on itself: "%s"', (que, queda) => {
    expect(sesion.tareasDe('x', receta('x', { pasos: [que] })).tareas[0]?.que).toBe(queda);
  });

  it('adds up the bases, without leftovers nor what is bought at work', () => {
    const p = plan([
      [LUNES, 'comida', { r: 'curri', rac: 10 }],
      [LUNES, 'cena', { r: 'ensalada' }],
      [MARTES, 'comida', { r: 'curri', sobras: true }],
      [MARTES, 'cena', { r: 'ensalada', fuera: true, porHabitual: true }],
    ]);
    const necesidades = bases.basesQueHacenFalta(entrada(p));
    expect(necesidades.get('garbanzos')).toMatchObject({
      raciones: 12,
      platos: [{ id: 'curri' }, { id: 'ensalada' }],
    });

    const menu = sesion.platosDeLaSesion(entrada(p, 2));
    expect(menu.bases).toMatchObject([{ id: 'garbanzos', raciones: 12, tandas: 3 }]);
    expect(menu.vispera).toEqual([{ clave: 'garbanzos', plato: 'garbanzos', que: 'Remojar' }]);
    expect(menu.platos[0]!.tareas.map(t => [t.plato, t.tanda, t.idx])).toEqual([
      ['garbanzos (1ª tanda)', 1, 1],
      ['garbanzos (2ª tanda)', 2, 1],
      ['garbanzos (3ª tanda)', 3, 1],
    ]);

    const congeladas = bases.basesQueHacenFalta(entrada(p, 3));
    expect(bases.necesariasDe(congeladas).size).toBe(0);
    expect(bases.yaCongeladas(congeladas)).toMatchObject([{ id: 'garbanzos', raciones: 3 }]);
    expect(sesion.platosDeLaSesion(entrada(p, 3)).bases).toEqual([]);
  });

  it('makes a base once: its dishes take no more of what it stands for', () => {
    const p = plan([
      [LUNES, 'comida', { r: 'curri', rac: 4 }],
      [MARTES, 'comida', { r: 'ensalada', rac: 4 }],
      [MARTES, 'cena', { r: 'guiso' }],
    ]);
    const { lotes, plan: despues } = sesion.hacerBases(entrada(p));
    expect(lotes).toMatchObject([{ r: { id: 'garbanzos' }, tandas: 2 }]);
    expect(sesion.hacerBases(entrada(despues)).lotes).toEqual([]);
    const toma = (un: Plan, iso: string) => ingredientesDe(un[iso]?.comida, busca('curri'), busca);
    expect([toma(p, LUNES), toma(despues, LUNES)]).toEqual([{ bote: 400, curri: 10 }, { curri: 10 }]);
    expect(despues[MARTES]?.cena).toBe(p[MARTES]?.cena);
  });

  it('begins a dish once the base that it takes is ready, and the pressure cooker is free', () => {
    const deOlla = [{ que: 'Cocer', min: 30, equipo: 'olla', pasivo: true }, 'Mezclar'] as Paso[];
    const conOlla = [
      receta('garbanzos', { raciones: 5, pasos: deOlla }),
      receta('guiso', { sobras: true, pasos: deOlla }),
    ];
    const { pasos } = sesion.coreografia({
      ...entrada(
        plan([
          [LUNES, 'comida', { r: 'curri', enSesion: true }],
          [LUNES, 'cena', { r: 'guiso', enSesion: true }],
        ]),
      ),
      receta: id => conOlla.find(r => r.id === id) ?? busca(id),
    });
    const empieza = (clave: string) =>
      Math.min(...pasos.filter(p => p.clave === clave).map(({ min }) => min));
    const acaba = Math.max(...pasos.filter(p => p.clave === 'garbanzos').map(({ fin }) => fin));
    expect(acaba).toBeGreaterThan(30);
    expect([empieza(`${LUNES}|comida`), empieza(`${LUNES}|cena`)].every(min => min >= acaba)).toBe(true);
  });

  it('does meanwhile what a recipe says to do meanwhile', () => {
    const pasos = [
      { que: 'Hervir', min: 10, equipo: 'cazuela', pasivo: true },
      { que: 'Mientras, sofreír', min: 8, equipo: 'sarten' },
      { que: 'Mezclar', min: 2, equipo: 'crudo' },
    ] as Paso[];
    const { pasos: hechos } = sesion.coreografia({
      ...entrada(plan([[LUNES, 'cena', { r: 'guiso', enSesion: true }]])),
      receta: () => receta('guiso', { sobras: true, pasos }),
    });
    expect(hechos.map(({ min, fin }) => [min, fin])).toEqual([
      [0, 10],
      [0, 8],
      [10, 12],
    ]);
  });

  it('tells which dishes can be made ahead, and why not the others', () => {
    const p = plan([
      [LUNES, 'comida', { r: 'ensalada' }],
      [LUNES, 'cena', { r: 'guiso', enSesion: true }],
      [MARTES, 'comida', { r: 'guiso', enSesion: true, cocinado: true }],
      [MARTES, 'cena', { r: 'pan' }],
      [VIERNES, 'comida', { r: 'breve', enSesion: true }],
      [VIERNES, 'cena', { r: 'lasana', enSesion: true }],
    ]);
    const { candidatas, platos } = sesion.platosDeLaSesion(entrada(p, 9));
    expect(candidatas.map(c => [c.id, c.porQue, c.congelar, c.cocinado])).toEqual([
      ['ensalada', 'se hace al momento', false, false],
      ['guiso', '', false, false],
      ['guiso', '', false, true],
      ['breve', 'aguanta 1 día y faltan 5', false, false],
      ['lasana', '', true, false],
    ]);
    expect(platos.map(({ clave }) => clave)).toEqual([`${LUNES}|cena`, `${VIERNES}|cena`]);
  });

  it('the fingerprint changes with the menu, not with where a leftover goes', () => {
    const con = (comida: HuecoPlan, cena: HuecoPlan | null = null) =>
      bases.firmaDe([LUNES], { [LUNES]: { comida, cena } });
    const firma = con({ r: 'guiso', rac: 4 });
    expect(firma).toContain('guiso:4');
    expect(con({ r: 'guiso', rac: 4 }, { r: 'guiso', sobras: true })).toBe(firma);
    const marcada = con({ r: 'guiso', rac: 4, enSesion: true });
    expect(marcada).toBe(firma.replace('guiso:4', 'guiso:4:s'));
    expect(con({ r: 'guiso', rac: 4, enSesion: true, cocinado: true })).toBe(firma);
  });
});

it('gives every step its minutes and its device', () => {
  const pasos = (campos: Partial<Receta>) => sesion.pasosDe(receta('x', campos)).map(p => [p.min, p.equipo]);
  expect(pasos({ minutos: 25, pasos: ['a', 'b', 'c', 'd'] })).toEqual(Array(4).fill([6, 'sarten']));
  expect(pasos({ minutos: 1, pasos: ['a', 'b', 'c'], equipo: ['sinfuego'] })).toEqual(
    Array(3).fill([1, 'crudo']),
  );
  expect(pasos({ pasos: [{ que: 'a', equipo: 'barbacoa' } as Paso] })).toEqual([[0, 'sarten']]);
  const adobo = pasos({ minutos: 40, pasos: ['Adoba el pollo 2 horas', 'Fríelo'] });
  expect(adobo.map(([min]) => min)).toEqual([120, 20]);
});

it.each([
  ['Hornea el pollo a 200 grados 50 minutos', 50],
  ["Sofríe 5', añade el cerdo y cuece 30-40 min", 40],
  ['Cuece las alubias 1 hora y 15 minutos', 75],
  ['Guisa una hora y media, y remueve cada 15 minutos', 90],
  ['Cuécelo 1 hora y cuarto', 75],
  ['Ásalo media hora', 30],
  ['Ásalo 1/2 hora', 40],
  ['Pon los garbanzos en remojo 12 horas', 40],
  ['Bate 2 huevos', 40],
])('«%s» takes %i minutes of a recipe of two hours, and the other steps what is left', (paso, min) => {
  const pasos = sesion.pasosDe(receta('x', { minutos: 120, pasos: ['a', paso, 'b'] }));
  expect(pasos.map(p => p.min)).toEqual([(120 - min) / 2, min, (120 - min) / 2].map(Math.round));
});

it('finds the day of the session', () => {
  expect(sesion.diaDeSesion(0, DOMINGO)).toBe(DOMINGO);
  expect(sesion.diaDeSesion(0, LUNES)).toBe(sumaDias(DOMINGO, 7));
  expect(sesion.diaDeSesion(null, sumaDias(DOMINGO, -1))).toBe(DOMINGO);
  expect([0, 5].map(dia => sesion.enSuDia('del domingo al jueves', dia))).toEqual([
    'del domingo al jueves',
    'del viernes al martes',
  ]);
  // Done on a Sunday: silent until the eve of the next one.
  const toca = [0, 4, 5, 6, 7].map(n => {
    const hoy = sumaDias(DOMINGO, n);
    return sesion.tocaSesion(DOMINGO, sesion.diaDeSesion(0, hoy), hoy);
  });
  expect(toca).toEqual([false, false, false, true, true]);
});

describe('the schedule of the kitchen', () => {
  type Breve = [min: number, equipo: string, temp?: number | null, pasivo?: boolean];
  const plato = (clave: string, ...pasos: Breve[]) => ({
    nombre: clave,
    tareas: sesion.tareasDe(
      clave,
      receta(clave, {
        pasos: pasos.map(([min, equipo, temp, pasivo = !['crudo', 'sarten'].includes(equipo)], i) => ({
          que: `${clave}${i + 1}`,
          min,
          equipo,
          ...(temp ? { temp } : {}),
          pasivo,
        })),
      }),
    ).tareas,
  });
  const horario = ({ pasos }: sesion.Coreografia) => pasos.map(({ que, min, fin }) => `${que} ${min}-${fin}`);

  it('keeps the oven and the pot at work while the cook goes on', () => {
    const cola = [1, 2].map(n => ({ que: `Cola${n}`, min: 15, icono: '' }));
    const plan = sesion.ordenar(
      [
        plato('A', [3, 'crudo'], [2, 'crudo'], [16, 'olla'], [4, 'crudo']),
        plato('B', [1, 'crudo'], [8, 'crudo'], [4, 'crudo'], [40, 'horno', 200]),
      ],
      { cola },
    );
    expect(horario(plan)).toEqual([
      'Enciende el horno a 200 °C 0-10',
      'B1 0-1',
      'B2 1-9',
      'B3 9-13',
      'B4 13-53',
      'A1 13-16',
      'A2 16-18',
      'A3 18-34',
      'A4 34-38',
      'Cola1 53-68',
      'Cola2 68-83',
    ]);
    expect(plan).toMatchObject({
      minutos: 83,
      horno: { encendidos: 1, tandas: [{ temp: 200, desde: 0, hasta: 53, platos: ['B'] }] },
    });
  });

  it('shares the oven only between close temperatures, two trays at a time', () => {
    const plan = sesion.ordenar([
      plato('A', [30, 'horno', 200]),
      plato('B', [20, 'horno', 250]),
      plato('C', [10, 'horno', 190]),
      plato('D', [10, 'horno', 200]),
    ]);
    expect(horario(plan)).toEqual([
      'Enciende el horno a 200 °C 0-10',
      // The second tray waits for the heat as well.
      'A1 10-40',
      'C1 10-20',
      'D1 20-30',
      'Horno a 250 °C 40-45',
      'B1 45-65',
    ]);
    expect(plan.horno.encendidos).toBe(2);
  });

  it('takes what is done off the heat before it goes on with the dish that has most left', () => {
    const tres = Array<Breve>(3).fill([10, 'crudo']);
    const platos = [
      plato('Lentejas', [2, 'crudo'], [30, 'cazuela'], [2, 'crudo']),
      plato('Guiso', ...tres),
      plato('Asado', ...tres),
    ];
    const escurre = (apartar: boolean) =>
      sesion.ordenar(platos, { apartar }).pasos.find(({ que }) => que === 'Lentejas3')?.min;
    expect([escurre(false), escurre(true)]).toEqual([62, 32]);
  });

  it('closes the pot that is filled before it takes up the dish that has most left', () => {
    const platos = [
      plato('Garbanzos', [5, 'crudo'], [33, 'olla']),
      plato('Guiso', [15, 'crudo'], [20, 'crudo']),
    ];
    const cierra = (apartar: boolean) => {
      const { pasos } = sesion.ordenar(platos, { apartar });
      const [llena, cuece] = ['Garbanzos1', 'Garbanzos2'].map(que => pasos.find(paso => paso.que === que)!);
      return cuece!.min - llena!.fin;
    };
    expect([cierra(false), cierra(true)]).toEqual([15, 0]);
  });

  it('a rest at the end does not lengthen the session', () => {
    const plan = sesion.ordenar([plato('A', [5, 'sarten'], [60, 'ninguno', null, true])]);
    expect([plan.minutos, plan.horno.encendidos]).toEqual([5, 0]);
  });

  it('never asks for two hands nor for a device that is taken', () => {
    let azar = 7;
    const dado = (n: number) => {
      azar = (azar * 48271) % 2147483647;
      return azar % n;
    };
    for (let vez = 0; vez < 60; vez++) {
      const platos = Array.from({ length: 1 + dado(6) }, (_, i) =>
        plato(
          `P${i}`,
          ...Array.from({ length: 1 + dado(5) }, (): Breve => {
            const equipo = sesion.EQUIPOS_PASO[dado(10)]!;
            return [dado(4) * 7, equipo, equipo === 'horno' ? 150 + 25 * dado(5) : null, dado(2) === 0];
          }),
        ),
      );
      const { pasos } = sesion.ordenar(platos);
      const propios = pasos.filter(p => !p.sintetico);
      expect(propios).toHaveLength(platos.reduce((n, { tareas }) => n + tareas.length, 0));
      for (let t = 0; t < Math.max(...pasos.map(p => p.fin)); t++) {
        const ahora = propios.filter(p => p.min <= t && t < p.fin);
        expect(ahora.filter(p => !p.pasivo).length).toBeLessThan(2);
        expect(new Set(ahora.map(p => p.clave)).size).toBe(ahora.length);
        for (const [recurso, caben] of Object.entries(sesion.CAPACIDAD))
          expect(ahora.filter(p => sesion.RECURSO[p.equipo] === recurso).length).toBeLessThanOrEqual(caben);
        if (pasos.some(p => p.clave === 'horno' && p.min <= t && t < p.fin))
          expect(ahora.some(p => p.equipo === 'horno')).toBe(false);
      }
    }
  });
});
