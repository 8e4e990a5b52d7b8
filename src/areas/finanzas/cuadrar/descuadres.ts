// What counts as income or spending and is neither: found in one pass over the ledger.

import {
  type Anulacion,
  anulaciones,
  type Duplicado,
  esInterno,
  esOperacionDeValores,
  firmaCorta,
  huellaDe,
  ladoDe,
  mesDeISO,
  type ParejaInterna,
  pareceDevolucion,
  parejasInternas,
  porFecha,
  posiblesDuplicados,
  type Tanda,
  type TraspasoPropio,
  tandasRepetidas,
  traspasosPropios,
} from '../../../nucleo/dinero/finanzas';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import {
  catsGasto,
  claveDePar,
  cuentasConocidas,
  emparejables,
  estaIgnorado,
  fin,
  movimientos,
  movimientosTodos,
  quizasTraspasos,
  subsGasto,
} from '../servicios';
import { conCalma } from '../servicios/memoria';

export interface LoQueDescuadra {
  pares: ParejaInterna[];
  valores: Movimiento[];
  dobles: Duplicado[];
  tandas: Tanda[];
  /** The copies in excess of all repeated statements. */
  sobranTanda: number;
  propios: TraspasoPropio[];
  anulados: Anulacion[];
  /** How many things there are to put right. */
  n: number;
}

export const claveDeDoble = ({ quedar, sobrar }: Duplicado): string =>
  `doble:${firmaCorta([quedar.id, sobrar.id])}`;
export const claveDePropio = (m: Movimiento): string => `propio:${huellaDe(m.concepto)}`;

function busca(): LoQueDescuadra {
  const movs = movimientos();
  const cats = catsGasto();
  const subs = subsGasto();
  const { reglas } = fin();
  // Where an account is not known, what calls itself a refund is one, and no transfer.
  const todosPares = parejasInternas(quizasTraspasos(movs), cats).filter(
    ({ sale, entra }) => (sale.cuenta && entra.cuenta) || !pareceDevolucion(entra.concepto),
  );
  const enPar = new Set(todosPares.flatMap(({ sale, entra }) => [sale, entra]));
  const pares = todosPares.filter(({ sale, entra }) => emparejables(sale, entra));
  const valores = movs.filter(
    m =>
      m.sub !== 'valores' &&
      !m.subManual &&
      !esInterno(m, subs) &&
      esOperacionDeValores(m.concepto) &&
      !Object.hasOwn(reglas ?? {}, huellaDe(m.concepto)),
  );
  const dobles = posiblesDuplicados(movs).filter(doble => !estaIgnorado(claveDeDoble(doble)));
  const tandas = tandasRepetidas(movs);
  const sobranTanda = tandas.reduce((n, { sobran }) => n + sobran.length, 0);
  const propios = traspasosPropios(movs, cuentasConocidas(), cats).filter(
    ({ mov }) => !mov.subManual && !enPar.has(mov) && !estaIgnorado(claveDePropio(mov)),
  );
  // Nothing is proposed twice with two different answers.
  const vistos = new Set([...enPar, ...propios.map(({ mov }) => mov)]);
  // What comes back in its month, to where it was spent, is taken off already.
  const cuadra = (a: Movimiento, b: Movimiento) =>
    a.sub === b.sub && mesDeISO(a.fecha) === mesDeISO(b.fecha) && ladoDe(b, subs) === 'sale';
  const anulados = anulaciones(movs, cats).filter(
    ({ cargo, abono }) =>
      emparejables(cargo, abono) && !cuadra(cargo, abono) && !vistos.has(cargo) && !vistos.has(abono),
  );
  const n = pares.length + valores.length + dobles.length + sobranTanda + propios.length + anulados.length;
  return { pares, valores, dobles, tandas, sobranTanda, propios, anulados, n };
}

export const loQueDescuadra = (): LoQueDescuadra => conCalma('descuadra', busca);

export interface ParPropuesto {
  sale: Movimiento;
  entra: Movimiento;
  /** The subcategory proposed for both. */
  sugerido: string;
  porque: string;
  /** The app marked it by itself. */
  auto?: boolean;
}

/** The pairs that the app marked by itself and nobody has looked at yet. */
export function paresAutomaticos(): ParPropuesto[] {
  const porId = new Map(movimientosTodos().map(m => [m.id, m]));
  const usados = new Set<Movimiento>();
  return movimientosTodos().flatMap(m => {
    const pareja = m.parAuto && !m.subManual && !usados.has(m) && porId.get(m.parAuto);
    if (!pareja || pareja.parAuto !== m.id || pareja.subManual) return [];
    usados.add(m).add(pareja);
    const [sale, entra] = m.cents < 0 ? [m, pareja] : [pareja, m];
    return [
      {
        sale,
        entra,
        sugerido: sale.sub === 'anulado' ? 'anulado' : 'entre-cuentas',
        porque: 'lo he emparejado yo: sale de una cuenta y entra en otra',
        auto: true,
      },
    ];
  });
}

/** Every proposed pair, newest first. */
export function paresCandidatos(): ParPropuesto[] {
  const { pares, anulados } = loQueDescuadra();
  return [
    ...pares.map(par => ({
      ...par,
      sugerido: 'entre-cuentas',
      porque: 'sale de una cuenta y entra en otra',
    })),
    ...anulados.map(({ cargo, abono, porque }) => ({
      sale: cargo,
      entra: abono,
      sugerido: 'anulado',
      porque: `se devolvió · ${porque}`,
    })),
    ...paresAutomaticos(),
  ]
    .filter(({ sale, entra }) => !estaIgnorado(claveDePar(sale, entra)))
    .sort((a, b) => porFecha(b.sale, a.sale));
}
