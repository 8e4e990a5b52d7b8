import { expect, test } from 'vitest';
import datos from '../../../public/data/carrera.json';
import * as C from './carrera';

const CATALOGO = datos as unknown as C.DatosCarrera;
const CUARENTA = C.ritmosDe(40)!;
const LUNES = '2026-03-02';
const sesion = (tipo: string, min: number) => ({ tipo, min });
const corre = (iso: string, km: number, min: number, mas: Partial<C.Salida> = {}): C.Salida => ({
  id: iso,
  iso,
  tipo: 'correr',
  km,
  min,
  ...mas,
});
const kms = (...segundos: number[]): C.Parcial[] => segundos.map(seg => ({ km: 1, seg }));

test('a result gives a level, and the level its paces', () => {
  expect([C.vdotDe(10_000, 3000), C.vdotDe(5000, 1470), C.vdotDe(999, 300), C.vdotDe(1000, 179)]).toEqual([
    40,
    39.2,
    null,
    null,
  ]);
  expect(Object.values(CUARENTA).map(C.rangoTexto)).toEqual([
    ...['6:44-5:59', '5:33-5:20', '5:14-5:03', '4:45-4:36', '4:45-4:36', '7:05-6:29'],
  ]);
  expect([20, 90, null].map(C.ritmosDe)).toEqual([null, null, null]);
});

test('three runs tell a level, two do not', () => {
  const tres = [corre('2026-03-01', 6, 33), corre('2026-02-01', 5, 30), corre('2026-02-15', 8, 50)];
  expect(C.estimarVdot(tres)?.vdot).toBe(39.8);
  expect(C.estimarVdot([...tres.slice(1), corre('2026-03-01', 2.9, 20)])).toBeNull();
});

test.each([
  ['series', 45, null, '10′ suaves · 4 × (3′ fuertes + 3′ al trote) · 10′ suaves'],
  ['series', 20, null, '10′ suaves · 1 × (3′ fuertes + 3′ al trote) · 10′ suaves'],
  ['progresivo', 60, null, '20′ suaves · 20′ a ritmo de maratón · 20′ a tempo'],
  ['largo_final', 90, null, '68′ suaves · 22′ a ritmo de maratón'],
  [
    'series_1000',
    50,
    CUARENTA,
    '12′ suaves 5:59 · 4 × (1 km fuertes 4:36 + 2′ al trote 6:29) · 10′ suaves 5:59',
  ],
  ['tempo', 20, null, '7′ suaves · 7′ a tempo · 7′ suaves'],
  ['tempo', 90, null, '10′ suaves · 40′ a tempo · 40′ suaves'],
  ['cuestas', 110, null, '10′ suaves · 25 × (1′ de cuesta + 2′ al trote) · 25′ suaves'],
])('%s of %d minutes', (tipo, min, ritmos, texto) =>
  expect(C.tramosTexto(C.tramosDe(sesion(tipo, min), CATALOGO, ritmos))).toBe(texto),
);

test('a session to share', () => {
  const tramos = C.tramosDe(sesion('series_1000', 50), CATALOGO, CUARENTA);
  const lineas = C.sesionTexto('Series de 1.000', tramos).split('\n');
  expect(lineas.slice(0, 5)).toEqual([
    'Series de 1.000',
    '49 min · 8,6 km',
    '',
    '1. 12 min suaves a 6:44-5:59/km',
    '2. 1 km fuertes a 4:45-4:36/km (1 de 4)',
  ]);
  expect([lineas.length, C.ritmoObjetivoDe(tramos)]).toEqual([13, 347]);
  expect(C.kmDeTramos(C.tramosDe(sesion('caminar', 30), CATALOGO, CUARENTA))).toBe(0);
  expect(C.kmDeTramos(C.tramosDe(sesion('series_400', 40), CATALOGO, null))).toBeNull();
});

const plan = (mas: C.OpcionesPlan = {}) =>
  C.planCarrera(CATALOGO, { dias: [2, 4, 6], desde: LUNES, ...mas })!;
const semana = (p: C.PlanCarrera, n: number) => p.semanas[n - 1]!.sesiones.map(s => `${s.min} ${s.tipo}`);

