import { S } from '../../cascara';
import { azarDelDia } from '../../nucleo/azar';
import { horaAhora, hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/ocio';
import type { TituloOcio } from '../../nucleo/tipos/modulos';
import { canjePeliDeHoy } from '../hogar/servicios';
import { eventosDe } from '../mes/servicios';

export const titulosOcio = (): TituloOcio[] => S.ocio?.titulos ?? [];
export const tituloOcio = (id: string | undefined): TituloOcio | undefined =>
  titulosOcio().find(titulo => titulo.id === id);

export function resumenOcio(): string {
  const { total, enCurso, pendientes, terminados } = nucleo.resumen(titulosOcio());
  if (!total) return 'Nada apuntado';
  const partes = [enCurso && `${enCurso} a medias`, pendientes && `${pendientes} por ver`].filter(Boolean);
  return partes.join(' · ') || cuantos(terminados, 'terminado', 'terminados');
}

export const librePorLaTarde = (): number => nucleo.librePorLaTardeCon(eventosDe(hoyISO()), horaAhora());

/** Tonight's proposals: the same until tomorrow, so that choosing is easier, not harder. */
export const queVerHoy = (libres = librePorLaTarde()) =>
  nucleo.queVerHoy(titulosOcio(), {
    libres,
    hoy: hoyISO(),
    azar: azarDelDia(hoyISO()),
    canje: canjePeliDeHoy(),
  });
