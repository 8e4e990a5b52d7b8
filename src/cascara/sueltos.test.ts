import { afterEach, beforeEach, expect, test } from 'vitest';
import { S_VACIO } from '../estado';
import { ponAlmacenFalso } from '../plataforma/almacenFalso';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from '../plataforma/movilFalso';
import { ponerS, S } from './mundo';
import { barrerSueltos, soltarFichero, tirarFichero } from './sueltos';

let almacen: ReturnType<typeof ponAlmacenFalso>;
let movil: MovilFalso;
beforeEach(() => {
  almacen = ponAlmacenFalso();
  movil = ponMovilFalso();
  ponerS(S_VACIO());
});
afterEach(quitaMovilFalso);
const lista = () => JSON.parse(almacen.getItem('olva-sueltos') ?? '[]') as string[];

test('a later start deletes what no record names any more, and only inside our folders', async () => {
  const documento = (nombre: string) =>
    ({ id: nombre, tipo: 'papel', nombre, ruta: `papeles-docs/${nombre}.pdf` }) as const;
  for (const ruta of ['papeles-docs/queda.pdf', 'papeles-docs/fuera.pdf', 'papeles-docs/vuelve.pdf']) {
    movil.ficheros.set(`DATA/${ruta}`, 'x');
    soltarFichero(ruta);
  }
  for (const ajena of ['papeles-docs/../copias/hoy.json', 'copias/hoy.json', '/etc/passwd'])
    soltarFichero(ajena);
  S.papeles.documentos = [documento('queda')];
  const barrido = barrerSueltos(lista());
  // A copy that is restored while the first one goes.
  ponerS({ ...S, papeles: { ...S.papeles, documentos: [documento('queda'), documento('vuelve')] } });
  await barrido;
  expect([...movil.ficheros.keys()]).toEqual(['DATA/papeles-docs/queda.pdf', 'DATA/papeles-docs/vuelve.pdf']);
  expect(lista()).toEqual([]);
});

test('while a document that could not be read waits, no file goes; later they do, and at once what no undo can ask for', async () => {
  for (const ruta of ['papeles-docs/a.pdf', 'recetas/b.jpg']) movil.ficheros.set(`DATA/${ruta}`, 'x');
  soltarFichero('papeles-docs/a.pdf');
  almacen.setItem('olva-v1-ilegible', '{"papeles":{"documentos":[{"ru');
  tirarFichero('recetas/b.jpg');
  await barrerSueltos(lista());
  expect(movil.ficheros.size).toBe(2);
  almacen.removeItem('olva-v1-ilegible');
  await barrerSueltos(lista());
  expect(movil.ficheros.size).toBe(0);

  movil.ficheros.set('DATA/recetas/c.jpg', 'x');
  tirarFichero('recetas/c.jpg');
  await expect.poll(() => movil.ficheros.size).toBe(0);
});
