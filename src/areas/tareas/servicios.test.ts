import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import mascotas_tipos from '../../../public/data/mascotas_tipos.json';
import datos from '../../../public/data/tareas.json';
import { type CalendarioAvisos, D, ponerS, S, V } from '../../cascara';
import { type Documento, S_VACIO } from '../../estado/documento';
import type { DatosTareas, Viaje } from '../../nucleo/tipos/casa';
import { avisosDeTareas } from './avisos';
import {
  atenderLoHecho,
  atenderTarea,
  duenioDe,
  esTareaMia,
  estadoTarea,
  hacerTarea,
  horaDeAviso,
  moverTarea,
  pasarTarea,
  ponerFrecuencia,
  posponerTarea,
  presupuestoCasa,
  refrescarTareas,
  saltarTarea,
  semanaDeCasa,
  sembrarTareas,
  sugerenciaYaQueEstoy,
  tareaDe,
  tareasDeHoy,
  textoHecha,
} from './servicios';

const [LUNES, MARTES, JUEVES] = ['2026-03-02', '2026-03-03', '2026-03-05'];
const alas = (iso: string, hora: string) => vi.setSystemTime(`${iso}T${hora}:00+01:00`);

/** A home on that Monday at ten. */
function casa(mas: Partial<Documento> = {}) {
  alas(LUNES, '10:00');
  ponerS({ ...S_VACIO(), ...mas });
  const tareas = structuredClone(datos) as unknown as DatosTareas;
  Object.assign(D, {
    disponibilidad,
    festivos: { fijos: [] },
    mascotas_tipos,
    tareas,
    tareasBase: tareas.tareas,
    iProd: new Map(),
  });
  refrescarTareas();
  sembrarTareas();
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  delete V.yaQueEstoyDicho;
});

const vence = (id: string) => estadoTarea(tareaDe(id)!).vence;
const deHoy = () => tareasDeHoy().map(({ t, hecha }) => t.id + (hecha ? '✓' : ''));

it('keeps the dates of what only the others of a shared home have', () => {
  const fechas = { ultima: LUNES, hechas: [LUNES] };
  const tareas = () => ({ cama: fechas, tpDeAna: fechas, 'masc:luna:paseo': fechas });
  casa({ tareas: tareas() });
  expect(Object.keys(S.tareas)).toEqual(['cama']);
  const cuenta = { uid: 'B', hogar: { codigo: 'BCDFGH', nombre: '', miembros: 2 } } as never;
  casa({ tareas: tareas(), cuenta });
  expect(S.tareas).toEqual(tareas());
});

it('a new home has four small things to do, and the washing comes on top', () => {
  casa();
  expect(deHoy()).toEqual(['cama', 'lavavajillas', 'encimera', 'toallas']);
  expect(presupuestoCasa()).toEqual({ tope: 30, usados: 23, menos: [], mas: '' });
  hacerTarea('lavadora');
  expect(textoHecha('lavadora')).toBe('Hecho · vuelve a tocar el viernes');
  expect(deHoy()).toContain('tender');
  expect(horaDeAviso('tender', LUNES)).toBe('11:30');
});

it('what nobody has done yet is not late for coming more often, and keeps the day set for it', () => {
  casa();
  moverTarea('ventanas', JUEVES);
  const tarde = D.tareas.tareas.filter(t => {
    ponerFrecuencia(t.id, Math.ceil(t.frecuencia / 2));
    return (estadoTarea(t).dias ?? 0) < 0;
  });
  expect([tarde, vence('ventanas')]).toEqual([[], JUEVES]);
});

it('chores that come more often in a new home wait for room like any other: nobody chose their day', () => {
  casa();
  const ids = ['armarios', 'electrodomesticos', 'colchon', 'descalcificar', 'latiguillos'];
  for (const id of ids) ponerFrecuencia(id, 14);
  const juntas = tareasDeHoy('2026-03-16').filter(({ t }) => ids.includes(t.id));
  expect([new Set(ids.map(vence)), juntas]).toEqual([new Set(['2026-03-16']), []]);
});

it.each([
  ['lavavajillas', '22:00', 'recoger-lavavajillas', MARTES, '08:30'],
  ['lavavajillas', '10:00', 'recoger-lavavajillas', LUNES, '12:30'],
  ['lavadora', '23:00', 'tender', MARTES, '00:30'],
])('in the night only wet washing rings: %s at %s', (id, hora, sigue, dia, suena) => {
  casa();
  alas(LUNES, hora);
  hacerTarea(id);
  expect(horaDeAviso(sigue, dia)).toBe(suena);
});

