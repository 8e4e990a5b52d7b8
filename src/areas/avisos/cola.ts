// Builds what is going to ring, whole, from the document as it is now.

import { AVISOS, type CalendarioAvisos, porMarcar, receta, S } from '../../cascara';
import { type Aviso, type AvisoDiario, type Cola, montarCola, numerar } from '../../nucleo/avisos/cola';
import { CLASES_AVISO } from '../../nucleo/avisos/familias';
import { ET_HUECO, yaPaso } from '../../nucleo/comida/planificador';
import { aISOEn, aISOMadrid, enMinutos, horaMadrid, instanteEn, sumaDias } from '../../nucleo/fechas';
import { cuantos, listar } from '../../nucleo/formato';
import { anotarUnaVez } from '../../nucleo/registro';
import type { AvisoPuesto } from '../../nucleo/tipos/hogar';
import { porGastar } from '../despensa/servicios';
import { esTareaMia, tareasDeHoy } from '../tareas/servicios';
import { viajeDe, zonaDeDia } from '../viajes/servicios';
import { horaDeLevantarse } from './despertar';

const FIN_DE_LA_NOCHE = '05:00';

const desde = (dia: string, cuantos: number) => Array.from({ length: cuantos }, (_, n) => sumaDias(dia, n));

function calendario(ahora: number): CalendarioAvisos {
  const hoy = aISOMadrid(ahora);
  const esDeNoche = horaMadrid(ahora) < FIN_DE_LA_NOCHE;
  return {
    ahora,
    hoy,
    dias: cuantos => desde(hoy, cuantos),
    noches: cuantos => [...(esDeNoche ? [sumaDias(hoy, -1)] : []), ...desde(hoy, cuantos)],
    en: (iso, hora, minutosAntes = 0) => {
      const at = hora ? instanteEn(iso, hora, zonaDeDia(iso, hora)) : null;
      return at && new Date(at.getTime() - minutosAntes * 60_000);
    },
  };
}

/** The date where one will be at that instant. */
const diaDe = (at: Date): string => aISOEn(at, zonaDeDia(aISOMadrid(at), horaMadrid(at)));

/** What the notice of the morning tells of a day. */
export function resumenDelDia(iso: string, hora = '08:30'): string {
  const hueco = yaPaso('comida', enMinutos(hora)) ? 'cena' : 'comida';
  const { r: plato, fuera } = S.plan[iso]?.[hueco] ?? {};
  const comida = plato && !fuera && receta(plato)?.nombre;
  const tareas = tareasDeHoy(iso).filter(({ t, hecha }) => !hecha && esTareaMia(t.id)).length;
  const gasta = viajeDe(iso) ? [] : porGastar(2, iso);
  const partes = [
    gasta.length && `Gasta ${listar(gasta)}`,
    comida && `${ET_HUECO[hueco]}: ${comida}`,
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

/** The queue that should be waiting on the phone. It schedules nothing. */
export function avisosPendientes(ahora = Date.now()): ColaPendiente {
  const dias = calendario(ahora);
  const sonados = loQueSono(ahora);
  const fallos: unknown[] = [];
  // One bad record silences its own kind only.
  const intenta = <T>(donde: string, hace: () => T, siNo: T): T => {
    try {
      return hace();
    } catch (error) {
      anotarUnaVez(`avisos:${donde}`, error);
      fallos.push(error);
      return siNo;
    }
  };

  const avisos: Aviso[] = CLASES_AVISO.flatMap(clase => {
    const familia = AVISOS.get(clase);
    const suenan = familia?.suenan;
    if (!suenan) return [];
    const { luego, ultimos } = S.avisos;
    const opciones = { ...familia, luego, ahora, diaDe, sonados, ultimos };
    return intenta(clase, () => numerar(clase, suenan(dias), opciones), []);
  });

  const hora = intenta('despertar', () => horaDeLevantarse(), '08:30');
  // The day on which it rings next, which is the one that it tells of.
  const suDia = horaMadrid(ahora) < hora ? dias.hoy : sumaDias(dias.hoy, 1);
  const resumen = (iso: string, a: string) => intenta('diario', () => resumenDelDia(iso, a), '');
  const diario: AvisoDiario = {
    id: 1,
    title: 'Olva',
    hora,
    body: resumen(suDia, hora),
    extra: { tipo: 'diario', ir: { panel: 'hoy' } },
  };
  // A week may pass before the app is opened again: each morning tells of its own day, at its own hour.
  const despues = desde(sumaDias(suDia, 1), 6).map(iso => {
    const suHora = intenta('despertar', () => horaDeLevantarse(iso), '08:30');
    return { iso, hora: suHora, body: resumen(iso, suHora) };
  });
  const temporizadores = S.temporizadores?.length;
  const cola = montarCola(diario, avisos, { hoy: suDia, despues, temporizadores, sonados });
  const instantes = (cuales: (aviso: Aviso) => unknown) =>
    Object.fromEntries(
      avisos.filter(cuales).flatMap(({ extra, at }) => (extra.clave ? [[extra.clave, at.getTime()]] : [])),
    );
  return {
    ...cola,
    fallos,
    unicos: instantes(({ extra }) => extra.unaVez),
    otraVez: instantes(({ otraVez }) => otraVez),
  };
}
