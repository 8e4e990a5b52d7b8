import { expect, it } from 'vitest';
import {
  aadDe,
  abrirLlaves,
  cifrarBytes,
  cifrarJSON,
  claveNueva,
  codigoRescate,
  derivar,
  descifrarBytes,
  descifrarJSON,
  desenvolver,
  type Envuelta,
  envolver,
  llavesNuevas,
  nombreDeFichero,
} from './cifrado';

const maestra = claveNueva();
const casa = aadDe('u1', 'casa');

it('opens with the phrase on any keyboard, and with the code however it is typed', async () => {
  const codigo = codigoRescate();
  const llaves = await llavesNuevas(maestra, 'Mañana llueve', codigo);
  for (const escrito of ['Man\u0303ana llueve', codigo.toLowerCase().replaceAll('-', ' ')])
    expect(await abrirLlaves(llaves, escrito)).toEqual(maestra);
  for (const escrito of ['mañana llueve', codigoRescate()])
    await expect(abrirLlaves(llaves, escrito)).rejects.toMatchObject({
      message: 'Esa frase no es',
      codigo: 'secreto-equivocado',
    });
});

it('opens a phrase that looks like a rescue code, and an older wrap with its own count', async () => {
  const comoCodigo = codigoRescate();
  const llaves = await llavesNuevas(maestra, comoCodigo, codigoRescate());
  expect(await abrirLlaves(llaves, comoCodigo)).toEqual(maestra);

  const sal = new Uint8Array(16);
  const iv = new Uint8Array(12);
  const aad = new TextEncoder().encode('olva:llave:1');
  const ct = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv, additionalData: aad },
    await derivar('vieja', sal, 1000),
    maestra,
  );
  const b64 = (datos: ArrayBuffer | Uint8Array) => Buffer.from(datos as Uint8Array).toString('base64');
  const vieja = { iter: 1000, sal: b64(sal), iv: b64(iv), ct: b64(ct) } as Envuelta;
  expect(await desenvolver(vieja, 'vieja', 'frase')).toEqual(maestra);
  await expect(desenvolver({ ...vieja, sal: '' }, 'vieja', 'frase')).rejects.toThrow('No hay llave guardada');
  await expect(envolver(maestra, '', 'frase')).rejects.toThrow('Hace falta una frase');
});

it('opens a sealed value only with its key, in its account and in its place', async () => {
  const valor = { eventos: ['Médico'], nada: null };
  const [uno, otro] = [await cifrarJSON(maestra, valor, casa), await cifrarJSON(maestra, valor, casa)];
  expect(uno).not.toEqual(otro);
  expect(await descifrarJSON(maestra, uno, casa)).toEqual(valor);
  for (const [clave, aad] of [
    [maestra, aadDe('u1', 'comida')],
    [maestra, aadDe('u2', 'casa')],
    [claveNueva(), casa],
  ] as const)
    await expect(descifrarJSON(clave, uno, aad)).rejects.toMatchObject({ codigo: 'no-descifra' });
  await expect(descifrarJSON(maestra, uno.slice(0, 28), casa)).rejects.toThrow('Blob corto');
  // Packed, and called plain.
  await expect(descifrarJSON(maestra, uno.with(0, 1), casa)).rejects.toMatchObject({ codigo: 'no-descifra' });

  const foto = await cifrarBytes(maestra, crypto.getRandomValues(new Uint8Array(50_000)), casa);
  expect(await descifrarBytes(maestra, foto, casa)).toHaveLength(50_000);
  await expect(descifrarJSON(maestra, foto, casa)).rejects.toThrow('No es un bloque de datos');
  await expect(descifrarBytes(maestra, uno, casa)).rejects.toThrow('No es un fichero');
});

it('names a file alike on every device of the account, and otherwise in another', async () => {
  const nombre = await nombreDeFichero(maestra, 'diario/a.jpg');
  expect(nombre).toMatch(/^[0-9a-f]{40}$/);
  expect(await nombreDeFichero(maestra, 'diario/a.jpg')).toBe(nombre);
  expect(await nombreDeFichero(claveNueva(), 'diario/a.jpg')).not.toBe(nombre);
});

it('draws every letter of the rescue code alike', () => {
  const codigos = Array.from({ length: 2000 }, codigoRescate);
  const veces = new Map<string, number>();
  for (const codigo of codigos) {
    expect(codigo).toMatch(/^([B-DF-HJ-NP-TV-Z2-9]{4}-){5}[B-DF-HJ-NP-TV-Z2-9]{4}$/);
    for (const letra of codigo.replaceAll('-', '')) veces.set(letra, (veces.get(letra) ?? 0) + 1);
  }
  // 48,000 letters over 29: 1,655 each, give or take 40.
  expect(Math.min(...veces.values())).toBeGreaterThan(1400);
  expect(Math.max(...veces.values())).toBeLessThan(1900);
});
