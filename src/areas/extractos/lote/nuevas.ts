// Which files of a batch tell of the same account, while it does not exist yet.

import { esDeOtra, yaContadas } from '../../../nucleo/dinero/finanzas';
import { porFecha } from '../../../nucleo/listas';
import { NUEVA } from '../cuentas';
import { deTarjeta, esNueva } from '../parecida';
import type { Extracto } from '../vista';

type Filas = Extracto['leido']['movimientos'];

/**
 * The new account of each file that goes into one. Those with the same headings come from one bank, and share theirs
 * unless they tell differently of the same days: two people may have their accounts there.
 */
export function cuentasNuevas(extractos: readonly Extracto[]): Map<Extracto, string> {
  const nuevas: { id: string; cabecera: string; filas: Filas }[] = [];
  return new Map(
    extractos
      .filter(({ cuenta }) => esNueva(cuenta))
      // One after another, each file meets what tells of its first days.
      .sort((a, b) => porFecha(a.leido.movimientos[0] ?? {}, b.leido.movimientos[0] ?? {}))
      .map(extracto => {
        const { movimientos } = extracto.leido;
        const cabecera = [extracto.cuenta, ...extracto.leido.cabecera].join();
        const delBanco = nuevas.filter(n => n.cabecera === cabecera);
        let nueva =
          nuevas.find(n => yaContadas(movimientos, n.filas) >= (n.cabecera === cabecera ? 1 : 3)) ??
          delBanco.find(n => !esDeOtra(movimientos, n.filas));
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
