import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { AVISOS, D, type FamiliaAvisos, ponerS, S, vecinos } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { type Documento, S_VACIO } from '../../estado/documento';
import type { Producto } from '../../nucleo/tipos/comida';
import { ajustarZona } from '../viajes/servicios';
import { avisosPendientes } from './cola';

const [LUNES, MARTES] = ['2026-03-02', '2026-03-03'];
const a = (iso: string, hora: string) => new Date(`${iso}T${hora}:00+01:00`);

const pastilla: FamiliaAvisos = {
  tipo: 'trat',
  suenan: ({ noches, en }) =>
    noches(2).map(iso => ({ title: iso, body: '', at: en(iso, '22:00'), extra: { iso, clave: 'noche' } })),
};
const rota: FamiliaAvisos = {
  tipo: 'rota',
  suenan: () => {
    throw new Error('un registro roto');
  },
};

function casa(ahora: Date, doc: Partial<Documento> = {}) {
  vi.setSystemTime(ahora);
  ponerS({ ...S_VACIO(), ...doc });
  const recetas = [LUNES, MARTES].map(id => ({ id, nombre: `Arroz del ${id}` }));
  Object.assign(D, {
    disponibilidad,
    festivos: { fijos: [] },
    tareas: { zonas: [], tareas: [] },
    tareasBase: [],
    iProd: new Map(),
    iTarea: new Map(),
    iAlias: new Map(),
    iReceta: new Map(recetas.map(receta => [receta.id, receta])),
  });
  ajustarZona({ repintar: false });
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  AVISOS.set('tratamientos', pastilla);
});
afterEach(() => {
  ponerS(S_VACIO());
  ajustarZona({ repintar: false });
  vi.useRealTimers();
  AVISOS.clear();
});

const suenan = () => avisosPendientes().avisos.map(({ title, at }) => [title, at]);

it('until five in the morning what was put off the evening before still rings', () => {
  const avisos = { ...S_VACIO().avisos, luego: { noche: a(MARTES, '00:40').getTime() } };
  casa(a(MARTES, '00:10'), { avisos });
  expect(suenan()[0]).toEqual([LUNES, a(MARTES, '00:40')]);
  vi.setSystemTime(a(MARTES, '05:00'));
  expect(suenan()[0]).toEqual([MARTES, a(MARTES, '22:00')]);
});

it('on a trip, what comes after it keeps the hour of home', () => {
  const viaje = { id: 'v', desde: LUNES, hasta: LUNES, que: 'México', origen: 'mano' as const };
  casa(a(LUNES, '18:00'), { fuera: [{ ...viaje, zona: 'America/Mexico_City' }] });
  expect(suenan()).toEqual(
    [
      [LUNES, new Date(`${LUNES}T22:00-06:00`)],
      [MARTES, a(MARTES, '22:00')],
    ].toSorted(([, uno], [, otro]) => Number(uno) - Number(otro)),
  );
});

it('the notice of the morning tells of the day on which it rings, and a broken record silences nothing else', () => {
  AVISOS.set('papeles', rota);
  const plan = Object.fromEntries(
    [LUNES, MARTES].map(iso => [iso, { comida: { r: iso }, cena: { r: iso } }]),
  );
  casa(a(LUNES, '08:00'), { plan: plan as Documento['plan'] });
  const cola = () => avisosPendientes();
  expect(cola().diario.body).toBe(`Comida: Arroz del ${LUNES}`);
  // Nor does it say the same on the days after.
  expect(cola().mananas.slice(0, 3)).toEqual([
    { iso: LUNES, hora: '08:30', body: `Comida: Arroz del ${LUNES}` },
    { iso: MARTES, hora: '08:30', body: `Comida: Arroz del ${MARTES}` },
    { iso: '2026-03-04', hora: '08:30', body: 'Hoy no hay nada pendiente.' },
  ]);
  vi.setSystemTime(a(LUNES, '08:31'));
  expect(cola().diario.body).toBe(`Comida: Arroz del ${MARTES}`);
  expect(cola().avisos).toHaveLength(2);
  expect(cola().fallos).toEqual([new Error('un registro roto')]);
  S.plan = {};
  expect(cola().diario.body).toBe('Hoy no hay nada pendiente.');
  vecinos.tomasPorDar = () => 2;
  expect(cola().diario.body).toBe('2 tomas de medicina');
  delete vecinos.tomasPorDar;
  S.plan = plan as Documento['plan'];
  // Nobody is told to use up what is past its date.
  D.iProd.set('pollo', { id: 'pollo', nombre: 'Pollo', formato: 1, unidad: 'ud' } as Producto);
  const pollo = (caduca: string) => {
    S.despensa = { pollo: { n: 1, caduca } };
    vaciarMemo();
    return cola().diario.body;
  };
  expect([LUNES, MARTES].map(pollo)).toEqual([
    `Comida: Arroz del ${MARTES}`,
    `Gasta pollo · Comida: Arroz del ${MARTES}`,
  ]);
  S.despensa = {};
  vaciarMemo();
  // Lunch is over by then.
  S.avisos.hora = '22:05';
  expect(cola().diario).toMatchObject({ hora: '22:05', body: `${LUNES} · Cena: Arroz del ${LUNES}` });
});

it('the alarm of the next morning sets the notice of that morning alone', () => {
  const perfil = { ...S_VACIO().perfil, modulos: { presencia: true } };
  const avisos = { ...S_VACIO().avisos, despertar: true, alarma: a(MARTES, '06:55').getTime() };
  casa(a(LUNES, '22:00'), { perfil, avisos });
  expect(avisosPendientes().mananas.map(({ hora }) => hora)).toEqual(['07:00', ...Array(6).fill('08:30')]);
});
