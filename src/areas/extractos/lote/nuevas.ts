// Which files of a batch tell of the same account, while it does not exist yet.

import { conocidos, esDeOtra, yaContadas } from '../../../nucleo/dinero/finanzas';
import { elMayor } from '../../../nucleo/listas';
import { compara } from '../../../nucleo/orden';
import { NUEVA } from '../cuentas';
import { deTarjeta, esNueva } from '../parecida';
import type { Extracto } from '../vista';

type Filas = Extracto['leido']['movimientos'];

interface Nueva {
  id: string;
  cabecera: string;
  filas: Filas;
}

/** The new account that a file tells of: it has its rows already, or comes from its bank and tells nothing else. */
const laSuya = (filas: Filas, cabecera: string, nuevas: readonly Nueva[]): Nueva | undefined =>
  elMayor(nuevas, n => yaContadas(filas, n.filas)) ??
  elMayor(nuevas, n =>
    n.cabecera === cabecera && !esDeOtra(filas, n.filas) ? 1 + conocidos(filas, n.filas) : 0,
  );

/** The new account of each file that goes into one. Two people may have theirs at one bank. */
export function cuentasNuevas(extractos: readonly Extracto[]): Map<Extracto, string> {
  const nuevas: Nueva[] = [];
  // Day after day each file finds the one that it goes on from, in whatever order they were chosen.
  const enOrden = extractos
    .filter(({ cuenta }) => esNueva(cuenta))
    .sort((a, b) => compara(a.leido.desde ?? '', b.leido.desde ?? ''));
  return new Map(
    enOrden.map(extracto => {
      const { movimientos, cabecera: titulos } = extracto.leido;
      const cabecera = [extracto.cuenta, ...titulos].join();
      let nueva = laSuya(movimientos, cabecera, nuevas);
      if (!nueva) {
        nueva = { id: extracto.cuenta + nuevas.length, cabecera, filas: [] };
        nuevas.push(nueva);
      }
      nueva.filas.push(...movimientos);
      return [extracto, nueva.id];
    }),
  );
}

/** Files of which nobody knows whose they are go into new accounts once one tells otherwise than another of its days. */
export function apartarCuentas(extractos: readonly Extracto[]) {
  const deNadie = extractos.filter(({ cuenta }) => !cuenta);
  const filas = extractos.flatMap(e => (deTarjeta(e.cuenta) ? [] : [e.leido.movimientos]));
  if (deNadie.some(e => filas.some(otras => esDeOtra(e.leido.movimientos, otras))))
    for (const e of deNadie) e.cuenta = NUEVA;
}
