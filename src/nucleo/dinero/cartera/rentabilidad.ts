// How an investment has done. What cannot be known is null, never 0.

import { difDias } from '../../fechas';
import { type Lista, porIso, presentes } from '../../listas';
import { mesDeISO, mesesEntre } from '../../meses';
import { redondeoA } from '../../redondeo';
import { type Centimos, centimos, type Instantanea, type Posicion } from '../../tipos/dinero';
import { porCientoFino, redondea, suma } from '../finanzas/importes';
import { descuadre } from './descuadres';
import { type Cotizaciones, codigoDivisa, enEurosOTalCual } from './divisas';
import { cifra, costeLote, costeMedio, enOrden, netoVenta, unidadesDe } from './operaciones';
import { valorDe } from './valor';

/** Negative: money put in. */
export interface Flujo {
  iso: string;
  cents: number;
}

/** All dated movements of money of these positions, in euros where `cotizaciones` has the rate. */
export function flujos(
  posiciones: Lista<Posicion>,
  { conRentas = true, cotizaciones }: { conRentas?: boolean; cotizaciones?: Cotizaciones } = {},
): Flujo[] {
  return presentes(posiciones)
    .flatMap(pos => {
      const de = (iso: string | null, cents: number): Flujo[] =>
        iso ? [{ iso, cents: enEurosOTalCual(cents, codigoDivisa(pos.divisa), cotizaciones) }] : [];
      return [
        ...presentes(pos.lotes).flatMap(lote => de(lote.iso, -costeLote(lote))),
        ...presentes(pos.ventas).flatMap(venta => de(venta.iso, netoVenta(venta))),
        ...(conRentas
          ? presentes(pos.rentas).flatMap(({ iso, cents }) => (cents ? de(iso, cents) : []))
          : []),
      ];
    })
    .sort(porIso);
}

const ANIO = 365;

/** The yearly rate at which these flows and the final value come to nothing, in %. */
export function tir(
  flujosCaja: readonly Flujo[],
  valorFinal: number | null | undefined,
  hasta: string | null | undefined,
): number | null {
  const todos = [...flujosCaja];
  if (valorFinal != null && hasta) todos.push({ iso: hasta, cents: valorFinal });
  const [primero] = todos;
  if (!primero || !todos.some(f => f.cents > 0) || !todos.some(f => f.cents < 0)) return null;
  const plazos = todos.map(({ iso, cents }) => [cents, difDias(primero.iso, iso) / ANIO] as const);
  const valor = (r: number) => plazos.reduce((total, [cents, t]) => total + cents / (1 + r) ** t, 0);
  let [bajo, alto] = [-0.9999, 10];
  if (valor(bajo) * valor(alto) > 0) return null;
  for (let i = 0; i < 200; i++) {
    const medio = (bajo + alto) / 2;
    if (valor(bajo) * valor(medio) <= 0) alto = medio;
    else bajo = medio;
  }
  return redondeoA(((bajo + alto) / 2) * 100, 1);
}

export interface Twr {
  total: number;
  /** A gain under a year is never annualised. */
  anual: number | null;
  dias: number;
}

const entre = <T extends { iso: string }>(lista: readonly T[], desde: string, hasta: string): T[] =>
  lista.filter(({ iso }) => iso >= desde && iso < hasta);

/** Chains what each period, from one snapshot to the next, made of its money; null when one of them cannot tell. */
function encadena<F extends { iso: string }>(
  fotos: readonly F[],
  rinde: (desde: F, hasta: F) => number | null,
): Twr | null {
  const serie = [...fotos].sort(porIso);
  const [primera, ultima] = [serie[0], serie.at(-1)];
  if (!primera || !ultima || serie.length < 2) return null;
  let producto = 1;
  for (const [i, hasta] of serie.slice(1).entries()) {
    const veces = rinde(serie[i]!, hasta);
    if (veces === null) return null;
    producto *= veces;
  }
  const dias = difDias(primera.iso, ultima.iso);
  return {
    total: redondeoA((producto - 1) * 100, 1),
    anual: dias >= ANIO ? redondeoA((producto ** (ANIO / dias) - 1) * 100, 1) : null,
    dias,
  };
}

/** A contribution on a snapshot's day belongs to the period that starts there. */
export const twr = (fotos: readonly Flujo[], aportaciones: readonly Flujo[]): Twr | null =>
  encadena(fotos, (desde, hasta) => {
    const puesto = desde.cents + suma(entre(aportaciones, desde.iso, hasta.iso), aporte => aporte.cents);
    return puesto > 0 ? hasta.cents / puesto : null;
  });

