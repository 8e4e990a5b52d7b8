interface Limites {
  /** Cuts it short from outside. */
  corte?: AbortSignal;
  /** What it fails with when its time is up. */
  tarde?: Error;
}

/**
 * What `hace` gives, or a failure after `ms` without it. The signal ends what is under way, and `desdeAhora` sets
 * another limit: for the rest of an answer that has begun, say.
 */
export async function conPlazo<T>(
  ms: number,
  hace: (signal: AbortSignal, desdeAhora: (ms: number) => void) => Promise<T>,
  { corte, tarde = new Error('No ha contestado a tiempo') }: Limites = {},
): Promise<T> {
  corte?.throwIfAborted();
  const plazo = new AbortController();
  const { signal } = plazo;
  const caduca = () => plazo.abort(tarde);
  const corta = () => plazo.abort(corte?.reason);
  let reloj = setTimeout(caduca, ms);
  const desdeAhora = (otros: number) => {
    clearTimeout(reloj);
    reloj = setTimeout(caduca, otros);
  };
  corte?.addEventListener('abort', corta);
  // Not everything heeds a signal, nor fails with its reason.
  const fuera = new Promise<never>((_, falla) => {
    signal.addEventListener('abort', () => falla(signal.reason));
  });
  try {
    return await Promise.race([fuera, hace(signal, desdeAhora)]);
  } finally {
    clearTimeout(reloj);
    corte?.removeEventListener('abort', corta);
  }
}
