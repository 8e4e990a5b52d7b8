import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { hayIcono, ico, nombresIcono } from './iconos';

it('draws an icon to order, and nothing for a name the set lacks', () => {
  expect(ico('tijera')).toBe('');
  expect(ico('luna', { tam: 19, lleno: true, clase: 'grande' })).toContain(
    '<svg class="ico grande" viewBox="0 0 24 24" width="19" height="19" fill="currentColor"',
  );
  const nombres = nombresIcono();
  expect([nombres.length, nombres[0], nombres.at(-1)]).toEqual([82, 'hoy', 'repetir']);
});

it('has every icon that the data files name', () => {
  const carpeta = 'public/data/';
  const faltan = readdirSync(carpeta).flatMap(fichero =>
    [...readFileSync(carpeta + fichero, 'utf8').matchAll(/"icono": ?"([^"]+)"/g)]
      .filter(([, nombre = '']) => !hayIcono(nombre))
      .map(([texto]) => `${fichero}: ${texto}`),
  );
  expect(faltan).toEqual([]);
});
