// What a document of the broker tells, against what the portfolio knows already.

import { deshacerSocietaria } from '../../../nucleo/dinero/cartera';
import {
  type Cuadre,
  conLoGuardado,
  cuadrar,
  diasDe,
  factorDeSplit,
  type LecturaCsv,
  type PosicionFoto,
  type PosicionJunta,
  type PosicionLeida,
  type SplitLeido,
} from '../../../nucleo/documentos/extracto_cartera';
import type { Posicion, Societaria } from '../../../nucleo/tipos/dinero';
import { fin } from '../../finanzas/servicios';
import { BROKER, cuentaDe } from '../cuentas';
import { nuevosDe } from '../remate';
import type { Cartera } from '../vista';

export const guardadaDe = (isin: string): Posicion | undefined =>
  fin().posiciones?.find(p => p.isin === isin);

/** The positions as they would stand: what was read, joined to what is known of other days. */
export const posicionesDe = ({ pos, ops }: Cartera): PosicionJunta[] =>
  pos.map(una => conLoGuardado(una, guardadaDe(una.isin), fin().societarias, diasDe(ops)));

/** What the broker declared in an earlier snapshot counts for what this document does not show. */
function fotoConocida({ foto, csv }: Cartera, posiciones: readonly PosicionLeida[]): PosicionFoto[] {
  const enFoto = new Set(foto.posiciones.map(p => p.isin));
  const deAntes = (csv ? [] : posiciones).flatMap(({ isin, nombre, lotes, ventas }): PosicionFoto[] => {
    const { unidades, visto = '', cents = null } = guardadaDe(isin) ?? {};
    const posterior = [...lotes, ...ventas].some(o => o.iso > visto);
    return !unidades || enFoto.has(isin) || posterior
      ? []
      : [
          {
            isin,
            nombre,
            unidades,
            precioCents: 0 as PosicionFoto['precioCents'],
            valorCents: cents,
            fecha: visto,
          },
        ];
  });
  return [...foto.posiciones, ...deAntes];
}
export const cuadreDe = (cartera: Cartera, posiciones: readonly PosicionLeida[]): Cuadre =>
  cuadrar(posiciones, { posiciones: fotoConocida(cartera, posiciones) });

/** The same split as somebody noted it, on a day of their own: without it, the file has its factor. */
export function apuntadoAMano(split: SplitLeido): Societaria | undefined {
  const guardada = guardadaDe(split.isin);
  return fin().societarias?.find(s => {
    const antes = guardada && !s.deCsv && s.posId === guardada.id && deshacerSocietaria(guardada, s);
    return antes && Math.abs((factorDeSplit(antes, split) ?? 0) - s.factor) < 0.001;
  });
}

/** The splits of the file that are not noted yet. */
export const splitsNuevos = ({ csv }: Cartera): SplitLeido[] =>
  (csv?.splits ?? []).filter(split => {
    const guardada = guardadaDe(split.isin);
    return (
      !fin().societarias?.some(s => s.posId === guardada?.id && s.iso === split.fecha) &&
      !apuntadoAMano(split)
    );
  });

/** The account of the broker's cash: by its name, or one that is just called "bróker". */
export const cuentaDelCsv = (): string => (cuentaDe('', BROKER) ?? cuentaDe('', 'broker'))?.id ?? BROKER;
export const movimientosNuevos = (csv: LecturaCsv) =>
  nuevosDe(csv.movimientos, cuentaDelCsv(), { otrasPalabras: true });