it('what another one of the home did is done here too, and wakes what comes after it', () => {
  casa({ cuenta: { uid: 'B', hogar: { codigo: 'BCDFGH', nombre: '', miembros: 2 } } as never });
  const llegan = (dia: string, ...ids: string[]) => {
    const antes = S.tareas;
    const hechas = ids.map(id => [id, { ultima: dia, hechas: [dia] }]);
    S.tareas = { ...antes, ...Object.fromEntries(hechas) };
    atenderLoHecho(antes);
    return Object.keys(S.cadenas);
  };
  expect(llegan(LUNES, 'lavadora')).toEqual(['tender']);
  expect(vence('tender')).toBe(LUNES);
  expect(horaDeAviso('tender', LUNES)).toBe('11:30');
  alas(MARTES, '09:00');
  // It was hung out some time yesterday: nobody is woken at four to take it in.
  expect(llegan(LUNES, 'tender')).toEqual(['recoger-ropa']);
  expect(horaDeAviso('recoger-ropa', vence('recoger-ropa')!)).toBeNull();
  // Monday's clothes are put away, and Tuesday's hang.
  expect(llegan(MARTES, 'tender', 'lavadora', 'recoger-ropa')).toEqual(['plancha', 'recoger-ropa']);
  alas(JUEVES, '09:00');
  // Long ago: it has been seen to.
  expect(llegan('2026-03-03', 'plancha', 'lavavajillas')).toEqual(['recoger-ropa']);
});

describe('the buttons of a notice', () => {
  const pulsa = (accion: string, tarea: string, iso: string, cuando: string) => {
    const cambio = atenderTarea({
      accion,
      iso,
      pulsado: cuando.slice(0, 10),
      cuando: Date.parse(`${cuando}:00+01:00`),
      extra: { tipo: 'tarea', tarea },
      titulo: '',
      diferida: true,
    });
    cambio?.hace();
    return cambio?.texto ?? null;
  };

  it('count from the press, however late the app hears of it', () => {
    casa();
    hacerTarea('lavadora');
    alas(MARTES, '08:00');
    expect(pulsa('hecho', 'tender', LUNES, `${LUNES}T20:00`)).toBe('Tender la ropa: hecha');
    expect(S.tareas.tender).toEqual({ ultima: LUNES, hechas: [LUNES] });
    expect(S.cadenas['recoger-ropa']).toMatchObject({ vence: '2026-03-04', hora: '00:00' });

    expect(pulsa('posponer', 'toallas', LUNES, `${LUNES}T23:00`)).toBe('Cambiar las toallas: mañana');
    expect(deHoy()).toContain('toallas');
  });

  it('leave alone what was done, skipped or put to sleep since', () => {
    casa();
    hacerTarea('lavadora');
    saltarTarea('tender');
    saltarTarea('encimera');
    alas(MARTES, '09:00');
    hacerTarea('toallas');
    const antes = structuredClone(S);
    for (const id of ['tender', 'encimera', 'toallas', 'no-existe'])
      for (const accion of ['hecho', 'posponer'])
        expect(pulsa(accion, id, LUNES, `${MARTES}T10:00`)).toBeNull();
    expect(S).toEqual(antes);
  });
});

describe('a due day', () => {
  it('moved or skipped, the ironing forgets the washing that brought it', () => {
    casa();
    const tras = (cambia: () => unknown) => {
      hacerTarea('recoger-ropa');
      const antes = vence('plancha');
      cambia();
      hacerTarea('recoger-ropa');
      return [antes, vence('plancha')];
    };
    expect(tras(() => moverTarea('plancha', JUEVES))).toEqual([LUNES, JUEVES]);
    expect(tras(() => saltarTarea('plancha'))).toEqual([LUNES, '2026-03-12']);
  });

  it('that somebody chose, or with an hour of their own, is asked for on it however full the day, and no longer than that', () => {
    casa({ horasTarea: { toallas: '20:00' } });
    const queridas = ['bano', 'barrer', 'polvo', 'toallas'];
    // Of its own accord it falls due on that day, too.
    S.tareas.barrer = { ultima: '2026-02-24', hechas: ['2026-02-24'] };
    for (const id of ['bano', 'barrer', 'polvo']) moverTarea(id, MARTES);
    S.tareas.toallas = { ultima: '2026-02-21' };
    const enLaSemana = semanaDeCasa(MARTES)[0]!.tareas.map(({ t }) => t.id);
    const [elMartes, elMiercoles] = [MARTES, '2026-03-04'].map(iso => tareasDeHoy(iso).map(({ t }) => t.id));
    for (const ids of [enLaSemana, elMartes]) expect(ids).toEqual(expect.arrayContaining(queridas));
    expect(elMiercoles).not.toEqual(expect.arrayContaining(['bano', 'barrer']));
  });

  it('stays while a load is hung up every day', () => {
    casa();
    for (const dia of [LUNES, MARTES, '2026-03-04']) {
      alas(dia, '10:00');
      hacerTarea('tender');
    }
    expect(vence('recoger-ropa')).toBe(MARTES);
    // Put off, it goes with what hangs now.
    posponerTarea('recoger-ropa');
    alas(JUEVES, '10:00');
    hacerTarea('tender');
    expect([vence('recoger-ropa'), S.pospuestas]).toEqual(['2026-03-06', {}]);
  });

  it('is that of the last start of a dishwasher, which was emptied before', () => {
    casa();
    for (const dia of [LUNES, MARTES, '2026-03-04']) {
      alas(dia, '22:30');
      hacerTarea('lavavajillas');
    }
    expect(vence('recoger-lavavajillas')).toBe(JUEVES);
  });

  it('is placed without counting the days away', () => {
    const viaje: Viaje = { id: 'vj1', desde: '2026-03-01', hasta: '2026-03-08', que: '', origen: 'mano' };
    casa({ fuera: [viaje] });
    alas('2026-03-11', '10:00');
    hacerTarea('armarios');
    hacerTarea('armarios');
    expect(textoHecha('armarios')).toBe('Ordenar un armario, otra vez pendiente');
    moverTarea('nevera', '2026-03-13');
    expect([vence('armarios'), vence('nevera')]).toEqual(['2026-03-11', '2026-03-13']);
  });

  it('comes back to a chained task when its tick is taken back', () => {
    casa();
    hacerTarea('recoger-ropa');
    expect(vence('recoger-ropa')).toBeNull();
    hacerTarea('recoger-ropa');
    expect(vence('recoger-ropa')).toBe(LUNES);
  });
});

