/*
 * Exercises the projection from saved data to finished figures, with fixed dates and amounts in
 * whole cents so that results can be checked by hand. The first tests feed raw positions,
 * movements, horizons and saved scenarios to the functions that clean them. The later ones
 * normalise a scenario, resolve its gaps against the sources, project it month by month and then
 * read the series through the band, the expense impacts, the deflated figures and the written
 * assumptions. No state is shared beyond constants, so the tests can run in any order.
 */
import { expect, test } from 'vitest';
import categorias from '../../../public/data/categorias_gasto.json';
import { type Categoria, centimos, type Movimiento } from '../tipos/dinero';
import * as P from './proyeccion';

const HOY = '2026-03-02';
/**
 * Overrides are laid on top without recomputing the totals, which is why conHipoteca passes its
 * own deuda and neto: 1,000,000 less 120,000 is 880,000.
 */
const partida = (mas: Partial<P.Partida> = {}): P.Partida => {
  const cero = centimos(0);
  return {
    ok: true,
    mes: '2026-03',
    efectivo: centimos(1_000_000),
    invertido: cero,
    inmueble: cero,
    otro: cero,
    deudas: [],
    deuda: cero,
    bruto: centimos(1_000_000),
    neto: centimos(1_000_000),
    ...mas,
  };
};
/**
 * Goes through both steps, normalising and then resolving, so a test sees the defaults and limits
 * of each. Unless overridden, 50,000 is left over each month and the contribution is a chosen
 * zero, not a gap. A prepayment without a named debt needs the indebted partida in fuentes, or no
 * debt is found for it.
 */
const esc = (mas: object = {}, fuentes: Partial<P.Fuentes> = {}) =>
  P.resolverEscenario(
    P.normalizaEscenario({ ingresoMes: 200_000, gastoMes: 150_000, aporteMes: 0, ...mas }, [
      { id: 'casa', principalCents: centimos(1), meses: 1 },
    ]),
    { base: null, ref: null, compras: null, vol: null, partida: partida(), ...fuentes },
  ).esc;
const hipoteca: P.DeudaViva = {
  id: 'casa',
  nombre: 'Hipoteca',
  saldo: centimos(120_000),
  cuota: centimos(10_000),
  tasaAnual: 0,
  quedan: 12,
};
const conHipoteca = partida({ deudas: [hipoteca], deuda: hipoteca.saldo, neto: centimos(880_000) });

test('what has no price stops the projection, and says so before the rest', () => {
  // Both reasons apply at once: one unpriced position, and neither classes nor debts. The order of
  // falta is part of what is expected.
  const nada = P.puntoDePartida(
    { clases: [], sinValor: [{ id: 'a', nombre: 'Piso' }], completo: false },
    [],
    HOY,
  );
  expect(nada).toEqual({
    ok: false,
    falta: [
      'el precio de una posición (Piso)',
      'dónde tienes dinero: no hay ninguna posición ni deuda apuntada',
    ],
    sinValor: ['Piso'],
  });
});

test('income and spending are medians, and only the instalments of a live debt are taken out', () => {
  const movs = ['2025-10', '2025-11', '2025-12', '2026-01'].flatMap((mes, i): Movimiento[] => [
    { id: '', fecha: `${mes}-01`, cents: centimos((i + 1) * 100_000), sub: 'nomina' },
    { id: '', fecha: `${mes}-02`, cents: centimos(-120_000), sub: 'hipoteca' },
  ]);
  const cats = categorias.categorias as Categoria[];
  // Without interest, 960,000 over 12 months makes an instalment of 80,000. Of the 120,000 paid
  // each month only that part is set aside, which leaves 40,000 of spending; with no live debt the
  // whole 120,000 stays in.
  const viva = { id: 'd', principalCents: centimos(960_000), meses: 12, pagadas: 0 };
  // Incomes run from 100,000 to 400,000, and the expected median is 300,000, not the 250,000
  // halfway between the middle two.
  expect(P.baseMensual(movs, HOY, cats, [])).toMatchObject({
    ingreso: 300_000,
    gasto: 120_000,
    cuotasEnGasto: 0,
  });
  expect(P.baseMensual(movs, HOY, cats, [viva])).toMatchObject({ gasto: 40_000, cuotasEnGasto: 80_000 });
  // Four movements cover only two months, under the minimum of three.
  expect(P.baseMensual(movs.slice(0, 4), HOY, cats, [])).toBeNull();
});

