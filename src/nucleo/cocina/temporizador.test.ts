import { describe, expect, it } from 'vitest';
import type { Temporizador } from '../tipos/casa';
import type { PasoSesion } from './sesion';
import * as temporizador from './temporizador';

const AHORA = 1_800_000_000_000;
const MIN = 60_000;
const nuevo = (campos: Partial<Parameters<typeof temporizador.nuevo>[0]> = {}): Temporizador =>
  temporizador.nuevo({ min: 10, ahora: AHORA, ...campos })!;
const conId = (...ids: number[]) => ids.map(id => ({ ...nuevo(), id }));

it('takes the lowest free number, up to twenty', () => {
  expect(nuevo({ lista: conId(1, 2, 4) }).id).toBe(3);
  const veinte = conId(...Array.from({ length: 20 }, (_, i) => i + 1));
  expect(temporizador.nuevo({ lista: veinte, ahora: AHORA })).toBeNull();
  expect(nuevo({ lista: veinte.filter(({ id }) => id !== 7) }).id).toBe(7);
  expect(veinte.map(temporizador.idNotificacion).every(temporizador.esIdDeTemporizador)).toBe(true);
  expect(temporizador.esIdDeTemporizador(50)).toBe(false);
});

it('writes the time left', () => {
  const tiempos = [-5000, 59_999, 492_900, 3_600_000, 3_750_000];
  expect(tiempos.map(temporizador.formato)).toEqual(['0:00', '0:59', '8:12', '1:00:00', '1:02:30']);
});

describe('moving the end', () => {
  const { masMinutos, ajustar, durar } = temporizador;
  it.each([
    ['a minute more, expired ten minutes ago', masMinutos, 1, 20, 21],
    ['a minute more, running', masMinutos, 1, 5, 11],
    ['five minutes less with three left', ajustar, -5, 7, 7],
    ['five minutes less', ajustar, -5, 1, 5],
    ['ten in all, started fifteen ago', durar, 10, 15, 15],
    ['twenty in all', durar, 20, 5, 20],
    ['nothing in all', durar, 0, 5, 10],
  ])('%s', (_, cambia, n, pasados, fin) => {
    const t = cambia(nuevo(), n, AHORA + pasados * MIN);
    expect((t.fin! - AHORA) / MIN).toBe(fin);
  });

  it('rings again, and leaves a stopwatch alone', () => {
    expect(masMinutos({ ...nuevo(), avisado: true }, 1, AHORA).avisado).toBe(false);
    const crono = nuevo({ tipo: 'crono' });
    for (const cambia of [masMinutos, ajustar, durar]) expect(cambia(crono, 5, AHORA)).toBe(crono);
    expect([temporizador.totalMin(crono), temporizador.notificacionDe(crono)]).toEqual([0, null]);
  });
});

it('shows first what asks for somebody, and drops what nobody will look at', () => {
  const lista = [
    { ...nuevo({ tipo: 'crono' }), id: 1 },
    { ...nuevo({ min: 90 }), id: 2 },
    { ...nuevo({ min: 70 }), id: 3 },
    { ...nuevo({ min: 2 }), id: 4 },
  ];
  const en = AHORA + 61 * MIN;
  expect(temporizador.ordenados(lista, en).map(({ id }) => id)).toEqual([4, 3, 2, 1]);
  expect(temporizador.sanear(lista, en)).toBe(lista);
  expect(temporizador.sanear(lista, en + 2 * MIN).map(({ id }) => id)).toEqual([1, 2, 3]);
});

it('remembers the time of a step whichever way it is named', () => {
  const tiempos = { 'r:lentejas#3': 12, 'horno#0#1': 8, 'r:pasta#0': 0 };
  const plan = { '2026-03-02': { cena: { r: 'lentejas' } } };
  const pasos = ['r:lentejas#3', 'lentejas#2#3', 'horno#0#1', 'r:pasta#0', '2026-03-02|cena#1#3', null];
  expect(pasos.map(paso => temporizador.minutosDePaso(paso, 5, tiempos, plan))).toEqual([
    12, 12, 8, 5, 12, 5,
  ]);
});

