// What a month still lacks and what in it does not add up. A month with nothing recorded is never ready.

import { difDias, sumaDias } from '../fechas';
import { type Lista, porClave, porIso, presentes, propio } from '../listas';
import { diasDelMes, mesDeISO, mesMenos } from '../meses';
import {
  type Centimos,
  type Cuenta,
  centimos,
  type Documento,
  type Esperado,
  type Instantanea,
  type Movimiento,
  type Nomina,
  type Posicion,
  type Saldos,
} from '../tipos/dinero';
import { descuadres } from './cartera';
import { suma } from './finanzas/importes';
import { haySueldo } from './finanzas/ingresos';
import {
  type Alias,
  aliasDeCuentas,
  type CuentaOBanco,
  cuentasPlanas,
  firmaCorta,
  idDeCuenta,
  loDiceElBanco,
  ultimoDelBanco,
} from './finanzas/origen';
import { casarLiquidacion, LIQUIDACION, pareceLiquidacion } from './finanzas/tarjetas';
import { casarNomina } from './nominas';

/** Days around a month within which a noted balance still speaks for it. */
const MARGEN_FOTO = 10;

export const mesAnterior = (mes: string): string => mesMenos(mes, 1);

export interface PuntoCierre {
  tipo: string;
  texto: string;
  /** Where it is fixed: an action, or "fin-ir:" and a money tab. */
  ir: string;
  /** The key that silences it; without one, only fixing it will do. */
  k?: string;
  cuenta?: string;
  nombre?: string;
  n?: number;
  ids?: string[];
  cents?: Centimos;
  diferencia?: Centimos;
}

export interface ContextoCierre {
  movimientos?: Lista<Movimiento>;
  documentos?: Lista<Documento>;
  instantaneas?: Lista<Instantanea>;
  cuentasEsperadas?: Lista<Esperado>;
  misCuentas?: Lista<CuentaOBanco>;
  posiciones?: Lista<Posicion>;
  cierres?: Record<string, { cerrado: string }> | null;
  saldos?: Saldos | null;
  hoy?: string;
  ignorados?: Record<string, string> | null;
  euros?: (cents: number) => string;
}

export interface Cierre {
  mes: string;
  falta: PuntoCierre[];
  noCuadra: PuntoCierre[];
  /** How many points are silenced. */
  callados: number;
  listo: boolean;
  cerrado: string | null;
  vacio: boolean;
}

/** The documents that a month should bring, from the accounts known or seen on movements. */
export function esperadosDe(
  {
    cuentasEsperadas,
    documentos,
    movimientos,
    posiciones,
    misCuentas,
  }: Pick<ContextoCierre, 'cuentasEsperadas' | 'documentos' | 'movimientos' | 'posiciones' | 'misCuentas'>,
  mes?: string,
): Esperado[] {
  const propias = presentes(cuentasEsperadas);
  if (propias.length) return propias;
  const movs = presentes(movimientos);
  const alias = aliasDeCuentas(misCuentas);
  // An account that nothing moves in has no statement to bring.
  const porCuenta = porClave(
    movs.filter(m => m.cuenta),
    m => idDeCuenta(m.cuenta, alias),
  );
  // Nor one before it was opened, or long after it fell silent.
  const desde = mes ? mesMenos(mes, 3) : '';
  const seMueve = (suyos: readonly Movimiento[]): boolean =>
    !mes || (suyos.some(m => mesDeISO(m.fecha) <= mes) && suyos.some(m => mesDeISO(m.fecha) >= desde));
  const conMovimientos = new Set([...porCuenta].flatMap(([id, suyos]) => (seMueve(suyos) ? [id] : [])));
  const nombres = new Map<string, string>();
  for (const { id, nombre } of cuentasPlanas(misCuentas))
    if (id && conMovimientos.has(id)) nombres.set(id, nombre || id);
  for (const { cuenta } of movs) {
    if (cuenta && conMovimientos.has(idDeCuenta(cuenta, alias)) && !nombres.has(idDeCuenta(cuenta, alias)))
      nombres.set(cuenta, cuenta);
  }
  const lista = [...nombres].map(([cuenta, nombre]): Esperado => ({ tipo: 'extracto', cuenta, nombre }));
  if (!lista.length && movs.some(m => !m.provisional)) lista.push({ tipo: 'extracto', cuenta: '' });
  if (presentes(documentos).some(d => d.tipo === 'nomina') || movs.some(m => m.sub === 'nomina')) {
    lista.push({ tipo: 'nomina', cuenta: '' });
  }
  if (presentes(posiciones).some(p => !p.cerrada)) lista.push({ tipo: 'foto', cuenta: '' });
  return lista;
}

