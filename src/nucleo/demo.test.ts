import { expect, test } from 'vitest';
import { azarDemo, enriquecerDemo, semillaDemo } from './demo';
import { sumaDias } from './fechas';

const vacio = { salud: {}, fin: {}, cumples: {}, eventos: [], vehiculos: [] };
const casa = (hoy: string) =>
  enriquecerDemo({ ...vacio, ...semillaDemo() } as never, hoy, azarDemo(2026)) as ReturnType<
    typeof enriquecerDemo<Parameters<typeof enriquecerDemo>[0]>
  >;

test('the source is the known generator', () => {
  const r = azarDemo(1);
  expect([r.random(), r.random()]).toEqual([0.6270739405881613, 0.002735721180215478]);
});

test('a day always gives the same household, and the next day other figures', () => {
  const hoy = casa('2026-03-10');
  expect(casa('2026-03-10')).toEqual(hoy);
  const mañana = casa('2026-03-11');
  expect(mañana.eventos[0]).toMatchObject({ que: 'Dentista', fecha: '2026-03-11', hora: '18:30' });
  expect(mañana.fuera[0]?.desde).toBe('2026-03-26');
  expect(mañana.salud.datos?.pasos['2026-03-10']).not.toBe(hoy.salud.datos?.pasos['2026-03-10']);
});

test('the health window has its weigh-ins at both ends, and no workout today', () => {
  const { datos } = casa('2026-03-10').salud;
  const pesajes = Object.keys(datos!.peso);
  expect([pesajes.length, pesajes[0], pesajes.at(-1)]).toEqual([
    21,
    sumaDias('2026-03-10', -60),
    '2026-03-10',
  ]);
  expect(Object.keys(datos!.sueno)).toHaveLength(61);
  expect(datos!.ejercicio.at(-1)?.dia).toBe('2026-03-09');
});

test.each([
  ['2026-07-01', ['ALQUILER'], 0],
  ['2026-12-27', ['AGUAS', 'FIBRA'], 0],
  ['2026-12-28', ['NOMINA', 'PAGA EXTRA'], 2],
  ['2026-01-05', ['ALQUILER', 'GIMNASIO', 'COMUNIDAD', 'RECIBO'], 0],
])('money on %s', (hoy, conceptos, nominas) => {
  const { fin } = casa(hoy);
  const mes = fin.movimientos.filter(m => m.fecha.startsWith(hoy.slice(0, 7)));
  for (const c of conceptos) expect(mes.some(m => m.concepto?.startsWith(c))).toBe(true);
  expect(mes.every(m => m.fecha <= hoy)).toBe(true);
  expect(fin.nominas.filter(n => n.mes === hoy.slice(0, 7))).toHaveLength(nominas);
  if (hoy.endsWith('-01')) expect(mes.filter(m => m.sub === 'luz')).toEqual([]);
  const total = fin.movimientos.reduce((suma, m) => suma + m.cents, 620000);
  expect(fin.saldos['c-nomina']).toEqual([{ iso: hoy, cents: total }]);
});

test('payslips tell the raise and the extra pay', () => {
  const { nominas } = casa('2026-01-15').fin;
  expect(nominas[0]).toMatchObject({ mes: '2024-11', netoCents: 243590, irpfCents: 51030, ssCents: 20380 });
  expect(nominas.at(-1)).toMatchObject({ mes: '2025-12', tipo: 'extra', netoCents: 268920 });
  expect(nominas.at(-2)).toMatchObject({ netoCents: 248605, irpfCents: 54432, ssCents: 20963 });
});
