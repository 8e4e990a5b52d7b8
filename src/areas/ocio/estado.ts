import { S, vecinos } from '../../cascara';
import { azarDelDia } from '../../nucleo/azar';
import { horaAhora, hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/ocio';
import type { EventoDia } from '../../nucleo/tipos/casa';
import type { TituloOcio } from '../../nucleo/tipos/modulos';
import { canjePeliDeHoy } from '../hogar/servicios';

export const titulosOcio = (): TituloOcio[] => S.ocio?.titulos ?? [];
export const tituloOcio = (id: string | undefined): TituloOcio | undefined =>
  titulosOcio().find(titulo => titulo.id === id);

export function resumenOcio(): string {
  const { total, enCurso, pendientes, terminados } = nucleo.resumen(titulosOcio());
  if (!total) return 'Nada apuntado';
  const partes = [enCurso && `${enCurso} a medias`, pendientes && `${pendientes} por ver`].filter(Boolean);
  return partes.join(' · ') || cuantos(terminados, 'terminado', 'terminados');
}

const OCHO = 20 * 60;
const MEDIANOCHE = 24 * 60;
const minutosDelDia = (hora: string): number => Number(hora.slice(0, 2)) * 60 + Number(hora.slice(3));

/** What is left of the evening at `ahora`, from eight to midnight, with those events in it. */
export function librePorLaTardeCon(eventos: readonly EventoDia[], ahora: string): number {
  const desdeMin = Math.max(OCHO, minutosDelDia(ahora));
  const ocupadosTarde = eventos.reduce((suma, { hora, hasta: fin, todoElDia }) => {
    if (!hora || todoElDia) return suma;
    const empieza = minutosDelDia(hora);
    const acaba = fin ? minutosDelDia(fin) : empieza + 60;
    // What ends before it begins ends after midnight.
    const tope = Math.min(MEDIANOCHE, acaba < empieza ? MEDIANOCHE : acaba);
    return suma + Math.max(0, tope - Math.max(desdeMin, empieza));
  }, 0);
  return nucleo.minutosLibres({ ocupadosTarde, desdeMin });
}

export const librePorLaTarde = (): number =>
  librePorLaTardeCon(vecinos.eventosDe?.(hoyISO()) ?? [], horaAhora());

/** Tonight's proposals: the same until tomorrow, so that choosing is easier, not harder. */
export const queVerHoy = (libres = librePorLaTarde()) =>
  nucleo.queVerHoy(titulosOcio(), {
    ...{ libres, hoy: hoyISO(), azar: azarDelDia(hoyISO()) },
    canje: canjePeliDeHoy(),
  });