/** The closed positions that tell how they ended: a matured bond noted without its sale would pass for a loss. */
export const cerradasConSalida = (posiciones: Lista<Posicion>): Posicion[] =>
  presentes(posiciones).filter(
    pos =>
      pos.cerrada && pos.lotes?.length && (pos.ventas?.length || pos.rentas?.length) && unidadesDe(pos) <= 0,
  );

export interface Invertido {
  posiciones: Posicion[];
  valor: Centimos;
  coste: Centimos;
  sinPrecio: number;
  /** Left out: an operation is missing, so value and cost speak of different units. */
  descuadradas: number;
  latente: Centimos | null;
  parte: number | null;
}

export function loInvertido(posiciones: Lista<Posicion>, cotizaciones: Cotizaciones, hoy: string): Invertido {
  const compradas = presentes(posiciones).filter(pos => pos.lotes?.length);
  const cuadran = compradas.filter(pos => descuadre(pos)?.split !== null);
  const valoradas = cuadran.flatMap(pos => {
    const { cents } = valorDe(pos, cotizaciones, hoy);
    const euros = (cents: number) => enEurosOTalCual(cents, codigoDivisa(pos.divisa), cotizaciones);
    return cents === null ? [] : [{ pos, valor: euros(cents), coste: euros(costeMedio(pos).costeCents) }];
  });
  const valor = suma(valoradas, una => una.valor);
  const coste = suma(valoradas, una => una.coste);
  return {
    posiciones: valoradas.map(({ pos }) => pos),
    valor,
    coste,
    sinPrecio: cuadran.length - valoradas.length,
    descuadradas: compradas.length - cuadran.length,
    latente: valoradas.length ? centimos(valor - coste) : null,
    parte: porCientoFino(valor - coste, coste),
  };
}

/** Whether it was there from one snapshot to the other, or was first bought or sold out in between. */
function cuentaEntre(desde: Instantanea, hasta: Instantanea, pos: Posicion): boolean {
  const enMedio = (dia: string | null) => !!dia && dia >= desde.iso && dia < hasta.iso;
  const en = (foto: Instantanea) => pos.id in (foto.posiciones ?? {});
  const empieza = en(desde) || enMedio(enOrden(pos.lotes)[0]?.iso ?? null);
  const acaba = en(hasta) || (unidadesDe(pos) <= 0 && pos.ventas?.some(venta => enMedio(venta.iso)));
  return empieza && !!acaba;
}

/**
 * The portfolio's own return, from its snapshots. Each period counts only the positions that it tells of whole: what is
 * noted late is no gain. Older snapshots tell only the sum.
 */
export function twrCartera(
  fotos: Lista<Instantanea>,
  posiciones: Lista<Posicion>,
  cotizaciones: Cotizaciones,
): Twr | null {
  const conAportes = presentes(posiciones).map(pos => ({
    pos,
    aportes: flujos([pos], { cotizaciones }).map(({ iso, cents }) => ({ iso, cents: -cents })),
  }));
  return encadena(
    presentes(fotos).filter(foto => foto.invertido !== undefined),
    (desde, hasta) => {
      const unaAUna = !!desde.posiciones && !!hasta.posiciones;
      const cuentan = conAportes.filter(({ pos }) => !unaAUna || cuentaEntre(desde, hasta, pos));
      if (unaAUna && !cuentan.length) return 1;
      const valor = (foto: Instantanea) =>
        unaAUna ? suma(cuentan, ({ pos }) => foto.posiciones?.[pos.id]) : cifra(foto.invertido);
      const aportes = cuentan.flatMap(posicion => entre(posicion.aportes, desde.iso, hasta.iso));
      const aportado = suma(aportes, aporte => aporte.cents);
      const puesto = valor(desde) + Math.max(0, aportado);
      // What was taken out had worked until then: taken off what there was, the rest would have made all of the gain.
      return puesto > 0 ? (valor(hasta) + Math.max(0, -aportado)) / puesto : null;
    },
  );
}

const conPrecio = (historico: Lista<Flujo>): Flujo[] =>
  presentes(historico)
    .filter(({ cents }) => cents > 0)
    .sort(porIso);

