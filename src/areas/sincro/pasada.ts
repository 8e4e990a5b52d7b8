// When a pass runs, and what the app tells of it.

import { S, toast, V } from '../../cascara';
import { FalloSincro } from '../../nucleo/nube/cifrado';
import { anotar, anotarUnaVez } from '../../nucleo/registro';
import { borrarPerfil, enTurno } from '../cuenta/servicios';
import type { Contexto } from './cliente/contexto';
import { sincronizarFicheros } from './cliente/ficheros';
import { sincronizar } from './cliente/pasada';
import { informar, sincroDe } from './cliente/versiones';
import { ctxSincro, sincroActiva } from './contexto';
import { discoFicheros } from './disco';
import { repintarTarjeta } from './tarjeta';

const CADA = 5 * 60_000;

export const dicho = (error: unknown, siNo: string): string =>
  ((error instanceof Error && error.message) || siNo).slice(0, 120);

function avisarDeNuevos(ctx: Contexto, nuevos: readonly string[]) {
  if (!nuevos.length || sincroDe(S).avisadoNuevos) return;
  informar(ctx, { avisadoNuevos: true });
  toast('Otro dispositivo usa una versión más nueva de la app: actualiza esta para ver todos sus cambios');
}

/** Everything is up: its readable copy is of no more use. */
async function borrarElPerfil(ctx: Contexto) {
  try {
    await borrarPerfil(ctx.uid);
    informar(ctx, { sinPerfil: false });
  } catch (error) {
    anotar('nube:borrar-perfil', error);
  }
}

/** Somebody wiped the account elsewhere, and was promised that this device would stop. */
function yaNoHay(porQue: string) {
  delete S.cuenta?.sincro;
  V.sincroHay = undefined;
  repintarTarjeta();
  toast(`${porQue}: este ya no sincroniza`);
}

async function unaPasada() {
  const ctx = ctxSincro();
  if (!ctx || !sincroActiva()) return;
  try {
    const { conflictos, nuevos, ficheros } = await sincronizar(ctx);
    informar(ctx, {
      ...{ ultima: new Date().toISOString(), error: '' },
      ...{ conflictos: conflictos.slice(0, 20), nuevos },
    });
    if (conflictos.length) anotar('sincro:conflictos', conflictos.slice(0, 5).join(', '));
    avisarDeNuevos(ctx, nuevos);
    // While a piece is held back, nobody knows what its records name.
    const { faltan, fallo } = await sincronizarFicheros(ctx, discoFicheros(), {
      borrar: !nuevos.length,
      ficheros,
    });
    informar(ctx, { faltan });
    if (sincroDe(S).sinPerfil) await borrarElPerfil(ctx);
    if (fallo) throw fallo;
  } catch (error) {
    if (ctx.corte.signal.aborted) return;
    anotarUnaVez('sincro', error);
    const codigo = error instanceof FalloSincro && error.codigo;
    if (codigo === 'sin-copia') return yaNoHay(dicho(error, ''));
    informar(ctx, { error: codigo === 'sin-clave' ? 'falta la frase' : dicho(error, 'no ha ido') });
  }
  repintarTarjeta();
}

let enCurso: Promise<void> | undefined;
let otraVez = false;

/** Whoever asks while a pass runs gets that one, which then looks once more: something may have changed since it began. */
export function sincronizarTodo(): Promise<void> {
  if (!sincroActiva()) return Promise.resolve();
  otraVez = !!enCurso;
  enCurso ??= enTurno(async () => {
    otraVez = false;
    await unaPasada();
    if (otraVez) await unaPasada();
  }).finally(() => {
    enCurso = undefined;
  });
  return enCurso;
}

export const cadaRato = () => setInterval(() => !document.hidden && sincronizarTodo(), CADA);
