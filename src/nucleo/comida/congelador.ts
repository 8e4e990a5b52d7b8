import { difDias, sumaDias } from '../fechas';
import { compara } from '../orden';
import type { Congelado, HuecoPlan, Plan } from '../tipos/comida';
import { HUECOS } from './huecos';
import { AGUANTA_CONGELADO, raciones } from './raciones';

export { AGUANTA_CONGELADO, raciones };

const AVISO = 14;

type Lista = readonly Congelado[];

const cocinado = (entrada: { de?: string; desde?: string }): string => entrada.de || entrada.desde || '';
const suma = (lista: Lista): number => lista.reduce((n, { raciones }) => n + raciones, 0);

export const total = (lista: Lista): number => suma(lista);

export const lasMasViejas = (lista: Lista): Congelado[] =>
  [...lista].sort((a, b) => compara(cocinado(a), cocinado(b)));

interface Entrada {
  r: string;
  raciones: number;
  desde: string;
  /** The day it was cooked, when it was not the day it goes in. */
  de?: string;
  /** The id of a new entry; by default one that no other has. */
  id?: string;
  azar?: () => number;
}

/** Adds portions: to those of the same recipe and cooking day, or as an entry of their own. */
export function meter(
  lista: Lista,
  { r, raciones: n, desde, de = desde, id, azar = Math.random }: Entrada,
): Congelado[] {
  if (!r || !(n > 0)) return [...lista];
  const igual = lista.find(entrada => entrada.r === r && cocinado(entrada) === de);
  if (igual)
    return lista.map(entrada => (entrada === igual ? { ...igual, raciones: igual.raciones + n } : entrada));
  const nuevo = id ?? `cg${desde}-${r}-${azar().toString(36).slice(2, 6)}`;
  return [...lista, { id: nuevo, r, raciones: n, desde, de }];
}

/** Takes portions of a recipe, the oldest first; null when there are not enough. */
export function sacar(lista: Lista, r: string, n = 1): Congelado[] | null {
  if (raciones(lista, r) < n) return null;
  const quedan = new Map<Congelado, number>();
  let faltan = n;
  for (const entrada of lasMasViejas(lista.filter(e => e.r === r))) {
    const saca = Math.min(faltan, entrada.raciones);
    quedan.set(entrada, entrada.raciones - saca);
    faltan -= saca;
  }
  return lista.flatMap(entrada => {
    const resto = quedan.get(entrada) ?? entrada.raciones;
    if (resto === entrada.raciones) return entrada;
    return resto > 0 ? { ...entrada, raciones: resto } : [];
  });
}

export interface Caducidad {
  vence: string;
  /** Days left; negative once past. */
  dias: number;
  estado: 'pasado' | 'pronto' | 'ok';
}

export function caducidad(entrada: { de?: string; desde?: string }, hoy: string): Caducidad {
  const vence = sumaDias(cocinado(entrada), AGUANTA_CONGELADO);
  const dias = difDias(hoy, vence);
  return { vence, dias, estado: dias < 0 ? 'pasado' : dias <= AVISO ? 'pronto' : 'ok' };
}

const pasada = (entrada: Congelado, hoy: string): boolean => caducidad(entrada, hoy).dias < 0;

/** Throws away what has expired of a recipe; `idas` are the portions gone. */
export function tirar(lista: Lista, r: string, hoy: string): { lista: Congelado[]; idas: number } {
  const fuera = lista.filter(entrada => entrada.r === r && pasada(entrada, hoy));
  return { lista: lista.filter(entrada => !fuera.includes(entrada)), idas: suma(fuera) };
}

export interface ResumenCongelado {
  r: string;
  raciones: number;
  /** Its oldest cooking day. */
  de: string;
  /** Portions past their date. */
  pasadas: number;
}

/** One summary a recipe, the one cooked longest ago first. */
export function porReceta(lista: Lista, hoy: string): ResumenCongelado[] {
  const resumenes = new Map<string, ResumenCongelado>();
  for (const entrada of lasMasViejas(lista)) {
    const resumen = resumenes.get(entrada.r) ?? {
      r: entrada.r,
      raciones: 0,
      de: cocinado(entrada),
      pasadas: 0,
    };
    resumen.raciones += entrada.raciones;
    if (pasada(entrada, hoy)) resumen.pasadas += entrada.raciones;
    resumenes.set(entrada.r, resumen);
  }
  return [...resumenes.values()];
}

/** Portions free to propose, by recipe: how many, and the oldest day they were cooked. */
export type Libres = Map<string, { raciones: number; de: string }>;

export function disponible(lista: Lista, hoy: string): Libres {
  const vivas = lista.filter(entrada => !pasada(entrada, hoy));
  return new Map(porReceta(vivas, hoy).map(({ r, raciones: n, de }) => [r, { raciones: n, de }]));
}