test('the plan for 5 km grows, rests and tapers', () => {
  const suyo = plan();
  expect([1, 3, 4, 6, 8].map(n => semana(suyo, n))).toEqual([
    ['35 suave', '35 suave', '25 largo'],
    ['40 suave', '40 series_1000', '30 largo'],
    ['30 suave', '30 cambios', '25 largo'],
    ['45 suave', '45 tempo', '40 largo'],
    ['30 suave', '30 cambios', '25 largo'],
  ]);
  expect(suyo.semanas[0]).toMatchObject({ total: 95 });
  // 25 minutes beside two of 35 are not the longest.
  expect(suyo.semanas[0]!.sesiones[2]!.nota).toBe(CATALOGO.sesiones.largo!.de);
});

test('only the long run takes longer than an hour and a half', () => {
  const maraton = plan({ objetivo: 'maraton', nivel: 'avanzado', dias: [1, 3, 5, 6] });
  const sesiones = maraton.semanas.flatMap(s => s.sesiones);
  expect(Math.max(...sesiones.filter(s => s.tipo !== 'largo').map(s => s.min))).toBe(90);
  // And before the race they all shrink; where they do anyway, nothing is taken off.
  const minutos = (p: C.PlanCarrera, n: number) => p.semanas[n - 1]!.sesiones.map(({ min }) => min);
  expect([14, 16].map(n => minutos(maraton, n))).toEqual([
    [90, 90, 90, 170],
    [70, 70, 70, 110],
  ]);
  expect(minutos(plan({ objetivo: '10k', nivel: 'medio' }), 10)).toEqual([60, 60, 50]);
});

test('who begins walks and runs', () => {
  const suyo = plan({ objetivo: 'empezar', dias: [1, 3, 5] });
  expect(
    suyo.semanas.map(s => `${s.sesiones[0]!.min} ${s.sesiones[0]!.tipo} ${s.sesiones[0]!.trote}`),
  ).toEqual([
    ...['20 caminar 13', '20 caminar 25', '25 caminar 38', '20 caminar 50', '25 caminar 63', '30 caminar 75'],
    ...['30 suave 88', '20 suave 100'],
  ]);
});

test('who begins with two days a week does not make up for the third', () => {
  const minutos = plan({ dias: [1, 4] }).semanas.flatMap(s => s.sesiones.map(({ min }) => min));
  expect(Math.max(...minutos)).toBe(50);
});

test.each([
  ['a goal that is not there', { objetivo: 'luna' }],
  ['no day', { dias: [9] }],
])('no plan: %s', (_, mas) => expect(plan(mas)).toBeNull());

test('the session of a day, Sunday last', () => {
  const suyo = plan({ dias: [0, 2, 4] });
  const dia = (iso: string) => C.sesionCarreraDe(suyo, iso);
  expect([dia('2026-03-01'), dia('2026-03-03')?.semana, dia('2026-03-08')?.tipo, dia('2026-04-28')]).toEqual([
    null,
    1,
    'suave',
    null,
  ]);
});

const juzga = (tipo: string, min: number, hecha: C.Salida, edad?: number) =>
  C.evaluarSesion(sesion(tipo, min), hecha, { catalogo: CATALOGO, vdot: 40, edad })!;
test.each([
  ['too short', 'suave', 35, corre('', 4, 20), 'corta'],
  ['fast on an easy day', 'suave', 35, corre('', 6, 33), 'mas_rapida'],
  ['tempo as planned', 'tempo', 40, corre('', 8, 44), 'como_tocaba'],
  ['without distance', 'suave', 35, corre('', 0, 33), 'sin_datos'],
  [
    'a third of the kilometres fast',
    'suave',
    60,
    corre('', 9, 54, { tramos: kms(...Array(6).fill(380), 340, 340, 340) }),
    'mas_rapida',
  ],
  [
    'tempo kilometres',
    'tempo',
    40,
    corre('', 7, 40, { tramos: kms(380, 380, 305, 310, 305, 380) }),
    'como_tocaba',
  ],
  ['no fast one', 'tempo', 40, corre('', 7, 45, { tramos: kms(380, 380, 380) }), 'mas_lenta'],
])('a run judged: %s', (_, tipo, min, hecha, veredicto) =>
  expect(juzga(tipo, min, hecha).veredicto).toBe(veredicto),
);

test('intervals run exactly to plan are as planned', () => {
  // 12 min easy, 4 × (1 km + 2 min), 10 min easy, cut by a watch that knows nothing of intervals.
  const tramos = kms(381, 370, 300, 306, 314, 322, 350, 381);
  expect(juzga('series_1000', 50, corre('', 8.6, 49, { tramos })).veredicto).toBe('como_tocaba');
  const lento = kms(381, 381, 360, 362, 365, 370, 381, 381);
  expect(juzga('series_1000', 50, corre('', 7.8, 49, { tramos: lento })).veredicto).toBe('mas_lenta');
});

