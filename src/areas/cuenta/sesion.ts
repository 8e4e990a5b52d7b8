// Who one is to the cloud. Two ways in, by phone and by browser, and nothing above this file knows which one was taken.

import { invalidar, S, type Usuario } from '../../cascara';
import { MODO_DEMO } from '../../estado';
import { anotarUnaVez } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { SeHaIdo } from './red';
import { configurada, SinSesion } from './sesion/config';
import * as enMovil from './sesion/movil';
import * as enWeb from './sesion/web';

export { usarConfig } from './sesion/config';

const entrada = () => (movil.google ? enMovil : enWeb);

export function disponible(): { ok: true } | { ok: false; motivo: string } {
  if (!configurada()) return { ok: false, motivo: 'La cuenta todavía no está configurada en esta versión.' };
  return movil.google || enWeb.preparada() ? { ok: true } : { ok: false, motivo: enWeb.FALTAN };
}

/** In the browser the page leaves here: the next start goes on with `completarLoginWeb`. */
export const entrar = (): Promise<Usuario> => entrada().entrar();
export const completarLoginWeb = async (): Promise<Usuario | null> =>
  movil.google ? null : enWeb.completarLoginWeb();

let caida = false;
/** The account is still noted here, but its session has ended: only signing in again brings it back. */
export const sesionCaida = (): boolean => caida;

function ponCaida(ahora: boolean) {
  if (caida === ahora) return;
  caida = ahora;
  invalidar('todo', 'ajustes');
}

/** What proves to a server who one is; fails without a session. Ask for it anew for each request. */
export async function tokenActual(): Promise<string> {
  try {
    const token = await entrada().token();
    ponCaida(false);
    return token;
  } catch (error) {
    if (error instanceof SinSesion) ponCaida(true);
    throw error;
  }
}

export const salir = async (): Promise<void> => entrada().salir();
/** Deletes the identity itself. */
export const borrarUsuario = async (): Promise<void> => entrada().borrarUsuario();

/** The demo has no account. */
export const haySesion = (): boolean => !MODO_DEMO && !!S?.cuenta?.uid && configurada();

/** How the account stands, in one line for the diagnostics. */
export function estadoCuenta(): string {
  if (!configurada()) return 'no está configurada en esta versión';
  if (!haySesion()) return 'sin cuenta';
  return caida ? 'la sesión ha caducado' : 'con sesión';
}

/** Runs what needs the cloud, if there is a session. A failure stays in the log, and nothing comes back. */
export async function conNube<T>(que: string, hacer: () => Promise<T>): Promise<T | undefined> {
  if (!haySesion()) return undefined;
  try {
    return await hacer();
  } catch (error) {
    if (!(error instanceof SeHaIdo)) anotarUnaVez(`nube:${que}`, error);
    return undefined;
  }
}
