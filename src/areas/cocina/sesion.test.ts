import { beforeEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S, V } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { deshacer } from '../../cascara/guardado';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { sacarPara, visperaDe } from '../comida/servicios';
import { acciones } from './acciones';
import { bloqueBases } from './bases';
import { accionesMarcha } from './marcha';
import { hitosDeComida } from './semana';
import { coreografiaSesion, sesionPendiente } from './sesion';

const LUNES = '2026-10-12';
const MARTES = '2026-10-13';

/** The Sunday of a session, at ten. */
beforeEach(() => {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null, getElementById: () => null });
  vi.useFakeTimers({ now: new Date('2026-10-11T10:00:00+02:00') });
  ponerDatos(datosDeSerie());
  ponerS(S_VACIO());
  vaciarMemo();
});

it('cooks no base that the kitchen has no device for', () => {
  S.plan = {
    [LUNES]: { comida: { r: 'espinacas-con-garbanzos' } },
    [MARTES]: { comida: { r: 'lentejas-con-arroz' } },
  };
  const bases = () => {
    vaciarMemo();
    return coreografiaSesion().bases.map(({ id }) => id);
  };
  expect(bases()).toEqual(['garbanzos-cocidos', 'lentejas-cocidas']);
  S.equipo = { olla: false };
  expect(bases()).toEqual(['lentejas-cocidas']);
});

it('what a session froze comes out the evening before: dishes, their leftovers and bases', () => {
  const potaje = 'potaje-de-garbanzos-con-bacalao-y-espinacas';
  S.plan = {
    [LUNES]: {
      comida: { r: potaje, cocinado: true },
      cena: { r: 'tofu-salteado-con-brocoli', bases: ['arroz-blanco'] },
    },
    '2026-10-14': { comida: { r: potaje, cocinado: true } },
    '2026-10-15': { comida: { r: potaje, sobras: true, de: '2026-10-14' } },
    '2026-10-16': {
      comida: { r: potaje, cocinado: true },
      cena: { r: 'tofu-salteado-con-brocoli', bases: ['arroz-blanco'] },
    },
    // A lunchbox, which is cooked on Friday evening.
    '2026-10-17': { comida: { r: 'cuscus-con-pollo-y-verduras', bases: ['pollo-asado'] } },
  };
  S.perfil.tupper = { comida: [6] };
  const salen = Object.keys(S.plan).map(iso => sacarPara(iso).map(({ r }) => r.id));
  expect(salen).toEqual([[], [], [potaje], [potaje, 'arroz-blanco', 'pollo-asado'], []]);
});

it('the portions that a dish leaves for the freezer go in with the session, not thawed on its day', () => {
  const r = 'albondigas-en-salsa-de-tomate';
  S.plan = { '2026-10-16': { cena: { r, congelar: 2, enSesion: true } } };
  acciones['sesion-hecha']();
  expect(S.plan['2026-10-16']?.cena).toMatchObject({ cocinado: true, rac: 2 });
  expect(S.plan['2026-10-16']?.cena).not.toHaveProperty('congelar');
  expect(S.congelador).toMatchObject([{ r, raciones: 2, desde: '2026-10-11' }]);
  deshacer();
  expect(S.congelador).toEqual([]);
});

it('whoever says on Wednesday that the session is done has not cooked the next one, and is asked for it', () => {
  vi.setSystemTime(new Date('2026-10-14T18:00:00+02:00'));
  const plan = {
    '2026-10-19': {
      comida: { r: 'espinacas-con-garbanzos' },
      cena: { r: 'marmitako', enSesion: true as const },
    },
  };
  S.plan = structuredClone(plan);
  acciones['sesion-hecha']();
  expect([sesionPendiente(), S.plan]).toEqual([null, plan]);
  vi.setSystemTime(new Date('2026-10-17T18:00:00+02:00'));
  vaciarMemo();
  expect(sesionPendiente()?.sesionIso).toBe('2026-10-18');
  acciones['sesion-hecha']();
  expect(S.plan['2026-10-19']).toMatchObject({
    comida: { bases: ['garbanzos-cocidos'] },
    cena: { cocinado: true },
  });
});

it('what is cooked ahead on Sunday is soaked, or thawed, on Saturday', () => {
  vi.setSystemTime(new Date('2026-10-10T18:00:00+02:00'));
  S.plan = {
    [LUNES]: {
      comida: { r: 'cocido-en-olla-expres', enSesion: true },
      cena: { r: 'sopa-de-pescado', enSesion: true },
    },
  };
  expect(coreografiaSesion().vispera.map(({ que }) => que.split(' ')[0])).toEqual(['Pon', 'Pasa']);
  expect(visperaDe(LUNES)).toEqual([]);
  // Nobody cooked it.
  vi.setSystemTime(new Date('2026-10-12T08:00:00+02:00'));
  expect(visperaDe(LUNES)).toHaveLength(2);
});

it.each([
  [
    'the pasta from when the water boils, though the sauce was ready before',
    'espaguetis-a-la-bolonesa',
    1,
    0,
    10,
  ],
  ['the noodles once what goes in before them is cut', 'sopa-de-fideos-con-pollo', 0, 1, 8],
])('times %s', (_, r, antes, despues, min) => {
  S.plan = { [LUNES]: { comida: { r, enSesion: true } } };
  V.pasosSesion = coreografiaSesion().pasos;
  S.sesion = { dia: 0, visto: '', enCurso: { t0: Date.now(), sesionIso: '', hechos: [], lanzados: [] } };
  const hecho = (n: number) => {
    accionesMarcha['sesion-paso-hecho']({ k: `${LUNES}|comida#1#${n}` } as never);
    return S.temporizadores.map(t => t.min);
  };
  expect([hecho(antes), hecho(despues)]).toEqual([[], [min]]);
});

it('a base is not frozen for a dish that is made in the session itself', () => {
  const seCongela = (enSesion?: true) => {
    S.plan = { '2026-10-17': { comida: { r: 'espinacas-con-garbanzos', enSesion } } };
    vaciarMemo();
    return `${bloqueBases(coreografiaSesion())}`.includes('al congelador al repartir');
  };
  expect([seCongela(), seCongela(true)]).toEqual([true, false]);
});

it('what is ready before the oven is hot is timed from when it is', () => {
  S.plan = { [LUNES]: { comida: { r: 'cuscus-con-pollo-y-verduras', enSesion: true } } };
  V.pasosSesion = coreografiaSesion().pasos;
  accionesMarcha['sesion-empezar']();
  vi.setSystemTime(Date.now() + 5 * 60_000);
  const k = V.pasosSesion.find(({ que }) => que.startsWith('Pon los contramuslos'))!.id;
  accionesMarcha['sesion-paso-hecho']({ k } as never);
  expect(S.temporizadores.map(({ min, fin }) => [min, (fin! - Date.now()) / 60_000])).toEqual([
    [10, 5],
    [35, 40],
  ]);
});

it('the shop for fresh food still stands in the cooking week on its very day', () => {
  S.perfil.compra = { dia: 4, fresco: 'auto', proxima: '' };
  const linea = (tanda: string, hecho: boolean) =>
    ({ p: 'merluza', nombre: 'Merluza', cant: 400, u: 'g', tanda, hecho }) as (typeof S.compra)[number];
  const titulos = () => hitosDeComida().flatMap(({ iso, titulo }) => (iso === '2026-10-11' ? titulo : []));
  S.compra = [linea('2026-10-08', true), linea('2026-10-11', false)];
  expect(titulos()).toContain('La compra de fresco');
  S.compra = S.compra.slice(1);
  expect(titulos()).not.toContain('La compra de fresco');
});
