import { expect, test } from 'vitest';
import { esFit, leerFit, salidasFit } from './fit';
import * as G from './gpx';

const T0 = Date.UTC(2026, 2, 2, 18);
const iso = (seg: number) => new Date(T0 + seg * 1000).toISOString();
/** One point each `cada` seconds, `metros` apart. */
const pista = (n: number, cada: number, metros: number, mas: Partial<G.Punto> = {}): G.Punto[] =>
  Array.from({ length: n }, (_, i) => ({ t: T0 + i * cada * 1000, dist: i * metros, ...mas }));

test('a run of 5.3 km has five kilometres and what is left', () => {
  const leida = G.resumir(pista(531, 3, 10, { hr: 150 }))!;
  expect(leida).toMatchObject({ km: 5.3, min: 27, seg: 1590, pulsoMedio: 150, pulsoMax: 150 });
  expect(leida.tramos.map(({ km, seg, pulso }) => [km, seg, pulso])).toEqual([
    ...Array(5).fill([1, 300, 150]),
    [0.3, 90, 150],
  ]);
  expect(G.resumir(pista(516, 3, 10))?.tramos).toHaveLength(5);
});

test('a stop adds only the distance that the watch counted, and no time, unless most steps are as long', () => {
  const parada = [...pista(2, 30, 100), { t: T0 + 61_000, dist: 200 }];
  expect(G.resumir(parada)).toMatchObject({ km: 0.2, seg: 30 });
  const enMetro = [0, 20, 620].map((seg, i) => ({ t: T0 + seg * 1000, lat: 41 + i / 1000, lon: 2.1 }));
  expect(G.resumir(enMetro)).toMatchObject({ km: 0.111, seg: 20 });
  const cadaMinuto = [...pista(31, 60, 170), { t: T0 + 1_805_000, dist: 5110 }];
  expect(G.resumir(cadaMinuto)).toMatchObject({ km: 5.11, min: 30 });
});

test('metres that are told only now and then, and places between, make the whole distance', () => {
  const aRatos = pista(201, 3, 10).map((punto, i) => (i % 4 ? { t: punto.t, lat: 41 + i, lon: 2 } : punto));
  expect(G.resumir(aRatos)).toMatchObject({ km: 2, tramos: [{ km: 1 }, { km: 1 }] });
  const soloAlSalir = [0, 20, 40].map((seg, i) => ({
    t: T0 + seg * 1000,
    lat: 41 + i / 1000,
    lon: 2,
    dist: i ? null : 0,
  }));
  expect(G.resumir(soloAlSalir)?.km).toBe(0.222);
});

test.each<[string, number, number, (n: number) => Partial<G.Punto> | null]>([
  ['points that tell only the pulse', 2.002, 600, n => (n % 2 ? { lat: null, hr: 150 } : {})],
  ['a single point without a place', 1.981, 600, n => (n === 50 ? { lat: null } : {})],
  ['a false place', 2.002, 600, n => (n > 50 && n < 54 ? { lat: 41.01 } : {})],
  ['a tunnel', 2.002, 600, n => (n > 50 && n < 80 ? null : {})],
  ['a pause in the metro', 1.701, 510, n => (n > 50 && n < 80 ? null : n < 80 ? {} : { lon: 2.2 })],
])('%s: the way by places is %d km', (_, km, seg, cambia) => {
  const puntos = Array.from({ length: 201 }, (_, n) => {
    const cambio = cambia(n);
    return cambio ? [{ t: T0 + n * 3000, lat: 41 + n * 9e-5, lon: 2.1, ...cambio }] : [];
  });
  expect(G.resumir(puntos.flat())).toMatchObject({ km, seg });
});

test('sprints to and fro between long rests are no false places', () => {
  const puntos = Array.from({ length: 601 }, (_, n) => {
    const lejos = Math.max(0, 3 - Math.abs((n % 60) - 3));
    return { t: T0 + n * 1000, lat: 41 + lejos * 7e-5, lon: 2.1 };
  });
  expect(G.resumir(puntos)?.km).toBe(0.467);
});

test('climb ignores noise', () => {
  const alturas = [100, 101, 101.5, 102, 101, 103];
  const puntos = alturas.map((ele, i) => ({ t: T0 + i * 1000, ele }));
  expect(G.resumir(puntos)?.desnivel).toBe(4);
});

const gpx = (dentro: string, puntos: string) =>
  `<?xml version="1.0"?><gpx creator="x"><metadata><name>123</name></metadata><trk>${dentro}<trkseg>${puntos}</trkseg></trk></gpx>`;
