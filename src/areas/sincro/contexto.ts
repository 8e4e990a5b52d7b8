// The encrypted copy of the account that is signed in here.

import { basePuente, fundir, S, soltarFichero } from '../../cascara';
import { type Documento, VERSION_ESQUEMA } from '../../estado';
import { ficherosDelEstado } from '../../nucleo/nube/sincro';
import { haySesion, olvidarPasosDelHogar, SinSesion, tokenActual } from '../cuenta/servicios';
import { type Contexto, contexto, SinRed } from './cliente/contexto';
import { tieneClave } from './cliente/llaves';
import { acomodar } from './llegada';

/**
 * What a pass takes away is let go here as well: another device may still undo it. It may also bring this one into the
 * home that one has moved to.
 */
export function fundirYSoltar(une: (S: Documento) => Documento): boolean {
  const antes = ficherosDelEstado(S);
  const hogar = S.cuenta?.hogar?.codigo;
  const hecho = fundir(une);
  if (S.cuenta?.hogar?.codigo !== hogar) olvidarPasosDelHogar();
  const quedan = new Set(ficherosDelEstado(S));
  for (const ruta of antes) if (!quedan.has(ruta)) soltarFichero(ruta);
  return hecho;
}

const token = () =>
  tokenActual().catch(error => {
    throw error instanceof SinSesion ? error : new SinRed(error);
  });

let actual: Contexto | undefined;

/** Nothing without a session, without a bridge, or where the browser has no cryptography. */
export function ctxSincro(): Contexto | undefined {
  const puente = basePuente().replace(/\/+$/, '');
  const uid = S?.cuenta?.uid;
  if (!uid || !puente || !haySesion() || !globalThis.crypto?.subtle) return undefined;
  if (actual?.uid !== uid)
    actual = contexto({
      puente,
      uid,
      token,
      version: VERSION_ESQUEMA,
      estado: () => S,
      fundir: fundirYSoltar,
      acomodar,
    });
  return actual;
}

/** Whether everything is synchronised on this device. */
export function sincroActiva(): boolean {
  const ctx = ctxSincro();
  return !!ctx && tieneClave(ctx);
}

/** Ends at once what is on its way. */
export function cortar() {
  actual?.corte.abort(new Error('La cuenta se ha ido'));
  actual = undefined;
}
