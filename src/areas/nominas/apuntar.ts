// A payslip and its income are one thing, whichever comes first. Undo, saving and repainting are the caller's.

import { S } from '../../cascara';
import { type Duplicado, porFecha, suma } from '../../nucleo/dinero/finanzas';
import {
  cobroDe,
  descuadreDe,
  guardarNomina,
  nombreTipoNomina,
  nominaQueCorrige,
  pagoDeLaNomina,
} from '../../nucleo/dinero/nominas';
import { hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import { porClave } from '../../nucleo/listas';
import { centimos, type Documento, type Movimiento, type Nomina } from '../../nucleo/tipos/dinero';
import { apuntarDocumento, movimientoPorId, movimientos, quitarRepetidos } from '../finanzas/servicios';

// Older documents may lack either list.
export const nominas = (): Nomina[] => S.fin.nominas ?? [];
export const documentos = (): Documento[] => S.fin.documentos ?? [];

/** The incomes that payslips name already. */
export const ingresosDeNominas = (menos?: Nomina): Set<string> =>
  new Set(nominas().flatMap(n => (n.movId && n.id !== menos?.id ? [n.movId] : [])));

/** A category that a person chose stays. */
const esSueldo = (m: Movimiento) => {
  if (!m.subManual) m.sub = 'nomina';
  delete m.sinCat;
};

function ingresoNuevo({ netoCents, pago, tipo, empresa, mes }: Nomina): Movimiento {
  const mov: Movimiento = {
    id: idNuevo('mv'),
    concepto: [nombreTipoNomina(tipo), empresa, mes].filter(Boolean).join(' '),
    cents: netoCents ?? centimos(0),
    sub: 'nomina',
    fecha: pago ?? hoyISO(),
    deNomina: true,
  };
  S.fin.movimientos.push(mov);
  return mov;
}

/** A net that was misread finds no income: the salary of those days that no payslip names is it. */
const sueldoDeEsosDias = (nomina: Nomina, tomados: ReadonlySet<string>): Movimiento | undefined =>
  descuadreDe(nomina) > 100
    ? pagoDeLaNomina(
        nomina,
        movimientos().filter(m => m.sub === 'nomina' && !m.deNomina && !tomados.has(m.id)),
      )?.mov
    : undefined;

/** The income of a payslip: the one it had, the bank's, or one of its own until the bank tells of it. */
function ingresoDe(nomina: Nomina, vieja: Nomina | undefined, sinMirar: boolean): Movimiento {
  const ingreso = movimientoPorId(vieja?.movId);
  if (ingreso) {
    if (ingreso.deNomina) Object.assign(ingreso, { cents: nomina.netoCents, fecha: nomina.pago });
    return ingreso;
  }
  const tomados = ingresosDeNominas(vieja);
  const casado =
    cobroDe(nomina, movimientos(), { excluir: tomados })?.mov ??
    (sinMirar ? sueldoDeEsosDias(nomina, tomados) : undefined);
  if (!casado) return ingresoNuevo(nomina);
  esSueldo(casado);
  return casado;
}

/** Drops the incomes that only those payslips told of. */
export function quitarIngresos(nominas: readonly Nomina[]) {
  const ingresos = new Set(nominas.map(n => n.movId));
  S.fin.movimientos = S.fin.movimientos.filter(m => !(m.deNomina && ingresos.has(m.id)));
}

/**
 * Stores a payslip with its income and its document, in place of the one that it corrects. `sinMirar`: nobody has
 * looked at its figures.
 */
export function apuntarNomina(
  datos: Nomina,
  fichero: File | null = null,
  { sinMirar = false } = {},
): { corrige: boolean } {
  const antes = nominas();
  const vieja = nominaQueCorrige(antes, datos);
  const id = vieja?.id ?? idNuevo('nm');
  const { id: movId } = ingresoDe(datos, vieja, sinMirar);
  const ficha = {
    mes: datos.mes ?? undefined,
    fecha: datos.pago,
    importeCents: datos.netoCents,
    empresa: datos.empresa ?? '',
    movId,
    nominaId: id,
  };
  const doc = documentos().find(uno => uno.id === vieja?.docId);
  if (doc && !fichero) Object.assign(doc, ficha);
  const docId = doc && !fichero ? doc.id : apuntarDocumento('nomina', ficha, fichero, { enLugarDe: doc?.id });

  S.fin.nominas = guardarNomina(antes, { ...datos, id, docId, movId, cuando: new Date().toISOString() });
  // Another one may have stood where the corrected one goes.
  const quedan = new Set(nominas().map(n => n.id));
  quitarIngresos(antes.filter(n => !quedan.has(n.id)));
  fundirNominas();
  S.fin.movimientos.sort(porFecha);
  return { corrige: !!vieja };
}

/** An extra pay or arrears may come in one transfer with the salary, each with a payslip of its own. */
function pagadasJuntas(delBanco: readonly Movimiento[], excluir: ReadonlySet<string>): Duplicado[] {
  const sueltas = nominas().filter(n => movimientoPorId(n.movId)?.deNomina);
  return [...porClave(sueltas, n => `${n.mes} ${n.empresa}`)].flatMap(([, juntas]) => {
    const todas = { ...juntas[0]!, netoCents: suma(juntas, n => n.netoCents) };
    const quedar = juntas.length > 1 && cobroDe(todas, delBanco, { excluir })?.mov;
    if (!quedar) return [];
    esSueldo(quedar);
    return juntas.map(n => ({ quedar, sobrar: movimientoPorId(n.movId)! }));
  });
}

/**
 * Joins the incomes that payslips made with those that the bank has told of since, and says how many. A payslip whose
 * income is gone, as when the movements were deleted to be brought in again, takes the bank's too. Whoever brings
 * movements in calls it within the same undo step.
 */
export function fundirNominas(): number {
  const conDueno = ingresosDeNominas();
  const delBanco = movimientos().filter(m => !m.deNomina);
  const hallados = nominas().flatMap(nomina => {
    const apuntado = movimientoPorId(nomina.movId);
    const quedar = (!apuntado || apuntado.deNomina) && cobroDe(nomina, delBanco, { excluir: conDueno })?.mov;
    if (!quedar) return [];
    conDueno.add(quedar.id);
    esSueldo(quedar);
    return [{ nomina, apuntado, quedar }];
  });
  for (const { nomina, apuntado, quedar } of hallados) {
    if (apuntado) continue;
    for (const cita of [nomina, documentos().find(doc => doc.id === nomina.docId)])
      if (cita) cita.movId = quedar.id;
  }
  const pares = hallados.flatMap(({ apuntado, quedar }) => (apuntado ? [{ quedar, sobrar: apuntado }] : []));
  if (pares.length) quitarRepetidos(pares);
  const juntas = pagadasJuntas(delBanco, conDueno);
  if (juntas.length) quitarRepetidos(juntas);
  return hallados.length + juntas.length;
}

const cifra = <T extends number>(cents: T | null | undefined): T | null => cents || null;

/** A payslip as it was read, with what must not be missing; figures that were not read are null. */
export function nominaLeida(leida: Nomina): Nomina {
  const pago = leida.pago || leida.fecha || (leida.mes ? `${leida.mes}-28` : hoyISO());
  const { tipo = 'ordinaria', clase, periodo, empresa, puesto, dudas, conceptos, irpfPct } = leida;
  return {
    mes: leida.mes || pago.slice(0, 7),
    pago,
    tipo,
    clase: clase || null,
    periodo: periodo || null,
    empresa: empresa || null,
    puesto: puesto || null,
    dudas: dudas ?? [],
    conceptos: (conceptos ?? []).map(({ codigo, nombre, cents, clase }) => ({
      codigo,
      nombre,
      cents,
      clase,
    })),
    netoCents: leida.netoCents,
    brutoCents: cifra(leida.brutoCents),
    irpfCents: cifra(leida.irpfCents),
    irpfPct: Number.isFinite(irpfPct) ? irpfPct : null,
    baseIrpfCents: cifra(leida.baseIrpfCents),
    ssCents: cifra(leida.ssCents),
    mutualidadCents: cifra(leida.mutualidadCents),
    otrasCents: cifra(leida.otrasCents),
    deduccionesCents: cifra(leida.deduccionesCents),
  };
}

/** Stores one of many payslips as it was read, without asking. It waits for nothing: the file follows by itself. */
export const apuntarNominaLeida = (leida: Nomina, fichero: File | null = null) =>
  apuntarNomina(nominaLeida(leida), fichero, { sinMirar: true });
