// The close itself: what the month lacks, and what in it does not add up.

import { presentes, propio } from '../../listas';
import { mesDeISO, mesMenos } from '../../meses';
import { centimos, type Movimiento } from '../../tipos/dinero';
import { claveDeDescuadres, descuadres } from '../cartera';
import { LIQUIDACION } from '../finanzas/catalogo';
import { aliasDeCuentas, cuentasPlanas, firmaCorta, idDeCuenta } from '../finanzas/origen';
import { casarLiquidacion, pareceLiquidacion } from '../finanzas/tarjetas';
import { casarNomina } from '../nominas';
import { esDelBanco } from './capturas';
import { esperadosDe, llegaAlFinal } from './esperados';
import { fotoATiempo } from './recordar';
import { cuadreDeSaldos } from './saldos';
import type { Cierre, ContextoCierre, PuntoCierre } from './tipos';

const enEuros = (cents: number): string => `${cents / 100} €`;

/** "3 pagos sin categoría": a point about several movements, silenced until the set changes. */
function contados(
  tipo: string,
  movs: readonly Movimiento[],
  [uno, varios, cola]: readonly [string, string, string?],
  ir: string,
  conClave = true,
): PuntoCierre[] {
  const n = movs.length;
  if (!n) return [];
  const ids = movs.map(m => m.id);
  const texto = [n, n === 1 ? uno : varios, cola].filter(Boolean).join(' ');
  return [{ tipo, texto, ir, ...(conClave ? { k: `${tipo}:${firmaCorta(ids)}` } : {}), n, ids }];
}

/** The month as its close reads it. */
function leerMes(mes: string, { movimientos, documentos, misCuentas }: ContextoCierre) {
  const todos = presentes(movimientos);
  const movs = todos.filter(m => mesDeISO(m.fecha) === mes);
  const cuentas = cuentasPlanas(misCuentas);
  const alias = aliasDeCuentas(misCuentas);
  const nombres = new Map(cuentas.map(c => [c.id, c.nombre]));
  return {
    mes,
    todos,
    movs,
    confirmados: movs.filter(m => !m.provisional),
    // What a statement brought may be gone: its record alone does not make a month.
    docs: presentes(documentos).filter(
      d => d.mes === mes && (movs.length > 0 || !(d.tipo === 'extracto' && d.n)),
    ),
    alias,
    tarjetas: cuentas.filter(c => c.tipo === 'credito').map(c => c.id),
    nombreDe: (cuenta: string): string => nombres.get(idDeCuenta(cuenta, alias)) || cuenta,
  };
}
type MesLeido = ReturnType<typeof leerMes>;

/** Whether the bank has told of that account, or of any; of a month that is over, to its end. */
function hayExtracto(
  cuenta: string,
  { mes, todos, confirmados, docs, alias, tarjetas }: MesLeido,
  { hoy, documentos }: ContextoCierre,
): boolean {
  const id = idDeCuenta(cuenta, alias);
  const esDeLaCuenta = (x: { cuenta?: string }) =>
    !cuenta || (!!x.cuenta && idDeCuenta(x.cuenta, alias) === id);
  if (![...docs.filter(d => d.tipo === 'extracto'), ...confirmados].some(esDeLaCuenta)) return false;
  // What another account brought says nothing of this one. A card is told to its end by its charge.
  const cuentan = tarjetas.includes(id) ? () => true : esDeLaCuenta;
  return (
    !hoy ||
    mesDeISO(hoy) <= mes ||
    llegaAlFinal(mes, todos.filter(cuentan), presentes(documentos).filter(cuentan))
  );
}

/** What the month should have brought and has not. */
function loQueFalta(leido: MesLeido, contexto: ContextoCierre): PuntoCierre[] {
  const { mes, confirmados, docs, nombreDe } = leido;
  return esperadosDe(contexto, mes).flatMap((e): PuntoCierre[] => {
    if (e.tipo === 'nomina') {
      const esta =
        docs.some(d => d.tipo === 'nomina') || confirmados.some(m => m.sub === 'nomina' && m.cents > 0);
      return esta
        ? []
        : [{ tipo: 'nomina', texto: 'La nómina', ir: 'importar-extracto', k: `falta-nomina:${mes}` }];
    }
    if (e.tipo === 'foto') {
      const esta = presentes(contexto.instantaneas).some(f => f.iso && fotoATiempo(mes, f.iso));
      if (esta || (contexto.hoy && !fotoATiempo(mes, contexto.hoy))) return [];
      return [{ tipo: 'foto', texto: 'La foto del patrimonio', ir: 'foto-patrimonio', k: `foto:${mes}` }];
    }
    if (hayExtracto(e.cuenta, leido, contexto)) return [];
    const nombre = e.cuenta ? e.nombre || nombreDe(e.cuenta) : '';
    return [
      {
        tipo: 'extracto',
        texto: nombre ? `El extracto de ${nombre}` : 'El extracto del banco',
        ir: 'importar-extracto',
        k: `falta-extracto:${mes}:${e.cuenta ?? ''}`,
        cuenta: e.cuenta,
        nombre,
      },
    ];
  });
}

