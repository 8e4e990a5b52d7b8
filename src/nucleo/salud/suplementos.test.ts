import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { DatosSuplementos, Suplemento } from '../tipos/cuidados';
import {
  adherencia,
  avisosDe,
  type ContextoSupl,
  cambiarFase,
  eraDescanso,
  estadoCiclo,
  recomendaciones,
  seTomaba,
} from './suplementos';
import { momentoPropuesto } from './tomas';

const { suplementos: catalogo }: DatosSuplementos = JSON.parse(
  readFileSync('public/data/suplementos.json', 'utf8'),
);
const de = (id: string): Suplemento => catalogo.find(s => s.id === id)!;
const encajan = (ctx: ContextoSupl) =>
  recomendaciones(catalogo, ctx)
    .filter(r => !r.prescindible)
    .map(r => r.supl.id);

test('in August, with nothing known, only omega 3 fits; all others say why not, the marginal ones first', () => {
  const [primera, ...otras] = recomendaciones(catalogo, { mes: 8 });
  expect(primera).toMatchObject({ supl: { id: 'omega3' }, peso: 2, prescindible: false });
  expect(otras.map(({ supl }) => supl.id)).toEqual(
    (
      'magnesio proteina zinc fibra colageno ashwagandha creatina vitamina-d b12 hierro cafeina melatonina ' +
      'electrolitos multivitaminico'
    ).split(' '),
  );
  expect(otras.every(({ porque, supl }) => porque || supl.prescinde_si)).toBe(true);
});

test.each<[string, ContextoSupl, string]>([
  ['November', { mes: 11 }, 'vitamina-d omega3'],
  ['a vegan', { mes: 8, vegetariano: true, vegano: true }, 'b12 omega3 hierro'],
  ['25 g short of protein', { mes: 8, proteinaPlan: 95, proteinaObjetivo: 120 }, 'proteina omega3'],
  ['15 g short', { mes: 8, proteinaPlan: 95, proteinaObjetivo: 110 }, 'omega3'],
  ['6.4 hours of sleep', { mes: 8, sueno: 6.4, entrena: true }, 'creatina omega3 magnesio melatonina'],
  ['one long run', { mes: 8, entrena: true, sesionesLargas: true }, 'creatina omega3 cafeina electrolitos'],
  ['an allergy to fish', { mes: 8, vetados: new Set(['pescado'] as const) }, ''],
])('%s', (_, ctx, ids) => expect(encajan(ctx).join(' ')).toBe(ids));

test('the phone proposes the hour that the texts mean', () => {
  const momentos = catalogo.map(({ cuando }) => momentoPropuesto(cuando));
  expect(momentos.join(' ')).toBe(
    'desayuno comida comida noche desayuno desayuno desayuno desayuno comida noche desayuno desayuno entreno noche comida',
  );
});

test('who must not take it comes first, its ceiling last, and every entry has one', () => {
  expect(avisosDe(de('zinc')).map(({ tipo }) => tipo)).toEqual([
    ...['no_si', 'no_si', 'interacciones', 'interacciones', 'interacciones', 'para_si', 'para_si', 'techo'],
  ]);
  expect(catalogo.filter(s => avisosDe(s).at(-1)?.tipo !== 'techo')).toEqual([]);
});

test('twelve weeks of zinc ask for four of rest, and the days of rest are no gaps', () => {
  const tomando = cambiarFase(null, 'tomando', '2026-01-05');
  const el = (dia: string, ciclo = tomando) => estadoCiclo(de('zinc'), ciclo, dia);
  expect(el('2026-03-29')).toMatchObject({ dias: 83, faltan: 1, parte: 99, toca: null });
  expect(el('2026-03-30')).toMatchObject({ faltan: 0, parte: 100, toca: 'descansar', pasado: false });
  expect(el('2026-04-02')).toMatchObject({ faltan: -3, parte: 100, pasado: true });
  const descansa = cambiarFase(tomando, 'descansando', '2026-03-30');
  expect(el('2026-04-26', descansa).toca).toBeNull();
  expect(el('2026-04-27', descansa).toca).toBe('volver');
  expect(['2026-03-29', '2026-04-10'].map(dia => eraDescanso(descansa, dia))).toEqual([false, true]);
  expect(estadoCiclo(de('creatina'), tomando, '2026-12-01')).toMatchObject({ faltan: null, toca: null });
});

test('adherence counts the days on which it was due; today does not break the row', () => {
  const hoy = '2026-03-31';
  const dias = [1, ...Array.from({ length: 17 }, (_, i) => i + 3)];
  const hecho = Object.fromEntries(
    dias.map(n => [new Date(Date.parse(hoy) - n * 86_400_000).toISOString().slice(0, 10), ['zinc']]),
  );
  expect(adherencia(hecho, 'zinc', hoy)).toEqual({ tomados: 18, posibles: 30, racha: 1, parte: 60 });
  expect(adherencia(hecho, 'zinc', hoy, { esDescanso: () => true })).toMatchObject({
    posibles: 0,
    parte: null,
  });
  const marcas = [{ desde: '2026-03-01' }, { hasta: '2026-03-10' }, { desde: '2026-03-29' }];
  const tomaba = ['2026-02-28', '2026-03-01', '2026-03-10', '2026-03-28', hoy].map(d => seTomaba(marcas, d));
  expect(tomaba).toEqual([false, true, false, false, true]);
});
