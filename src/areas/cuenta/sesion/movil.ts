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

export async function token(): Promise<string> {
  const dado = await conTiempo(google().getIdToken(), 20_000);
  if (!dado?.token) throw new SinSesion('Sin sesión');
  return dado.token;
}

export const salir = async () => google().signOut?.();
export const borrarUsuario = async () => google().deleteUser?.();
