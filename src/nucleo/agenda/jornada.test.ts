import { describe, expect, it } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import festivos from '../../../public/data/festivos.json';
import type { EventoCal, MarcaDia, Modos, SemanaTipo } from '../tipos/casa';
import * as jornada from './jornada';
import { unEvento } from './muestras';

const semana = disponibilidad.dias as SemanaTipo;
const modos = disponibilidad.modos as Modos;
const datos = (marcas: Record<string, MarcaDia> = {}) => ({ semana, modos, marcas, festivos });
const ev = (que: string, fecha: string, campos: Partial<EventoCal> = {}) =>
  unEvento(que, fecha, { todoElDia: true, ...campos });

const MIERCOLES = '2025-12-03';
const NAVIDAD = '2025-12-25';

describe('what a date is', () => {
  it('without marks, the very record of its weekday', () => {
    const tipo = jornada.tipoDe(MIERCOLES, datos());
    expect(tipo).toBe(semana.find(({ d }) => d === 3));
    expect(jornada.tipoConAgenda(MIERCOLES, datos(), null)).toBe(tipo);
    const corta = ev('Reunión', MIERCOLES, { todoElDia: false, hora: '09:00', hasta: '12:00' });
    expect(jornada.tipoConAgenda(MIERCOLES, datos(), [corta])).toBe(tipo);
  });

  it.each([
    ['a holiday is free', NAVIDAD, {}, { modo: 'libre', minutos_cocina: 60, libre: true, tupper: false }],
    ['on a Sunday too', '2026-11-01', {}, { modo: 'libre', minutos_cocina: 60 }],
    ['unless it is worked', NAVIDAD, { [NAVIDAD]: 'normal' }, { libre: false, minutos_cocina: 20 }],
    ['at home', MIERCOLES, { [MIERCOLES]: 'teletrabajo' }, { minutos_cocina: 45, libre: false }],
    [
      'at the office',
      MIERCOLES,
      { [MIERCOLES]: 'oficina' },
      { minutos_cocina: 25, libre: false, tupper: true },
    ],
  ])('%s', (_, dia, marcas, tipo) => {
    expect(jornada.tipoDe(dia, datos(marcas as Record<string, MarcaDia>))).toMatchObject(tipo);
  });

  it('a full agenda lowers the cooking minutes', () => {
    const lleno = ev('Feria', MIERCOLES, { todoElDia: false, hora: '09:00', hasta: '18:00' });
    expect(jornada.tipoConAgenda(MIERCOLES, datos(), [lleno])).toMatchObject({
      minutos_cocina: 10,
      ajustado: true,
    });
  });

  it('knows office days and lunchboxes', () => {
    const lunes = semana.find(({ d }) => d === 1);
    const sabado = semana.find(({ d }) => d === 6);
    const casos = [
      [null, lunes],
      [null, sabado],
      ['oficina', sabado],
      ['libre', lunes],
      ['teletrabajo', lunes],
    ] as const;
    expect(casos.map(([modo, tipo]) => jornada.esDiaDeOficina(modo, tipo))).toEqual([
      true,
      false,
      true,
      false,
      false,
    ]);

    const tupper = (modo?: boolean, aMano?: boolean, dias = [1, 2]) =>
      jornada.esTupperCon(dias, MIERCOLES, modo, aMano);
    expect([
      tupper(),
      tupper(true),
      tupper(true, undefined, []),
      tupper(true, false),
      tupper(false, true),
    ]).toEqual([false, true, false, false, true]);
  });
});

it('counts only working days as vacation', () => {
  const dias = jornada.diasDeRango('2025-12-01', '2025-12-08');
  const marcas = jornada.conModo({}, dias, 'vacaciones', { festivos, hoy: '2025-12-02' });
  expect(jornada.saldoVacaciones(marcas, 2025, 23, { festivos, hoy: '2025-12-02' })).toEqual({
    total: 23,
    apuntados: 5,
    gastados: 2,
    proximos: ['2025-12-03', '2025-12-04', '2025-12-05'],
    quedan: 18,
  });
  expect([null, 0, -2].map(total => jornada.saldoVacaciones(marcas, 2025, total))).toEqual([
    null,
    null,
    null,
  ]);
});

it('writes marks, drops the old ones, and a mistyped year does not fill the document', () => {
  const poner = (dia: string, modo: MarcaDia) =>
    jornada.conModo({ [dia]: 'oficina', '2023-11-30': 'libre', '2023-12-02': 'libre' }, [dia], modo, {
      festivos,
      hoy: '2025-12-01',
    });
  expect(poner(MIERCOLES, 'normal')).toEqual({ '2023-12-02': 'libre' });
  expect(poner(NAVIDAD, 'normal')).toEqual({ '2023-12-02': 'libre', [NAVIDAD]: 'normal' });
  expect(jornada.diasDeRango('2025-12-01', '20251-12-01')).toHaveLength(0);
  expect(jornada.diasDeRango('2025-12-01', '9025-12-01')).toHaveLength(730);
  expect(jornada.diasDeRango('2025-12-02', '2025-12-01')).toEqual([]);
});

it('over several days "as always" takes marks away, and says that one works on their holidays', () => {
  const dias = jornada.diasDeRango('2025-12-05', '2025-12-09');
  const siempre = { festivos, hoy: '2025-12-01' };
  expect(jornada.conModo({ '2025-12-05': 'libre' }, dias, 'normal', siempre)).toEqual({
    '2025-12-06': 'normal',
    '2025-12-08': 'normal',
  });
  expect(jornada.sinModo({ '2025-12-05': 'libre', '2025-12-08': 'vacaciones' }, dias, 'vacaciones')).toEqual({
    '2025-12-05': 'libre',
  });
});

it('proposes modes from the titles of whole days', () => {
  const eventos = [
    ev('Puente', '2025-12-08'),
    ev('Vacaciones', '2025-11-30', { hastaDia: '2025-12-03' }),
    ev('Teletrabajo', '2025-12-04'),
    ev('Oficina', '2025-12-05'),
    ev('Entrada libre', '2025-12-09', { todoElDia: false }),
    ev('Día libre', '2026-04-02'),
    ev('Inlibrería', '2025-12-10'),
  ];
  const sugeridos = jornada.sugerenciasDeModo(eventos, '2025-12-01', {
    tipoDia: { '2025-12-04': 'teletrabajo' },
    ignora: { 'modo:g:Puente': true },
  });
  expect(sugeridos).toMatchObject([
    { modo: 'vacaciones', desde: '2025-12-01', hasta: '2025-12-03', dias: 3 },
  ]);
  expect(['home office', 'Asuntos propios', 'dia libre', 'remotos'].map(jornada.modoDeTitulo)).toEqual([
    'teletrabajo',
    'libre',
    'libre',
    null,
  ]);
});
