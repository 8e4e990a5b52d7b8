import { expect, it } from 'vitest';
import datos from '../../../public/data/tareas.json';
import * as estancias from './estancias';
import { estadoTarea } from './tareas';

it('gathers the chores of each room and counts those up to date', () => {
  const entrada = (zona: string, ultima: string | null, estancia?: string, encadenada = false) => ({
    t: { zona, estancia },
    e: estadoTarea({ encadenada }, { ultima, frec: 7, hoy: '2026-03-08' }),
  });
  const grupos = estancias.porEstancia(
    [
      entrada('bano', '2026-03-01'),
      entrada('bano', '2026-02-28'),
      entrada('diario', null, 'bano'),
      entrada('ropa', '2026-03-01', 'bano', true),
      entrada('fondo', '2026-03-01', 'sotano'),
      entrada('mascotas', '2026-03-01'),
    ],
    datos.estancias,
    { fuera: ['animales'] },
  );
  expect(grupos.map(g => [g.estancia.id, g.tareas.length, g.alDia, g.cuentan])).toEqual([
    ['bano', 4, 1, 3],
    ['casa', 1, 1, 1],
  ]);
});

it('knows how many chores of the catalogue each room has', () => {
  const cuantas = datos.estancias.map(
    ({ id }) => estancias.tareasDeEstancia(datos.tareas, id, datos.estancias).length,
  );
  expect(cuantas).toEqual([10, 5, 5, 6, 2, 12, 4, 0]);
});
