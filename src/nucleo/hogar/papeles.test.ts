import { expect, test } from 'vitest';
import datos from '../../../public/data/contratos_tipos.json';
import { centimos, type Movimiento } from '../tipos/dinero';
import type { Contrato, Garantia } from '../tipos/modulos';
import * as P from './papeles';

const HOY = '2026-03-15';
const contrato = (mas: Partial<Contrato> = {}): Contrato => ({
  id: 'c',
  tipo: 'luz',
  nombre: 'Luz',
  proveedor: '',
  desde: '',
  permanenciaHasta: '',
  renueva: '',
  renuevaEl: '',
  huella: '',
  notas: '',
  ...mas,
});
const garantia = (comprado: string, meses: number): Garantia => ({
  id: 'g',
  que: 'Nevera',
  comprado,
  meses,
  tienda: '',
  cents: 0,
  notas: '',
});

test.each([
  [{ renueva: 'mes', desde: '2024-01-31' }, '2026-03-31'],
  [{ renueva: 'mes', desde: '2024-01-31', renuevaEl: '2026-06-01' }, '2026-06-01'],
  [{ renueva: 'anio', desde: '2020-03-15' }, HOY],
  [{ renueva: 'anio' }, null],
  [{ desde: '2024-01-31' }, null],
] as [Partial<Contrato>, string | null][])('%j renews on %s', (mas, dia) =>
  expect(P.proximaRenovacion(contrato(mas), HOY)).toBe(dia),
);

test.each([
  ['2026-03-01', 'desde este mes'],
  ['2025-03-16', 'desde hace 11 meses'],
  ['2025-03-15', 'desde hace 1 año'],
  ['2025-01-15', 'desde hace 1 año y 2 meses'],
  ['2027-01-01', ''],
])('since %s: "%s"', (desde, texto) => expect(P.antiguedadTexto(P.mesesDesde(desde, HOY))).toBe(texto));

test('a warranty holds on its last day', () => {
  const suya = garantia('2024-02-29', 36);
  expect(['2027-02-28', '2027-03-01'].map(dia => P.estadoGarantia(suya, dia).vigente)).toEqual([true, false]);
});

test('what comes due: ends and yearly renewals, from today on', () => {
  const contratos = [
    contrato({ id: 'hoy', permanenciaHasta: HOY }),
    contrato({ id: 'ayer', permanenciaHasta: '2026-03-14' }),
    contrato({ id: 'mensual', renueva: 'mes', desde: '2024-03-20' }),
    contrato({ id: 'anual', renueva: 'anio', desde: '2024-03-20', permanenciaHasta: '2026-03-20' }),
    contrato({ id: 'baja', permanenciaHasta: HOY, baja: true }),
  ];
  const vence = P.loQueVence({ contratos, garantias: [garantia('2025-04-14', 12)] }, HOY);
  expect(vence.map(({ id, clase, dias }) => [id, clase, dias])).toEqual([
    ['hoy', 'permanencia', 0],
    ['anual', 'permanencia', 5],
    ['anual', 'renovacion', 5],
    ['g', 'garantia', 30],
  ]);
});

test.each([
  ['hipoteca', 'ALQUILER PISO C/ DEL OLMO 14', 'alquiler'],
  ['hipoteca', 'RECIBO PRESTAMO 0049', 'hipoteca'],
  ['casa-otros', 'SEGURO HOGAR ANUAL', 'seguro-hogar'],
  ['comunidad', 'COMUNIDAD PROPIETARIOS', 'otro'],
  ['comunidad', 'MAPFRE', 'seguro-hogar'],
  ['internet', 'FIBRA Y MOVIL RED', 'internet'],
  ['super', 'ALQUILER DE SILLAS', undefined],
])('of %s, "%s" pays %s', (sub, concepto, tipo) =>
  expect(P.tipoDelCargo(datos.tipos as P.TipoContrato[], { sub, concepto })?.id).toBe(tipo),
);

test('large recent charges at the right shops raise the question of a warranty', () => {
  const mov = (
    id: string,
    cents: number,
    fecha = '2026-03-05',
    concepto = 'EL CORTE INGLÉS',
  ): Movimiento => ({
    id,
    fecha,
    cents: centimos(-cents),
    concepto,
  });
  const movs = [
    mov('a', 14_999),
    mov('b', 15_000),
    mov('c', 90_000, '2026-01-28'),
    mov('d', 20_000),
    mov('e', 99_000, HOY, 'BAR'),
    mov('f', 16_000),
    mov('g', 17_000),
  ];
  const opciones = { pistas: ['el corte ingles'], ignora: { f: HOY } };
  expect(P.candidatosGarantia(movs, [], HOY, opciones).map(m => m.id)).toEqual(['d', 'g', 'b']);
});