const punto = (seg: number, lat: number) =>
  `<trkpt lat="${lat}" lon="2.1"><ele>10</ele><time>${iso(seg)}</time><extensions><gpxtpx:hr>140</gpxtpx:hr></extensions></trkpt>`;

test('a GPX: positions give the distance, names lose their entities', () => {
  const texto = gpx(
    '<name>Trote &amp; caf&#233;</name><type>running</type>',
    punto(0, 41) + punto(20, 41.001),
  );
  expect(G.leerSalida(texto)).toMatchObject({
    id: 'fichero-20260302180000',
    deporte: 'Run',
    nombre: 'Trote & café',
    km: 0.111,
    pulsoMedio: 140,
    inicio: iso(0),
    origen: 'fichero',
  });
  expect(
    G.leerSalida(gpx('<name>98765</name>', punto(0, 41) + punto(9, 41)), { nombreFichero: 'Playa.gpx.gz' })
      ?.nombre,
  ).toBe('Playa');
  expect(G.leerSalida(texto.replaceAll('gpxtpx:hr', 'heartRate'))?.pulsoMedio).toBe(140);
  // A download that broke off half-way.
  expect(G.leerSalida(texto.slice(0, texto.indexOf('</trkseg>')))).toBeNull();
  // From Barcelona to the equator and back in forty seconds.
  expect(G.leerSalida(gpx('', punto(0, 41) + punto(20, 0) + punto(40, 41)))).toBeNull();
});

test.each([
  ['Ride', '<type>mountain_biking</type>'],
  ['Ride', '<name>Ciclismo</name>'],
  ['Run', '<name><![CDATA[20261006 Carrera al aire libre]]></name>'],
  ['Hike', '<name>Senderismo por Brunete</name><link><type>text/html</type></link>'],
  ['Swim', '<type>natation</type>'],
  ['Workout', '<name>Brunete con Natalia</name>'],
])('%s is what %s tells', (deporte, dentro) => {
  expect(G.leerSalida(gpx(dentro, punto(0, 41) + punto(9, 41)))?.deporte).toBe(deporte);
});

test('two runs a week apart in one file are two, each with its name', () => {
  const semana = 7 * 86_400;
  const pista = (nombre: string, desde: number) =>
    `<trk><name>${nombre}</name><type>running</type><trkseg>${punto(desde, 41)}${punto(desde + 20, 41.001)}</trkseg></trk>`;
  const texto = `<gpx>${pista('Playa', 0)}${pista('Monte', semana)}</gpx>`;
  expect(G.leerSalidas(texto).map(({ nombre, km, inicio }) => [nombre, km, inicio])).toEqual([
    ['Playa', 0.111, iso(0)],
    ['Monte', 0.111, iso(semana)],
  ]);
});

test('a planned route of points that never close is read at once, and is no run', () => {
  const ruta = gpx('', '<trkpt lat="41" lon="2"/>'.repeat(100_000));
  const antes = performance.now();
  expect(G.leerSalida(ruta)).toBeNull();
  expect(performance.now() - antes).toBeLessThan(2000);
});

test('a TCX counts its own distance', () => {
  const uno = (seg: number, metros: number) =>
    `<Trackpoint><Time>${iso(seg)}</Time><DistanceMeters>${metros}</DistanceMeters><HeartRateBpm xsi:type="x"> <Value>151</Value></HeartRateBpm></Trackpoint>`;
  const texto = `<TrainingCenterDatabase><Activities><Activity Sport="Biking"><Notes>Al puerto</Notes>${uno(0, 0)}${uno(20, 250)}</Activity></Activities></TrainingCenterDatabase>`;
  expect(G.leerSalida(texto)).toMatchObject({
    deporte: 'Ride',
    nombre: 'Al puerto',
    km: 0.25,
    pulsoMax: 151,
  });
  expect(G.leerSalida('<html>')).toBeNull();
  // A course to follow, with the times that its planner reckons.
  expect(G.leerSalida(texto.replace(/Activit(?:ies|y)/g, 'Course'))).toBeNull();
  const carrera = `<Activity Sport="Running">${uno(600, 0)}${uno(620, 90)}</Activity></Activities>`;
  const duatlon = G.leerSalidas(texto.replace('</Activities>', carrera));
  expect(duatlon.map(({ deporte, km }) => [deporte, km])).toEqual([
    ['Ride', 0.25],
    ['Run', 0.09],
  ]);
});

