import { bench } from 'vitest';
import { sumaDias } from './fechas';
import { generarSemana } from './planificador';
import { azarDe, muestra } from './planificador/muestra';
import type { Plan } from './tipos/comida';

const { recetas, receta, producto } = muestra(151);

bench('two weeks of meals out of 151 recipes', () => {
  const planPrevio: Plan = {};
  for (const lunes of ['2026-03-02', sumaDias('2026-03-02', 7)]) {
    const semana = generarSemana(lunes, {
      lista: recetas,
      receta,
      producto,
      planPrevio,
      hoy: '2026-03-02',
      azar: azarDe(7),
      tipoDe: () => ({ minutos_cocina: 40 }),
      objetivos: { kcal: 2400, proteina: 130, carb: 300 },
      tengo: p => (p.length % 2 ? 100 : 0),
      urgeGastar: { p3: 1, p20: 4 },
      vetados: new Set(['gluten']),
      alergenosDe: p => producto(p).alergenos,
      comensales: 2,
      ademas: { activo: true, siempre: { comida: ['postre'] } },
      coste: r => r.minutos / 10,
      costeRef: 3,
      aprieta: 0.5,
    });
    Object.assign(planPrevio, semana);
  }
});
