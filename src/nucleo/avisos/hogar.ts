// What the things of a home ring for: vehicles, papers, plants, animals, birthdays. Their areas bring the records.

import { cuando, difDias, elCuando, fechaClara, sumaDias } from '../fechas';
import { num } from '../formato';
import { comoSeLlama, fechasDeAviso, ideaPara, type PreguntaRegalo, type Proximo } from '../hogar/cumples';
import type { SanidadPendiente } from '../hogar/mascotas';
import type { VencePapel } from '../hogar/papeles';
import type { PlantaCon } from '../hogar/plantas';
import type { VenceVehiculo } from '../hogar/vehiculos';
import type { CalendarioAvisos, Suena } from './cola';

type En = Pick<CalendarioAvisos, 'en' | 'hoy'>;
const A_LAS = '09:00';
const ANTES = 30;
/** The day so many days ahead; once that has gone by, the eve: what was noted late rings too. */
function diaDeAviso(fecha: string, antes: number, hoy: string): string {
  const iso = sumaDias(fecha, -antes);
  return iso < hoy ? sumaDias(fecha, -1) : iso;
}

/** `vencen`: every milestone to come, the nearest first. */
export const avisosDeVehiculos = (vencen: readonly VenceVehiculo[], { en, hoy }: En): Suena[] =>
  vencen.flatMap(({ v, p, e: { vence, dias, por, faltanKm = 0 }, tipo }) => {
    if (!vence || dias === null) return [];
    const iso = diaDeAviso(vence, p.aviso || ANTES, hoy);
    const quedan = (dia: string) =>
      por === 'km' && dias > 0
        ? ` · te quedan ${num(Math.round((faltanKm * difDias(dia, vence)) / dias))} km`
        : '';
    return {
      title: `${tipo.nombre} · ${v.nombre}`,
      body: dia => `Toca ${elCuando(vence, dia)}${quedan(dia)}`,
      enElDiario: `${tipo.nombre} · ${v.nombre}: toca el ${fechaClara(vence, hoy)}`,
      at: en(iso, A_LAS),
      extra: {
        clave: `coche:${v.id}:${p.tipo}`,
        iso,
        coche: { v: v.id, k: p.tipo },
        ir: { pantalla: 'mod-coche' },
      },
    };
  });

const PAPELES: Readonly<Record<VencePapel['clase'], readonly [que: string, antes: number, tab: string]>> = {
  permanencia: ['La permanencia acaba', ANTES, 'contratos'],
  renovacion: ['Renueva', 7, 'contratos'],
  garantia: ['La garantía acaba', ANTES, 'garantias'],
};

/** `vencen`: what ends or renews within sixty days. */
export const avisosDePapeles = (vencen: readonly VencePapel[], { en, hoy }: En): Suena[] =>
  vencen.map(({ clase, nombre, fecha }) => {
    const [que, antes, tab] = PAPELES[clase];
    const iso = diaDeAviso(fecha, antes, hoy);
    return {
      title: nombre,
      body: dia => `${que} ${elCuando(fecha, dia)}`,
      at: en(iso, A_LAS),
      enElDiario: `${nombre}: ${que.toLowerCase()} el ${fechaClara(fecha, hoy)}`,
      extra: { iso, ir: { pantalla: 'mod-papeles', tab } },
    };
  });

/** One a day for all plants. `porRegar`: those due on a day or before it; none while nobody is at home. */
export const avisosDeRiego = (
  porRegar: (iso: string) => readonly PlantaCon<{ estado: string; dias: number | null }>[],
  { en, dias }: Pick<CalendarioAvisos, 'en' | 'dias'>,
): Suena[] =>
  dias(7).flatMap(iso => {
    const plantas = porRegar(iso)
      .filter(({ e }) => e.estado === 'urgente' || e.dias === 0)
      .map(({ p }) => p);
    const [una, ...otras] = plantas;
    if (!una) return [];
    const nombres = plantas.slice(0, 4).map(({ nombre }) => nombre);
    return {
      title: otras.length ? `${plantas.length} plantas piden agua` : una.nombre,
      body: otras.length ? nombres.join(', ') : 'Le toca riego',
      enElDiario: `Regar: ${nombres.join(', ')}`,
      at: en(iso, A_LAS),
      extra: {
        clave: `riego:${iso}`,
        iso,
        plantas: plantas.map(({ id }) => id),
        ir: { pantalla: 'mod-seres', tab: 'plantas', destello: `p:${una.id}` },
      },
    };
  });

