// What a position is worth and has gained, how the whole is split, and how far that is from the plan.

import { difDias } from '../../fechas';
import { type Lista, porClave, presentes, propio } from '../../listas';
import { redondeoA } from '../../redondeo';
import { type Centimos, type ClaseActivo, centimos, type Operacion, type Posicion } from '../../tipos/dinero';
import { porCientoFino, redondea, suma } from '../finanzas/importes';
import { descuadre } from './descuadres';
import { aDivisa, type Cotizaciones, codigoDivisa, enEurosOTalCual, precioDe } from './divisas';
import {
  alrededorDeVisto,
  cifra,
  costeLote,
  costeMedio,
  despuesDeVisto,
  enUnidades,
  hayOperaciones,
  importeDe,
  netoVenta,
  realizado,
  sumaUnidades,
  unidadesVivas,
} from './operaciones';

export interface ValorPosicion {
  /** In the position's currency; null when it cannot be known. */
  cents: Centimos | null;
  precio: number | null;
  cuando: string | null;
  unidades: number;
  fresco: boolean;
  de: 'cotizacion' | 'mano' | 'nada';
  /** Currency of the quote. */
  moneda?: string;
  divisa?: string;
  convertida?: boolean;
  /** The quote is in another currency, and its rate is missing: the value given by hand stands in. */
  divisaDistinta?: boolean;
  sinCambio?: boolean;
}

/**
 * A value that a person or a statement gave is that of its day: purchases since add what they cost, and sales take their
 * share of the units.
 */
function valorAMano(pos: Posicion, unidades: number): Centimos | null {
  if (pos.cents == null) return null;
  const nuevas = presentes(pos.lotes).filter(lote => despuesDeVisto(pos, lote));
  const juntas = (cifra(pos.unidades) || alrededorDeVisto(pos).hasta) + sumaUnidades(nuevas);
  const valor = pos.cents + suma(nuevas, importeDe);
  return centimos(juntas > 0 && unidades > 0 ? redondea((valor * unidades) / juntas) : valor);
}

export function valorDe(
  pos: Posicion,
  cotizaciones: Cotizaciones,
  hoy: string | null | undefined,
  { diasFresco = 3 } = {},
): ValorPosicion {
  const unidades = unidadesVivas(pos);
  const nada: ValorPosicion = {
    cents: null,
    precio: null,
    cuando: null,
    unidades,
    fresco: false,
    de: 'nada',
  };
  if (unidades <= 0 && hayOperaciones(pos)) return { ...nada, cents: centimos(0), fresco: true };
  const aMano = valorAMano(pos, unidades);
  const mano: ValorPosicion = {
    ...nada,
    cents: aMano,
    cuando: pos.visto ?? null,
    fresco: !pos.visto || !hoy || difDias(pos.visto.slice(0, 10), hoy) <= diasFresco,
    de: 'mano',
  };
  const cotizacion = pos.simbolo ? propio(cotizaciones, pos.simbolo) : undefined;
  if (typeof cotizacion?.cents === 'number' && unidades > 0) {
    const { cents: precio, moneda: cotizaEn } = precioDe(cotizacion.cents, cotizacion.moneda);
    const divisa = codigoDivisa(pos.divisa);
    const moneda = cotizaEn ? codigoDivisa(cotizaEn) : divisa;
    const cents = aDivisa(redondea(unidades * precio), moneda, divisa, cotizaciones);
    if (cents === null && aMano !== null)
      return { ...mano, fresco: false, moneda, divisaDistinta: true, sinCambio: true };
    const cuando = cotizacion.cuando ?? null;
    return {
      cents,
      precio,
      cuando,
      unidades,
      moneda,
      divisa,
      fresco: !!cuando && !!hoy && difDias(cuando.slice(0, 10), hoy) <= diasFresco,
      de: 'cotizacion',
      convertida: moneda !== divisa,
      divisaDistinta: false,
    };
  }
  return aMano === null ? nada : mano;
}