it('says and announces whose time is up', () => {
  const t = nuevo({ plato: ' Lentejas ', etiqueta: 'Cocer', ir: { receta: 'lentejas' } });
  expect(temporizador.frase(t)).toBe('Ya está: lentejas');
  expect(temporizador.notificacionDe(t)).toMatchObject({
    id: 30,
    title: 'Lentejas',
    body: 'Cocer',
    schedule: { at: new Date(AHORA + 10 * MIN) },
    extra: { temp: 1, ir: { receta: 'lentejas' } },
  });
});

describe('the guided session', () => {
  const paso = (
    clave: string,
    idx: number,
    min: number,
    fin: number,
    campos: Partial<PasoSesion> = {},
  ): PasoSesion => ({
    min,
    fin,
    que: `${clave}${idx}`,
    plato: clave,
    clave,
    equipo: 'crudo',
    temp: null,
    pasivo: false,
    sintetico: false,
    tanda: 1,
    idx,
    id: `${clave}#1#${idx}`,
    ...campos,
  });
  const pasos = [
    paso('horno', 0, 0, 10, { pasivo: true, sintetico: true }),
    paso('A', 0, 0, 5),
    paso('A', 2, 5, 45, { pasivo: true }),
    paso('B', 0, 5, 12),
    paso('B', 1, 12, 20),
    paso('A', 0, 45, 50, { tanda: 2, id: 'A#2#0', pasivo: true }),
  ];
  const en = (minuto: number, ...hechos: string[]) => {
    const estado = temporizador.estadoGuiado(pasos, { t0: AHORA, hechos }, AHORA + minuto * MIN);
    const ids = (lista: (PasoSesion | null)[]) => lista.map(p => p?.id).join(' ');
    return [ids(estado.ahora), ids([estado.siguiente]), ids(estado.atrasados)];
  };

  it('says what is due, what comes next and what is late', () => {
    expect(en(0)).toEqual(['horno#1#0 A#1#0', 'A#1#2', '']);
    expect(en(14, 'horno#1#0')).toEqual(['A#1#0 A#1#2', 'B#1#0', 'B#1#0']);
    expect(en(1, 'horno#1#0', 'A#1#0')).toEqual(['A#1#2', 'B#1#0', '']);
    expect(en(99, ...pasos.map(({ id }) => id))).toEqual(['', '', '']);
  });

  it('starts by itself only what runs by itself', () => {
    const arrancan = [null, 'A#1#0', 'A#1#2', 'B#1#0', 'horno#1#0', 'nada'].map(id =>
      temporizador
        .arrancanCon(pasos, id)
        .map(p => p.id)
        .join(),
    );
    expect(arrancan).toEqual(['horno#1#0', 'A#1#2', '', '', '', '']);
  });

  it('expires after six hours or with another day', () => {
    const caducada = (minutos: number, dia = 'lunes') =>
      temporizador.sesionCaducada({ t0: AHORA, sesionIso: 'lunes' }, dia, AHORA + minutos * MIN);
    expect([caducada(359), caducada(361), caducada(1, 'martes')]).toEqual([false, true, true]);
    expect(temporizador.sesionCaducada({}, 'lunes', AHORA)).toBe(false);
  });

  it('is the one of its day past midnight, until it ends', () => {
    const t0 = Date.parse('2026-03-08T22:30:00+01:00');
    const enCurso = { t0, sesionIso: '2026-03-08', hechos: [], lanzados: [] };
    const en = (horas: number, dia = 0) => {
      const { iso, enCurso: sigue } = temporizador.sesionDeAhora({ dia, enCurso }, t0 + horas * 60 * MIN);
      return [iso, !!sigue];
    };
    expect(en(2)).toEqual(['2026-03-08', true]);
    expect(en(7)).toEqual(['2026-03-15', false]);
    expect(en(2, 3)).toEqual(['2026-03-11', false]);
  });
});
