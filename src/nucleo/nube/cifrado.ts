// Seals what leaves the device. A random master key locks every block and every file; the pass phrase and the rescue
// code only wrap that key, so a new phrase leaves all that was uploaded as it is.

import { descomprime, hayDescompresor } from '../ficheros/descompresion';

export type Bytes = Uint8Array<ArrayBuffer>;

export interface Envuelta {
  v: 1;
  kdf: 'pbkdf2-sha256';
  iter: number;
  sal: string;
  iv: string;
  ct: string;
}
export interface Llaves {
  v: 1;
  frase: Envuelta;
  rescate: Envuelta;
  creadas: string;
}
type Secreto = 'frase' | 'rescate';

/** A failure that callers tell from the others by its code. */
export class FalloSincro extends Error {
  constructor(
    mensaje: string,
    readonly codigo:
      | 'secreto-equivocado'
      | 'no-descifra'
      | 'sin-clave'
      | 'ya-activa'
      | 'sin-sincro'
      | '' = '',
  ) {
    super(mensaje);
  }
}

export const ITERACIONES = 600_000;
/** No vowels, no 0 and no 1: nobody mistakes one for another, and no word comes out. */
export const LETRAS = 'BCDFGHJKLMNPQRSTVWXYZ23456789';
const LARGO_RESCATE = 24;
const DE_LLAVES = 'olva:llave:1';
const DE_BLOQUES = 'olva:1';

const JSON_PLANO = 1;
const JSON_GZ = 2;
const BYTES = 3;
const LARGO_IV = 12;
const CABECERA = 1 + LARGO_IV;
const MINIMO = CABECERA + 16;

const utf8 = (texto: string): Bytes => new TextEncoder().encode(texto) as Bytes;
const alAzar = (n: number): Bytes => crypto.getRandomValues(new Uint8Array(n));

export function aB64(bytes: Uint8Array): string {
  let texto = '';
  // Spread over a call, a photograph would overflow the stack.
  for (let i = 0; i < bytes.length; i += 8192) texto += String.fromCharCode(...bytes.subarray(i, i + 8192));
  return btoa(texto);
}
export const deB64 = (texto?: string | null): Bytes =>
  Uint8Array.from(atob(texto ?? ''), letra => letra.charCodeAt(0));

/** That many letters of the alphabet, each as likely as any other. */
export function letrasAlAzar(largo: number): string {
  const tope = 256 - (256 % LETRAS.length);
  let letras = '';
  while (letras.length < largo)
    for (const byte of alAzar(2 * largo))
      if (byte < tope && letras.length < largo) letras += LETRAS[byte % LETRAS.length];
  return letras;
}

export const claveNueva = (): Bytes => alAzar(32);
export const codigoRescate = (): string => letrasAlAzar(LARGO_RESCATE).match(/.{4}/g)!.join('-');

export const normalizarRescate = (texto: string): string => texto.toUpperCase().replace(/[^A-Z0-9]/g, '');
export function pareceRescate(texto: string): boolean {
  const letras = normalizarRescate(texto);
  return letras.length === LARGO_RESCATE && [...letras].every(letra => LETRAS.includes(letra));
}

/** Keyboards write ñ as one sign or as two; a code is the same with and without its dashes. */
const normaliza = (secreto: string, tipo: Secreto): string =>
  tipo === 'rescate' ? normalizarRescate(secreto) : secreto.normalize('NFC');

export async function derivar(secreto: string, salt: Bytes, iterations: number): Promise<CryptoKey> {
  const crudo = await crypto.subtle.importKey('raw', utf8(secreto), 'PBKDF2', false, ['deriveKey']);
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt, iterations },
    crudo,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  );
}

const gcm = (iv: Bytes, aad: string) => ({ name: 'AES-GCM', iv, additionalData: utf8(aad) });

export async function envolver(maestra: Bytes, secreto: string, tipo: Secreto): Promise<Envuelta> {
  const suyo = normaliza(secreto, tipo);
  if (!suyo) throw new FalloSincro('Hace falta una frase');
  const [sal, iv] = [alAzar(16), alAzar(LARGO_IV)];
  const clave = await derivar(suyo, sal, ITERACIONES);
  const ct = await crypto.subtle.encrypt(gcm(iv, DE_LLAVES), clave, maestra);
  return {
    v: 1,
    kdf: 'pbkdf2-sha256',
    iter: ITERACIONES,
    sal: aB64(sal),
    iv: aB64(iv),
    ct: aB64(new Uint8Array(ct)),
  };
}

export async function desenvolver(
  envuelta: Partial<Envuelta> | undefined,
  secreto: string,
  tipo: Secreto,
): Promise<Bytes> {
  const { sal, iv, ct, iter } = envuelta ?? {};
  if (!sal || !ct) throw new FalloSincro('No hay llave guardada');
  const clave = await derivar(normaliza(secreto, tipo), deB64(sal), iter || ITERACIONES);
  try {
    return new Uint8Array(await crypto.subtle.decrypt(gcm(deB64(iv), DE_LLAVES), clave, deB64(ct)));
  } catch {
    throw new FalloSincro(
      tipo === 'rescate' ? 'Ese código de rescate no es' : 'Esa frase no es',
      'secreto-equivocado',
    );
  }
}

