// In the phone app Google's own facility signs in, and keeps the token fresh.

import type { Usuario } from '../../../cascara';
import { conTiempo } from '../../../nucleo/conTiempo';
import { type EntradaGoogle, movil } from '../../../plataforma';
import { SinSesion } from './config';

const google = () => movil.google as EntradaGoogle;

export async function entrar(): Promise<Usuario> {
  const { user } = await google().signInWithGoogle();
  if (!user?.uid) throw new Error('El login se ha cancelado');
  const { uid, email, displayName, photoUrl } = user;
  return { uid, email: email ?? '', nombre: displayName ?? '', foto: photoUrl ?? '' };
}

/** How the facility says that nobody is signed in any more. Without a network it fails in other words. */
const SIN_NADIE = /no user is signed in|user-(not-found|disabled|token-expired)|invalid-user-token/i;

export async function token(): Promise<string> {
  const pedido = google()
    .getIdToken()
    .catch((error: { code?: string; message?: string }) => {
      if (SIN_NADIE.test(`${error?.code} ${error?.message}`)) return { token: '' };
      throw error;
    });
  const dado = await conTiempo(pedido, 20_000);
  if (!dado) throw new Error('Google no ha contestado a tiempo');
  if (!dado.token) throw new SinSesion('Sin sesión');
  return dado.token;
}

export const salir = async () => google().signOut?.();

/** Google may want a fresh sign-in first. The facility then says nothing of it: but somebody is still signed in. */
export async function borrarUsuario() {
  const facilidad = google();
  if (!facilidad.deleteUser) return;
  await facilidad.deleteUser();
  const sigue = await token().catch(error => !(error instanceof SinSesion));
  if (sigue) throw new Error('Firebase pide entrar otra vez para borrar la cuenta');
}
