// When a pass runs, and what the app tells of it.

import { guardar, guardarSinSubir, invalidar, S, toast, V } from '../../cascara';
import { deUnaEnUna } from '../../nucleo/deUnaEnUna';
import { FalloSincro } from '../../nucleo/nube/cifrado';
import { anotar, anotarUnaVez, mensajeDe } from '../../nucleo/registro';
import { borrarPerfil, enTurno } from '../cuenta/servicios';
import { fundirNominas } from '../nominas/servicios';
import { fundirPagos } from '../pagos/servicios';
import type { Contexto } from './cliente/contexto';
import { sincronizarFicheros } from './cliente/ficheros';
import { sincronizar } from './cliente/pasada';
import type { Informe } from './cliente/traer';
import { informar, sincroDe } from './cliente/versiones';
import { ctxSincro, sincroActiva } from './contexto';
import { discoFicheros } from './disco';
import { repintarTarjeta } from './tarjeta';

const CADA = 5 * 60_000;

/** A bridge's own words may be a whole page. */
export const dicho = (error: unknown, siNo = ''): string => mensajeDe(error, siNo).slice(0, 120);

export const DE_OTRA_VERSION =
  'Otro dispositivo usa una versión más nueva de la app: actualiza esta para ver todos sus cambios';

function avisarDeNuevos(ctx: Contexto, nuevos: readonly string[]) {
  if (!nuevos.length || sincroDe(S).avisadoNuevos) return;
  informar(ctx, { avisadoNuevos: true });
  toast(DE_OTRA_VERSION);
}

/** One device may have noted what only the other has been told of by the bank. */
function conciliar(tocados: ReadonlySet<string>) {
  if (![...tocados].some(bloque => bloque.startsWith('dinero')) || !(fundirNominas() + fundirPagos())) return;
  guardar();
  invalidar('hoy', 'mod-finanzas', 'todo');
}

function contar(ctx: Contexto, { conflictos, nuevos, tocados }: Informe) {
  const { ultima: anterior } = sincroDe(S);
  const ultima = new Date().toISOString();
  informar(ctx, { ultima, error: '', conflictos: conflictos.slice(0, 20), nuevos });
  // Who starts without a network is told when it last went well: to the day, so that not every pass saves.
  if (anterior.slice(0, 10) !== ultima.slice(0, 10)) guardarSinSubir();
  if (conflictos.length) anotar('sincro:conflictos', conflictos.slice(0, 5).join(', '));
  avisarDeNuevos(ctx, nuevos);
  conciliar(tocados);
}

/** Files take their time: nobody who waits for the account has to wait for them. */
async function pasarFicheros(ctx: Contexto, { nuevos, ilegibles, ficheros, fallo }: Informe) {
  // While a piece is held back, on either side, nobody knows what its records name.
  const opciones = { borrar: !nuevos.length && !ilegibles.length && !fallo, ficheros };
  const { faltan, porSubir, fallo: deFicheros } = await sincronizarFicheros(ctx, discoFicheros(), opciones);
  informar(ctx, { faltan, porSubir });
  if (fallo ?? deFicheros) throw fallo ?? deFicheros;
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
export function yaNoHay(porQue: string) {
  delete S.cuenta?.sincro;
  V.sincroHay = undefined;
  toast(`${porQue}: este ya no sincroniza`);
}

async function unaPasada() {
  const ctx = ctxSincro();
  if (!ctx || !sincroActiva()) return;
  try {
    const informe = await enTurno(() => sincronizar(ctx));
    contar(ctx, informe);
    if (sincroDe(S).sinPerfil && !informe.fallo) await borrarElPerfil(ctx);
    await pasarFicheros(ctx, informe);
  } catch (error) {
    if (ctx.corte.signal.aborted) return;
    anotarUnaVez('sincro', error);
    const codigo = error instanceof FalloSincro && error.codigo;
    if (codigo === 'sin-sincro') yaNoHay(dicho(error));
    else if (codigo !== 'sin-clave') informar(ctx, { error: dicho(error, 'no ha ido') });
    // Who has just switched it off is told nothing.
    else if (S.cuenta?.sincro) informar(ctx, { error: 'falta la frase' });
  }
  repintarTarjeta();
}

const pasada = deUnaEnUna(unaPasada);

/** Whoever asks while a pass runs waits for another one after it: something may have changed since it began. */
export const sincronizarTodo = async (): Promise<void> => {
  if (sincroActiva()) await pasada();
};

export const cadaRato = () => setInterval(() => !document.hidden && sincronizarTodo(), CADA);
