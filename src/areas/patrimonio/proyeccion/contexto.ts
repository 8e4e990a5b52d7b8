// Everything that the projection needs, gathered once between two changes.

import { memoPintado, S } from '../../../cascara';
import {
  aportacionMediaMensual,
  codigoDivisa,
  enEurosOTalCual,
  reparto,
  twrCartera,
  valorDe,
  volatilidad,
} from '../../../nucleo/dinero/cartera';
import {
  type Banda,
  type BaseMensual,
  bandaDe,
  type Escenario,
  type EscenarioResuelto,
  type Horizonte,
  horizonteEn,
  medioPunto,
  normalizaEscenario,
  type Origenes,
  type Partida,
  type Proyeccion,
  proyectar,
  puntoDePartida,
  rentabilidadReferencia,
  resolverEscenario,
  type SinPartida,
} from '../../../nucleo/dinero/proyeccion';
import { hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, listar } from '../../../nucleo/formato';
import { clasesActivo, fin } from '../../finanzas/servicios';
import { abiertas, cotiz, faltanUnidades, posiciones } from '../comun';
import { configurado } from '../precios/cotizaciones';
import { baseDeHoy } from './base';

/** The saved scenario; what it leaves open is proposed. */
export const proyGuardada = (): Escenario => normalizaEscenario(fin().proyeccion, fin().deudas);
export const nacimiento = (): number | null => Number(S.perfil?.nacimiento) || null;

/** How much the portfolio moves in a year, each position by its weight. */
function volCartera(): { pct: number; origen: 'cartera' } | null {
  const hoy = hoyISO();
  const con = abiertas().flatMap(pos => {
    const vol = volatilidad(cotiz()[pos.simbolo ?? '']?.historico);
    const { cents } = valorDe(pos, cotiz(), hoy);
    return vol !== null && cents
      ? [{ vol, peso: enEurosOTalCual(cents, codigoDivisa(pos.divisa), cotiz()) }]
      : [];
  });
  const total = con.reduce((n, { peso }) => n + peso, 0);
  if (total <= 0) return null;
  return { pct: medioPunto(con.reduce((n, { vol, peso }) => n + vol * peso, 0) / total), origen: 'cartera' };
}

export interface ContextoProyeccion {
  partida: Partida | SinPartida;
  base: BaseMensual | null;
  ref: ReturnType<typeof rentabilidadReferencia>;
  vol: ReturnType<typeof volCartera>;
  compras: ReturnType<typeof aportacionMediaMensual>;
  esc: Escenario;
  resuelto: EscenarioResuelto;
  origen: Origenes;
  horizonte: Horizonte;
  /** Whether there is a projection. */
  listo: boolean;
  resultado: { central: Proyeccion } | null;
}

function calcula(): ContextoProyeccion {
  const hoy = hoyISO();
  const { deudas, instantaneas } = fin();
  const partida = puntoDePartida(reparto(abiertas(), cotiz(), clasesActivo(), hoy), deudas, hoy);
  const base = baseDeHoy(hoy);
  const ref = rentabilidadReferencia(twrCartera(instantaneas, posiciones(), cotiz()));
  const vol = volCartera();
  const compras = aportacionMediaMensual(posiciones(), hoy, cotiz());
  const esc = proyGuardada();
  const horizonte = horizonteEn(esc.hasta, hoy, nacimiento());
  const entera = partida.ok ? partida : null;
  const { esc: resuelto, origen } = resolverEscenario(esc, { base, ref, vol, compras, partida: entera });
  const central =
    entera && origen.flujo !== 'falta' && horizonte.meses !== null
      ? proyectar(entera, resuelto, horizonte.meses)
      : null;
  return {
    partida,
    base,
    ref,
    vol,
    compras,
    esc,
    resuelto,
    origen,
    horizonte,
    listo: !!central,
    resultado: central && { central },
  };
}
export const contextoProyeccion = (): ContextoProyeccion => memoPintado('proyeccion', calcula);

let hecha: { de: string; banda: Banda } | undefined;
/** The costliest part by far: only the open card needs it, and only another scenario changes it. */
export function bandaDelEscenario(partida: Partida, esc: EscenarioResuelto, meses: number): Banda {
  const de = JSON.stringify([partida, esc, meses]);
  if (hecha?.de !== de) hecha = { de, banda: bandaDe(partida, esc, meses, esc.volPct) };
  return hecha.banda;
}

/** The year in which it ends, and the age then: what was asked may lie beyond what is projected. */
export function finalDe(horizonte: Horizonte): { anio: number; edad: number | null } | null {
  if (horizonte.meses === null) return null;
  const { finMes, anioFin, edadFin } = horizonte;
  const anio = Number(finMes.slice(0, 4));
  return { anio, edad: edadFin === null ? null : edadFin - (anioFin - anio) };
}

export interface Falta {
  texto: string;
  boton: { accion: string; texto: string; id?: string };
}
/** The first thing without which nothing can be projected, and where it is put right. */
export function faltaParaProyectar({ partida, origen, horizonte }: ContextoProyeccion): Falta | null {
  if (!partida.ok) {
    const ids = reparto(abiertas(), cotiz(), clasesActivo(), hoyISO()).sinValor.map(({ id }) => id);
    const sin = abiertas().filter(({ id }) => ids.includes(id));
    const aMano = sin.find(pos => !configurado() || !pos.simbolo || faltanUnidades(pos));
    return {
      // With nothing else to its name, a home that lacks a price would be told that it has noted nothing.
      texto: `Falta ${listar(sin.length ? partida.falta.slice(0, 1) : partida.falta)}.`,
      boton: aMano
        ? { accion: 'ver-posicion', texto: `Apuntar lo que vale ${aMano.nombre}`, id: aMano.id }
        : sin.length
          ? { accion: 'refrescar-precios', texto: 'Actualizar los precios' }
          : { accion: 'nueva-posicion', texto: 'Añadir dónde tienes dinero' },
    };
  }
  if (origen.flujo === 'falta')
    return {
      texto:
        'Falta saber cuánto entra y cuánto sale al mes: no hay tres meses enteros de movimientos con ingresos.',
      boton: { accion: 'proy-ajustar', texto: 'Poner las cifras a mano' },
    };
  if (horizonte.meses === null)
    return {
      texto: `No puedo poner el horizonte: ${horizonte.motivo}.`,
      boton: { accion: 'proy-ajustar', texto: 'Cambiar el horizonte' },
    };
  return null;
}

export function resumenProyeccion(): string {
  const { resultado, horizonte } = contextoProyeccion();
  if (!resultado) return 'Falta algo para poder proyectar';
  return `Unos ${ctsCorto(resultado.central.final.neto)} netos en ${finalDe(horizonte)?.anio} con tu escenario`;
}
