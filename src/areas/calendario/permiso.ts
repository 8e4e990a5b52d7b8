// The permission to read Google's calendar: given by the user, about an hour long, and renewed by the app's own
// bridge where there is one.

import { vecinos } from '../../cascara';
import { conPlazo } from '../../nucleo/conPlazo';
import { anotar } from '../../nucleo/registro';
import type { Cal, PermisoCal } from '../../nucleo/tipos/casa';
import { enApp, movil } from '../../plataforma';
import { red } from './red';

const SCOPE = 'https://www.googleapis.com/auth/calendar.readonly';
/** Google does not say how long a permission lives: about an hour. */
const VIDA = 55 * 60_000;

export const disponible = (): { ok: true } | { ok: false; motivo: string } =>
  movil.google
    ? { ok: true }
    : {
        ok: false,
        motivo: enApp()
          ? 'Esta versión de la app no trae la entrada con Google.'
          : 'El calendario solo funciona dentro de la app instalada.',
      };

interface Respuesta {
  ok?: boolean;
  access?: string;
  expira?: number;
}

/** Null without a bridge, without an account or without an answer that can be read. No answer at all is a failure. */
async function alPuente(ruta: string, cuerpo: object = {}): Promise<Respuesta | null> {
  const { tokenActual } = vecinos;
  if (!red.puente || !tokenActual || !vecinos.haySesion?.()) return null;
  return conPlazo(
    red.tiempo,
    async signal => {
      const respuesta = await fetch(`${red.puente}/google/${ruta}`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ ...cuerpo, token: await tokenActual() }),
        signal,
      });
      if (respuesta.status > 501) throw new Error(`Puente ${respuesta.status}`);
      return respuesta.status === 501 ? null : respuesta.json().catch(() => null);
    },
    { tarde: new Error('El puente no ha contestado a tiempo') },
  );
}

/** Whether the bridge can renew permissions; null when there is none to ask. */
export async function puentePuede(): Promise<boolean | null> {
  if (!red.puente) return null;
  try {
    const puede = await conPlazo(6000, async signal =>
      (await fetch(`${red.puente}/google/x`, { signal })).json(),
    );
    return !!(puede?.configurado && puede.almacen);
  } catch {
    return false;
  }
}

async function guardarPermisoLargo(code: string): Promise<boolean> {
  try {
    return !!(await alPuente('guardar', { code }))?.ok;
  } catch (error) {
    anotar('calendario:permiso-largo', error);
    return false;
  }
}

/** Null when there is no permission to be had; without network one cannot tell, and it fails. */
export async function renovar(): Promise<PermisoCal | null> {
  const nuevo = await alPuente('token');
  if (!nuevo?.ok || !nuevo.access) return null;
  const segundos = Math.max(60, (nuevo.expira ?? 3600) - 300);
  return { accessToken: nuevo.access, expira: Date.now() + segundos * 1000, largo: true };
}

export async function olvidarPermisoLargo(): Promise<void> {
  try {
    await alPuente('olvidar');
  } catch (error) {
    anotar('calendario:olvidar', error);
  }
}

/** Asks the user, in Google's own window. */
export async function conectar(): Promise<PermisoCal> {
  const { google } = movil;
  if (!google) throw new Error('Solo dentro de la app instalada');
  // The calendar may be another Google account's: who one is in Olva stays as it is.
  const pide = { scopes: [SCOPE], skipNativeAuth: true };
  let { credential } = await google.signInWithGoogle(pide);
  // Whoever has allowed it before is not asked again, and then the answer lacks the permission.
  if (!credential?.accessToken)
    ({ credential } = await google.signInWithGoogle({ ...pide, useCredentialManager: false }));
  if (!credential?.accessToken) throw new Error('Google no ha dado permiso para leer el calendario');
  const { accessToken, serverAuthCode } = credential;
  const largo = !!serverAuthCode && (await guardarPermisoLargo(serverAuthCode));
  return { accessToken, expira: Date.now() + VIDA, largo };
}

export const tokenVivo = ({ token }: Pick<Cal, 'token'>): boolean =>
  !!token?.accessToken && Date.now() < (token.expira ?? 0);

export const tokenParaUsar = async (cal: Pick<Cal, 'token'>): Promise<PermisoCal | null> =>
  tokenVivo(cal) ? cal.token : renovar();
