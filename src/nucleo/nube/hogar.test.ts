import { expect, it, test } from 'vitest';
import type { Vehiculo } from '../tipos/modulos';
import * as H from './hogar';

const soloTareas = { dominios: {} };

it('shares the tasks and nothing else until somebody decides', () => {
  expect(H.clavesDeHogar(soloTareas)).toEqual(['tareas', 'asignaciones', 'hechasPor', 'reparto']);
  expect(H.comparte({ dominios: { tareas: false, bote: true } }, 'tareas')).toBe(false);
  expect(H.comparte({ dominios: { tareas: false, bote: true } }, 'bote')).toBe(true);
});

it('sends only the vehicles marked as of the home', () => {
  const hogar = { dominios: { tareas: false, vehiculos: true } };
  const vehiculos = [{ id: 'mio' }, { id: 'casa', compartido: true }] as Vehiculo[];
  expect(H.paraSubir({ vehiculos }, hogar)).toEqual({ vehiculos: [vehiculos[1]] });
  expect(H.paraSubir({}, hogar)).toEqual({ vehiculos: [] });
});

it('sends nothing at all when a domain would carry what belongs to a person', () => {
  const colado = { ...H.DOMINIOS[0]!, claves: ['tareas', 'fin'] as never };
  const error = 'el dominio «tareas» quiere subir «fin», que no sale del móvil';
  expect(() => H.clavesDeHogar(soloTareas, [colado])).toThrow(error);
  expect(() => H.paraSubir({ tareas: {} }, soloTareas, [colado])).toThrow(error);
  expect(H.DOMINIOS.flatMap(({ claves }) => claves).filter(k => H.PROHIBIDAS.includes(k))).toEqual([]);
});

it('begins a home with the domains of the chosen way, each decided', () => {
  const casa = H.dominiosDeArranque('casa')!;
  expect(Object.keys(casa)).toEqual(H.DOMINIOS.map(({ id }) => id));
  expect(Object.keys(casa).filter(id => casa[id])).toEqual(['tareas', 'compra']);
  expect(H.dominiosDeArranque('todo')!.ramitas).toBe(false);
  expect(H.dominiosDeArranque('nada')).toBeNull();
});

const [ana, luis, eva] = [
  { uid: 'A', nombre: 'Ana' },
  { uid: 'B', nombre: 'Luis' },
  { uid: 'C', nombre: '' },
];
test.each([
  [[ana, luis], '', 'de los dos'],
  [[ana, luis], 'A', 'tú'],
  [[ana, luis], 'B', 'la otra persona'],
  [[ana, luis, eva], '', 'de la casa'],
  [[ana, luis, eva], 'B', 'Luis'],
  [[ana, luis, eva], 'C', 'alguien de la casa'],
  [[ana, luis, eva], 'X', 'alguien de la casa'],
])('%j: «%s» is %s', (miembros, uid, nombre) => expect(H.nombreDe(miembros, uid, 'A')).toBe(nombre));

test.each<[string, string[], string[]]>([
  ['two people', ['A', 'B'], ['', 'A', 'B', '']],
  ['one alone', ['A'], ['', 'A', 'otro', '']],
  ['a flat, by who did least', ['D', 'A', 'B', 'C'], ['', 'A', 'C', 'B', 'D', '']],
  ['the owner that old versions wrote', ['A', 'B'], ['otro', '']],
  ['who has left', ['A', 'B', 'C'], ['X', '']],
])('passes a task on: %s', (_, uids, vuelta) => {
  for (const [i, siguiente] of vuelta.slice(1).entries())
    expect(H.siguienteDuenio(vuelta[i], 'A', uids, { orden: ['C', 'A', 'B'] })).toBe(siguiente);
});