/** Its value before what was bought and sold that day: what a return is measured from. */
export function valorAntesDeHoy(pos: Posicion, cotizaciones: Cotizaciones, hoy: string): Centimos | null {
  const [deHoy, deAntes] = [(o: Operacion) => o.iso === hoy, (o: Operacion) => o.iso !== hoy];
  const [compras, ventas] = [presentes(pos.lotes), presentes(pos.ventas)];
  const ahora = valorDe(pos, cotizaciones, hoy);
  if (ahora.cents === null || ![...compras, ...ventas].some(deHoy)) return ahora.cents;
  if (ahora.de === 'mano' && (!pos.visto || pos.visto.slice(0, 10) === hoy))
    return centimos(
      Math.max(
        0,
        ahora.cents - suma(compras.filter(deHoy), costeLote) + suma(ventas.filter(deHoy), netoVenta),
      ),
    );
  if (!compras.some(deAntes) && !cifra(pos.unidades)) return centimos(0);
  return valorDe(
    { ...pos, lotes: compras.filter(deAntes), ventas: ventas.filter(deAntes) },
    cotizaciones,
    hoy,
  ).cents;
}

export interface Plusvalia {
  latenteCents: Centimos | null;
  realizadaCents: Centimos;
  costeCents: Centimos;
  descuadrada: boolean;
  valorCents: Centimos | null;
  fresco: boolean;
  parte: number | null;
}
export function plusvalia(pos: Posicion, cotizaciones: Cotizaciones, hoy: string): Plusvalia {
  const { costeCents } = costeMedio(pos);
  const { cents: valorCents, fresco } = valorDe(pos, cotizaciones, hoy);
  const descuadrada = descuadre(pos) !== null;
  const latenteCents = valorCents === null || descuadrada ? null : centimos(valorCents - costeCents);
  return {
    latenteCents,
    realizadaCents: realizado(pos),
    costeCents,
    descuadrada,
    valorCents,
    fresco,
    parte: latenteCents === null ? null : porCientoFino(latenteCents, costeCents),
  };
}

/**
 * The gains that the noted purchases account for; null where some are missing: all that it is worth, or was sold for,
 * would pass for one.
 */
export function gananciaConocida(pos: Posicion, cotizaciones: Cotizaciones, hoy: string) {
  const { latenteCents, realizadaCents } = plusvalia(pos, cotizaciones, hoy);
  const compradas = sumaUnidades(pos.lotes);
  const estanTodas = compradas > 0 && enUnidades(compradas - sumaUnidades(pos.ventas)) >= 0;
  return estanTodas ? { latenteCents, realizadaCents } : { latenteCents: null, realizadaCents: null };
}

interface Activo {
  id: string;
  nombre: string;
  clase: string;
  simbolo: string | null;
  cents: Centimos;
  fresco: boolean;
  moneda: string | null;
  divisaDistinta: boolean;
  parte: number;
}
export interface Trozo {
  id: string;
  nombre: string;
  cents: Centimos;
  n: number;
  parte: number;
}
export interface Reparto {
  total: Centimos;
  activos: Activo[];
  clases: Trozo[];
  divisas: Trozo[];
  concentracion: number | null;
  sinValor: { id: string; nombre: string }[];
  cruzadas: { id: string; nombre: string; suya: string; cotiza: string }[];
  completo: boolean;
}

