// Money that only changes place: transfers, reversed charges and shared costs. They propose and change nothing.

import { difDias, sumaDias } from '../../fechas';
import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { type Categoria, type Centimos, type Cuenta, centimos, type Movimiento } from '../../tipos/dinero';
import { esInterno, ladoDe, mapaSubs, SIN_CAT, type Subs, subDe } from './catalogo';
import { pareceDevolucion } from './categorias';
import { conMemoria, diceBizum, huellaDe, palabrasPropias, sacaEfectivo, sinAcentos } from './concepto';
import { suma } from './importes';
import { type CuentaOBanco, cuentasPlanas, finalDeIban } from './origen';
import { pareceLiquidacion } from './tarjetas';

const GENERICAS = new Set(
  (
    'cuenta cuentas corriente tarjeta credito debito ahorro ahorros nomina principal banco mi mis de del la el ' +
    'euro euros'
  ).split(' '),
);

const elegibles = (movimientos: Lista<Movimiento>, subs: Subs): Movimiento[] =>
  presentes(movimientos).filter(m => m.fecha && m.cents && !m.provisional && !m.padre && !esInterno(m, subs));

// Where one of the accounts is not known, they are neither the same nor different.
const mismaCuenta = (a: Movimiento, b: Movimiento): boolean => Boolean(a.cuenta && a.cuenta === b.cuenta);
const cuentasDistintas = (a: Movimiento, b: Movimiento): boolean =>
  Boolean(a.cuenta && b.cuenta && a.cuenta !== b.cuenta);

