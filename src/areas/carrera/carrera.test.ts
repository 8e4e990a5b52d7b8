import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import datos from '../../../public/data/carrera.json';
import { D, ponerS, S, V } from '../../cascara';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { armarZip } from '../../nucleo/ficheros/xlsx';
import { planCarrera } from '../../nucleo/salud/carrera';
import { deStrava, fundirStrava } from '../../nucleo/salud/strava';
import type { DatosSalud } from '../../nucleo/tipos/cuidados';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { depCarrera, depStrava, planHecho } from '../deporte/servicios';
import { carreraDe, propuestaNivel } from './estado';
import { tictacGuia } from './guia';
import { usarBase } from './red';
import { refrescarStrava } from './strava';
import { leerFicheros } from './traer';
import type { Guia } from './vista';

vi.mock('../cuenta/servicios', async real => ({
  ...(await real<object>()),
  haySesion: () => true,
  tokenActual: async () => 'x',
}));
beforeEach(() => {
  ponAlmacenFalso();
  vi.stubGlobal('requestAnimationFrame', () => 0);
  ponerS(S_VACIO());
  vaciarMemo();
  S.perfil.modulos.deporte = true;
  Object.assign(D, { carrera: datos });
  usarBase('https://puente.example/');
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const puntos = Array.from({ length: 121 }, (_, i) => ({
  hora: new Date(Date.UTC(2026, 2, 1, 9, 0, i * 5)).toISOString(),
  lat: 40 + i * 0.00015,
}));
const gpx = `<gpx><trk><name>Por el r&#237;o</name><type>running</type><trkseg>${puntos
  .map(({ hora, lat }) => `<trkpt lat="${lat}" lon="-3"><time>${hora}</time></trkpt>`)
  .join('')}</trkseg></trk></gpx>`;
const tcx = `<TrainingCenterDatabase><Activity Sport="Running">${puntos
  .map(
    ({ hora, lat }) =>
      `<Trackpoint><Time>${hora}</Time><LatitudeDegrees>${lat}</LatitudeDegrees><LongitudeDegrees>-3</LongitudeDegrees></Trackpoint>`,
  )
  .join('')}</Activity></TrainingCenterDatabase>`;

test('one run as GPX, as TCX and zipped is one run; what is no run is counted', async () => {
  const bytes = (texto: string) => new TextEncoder().encode(texto);
  const zip = await armarZip([
    { nombre: 'activities/1.gpx', datos: bytes(gpx) },
    { nombre: 'activities/2.gpx', datos: bytes('<gpx>') },
    { nombre: 'profile.csv', datos: bytes('x') },
  ]);
  const { salidas, fallidas } = await leerFicheros([
    new File([gpx], 'a.gpx'),
    new File([tcx], 'b.tcx'),
    new File([zip as BlobPart], 'strava.zip'),
    new File(['hola'], 'c.fit'),
  ]);
  expect([salidas.length, fallidas]).toEqual([3, 2]);
  expect(
    fundirStrava(
      [],
      salidas.flatMap(una => deStrava(una) ?? []),
    ).lista,
  ).toMatchObject([{ tipo: 'correr', nombre: 'Por el río', min: 10, km: 2.002 }]);
});

const actividad = { id: 7, inicio: '2026-03-01T09:00', deporte: 'Run', km: 0.9, min: 5 };
/** A bridge that answers once `mientras` has happened. */
const puente = (mientras: () => void, dicho: object = { ok: true, sesiones: [actividad] }, status = 200) =>
  vi.stubGlobal('fetch', async () => {
    mientras();
    return new Response(JSON.stringify(dicho), { status });
  });

test('what was brought while Strava answered stays; after a disconnection nothing comes', async () => {
  depStrava().on = true;
  const traida = deStrava({
    id: 'fichero-1',
    inicio: '2026-02-01T09:00:00Z',
    origen: 'fichero',
    deporte: 'Run',
  })!;
  puente(() => {
    depStrava().sesiones = [traida];
  });
  await refrescarStrava();
  expect(depStrava().sesiones.map(({ id }) => id)).toEqual(['strava|7', 'strava|fichero-1']);
  puente(
    () => {
      depStrava().on = false;
    },
    { ok: true, sesiones: [{ ...actividad, id: 8, km: 3 }] },
  );
  await refrescarStrava(true);
  expect(depStrava().sesiones).toHaveLength(2);
});

test('a bridge without Strava says so, and loses nothing', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  Object.assign(depStrava(), { on: true, sesiones: [deStrava(actividad)] });
  puente(() => {}, {}, 501);
  await refrescarStrava();
  expect(depStrava()).toMatchObject({ on: true, aviso: 'Este despliegue no tiene Strava montado' });
  expect(depStrava().sesiones).toHaveLength(1);
});

test('after twenty minutes asleep the guide is where the clock says', () => {
  const paso = (seg: number) => ({ que: 'suave', zona: 'suave', seg, km: null, ritmo: null, etiqueta: '' });
  vi.stubGlobal('document', { getElementById: () => null, querySelector: () => null });
  vi.stubGlobal('navigator', {});
  V.guia = {
    pasos: [600, 300, 600].map(paso),
    i: 0,
    seg: 0,
    marcha: true,
    t0: 0,
    nombre: '',
  } as unknown as Guia;
  tictacGuia(20 * 60_000);
  expect(V.guia).toMatchObject({ i: 2, seg: 300, marcha: true });
  tictacGuia(60 * 60_000);
  expect(V.guia).toMatchObject({ i: 3, marcha: false });
});

test('who begins by walking reads how much to jog; a walk in the morning is not that yet', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-02T09:00+01:00') });
  depCarrera().plan = planCarrera(D.carrera, { objetivo: 'empezar', dias: [1, 3], desde: '2026-03-02' });
  const alTrabajo = { dia: '2026-03-02', hora: '08:00', tipo: 'walking', min: 30, kcal: 120 };
  S.salud.on = true;
  S.salud.datos = { ejercicio: [alTrabajo] } as unknown as DatosSalud;
  expect(carreraDe('2026-03-02')?.tramos).toBe('13 % trotando, el resto andando');
  expect(planHecho('2026-03-02').carrera).toBe(false);
  vi.useRealTimers();
});

test('two hard runs as asked raise the level, also from a watch that tells no kilometres apart', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-20T21:00+01:00') });
  Object.assign(depCarrera(), { vdot: 40, nivel: 'medio', dias: [2, 4, 6], desde: '2026-03-02' });
  depCarrera().plan = planCarrera(D.carrera, depCarrera());
  S.salud.on = true;
  const ejercicio = ['2026-03-12', '2026-03-19'].map(dia => ({
    dia,
    hora: '19:00',
    tipo: 'running',
    min: 40,
    km: 7,
  }));
  S.salud.datos = { ejercicio } as unknown as DatosSalud;
  expect(propuestaNivel()?.propuesta).toBe(41);
  vi.useRealTimers();
});
