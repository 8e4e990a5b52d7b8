// One session, told by up to four sources, counts once.

import { porClave } from '../../listas';
import { compara } from '../../orden';
import type { EntrenoHC, Sesion } from '../../tipos/cuidados';
import { nombreEntreno, SIN_NOMBRE } from '../entrenos';
import { minutosHora } from './agenda';

/** What a workout of the phone is to the plan. */
export const tipoDeSalud = (tipo: string): 'correr' | 'gimnasio' | 'otro' => {
  if (/run|correr|jog/i.test(tipo)) return 'correr';
  return /strength|weight|pesas|functional/i.test(tipo) ? 'gimnasio' : 'otro';
};

const instante = (texto: string | null) => (texto ? Date.parse(texto) : Number.NaN);
const MARGEN_INICIO = 10;

function esLaMisma(a: EntrenoHC, b: EntrenoHC): boolean {
  if (a.dia !== b.dia) return false;
  const [deA, aA, deB, aB] = [a.inicio, a.fin, b.inicio, b.fin].map(instante) as [
    number,
    number,
    number,
    number,
  ];
  if (![deA, aA, deB, aB].some(Number.isNaN)) return Math.max(deA, deB) < Math.min(aA, aB);
  const [horaA, horaB] = [minutosHora(a.hora), minutosHora(b.hora)];
  return horaA !== null && horaB !== null && Math.abs(horaA - horaB) <= MARGEN_INICIO;
}

/** The longer one, with what only the other knows. */
function juntar(guardada: EntrenoHC, nueva: EntrenoHC): EntrenoHC {
  const [base, otra] = nueva.min > guardada.min ? [nueva, guardada] : [guardada, nueva];
  return {
    ...base,
    kcal: base.kcal ?? otra.kcal ?? null,
    km: base.km ?? otra.km ?? null,
    tipo: tipoDeSalud(base.tipo) === 'otro' && tipoDeSalud(otra.tipo) !== 'otro' ? otra.tipo : base.tipo,
  };
}

/** The phone's workouts without those that two apps wrote. */
export function unicasDeSalud(lista: readonly EntrenoHC[]): EntrenoHC[] {
  const unicas: EntrenoHC[] = [];
  /** Where those of each day stand. */
  const porDia = new Map<string, number[]>();
  for (const nueva of lista) {
    const delDia = porDia.get(nueva.dia) ?? [];
    porDia.set(nueva.dia, delDia);
    const i = delDia.find(cual => esLaMisma(unicas[cual]!, nueva));
    if (i === undefined) delDia.push(unicas.push(nueva) - 1);
    else unicas[i] = juntar(unicas[i]!, nueva);
  }
  return unicas;
}

/** What a device measured, to be matched with what people noted. */
interface Medida {
  tipo: string;
  /** As the phone names the sport. */
  hc?: string;
  inicio: number | null;
  min: number;
}
const MARGEN_MIN = 15;
const MARGEN_HORA = 60;

const casan = (s: Sesion, { tipo, hc }: Medida) => {
  if (s.tipo === tipo || (s.deAgenda && s.hc === hc)) return true;
  // A watch often does not know what one does, and many files do not tell.
  if (s.deStrava && s.tipo === 'otro') return true;
  return tipo === 'otro' && (s.deAgenda || s.deStrava || nombreEntreno(hc) === SIN_NOMBRE);
};

/** How far apart they are, in minutes; null for two different sessions. */
function distancia(s: Sesion, { tipo, hc, inicio, min }: Medida): number | null {
  const dMin = Math.abs((s.min || 0) - min);
  const hora = minutosHora(s.hora);
  if (s.deStrava && hora !== null && inicio !== null) {
    // Both were measured: the same session has most of its time in common.
    const juntos = Math.min(hora + s.min, inicio + min) - Math.max(hora, inicio);
    return 2 * juntos >= Math.min(s.min, min) ? Math.abs(hora - inicio) : null;
  }
  const aMano = !s.deAgenda;
  let dHora: number | null = null;
  if (hora !== null && inicio !== null) {
    dHora = Math.abs(hora - inicio);
    // Marked as done by hand, it has the hour of the mark.
    if (aMano) dHora = Math.min(dHora, Math.abs(hora - inicio - min));
  }
  // Without a name, only the same time tells that it is the same.
  if (aMano && s.tipo !== tipo) return dHora !== null && Math.max(dHora, dMin) <= MARGEN_MIN ? dHora : null;
  const deOtraHora = dHora !== null && s.deAgenda && s.tipo !== tipo && s.hc !== hc;
  const cerca =
    (dMin <= MARGEN_MIN && !deOtraHora) ||
    (dHora !== null && dHora <= MARGEN_HORA) ||
    (!s.hora && s.tipo === tipo);
  return cerca ? (dHora ?? dMin) : null;
}

