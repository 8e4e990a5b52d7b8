// Puts the queue on the phone. Nothing is updated piece by piece: whatever changed, the whole queue is set anew.

import { empiezaLimpio, guardarSinSubir, hayDatos, S } from '../../cascara';
import type { Documento } from '../../estado';
import { esDe } from '../../nucleo/avisos/familias';
import { podarLuego, recordarUnicos, registrar } from '../../nucleo/avisos/luego';
import { conTiempo } from '../../nucleo/conTiempo';
import { deUnaEnUna, enFila } from '../../nucleo/deUnaEnUna';
import { anotarUnaVez } from '../../nucleo/registro';
import { type Aviso as AvisoMovil, type Avisos, movil } from '../../plataforma';
import { avisosPendientes, loQueSono } from './cola';
import { paraElMovil } from './paraElMovil';
import { contesta, ESPERA, prepararAvisos } from './preparar';
import { pulsacionesAplicadas } from './recoger';
import { anotarPermiso, dejaSonar } from './suena';

const enSuTurno = enFila();
/** Taps come in rows, and none should wait for this. */
const trasUnaPausa: typeof enSuTurno = pasa =>
  enSuTurno(async () => {
    await new Promise(sigue => setTimeout(sigue, 200));
    return pasa();
  });

const pasada = deUnaEnUna(
  () => programar().catch(error => anotarUnaVez('programar-avisos', error)),
  trasUnaPausa,
);

/** Brings the phone's notices in line with the document, soon. Every save asks for it. */
export const programarAvisos = async (): Promise<void> => {
  if (movil.avisos) await pasada();
};

let preguntado = false;
/** The next run asks for the permission again, as far as the phone still lets one ask. */
export const volverAPedirPermiso = () => {
  preguntado = false;
};

async function hayPermiso(avisos: Avisos): Promise<boolean> {
  const pregunta = preguntado ? avisos.checkPermissions() : avisos.requestPermissions();
  preguntado = true;
  const dicho = await conTiempo(pregunta, ESPERA);
  if (dicho) {
    anotarPermiso(dicho.display);
    return dicho.display === 'granted';
  }
  // The question may stay open for minutes.
  pregunta.then(programarAvisos).catch(() => {});
  return false;
}

/** What the phone holds since the last run, as text. */
let puesta = '';

/**
 * Some phones end the alarms of an app with it, and one that was off does not ring late with everything. What is still
 * pending a while after its hour has not rung, and waits in no tray.
 */
function olvidarLoQueCallo(pendientes: readonly { id: number }[]) {
  const callados = new Set(pendientes.map(({ id }) => id));
  // While one uses the app an alarm may still come, minutes late: set anew at each save, it never would.
  const hace = Date.now() - (puesta ? 30 : 1) * 60_000;
  memorizar('puestos', (antes = []) => antes.filter(({ id, at }) => at > hace || !callados.has(id)));
}

/** Whoever withdraws the permission empties the tray, and what rings meanwhile is lost. */
function olvidarTodo() {
  puesta = '';
  memorizar('puestos', () => []);
}

async function programar() {
  const { avisos } = movil;
  const aplicadas = pulsacionesAplicadas();
  if (!avisos || !aplicadas || !hayDatos()) return;
  const { notifications: hay } = await contesta(avisos.getPending());
  if (empiezaLimpio()) {
    // What a home that is gone had set would go on ringing.
    if (hay.length) await contesta(avisos.cancel({ notifications: hay }));
    return;
  }
  // A notice put off with its button comes back only if the queue knows of it.
  await aplicadas;
  olvidarLoQueCallo(hay);
  const ahora = Date.now();
  const pendientes = S.avisos.on ? avisosPendientes(ahora, new Set(hay.map(({ id }) => id))) : null;
  memorizar('luego', antes => ({ ...podarLuego(antes), ...pendientes?.otraVez }));
  const cola = pendientes ? paraElMovil(pendientes) : [];
  const enBandeja = pendientes?.enBandeja ?? [];
  const texto = JSON.stringify([cola, enBandeja]);
  if (texto === puesta) return;
  if (!(await hayPermiso(avisos))) {
    if (!dejaSonar()) olvidarTodo();
    return;
  }

  const sonados = loQueSono(ahora);
  memorizar('ultimos', antes => [...registrar(antes, sonados)]);
  if (cola.length) await prepararAvisos(avisos);

  const quedan = new Set([...enBandeja, ...cola.map(({ id }) => id)]);
  const sobran = [...hay, ...sonados].filter(({ id }) => !quedan.has(id) && !esDeOtros(id));
  // The new ones take the place of the old before what is left over goes: there is no moment without any.
  puesta = '';
  if (cola.length) await contesta(avisos.schedule({ notifications: cola.map(aTiempo) }));
  if (sobran.length) await contesta(avisos.cancel({ notifications: sobran.map(({ id }) => ({ id })) }));
  puesta = texto;
  memorizar('puestos', () => [
    // One may have been touched meanwhile.
    ...loQueSono(ahora).filter(({ id }) => enBandeja.includes(id)),
    ...cola.flatMap(({ id, title, body, schedule }) =>
      schedule?.at ? [{ id, title, body, at: Number(schedule.at) }] : [],
    ),
  ]);
  memorizar('unaVez', antes => recordarUnicos(antes, pendientes?.unicos ?? {}));
}

const esDeOtros = (id: number) =>
  (['temporizadores', 'descarga', 'pagos', 'pagosSinCategoria'] as const).some(clase => esDe(clase, id));

/** The phone drops without a word what is past when it gets to it, and a whole queue takes a slow one seconds. */
function aTiempo(aviso: AvisoMovil): AvisoMovil {
  const pronto = new Date(Date.now() + ESPERA);
  const { at } = aviso.schedule ?? {};
  return at && at < pronto ? { ...aviso, schedule: { ...aviso.schedule, at: pronto } } : aviso;
}

type Memoria = Pick<Documento['avisos'], 'luego' | 'ultimos' | 'puestos' | 'unaVez'>;
/** What the device has to remember of its notices, saved where it changes. A damaged record keeps none from ringing. */
function memorizar<C extends keyof Memoria>(campo: C, hace: (antes: Memoria[C]) => NonNullable<Memoria[C]>) {
  try {
    const memoria: Memoria = S.avisos;
    const antes = memoria[campo];
    const ahora = hace(antes);
    if (antes ? JSON.stringify(ahora) === JSON.stringify(antes) : !Object.keys(ahora).length) return;
    memoria[campo] = ahora;
    guardarSinSubir();
  } catch (error) {
    anotarUnaVez(`${campo}-avisos`, error);
  }
}