/** Clean text that keeps its numbers: they carry the digits of the account. */
const conDigitos = conMemoria(texto =>
  sinAcentos(texto)
    .replace(/[^a-z0-9ñ\s]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim(),
);

const COMPRA = / (?:compra|pago en|contactless) /;
/** What pays a whole month of the card may say it too. */
const TARJETA = / (?:tarj|tarjeta) /;
const conTarjeta = (texto: string): boolean => COMPRA.test(texto) || TARJETA.test(texto);
const RECARGA = / (?:top up|recarga|carga|deposito|deposit) (?!(?:de |en )?efectivo )/;
const RECIBO = / (?:recibo|adeudo|domiciliad[ao]|domiciliacion) /;
const ENVIO = / (?:trans|transf|transfer|transferencias?|trf|traspaso) /;
const enPalabras = (m: Movimiento): string => ` ${conDigitos(m.detalle ?? m.concepto ?? '')} `;

/** Whoever is paid collects it, as a bill. */
export const seCobra = (m: Movimiento): boolean => RECIBO.test(enPalabras(m));

/** What follows the word for a transfer is only what it was for. */
const pagaTienda = (m: Movimiento): boolean =>
  conTarjeta(`${enPalabras(m).split(ENVIO)[0]} `) && !sacaEfectivo(m) && !pareceLiquidacion(m);

/** One sends the rent and the instalment to the account that pays them, and a closed account its «liquidación». */
const QUIZAS_PROPIO: ReadonlySet<string> = new Set(['hipoteca', 'prestamos', 'comisiones']);

/** Somebody else is paid: they collect it, or are known by name. What a broker collects is filed as put aside. */
function pagaAOtro(m: Movimiento, subs: Subs): boolean {
  const sub = subDe(m, subs);
  if (!sub || sub.id === SIN_CAT.id || ladoDe(m, subs) !== 'sale') return false;
  return seCobra(m) || !(QUIZAS_PROPIO.has(sub.id) || ENVIO.test(enPalabras(m)));
}

/** What surely bought something. */
export const compraAlgo = (m: Movimiento, subs: Subs): boolean =>
  pagaAOtro(m, subs) || COMPRA.test(enPalabras(m));

/** One's own name stands on both sides, or what it was for, even if a shop is called like it. */
function dicenLoMismo(sale: Movimiento, entra: Movimiento): boolean {
  const dichas = palabrasPropias(entra.concepto ?? '');
  return !seCobra(sale) && palabrasPropias(sale.concepto ?? '').some(p => dichas.includes(p));
}

/** The account that the salary comes into is called after it: what comes from there is none. */
const DE_CUENTA_NOMINA = / (?:cta|cuenta) nomina /;

/** A salary comes from somebody else, and a purchase only goes to one's own account when it loads it. */
const puedenSerla = (sale: Movimiento, entra: Movimiento, subs: Subs): boolean =>
  (entra.sub !== 'nomina' || DE_CUENTA_NOMINA.test(enPalabras(entra))) &&
  (dicenLoMismo(sale, entra) || !pagaAOtro(sale, subs)) &&
  (!pagaTienda(sale) || RECARGA.test(enPalabras(entra)));

export interface ParejaInterna {
  sale: Movimiento;
  entra: Movimiento;
}

/** Five days, not three: a transfer between two banks over a long weekend takes four. */
export function parejasInternas(
  movimientos: Lista<Movimiento>,
  cats: Lista<Categoria>,
  { dias = 5 }: { dias?: number } = {},
): ParejaInterna[] {
  const subs = mapaSubs(cats);
  const ordenados = elegibles(movimientos, subs).sort(porFecha);
  const entradas = porClave(
    ordenados.filter(m => m.cents > 0),
    m => m.cents as number,
  );
  const usadas = new Set<Movimiento>();
  return ordenados.flatMap(sale => {
    const entra = entradas
      .get(-sale.cents)
      ?.find(
        m =>
          !usadas.has(m) &&
          Math.abs(difDias(sale.fecha, m.fecha)) <= dias &&
          !mismaCuenta(sale, m) &&
          ![sale, m].some(diceBizum) &&
          puedenSerla(sale, m, subs),
      );
    if (!entra) return [];
    usadas.add(entra);
    return [{ sale, entra }];
  });
}

export interface Anulacion {
  cargo: Movimiento;
  abono: Movimiento;
  porque: 'mismo comercio' | 'lo dice el concepto';
}

export function anulaciones(
  movimientos: Lista<Movimiento>,
  cats: Lista<Categoria>,
  { dias = 15 }: { dias?: number } = {},
): Anulacion[] {
  const lista = elegibles(movimientos, mapaSubs(cats));
  const cargos = porClave(
    lista.filter(m => m.cents < 0),
    m => m.cents as number,
  );
  const usados = new Set<Movimiento>();
  return lista
    .filter(m => m.cents > 0)
    .sort(porFecha)
    .flatMap(abono => {
      const huella = huellaDe(abono.concepto);
      const loDice = pareceDevolucion(abono.concepto);
      let cargo: Movimiento | undefined;
      let cerca = dias;
      for (const m of cargos.get(-abono.cents) ?? []) {
        if (usados.has(m) || cuentasDistintas(m, abono)) continue;
        if (!loDice && huellaDe(m.concepto) !== huella) continue;
        const lejos = Math.abs(difDias(m.fecha, abono.fecha));
        if (cargo ? lejos < cerca : lejos <= cerca) {
          cargo = m;
          cerca = lejos;
        }
      }
      if (!cargo) return [];
      usados.add(cargo);
      const mismo = huellaDe(cargo.concepto) === huella;
      return [{ cargo, abono, porque: mismo ? 'mismo comercio' : 'lo dice el concepto' } as const];
    });
}

/** The words that really identify an account inside a concept. */
export function senasDeCuenta(c: Cuenta): string[] {
  const digitos = finalDeIban(c);
  const palabras = conDigitos(c.nombre ?? '')
    .split(' ')
    .filter(p => p.length >= 4 && !GENERICAS.has(p));
  return digitos ? [digitos, ...palabras] : palabras;
}

export interface TraspasoPropio {
  mov: Movimiento;
  cuenta: Cuenta;
  porque: 'dice sus cuatro dígitos' | 'dice su nombre';
  fuerte: boolean;
}

/** Transfers whose other half is missing, known because the concept names another account of the user. */
export function traspasosPropios(
  movimientos: Lista<Movimiento>,
  cuentas: Lista<CuentaOBanco>,
  cats: Lista<Categoria>,
): TraspasoPropio[] {
  const conSenas = cuentasPlanas(cuentas)
    .map(cuenta => ({ cuenta, digitos: finalDeIban(cuenta), senas: senasDeCuenta(cuenta) }))
    .filter(({ senas }) => senas.length);
  if (!conSenas.length) return [];
  const subs = mapaSubs(cats);
  return presentes(movimientos)
    .filter(m => m.cents && !m.provisional && !m.padre && !esInterno(m, subs))
    .flatMap(mov => {
      const texto = ` ${conDigitos(mov.concepto ?? '')} `;
      const dice = (sena: string): boolean => texto.includes(` ${sena} `);
      const otras = conSenas.filter(({ cuenta }) => cuenta.id !== mov.cuenta);
      const fuerte = otras.find(({ digitos }) => digitos && dice(digitos));
      // Banks are called after cities, and a purchase names its city.
      const elegida = fuerte ?? (conTarjeta(texto) ? undefined : otras.find(({ senas }) => senas.some(dice)));
      if (!elegida) return [];
      const porque = fuerte ? 'dice sus cuatro dígitos' : 'dice su nombre';
      return [{ mov, cuenta: elegida.cuenta, porque, fuerte: Boolean(fuerte) } as const];
    })
    .sort((a, b) => Number(b.fuerte) - Number(a.fuerte));
}

export interface ParejaBizum {
  persona: string;
  recibido: Centimos;
  enviado: Centimos;
  casos: number;
  ultimo: string;
  neto: Centimos;
  /** Roughly even both ways: a shared cost rather than money earned or given away. */
  cuadrado: boolean;
}

export function parejasBizum(
  movimientos: Lista<Movimiento>,
  { dias = 45, hasta }: { dias?: number; hasta?: string } = {},
): ParejaBizum[] {
  const desde = hasta ? sumaDias(hasta, -dias) : '';
  const bizums = presentes(movimientos).filter(
    m => m.fecha && m.fecha >= desde && diceBizum(m) && huellaDe(m.concepto),
  );
  return [...porClave(bizums, m => huellaDe(m.concepto))]
    .map(([persona, movs]) => {
      const recibido = suma(movs, m => Math.max(m.cents, 0));
      const enviado = suma(movs, m => Math.max(-m.cents, 0));
      const neto = centimos(recibido - enviado);
      return {
        persona,
        recibido,
        enviado,
        casos: movs.length,
        ultimo: movs
          .map(m => m.fecha)
          .sort()
          .at(-1)!,
        neto,
        cuadrado: recibido > 0 && enviado > 0 && Math.abs(neto) * 100 <= Math.max(recibido, enviado) * 35,
      };
    })
    .sort((a, b) => b.recibido + b.enviado - (a.recibido + a.enviado));
}
