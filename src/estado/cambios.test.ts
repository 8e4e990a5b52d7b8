import { expect, it } from 'vitest';
import { cambiosDe, conCambios } from './cambios';

const linea = (i: number) => `{"id":"m${i}","que":"Pan 🍞 de ${i * 7919} €"}`;
const LARGO = Array.from({ length: 20_000 }, (_, i) => linea(i)).join();

it.each<[string, string, string, number]>([
  [
    'three changes far apart',
    LARGO,
    `${linea(-1)},${LARGO.replace(linea(10_000), 'x').replace(linea(15_000), '')}!`,
    500,
  ],
  ['half an emoji', 'a🍞b', 'a🍎b', 60],
  ['a line of many alike', 'x'.repeat(5000), `${'x'.repeat(2000)}y${'x'.repeat(4000)}`, 6100],
  ['nothing in common', LARGO, '{}', 60],
  ['from nothing', '', LARGO, LARGO.length * 1.2],
])('a text is put together again from the last one and %s', (_, viejo, nuevo, tope) => {
  const escritos = JSON.stringify(cambiosDe(viejo, nuevo));
  expect(conCambios(viejo, JSON.parse(escritos)) === nuevo).toBe(true);
  expect(escritos.length).toBeLessThan(tope);
});
