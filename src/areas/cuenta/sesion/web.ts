// In the browser the page goes to Google and comes back with an identity, which is changed for a session of its own.

import type { Usuario } from '../../../cascara';
import { mensajeDe } from '../../../nucleo/registro';
import { leido, pide } from '../red';
import { config, SinSesion } from './config';

const CLAVE_SESION = 'olva-sesion-web';
const CLAVE_NONCE = 'olva-login-nonce';
const IDENTIDAD = 'https://identitytoolkit.googleapis.com/v1/accounts';
const CADUCADA = 'La sesión del navegador ha caducado: vuelve a entrar';

export const FALTAN =
  'Entrar desde el navegador aún no está configurado: faltan la clave web y el cliente web en data/nube.json (docs/sincronizacion.md).';
export const preparada = (): boolean => !!config.apiKey && !!config.clientIdWeb;

interface Sesion extends Usuario {
  refresh: string;
}
const sesion = (): Partial<Sesion> => {
  try {
    return leido(localStorage.getItem(CLAVE_SESION) ?? '');
  } catch {
    return {};
  }
};
/** A browser that forbids storage is signed in for as long as the token lives. */
const intenta = (hace: () => void) => {
  try {
    hace();
  } catch {
    // Without storage there is nothing to keep it in.
  }
};
const guardarSesion = (nueva: Partial<Sesion>) =>
  intenta(() => localStorage.setItem(CLAVE_SESION, JSON.stringify(nueva)));

let vivo: { token: string; hasta: number; uid?: string } | null = null;
/** A minute before its end it counts as old. */
function usarToken(token: string, segundos: unknown, uid?: string): string {
  const vida = Number(segundos) || 3600;
  vivo = { token, hasta: Date.now() + vida * 1000 - 60_000, uid };
  return token;
}

const conClave = (url: string) => `${url}?key=${encodeURIComponent(config.apiKey ?? '')}`;
const enJson = (cuerpo: object): RequestInit => ({
  method: 'POST',
  headers: { 'content-type': 'application/json' },
  body: JSON.stringify(cuerpo),
});
const texto = (x: unknown): string => (typeof x === 'string' ? x : '');

const vuelta = () => location.origin + location.pathname;

/** Leaves for Google: the next start of this tab ends it. */
export async function entrar(): Promise<never> {
  if (!preparada()) throw new Error(FALTAN);
  const nonce = [...crypto.getRandomValues(new Uint8Array(16))]
    .map(byte => byte.toString(16).padStart(2, '0'))
    .join('');
  intenta(() => sessionStorage.setItem(CLAVE_NONCE, nonce));
  const pregunta = new URLSearchParams({
    client_id: config.clientIdWeb ?? '',
    redirect_uri: vuelta(),
    response_type: 'id_token',
    scope: 'openid email profile',
    nonce,
    prompt: 'select_account',
  });
  location.assign(`https://accounts.google.com/o/oauth2/v2/auth?${pregunta}`);
  return new Promise(() => {});
}

function nonceDe(identidad: string): unknown {
  const carga = (identidad.split('.')[1] ?? '').replace(/-/g, '+').replace(/_/g, '/');
  try {
    return JSON.parse(atob(carga)).nonce;
  } catch (error) {
    throw new Error(mensajeDe(error, 'Login raro'));
  }
}

/** The nonce that this tab left with; it serves once. */
function gastarNonce(): string | null {
  let nonce: string | null = null;
  intenta(() => {
    nonce = sessionStorage.getItem(CLAVE_NONCE);
    sessionStorage.removeItem(CLAVE_NONCE);
  });
  return nonce;
}

/** Ends a sign-in when the page was reached back from Google; null at any other start. */
export async function completarLoginWeb(): Promise<Usuario | null> {
  if (!preparada()) return null;
  const dicho = new URLSearchParams(location.hash.slice(1));
  const identidad = dicho.get('id_token');
  if (!identidad && !dicho.has('error')) return null;
  // Whatever comes of it, the token leaves the address first.
  intenta(() => history.replaceState(history.state, '', vuelta() + location.search));
  if (!identidad) throw new Error('El login se ha cancelado');
  const nonce = gastarNonce();
  if (nonceDe(identidad) !== nonce || !nonce) throw new Error('El login no es de esta página');

  const { ok, texto: cuerpo } = await pide(
    conClave(`${IDENTIDAD}:signInWithIdp`),
    enJson({
      postBody: `id_token=${identidad}&providerId=google.com`,
      requestUri: vuelta(),
      returnSecureToken: true,
      returnIdpCredential: true,
    }),
  );
  const dado = leido(cuerpo);
  const uid = texto(dado.localId);
  if (!ok || !uid)
    throw new Error(
      texto((dado.error as { message?: unknown } | undefined)?.message) || 'Firebase no ha aceptado el login',
    );
  usarToken(texto(dado.idToken), dado.expiresIn, uid);
  const usuario: Usuario = {
    uid,
    email: texto(dado.email),
    nombre: texto(dado.displayName) || texto(dado.fullName),
    foto: texto(dado.photoUrl),
  };
  guardarSesion({ refresh: texto(dado.refreshToken), ...usuario });
  return usuario;
}

export async function token(): Promise<string> {
  const guardada = sesion();
  // Another tab may have signed in as somebody else.
  if (vivo && Date.now() < vivo.hasta && vivo.uid === (guardada.uid ?? vivo.uid)) return vivo.token;
  if (!guardada.refresh || !config.apiKey) throw new SinSesion('Sin sesión');
  const {
    ok,
    estado,
    texto: cuerpo,
  } = await pide(conClave('https://securetoken.googleapis.com/v1/token'), {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
    body: new URLSearchParams({ grant_type: 'refresh_token', refresh_token: guardada.refresh }),
  });
  const { id_token, expires_in, refresh_token } = leido(cuerpo);
  // A service that is down says nothing about the session.
  if (!ok && (estado >= 500 || estado === 429)) throw new Error(CADUCADA);
  if (!ok || !texto(id_token)) throw new SinSesion(CADUCADA);
  const refresh = texto(refresh_token);
  if (refresh && refresh !== guardada.refresh) guardarSesion({ ...guardada, refresh });
  return usarToken(texto(id_token), expires_in, guardada.uid);
}

export async function salir() {
  vivo = null;
  intenta(() => localStorage.removeItem(CLAVE_SESION));
}

export async function borrarUsuario() {
  const { ok } = await pide(conClave(`${IDENTIDAD}:delete`), enJson({ idToken: await token() }));
  if (!ok) throw new Error('Firebase pide entrar otra vez para borrar la cuenta');
}
