// The diary as a notebook: which of its days are printed and how they are grouped, and the facts that a page begins with.

import { aFecha, difDias, fechaLarga, MESES, mesDe, sumaDias } from '../fechas';
import { cuantos, listar, mayuscula } from '../formato';
import { porClave } from '../listas';
import { mesDeISO } from '../meses';
import type { EntradaDiario } from '../tipos/modulos';

export { listar };

export type Diario = Readonly<Record<string, EntradaDiario>>;

export interface Animo {
  id: string;
  nombre: string;
  icono: string;
}
export const ANIMOS: readonly Animo[] = [
  { id: 'bien', nombre: 'Bien', icono: 'sol' },
  { id: 'normal', nombre: 'Normal', icono: 'automatico' },
  { id: 'cansado', nombre: 'Cansado', icono: 'luna' },
  { id: 'mal', nombre: 'Regular', icono: 'aviso' },
];
export const animoDe = (id: string | undefined): Animo | undefined => ANIMOS.find(animo => animo.id === id);

/** A mood alone does not make a day written. */
export const tieneAlgo = (entrada: EntradaDiario | null | undefined): boolean =>
  !!entrada?.texto?.trim() || !!entrada?.fotos?.length;

export const tituloDia = (dia: string): string => mayuscula(fechaLarga(dia));

export type DiaCuaderno = EntradaDiario & { fecha: string };

const enOrden = (desde: string, hasta: string): [string, string] =>
  desde <= hasta ? [desde, hasta] : [hasta, desde];

export function diasDelCuaderno(diario: Diario, desde: string, hasta: string): DiaCuaderno[] {
  const [primero, ultimo] = enOrden(desde, hasta);
  return Object.keys(diario)
    .filter(fecha => fecha >= primero && fecha <= ultimo && tieneAlgo(diario[fecha]))
    .sort()
    .map(fecha => ({ ...diario[fecha], fecha }));
}

export interface MesCuaderno {
  clave: string;
  /** "marzo de 2026" */
  etiqueta: string;
  dias: DiaCuaderno[];
}
export const porMeses = (dias: readonly DiaCuaderno[]): MesCuaderno[] =>
  [...porClave(dias, ({ fecha }) => mesDeISO(fecha))].map(([clave, delMes]) => ({
    clave,
    etiqueta: `${MESES[mesDe(clave) - 1]} de ${clave.slice(0, 4)}`,
    dias: delMes,
  }));

export function resumen(diario: Diario, desde: string, hasta: string) {
  const dias = diasDelCuaderno(diario, desde, hasta);
  const [primero, ultimo] = enOrden(desde, hasta);
  const abarca = difDias(primero, ultimo) + 1;
  return {
    dias: dias.length,
    fotos: dias.reduce((suma, { fotos }) => suma + (fotos?.length ?? 0), 0),
    palabras: dias.reduce((suma, { texto }) => suma + (texto?.match(/\S+/g)?.length ?? 0), 0),
    abarca,
    vacios: abarca - dias.length,
    desde: primero,
    hasta: ultimo,
    meses: porMeses(dias).length,
  };
}

export const primerDia = (diario: Diario): string | null =>
  Object.keys(diario)
    .filter(dia => tieneAlgo(diario[dia]))
    .sort()[0] ?? null;

/** Two typed dates. One that is empty, or half typed, stands for the first written day, or for today. */
export function fechasDelCuaderno(
  diario: Diario,
  desde: string,
  hasta: string,
  hoy: string,
): [desde: string, hasta: string] {
  const vale = (dia: string) => /^\d{4}-/.test(dia) && dia >= '1900' && !Number.isNaN(aFecha(dia).getTime());
  return [vale(desde) ? desde : (primerDia(diario) ?? hoy), vale(hasta) ? hasta : hoy];
}

export interface Rango {
  id: string;
  nombre: string;
  desde: string;
  hasta: string;
}
export function rangosSugeridos(hoy: string, diario: Diario = {}): Rango[] {
  const mes = `${hoy.slice(0, 7)}-01`;
  const finPasado = sumaDias(mes, -1);
  const anio = `${hoy.slice(0, 4)}-01-01`;
  return [
    { id: 'mes', nombre: 'Este mes', desde: mes, hasta: hoy },
    { id: 'pasado', nombre: 'El mes pasado', desde: `${finPasado.slice(0, 7)}-01`, hasta: finPasado },
    { id: '90', nombre: 'Últimos 3 meses', desde: sumaDias(hoy, -90), hasta: hoy },
    { id: 'anio', nombre: 'Este año', desde: anio, hasta: hoy },
    { id: 'todo', nombre: 'Todo', desde: primerDia(diario) ?? anio, hasta: hoy },
  ];
}

/** What the app knows of a day. What it does not know is missing, never zero. */
export interface Hechos {
  /** Away from home, and on which trip. */
  fuera?: boolean | string;
  comidas?: readonly string[];
  sueno?: string | null;
  energia?: number | null;
  tareas?: number;
  eventos?: readonly string[];
  gasto?: string | null;
}

export const TOPE_LINEAS = 5;

/** A few sentences to begin a page with; nothing when there is but one thing to say. */
export function esqueleto({
  fuera,
  comidas = [],
  sueno,
  energia,
  tareas = 0,
  eventos = [],
  gasto,
}: Hechos = {}): string {
  const frases = [
    fuera && `Fuera de casa${typeof fuera === 'string' ? `, en ${fuera}` : ''}.`,
    comidas.length > 0 && `Comiste ${listar(comidas)}.`,
    sueno && `Dormiste ${sueno}.`,
    energia != null && `Energía ${energia}.`,
    tareas > 0 && `${cuantos(tareas, 'tarea', 'tareas')} de casa.`,
    eventos.length > 0 && `${listar(eventos)}.`,
    gasto && `Gastaste ${gasto}.`,
  ].filter(frase => typeof frase === 'string' && frase);
  return frases.length < 2 ? '' : frases.slice(0, TOPE_LINEAS).join(' ');
}
