// How the encrypted copy takes part in the life of the account.

import { S, type SincroEnCuenta, V } from '../../cascara';
import { borrarAlmacen } from './cliente/almacen';
import { FalloPuente } from './cliente/contexto';
import { olvidarLlaves } from './cliente/llavero';
import { borrarCuenta, olvidar } from './cliente/llaves';
import { cortar, ctxSincro, sincroActiva } from './contexto';
import { sincronizarTodo } from './pasada';
import { bloqueSincro } from './tarjeta';

/** A bridge that offers no deletion has nothing to delete. */
const sinServicio = (error: unknown): boolean => error instanceof FalloPuente && error.estado === 501;

export const enCuenta: SincroEnCuenta = {
  // A browser that has to ask for the phrase again keeps the readable copy out of the cloud, too.
  activa: () => sincroActiva() || !!(ctxSincro() && S.cuenta?.sincro),
  pasar: sincronizarTodo,
  parar: cortar,
  bloque: bloqueSincro,
  async alSalir() {
    const ctx = ctxSincro();
    if (ctx) await olvidar(ctx);
    V.sincroHay = undefined;
    V.codigoRescate = undefined;
  },
  async alVaciar() {
    olvidarLlaves();
    await borrarAlmacen();
  },
  async alBorrar() {
    const ctx = ctxSincro();
    if (!ctx) return;
    await borrarCuenta(ctx).catch(error => {
      if (!sinServicio(error)) throw error;
    });
  },
};
