import { describe, expect, it } from 'vitest';
import datos from '../../../public/data/tareas.json';
import { plazoConAusencias } from '../agenda/ausencias';
import { diaSemana, sumaDias } from '../fechas';
import type { Cadena, Tarea, Viaje } from '../tipos/casa';
import * as tareas from './tareas';

const CATALOGO = datos.tareas as Tarea[];
const deCatalogo = (id: string): Tarea => CATALOGO.find(t => t.id === id)!;
const tarea = (id: string, campos: Partial<Tarea> = {}): Tarea => ({
  id,
  nombre: id,
  zona: 'general',
  frecuencia: 7,
  minutos: 10,
  carga: 1,
  importancia: 2,
  icono: 'casa',
  ...campos,
});
const viaje = (desde: string, hasta: string): Viaje => ({ id: desde, desde, hasta, que: '', origen: 'mano' });

describe('state of a task', () => {
  it.each([
    // last done, frequency, asked on, due, days left, word
    ['2025-03-10', 7, '2025-03-14', '2025-03-17', 3, 'ok'],
    ['2025-03-10', 7, '2025-03-15', '2025-03-17', 2, 'pronto'],
    ['2025-03-10', 7, '2025-03-17', '2025-03-17', 0, 'pronto'],
    ['2025-03-10', 7, '2025-03-20', '2025-03-17', -3, 'pendiente'],
    ['2025-03-10', 7, '2025-03-21', '2025-03-17', -4, 'urgente'],
    ['2025-03-10', 1, '2025-03-12', '2025-03-11', -1, 'urgente'],
    ['2025-03-10', 3, '2025-03-14', '2025-03-13', -1, 'pendiente'],
  ])('done %s every %i days, on %s', (ultima, frec, hoy, vence, dias, estado) => {
    expect(tareas.estadoTarea({}, { ultima, frec, hoy })).toMatchObject({ vence, dias, estado });
  });

  it('a chained task sleeps until the one before it, and has no other date', () => {
    const encadenada = { encadenada: true };
    const base = { ultima: '2024-01-01', frec: 4, hoy: '2025-03-10' };
    expect(tareas.estadoTarea(encadenada, base)).toMatchObject({ estado: 'dormida', dormida: true });
    expect(tareas.estadoTarea(encadenada, { ...base, cadena: '2025-03-17' })).toMatchObject({
      vence: '2025-03-17',
      porCadena: true,
    });
  });

  it('with a calendar of its own and a chain, the nearer date holds', () => {
    const base = { ultima: '2025-03-06', frec: 10, hoy: '2025-03-10' };
    const con = (cadena: string) => tareas.estadoTarea({}, { ...base, cadena });
    expect(con('2025-03-10')).toMatchObject({ vence: '2025-03-10', porCadena: true });
    expect(con('2025-03-20')).toMatchObject({ vence: '2025-03-16', porCadena: false });
  });

  it('a seasonal task does not exist out of its months, which are no delay either', () => {
    const en = (ultima: string, hoy: string) =>
      tareas.estadoTarea({ meses: [5, 6] }, { ultima, frec: 365, hoy });
    expect(en('2024-05-20', '2025-03-01').estado).toBe('fuera-de-temporada');
    expect(en('2024-05-20', '2025-05-02')).toMatchObject({ vence: '2025-05-20', estado: 'ok' });
    expect(en('2023-06-10', '2025-05-02')).toMatchObject({ vence: '2025-05-01', estado: 'pendiente' });
    expect(tareas.inicioDeVentana([12, 1], '2026-01-15')).toBe('2025-12-01');
  });

  it('days away do not push a yearly task out of its months', () => {
    const fuera = plazoConAusencias([viaje('2026-07-01', '2026-07-27')]);
    const e = tareas.estadoTarea(deCatalogo('radiadores'), {
      ultima: '2025-11-10',
      frec: 365,
      hoy: '2026-11-12',
      fuera,
    });
    expect(e).toMatchObject({ vence: '2026-11-10', dias: -2 });
  });

  it('what was late on leaving is no later on the way back', () => {
    const fuera = plazoConAusencias([viaje('2025-08-01', '2025-08-15')]);
    const en = (hoy: string, frec: number) => {
      const e = tareas.estadoTarea({}, { ultima: sumaDias('2025-07-31', -frec), frec, hoy, fuera });
      return [e.estado, e.dias];
    };
    // Due on the eve of the trip: three days at home are not half a week, four are.
    expect([en('2025-08-18', 7), en('2025-08-19', 7), en('2025-08-16', 1)]).toEqual([
      ['pendiente', -3],
      ['urgente', -4],
      ['urgente', -1],
    ]);
  });

  it('dodging a task makes it rise', () => {
    const e = (ultima: string, pospuesta: number) =>
      tareas.estadoTarea({}, { ultima, frec: 7, hoy: '2025-03-20', pospuesta });
    expect(tareas.urgenciaDe(e('2025-03-15', 3))).toBe(2);
    const esquivada = e('2025-03-01', 5);
    expect(tareas.prioridad({ importancia: 1 }, esquivada)).toBe(41);
    expect(tareas.resistencia({ importancia: 1 }, esquivada)).toBe('mucha');
  });
});

