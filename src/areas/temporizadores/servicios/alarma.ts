// The phone's own alarm of each countdown: the only thing that rings with the app closed.

import { V } from '../../../cascara';
import { tiposDeAccion } from '../../../nucleo/avisos/botones';
import { CANALES } from '../../../nucleo/avisos/familias';
import {
  CANAL,
  elQueAntesAcaba,
  esIdDeTemporizador,
  formato,
  idNotificacion,
  notificacionDe,
  restante,
} from '../../../nucleo/cocina/temporizador';
import { conTiempo } from '../../../nucleo/conTiempo';
import { anotar } from '../../../nucleo/registro';
import type { Temporizador } from '../../../nucleo/tipos/casa';
import { movil } from '../../../plataforma';
import { nombreDe, temporizadorDe, temporizadores } from './lista';

const ESPERA = 4000;
const ESPERA_CORTA = 2000;
const CANAL_CASA = 'olva-casa';

async function crearCanal(id: string) {
  const canal = CANALES.find(uno => uno.id === id);
  if (canal && movil.avisos) await conTiempo(movil.avisos.createChannel(canal), ESPERA);
}

/** A channel made while the package lacks its sound would be silent for good: the package is asked first. */
export async function asegurarCanalCocina(): Promise<string> {
  if (V.canalTemp) return V.canalTemp;
  let canal = CANAL_CASA;
  try {
    const recursos = movil.botones?.recursos && (await conTiempo(movil.botones.recursos(), ESPERA_CORTA));
    if (recursos?.alarma === true) canal = CANAL;
  } catch {
    // An older package: its timers ring with the house.
  }
  try {
    await crearCanal(canal);
  } catch (error) {
    anotar('canal-cocina', error);
    canal = CANAL_CASA;
    await crearCanal(canal).catch(() => {});
  }
  V.canalTemp = canal;
  return canal;
}

/** Sets the alarm of a countdown, or moves it: a timer has one, whatever was set before. */
export async function programarTemporizador({ id }: Pick<Temporizador, 'id'>): Promise<void> {
  const { avisos } = movil;
  if (!avisos) return;
  try {
    const permiso = await conTiempo(avisos.requestPermissions(), ESPERA);
    if (permiso && permiso.display !== 'granted') return;
    const canal = await asegurarCanalCocina();
    try {
      // The notices register them too, unless they are switched off.
      await conTiempo(avisos.registerActionTypes({ types: tiposDeAccion() }), ESPERA);
    } catch (error) {
      anotar('acciones-temp', error);
    }
    // All that took its time: it may have been stopped or moved since.
    const t = temporizadorDe(id);
    const aviso = t && notificacionDe(t, { canal });
    const suena = !!aviso && aviso.schedule.at.getTime() > Date.now();
    if (suena) await conTiempo(avisos.schedule({ notifications: [aviso] }), ESPERA);
    if (!suena || !temporizadorDe(id)) await cancelarTemporizador({ id });
  } catch (error) {
    anotar('temporizador', error);
  }
}

export async function cancelarTemporizador(t: Pick<Temporizador, 'id'>): Promise<void> {
  if (!movil.avisos) return;
  try {
    await conTiempo(movil.avisos.cancel({ notifications: [{ id: idNotificacion(t) }] }), ESPERA);
  } catch (error) {
    anotar('temporizador-cancel', error);
  }
}

/** Sets the alarms anew: they do not outlive every way of ending the app. */
export async function reprogramarAlarmas(): Promise<void> {
  const { avisos } = movil;
  if (!avisos) return;
  try {
    const pendientes = await conTiempo(avisos.getPending(), ESPERA);
    const alarmas = (pendientes?.notifications ?? []).filter(({ id }) => esIdDeTemporizador(id));
    if (alarmas.length)
      await conTiempo(avisos.cancel({ notifications: alarmas.map(({ id }) => ({ id })) }), ESPERA);
  } catch (error) {
    anotar('temporizador-reprog', error);
  }
  const ahora = Date.now();
  for (const t of temporizadores()) if ((t.fin ?? 0) > ahora) void programarTemporizador(t);
}

/** How the timers stand, in one line for the diagnostics. */
export async function estadoTemporizadores(): Promise<string> {
  const ahora = Date.now();
  const primero = elQueAntesAcaba(temporizadores(), ahora);
  const partes = primero
    ? [
        `${temporizadores().length} en marcha`,
        `el primero, ${nombreDe(primero)} en ${formato(restante(primero, ahora))}`,
      ]
    : ['ninguno en marcha'];
  const { avisos } = movil;
  if (avisos) {
    try {
      partes.push(
        (await asegurarCanalCocina()) === CANAL
          ? 'canal de la cocina con sonido propio'
          : 'este APK no trae el sonido: suenan por el canal de la casa',
      );
      const exactas =
        avisos.checkExactNotificationSetting &&
        (await conTiempo(avisos.checkExactNotificationSetting(), ESPERA_CORTA));
      if (exactas)
        partes.push(`alarmas exactas ${exactas.exact_alarm === 'granted' ? 'permitidas' : 'no permitidas'}`);
    } catch (error) {
      partes.push(`falla: ${String((error as Error)?.message ?? error).slice(0, 40)}`);
    }
  }
  return partes.join(' · ');
}
