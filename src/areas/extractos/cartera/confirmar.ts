// The broker's documents, joined to the portfolio in one undo step.

import { $, $$, cerrarHoja, S, toast, V } from '../../../cascara';
import { aplicarSplit, apuntarSocietaria, deshacerSocietaria } from '../../../nucleo/dinero/cartera';
import { mesDeISO, porFecha } from '../../../nucleo/dinero/finanzas';
import {
  casarConFoto,
  factorDeSplit,
  fundirRentas,
  noListadas,
  vendida,
} from '../../../nucleo/documentos/extracto_cartera';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos, listar } from '../../../nucleo/formato';
import { idNuevo } from '../../../nucleo/ids';
import type { Posicion, Societaria } from '../../../nucleo/tipos/dinero';
import { apuntarDocumento, cuentasConocidas, ponerSaldo } from '../../finanzas/servicios';
import { asegurarCuenta, BROKER, deBanco } from '../cuentas';
import { apartarDeOtra } from '../deQuien';
import { apuntarMovimientos, traer } from '../remate';
import type { Cartera } from '../vista';
import {
  apuntadoAMano,
  cuadreDe,
  cuentaDelCsv,
  guardadaDe,
  movimientosNuevos,
  posicionesDe,
  splitsNuevos,
} from './lectura';

/** What the user chose in the sheet. */
interface Elegido {
  splits: boolean;
  clases: Map<string | undefined, string>;
  /** Where the cash goes: an account, a new one ("") or nowhere (null). */
  efectivo: string | null;
}
function dondeVaElEfectivo(): string | null {
  const elegida = $<HTMLSelectElement>('#ef-cuenta')?.value;
  return elegida || (deBanco(cuentasConocidas()).length ? null : '');
}
function leerHoja(): Elegido {
  return {
    splits: $<HTMLInputElement>('#ec-splits')?.checked ?? true,
    clases: new Map($$<HTMLSelectElement>('.ec-clase').map(c => [c.dataset.isin, c.value])),
    efectivo: dondeVaElEfectivo(),
  };
}

/** The splits by the factors that they turn out to have. */
function corregirSplits(pos: Posicion, splits: readonly Societaria[]) {
  for (const { id, iso, factor } of splits) {
    const apuntado = S.fin.societarias.find(s => s.id === id)!;
    if (apuntado.tocoUnidades && pos.unidades && (pos.visto ?? '') < iso)
      pos.unidades *= factor / apuntado.factor;
    apuntado.factor = factor;
  }
}

/** The purchases and sales: how many positions are new, and how many were there. */
function ponerOperaciones(cartera: Cartera, { splits, clases }: Elegido) {
  const posiciones = posicionesDe(cartera);
  const { filas } = cuadreDe(cartera, posiciones);
  let nuevas = 0;
  for (const [i, leida] of posiciones.entries()) {
    const { isin, vencida } = leida;
    const factor = (splits && filas[i]?.split) || 1;
    const { lotes, ventas } = (factor !== 1 && aplicarSplit({ id: '', ...leida }, factor)) || leida;
    const vieja = guardadaDe(isin);
    const campos = {
      isin,
      nombre: cartera.foto.posiciones.find(p => p.isin === isin)?.nombre || leida.nombre,
      clase: clases.get(isin) || vieja?.clase || leida.clase,
      divisa: 'EUR',
      lotes,
      ventas,
      rentas: fundirRentas(vieja?.rentas, leida.rentas),
    };
    const pos: Posicion = vieja ?? { id: idNuevo('po'), ...campos };
    Object.assign(pos, campos);
    corregirSplits(pos, leida.splits);
    if (vencida) pos.cerrada ??= hoyISO();
    if (vieja) continue;
    S.fin.posiciones.push(pos);
    nuevas++;
  }
  return { nuevas, actualizadas: posiciones.length - nuevas };
}

/** Today's prices, for the whole portfolio. An older snapshot says nothing about what a newer one has told. */
function ponerFoto({ foto }: Cartera) {
  const { cambios, nuevas } = casarConFoto(S.fin.posiciones, foto.posiciones, {
    nuevoId: () => idNuevo('po'),
  });
  let conPrecio = 0;
  for (const { id, cents, visto, nombre, unidades } of cambios) {
    const pos = S.fin.posiciones.find(p => p.id === id);
    const dia = visto ?? foto.fecha ?? undefined;
    if (!pos || (dia && pos.visto && dia < pos.visto)) continue;
    Object.assign(pos, { cents, nombre, ...(dia && { visto: dia }), ...(unidades !== null && { unidades }) });
    conPrecio++;
  }
  for (const { id, visto, ...nueva } of nuevas)
    S.fin.posiciones.push({
      ...nueva,
      id: id!,
      ...((visto ?? foto.fecha) && { visto: visto ?? foto.fecha! }),
    });
  return { conPrecio, nuevas: nuevas.length };
}