it('puts frequencies, waits and months in words', () => {
  const frecs = [1, 2, 5, 7, 10, 14, 21, 30, 45, 60, 180, 339, 365, 548];
  expect(frecs.map(tareas.textoFrec)).toEqual([
    'cada día',
    'cada 2 días',
    'cada 5 días',
    'cada semana',
    'cada 10 días',
    'cada 2 semanas',
    'cada 3 semanas',
    'cada mes',
    'cada 45 días',
    'cada 2 meses',
    'cada 6 meses',
    'cada 11 meses',
    'cada año',
    'cada 2 años',
  ]);
  expect([0, 45, 75, 120, 150, 1440, 1500, 4320].map(tareas.textoEspera)).toEqual([
    'en cuanto la marques',
    'a los 45 min',
    'a las 1 h 15 min',
    'a las 2 h',
    'a las dos horas y media',
    'al día siguiente',
    'a las 25 h',
    'a los 3 días',
  ]);
  expect([0, 45, 150, 480, 1680, 2880].map(tareas.esperaEnTexto)).toEqual([
    'justo después',
    '45 min',
    '2 h 30 min',
    '8 h',
    '1 día',
    '2 días',
  ]);
  expect(tareas.mesesTexto([12, 10, 11, 10])).toBe('octubre, noviembre y diciembre');
});

it('tells the real rhythm from three days on', () => {
  const dias = ['2025-01-18', '2025-01-01', '2025-01-08', '2025-01-08'];
  expect(tareas.ritmoReal(dias, 7)).toEqual({
    cada: 9,
    veces: 3,
    ultima: '2025-01-18',
    desvio: 2,
    holgado: false,
  });
  expect(tareas.ritmoReal(dias, 6)?.holgado).toBe(true);
  expect(tareas.ritmoReal(['2025-01-01', '2025-01-08', '2025-01-08'], 7)).toBeNull();
  // Nobody waters the summer's plants in winter.
  const verano = ['2024-08-28', '2024-08-31', '2025-06-01', '2025-06-04'];
  expect(tareas.ritmoReal(verano, 3, [6, 7, 8])?.cada).toBe(3);
  const alAnio = ['2023-05-20', '2024-05-25', '2025-05-20'];
  expect(tareas.ritmoReal(alAnio, 365, [5, 6])).toMatchObject({ cada: 366, holgado: false });
  // Every two months, but only in May and June: done each year as it falls due.
  expect(tareas.ritmoReal(alAnio, 60, [5, 6])).toBeNull();
});

