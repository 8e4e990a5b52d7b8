// Series, films and books, and which of them fit tonight.

import { minutoFinal } from '../agenda/eventos';
import { difDias, enMinutos } from '../fechas';
import { type Lista, presentes } from '../listas';
import type { EventoDia } from '../tipos/casa';
import type { TituloOcio } from '../tipos/modulos';

type Tipo = TituloOcio['tipo'];
type Estado = TituloOcio['estado'];

export const TIPOS: readonly { id: Tipo; nombre: string; minutos: number }[] = [
  { id: 'serie', nombre: 'Serie', minutos: 50 },
  { id: 'peli', nombre: 'Película', minutos: 120 },
  { id: 'libro', nombre: 'Libro', minutos: 20 },
];
export const ESTADOS: readonly { id: Estado; nombre: string }[] = [
  { id: 'quiero', nombre: 'Quiero' },
  { id: 'enCurso', nombre: 'En curso' },
  { id: 'visto', nombre: 'Terminado' },
  { id: 'dejado', nombre: 'Dejado' },
];

export const minutosDe = ({ tipo, minutos }: Pick<TituloOcio, 'tipo' | 'minutos'>): number =>
  Number(minutos) || TIPOS.find(({ id }) => id === tipo)?.minutos || 60;

export const idNuevo = (ahora = Date.now()): string => `oc${ahora.toString(36)}`;

const texto = (valor: unknown): string => (valor == null ? '' : String(valor).trim());

export function normaliza(de: Partial<Record<keyof TituloOcio, unknown>>, ahora = Date.now()): TituloOcio {
  const nota = Math.round(Number(de.nota));
  const minutos = Number(de.minutos);
  return {
    id: texto(de.id) || idNuevo(ahora),
    tipo: TIPOS.find(({ id }) => id === de.tipo)?.id ?? 'peli',
    estado: ESTADOS.find(({ id }) => id === de.estado)?.id ?? 'quiero',
    nombre: texto(de.nombre),
    nota: nota >= 1 && nota <= 5 ? nota : null,
    progreso: texto(de.progreso),
    minutos: minutos > 0 ? Math.round(minutos) : null,
    desde: texto(de.desde),
    hasta: texto(de.hasta),
    notas: texto(de.notas),
    quien: texto(de.quien),
    con: Array.isArray(de.con) ? de.con.filter(Boolean) : [],
  };
}

const en = (estado: Estado) => (titulos: Lista<TituloOcio>) =>
  presentes(titulos).filter(titulo => titulo.estado === estado);
export const enCurso = en('enCurso');
export const pendientes = en('quiero');
export const terminados = en('visto');

export const minutosLibres = ({ ocupadosTarde = 0, desdeMin = 1200, hastaMin = 1440 } = {}): number =>
  Math.max(0, hastaMin - desdeMin - (Number(ocupadosTarde) || 0));

const OCHO = 20 * 60;
const MEDIANOCHE = 24 * 60;

/** What is left of the evening at `ahora`, from eight to midnight, with those events in it. */
export function librePorLaTardeCon(eventos: readonly EventoDia[], ahora: string): number {
  const desdeMin = Math.max(OCHO, enMinutos(ahora));
  const ocupadosTarde = eventos.reduce((suma, ev) => {
    if (!ev.hora || ev.todoElDia) return suma;
    const empieza = enMinutos(ev.hora);
    const acaba = minutoFinal(ev) ?? empieza + (empieza < OCHO ? 0 : 60);
    return suma + Math.max(0, Math.min(MEDIANOCHE, acaba) - Math.max(desdeMin, empieza));
  }, 0);
  return minutosLibres({ ocupadosTarde, desdeMin });
}

export interface OpcionesHoy {
  libres?: number;
  hoy?: string;
  /** Who redeemed tonight's choice. */
  canje?: { uid: string } | null;
  azar?: () => number;
  n?: number;
}
export function queVerHoy(
  titulos: Lista<TituloOcio>,
  { libres = 240, hoy = '', canje = null, azar = () => 0.5, n = 3 }: OpcionesHoy = {},
): { lista: TituloOcio[]; porque: '' | 'nada apuntado' | 'no cabe' } {
  const candidatos = presentes(titulos).filter(
    ({ nombre, estado }) => nombre && (estado === 'quiero' || estado === 'enCurso'),
  );
  if (!candidatos.length) return { lista: [], porque: 'nada apuntado' };
  const caben = candidatos.filter(titulo => minutosDe(titulo) <= libres);
  if (!caben.length) return { lista: [], porque: 'no cabe' };
  const puntos = (t: TituloOcio): number => {
    const deQuienCanjea = !!canje?.uid && (t.quien === canje.uid || t.con?.includes(canje.uid));
    const espera = hoy && t.desde && t.desde < hoy ? Math.min(60, difDias(t.desde, hoy)) / 6 : 0;
    return (
      (t.estado === 'enCurso' ? 30 : 0) +
      (deQuienCanjea ? 100 : 0) +
      espera -
      (t.tipo === 'libro' ? 5 : 0) +
      azar() * 4
    );
  };
  const lista = caben
    .map(titulo => ({ titulo, pts: puntos(titulo) }))
    .sort((a, b) => b.pts - a.pts)
    .slice(0, n)
    .map(({ titulo }) => titulo);
  return { lista, porque: '' };
}

export const resumen = (titulos: Lista<TituloOcio>) => ({
  total: presentes(titulos).length,
  enCurso: enCurso(titulos).length,
  pendientes: pendientes(titulos).length,
  terminados: terminados(titulos).length,
});