const SEG = T0 / 1000 - 631_065_600;
const u32 = (n: number) => [24, 16, 8, 0].map(bits => (n >>> bits) & 0xff);
/** A FIT file: a definition of records, two of them, a third with its time in the header, and the sport. */
function unFit(mas: readonly number[] = [], antes: readonly number[] = []): Uint8Array {
  const cuerpo = [
    ...antes,
    // Big-endian: time, distance, pulse, and 2 bytes that only the maker knows.
    ...[0x60, 0, 1, 0, 20, 3, 253, 4, 0x86, 5, 4, 0x86, 3, 1, 2, 1, 0, 2, 0],
    ...[0, ...u32(SEG), ...u32(0), 140, 9, 9],
    ...[0, ...u32(SEG + 20), ...u32(10_000), 0xff, 9, 9],
    ...[0x41, 0, 0, 20, 0, 1, 5, 4, 0x86],
    ...[0x80 | (1 << 5) | ((SEG + 30) % 32), 0x20, 0x4e, 0, 0],
    ...[0x42, 0, 0, 12, 0, 1, 0, 1, 0, 2, 1],
    ...mas,
  ];
  const largo = u32(cuerpo.length).reverse();
  return Uint8Array.from([14, 0x20, 0, 0, ...largo, 0x2e, 0x46, 0x49, 0x54, 0, 0, ...cuerpo]);
}

test('a FIT: both byte orders, missing values, times in the header', () => {
  expect(esFit(new Uint8Array(12))).toBe(false);
  const { puntos, deporte } = leerFit(unFit())!;
  expect(deporte).toBe('Run');
  expect(puntos.map(({ t, dist, hr }) => [(t - T0) / 1000, dist, hr])).toEqual([
    [0, 0, 140],
    [20, 100, null],
    [30, 200, null],
  ]);
  expect(G.salidaDePuntos(puntos, { deporte, nombre: '12_ACTIVITY.fit' })).toMatchObject({
    km: 0.2,
    nombre: '',
  });
});

test('a time in the header counts on from the last that any message tells', () => {
  const otro = [0x43, 0, 1, 0, 21, 1, 253, 4, 0x86, 3, ...u32(SEG + 100)];
  const luego = [0x80 | (1 << 5) | ((SEG + 110) % 32), 0x30, 0x75, 0, 0];
  expect(leerFit(unFit([...otro, ...luego]))?.puntos.at(-1)).toMatchObject({ t: T0 + 110_000, dist: 300 });
});

test('a FIT cut inside a message fails; one with an unknown message keeps what came before', () => {
  expect(() => leerFit(unFit([0, 1, 2]))).toThrow();
  expect(leerFit(unFit([7, 1, 2]))?.puntos).toHaveLength(3);
});

test('the last length of a pool counts though only the total has it; a course to follow is no run', () => {
  const sesion = [
    ...[0x43, 0, 1, 0, 18, 3, 2, 4, 0x86, 5, 1, 0, 9, 4, 0x86],
    3,
    ...u32(SEG),
    5,
    ...u32(22_500),
  ];
  expect(salidasFit(unFit(sesion), '')).toMatchObject([{ deporte: 'Swim', km: 0.225 }]);
  const ruta = [0x40, 0, 0, 0, 0, 1, 0, 1, 0, 0, 6];
  expect(salidasFit(unFit([], ruta), '')).toEqual([]);
});

test.each([
  ['WeightTraining', 20],
  ['Workout', 43],
])('training in a FIT is %s by its kind, %i', (deporte, clase) => {
  const sesion = [0x43, 0, 1, 0, 18, 2, 5, 1, 0, 6, 1, 0, 3, 10, clase];
  expect(leerFit(unFit(sesion))?.deporte).toBe(deporte);
});

test('a triathlon in one FIT is one activity of each sport, without the change of shoes', () => {
  const uno = (seg: number, metros: number) => [0, ...u32(SEG + seg), ...u32(metros * 100), 140, 9, 9];
  const sesion = (seg: number, deporte: number) => [3, ...u32(SEG + seg), deporte];
  const fichero = unFit([
    ...[...uno(40, 200), ...uno(50, 240), ...uno(60, 240), ...uno(80, 300)],
    ...[0x43, 0, 1, 0, 18, 2, 2, 4, 0x86, 5, 1, 0],
    ...[...sesion(0, 5), ...sesion(40, 3), ...sesion(60, 1)],
  ]);
  const salidas = salidasFit(fichero, 'triatlon.fit');
  expect(salidas.map(({ deporte, km, seg, inicio }) => [deporte, km, seg, inicio])).toEqual([
    ['Swim', 0.2, 30, iso(0)],
    ['Run', 0.06, 20, iso(60)],
  ]);
});