// From March 2026, someone born in 1990 reaches 67 in 2057, and 31 × 12 + 12 − 3 gives 381 months.
// The year 2026 itself leaves only 9 and is refused. Beyond 600 months the length and finMes are
// capped, while anioFin keeps the year asked for.
test.each([
  [{ edad: 70 }, null, { meses: null, motivo: 'no consta tu año de nacimiento' }],
  [null, 1950, { anioFin: 2036, edadFin: 86, porDefecto: true }],
  [null, 1990, { anioFin: 2057, edadFin: 67, meses: 381 }],
  [{ anio: 2026 }, null, { meses: null }],
  [{ edad: 99 }, 1990, { meses: 600, finMes: '2076-03', anioFin: 2089 }],
  [{ anio: 20360 }, null, { meses: 600, finMes: '2076-03' }],
])('horizon %j for who was born in %s', (hasta, nacimiento, esperado) =>
  expect(P.horizonteEn(hasta, HOY, nacimiento)).toMatchObject(esperado),
);

test('a saved scenario is brought into range, and a gap stays a proposal', () => {
  const suyo = P.normalizaEscenario(
    {
      rentPct: 45,
      volPct: 'mucho',
      aporteMes: 0,
      hasta: { edad: 0, anio: 2040 },
      eventos: [
        { mes: '2027-5', cents: 1 },
        { mes: '2027-05', cents: 900.4 },
      ],
      amortiza: { cents: 5, deudaId: 'vieja' },
    },
    [{ id: 'vieja', cerrada: HOY }],
  );
  // The return of 45 is cut to its ceiling of 30, but text that is no number becomes null and
  // stays open to a proposal. An age of 0 gives way to the year, the month without its leading
  // zero drops its event, and the closed debt is not kept as a target.
  expect(suyo).toMatchObject({
    rentPct: 30,
    volPct: null,
    sueldoPct: 0,
    aporteMes: 0,
    hasta: { anio: 2040 },
    eventos: [{ id: '2027-05-900', nombre: 'Un gasto grande', cents: 900 }],
    amortiza: { cada: 'anio', modo: 'plazo', desde: null, deudaId: null },
  });
});

test('one big first purchase is not what is put in every month', () => {
  const compras = { cents: centimos(1_000_000), desde: '2026-03', meses: 1 };
  expect(esc({ aporteMes: null }, { compras }).aporteMes).toBe(0);
  expect(esc({ aporteMes: null }, { compras: { ...compras, meses: 12 } }).aporteMes).toBe(1_000_000);
});

test('a month in its order: returns, flow, instalments, expenses, prepayment, contribution', () => {
  const caro = { id: 'coche', nombre: 'Coche', mes: '2026-04', cents: 300_000 };
  const con = esc(
    { rentPct: 0, aporteMes: 20_000, eventos: [caro], amortiza: { cents: 50_000, cada: 'una' } },
    { partida: conHipoteca },
  );
  const { serie, deudas } = P.proyectar(conHipoteca, con, 12);
  // The plan names no debt or start, so it falls on the only live debt in the first projected
  // month. Debt drops by the 10,000 instalment and the 50,000 prepayment, from 120,000 to 60,000.
  expect(serie[1]).toMatchObject({
    efectivo: 1_000_000 + 50_000 - 10_000 - 300_000 - 50_000 - 20_000,
    invertido: 20_000,
    deuda: 60_000,
    avisos: ['evento:coche', 'amortiza'],
  });
  // With the instalment kept at 10,000, the remaining 60,000 takes six more months after April.
  expect(deudas).toEqual([{ id: 'casa', nombre: 'Hipoteca', acaba: '2026-10' }]);
});

test('when cash runs out the contribution goes first, then the investments', () => {
  const pobre = partida({ efectivo: centimos(100_000), invertido: centimos(50_000) });
  const { serie, seAcaba, descubierto } = P.proyectar(
    pobre,
    esc({ rentPct: 0, ingresoMes: 0, gastoMes: 60_000, aporteMes: 50_000 }),
    12,
  );
  // April leaves 40,000 after spending, so only that much of the 50,000 is invested. May takes its
  // 60,000 from the investments, and June finds just 30,000 there and ends 30,000 short.
  expect(serie.slice(1, 4).map(p => [p.efectivo, p.invertido, p.avisos])).toEqual([
    [0, 90_000, ['aporte-recortado']],
    [0, 30_000, ['aporte-recortado', 'rescate']],
    [-30_000, 0, ['aporte-recortado', 'rescate', 'descubierto']],
  ]);
  expect([seAcaba, descubierto]).toEqual(['2026-04', '2026-06']);
});

