import { afterEach, expect, test, vi } from 'vitest';
import { conTiempo } from '../nucleo/conTiempo';
import { enApp, hayPluginNativo, movil } from '.';
import { ponMovilFalso, quitaMovilFalso } from './movilFalso';

afterEach(quitaMovilFalso);

test('a browser has no phone; the pretend one takes the place of the real', () => {
  expect([enApp(), movil.escaner, hayPluginNativo('BarcodeScanner')]).toEqual([false, undefined, false]);
  const falso = ponMovilFalso();
  expect([enApp(), hayPluginNativo('BarcodeScanner')]).toEqual([true, true]);
  falso.quita('escaner');
  expect([movil.escaner, hayPluginNativo('BarcodeScanner')]).toEqual([undefined, false]);
});

test('it keeps files and notices, and raises events', async () => {
  const falso = ponMovilFalso();
  const nota = { path: 'notas/a.txt', directory: 'DATA' } as const;
  await expect(movil.archivos!.writeFile({ ...nota, data: 'hola' })).rejects.toThrow();
  await movil.archivos!.writeFile({ ...nota, data: 'hola', recursive: true });
  expect(await movil.archivos!.readFile(nota)).toEqual({ data: 'hola' });
  expect(await movil.archivos!.readdir({ ...nota, path: 'notas' })).toEqual({ files: [{ name: 'a.txt' }] });

  const aviso = { id: 20, title: 'Listo', body: 'a.txt', schedule: { at: new Date(Date.now() + 400) } };
  await movil.avisos!.schedule({ notifications: [aviso, { ...aviso, body: 'b.txt' }] });
  expect([...falso.pendientes.values()]).toMatchObject([{ id: 20, body: 'b.txt' }]);

  const atras = vi.fn();
  const oyente = movil.app!.addListener!('backButton', atras);
  falso.emite('app', 'backButton');
  await oyente.remove();
  falso.emite('app', 'backButton');
  expect(atras).toHaveBeenCalledTimes(1);
});

test('it answers, fails and keeps silent as told, and remembers every call', async () => {
  const falso = ponMovilFalso()
    .responde('escaner', 'scan', { barcodes: [{ rawValue: '8410000000001' }] })
    .falla('compartir', 'share', 'cancelled')
    .tarda('lectorTexto', 'processImage', Number.POSITIVE_INFINITY);
  expect((await movil.escaner!.scan()).barcodes[0]?.rawValue).toBe('8410000000001');
  await expect(movil.compartir!.share({ text: 'hola' })).rejects.toThrow('cancelled');
  expect(await conTiempo(movil.lectorTexto!.processImage!({ path: 'x', script: 'LATIN' }), 5, 'tarde')).toBe(
    'tarde',
  );
  expect(falso.llamado('compartir', 'share')).toEqual([{ text: 'hola' }]);
});