describe('chains', () => {
  it.each([
    ['lavadora', 1380, false, 'tender', '2025-01-11', '00:30'],
    ['tender', 1200, false, 'recoger-ropa', '2025-01-12', '00:00'],
    ['tender', 1200, true, 'recoger-ropa', '2025-01-11', '04:00'],
    ['recoger-ropa', 1085, false, 'plancha', '2025-01-10', '18:05'],
  ])('%s at minute %i, summer %s', (id, ahoraMin, verano, siguiente, vence, hora) => {
    expect(tareas.disparosDe(deCatalogo(id), { hoy: '2025-01-10', ahoraMin, verano })).toEqual([
      { tarea: siguiente, vence, hora },
    ]);
  });

  it('own tasks hook onto copies of their parents, and the waits of the user hold all year', () => {
    const propias = ['tp1', 'tp2', 'tp1'].map((id, i) =>
      tarea(id, { encadenada: true, trasDe: { tarea: 'tender', minutos: 10 * i } }),
    );
    const ajustes = { polvo: { off: true }, barrer: { minutos: 12.6, carga: 4 as 3 } };
    const lista = tareas.componerTareas({
      catalogo: CATALOGO,
      propias,
      esperas: { tender: { 'recoger-ropa': 60, tp2: -5 } },
      ajustes,
    });
    expect(lista.find(t => t.id === 'tender')!.dispara).toEqual([
      { tarea: 'recoger-ropa', minutos: 60, aMano: true },
      { tarea: 'tp2', minutos: 10 },
      { tarea: 'tp1', minutos: 20 },
    ]);
    expect(deCatalogo('tender').dispara).toMatchObject({ minutos: 1680, minutos_verano: 480 });
    expect(lista.some(t => t.id === 'polvo')).toBe(false);
    expect(lista.find(t => t.id === 'barrer')).toMatchObject({ minutos: 13, carga: 3, ajustada: true });
  });

  it('gives back the very list when there is nothing to apply', () => {
    expect(tareas.aplicarEsperas(CATALOGO, { basura: { polvo: 5 } })).toBe(CATALOGO);
    expect(tareas.aplicarAjustes(CATALOGO, { otra: { off: true } })).toBe(CATALOGO);
    expect(tareas.engancharPropias(CATALOGO)).toBe(CATALOGO);
  });
});

it('places a paired task after its partner', () => {
  const parejas = (...pares: [string, string?][]) =>
    tareas
      .conParejas(pares.map(([id, con]) => ({ t: { id, con } })))
      .map(({ x, colgada }) => x.t.id + (colgada ? '*' : ''));
  expect(parejas(['basura'], ['polvo'], ['buzon', 'basura'])).toEqual(['basura', 'buzon*', 'polvo']);
  expect(parejas(['buzon', 'basura'], ['polvo'])).toEqual(['buzon', 'polvo']);
  expect(parejas(['A'], ['B', 'A'], ['C', 'B'])).toEqual(['A', 'B*', 'C']);
});

it('suggests a short task of the same zone that is about to come due', () => {
  const c = (t: Tarea, ultima: string) => ({
    t,
    e: tareas.estadoTarea(t, { ultima, frec: 7, hoy: '2025-03-10' }),
  });
  const lavavajillas = deCatalogo('lavavajillas');
  const cocina = { zona: 'cocina' };
  const candidatas = [
    c(tarea('larga', { ...cocina, minutos: 11 }), '2025-03-01'),
    c(tarea('otra-zona'), '2025-03-01'),
    c(tarea('fija', { ...cocina, obligatoria: true }), '2025-03-01'),
    c(tarea('lejos', cocina), '2025-03-06'),
    c(tarea('manana', { ...cocina, minutos: 5 }), '2025-03-04'),
    c(tarea('tarde', cocina), '2025-03-02'),
    c(tarea('tarde-y-corta', { ...cocina, minutos: 4 }), '2025-03-02'),
  ];
  expect(tareas.yaQueEstoy(lavavajillas, candidatas)?.t.id).toBe('tarde-y-corta');
  expect(tareas.yaQueEstoy(lavavajillas, candidatas.slice(0, 4))).toBeNull();
});

