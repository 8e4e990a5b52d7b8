// Two devices may have read the same statement or the same payslip before they meet. What is the same takes the cloud's
// id here, so that it is there once.

import {
  aliasDeCuentas,
  finalDeIban,
  huellaDe,
  novedadesDeCuenta,
  origenDe,
  porFecha,
} from '../../dinero/finanzas';
import { nominaQueCorrige } from '../../dinero/nominas';
import { difDias } from '../../fechas';
import { porClave, presentes } from '../../listas';
import { esMapa } from '../../mapa';
import type { Cuenta, Documento, Fin, Movimiento, Posicion } from '../../tipos/dinero';

export type Libro = Partial<Fin>;
/** The id here → the cloud's. */
type Ids = Map<string, string>;

const idDe = (ids: Ids, id: string | null | undefined): string => (id && ids.get(id)) || id || '';

function mismaCuenta(a: Cuenta, b: Cuenta): boolean {
  if ((a.tipo === 'credito') !== (b.tipo === 'credito')) return false;
  const [finalA, finalB] = [finalDeIban(a), finalDeIban(b)];
  return finalA && finalB ? finalA === finalB : !!a.nombre && a.nombre === b.nombre;
}

function mismaPosicion(a: Posicion, b: Posicion, ids: Ids): boolean {
  if (a.isin || b.isin) return a.isin === b.isin;
  if (a.clase !== b.clase) return false;
  return a.cuenta || b.cuenta ? idDe(ids, a.cuenta) === b.cuenta : a.nombre === b.nombre;
}

/** On one of the two devices, nobody may have said of which account it is. */
function mismoDocumento(a: Documento, b: Documento, ids: Ids, cuentas: readonly Cuenta[]): boolean {
  const cuentaDe = (doc: Documento) => cuentas.find(({ id }) => id === idDe(ids, doc.cuenta))?.id;
  const [cuentaA, cuentaB] = [cuentaDe(a), cuentaDe(b)];
  return (
    a.tipo === b.tipo &&
    a.nombre === b.nombre &&
    (a.fecha ?? a.mes) === (b.fecha ?? b.mes) &&
    (cuentaA === cuentaB || (a.n === b.n && !(cuentaA && cuentaB)))
  );
}

/** Two of the same that a person typed may well be two. */
const deDocumento = (m: Movimiento): boolean =>
  !m.padre && !m.provisional && (!!m.deNomina || ['banco', 'extracto'].includes(origenDe(m)));
const comoVino = (m: Movimiento): Movimiento => ({ ...m, ...m.comoVino });

/** The movement of the cloud that is `m`: of several, the one of the nearest day. */
function elMismo(m: Movimiento, cuenta: string, libres: Iterable<Movimiento>): Movimiento | undefined {
  const dias = (candidato: Movimiento) => Math.abs(difDias(m.fecha, comoVino(candidato).fecha));
  return [...libres]
    .filter(candidato => !cuenta || !candidato.cuenta || candidato.cuenta === cuenta)
    .filter(candidato => comoVino(candidato).cents === m.cents)
    .filter(candidato => huellaDe(comoVino(candidato).concepto) === huellaDe(m.concepto))
    .sort((a, b) => dias(a) - dias(b))[0];
}

function casarMovimientos(aqui: Movimiento[], alli: Movimiento[], cuentas: readonly Cuenta[], ids: Ids) {
  const alias = aliasDeCuentas(cuentas);
  const libres = new Set(alli.filter(deDocumento));
  const leidos = aqui.filter(deDocumento).map(m => ({ ...comoVino(m), cuenta: idDe(ids, m.cuenta) }));
  for (const [cuenta, deLaCuenta] of porClave(leidos, m => m.cuenta))
    for (const m of novedadesDeCuenta([...libres], deLaCuenta, { cuenta, alias }).repes) {
      const igual = elMismo(m, cuenta, libres);
      if (!igual) continue;
      libres.delete(igual);
      ids.set(m.id, igual.id);
    }
}

