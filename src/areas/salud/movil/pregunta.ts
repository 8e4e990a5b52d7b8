import { conTiempo } from '../../../nucleo/conTiempo';

/** Nobody waits longer for a short answer: a silent phone must not keep a button dead, nor stop later reads. */
export const MS_PREGUNTA = 8000;

/** An answer in time; the fallback when there is none, or a failure. */
export async function pregunta<T, F>(operacion: PromiseLike<T> | undefined, siNo: F): Promise<T | F> {
  try {
    return operacion ? await conTiempo(operacion, MS_PREGUNTA, siNo) : siNo;
  } catch {
    return siNo;
  }
}