describe('the list of a day', () => {
  const HOY = '2025-03-10';
  const lista = (pares: [Tarea, string | null][], opciones: Partial<tareas.OpcionesDia> = {}): string[] =>
    tareas
      .tareasDeHoy(
        pares.map(([t]) => t),
        {
          hoy: HOY,
          ultimaDe: id => pares.find(([t]) => t.id === id)![1],
          frecDe: id => pares.find(([t]) => t.id === id)![0].frecuencia,
          ...opciones,
        },
      )
      .map(({ t, hecha }) => t.id + (hecha ? '✓' : ''));
  const tarde = '2025-03-02';
  const muyTarde = '2025-02-01';

  it('takes what fits, in order, and more on a free day', () => {
    const tres: [Tarea, string][] = [
      [tarea('a'), tarde],
      [tarea('b', { minutos: 25 }), tarde],
      [tarea('c', { minutos: 5 }), tarde],
    ];
    expect(lista(tres)).toEqual(['a', 'c']);
    expect(lista(tres, { libre: true })).toEqual(['a', 'b', 'c']);
    expect([tareas.topeDelDia(false, 1.35), tareas.topeDelDia(true, 0.3315)]).toEqual([41, 30]);
  });

  it('lets urgent ones through, but never two heavy ones', () => {
    expect(
      lista([
        [tarea('gorda', { minutos: 30, carga: 3 }), muyTarde],
        [tarea('otra-gorda', { minutos: 1, carga: 3 }), muyTarde],
        [tarea('urgente', { minutos: 30 }), muyTarde],
        [tarea('normal', { minutos: 1 }), tarde],
      ]),
    ).toEqual(['gorda', 'urgente']);
    expect(
      lista([
        [tarea('hecha', { carga: 3 }), HOY],
        [tarea('gorda', { carga: 3 }), muyTarde],
      ]),
    ).toEqual(['hecha✓']);
  });

  it('fixed tasks spend nothing, and the bed comes first', () => {
    const pares: [Tarea, string][] = [
      ...['perro', 'gato', 'pez'].map((id): [Tarea, string] => [
        tarea(id, { minutos: 25, obligatoria: true }),
        tarde,
      ]),
      [tarea('a', { minutos: 30 }), tarde],
      [deCatalogo('cama'), tarde],
    ];
    expect(lista(pares)).toEqual(['cama', 'perro', 'gato', 'pez', 'a']);
  });

  it('holds a paired task back until its partner is listed, unless it is urgent', () => {
    const buzon = tarea('buzon', { con: 'basura' });
    expect(lista([[buzon, tarde]])).toEqual([]);
    expect(lista([[buzon, muyTarde]])).toEqual(['buzon']);
    expect(
      lista([
        [buzon, tarde],
        [tarea('basura'), HOY],
      ]),
    ).toEqual(['basura✓', 'buzon']);
  });

  it('a task put off waits, and a task moved is not done', () => {
    const una: [Tarea, string][] = [[tarea('a'), tarde]];
    const pospuestaDe = () => ({ hasta: '2025-03-11', veces: 1 });
    expect(lista(una, { pospuestaDe })).toEqual([]);
    expect(lista(una, { pospuestaDe, hoy: '2025-03-11' })).toEqual(['a']);

    // Due in a week: the count starts today, though nothing was done today.
    const movida = tareas.mover({ hechas: [tarde] }, '2025-03-17', 7);
    expect(movida).toEqual({ ultima: HOY, hechas: [tarde], movida: true });
    expect(tareas.hechaEl(movida, HOY)).toBe(false);
    expect(lista([[tarea('a'), movida.ultima!]], { movidaDe: () => movida.movida })).toEqual([]);
    expect(tareas.mover({ hechas: [HOY] }, '2025-03-17', 7).movida).toBeUndefined();
    for (const registro of [tareas.marcar(movida, HOY), tareas.saltar(movida, HOY)])
      expect(tareas.hechaEl(registro, HOY)).toBe(true);
    expect(tareas.desmarcar(tareas.marcar(movida, HOY), HOY, 7)).toEqual({
      ultima: '2025-03-03',
      hechas: [tarde],
      movida: true,
    });
  });

  it('wet washing passes however full the day, and never before its day', () => {
    const llena: [Tarea, string][] = [[tarea('a', { minutos: 30 }), tarde]];
    const con = (vence: string) =>
      lista([...llena, [deCatalogo('tender'), null]], {
        cadenaDe: id => (id === 'tender' ? vence : null),
      });
    expect([con(HOY), con('2025-03-11')]).toEqual([['a', 'tender'], ['a']]);
  });

  it('proposes nothing on a day away', () => {
    const pares: [Tarea, string][] = [
      [tarea('a'), HOY],
      [deCatalogo('cama'), muyTarde],
    ];
    expect(lista(pares, { deViaje: true })).toEqual(['a✓']);
  });
});

