// Builds what is going to ring, whole, from the document as it is now.

import { AVISOS, type CalendarioAvisos, porMarcar, receta, S } from '../../cascara';
import { HORA_DIARIO } from '../../estado';
import {
  type Aviso,
  type AvisoDiario,
  type Cola,
  type Manana,
  montarCola,
  numerar,
} from '../../nucleo/avisos/cola';
import { CLASES_AVISO } from '../../nucleo/avisos/familias';
import { ET_HUECO, yaPaso } from '../../nucleo/comida/planificador';
import {
  aISOEn,
  aISOMadrid,
  diasSeguidos,
  enMinutos,
  horaMadrid,
  instanteEn,
  sumaDias,
} from '../../nucleo/fechas';
import { cuantos, listar } from '../../nucleo/formato';
import { anotarUnaVez } from '../../nucleo/registro';
import { AMANECE } from '../../nucleo/salud/tomas';
import type { AvisoPuesto } from '../../nucleo/tipos/hogar';
import { notaPorQueNo } from '../comida/servicios';
import { porGastar } from '../despensa/servicios';
import { tareasDeHoy } from '../tareas/servicios';
import { viajeDe, zonaDeDia } from '../viajes/servicios';
import { horaDeLevantarse } from './despertar';

function calendario(ahora: number): CalendarioAvisos {
  const hoy = aISOMadrid(ahora);
  const esDeNoche = horaMadrid(ahora) < AMANECE;
  // Many ask for the same hours, and each takes its time to be found.
  const instantes = new Map<string, Date | null>();
  const instante = (iso: string, hora: string) => {
    const clave = `${iso} ${hora}`;
    if (!instantes.has(clave)) instantes.set(clave, instanteEn(iso, hora, zonaDeDia(iso, hora)));
    return instantes.get(clave);
  };
  return {
    ahora,
    hoy,
    dias: cuantos => diasSeguidos(hoy, cuantos),
    noches: cuantos => [...(esDeNoche ? [sumaDias(hoy, -1)] : []), ...diasSeguidos(hoy, cuantos)],
    en: (iso, hora, minutosAntes = 0) => {
      const at = hora && instante(iso, hora);
      return at ? new Date(at.getTime() - minutosAntes * 60_000) : null;
    },
  };
}

/** The date where one will be at that instant. */
const diaDe = (at: Date): string => aISOEn(at, zonaDeDia(aISOMadrid(at), horaMadrid(at)));

/** What the notice of the morning tells of a day. */
export function resumenDelDia(iso: string, hora = HORA_DIARIO): string {
  const hueco = yaPaso('comida', enMinutos(hora)) ? 'cena' : 'comida';
  const { r: plato, fuera } = S.plan[iso]?.[hueco] ?? {};
  const comida = plato && !fuera && receta(plato)?.nombre;
  const tareas = tareasDeHoy(iso).filter(({ hecha }) => !hecha).length;
  const gasta = viajeDe(iso) ? [] : porGastar(2, iso);
  const partes = [
    gasta.length && `Gasta ${listar(gasta)}`,
    comida && `${ET_HUECO[hueco]}: ${comida}${notaPorQueNo(iso, hueco)}`,
    tareas && cuantos(tareas, 'tarea de casa', 'tareas de casa'),
  ].filter(Boolean);
  return partes.join(' · ') || porMarcar(iso) || 'Hoy no hay nada pendiente.';
}

export interface ColaPendiente extends Cola {
  /** Why a kind of notice is missing. */
  fallos: unknown[];
  /** What rings only once: key → instant. */
  unicos: Record<string, number>;
  /** What rings once more: key → instant. */
  otraVez: Record<string, number>;
}

/** What the phone was told to ring, and has rung by now. */
export const loQueSono = (ahora: number): AvisoPuesto[] =>
  (S.avisos.puestos ?? []).filter(({ at }) => at < ahora);

/** Tries something: one bad record silences its own kind only. */
type Intenta = <T>(donde: string, hace: () => T, siNo: T) => T;

/** The mornings to come, each with its own hour and its own day: a week may pass before the app is opened again. */
function mananas(ahora: number, intenta: Intenta): Manana[] {
  const hoy = aISOMadrid(ahora);
  const horaDe = (iso: string) => intenta('despertar', () => horaDeLevantarse(iso), HORA_DIARIO);
  const primera = horaMadrid(ahora) < horaDe(hoy) ? hoy : sumaDias(hoy, 1);
  return diasSeguidos(primera, 7).map(iso => {
    const hora = horaDe(iso);
    return { iso, hora, body: intenta('diario', () => resumenDelDia(iso, hora), '') };
  });
}

/** The queue that should be waiting on the phone, which holds those ids now. It schedules nothing. */
export function avisosPendientes(ahora = Date.now(), enElMovil?: ReadonlySet<number>): ColaPendiente {
  const dias = calendario(ahora);
  const sonados = loQueSono(ahora);
  const { luego, ultimos } = S.avisos;
  const fallos: unknown[] = [];
  const intenta: Intenta = (donde, hace, siNo) => {
    try {
      return hace();
    } catch (error) {
      anotarUnaVez(`avisos:${donde}`, error);
      fallos.push(error);
      return siNo;
    }
  };

  const avisos = CLASES_AVISO.flatMap(clase => {
    const familia = AVISOS.get(clase);
    const suenan = familia?.suenan;
    if (!suenan) return [];
    const opciones = { ...familia, luego, ahora, diaDe, sonados, ultimos, enElMovil };
    return intenta<Aviso[]>(clase, () => numerar(clase, suenan(dias), opciones), []);
  });
  const [primera, ...despues] = mananas(ahora, intenta) as [Manana, ...Manana[]];
  const diario: AvisoDiario = {
    id: 1,
    title: 'Olva',
    hora: primera.hora,
    body: primera.body,
    extra: { tipo: 'diario', ir: { panel: 'hoy' } },
  };
  const temporizadores = S.temporizadores?.length;

  const instantes = (cuales: (aviso: Aviso) => unknown) =>
    Object.fromEntries(
      avisos.filter(cuales).flatMap(({ extra, at }) => (extra.clave ? [[extra.clave, at.getTime()]] : [])),
    );
  return {
    ...montarCola(diario, avisos, { hoy: primera.iso, despues, temporizadores, sonados }),
    fallos,
    unicos: instantes(({ extra }) => extra.unaVez),
    otraVez: instantes(({ otraVez }) => otraVez),
  };
}