/** What is gone is closed, and what the documents still tell of is open. */
function cerrarYAbrir({ pos: leidas, ops, foto }: Cartera) {
  const hoy = hoyISO();
  for (const pos of noListadas(S.fin.posiciones, foto))
    Object.assign(pos, { unidades: 0, visto: foto.fecha, cerrada: hoy });
  const enFoto = new Set(foto.posiciones.map(p => p.isin));
  const vencidas = new Set(ops.vencidos);
  const citadas = new Set([...leidas.map(p => p.isin), ...enFoto, ...vencidas]);
  for (const pos of S.fin.posiciones) {
    const isin = pos.isin ?? '';
    if (!citadas.has(isin)) continue;
    if (vendida(pos) || (vencidas.has(isin) && !enFoto.has(isin))) pos.cerrada ??= hoy;
    else delete pos.cerrada;
  }
}

/** What securities paid that were bought before the document begins: how many payments are new. */
function ponerCobros({ pos, ops }: Cartera): number {
  let nuevos = 0;
  for (const [isin, rentas] of ops.rentas) {
    const guardada = guardadaDe(isin);
    if (!guardada || pos.some(p => p.isin === isin)) continue;
    const antes = guardada.rentas?.length ?? 0;
    guardada.rentas = fundirRentas(guardada.rentas, rentas);
    nuevos += guardada.rentas.length - antes;
  }
  return nuevos;
}

/** Only what was bought and sold before a split changes with it. How many splits are new. */
function ponerSplits(cartera: Cartera): number {
  for (const split of cartera.csv?.splits ?? []) {
    const aMano = apuntadoAMano(split);
    const pos = aMano && guardadaDe(split.isin);
    const antes = pos && deshacerSocietaria(pos, aMano);
    const hecho =
      antes && apuntarSocietaria({ ...pos, ...antes }, { iso: split.fecha, factor: aMano.factor });
    if (!hecho) continue;
    const { tocoUnidades, lotes, ventas, unidades } = hecho;
    Object.assign(pos, { lotes, ventas, ...(unidades !== null && { unidades }) });
    Object.assign(aMano, { iso: split.fecha, deCsv: true, tocoUnidades });
  }
  let nuevos = 0;
  const splits = splitsNuevos(cartera).sort(porFecha);
  for (const split of splits) {
    const { fecha: iso, isin } = split;
    const pos = guardadaDe(isin);
    const factor = pos && factorDeSplit(pos, split);
    const hecho = pos && factor && factor !== 1 && apuntarSocietaria(pos, { iso, factor });
    if (!hecho) continue;
    const { tocoUnidades, lotes, ventas, unidades } = hecho;
    Object.assign(pos, { lotes, ventas, ...(unidades !== null && { unidades }) });
    S.fin.societarias = [
      ...(S.fin.societarias ?? []),
      {
        id: idNuevo('so'),
        posId: pos.id,
        iso,
        factor,
        tipo: factor >= 1 ? 'split' : 'contrasplit',
        deCsv: true,
        extra: split.unidadesExtra,
        tocoUnidades,
      },
    ];
    nuevos++;
  }
  return nuevos;
}

function ponerMovimientos({ csv }: Cartera): number {
  if (!csv) return 0;
  const cuenta = cuentaDelCsv();
  apartarDeOtra(csv.movimientos, cuenta);
  const { entran } = movimientosNuevos(csv);
  if (!entran.length) return 0;
  apuntarMovimientos(entran, cuenta);
  const fecha = csv.hasta ?? entran.at(-1)!.fecha;
  apuntarDocumento('extracto', { mes: mesDeISO(fecha), fecha, cuenta, n: entran.length });
  return entran.length;
}

function ponerEfectivo({ foto: { efectivoCents, fecha } }: Cartera, { efectivo }: Elegido) {
  if (efectivoCents === null || !fecha || efectivo === null) return;
  ponerSaldo(asegurarCuenta(efectivo, { nombre: BROKER, digitos: '' }).id, fecha, efectivoCents);
}

function confirmar() {
  const cartera = V.cartImport;
  if (!cartera) return;
  V.cartImport = null;
  const elegido = leerHoja();
  const texto = traer('traer la cartera del bróker', () => {
    S.fin.posiciones ??= [];
    const deOps = ponerOperaciones(cartera, elegido);
    const deFoto = ponerFoto(cartera);
    const cobros = ponerCobros(cartera);
    const splits = ponerSplits(cartera);
    cerrarYAbrir(cartera);
    const movs = ponerMovimientos(cartera);
    ponerEfectivo(cartera, elegido);
    const nuevas = deOps.nuevas + deFoto.nuevas;
    return (
      listar([
        movs && `${cuantos(movs, 'movimiento', 'movimientos')} de la cuenta`,
        nuevas && cuantos(nuevas, 'posición nueva', 'posiciones nuevas'),
        deOps.actualizadas && cuantos(deOps.actualizadas, 'actualizada', 'actualizadas'),
        !cartera.pos.length && deFoto.conPrecio && `${deFoto.conPrecio} con su precio de hoy`,
      ]) ||
      listar([
        splits && cuantos(splits, 'split aplicado', 'splits aplicados'),
        cobros && cuantos(cobros, 'cobro', 'cobros'),
      ])
    );
  });
  cerrarHoja();
  toast(texto || 'No había nada que traer', { conDeshacer: true });
}

export const acciones = { 'confirmar-cartera': confirmar };