it('the week places each task once, on the first day it fits', () => {
  const dias = Array.from({ length: 7 }, (_, i) => sumaDias('2025-03-10', i));
  const gordas = ['g1', 'g2'].map(id => tarea(id, { carga: 3, minutos: 20 }));
  const larga = tarea('larga', { minutos: 60 });
  const semana = tareas.semanaDeCasa([...gordas, larga, deCatalogo('cama')], {
    dias,
    ultimaDe: () => '2025-03-03',
    frecDe: () => 7,
    topeDe: dia => (diaSemana(dia) === 6 ? 90.4 : diaSemana(dia) === 3 ? -5 : 30),
    estaFueraEn: dia => dia === '2025-03-11',
  });
  expect(semana.map(({ tope, fuera, tareas: t }) => [tope, fuera, t.map(x => x.t.id).join()])).toEqual([
    [30, false, 'g1'],
    [0, true, ''],
    [0, false, ''],
    [30, false, 'g2'],
    [30, false, 'larga'],
    [90, false, ''],
    [30, false, ''],
  ]);
});

it('drops the records of deleted own tasks and of animals that are gone', () => {
  const ids = ['tp1', 'tp2', 'masc:1:agua', 'masc:2:agua', 'polvo', 'antigua'];
  const mas = { catalogo: CATALOGO, propias: [tarea('tp1')], mascotas: [{ id: '1' }] };
  expect(tareas.sinTarea(ids, mas)).toEqual(['tp2', 'masc:2:agua']);
});

it('keeps the newest twelve days done', () => {
  const dias = Array.from({ length: 12 }, (_, i) => sumaDias('2025-01-01', i));
  expect(tareas.apuntaHecha(dias, '2025-01-05')).toEqual(dias);
  expect(tareas.apuntaHecha(dias, '2025-02-01')).toEqual([...dias.slice(1), '2025-02-01']);
});