/** `antes`: what both knew already, and so is no twin of anything. `cuentas`: all accounts of both. */
export function gemelos(aqui: Libro, alli: Libro, antes: Libro, cuentas: readonly Cuenta[]): Ids {
  const ids: Ids = new Map();
  /** What is new here, and what is new there. */
  function nuevos<T extends { id?: string }>(de: (libro: Libro) => readonly T[] | undefined): [T[], T[]] {
    const [deAqui = [], deAlli = [], sabidos = []] = [aqui, alli, antes].map(libro => presentes(de(libro)));
    const sinLosDe = (lista: T[], ajena: T[]) => {
      const conocidos = new Set([...ajena, ...sabidos].map(({ id }) => id));
      return lista.filter(({ id }) => id && !conocidos.has(id) && !ids.has(id));
    };
    return [sinLosDe(deAqui, deAlli), sinLosDe(deAlli, deAqui)];
  }
  function casar<T extends { id: string }>([deAqui, deAlli]: [T[], T[]], iguales: (a: T, b: T) => boolean) {
    for (const nuevo of deAqui) {
      const igual = deAlli.findIndex(otro => iguales(nuevo, otro));
      if (igual >= 0) ids.set(nuevo.id, deAlli.splice(igual, 1)[0]!.id);
    }
  }

  // In this order: what comes later names what came before.
  casar(
    nuevos(libro => libro.cuentas),
    mismaCuenta,
  );
  casar(
    nuevos(libro => libro.posiciones),
    (a, b) => mismaPosicion(a, b, ids),
  );
  const [nominas, nominasDeAlli] = nuevos(libro => libro.nominas);
  for (const nomina of nominas) {
    const igual = nominaQueCorrige(nominasDeAlli, nomina);
    for (const campo of ['id', 'docId', 'movId'] as const)
      if (igual?.[campo] && nomina[campo]) ids.set(nomina[campo], igual[campo]);
  }
  const dados = new Set(ids.values());
  const [movs, movsDeAlli] = nuevos(libro => libro.movimientos);
  const libres = movsDeAlli.filter(({ id }) => !dados.has(id));
  casarMovimientos(movs, libres, cuentas, ids);
  casar(
    nuevos(libro => libro.documentos),
    (a, b) => mismoDocumento(a, b, ids, cuentas),
  );
  for (const [id, idDeAlli] of ids) if (id === idDeAlli) ids.delete(id);
  return ids;
}

/** The fields that name a record by its id, and the records that are kept by it. */
const CITAN = new Set(['id', 'movId', 'padre', 'parAuto', 'docId', 'nominaId', 'cuenta', 'posId']);
const POR_ID = new Set(['saldos', 'posiciones']);

/** The same with those ids in place of its own. */
export function conOtrosIds<T>(valor: T, ids: ReadonlyMap<string, string>, dentroDe = ''): T {
  const nuevo = (x: unknown): unknown => {
    if (Array.isArray(x)) return x.map(uno => conOtrosIds(uno, ids));
    if (!esMapa(x)) return x;
    return Object.fromEntries(
      Object.entries(x).map(([campo, contenido]) => [
        (POR_ID.has(dentroDe) && ids.get(campo)) || campo,
        typeof contenido === 'string' && CITAN.has(campo)
          ? (ids.get(contenido) ?? contenido)
          : conOtrosIds(contenido, ids, campo),
      ]),
    );
  };
  return nuevo(valor) as T;
}

/** Joins a movement that both have: the cloud's version stands, but for what a person has decided only here. */
function heredado(aqui: Movimiento, alli: Movimiento): Movimiento {
  const decidido = (m: Movimiento) => m.subManual || m.desglosado;
  const { sub, subManual, desglosado } = aqui;
  const loDecidido = decidido(aqui) && !decidido(alli) ? { sub, subManual, desglosado } : {};
  return { ...aqui, ...alli, ...loDecidido };
}

/** The movements of this device, where `ids` are theirs already, with each twin in the place of the one there was. */
export function fundirGemelos(
  movimientos: readonly Movimiento[],
  alli: readonly Movimiento[],
  ids: ReadonlyMap<string, string>,
): Movimiento[] {
  const dados = new Set(ids.values());
  const gemelosDeAlli = new Map(alli.filter(({ id }) => dados.has(id)).map(m => [m.id, m]));
  return (
    movimientos
      // Where both versions were split, only one keeps its parts.
      .filter(m => !gemelosDeAlli.get(m.padre ?? '')?.desglosado)
      .map(m => (gemelosDeAlli.has(m.id) ? heredado(m, gemelosDeAlli.get(m.id)!) : m))
      .sort(porFecha)
  );
}
