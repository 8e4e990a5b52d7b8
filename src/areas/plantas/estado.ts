import { D, modulo, S } from '../../cascara';
import { cuando, elCuando, hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/plantas';
import type { Planta } from '../../nucleo/tipos/modulos';

export const plantas = (): Planta[] => S.plantas ?? [];
export const planta = (id: string | undefined): Planta | undefined => plantas().find(p => p.id === id);
export const tiposPlanta = (): nucleo.TipoPlanta[] => D.plantas_tipos?.tipos ?? [];
export const tipoDeLaPlanta = ({ tipo }: Planta): nucleo.TipoPlanta =>
  nucleo.tipoDePlanta(tipo, tiposPlanta());

export const riegoDe = (p: Planta, hoy = hoyISO()) => nucleo.estadoRiego(p, tipoDeLaPlanta(p), hoy);

/** Those overdue, or due today or tomorrow. */
export const plantasQueUrgen = () =>
  modulo('plantas') ? nucleo.porRegar(plantas(), tiposPlanta(), hoyISO()) : [];
export const plantasPorAbonar = () =>
  modulo('plantas') ? nucleo.porAbonar(plantas(), tiposPlanta(), hoyISO()) : [];

export function textoRiego({ vence, dias, cada }: nucleo.EstadoRiego): string {
  if (vence === null || dias === null) return `Sin regar todavía · tocaría cada ${cada} días`;
  return dias < 0 ? `Le tocaba ${cuando(vence)}` : `Le toca ${elCuando(vence)}`;
}
export const deDondeSale = ({ cada, origen }: nucleo.EstadoRiego): string =>
  `cada ${cuantos(cada, 'día', 'días')}, según ${origen === 'propio' ? 'cómo la riegas' : 'el catálogo'}`;

export function resumenPlantas(): string {
  const todas = plantas().length;
  if (!todas) return 'Sin plantas';
  const urgen = plantasQueUrgen();
  if (!urgen.length) return `${cuantos(todas, 'planta', 'plantas')} · ninguna pide agua`;
  const pasadas = urgen.filter(({ e }) => e.estado === 'urgente').length;
  return pasadas
    ? cuantos(pasadas, 'planta pasada de riego', 'plantas pasadas de riego')
    : `${urgen.length} para regar hoy o mañana`;
}