/** Days at the end of a month on which nothing may have moved. */
const COLA = 3;
/**
 * Whether the bank has told of a month to its end: by a movement of its last days or later, or by a statement that was
 * brought once it was over. Where the bank tells nothing, nothing more is to come.
 */
function llegaAlFinal(mes: string, movimientos: Lista<Movimiento>, documentos: Lista<Documento>): boolean {
  const ultimo = `${mes}-${diasDelMes(mes)}`;
  return (
    ultimoDelBanco(movimientos) > sumaDias(ultimo, -COLA) ||
    presentes(documentos).some(
      d => d.tipo === 'extracto' && (d.mes ?? '') >= mes && (d.cuando ?? '').slice(0, 10) > ultimo,
    ) ||
    !presentes(movimientos).some(m => mesDeISO(m.fecha) === mes && loDiceElBanco(m))
  );
}

export interface SaldoDescuadrado {
  cuenta: string;
  inicial: Centimos;
  final: Centimos;
  movido: Centimos;
  esperado: Centimos;
  diferencia: Centimos;
}

/**
 * Accounts whose two balances around the month are not explained by what moved between them. Movements of the
 * closing day may be later than the reading: they count, or not, whichever explains it better. An account without
 * movements of its own has nothing to add up.
 */
export function cuadreDeSaldos(
  mes: string,
  {
    movimientos,
    saldos,
    margen = 100,
    alias = new Map(),
  }: { movimientos?: Lista<Movimiento>; saldos?: Saldos | null; margen?: number; alias?: Alias },
): SaldoDescuadrado[] {
  const primero = `${mes}-01`;
  const ultimo = `${mes}-${diasDelMes(mes)}`;
  const confirmados = presentes(movimientos).filter(m => m.cuenta && !m.provisional && !m.padre);
  return Object.entries(saldos ?? {}).flatMap(([cuenta, lista]) => {
    const fotos = presentes(lista)
      .filter(f => f.iso && Number.isFinite(f.cents))
      .map(f => ({ iso: f.iso.slice(0, 10), cents: f.cents }))
      .sort(porIso);
    const inicial = fotos.filter(f => f.iso < primero && f.iso >= sumaDias(primero, -MARGEN_FOTO)).at(-1);
    const final = fotos.find(f => f.iso >= ultimo && f.iso <= sumaDias(ultimo, MARGEN_FOTO));
    if (!inicial || !final) return [];

    const id = idDeCuenta(cuenta, alias);
    const deLaCuenta = confirmados.filter(m => idDeCuenta(m.cuenta, alias) === id);
    if (!deLaCuenta.length) return [];
    const entre = (toca: (dia: string) => boolean) =>
      suma(
        deLaCuenta.filter(m => toca(m.fecha)),
        m => m.cents,
      );
    const dentro = entre(dia => dia > inicial.iso && dia < final.iso);
    const [elPrimero, elUltimo] = [entre(dia => dia === inicial.iso), entre(dia => dia === final.iso)];
    const sobra = (movido: number) => Math.abs(final.cents - inicial.cents - movido);
    const movido = centimos(
      [elUltimo, 0, elPrimero + elUltimo, elPrimero]
        .map(extremos => dentro + extremos)
        .reduce((mejor, otro) => (sobra(otro) < sobra(mejor) ? otro : mejor)),
    );
    const esperado = centimos(inicial.cents + movido);
    const diferencia = centimos(final.cents - esperado);
    if (Math.abs(diferencia) <= margen) return [];
    return [{ cuenta, inicial: inicial.cents, final: final.cents, movido, esperado, diferencia }];
  });
}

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

