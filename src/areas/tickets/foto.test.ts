import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { TextoReconocido } from '../../plataforma';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { leerFoto, porQueNo, textoDe } from './foto';

const trozos = (...lineas: [text: string, y: number, x?: number][]): TextoReconocido => ({
  blocks: [{ lines: lineas.map(([text, y, x = 0]) => ({ text, cornerPoints: [{ x, y }] })) }],
});

it.each<[string, TextoReconocido, string]>([
  [
    'joins a name and its amount, whichever of the two stands higher',
    trozos(['1,78', 92, 700], ['LECHE', 100, 40], ['PAN', 150, 40], ['0,90', 160, 700], ['SAL', 200]),
    'LECHE   1,78\nPAN   0,90\nSAL',
  ],
  ['keeps close lines apart', trozos(['A', 100], ['B', 105], ['C', 110], ['D', 115]), 'A\nB\nC\nD'],
  [
    'measures from the first piece of a line',
    trozos(['A', 100], ['B', 115], ['C', 130], ['D', 180], ['E', 230]),
    'A   B\nC\nD\nE',
  ],
  [
    'takes blocks without lines',
    { blocks: [{ text: 'B', boundingBox: { left: 0, top: 90 } }, { text: 'A' }] },
    'A\nB',
  ],
  ['takes the whole text when there is nothing else', { text: 'TODO', blocks: [] }, 'TODO'],
])('%s', (_, leido, texto) => {
  expect(textoDe(leido)).toBe(texto);
});

let movil: MovilFalso;
beforeEach(() => {
  movil = ponMovilFalso();
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  quitaMovilFalso();
  vi.restoreAllMocks();
});

it.each<[string, (m: MovilFalso) => unknown, string | null]>([
  ['a closed camera', m => m.falla('camara', 'getPhoto', 'User CANCELLED photos app'), null],
  ['no photograph', m => m.responde('camara', 'getPhoto', {}), null],
  [
    'a reader that fails',
    m => m.falla('lectorTexto', 'processImage', 'x'.repeat(80)),
    `No he podido leer la foto: ${'x'.repeat(60)}`,
  ],
  ['no camera', m => m.quita('camara'), 'Falta el permiso de la cámara.'],
  [
    'an old reader',
    m => m.quitaMetodo('lectorTexto', 'processImage'),
    'El lector de texto de este APK no es el que espera la app.',
  ],
])('%s ends in words, or in silence when the user gave up', async (_, prepara, error) => {
  prepara(movil);
  expect(await leerFoto()).toEqual({ error });
});

it('asks for a whole, upright photograph and reads its file', async () => {
  movil.responde('lectorTexto', 'processImage', trozos(['PAN', 10]));
  expect(await leerFoto()).toEqual({ texto: 'PAN' });
  expect(movil.llamado('camara', 'getPhoto')).toMatchObject([
    { quality: 92, allowEditing: false, resultType: 'uri', source: 'PROMPT', correctOrientation: true },
  ]);
  expect(movil.llamado('lectorTexto', 'processImage')).toEqual([
    { path: 'file:///CACHE/foto.jpg', script: 'LATIN' },
  ]);
  quitaMovilFalso();
  expect(porQueNo()).toContain('solo funciona dentro de la app instalada');
});
