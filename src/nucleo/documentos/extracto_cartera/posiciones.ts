// From operations to positions, and what a snapshot says about them.

import { factorSplit } from '../../dinero/cartera';
import { porClave, porIso } from '../../listas';
import { palabras } from '../../palabras';
import { redondeoA } from '../../redondeo';
import { type Centimos, centimos, type Operacion, type Posicion, type Renta } from '../../tipos/dinero';
import type { PosicionFoto } from './foto';
import type { OperacionLeida } from './tipos';

const RENTA_FIJA = palabras('treasury|bond|bono|oblig|bund|btp|oat|gilt|letra|schatz|bobl|n/b');

/** A guess that the user may change. */
export const claseDe = (nombre: string | null | undefined): 'rf' | null => (RENTA_FIJA(nombre) ? 'rf' : null);

type Linea = Operacion & { iso: string };

export interface PosicionLeida {
  isin: string;
  nombre: string;
  clase: string;
  divisa: 'EUR';
  lotes: Linea[];
  ventas: Linea[];
  rentas: Renta[];
  /** A bond that matured: closed, though never sold. */
  vencida?: true;
}

interface OpcionesPosiciones {
  vencidos?: readonly string[];
  clase?: string;
  rentas?: ReadonlyMap<string, Renta[]>;
}

export function aPosiciones(
  operaciones: readonly OperacionLeida[],
  { vencidos = [], clase = 'rv', rentas = new Map() }: OpcionesPosiciones = {},
): PosicionLeida[] {
  const cerradas = new Set(vencidos);
  return [...porClave(operaciones, o => o.isin)].map(([isin, delIsin]) => {
    const lineas = (venta: boolean): Linea[] =>
      delIsin
        .filter(o => o.venta === venta)
        .map(({ fecha, unidades, precioCents, importeCents }) => ({
          iso: fecha,
          unidades,
          precioCents,
          // The amount has the fee in it.
          comisionCents: centimos(0),
          importeCents,
        }))
        .sort(porIso);
    const { nombre, clase: claseLeida } = delIsin[0]!;
    return {
      isin,
      nombre,
      clase: claseLeida ?? claseDe(nombre) ?? clase,
      divisa: 'EUR',
      lotes: lineas(false),
      ventas: lineas(true),
      rentas: rentas.get(isin) ?? [],
      ...(cerradas.has(isin) && { vencida: true }),
    };
  });
}

export interface FilaCuadre {
  isin: string;
  nombre: string;
  /** Units that follow from the operations. */
  calculadas: number;
  enFoto: number | null;
  dif: number | null;
  cuadra: boolean | null;
  /** The split that would explain the difference: a proposal. */
  split: number | null;
  vencida: boolean;
}

export interface Cuadre {
  filas: FilaCuadre[];
  /** Held, but bought before the operations begin: a value without a cost. */
  sinOperaciones: PosicionFoto[];
  todoCuadra: boolean;
}

export const unidadesDe = (operaciones: readonly Operacion[] | undefined): number =>
  (operaciones ?? []).reduce((total, o) => total + o.unidades, 0);

export function cuadrar(
  posiciones: readonly PosicionLeida[],
  foto: { posiciones: readonly PosicionFoto[] },
): Cuadre {
  const enLaFoto = new Map(foto.posiciones.map(p => [p.isin, p]));
  const filas = posiciones.map(({ isin, nombre, lotes, ventas, vencida = false }): FilaCuadre => {
    const calculadas = redondeoA(unidadesDe(lotes) - unidadesDe(ventas), 6);
    const enFoto = enLaFoto.get(isin)?.unidades ?? null;
    const dif = enFoto === null ? null : redondeoA(calculadas - enFoto, 4);
    const cuadra = dif === null ? null : Math.abs(dif) < 0.001;
    const split = cuadra === false ? factorSplit(calculadas, enFoto!) : null;
    return { isin, nombre, calculadas, enFoto, dif, cuadra, split, vencida };
  });
  const conOperaciones = new Set(posiciones.map(p => p.isin));
  const sinOperaciones = foto.posiciones.filter(p => !conOperaciones.has(p.isin));
  return {
    filas,
    sinOperaciones,
    todoCuadra: !sinOperaciones.length && filas.every(fila => fila.cuadra !== false),
  };
}

interface CambioFoto {
  id: string;
  cents: Centimos;
  visto: string | null;
  nombre: string;
  /** It was closed, and the broker still holds it. */
  reabrir: boolean;
  unidades: number | null;
}

type NuevaPosicion = Omit<PosicionLeida, 'isin' | 'vencida'> & {
  id: string | null;
  isin: string | null;
  unidades: number | null;
  cents: Centimos | null;
  visto: string | null;
};

type EntradaFoto = Partial<PosicionFoto>;

/** What a snapshot changes in the whole portfolio. Nothing given is changed. */
export function casarConFoto(
  posiciones: readonly Posicion[],
  foto: readonly EntradaFoto[],
  { nuevoId = () => null }: { nuevoId?: () => string | null } = {},
): { cambios: CambioFoto[]; nuevas: NuevaPosicion[] } {
  const cambios: CambioFoto[] = [];
  const nuevas: NuevaPosicion[] = [];
  for (const { isin, nombre, unidades = null, valorCents = null, fecha = null } of foto) {
    if (valorCents === null && !isin) continue;
    const guardada = isin ? posiciones.find(p => p.isin === isin) : undefined;
    if (!guardada) {
      nuevas.push({
        id: nuevoId(),
        isin: isin ?? null,
        nombre: nombre ?? isin ?? '',
        clase: claseDe(nombre) ?? 'rv',
        divisa: 'EUR',
        lotes: [],
        ventas: [],
        rentas: [],
        unidades,
        cents: valorCents,
        visto: fecha,
      });
    } else if (valorCents !== null) {
      cambios.push({
        id: guardada.id,
        cents: valorCents,
        visto: fecha,
        nombre: nombre || guardada.nombre,
        reabrir: !!guardada.cerrada && (unidades === null || unidades > 0),
        unidades,
      });
    }
  }
  return { cambios, nuevas };
}
