// The phone's listener of card payments. No call fails or holds anything up: without an answer there is a neutral one.

import { conTiempo } from '../../nucleo/conTiempo';
import type { Captura } from '../../nucleo/dinero/pagos';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';

const TIEMPO = 3000;

/** Two of the apps bear another name on the phone than the one under which their payments are stored. */
const EN_EL_MOVIL: Readonly<Record<string, string>> = {
  'com.rsi': 'es.openbank.mobile',
  'com.traderepublic.app': 'de.traderepublic.app',
};
const alMovil = (id: string): string => EN_EL_MOVIL[id] ?? id;
const delMovil = (id: string): string =>
  Object.keys(EN_EL_MOVIL).find(aqui => EN_EL_MOVIL[aqui] === id) ?? id;

export interface EstadoEscucha {
  /** This build has the listener. */
  hay: boolean;
  permiso: boolean;
  activo: boolean;
  paquetes: string[];
  pendientes: number;
  /** It is there and does not answer. */
  mudo?: true;
}

export const disponible = (): boolean => !!movil.pagos;

async function pregunta<T, F>(
  donde: string,
  llamada: () => Promise<T>,
  siNo: F,
  siFalla = siNo,
): Promise<T | F> {
  try {
    return await conTiempo(llamada(), TIEMPO, siNo);
  } catch (error) {
    anotar(`pagos:${donde}`, error);
    return siFalla;
  }
}

const NADA = { permiso: false, activo: false, paquetes: [], pendientes: 0 };

export async function estado(): Promise<EstadoEscucha> {
  const { pagos } = movil;
  if (!pagos) return { hay: false, ...NADA };
  const dicho = await pregunta('estado', () => pagos.estado(), null);
  if (!dicho) return { hay: true, ...NADA, mudo: true };
  return {
    hay: true,
    permiso: !!dicho.permiso,
    activo: !!dicho.activo,
    paquetes: Array.isArray(dicho.paquetes) ? dicho.paquetes.map(id => delMovil(String(id))) : [],
    pendientes: Number(dicho.pendientes) || 0,
  };
}

/** Opens the system's screen where the access is granted: there is no dialog. False when it could not. */
export async function pedirPermiso(): Promise<boolean> {
  const { pagos } = movil;
  return !!pagos && pregunta('permiso', async () => pagos.pedirPermiso().then(() => true), true, false);
}

export async function configurar(paquetes: string[], activo = true): Promise<unknown> {
  const { pagos } = movil;
  const deAlli = { paquetes: paquetes.map(alMovil), activo };
  return pagos ? pregunta('configurar', () => pagos.configurar(deAlli), null) : null;
}

type Recogido = { capturas?: { texto?: unknown; paquete?: unknown; cuando?: unknown }[] } | null;
const texto = (valor: unknown): string | null => (typeof valor === 'string' ? valor : null);

const capturasDe = (recogido: Recogido): Captura[] =>
  (Array.isArray(recogido?.capturas) ? recogido.capturas : []).map(c => ({
    texto: texto(c?.texto),
    paquete: typeof c?.paquete === 'string' ? delMovil(c.paquete) : null,
    cuando: Number(c?.cuando) || Date.parse(String(c?.cuando)) || null,
  }));

/**
 * Takes what the listener has kept, which it then forgets. Its queue is empty by the time of a late answer, so that
 * one is handed over when it comes.
 */
export async function recoger(tarde: (capturas: Captura[]) => void): Promise<Captura[]> {
  const { pagos } = movil;
  if (!pagos) return [];
  let aTiempo = true;
  const respuesta = async () => {
    const capturas = capturasDe(await pagos.recoger({ vaciar: true }));
    if (!aTiempo) tarde(capturas);
    return capturas;
  };
  const capturas = await pregunta('recoger', respuesta, null);
  aTiempo = false;
  return capturas ?? [];
}

/** The payment whose notice was tapped to open the app; said once. */
export async function intencion(): Promise<unknown> {
  const { pagos } = movil;
  if (!pagos?.intencion) return null;
  return (await pregunta('intencion', () => pagos.intencion!(), null))?.pago ?? null;
}