/** The card charges whose purchases are in the ledger: there is nothing left to share out. */
function cargosConCompras({ mes, todos, tarjetas }: MesLeido): Set<string> {
  // Each charge begins where the one before it ended: half a year is plenty, where ten make one wait.
  const recientes = todos.filter(m => m.fecha >= mesMenos(mes, 6));
  const casados = casarLiquidacion(recientes, tarjetas).filter(l => l.confianza !== 'floja');
  return new Set(casados.map(l => l.cargo.id));
}

/** What is there and does not add up. */
function loQueNoCuadra(leido: MesLeido, contexto: ContextoCierre): PuntoCierre[] {
  const { mes, todos, movs, docs, alias, nombreDe } = leido;
  const { euros = enEuros } = contexto;
  const ids = new Set(todos.map(m => m.id));
  const sinIngreso = docs.filter(
    d =>
      d.tipo === 'nomina' &&
      !(d.movId && ids.has(d.movId)) &&
      !casarNomina({ netoCents: d.importeCents, fecha: d.fecha, mes: d.mes }, todos),
  );
  const conCompras = cargosConCompras(leido);
  const mal = descuadres(contexto.posiciones);
  return [
    ...contados(
      'capturas',
      movs.filter(m => m.provisional && !m.caducada && esDelBanco(m)),
      ['pago cazado al vuelo sin confirmar', 'pagos cazados al vuelo sin confirmar', 'con el banco'],
      'fin-ir:mes',
    ),
    ...contados(
      'caducadas',
      movs.filter(m => m.caducada),
      ['captura que nunca bajó', 'capturas que nunca bajaron', 'del banco: ya no suman'],
      'fin-ir:mes',
    ),
    ...contados(
      'sinCat',
      movs.filter(m => m.sinCat),
      ['pago sin categoría', 'pagos sin categoría'],
      'fin-ir:resumen',
    ),
    ...sinIngreso.map(d => ({
      tipo: 'nomina',
      texto: `La nómina de ${euros(d.importeCents ?? 0)} no aparece como ingreso en el extracto`,
      ir: 'fin-ir:mes',
      cents: centimos(d.importeCents ?? 0),
    })),
    ...contados(
      'liquidacion',
      movs.filter(
        m =>
          pareceLiquidacion(m) &&
          !m.desglosado &&
          !m.padre &&
          !conCompras.has(m.id) &&
          !(m.sub === LIQUIDACION && m.subManual),
      ),
      ['cargo de tarjeta sin repartir', 'cargos de tarjeta sin repartir', 'en categorías'],
      'fin-ir:mes',
      false,
    ),
    ...cuadreDeSaldos(mes, { movimientos: todos, saldos: contexto.saldos, alias }).map(
      ({ cuenta, diferencia }) => {
        const nombre = nombreDe(cuenta);
        const que = diferencia > 0 ? 'faltan' : 'sobran';
        return {
          tipo: 'saldo',
          texto: `El saldo de ${nombre} no cuadra con sus movimientos: ${que} ${euros(Math.abs(diferencia))}`,
          ir: 'importar-extracto',
          cuenta,
          nombre,
          diferencia,
        };
      },
    ),
    ...(mal.length
      ? [
          {
            tipo: 'descuadre',
            texto: `${mal.length} ${mal.length === 1 ? 'posición no cuadra' : 'posiciones no cuadran'} con el bróker`,
            ir: 'fin-ir:cartera',
            k: claveDeDescuadres(mal),
            n: mal.length,
            ids: mal.map(d => d.id),
          },
        ]
      : []),
  ];
}

export function cierreDeMes(mes: string, contexto: ContextoCierre): Cierre {
  const leido = leerMes(mes, contexto);
  const { movs, confirmados, docs } = leido;
  const faltas = loQueFalta(leido, contexto);
  const noCuadran = loQueNoCuadra(leido, contexto);
  const vivo = (p: PuntoCierre): boolean => !(p.k && propio(contexto.ignorados, p.k));
  const falta = faltas.filter(vivo);
  const noCuadra = noCuadran.filter(vivo);
  return {
    mes,
    falta,
    noCuadra,
    callados: faltas.length + noCuadran.length - falta.length - noCuadra.length,
    listo: !falta.length && !noCuadra.length && (confirmados.length > 0 || docs.length > 0),
    cerrado: propio(contexto.cierres, mes)?.cerrado ?? null,
    vacio: !movs.length && !docs.length,
  };
}
