// What may be read and written, and the screens of the phone where that is decided.

import { conTiempo } from '../../../nucleo/conTiempo';
import { mensajeDe } from '../../../nucleo/registro';
import type { EstadoPermisos } from '../../../nucleo/tipos/cuidados';
import { type Escritura, enApp, movil, type TipoLectura } from '../../../plataforma';
import { MS_PREGUNTA, pregunta } from './pregunta';

/** What the phone asks the user to let be read, and how the app calls it. */
export const NOMBRE_LECTURA: Record<TipoLectura, string> = {
  weight: 'Peso',
  sleep: 'Sueño',
  workouts: 'Ejercicio',
  steps: 'Pasos',
  calories: 'Calorías activas',
  totalCalories: 'Calorías totales',
  heartRate: 'Pulso',
  restingHeartRate: 'Pulso en reposo',
  bloodPressure: 'Tensión',
  oxygenSaturation: 'Oxígeno en sangre',
  heartRateVariability: 'Variabilidad del pulso',
};
export const LECTURAS = Object.keys(NOMBRE_LECTURA) as TipoLectura[];
const ESCRITURAS: (keyof Escritura)[] = ['dietaryEnergyConsumed', 'dietaryWater', 'weight'];
const TODO = { read: LECTURAS, write: ESCRITURAS };

export interface Disponible {
  ok: boolean;
  motivo?: string;
}
export const SOLO_EN_APP = 'Los datos de salud solo funcionan dentro de la app instalada.';
const NO_DISPONIBLE = 'Health Connect no está disponible en este móvil.';

export async function disponible(): Promise<Disponible> {
  if (!enApp()) return { ok: false, motivo: SOLO_EN_APP };
  try {
    const respuesta = movil.salud && (await conTiempo(movil.salud.isAvailable(), MS_PREGUNTA));
    return respuesta?.available ? { ok: true } : { ok: false, motivo: respuesta?.reason || NO_DISPONIBLE };
  } catch (error) {
    return { ok: false, motivo: mensajeDe(error) || NO_DISPONIBLE };
  }
}

export interface Conexion {
  /** At least one type can be read. */
  ok: boolean;
  historicoPosible?: boolean;
  error?: string;
}
/** Shows the phone's dialog of permissions, which may stay open for minutes. */
export async function conectar(): Promise<Conexion> {
  try {
    const dado = await movil.salud?.requestAuthorization({
      ...TODO,
      // Without it a workout tells neither its kilometres nor the energy of the exercise alone.
      read: [...LECTURAS, 'distance'],
      requestHistoryAccess: true,
    });
    return { ok: !!dado?.readAuthorized.length, historicoPosible: dado?.historyAccessAvailable !== false };
  } catch (error) {
    return { ok: false, error: mensajeDe(error) };
  }
}
export const pedirPermisos = async (): Promise<boolean> => (await conectar()).ok;

/** Who connected before the app wrote anything was never asked for this. */
export async function pedirEscritura(): Promise<boolean> {
  try {
    return !!(await movil.salud?.requestAuthorization(TODO))?.writeAuthorized.length;
  } catch {
    return false;
  }
}

/** What is granted, without any dialog; null when the phone does not say. */
export async function permisos(): Promise<EstadoPermisos | null> {
  const dado = await pregunta(movil.salud?.checkAuthorization(TODO), null);
  return (
    dado && { concedidos: dado.readAuthorized, denegados: dado.readDenied, escritura: dado.writeAuthorized }
  );
}

export const abrirAjustes = () => movil.salud?.openHealthConnectSettings();
export const verPrivacidad = () => movil.salud?.showPrivacyPolicy();

const SAMSUNG_HEALTH = 'com.sec.android.app.shealth';

export async function abrirSamsungHealth(): Promise<Disponible> {
  const { lanzador } = movil;
  if (!enApp() || !lanzador)
    return { ok: false, motivo: 'Esto solo funciona dentro de la app instalada, no en el navegador.' };
  try {
    if (!(await conTiempo(lanzador.canOpenUrl({ url: SAMSUNG_HEALTH }), MS_PREGUNTA))?.value)
      return { ok: false, motivo: 'Samsung Health no parece estar instalado.' };
    await conTiempo(lanzador.openUrl({ url: SAMSUNG_HEALTH }), MS_PREGUNTA);
    return { ok: true };
  } catch (error) {
    return { ok: false, motivo: mensajeDe(error) || 'No se ha podido abrir Samsung Health.' };
  }
}