test('a high pulse on an easy day is told', () => {
  const con = (pulsoMedio: number) => juzga('suave', 35, corre('', 5.5, 35, { pulsoMedio }), 46);
  expect([con(154).pulsoBanda, con(153).pulsoBanda, con(155).porque.includes('88 % del máximo')]).toEqual([
    'alto',
    'medio',
    true,
  ]);
});

const hecha = (iso: string, veredicto: C.Veredicto, tipo = 'tempo', pulsoBanda: C.BandaPulso = 'medio') => ({
  iso,
  tipo,
  veredicto,
  pulsoBanda,
});
const bien = [hecha('2026-03-10', 'como_tocaba'), hecha('2026-03-17', 'mas_rapida')];
const mal = [hecha('2026-03-10', 'corta'), hecha('2026-03-17', 'mas_lenta')];
test.each([
  ['two good ones', bien, {}, 41],
  ['an easy day that was not', [...bien, hecha('2026-03-12', 'como_tocaba', 'suave', 'alto')], {}, undefined],
  ['two bad ones', mal, {}, 39],
  ['never down to where there are no paces', mal, { vdot: 21 }, undefined],
  ['two weeks without a run', [], { hoy: '2026-03-16' }, 39],
  ['a day less', [], { hoy: '2026-03-15' }, undefined],
  ['a run on another day', [], { hoy: '2026-03-16', ultimaSalida: '2026-03-14' }, undefined],
])('the level: %s', (_, juzgadas, mas, propuesta) =>
  expect(C.ajustarNivel(juzgadas, { vdot: 40, hoy: '2026-03-18', desde: LUNES, ...mas })?.propuesta).toBe(
    propuesta,
  ),
);

test('best efforts: the fast stretch of a run, and no car rides', () => {
  const tramos = kms(330, 290, 290, 290, 290, 280, 330, 330, 330, 330);
  const mejores = C.mejoresEsfuerzos([
    corre('2026-03-01', 10, 52, { tramos }),
    corre('2026-02-01', 4.9, 30),
    corre('2026-01-01', 20, 20),
  ]);
  expect([mejores.get(1000)?.seg, mejores.get(5000)?.seg, mejores.get(21_097)]).toEqual([
    280,
    1440,
    undefined,
  ]);
  expect(C.vdotDeEsfuerzos(mejores)?.d).toBe(5000);
  expect(C.vdotDeEsfuerzos(new Map([[1000, { seg: 200, iso: '', id: '', nombre: '' }]]))).toBeNull();
});

test('equivalent times, also of the slow', () => {
  expect([5000, 10_000, 21_097, 42_195].map(m => C.tiempoDe(m, 40))).toEqual([1445, 2998, 6647, 13_763]);
  expect(C.tiempoDe(42_195, 21)).toBeGreaterThan(6 * 3600);
  expect(C.objetivosRealistas(40, { catalogo: CATALOGO })).toMatchObject({
    vdotObjetivo: 41.4,
    distancias: [{ id: '5k', objetivo: 1403 }, {}, {}, {}],
  });
  expect(C.objetivosRealistas(20)).toBeNull();
});

test('the last weeks in figures', () => {
  const salidas = [
    corre('2026-03-03', 5, 30, { pulsoMedio: 150, tramos: kms(380, 380, 340, 380) }),
    corre('2026-03-01', 10, 60, { pulsoMedio: 150 }),
    corre('2026-02-20', 5, 30, { pulsoMedio: 160 }),
    corre('2026-02-10', 5, 30, { pulsoMedio: 160 }),
  ];
  expect(C.resumenSalidas(salidas, { hoy: '2026-03-04', semanas: 4, ritmos: CUARENTA })).toMatchObject({
    salidas: 4,
    km: 25,
    ritmoMedio: 360,
    masLarga: { km: 10 },
    kmSemana: 6.3,
    porSemana: [{ desde: '2026-02-09', km: 5 }, { km: 5 }, { km: 10 }, { desde: LUNES, km: 5 }],
    reparto: { suave: 75, fuerte: 25, km: 4 },
    eficiencia: { cambioPct: 6.7, n: 4 },
  });
});