/** Days after which a meal that nobody ticked is no longer asked about. */
const DIAS_POR_SALDAR = 7;

interface Mesa {
  hoy: string;
  comensalesDe: (iso: string) => number;
}

/** The free portions less those that the plan already holds and nobody has eaten. */
export function sinPrometidas(libres: Libres, plan: Plan, { hoy, comensalesDe }: Mesa): Libres {
  const quedan: Libres = new Map(libres);
  const desde = sumaDias(hoy, -DIAS_POR_SALDAR);
  for (const [iso, dia] of Object.entries(plan)) {
    if (iso < desde) continue;
    for (const hueco of Object.values(dia)) {
      const porComer = hueco?.congelada && !hueco.comido && !hueco.tomado?.sacadas;
      const libre = porComer && hueco.r ? quedan.get(hueco.r) : undefined;
      if (!libre) continue;
      const raciones = libre.raciones - comensalesDe(iso);
      if (raciones > 0) quedan.set(hueco!.r!, { ...libre, raciones });
      else quedan.delete(hueco!.r!);
    }
  }
  return quedan;
}

interface Comida {
  /** The date of the slot. */
  iso: string;
  comensales: number;
  hoy: string;
}

/**
 * The freezer once a slot is marked eaten: the portions that its dish freezes go in, a frozen portion comes
 * out. The slot remembers what moved, and moves nothing twice. Without enough portions nothing does.
 */
export function alComer(lista: Lista, hueco: HuecoPlan, { iso, comensales, hoy }: Comida): Congelado[] {
  const { r, sobras, congelada, congelar: n = 0, tomado } = hueco;
  if (tomado?.metidas || tomado?.sacadas) return [...lista];
  if (r && n > 0 && !sobras) {
    hueco.tomado = { ...tomado, metidas: n };
    // By dish and day: another phone of the home may have put the same ones in.
    const id = `cg${iso}-${r}`;
    return lista.some(entrada => entrada.id === id)
      ? [...lista]
      : meter(lista, { id, r, raciones: n, desde: hoy, de: iso });
  }
  if (!r || !congelada) return [...lista];
  const quedan = sacar(lista, r, comensales);
  const resto = new Map((quedan ?? lista).map(entrada => [entrada.id, entrada.raciones]));
  const sacadas = lista.flatMap(({ id, raciones: habia, desde, de }) => {
    const salen = habia - (resto.get(id) ?? 0);
    return salen > 0 ? { raciones: salen, desde, de } : [];
  });
  hueco.tomado = { ...hueco.tomado, sacadas };
  return quedan ?? [...lista];
}

const porSaldar = ({ congelar = 0, sobras, congelada, comido, fuera, tarde, tomado }: HuecoPlan): boolean =>
  (sobras ? !!congelada : congelar > 0) && !comido && !fuera && !tarde && !tomado;

/** The freezer once some days are over: what nobody ticked of them was eaten all the same. The same list if nothing was. */
export function alPasarDias<L extends Lista>(
  lista: L,
  plan: Plan,
  { hoy, comensalesDe }: Mesa,
): L | Congelado[] {
  let queda: L | Congelado[] = lista;
  for (let n = DIAS_POR_SALDAR; n > 0; n--) {
    const iso = sumaDias(hoy, -n);
    for (const id of HUECOS) {
      const hueco = plan[iso]?.[id];
      if (hueco && porSaldar(hueco))
        queda = alComer(queda, hueco, { iso, comensales: comensalesDe(iso), hoy });
    }
  }
  return queda;
}

/** The freezer once that mark is taken back. One made before there was a record counts what it would be now. */
export function alNoComer(lista: Lista, hueco: HuecoPlan, { iso, comensales, hoy }: Comida): Congelado[] {
  const { r, sobras, congelada, congelar: n = 0, tomado } = hueco;
  if (!r) return [...lista];
  const { metidas, sacadas } = tomado ?? {};
  if (tomado) {
    delete tomado.metidas;
    delete tomado.sacadas;
  }
  if (metidas) {
    const deEseDia = (entrada: Congelado) => entrada.r === r && cocinado(entrada) === iso;
    const quedan = sacar(lista.filter(deEseDia), r, metidas);
    return quedan ? [...lista.filter(entrada => !deEseDia(entrada)), ...quedan] : [...lista];
  }
  if (sacadas)
    return sacadas.reduce<Congelado[]>((van, porcion) => meter(van, { r, ...porcion }), [...lista]);
  if (tomado) return [...lista];
  if (n > 0 && !sobras) return sacar(lista, r, n) ?? [...lista];
  if (!congelada) return [...lista];
  return meter(lista, { r, raciones: comensales, desde: hoy, de: hueco.de || hoy });
}
