import { guardar, invalidar, modulo, S } from '../../cascara';
import { ponerAlDia } from '../../nucleo/agenda/leido';
import { hoyISO } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import { type Pasada, sincronizar } from './lectura';

type Resultado = Pasada | null;

let pasada: Promise<Resultado> | undefined;
let siguiente: Promise<Resultado> | undefined;

/** Whether the calendars are being read right now: with a slow network that takes a while. */
export const estaMirando = (): boolean => !!pasada;

/**
 * Reads the calendar anew, one pass at a time. A pass that the user asks for while another runs comes right after it:
 * what was changed meanwhile is not in the first one.
 */
export async function sincronizarCalendario({ forzar = false } = {}): Promise<Resultado> {
  if (!modulo('calendario') || (pasada && !forzar)) return null;
  if (!pasada) return empezar(forzar);
  siguiente ??= pasada.then(() => {
    siguiente = undefined;
    return empezar(true);
  });
  return siguiente;
}

function empezar(forzar: boolean): Promise<Resultado> {
  pasada = mirar(forzar).finally(() => {
    pasada = undefined;
    invalidar('mod-calendario');
  });
  invalidar('mod-calendario');
  return pasada;
}

async function mirar(forzar: boolean): Promise<Resultado> {
  try {
    let conQue = S.cal.token?.accessToken;
    // Disconnected or connected anew while it ran: it speaks of what is no longer there.
    const apunta = (resultado: Pasada) => {
      if (!modulo('calendario') || !S.cal.cals.length || S.cal.token?.accessToken !== conQue) return;
      apuntar(resultado);
      conQue = S.cal.token?.accessToken;
    };
    const resultado = await sincronizar(S.cal, { forzar, primero: apunta });
    apunta(resultado);
    return resultado;
  } catch (error) {
    anotar('calendario:sync', error);
    return null;
  }
}

function apuntar(resultado: Pasada) {
  const { cal } = S;
  if ('token' in resultado && resultado.token) cal.token = resultado.token;
  if (resultado.estado === 'ok') {
    ponerAlDia(cal, resultado, hoyISO());
    cal.visto = new Date().toISOString();
    if (resultado.cumples) cal.vistoCumples = cal.visto;
    cal.fallo = '';
    invalidar('hoy', 'agenda', 'casa');
  } else if (resultado.estado === 'caducado') {
    cal.fallo = 'caducado';
    if (cal.token) cal.token = { ...cal.token, expira: 0 };
    invalidar('agenda');
  } else if (resultado.estado === 'fallo') cal.fallo = 'red';
  else return;
  guardar();
  invalidar('mod-calendario', 'todo');
}
