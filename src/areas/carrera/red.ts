// The app's own bridge to Strava, which keeps the permission.

import { conPlazo } from '../../nucleo/conPlazo';
import type { Parcial } from '../../nucleo/salud/carrera';
import type { ActividadStrava } from '../../nucleo/salud/strava';
import { haySesion, tokenActual } from '../cuenta/servicios';

let base = '';
export const usarBase = (puente: string) => {
  base = puente.replace(/\/$/, '');
};
export const configurado = (): boolean => !!base;

export class FalloStrava extends Error {
  constructor(
    mensaje: string,
    readonly codigo = 'strava',
  ) {
    super(mensaje);
  }
}

/** Whether the bridge is there and set up. It never fails. */
export async function disponible(): Promise<boolean> {
  if (!base) return false;
  try {
    const dicho = await conPlazo(6000, async signal => (await fetch(`${base}/strava/x`, { signal })).json());
    return dicho?.vivo === true && dicho.configurado === true && dicho.almacen === true;
  } catch {
    return false;
  }
}

export const nuevoEstado = (): string =>
  [...crypto.getRandomValues(new Uint8Array(24))].map(byte => byte.toString(16).padStart(2, '0')).join('');

const CODIGOS: Readonly<Record<number, string>> = { 501: 'sin-montar', 429: 'tope' };

async function pide<T>(ruta: string, datos: object = {}): Promise<T> {
  if (!base) throw new FalloStrava('Este despliegue no tiene el puente montado', 'sin-puente');
  if (!haySesion()) throw new FalloStrava('Sin sesión', 'sin-sesion');
  const token = await tokenActual();
  const tarde = new FalloStrava('ha tardado demasiado');
  const { respuesta, dicho } = await conPlazo(
    15_000,
    async signal => {
      const respuesta = await fetch(`${base}/strava/${ruta}`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ ...datos, token }),
        signal,
      });
      return { respuesta, dicho: await respuesta.json().catch(() => ({})) };
    },
    { tarde },
  ).catch(error => {
    throw error === tarde ? tarde : new FalloStrava('sin conexión');
  });
  if (!respuesta.ok)
    throw new FalloStrava(
      dicho?.mensaje || `Error ${respuesta.status}`,
      CODIGOS[respuesta.status] ?? (dicho?.error || 'strava'),
    );
  return (dicho ?? {}) as T;
}

type Atleta = { nombre?: string } | null;
export interface Actividades {
  ok?: boolean;
  motivo?: string;
  sesiones?: ActividadStrava[];
  atleta?: Atleta;
  detalles?: Record<string, { tramos?: Parcial[]; kcal?: number | null }>;
}
export const conectar = (state: string, privadas = false) =>
  pide<{ enlace?: string }>('conectar', { state, privadas });
export const estado = () => pide<{ conectado?: boolean; atleta?: Atleta }>('estado');
export const actividades = (desde: string, detalles: readonly string[] = []) =>
  pide<Actividades>('actividades', { desde, detalles });
export const olvidar = () => pide<{ revocado?: boolean; mensaje?: string }>('olvidar');