describe('the catalogue', () => {
  const frecDe = (id: string) => CATALOGO.find(t => t.id === id)?.frecuencia ?? 7;

  it('seeds a new home so that nothing is late, own tasks on the day chosen', () => {
    const hoy = '2026-03-02';
    const semillas = tareas.semillasDeCasa(CATALOGO, { 'masc:1:paseo': {} }, frecDe, hoy);
    expect(semillas.lavavajillas).toEqual({ ultima: '2026-03-01', movida: true });
    expect(semillas.lavadora).toEqual({ ultima: '2026-03-01', movida: true });
    expect(Object.keys(semillas)).not.toContain('tender');
    expect(Object.keys(semillas)).not.toContain('radiadores');
    expect(tareas.semillasDeCasa(CATALOGO, { cama: {} }, frecDe, hoy)).toEqual({});

    const propia = (empieza: string) =>
      tareas.semillasPropias([tarea('tp1', { empieza })], {}, () => 14, hoy).tp1!.ultima!;
    expect(sumaDias(propia('2026-03-06'), 14)).toBe('2026-03-06');
    expect(sumaDias(propia('2026-01-01'), 14)).toBe(hoy);
  });

  it('points only to tasks, zones and rooms that exist', () => {
    const ids = new Set(CATALOGO.map(t => t.id));
    expect(ids.size).toBe(44);
    for (const t of CATALOGO) {
      expect(
        [...tareas.colaDe(t).map(e => e.tarea), ...(t.con ? [t.con] : [])].every(id => ids.has(id)),
      ).toBe(true);
      expect(datos.zonas.some(z => z.id === t.zona) && datos.estancias.some(e => e.id === t.estancia)).toBe(
        true,
      );
    }
  });

  /** A home that lives by its lists, doing each proposal with that probability. */
  function* vive(desde: string, dias: number, cumple: number, semilla: number) {
    let azar = semilla;
    const dado = () => {
      azar = (azar * 48271) % 2147483647;
      return azar / 2147483647;
    };
    const registros = tareas.semillasDeCasa(CATALOGO, {}, frecDe, desde);
    const cadenas = new Map<string, Cadena>();
    const historia = {
      ultimaDe: (id: string) => registros[id]?.ultima,
      frecDe,
      cadenaDe: (id: string) => cadenas.get(id)?.vence,
    };
    for (let i = 0; i < dias; i++) {
      const hoy = sumaDias(desde, i);
      const libre = [0, 6].includes(diaSemana(hoy));
      // What is set going today may be done today.
      for (let vuelta = 0; vuelta < 4; vuelta++) {
        const lista = tareas.tareasDeHoy(CATALOGO, { ...historia, hoy, libre });
        const debidas = tareas.tareasOrdenadas(CATALOGO, { ...historia, hoy });
        yield { hoy, libre, lista, debidas };
        for (const { t, hecha } of lista) {
          if (hecha || dado() > cumple) continue;
          registros[t.id] = tareas.marcar(registros[t.id], hoy);
          cadenas.delete(t.id);
          const disparos = tareas.disparosDe(t, { hoy, ahoraMin: 1140, verano: tareas.esVerano(hoy) });
          for (const { tarea: id, ...resto } of disparos) cadenas.set(id, { ...resto, de: t.id });
        }
        if (cumple < 1 || lista.every(({ hecha }) => hecha)) break;
      }
    }
  }

  it('proposes four small things on the first day', () => {
    const { lista } = vive('2026-03-02', 1, 1, 1).next().value!;
    expect(lista.map(({ t }) => t.id)).toEqual(['cama', 'lavavajillas', 'encimera', 'toallas']);
    expect(tareas.presupuestoDe(lista)).toEqual({ tope: 30, usados: 23 });
  });

  it.each([
    [1, 7],
    [2 / 3, 30],
  ])('a home that does %f of it keeps up, and no day asks too much', (cumple, margen) => {
    const fallos: string[] = [];
    for (let semilla = 1; semilla <= 10; semilla++) {
      for (const { hoy, libre, lista, debidas } of vive(
        sumaDias('2026-01-01', semilla * 37),
        365,
        cumple,
        semilla,
      )) {
        if (lista.filter(({ t }) => t.carga === 3).length > 1) fallos.push(`two heavy ones on ${hoy}`);
        const { tope, usados } = tareas.presupuestoDe(lista, { libre });
        // Later the same day, what was urgent may be among what is done.
        const pasa = ({ t, e, hecha }: tareas.DelDia) => hecha || t.encadenada || e!.estado === 'urgente';
        if (usados > tope && !lista.some(pasa)) fallos.push(`too much on ${hoy}`);
        for (const { t, e } of debidas)
          if (!t.meses && -e.dias > t.frecuencia / 2 + margen) fallos.push(`${t.id} late on ${hoy}`);
      }
    }
    expect(fallos).toEqual([]);
  });
});
