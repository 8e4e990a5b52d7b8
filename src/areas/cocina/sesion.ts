// The cooking session of this home: its day, its menu and its schedule, computed once a repaint.

import { D, guardar, memoPintado, S } from '../../cascara';
import { basesQueHacenFalta, firmaDe } from '../../nucleo/cocina/bases';
import {
  coreografia,
  diasDeLaSesion,
  enSuDia,
  hacerBases,
  sesionHechaHacePoco,
  tocaSesion,
} from '../../nucleo/cocina/sesion';
import { sesionDeAhora } from '../../nucleo/cocina/temporizador';
import { HUECOS } from '../../nucleo/comida/huecos';
import { hoyISO } from '../../nucleo/fechas';
import type { Sesion } from '../../nucleo/tipos/casa';
import { paraLasBases } from '../comida/servicios';
import { fueraHoy } from '../viajes/servicios';

/** Its record, to write in. */
export function sesionS(): Sesion {
  S.sesion ??= { dia: 0, visto: '' };
  return S.sesion;
}

/** A text of the session, with its weekdays. */
export const deSuDia = (texto: string): string => enSuDia(texto, S.sesion?.dia);

export const deAhora = () => sesionDeAhora(S.sesion ?? {}, Date.now());
export const diasSesion = (): string[] => diasDeLaSesion(deAhora().iso);
/** Whether one is away that day: nobody cooks then. */
export const fueraEnSesion = (): boolean => fueraHoy(deAhora().iso);
/** How many of its days nobody has planned yet. */
export const diasSinMenu = (): number =>
  diasSesion().filter(iso => !HUECOS.some(hueco => S.plan[iso]?.[hueco])).length;
export const firmaSesion = (): string => firmaDe(diasSesion(), S.plan);

/** Whether the menu says that it was cooked: by who shares it, on a phone of their own. */
const estaCocinada = (): boolean =>
  memoPintado('sesion-cocinada', () => {
    const dias = diasSesion();
    const celdas = dias.flatMap(iso => HUECOS.map(hueco => S.plan[iso]?.[hueco]));
    const suyas = celdas.filter(celda => celda?.enSesion);
    return (
      (suyas.length > 0 || celdas.some(celda => celda?.bases?.length)) &&
      suyas.every(celda => celda?.cocinado) &&
      !hacerBases({ ...entrada(), dias }).lotes.length
    );
  });
export const hechaHacePoco = (): boolean => sesionHechaHacePoco(S.sesion?.hecha, hoyISO()) || estaCocinada();

/** The user has seen the menu of the session as it is now. */
export function marcarSesionVista() {
  Object.assign(sesionS(), { visto: firmaSesion(), vistoDe: deAhora().iso });
  guardar();
}

const entrada = () => ({ plan: S.plan, ...paraLasBases() });

export const basesSesion = () =>
  memoPintado('bases-sesion', () => basesQueHacenFalta({ ...entrada(), dias: diasSesion() }));

export const coreografiaSesion = () =>
  memoPintado('coreografia-sesion', () => {
    const { iso } = deAhora();
    const cola = (D.platos_base.sesion?.cola ?? []).map(paso => ({ ...paso, que: deSuDia(paso.que) }));
    return coreografia({ ...entrada(), dias: diasDeLaSesion(iso), sesionIso: iso, cola });
  });
export type CoreografiaSesion = ReturnType<typeof coreografiaSesion>;

/** What a session would cook, while it is time to propose it. */
export function sesionPendiente(): CoreografiaSesion | null {
  const toca = tocaSesion(S.sesion?.hecha, deAhora().iso, hoyISO());
  return toca && !estaCocinada() && !fueraEnSesion() && coreografiaSesion().platos.length
    ? coreografiaSesion()
    : null;
}