/** The nearest of that day's sessions that can be the measured one. */
function laMasCercana(sesiones: Iterable<Sesion>, medida: Medida): Sesion | null {
  let mejor: { s: Sesion; d: number } | null = null;
  for (const s of sesiones) {
    const d = casan(s, medida) ? distancia(s, medida) : null;
    if (d !== null && (!mejor || d < mejor.d)) mejor = { s, d };
  }
  return mejor?.s ?? null;
}

const lejos = (a?: number | null, b?: number | null): boolean =>
  !!a && !!b && Math.min(a, b) < 0.75 * Math.max(a, b);

/** Who noted far fewer kilometres than were measured, or far more, went out twice; in the same time, it was a guess. */
const otroCamino = (a: Sesion, b: Sesion): boolean => lejos(a.km, b.km) && lejos(a.min, b.min);

/** Those of a day, without what was noted by hand or in the agenda of a session that Strava or a file measured. */
function sinMedidas(propias: readonly Sesion[]): Sesion[] {
  const notadas = new Set(propias.filter(s => !s.deStrava));
  const lista = propias.map(s => {
    const { tipo, min } = s;
    const suyas = [...notadas].filter(una => !otroCamino(una, s));
    const notada = s.deStrava && laMasCercana(suyas, { tipo, min, inicio: minutosHora(s.hora) });
    if (!notada) return s;
    notadas.delete(notada);
    return deTipo(s, notada.tipo);
  });
  return lista.filter(s => s.deStrava || notadas.has(s));
}

/** Who does not know the sport has it from who does. */
const deTipo = (s: Sesion, tipo: string): Sesion => (s.tipo === 'otro' ? { ...s, tipo } : s);

const conMedidas = (s: Sesion, { tipo, kcal, min, km }: EntrenoHC): Sesion =>
  s.deAgenda
    ? { ...s, ...(kcal && { kcal }), ...(min && { min }), ...(km && { km }) }
    : { ...deTipo(s, tipoDeSalud(tipo)), ...(kcal && !s.kcal && { kcal }) };

/** The sessions of a day, and after them its workouts that are none of them. */
function fundirDia(propias: readonly Sesion[], deSalud: readonly EntrenoHC[]): Sesion[] {
  const lista = sinMedidas(propias);
  const libres = new Set(lista);
  const nuevas: Sesion[] = [];
  for (const entreno of deSalud) {
    const { dia: iso, hora, tipo: hc, min, km, kcal } = entreno;
    const tipo = tipoDeSalud(hc);
    const notada = laMasCercana(libres, { tipo, hc, inicio: minutosHora(hora), min });
    if (notada) {
      libres.delete(notada);
      lista[lista.indexOf(notada)] = conMedidas(notada, entreno);
    } else
      nuevas.push({ id: `hc|${iso}|${hora}|${hc}`, iso, tipo, nombre: hc, min, km, kcal, deSalud: true });
  }
  return [...lista, ...nuevas];
}

/**
 * All sessions, newest day first. One's own keep their name, and take from the phone's workouts what they lack;
 * each takes one workout at most.
 */
export function fundirSesiones(propias: readonly Sesion[], deSalud: readonly EntrenoHC[]): Sesion[] {
  const suyas = porClave(propias, s => s.iso);
  const medidos = porClave(unicasDeSalud(deSalud), e => e.dia);
  return [...new Set([...suyas.keys(), ...medidos.keys()])]
    .sort((a, b) => compara(b, a))
    .flatMap(dia => fundirDia(suyas.get(dia) ?? [], medidos.get(dia) ?? []));
}
