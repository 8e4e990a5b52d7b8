import { expect, test } from 'vitest';
import catalogo from '../../../public/data/mascotas_tipos.json';
import type { Mascota } from '../tipos/modulos';
import * as M from './mascotas';

const HOY = '2026-03-02';
const TIPOS = catalogo.tipos as M.TipoMascota[];
const perro = (mas: Partial<Mascota> = {}): Mascota => ({
  id: 'm',
  nombre: 'Lola',
  tipo: 'perro',
  raza: '',
  nacimiento: '',
  vet: '',
  chip: '',
  notas: '',
  tareas: [],
  sanidad: [],
  peso: [],
  ...mas,
});

test('ticked tasks become tasks of the house, one each time of the day', () => {
  const suyas = M.tareasDe(perro({ tareas: ['agua', 'paseo'] }), TIPOS);
  expect(suyas.map(({ id, nombre }) => [id, nombre])).toEqual([
    ['masc:m:paseo:1', 'Sacarlo a pasear · Lola (1ª)'],
    ['masc:m:paseo:2', 'Sacarlo a pasear · Lola (2ª)'],
    ['masc:m:paseo:3', 'Sacarlo a pasear · Lola (3ª)'],
    ['masc:m:agua', 'Cambiarle el agua · Lola'],
  ]);
  expect(suyas[0]).toMatchObject({ zona: 'mascotas', mascota: 'm', obligatoria: true, frecuencia: 1 });
  expect(M.deQuienEs('masc:m:paseo:2')).toEqual({ mascota: 'm', tarea: 'paseo', n: 2 });
  expect(M.deQuienEs('lavadora')).toBeNull();
});

test('a dog with everything ticked asks for an hour and a half a day', () => {
  const tareas = M.tipoDeMascota('perro', TIPOS).tareas.map(({ id }) => id);
  expect(M.minutosAlDia(perro({ tareas }), TIPOS)).toBe(92);
});

test.each([
  ['2025-12-12', { estado: 'pronto', dias: 10 }],
  ['2025-11-27', { estado: 'urgente', dias: -5 }],
  ['2026-03-01', { estado: 'ok' }],
])('dewormed on %s', (fecha, esperado) => {
  const item = M.tipoDeMascota('perro', TIPOS).sanidad.find(({ id }) => id === 'desparasita')!;
  const sanidad = [
    { que: 'desparasita', fecha },
    { que: 'desparasita', fecha: '2020-01-01' },
  ];
  expect(M.estadoSanidad(item, perro({ sanidad }), HOY)).toMatchObject(esperado);
});

test('what was never noted is not pending', () => {
  expect(M.sanidadPendiente([perro()], TIPOS, HOY)).toEqual([]);
  expect(M.sanidadPendiente([perro()], TIPOS, HOY, { soloAvisables: false })).toHaveLength(5);
});

test.each([
  ['2020-03-02', '6 años'],
  ['2020-03-03', '5 años y 11 meses'],
  ['2026-02-10', '3 semanas'],
  ['2026-02-25', '1 semana'],
  ['2026-01-01', '2 meses'],
  ['2027-01-01', null],
  ['', null],
])('born on %s: %s', (nacimiento, edad) => expect(M.edadEnPalabras({ nacimiento }, HOY)).toBe(edad));

test('a second weighing tells the difference', () => {
  const peso = [
    { iso: '2026-02-01', kg: 12.4 },
    { iso: '2026-01-01', kg: 12 },
    { iso: '2026-03-01', kg: 0 },
  ];
  expect(M.pesoDe(perro({ peso }))).toEqual({ kg: 12.4, iso: '2026-02-01', dif: 0.4 });
  expect(M.pesoDe(perro({ peso: peso.slice(1) }))?.dif).toBeNull();
});
