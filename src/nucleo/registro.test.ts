import { beforeEach, expect, it, vi } from 'vitest';
import { anotar, anotarUnaVez, limpiarRegistro, registro, registroEnTexto, tapar } from './registro';

const almacen = new Map<string, string>();
let lleno = false;

beforeEach(() => {
  almacen.clear();
  lleno = false;
  vi.restoreAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('localStorage', {
    getItem: (clave: string) => almacen.get(clave) ?? null,
    setItem: (clave: string, valor: string) => {
      if (lleno) throw new Error('QuotaExceededError');
      almacen.set(clave, valor);
    },
    removeItem: (clave: string) => almacen.delete(clave),
  });
});

const JWT = `ey${'a'.repeat(12)}.${'b'.repeat(12)}.${'c'.repeat(12)}`;

it.each([
  [`fallo con ${JWT} dentro`, 'fallo con «tapado» dentro'],
  ['la clave sk-ant-abcdefgh12345678 no vale', 'la clave «tapado» no vale'],
  ['password=12345678', '«tapado»'],
  ['password=1234567', 'password=1234567'],
  ['?app_secret=12345678', '?app_«tapado»'],
  ['{"refresh_token": "abcdefgh.1"}', '{«tapado»}'],
  ['Authorization: Bearer abcdefgh12', '«tapado»'],
  ['secret: bearer abcdefgh12', 'secret: bearer abcdefgh12'],
  ['-----BEGIN RSA PRIVATE KEY-----\nabc\n-----END RSA PRIVATE KEY----- y más', '«tapado» y más'],
])('covers secrets in %j', (texto, limpio) => expect(tapar(texto)).toBe(limpio));

it('prints and stores no token', () => {
  anotar('nube', new Error(`respuesta ${JWT}`));
  expect(JSON.stringify([registro(), vi.mocked(console.error).mock.calls])).not.toContain(JWT);
});

it('keeps the last fifty, notes without an error too, and never raises', () => {
  for (let i = 1; i <= 51; i++) anotar(`n${i}`, null, i === 51 ? 'al día' : '');
  expect(registro()).toHaveLength(50);
  expect(registro()[0]).toEqual({ cuando: expect.any(String), donde: 'n2', que: '' });
  expect(registroEnTexto()).toMatch(/· n51\n\nal día$/);
  expect(console.error).not.toHaveBeenCalled();
  lleno = true;
  anotar('perdida', new Error('x'));
  almacen.set('olva-registro', '{roto');
  expect(registroEnTexto()).toBe('Sin incidencias registradas.');
});

it('tells once a day what goes on failing, and again once the log has been emptied', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-05T10:00Z') });
  const falla = () => {
    anotarUnaVez('nube', new Error('sin sitio'));
    return registro().map(({ cuando }) => cuando.slice(8, 10));
  };
  expect([falla(), falla()]).toEqual([['05'], ['05']]);
  vi.setSystemTime(Date.parse('2026-03-06T10:00Z'));
  expect([falla(), falla()]).toEqual([
    ['05', '06'],
    ['05', '06'],
  ]);
  limpiarRegistro();
  expect(falla()).toEqual(['06']);
  // A server's whole page, in one line.
  const pagina = new Error('<p>'.repeat(2000));
  anotarUnaVez('nube', pagina);
  anotarUnaVez('nube', pagina);
  expect(registro()).toHaveLength(2);
  vi.useRealTimers();
});