/** `pendiente`: everything in the health books that has a date, the nearest first. */
export const avisosDeCartilla = (pendiente: readonly SanidadPendiente[], { en, hoy }: En): Suena[] =>
  pendiente.flatMap(({ m, item, e: { vence } }) => {
    if (!vence) return [];
    const iso = diaDeAviso(vence, item.aviso || ANTES, hoy);
    return {
      title: `${item.nombre} · ${m.nombre}`,
      body: dia => `Toca ${elCuando(vence, dia)}`,
      enElDiario: `${item.nombre} · ${m.nombre}: toca el ${fechaClara(vence, hoy)}`,
      at: en(iso, A_LAS),
      extra: {
        clave: `cartilla:${m.id}:${item.id}`,
        iso,
        mascota: { id: m.id, k: item.id },
        ir: { pantalla: 'mod-seres', tab: 'animales' },
      },
    };
  });

/** How an occasion is told, before its day and on it. */
function dichoDe({ p, fecha, edad }: Proximo, hoy: string) {
  const nombre = comoSeLlama(p);
  const dia = fechaClara(fecha, hoy);
  if (p.festivo)
    return { pronto: nombre, eseDia: `Hoy: ${nombre}`, felicita: '', enElDiario: `${nombre}: el ${dia}` };
  return {
    pronto: `${nombre} cumple pronto`,
    eseDia: `Hoy cumple ${nombre}`,
    felicita: edad === null ? 'Felicítale' : `Cumple ${edad}`,
    enElDiario: `${nombre} cumple${edad === null ? '' : ` ${edad}`} el ${dia}`,
  };
}

/** On the day, and as many days ahead as each person's record says, or else `antes`. */
export const avisosDeCumples = (
  proximos: readonly Proximo[],
  { en, hoy }: Pick<CalendarioAvisos, 'en' | 'hoy'>,
  antes = 3,
): Suena[] =>
  proximos.flatMap(proximo => {
    const { p, fecha } = proximo;
    const { pronto, eseDia, felicita, enElDiario } = dichoDe(proximo, hoy);
    const regalo = ideaPara(p, fecha);
    return fechasDeAviso(p, hoy, antes)
      .filter(iso => difDias(hoy, iso) <= 30)
      .map(iso => ({
        title: iso === fecha ? eseDia : pronto,
        body: iso === fecha ? felicita : `${cuando(fecha, iso)}${regalo && ` · ${regalo}`}`,
        enElDiario,
        at: en(iso, A_LAS),
        extra: { iso, ir: { pantalla: 'mod-cumples', destello: `cu:${p.idMano ?? p.id}` } },
      }));
  });

/**
 * `preguntas`: the presents that nobody has thought of yet, the nearest first. One notice asks for all, at ten: also on
 * the next day, for whoever opens the app in the evenings.
 */
export const avisoDeRegalo = (preguntas: readonly PreguntaRegalo[], { en, hoy }: En): Suena[] =>
  [hoy, sumaDias(hoy, 1)].flatMap(iso => {
    const [primera, ...otras] = preguntas.filter(({ fecha }) => fecha >= iso);
    if (!primera) return [];
    const { p, fecha, clave } = primera;
    const que = (p.origen === 'festivo' && p.que) || 'Su cumpleaños';
    return {
      title: `¿Le compras algo a ${p.nombre}?`,
      body: (dia: string) =>
        `${que} es ${elCuando(fecha, dia)}${otras.length ? ` · y ${otras.length} más` : ''}`,
      at: en(iso, '10:00'),
      extra: { clave: `regalo:${clave}`, iso, regalo: clave, ir: { pantalla: 'mod-cumples' } },
    };
  });
