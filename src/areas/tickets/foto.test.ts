import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type MovilFalso, ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { leerFoto, porQueNo } from './foto';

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
  movil.responde('lectorTexto', 'processImage', { text: 'PAN' });
  expect(await leerFoto()).toEqual({ texto: 'PAN' });
  expect(movil.llamado('camara', 'getPhoto')).toMatchObject([
    { quality: 92, allowEditing: false, resultType: 'uri', source: 'PROMPT', correctOrientation: true },
  ]);
  expect(movil.llamado('lectorTexto', 'processImage')).toEqual([
    { path: 'file:///CACHE/foto.jpg', script: 'LATIN' },
  ]);
  await vi.waitFor(() => expect(movil.ficheros.size).toBe(0));
  quitaMovilFalso();
  expect(porQueNo()).toContain('solo funciona dentro de la app instalada');
});