export const llavesNuevas = async (maestra: Bytes, frase: string, codigo: string): Promise<Llaves> => ({
  v: 1,
  frase: await envolver(maestra, frase, 'frase'),
  rescate: await envolver(maestra, codigo, 'rescate'),
  creadas: new Date().toISOString(),
});

/** The master key, whichever of phrase and code was typed. What looks like a code may still be a phrase. */
export async function abrirLlaves(llaves: Partial<Llaves>, escrito: string): Promise<Bytes> {
  if (llaves.rescate && pareceRescate(escrito)) {
    try {
      return await desenvolver(llaves.rescate, escrito, 'rescate');
    } catch {
      // The phrase has the last word.
    }
  }
  return desenvolver(llaves.frase, escrito, 'frase');
}

/** Binds a blob to its account and to its place: elsewhere it does not open. */
export const aadDe = (uid: string, nombre: string): string => `${DE_BLOQUES}:${uid}:${nombre}`;

const claveDe = (maestra: Bytes, uso: 'encrypt' | 'decrypt') =>
  crypto.subtle.importKey('raw', maestra, 'AES-GCM', false, [uso]);

async function sellar(maestra: Bytes, tipo: number, datos: Bytes, aad: string): Promise<Bytes> {
  const iv = alAzar(LARGO_IV);
  const cifrado = await crypto.subtle.encrypt(gcm(iv, aad), await claveDe(maestra, 'encrypt'), datos);
  const sellado = new Uint8Array(CABECERA + cifrado.byteLength);
  sellado[0] = tipo;
  sellado.set(iv, 1);
  sellado.set(new Uint8Array(cifrado), CABECERA);
  return sellado;
}

async function abrir(maestra: Bytes, sellado: Bytes, aad: string): Promise<Bytes> {
  if (sellado.length < MINIMO) throw new FalloSincro('Blob corto', 'no-descifra');
  const clave = await claveDe(maestra, 'decrypt');
  try {
    const iv = sellado.slice(1, CABECERA);
    return new Uint8Array(await crypto.subtle.decrypt(gcm(iv, aad), clave, sellado.subarray(CABECERA)));
  } catch {
    throw new FalloSincro(
      'No se puede descifrar: la clave no es la de esta cuenta o el dato no es de aquí',
      'no-descifra',
    );
  }
}

const enJSON = (datos: Uint8Array): unknown => JSON.parse(new TextDecoder().decode(datos));
const comprime = async (datos: Bytes): Promise<Bytes> =>
  new Uint8Array(
    await new Response(new Blob([datos]).stream().pipeThrough(new CompressionStream('gzip'))).arrayBuffer(),
  );

export async function cifrarJSON(maestra: Bytes, valor: unknown, aad: string): Promise<Bytes> {
  const datos = utf8(JSON.stringify(valor));
  return typeof CompressionStream === 'function'
    ? sellar(maestra, JSON_GZ, await comprime(datos), aad)
    : sellar(maestra, JSON_PLANO, datos, aad);
}

export async function descifrarJSON(maestra: Bytes, sellado: Bytes, aad: string): Promise<unknown> {
  const datos = await abrir(maestra, sellado, aad);
  const [tipo] = sellado;
  if (tipo === JSON_GZ && !hayDescompresor()) throw new FalloSincro('Este navegador no sabe descomprimir');
  try {
    if (tipo === JSON_GZ) return enJSON(await descomprime(datos, 'gzip', () => {}));
    if (tipo === JSON_PLANO) return enJSON(datos);
  } catch {
    // The seal does not cover the type: it may be damaged by itself.
  }
  throw new FalloSincro('No es un bloque de datos', 'no-descifra');
}

export const cifrarBytes = (maestra: Bytes, datos: Bytes, aad: string): Promise<Bytes> =>
  sellar(maestra, BYTES, datos, aad);

export async function descifrarBytes(maestra: Bytes, sellado: Bytes, aad: string): Promise<Bytes> {
  const datos = await abrir(maestra, sellado, aad);
  if (sellado[0] !== BYTES) throw new FalloSincro('No es un fichero');
  return datos;
}

/** What a file is called at the bridge: the same on every device of the account, and it tells nothing of the path. */
export async function nombreDeFichero(maestra: Bytes, ruta: string): Promise<string> {
  const clave = await crypto.subtle.importKey('raw', maestra, { name: 'HMAC', hash: 'SHA-256' }, false, [
    'sign',
  ]);
  const firma = new Uint8Array(await crypto.subtle.sign('HMAC', clave, utf8(`fichero:${ruta}`)));
  return [...firma.subarray(0, 20)].map(byte => byte.toString(16).padStart(2, '0')).join('');
}