test('the band narrows with the years, and has gaps where everything would be lost', () => {
  const rica = partida({ invertido: centimos(1_000_000) });
  const con = esc({ rentPct: 4 });
  const { baja, alta } = P.bandaDe(rica, con, 12, 15);
  const a = (rentPct: number) => P.proyectar(rica, { ...con, rentPct }, 12).final.neto;
  // At twelve months the spread is the full 15 points, so the edges are projections at 4 − 15 and
  // 4 + 15.
  expect([baja[12], alta[12]]).toEqual([a(-11), a(19)]);
  const central = P.proyectar(rica, con, 250).serie.map(p => p.neto);
  const plana = P.bandaDe(rica, con, 250, 0);
  // Past 240 months nodes come every six, with one more at the end. Months 240 and 250 are both
  // nodes, so with no volatility they must equal the central line exactly, not an interpolation.
  expect([plana.baja.length, plana.baja[250], plana.alta[240]]).toEqual([251, central[250], central[240]]);
  // At −20 %, a node is null while 60 / √(k / 12) exceeds 80, which holds up to month 6. With
  // nodes every six months, 7 to 11 are null too, having no earlier node to interpolate from.
  const [dura, larga] = [12, 241].map(n => P.bandaDe(rica, { ...con, rentPct: -20 }, n, 60).baja);
  expect([dura!.slice(0, 8).map(v => v === null), larga!.lastIndexOf(null)]).toEqual([
    [false, true, true, true, true, true, true, false],
    11,
  ]);
});

test('what a big expense costs in the end', () => {
  const eventos = [
    { id: 'a', mes: '2026-05', cents: 5_000_000 },
    { id: 'b', mes: '2050-05', cents: 1 },
  ];
  expect(P.impactoEventos(partida(), esc({ rentPct: 0, eventos }), 12)).toEqual([
    { id: 'a', deltaFinal: -5_000_000, fuera: false, agota: true },
    { id: 'b', deltaFinal: 0, fuera: true, agota: false },
  ]);
});

test('today’s euros, the axis, the month of a goal', () => {
  const { serie } = P.proyectar(partida(), esc({ rentPct: 0 }), 120);
  const hoy = P.deflactar(serie, 2);
  // Twelve months at 50,000 bring the net worth to 1,600,000, deflated by one year at 2 %.
  expect([hoy[0]?.neto, hoy[12]?.neto]).toEqual([1_000_000, Math.round(1_600_000 / 1.02)]);
  // 121 points span just over ten years; aiming at six labels gives a step of two years counted
  // from 2026.
  expect(P.etiquetasEje(serie).filter(Boolean)).toEqual(['hoy', '2028', '2030', '2032', '2034', '2036']);
  expect([0, 100_000, 99_000_000].map(falta => P.mesParaMeta(serie, falta))).toEqual([
    '2026-03',
    '2026-05',
    null,
  ]);
  expect(P.rentaDeLoInvertido(120_000_000)).toBe(350_000);
});

test('every assumption is told', () => {
  const suyo = P.normalizaEscenario({ inflPct: 2, ingresoMes: 200_000, gastoMes: 150_000 }, []);
  const fuentes = { base: null, ref: null, compras: null, vol: null, partida: conHipoteca };
  const { esc: con, origen } = P.resolverEscenario(suyo, fuentes);
  const horizonte = P.horizonteEn({ anio: 2030 }, HOY, null);
  // The 57 months match the horizon above: from March 2026 to December 2030.
  const res = P.proyectar(conHipoteca, con, 57);
  expect(P.supuestosDe({ partida: conHipoteca, base: null, origen, esc: con, horizonte, res })).toEqual([
    'Lo invertido rinde un 4 % anual de referencia: no hay un año de cartera con fotos para calcular el tuyo.',
    'Entran 2000 € y salen 1500 € al mes, que es lo que has puesto.',
    'El sueldo sube un 0 % cada año y el gasto un 2 %.',
    'No metes nada nuevo a invertir.',
    'La zona sombreada es una desviación típica de la rentabilidad anual (15 %, de referencia), que se estrecha con los años: no es una garantía de nada.',
    'Hipoteca se acaba en 2027-03 y desde ahí ese dinero se queda en casa.',
    'Hasta 2030-12.',
    'Las cifras van en euros de cada año, sin descontar la inflación.',
    'Es una proyección con estos supuestos, no una previsión: nada de esto sabe lo que va a hacer el mercado.',
  ]);
});