it('offers one short chore along with another, never one done or not ready yet', () => {
  casa();
  hacerTarea('lavavajillas');
  expect(sugerenciaYaQueEstoy('lavavajillas')).toBeNull();
  alas(LUNES, '13:00');
  expect(sugerenciaYaQueEstoy('lavavajillas')?.t.id).toBe('recoger-lavavajillas');
  delete V.yaQueEstoyDicho;
  hacerTarea('basura');
  hacerTarea('encimera');
  expect(sugerenciaYaQueEstoy('basura')).toBeNull();
});

it('keeps the history of an animal for as long as it lives here, whatever its tasks are', () => {
  const agua = 'masc:1:agua';
  const [suyo, ajeno] = [{ ultima: '2026-03-01' }, { ultima: '2026-02-01' }];
  const nube = { id: '1', nombre: 'Nube', tipo: 'perro', tareas: ['agua'] };
  casa({ tareas: { [agua]: suyo, 'masc:2:agua': ajeno }, mascotas: [nube] as never });
  expect(S.tareas[agua]).toEqual(suyo);
  expect(S.tareas['masc:2:agua']).toBeUndefined();
  expect(tareaDe(agua)).toBeUndefined();

  S.perfil.modulos = { mascotas: true };
  refrescarTareas();
  expect(tareaDe(agua)).toBeDefined();
  expect(S.tareas[agua]).toEqual(suyo);
});

describe('a shared home', () => {
  const hogar = { codigo: 'CASA22', nombre: '', miembros: 0 };
  const con = (miembros: string[], mas: Partial<Documento> = {}) =>
    casa({
      cuenta: { uid: 'ana', email: '', nombre: '', foto: '', hogar },
      hogar: { dominios: {}, miembros: miembros.map(uid => ({ uid, nombre: uid, desde: '' })), visto: '' },
      ...mas,
    });

  it.each([
    ['of two', ['ana', 'luis'], '', ['ana', 'luis', '']],
    ['of three, whoever did least this week first', ['ana', 'luis', 'eva'], '', ['ana', 'eva', 'luis', '']],
    ['whose owner moved out', ['ana', 'luis'], 'eva', ['ana', 'luis', '']],
    ['where an old version wrote "not me"', ['ana', 'luis'], 'otro', ['', 'ana']],
  ])('a task goes round the home %s', (_, miembros, duenio, vuelta) => {
    // Emptying the dishwasher waits for its turn now, and was done all the same.
    con(miembros, {
      asignaciones: { basura: duenio },
      hechasPor: { 'recoger-lavavajillas': { [LUNES]: 'luis' } },
    });
    expect(esTareaMia('basura')).toBe(duenio !== 'otro');
    expect(vuelta.map(() => pasarTarea('basura'))).toEqual(vuelta);
    expect(duenioDe('basura')).toBe(vuelta.at(-1));
  });

  it('chores that one does not share are given to nobody', () => {
    con(['ana', 'luis'], { asignaciones: { basura: 'luis' } });
    expect(duenioDe('basura')).toBe('luis');
    S.hogar.dominios = { tareas: false };
    expect([duenioDe('basura'), esTareaMia('basura')]).toEqual(['', true]);
  });

  it('every phone rings for what is on the list of the day, whoever has it', () => {
    con(['ana', 'luis'], { asignaciones: { cama: 'luis' } });
    S.avisos.tareas = true;
    const calendario = { dias: () => [LUNES], en: () => null } as unknown as CalendarioAvisos;
    const suenan = [...avisosDeTareas.suenan!(calendario)].map(({ extra }) => extra?.tarea);
    expect(suenan).toEqual(deHoy());
  });

  it('remembers who did what, until the tick is taken back', () => {
    con(['ana', 'luis']);
    hacerTarea('basura');
    expect(S.hechasPor).toEqual({ basura: { [LUNES]: 'ana' } });
    hacerTarea('basura');
    expect(S.hechasPor).toEqual({});
  });
});
