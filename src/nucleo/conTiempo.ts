/**
 * The answer of an operation, or the fallback once the time is up. A failure in time reaches the caller;
 * one that comes late is dropped.
 */
export function conTiempo<T>(operacion: PromiseLike<T>, ms: number): Promise<T | null>;
export function conTiempo<T, F>(operacion: PromiseLike<T>, ms: number, siNo: F): Promise<T | F>;
export function conTiempo<T>(operacion: PromiseLike<T>, ms: number, siNo: unknown = null) {
  let reloj: ReturnType<typeof setTimeout>;
  const plazo = new Promise(listo => {
    reloj = setTimeout(() => listo(siNo), ms);
  });
  return Promise.race([operacion, plazo]).finally(() => clearTimeout(reloj));
}