/** Yearly volatility in %, from daily prices. */
export function volatilidad(historico: Lista<Flujo>, { minimo = 30 } = {}): number | null {
  const precios = conPrecio(historico);
  if (precios.length < minimo) return null;
  const saltos = precios.slice(1).map(({ cents }, i) => Math.log(cents / precios[i]!.cents));
  const media = saltos.reduce((a, b) => a + b, 0) / saltos.length;
  const varianza = saltos.reduce((total, s) => total + (s - media) ** 2, 0) / (saltos.length - 1);
  return redondeoA(Math.sqrt(varianza * 252) * 100, 1);
}

export interface Caida {
  parte: number;
  desde: string;
  hasta: string;
}
export function maximaCaida(historico: Lista<Flujo>): Caida | null {
  const precios = conPrecio(historico);
  let pico = precios[0];
  let peor = { caida: 0, desde: '', hasta: '' };
  for (const punto of precios) {
    if (punto.cents > pico!.cents) pico = punto;
    const caida = (punto.cents - pico!.cents) / pico!.cents;
    if (caida < peor.caida) peor = { caida, desde: pico!.iso, hasta: punto.iso };
  }
  return peor.caida < 0
    ? { parte: redondeoA(peor.caida * 100, 1), desde: peor.desde, hasta: peor.hasta }
    : null;
}

export interface RentasPosicion {
  total: Centimos;
  veces: number;
  ultimo: string | null;
  ultimoAnio: Centimos | null;
  sobreCoste: number | null;
  anualSobreCoste: number | null;
}
export function rentasDe(pos: Posicion, hoy: string | null | undefined): RentasPosicion | null {
  const rentas = presentes(pos.rentas);
  if (!rentas.length) return null;
  const total = suma(rentas, renta => renta.cents);
  const { costeCents } = costeMedio(pos);
  const haceUnAnio = hoy && `${Number(hoy.slice(0, 4)) - 1}${hoy.slice(4)}`;
  const ultimoAnio = haceUnAnio
    ? suma(
        rentas.filter(({ iso }) => iso >= haceUnAnio),
        renta => renta.cents,
      )
    : null;
  return {
    total,
    veces: rentas.length,
    ultimoAnio,
    ultimo: rentas.map(({ iso }) => iso).reduce((a, b) => (b > a ? b : a), '') || null,
    sobreCoste: porCientoFino(total, costeCents),
    anualSobreCoste: ultimoAnio === null ? null : porCientoFino(ultimoAnio, costeCents),
  };
}

/** In euros where `cotizaciones` has the rate. */
export function rentasTotales(
  posiciones: Lista<Posicion>,
  hoy: string | null | undefined,
  cotizaciones?: Cotizaciones,
): { total: Centimos; ultimoAnio: Centimos | null; veces: number; posiciones: number } | null {
  const conRentas = presentes(posiciones).flatMap(pos => {
    const rentas = rentasDe(pos, hoy);
    const euros = (cents: number) => enEurosOTalCual(cents, codigoDivisa(pos.divisa), cotizaciones);
    return rentas
      ? [
          {
            total: euros(rentas.total),
            anio: rentas.ultimoAnio === null ? null : euros(rentas.ultimoAnio),
            veces: rentas.veces,
          },
        ]
      : [];
  });
  if (!conRentas.length) return null;
  return {
    total: suma(conRentas, rentas => rentas.total),
    ultimoAnio: conRentas.some(({ anio }) => anio !== null) ? suma(conRentas, ({ anio }) => anio) : null,
    veces: conRentas.reduce((total, { veces }) => total + veces, 0),
    posiciones: conRentas.length,
  };
}

/** What is invested a month, from the first dated purchase to this month, both counted. Sales do not reduce it. */
export function aportacionMediaMensual(
  posiciones: Lista<Posicion>,
  hoy: string | null | undefined,
  cotizaciones?: Cotizaciones,
): { cents: Centimos; desde: string; meses: number; total: Centimos; compras: number } | null {
  const compras = presentes(posiciones).flatMap(pos =>
    presentes(pos.lotes).flatMap(lote => {
      const cents = enEurosOTalCual(costeLote(lote), codigoDivisa(pos.divisa), cotizaciones);
      return lote.iso && cents > 0 ? [{ iso: lote.iso, cents }] : [];
    }),
  );
  if (!compras.length || !hoy) return null;
  const desde = mesDeISO(compras.map(({ iso }) => iso).reduce((a, b) => (b < a ? b : a)));
  const meses = Math.max(1, mesesEntre(desde, hoy) + 1);
  const total = suma(compras, compra => compra.cents);
  return { cents: centimos(redondea(total / meses)), desde, meses, total, compras: compras.length };
}