/** The open positions in euros, largest first. */
export function reparto(
  posiciones: Lista<Posicion>,
  cotizaciones: Cotizaciones,
  clases: readonly ClaseActivo[],
  hoy: string,
): Reparto {
  const abiertas = presentes(posiciones)
    .filter(pos => !pos.cerrada)
    .map(pos => ({ pos, valor: valorDe(pos, cotizaciones, hoy) }));
  const valoradas = abiertas.flatMap(({ pos, valor }) =>
    valor.cents === null
      ? []
      : [{ pos, valor, cents: enEurosOTalCual(valor.cents, codigoDivisa(pos.divisa), cotizaciones) }],
  );
  const total = suma(valoradas, ({ cents }) => cents);
  const parte = (cents: number): number => porCientoFino(cents, total) ?? 0;
  const porTamano = (a: { cents: number }, b: { cents: number }) => b.cents - a.cents;
  const trozos = (clave: (pos: Posicion) => string, nombre: (id: string) => string): Trozo[] =>
    [...porClave(valoradas, ({ pos }) => clave(pos))]
      .map(([id, grupo]) => {
        const cents = suma(grupo, una => una.cents);
        return { id, nombre: nombre(id), cents, n: grupo.length, parte: parte(cents) };
      })
      .sort(porTamano);
  const activos = valoradas
    .map(({ pos, valor, cents }) => ({
      id: pos.id,
      nombre: pos.nombre,
      clase: pos.clase ?? 'otro',
      simbolo: pos.simbolo ?? null,
      cents,
      fresco: valor.fresco,
      moneda: valor.moneda ?? null,
      divisaDistinta: !!valor.divisaDistinta,
      parte: parte(cents),
    }))
    .sort(porTamano);
  return {
    total,
    activos,
    clases: trozos(
      pos => pos.clase ?? 'otro',
      id => clases.find(clase => clase.id === id)?.nombre ?? id,
    ),
    divisas: trozos(
      pos => codigoDivisa(pos.divisa),
      id => id,
    ),
    concentracion: activos[0]?.parte ?? null,
    sinValor: abiertas
      .filter(({ valor }) => valor.cents === null)
      .map(({ pos: { id, nombre } }) => ({ id, nombre })),
    cruzadas: valoradas
      .filter(({ valor }) => valor.divisaDistinta)
      .map(({ pos, valor }) => ({
        id: pos.id,
        nombre: pos.nombre,
        suya: codigoDivisa(pos.divisa),
        cotiza: valor.moneda ?? '',
      })),
    completo: valoradas.length === abiertas.length,
  };
}

export interface FilaObjetivo {
  id: string;
  quiero: number;
  tengo: Centimos;
  parte: number;
  /** Positive means too much. */
  desvio: number;
  /** What to put into it of the next contribution: nothing is ever proposed for sale. */
  comprar: Centimos;
}
export interface DesvioObjetivo {
  filas: FilaObjetivo[];
  desvioTotal: number;
  reparte: boolean;
}

export function desvioObjetivo(
  { total, clases }: Pick<Reparto, 'total' | 'clases'>,
  objetivo: Record<string, number> | null | undefined,
  aportacionCents = 0,
): DesvioObjetivo | null {
  const filas = Object.entries(objetivo ?? {})
    .filter(([, quiero]) => quiero > 0)
    .map(([id, quiero]) => {
      const tengo = clases.find(clase => clase.id === id)?.cents ?? centimos(0);
      const parte = porCientoFino(tengo, total) ?? 0;
      const deberia = redondea(((total + aportacionCents) * quiero) / 100);
      const comprar = centimos(Math.max(0, deberia - tengo));
      return { id, quiero, tengo, parte, desvio: redondeoA(parte - quiero, 1), comprar };
    });
  if (!filas.length) return null;
  const falta = suma(filas, fila => fila.comprar);
  if (falta > aportacionCents) {
    const mayor = filas.reduce((a, b) => (b.comprar > a.comprar ? b : a));
    for (const fila of filas) fila.comprar = centimos(redondea((fila.comprar * aportacionCents) / falta));
    // The figures add up to the contribution to the cent.
    mayor.comprar = centimos(mayor.comprar + aportacionCents - suma(filas, fila => fila.comprar));
  }
  return {
    filas: filas.sort((a, b) => a.desvio - b.desvio),
    desvioTotal: redondeoA(
      filas.reduce((acumulado, { desvio }) => acumulado + Math.abs(desvio), 0),
      1,
    ),
    reparte: aportacionCents > 0,
  };
}
