import { existsSync, readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import type { CatalogoGim, RegistroGim, Rutina, SesionGim } from '../tipos/gimnasio';
import * as nucleo from './deporte';

const catalogo = JSON.parse(readFileSync('public/data/ejercicios.json', 'utf8')) as CatalogoGim;
const TODO = catalogo.materiales.map(({ id }) => id);
const LMV = [1, 3, 5];
const ids = (sesion?: SesionGim | null) => sesion?.ejercicios.map(({ id }) => id).join(' ');
const soloCuerpo = () => nucleo.rutina(catalogo, { dias: LMV });

describe('the routine', () => {
  it('fills what the body alone allows and says what is missing', () => {
    const { sesiones, faltan } = soloCuerpo();
    expect(sesiones.map(ids)).toEqual([
      'sentadilla_cuerpo flexiones puente_gluteo plancha',
      'puente_gluteo zancada flexiones bird_dog',
      'sentadilla_cuerpo flexiones plancha',
    ]);
    expect(sesiones.map(nucleo.minutosDeSesion)).toEqual([34, 34, 29]);
    expect(faltan.map(({ patron }) => patron)).toEqual([
      'tiron_horizontal',
      'empuje_vertical',
      'empuje_vertical',
      'tiron_vertical',
      'tiron_horizontal',
      'aislamiento_pierna',
      'aislamiento_hombro',
    ]);
  });

  it('varies over the week with everything at hand, and breaks ties by the order of the catalogue', () => {
    const { sesiones, faltan } = nucleo.rutina(catalogo, { dias: LMV, material: TODO, nivel: 3 });
    expect(ids(sesiones[0])).toBe(
      'sentadilla_barra press_banca remo_barra peso_muerto press_militar paseo_granjero',
    );
    expect(ids(sesiones[1])).toContain('fondos');
    expect(ids(sesiones[2])).toContain('elevacion_piernas');
    expect(faltan).toEqual([]);
  });

  it('lays the sessions from Sunday and never repeats an exercise within one', () => {
    const { sesiones } = nucleo.rutina(catalogo, { dias: [1, '3', 0, 9, 'x'] });
    expect(sesiones.map(({ dia }) => dia)).toEqual([0, 1, 3]);
    const seis = nucleo.rutina(catalogo, { dias: [0, 1, 2, 3, 4, 5] });
    for (const { ejercicios } of seis.sesiones)
      expect(new Set(ejercicios.map(({ id }) => id)).size).toBe(ejercicios.length);
  });

  it('keeps pins in their places: one that it holds elsewhere moves, one that it lacks replaces', () => {
    let previa = nucleo.fijar(soloCuerpo(), 0, 3);
    for (const ei of [3, 2, 1]) previa = nucleo.mover(previa, 0, ei, -1);
    const movida = nucleo.regenerar(catalogo, previa, { dias: LMV });
    expect(ids(movida.sesiones[0])).toBe('plancha sentadilla_cuerpo flexiones puente_gluteo');

    const cambiada = nucleo.sustituir(catalogo, previa, 0, 1, 'prensa');
    const otra = nucleo.regenerar(catalogo, cambiada, { dias: LMV });
    expect(ids(otra.sesiones[0])).toBe('plancha prensa flexiones puente_gluteo');

    // The new session has another exercise for the same slot: that one goes, not the squat.
    const otroCore = nucleo.sustituir(catalogo, previa, 0, 0, 'bird_dog');
    const tercera = nucleo.regenerar(catalogo, otroCore, { dias: LMV });
    expect(ids(tercera.sesiones[0])).toBe('bird_dog sentadilla_cuerpo flexiones puente_gluteo');

    const dos = nucleo.fijar(nucleo.sustituir(catalogo, soloCuerpo(), 0, 0, 'bird_dog'), 0, 1);
    const cuarta = nucleo.regenerar(catalogo, nucleo.mover(dos, 0, 1, 1), { dias: LMV });
    expect(ids(cuarta.sesiones[0])).toBe('bird_dog sentadilla_cuerpo flexiones puente_gluteo');

    const conC = nucleo.fijar(previa, 2, 0);
    expect(nucleo.regenerar(catalogo, conC, { dias: [1, 3] }).perdidos).toEqual(['sentadilla_cuerpo']);
  });

  it('swaps within the muscle of the slot, and leaves a routine alone where there is nothing to change', () => {
    const rut = nucleo.rutina(catalogo, { dias: [1, 2, 4, 5], material: TODO, nivel: 3 });
    const biceps = rut.sesiones[0]!.ejercicios.findIndex(({ grupo }) => grupo === 'biceps');
    const otros = nucleo.sustitutos(catalogo, rut, 0, biceps, { material: TODO, nivel: 3 });
    expect(otros.map(({ id }) => id)).toEqual(['curl_martillo']);
    expect(nucleo.mover(rut, 0, 0, -1)).toBe(rut);
    expect(nucleo.quitar(rut, 9, 0)).toBe(rut);
    expect(nucleo.sustituir(catalogo, rut, 0, 0, 'nada')).toBe(rut);
    const { rutina: igual, id } = nucleo.anadir(catalogo, rut, 0, 'tiron_vertical', { material: [] });
    expect([igual, id]).toEqual([rut, null]);
  });
});

describe('the sets', () => {
  const dia = (kg: number | null, ...reps: number[]) => reps.map(n => ({ reps: n, kg, hora: '' }));
  const historial = (...dias: ReturnType<typeof dia>[]) =>
    dias.map((series, i) => ({ iso: `2026-03-0${i + 1}`, series }));
  const sentadilla = { patron: 'sentadilla', compuesto: true };
  const lateral = { patron: 'aislamiento_hombro', compuesto: false };

  it.each([
    ['all at the top', [dia(100, 12, 12, 12)], sentadilla, 'subir', 105, null, 'toca subir 5 kg.'],
    ['a small muscle', [dia(8, 15, 15)], lateral, 'subir', 10.5, null, 'toca subir 2,5 kg.'],
    ['one set only', [dia(60, 12)], sentadilla, 'repetir', 60, null, 'Repite 60 kg'],
    ['body, just above', [dia(null, 13, 13)], sentadilla, 'subir', null, 14, 'toca subir repeticiones'],
    ['body, far above', [dia(null, 20, 22)], sentadilla, 'subir', null, 22, 'variante más difícil'],
    ['twice too heavy', [dia(52.5, 7, 8), dia(52.5, 8, 6)], sentadilla, 'bajar', 47.25, null, 'un 10 %'],
    ['body, twice too hard', [dia(null, 5), dia(null, 6)], sentadilla, 'bajar', null, null, 'más fácil'],
    ['once too heavy', [dia(50, 9, 9), dia(50, 5, 5)], sentadilla, 'repetir', 50, null, 'Repite 50 kg'],
  ])('suggests after: %s', (_, dias, ej, sentido, kg, reps, porque) => {
    const sugerido = nucleo.sugerenciaCarga(
      historial(...dias),
      { reps: ej === lateral ? [10, 15] : [8, 12] },
      ej,
    );
    expect(sugerido).toMatchObject({ sentido, kg, reps });
    expect(sugerido?.porque).toContain(porque);
  });

  it('adds no weight after four weeks without it', () => {
    const alTope = historial(dia(100, 12, 12, 12));
    const cargas = ['2026-03-29', '2026-03-30'].map(
      hoy => nucleo.sugerenciaCarga(alTope, { reps: [8, 12] }, sentadilla, hoy)?.kg,
    );
    expect(cargas).toEqual([105, 100]);
  });

  const sesion = {
    dia: 1,
    nombre: 'A',
    ejercicios: ['a', 'b'].map(id => ({ id, series: [3, 4], reps: [8, 12], descanso: 90 })),
  } as SesionGim;

  it('rounds what is typed, and takes back the last set with its day', () => {
    const uno = nucleo.apuntarSerie({}, '2026-03-02', 'a', { reps: 8.6, kg: 22.63, hora: '18:02' });
    expect(uno['2026-03-02']?.a?.series).toEqual([{ reps: 9, kg: 22.75, hora: '18:02' }]);
    expect(nucleo.quitarSerie(uno, '2026-03-02', 'a', 3)).toBe(uno);
    expect(nucleo.quitarSerie(uno, '2026-03-02', 'a', 0)).toEqual({});
  });

  it.each([
    ['as noted', ['18:02', '18:40'], 41],
    ['noted together', ['19:00', '19:00', '19:00'], 23],
    ['over a whole day', ['08:00', '21:00'], 23],
  ])('tells how long a session was: %s', (_, horas, min) => {
    const registro = horas.reduce<RegistroGim>(
      (r, hora, i) => nucleo.apuntarSerie(r, '2026-03-02', i % 2 ? 'a' : 'b', { reps: 10, hora }),
      {},
    );
    const resumen = nucleo.resumenSesion(registro, '2026-03-02', sesion);
    expect(resumen).toMatchObject({ previstas: 6, hechas: horas.length, completa: horas.length === 6 });
    expect(nucleo.minutosReales(resumen, sesion)).toBe(min);
  });

  it('draws progress from days of one kind', () => {
    const registro: RegistroGim = {
      '2026-03-02': { dominadas: { series: dia(null, 12) } },
      '2026-03-09': { dominadas: { series: [...dia(null, 12), ...dia(5, 8)] } },
      '2026-03-16': { dominadas: { series: dia(5, 10) } },
    };
    expect(nucleo.progresoDe(registro, 'dominadas')).toEqual([
      ['2026-03-09', 6.3],
      ['2026-03-16', 6.7],
    ]);
  });
});

it('a missing catalogue leaves every slot open', () => {
  const vacia: Rutina = nucleo.rutina({ ejercicios: [] }, { dias: [1, 3] });
  expect(vacia.faltan).toHaveLength(12);
  expect(vacia.sesiones.map(nucleo.minutosDeSesion)).toEqual([8, 8]);
});

it('every exercise has its drawing, and easier and harder ones that exist', () => {
  const { ejercicios } = catalogo;
  expect(ejercicios.filter(({ dibujo }) => !existsSync(`public/dibujos/${dibujo}`))).toEqual([]);
  const conocidos = ejercicios.map(({ id }) => id);
  expect(conocidos).toEqual(
    expect.arrayContaining(ejercicios.flatMap(({ progresion }) => Object.values(progresion ?? {}))),
  );
});
