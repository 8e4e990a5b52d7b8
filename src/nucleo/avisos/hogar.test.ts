import { expect, it } from 'vitest';
import { instanteEn, sumaDias } from '../fechas';
import { necesitanRegalo, proximos } from '../hogar/cumples';
import { loQueVence as papelesQueVencen } from '../hogar/papeles';
import { porRegar } from '../hogar/plantas';
import { loQueVence } from '../hogar/vehiculos';
import type { Contrato, Planta, Vehiculo } from '../tipos/modulos';
import type { CalendarioAvisos, Suena } from './cola';
import { avisoDeRegalo, avisosDeCumples, avisosDePapeles, avisosDeRiego, avisosDeVehiculos } from './hogar';

const HOY = '2026-03-02';
const dias: CalendarioAvisos = {
  ahora: 0,
  hoy: HOY,
  noches: () => [],
  dias: n => Array.from({ length: n }, (_, i) => sumaDias(HOY, i)),
  en: (iso, hora) => instanteEn(iso, hora ?? ''),
};
/** As it reads on the day on which it rings. */
const leidos = (suenan: readonly Suena[]) =>
  suenan.map(({ extra: { iso = '' }, title, body }) => [
    iso,
    title,
    typeof body === 'string' ? body : body(iso),
  ]);

it('a vehicle tells what is left on the day of its notice, not on that of the queue', () => {
  const v = {
    id: 'v1',
    nombre: 'Clío',
    km: 10_000,
    kmFecha: HOY,
    hitos: [{ id: 'h', tipo: 'aceite', fecha: '2026-01-01', km: 8_000 }],
    proximos: [
      { tipo: 'aceite', km: 14_000 },
      { tipo: 'itv', fecha: '2026-04-20', aviso: 10 },
    ],
  } as unknown as Vehiculo;
  const [itv, aceite] = leidos(avisosDeVehiculos(loQueVence([v], HOY, { soloAvisables: false }), dias));
  expect(itv).toEqual(['2026-04-10', 'ITV · Clío', 'Toca en 10 días']);
  expect(aceite?.[2]).toBe('Toca en 30 días · te quedan 1.000 km');
});

it('plants ask for water together, each day until they get it, and never while one is away', () => {
  const planta = (id: string, nombre: string, riego: string) =>
    ({ id, nombre, tipo: 'otra', riegos: [riego], abonos: [] }) as unknown as Planta;
  const plantas = [planta('p1', 'Poto', '2026-02-20'), planta('p2', 'Ficus', '2026-02-21')];
  const fuera = '2026-03-06';
  const suenan = avisosDeRiego(iso => (iso === fuera ? [] : porRegar(plantas, [], iso)), dias);
  expect(leidos(suenan).slice(0, 4)).toEqual([
    ['2026-03-04', 'Poto', 'Le toca riego'],
    ['2026-03-05', '2 plantas piden agua', 'Poto, Ficus'],
    ['2026-03-07', '2 plantas piden agua', 'Poto, Ficus'],
    ['2026-03-08', '2 plantas piden agua', 'Poto, Ficus'],
  ]);
});

it('birthdays, their presents and papers ring in time', () => {
  const persona = (nombre: string, dia: number, mas = {}) => ({
    id: nombre,
    nombre,
    dia,
    mes: 3,
    anio: 1990,
    origen: 'mano' as const,
    ...mas,
  });
  const todos = [
    persona('Ana', 5, { regalo: 'un libro' }),
    persona('Leo', 9, { avisoDias: 0, anio: null }),
    persona('Eva', 8),
  ];
  expect(leidos(avisosDeCumples(proximos(todos, HOY), dias))).toEqual([
    [HOY, 'Ana cumple pronto', 'jueves · un libro'],
    ['2026-03-05', 'Hoy cumple Ana', 'Cumple 36'],
    ['2026-03-05', 'Eva cumple pronto', 'domingo'],
    ['2026-03-08', 'Hoy cumple Eva', 'Cumple 36'],
    ['2026-03-09', 'Hoy cumple Leo', 'Felicítale'],
  ]);
  const preguntas = (hoy: string) => leidos(avisoDeRegalo(necesitanRegalo(todos, hoy), { ...dias, hoy }));
  expect(preguntas(HOY)[0]).toEqual([
    HOY,
    '¿Le compras algo a Eva?',
    'Su cumpleaños es el domingo · y 1 más',
  ]);
  // Once the day of one has come, the next morning asks about the other.
  expect(preguntas('2026-03-08')).toEqual([
    ['2026-03-08', '¿Le compras algo a Eva?', 'Su cumpleaños es hoy · y 1 más'],
    ['2026-03-09', '¿Le compras algo a Leo?', 'Su cumpleaños es hoy'],
  ]);
  const luz = {
    id: 'c',
    nombre: 'Luz',
    renueva: 'anio',
    renuevaEl: '2026-03-20',
    permanenciaHasta: '2026-04-10',
  };
  // Noted when its thirty days had begun already.
  const fibra = { id: 'f', nombre: 'Fibra', permanenciaHasta: '2026-03-12' };
  const vencen = papelesQueVencen({ contratos: [luz, fibra] as unknown as Contrato[] }, HOY, { dias: 60 });
  expect(leidos(avisosDePapeles(vencen, dias))).toEqual([
    ['2026-03-11', 'Fibra', 'La permanencia acaba mañana'],
    ['2026-03-13', 'Luz', 'Renueva en 7 días'],
    ['2026-03-11', 'Luz', 'La permanencia acaba en 30 días'],
  ]);
});