/** A snapshot can still be taken this month, and for the last one until day 10. */
function fotoATiempo(mes: string, hoy: string | undefined): boolean {
  if (!hoy) return true;
  const este = mesDeISO(hoy);
  return mes === este || (mes === mesAnterior(este) && Number(hoy.slice(8, 10)) <= 10);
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
      const esta = presentes(contexto.instantaneas).some(f => mesDeISO(f.iso) === mes);
      if (esta || !fotoATiempo(mes, contexto.hoy)) return [];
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
            k: `descuadre:${firmaCorta(mal.map(d => `${d.id || d.nombre}:${d.dif ?? ''}`))}`,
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

/** The month whose close is due for a reminder, or null. */
export function tocaRecordar(
  hoy: string | null | undefined,
  {
    vistoCierre = '',
    dia = 3,
    cierre,
  }: { vistoCierre?: string; dia?: number; cierre?: Pick<Cierre, 'listo' | 'cerrado'> | null } = {},
): string | null {
  if (!hoy || Number(hoy.slice(8, 10)) < dia || cierre?.listo || cierre?.cerrado) return null;
  const mes = mesAnterior(mesDeISO(hoy));
  return mes === vistoCierre ? null : mes;
}

export interface Falta {
  que: 'nomina' | 'movimientos' | 'saldos';
  detalle: string;
  cuentas?: string[];
}

/**
 * What to bring in for a month. Payslips only where there is a salary; an account whose balance was never noted is
 * never asked for, nor is a month before the first that was written down.
 */
export function faltaDelMes(
  mes: string | null | undefined,
  {
    nominas,
    movimientos,
    documentos,
    saldos,
    cuentas,
  }: {
    nominas?: Lista<Nomina>;
    movimientos?: Lista<Movimiento>;
    documentos?: Lista<Documento>;
    saldos?: Saldos | null;
    cuentas?: Lista<Cuenta>;
  },
): Falta[] {
  if (!mes) return [];
  const faltan: Falta[] = [];
  if (haySueldo(movimientos, nominas) && !presentes(nominas).some(n => n.mes === mes))
    faltan.push({ que: 'nomina', detalle: 'la nómina' });
  const meses = presentes(movimientos).map(m => mesDeISO(m.fecha));
  const antesDeEmpezar = meses.length > 0 && meses.every(suyo => suyo > mes);
  if (!antesDeEmpezar && !(meses.includes(mes) && llegaAlFinal(mes, movimientos, documentos))) {
    faltan.push({ que: 'movimientos', detalle: 'los movimientos del mes' });
  }
  const sinFoto = presentes(cuentas).filter(c => {
    const fotos = presentes(propio(saldos, c.id));
    return fotos.length > 0 && !fotos.some(f => mesDeISO(f.iso) === mes);
  });
  if (sinFoto.length) {
    const [primera] = sinFoto;
    const detalle =
      sinFoto.length === 1
        ? `el saldo de ${primera!.nombre || primera!.id}`
        : `el saldo de ${sinFoto.length} cuentas`;
    faltan.push({ que: 'saldos', detalle, cuentas: sinFoto.map(c => c.id) });
  }
  return faltan;
}

/** Whether the bank will tell of it: a receipt may have been paid in cash. */
export const esDelBanco = (m: Movimiento): boolean => !m.deTicket || Boolean(m.deCaptura);

/** Gives up the captures that the bank has not confirmed in time. Receipts never expire. */
export function caducar(
  movimientos: Lista<Movimiento>,
  hoy: string,
  dias = 45,
): { movimientos: Movimiento[]; n: number } {
  let n = 0;
  const lista = presentes(movimientos).map(m => {
    if (!m.provisional || m.caducada || m.deTicket || !m.fecha || difDias(m.fecha, hoy) <= dias) return m;
    n++;
    return { ...m, caducada: true };
  });
  return { movimientos: lista, n };
}
