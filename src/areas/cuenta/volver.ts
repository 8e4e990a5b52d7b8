import { abrirPantalla, guardar, invalidar, S, toast } from '../../cascara';
import { anotar } from '../../nucleo/registro';
import { completarLoginWeb } from './sesion';

/** A browser comes back from Google's page with the answer in its address. */
export async function volverDeEntrar() {
  try {
    const usuario = await completarLoginWeb();
    if (!usuario) return;
    S.cuenta = { ...usuario, hogar: null } as typeof S.cuenta;
    guardar();
    invalidar('todo');
    abrirPantalla('ajustes');
    toast(`Hola, ${usuario.nombre || usuario.email}`);
  } catch (error) {
    anotar('nube:entrar-web', error);
    toast((error instanceof Error && error.message) || 'No se ha podido entrar', { grave: true });
  }
}
