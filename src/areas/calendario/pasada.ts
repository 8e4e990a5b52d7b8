import { guardar, invalidar, modulo, S } from '../../cascara';
import { ponerAlDia } from '../../nucleo/agenda/leido';
import { deUnaEnUna } from '../../nucleo/deUnaEnUna';
import { hoyISO } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import { type Pasada, sincronizar } from './lectura';

type Resultado = Pasada | null;

const pasada = deUnaEnUna(mirar);

/**
 * Reads the calendar anew, one pass at a time. A pass that the user asks for while another runs comes right after it:
 * what was changed meanwhile is not in the first one.
 */
export const sincronizarCalendario = async ({ forzar = false } = {}): Promise<Resultado> =>
  modulo('calendario') && (forzar || !pasada.enMarcha()) ? pasada(forzar) : null;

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
