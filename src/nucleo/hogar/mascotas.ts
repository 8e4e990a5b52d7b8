// Animals: their daily care becomes household tasks; their health book and their weight stay here.

import { difDias, sumaDias } from '../fechas';
import { cuantos } from '../formato';
import { type Lista, porIso, presentes } from '../listas';
import { redondeoA } from '../redondeo';
import type { Tarea } from '../tipos/casa';
import type { Mascota } from '../tipos/modulos';

export interface PlantillaTarea {
  id: string;
  nombre: string;
  /** Times a day. */
  veces?: number;
  frecuencia?: number;
  minutos?: number;
  carga?: number;
  importancia?: number;
  icono?: string;
  consejos?: string[];
}
export interface ItemSanidad {
  id: string;
  nombre: string;
  cada: number;
  aviso: number;
}
export interface TipoMascota {
  id: string;
  nombre: string;
  icono: string;
  vida: number;
  tareas: readonly PlantillaTarea[];
  sanidad: readonly ItemSanidad[];
}

export const PREFIJO = 'masc:';
export const ZONA = 'mascotas';
export const TIPO_POR_DEFECTO: TipoMascota = {
  id: 'otra',
  nombre: 'Otro animal',
  icono: 'pata',
  vida: 0,
  tareas: [],
  sanidad: [],
};

export const tipoDeMascota = (id: string | undefined, tipos: Lista<TipoMascota>): TipoMascota =>
  tipos?.find(tipo => tipo.id === id) ?? TIPO_POR_DEFECTO;

export const esDeMascota = (tarea: string): boolean => tarea.startsWith(PREFIJO);
export const idTarea = (mascota: string, tarea: string, n = 0): string =>
  `${PREFIJO}${mascota}:${tarea}${n ? `:${n}` : ''}`;
export function deQuienEs(id: string): { mascota: string; tarea: string; n: number } | null {
  if (!esDeMascota(id)) return null;
  const [, mascota = '', tarea = '', n] = id.split(':');
  return { mascota, tarea, n: Number(n) || 0 };
}

const nivel = (n: number | undefined, siNo: 1 | 2): 1 | 2 | 3 => (Number(n) || siNo) as 1 | 2 | 3;

/** The ticked tasks, shaped as any other of the house. Their ids outlive a change of name. */
export function tareasDe(mascota: Mascota, tipos: Lista<TipoMascota>): Tarea[] {
  if (!mascota.id) return [];
  const tipo = tipoDeMascota(mascota.tipo, tipos);
  return presentes(tipo.tareas)
    .filter(({ id }) => mascota.tareas?.includes(id))
    .flatMap(plantilla => {
      const veces = Math.max(1, Number(plantilla.veces) || 1);
      return Array.from({ length: veces }, (_, i): Tarea => {
        const n = veces > 1 ? i + 1 : 0;
        return {
          ...plantilla,
          id: idTarea(mascota.id, plantilla.id, n),
          nombre: `${plantilla.nombre} · ${mascota.nombre}${n ? ` (${n}ª)` : ''}`,
          zona: ZONA,
          frecuencia: Math.max(1, Number(plantilla.frecuencia) || 1),
          minutos: Math.max(1, Number(plantilla.minutos) || 5),
          carga: nivel(plantilla.carga, 1),
          importancia: nivel(plantilla.importancia, 2),
          icono: plantilla.icono ?? tipo.icono,
          mascota: mascota.id,
          obligatoria: plantilla.importancia === 3,
        };
      });
    });
}
export const tareasDeTodas = (mascotas: Lista<Mascota>, tipos: Lista<TipoMascota>): Tarea[] =>
  presentes(mascotas).flatMap(mascota => tareasDe(mascota, tipos));

/** Household minutes that an animal asks for each day. */
export const minutosAlDia = (mascota: Mascota, tipos: Lista<TipoMascota>): number =>
  Math.round(tareasDe(mascota, tipos).reduce((t, { minutos, frecuencia }) => t + minutos / frecuencia, 0));

export const ultimaVez = (mascota: Mascota, que: string): string | null =>
  presentes(mascota.sanidad)
    .filter(apunte => apunte.que === que)
    .reduce((a, { fecha }) => (fecha > a ? fecha : a), '') || null;

export interface EstadoSanidad {
  estado: 'urgente' | 'pronto' | 'ok' | 'sin-fecha';
  dias: number | null;
  vence: string | null;
  ultimo: string | null;
  cada: number;
  aviso?: number;
}
/** What was never noted is not on record, which is not urgent. */
export function estadoSanidad(item: ItemSanidad, mascota: Mascota, dia: string): EstadoSanidad {
  const cada = Number(item.cada) || 0;
  const aviso = Number(item.aviso) || 30;
  const ultimo = ultimaVez(mascota, item.id);
  if (!cada || !ultimo) return { estado: 'sin-fecha', dias: null, vence: null, ultimo: null, cada };
  const vence = sumaDias(ultimo, cada);
  const dias = difDias(dia, vence);
  const estado = dias < 0 ? 'urgente' : dias <= aviso ? 'pronto' : 'ok';
  return { estado, dias, vence, ultimo, cada, aviso };
}

export interface SanidadPendiente {
  m: Mascota;
  item: ItemSanidad;
  e: EstadoSanidad;
  tipo: TipoMascota;
}
export const sanidadPendiente = (
  mascotas: Lista<Mascota>,
  tipos: Lista<TipoMascota>,
  dia: string,
  { soloAvisables = true } = {},
): SanidadPendiente[] =>
  presentes(mascotas)
    .flatMap(m => {
      const tipo = tipoDeMascota(m.tipo, tipos);
      return presentes(tipo.sanidad).map(item => ({ m, item, e: estadoSanidad(item, m, dia), tipo }));
    })
    .filter(({ e }) => !soloAvisables || e.estado === 'urgente' || e.estado === 'pronto')
    .sort((a, b) => (a.e.dias ?? 1e9) - (b.e.dias ?? 1e9));

export function edadDe(
  { nacimiento }: Pick<Mascota, 'nacimiento'>,
  dia: string,
): { dias: number; anios: number; meses: number } | null {
  const dias = nacimiento ? difDias(nacimiento, dia) : Number.NaN;
  if (!(dias >= 0)) return null;
  const parte = (de: number, a: number) => Number(dia.slice(de, a)) - Number(nacimiento.slice(de, a));
  const meses = parte(0, 4) * 12 + parte(5, 7) - (parte(8, 10) < 0 ? 1 : 0);
  return { dias, anios: Math.floor(meses / 12), meses: meses % 12 };
}

export function edadEnPalabras(mascota: Pick<Mascota, 'nacimiento'>, dia: string): string | null {
  const edad = edadDe(mascota, dia);
  if (!edad) return null;
  const { dias, anios, meses } = edad;
  if (dias < 31) return cuantos(Math.max(1, Math.round(dias / 7)), 'semana', 'semanas');
  const deMeses = cuantos(meses, 'mes', 'meses');
  if (!anios) return deMeses;
  return `${cuantos(anios, 'año', 'años')}${meses ? ` y ${deMeses}` : ''}`;
}

export function pesoDe({ peso }: Mascota): { kg: number; iso: string; dif: number | null } | null {
  const pesadas = presentes(peso)
    .filter(({ iso, kg }) => iso && kg > 0)
    .sort(porIso);
  const [antes, ultima] = [pesadas.at(-2), pesadas.at(-1)];
  return ultima
    ? { kg: ultima.kg, iso: ultima.iso, dif: antes ? redondeoA(ultima.kg - antes.kg, 2) : null }
    : null;
}
