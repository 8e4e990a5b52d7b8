// Which files of a batch tell of the same account, while it does not exist yet.

import { esDeOtra, yaContadas } from '../../../nucleo/dinero/finanzas';
import { NUEVA } from '../cuentas';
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
      .filter(({ cuenta }) => cuenta === NUEVA)
      .map(extracto => {
        const { movimientos } = extracto.leido;
        const cabecera = extracto.leido.cabecera.join();
        const delBanco = nuevas.filter(n => n.cabecera === cabecera);
        let nueva =
          delBanco.find(n => yaContadas(movimientos, n.filas)) ??
          delBanco.find(n => !esDeOtra(movimientos, n.filas));
        if (!nueva) {
          nueva = { id: NUEVA + nuevas.length, cabecera, filas: [] };
          nuevas.push(nueva);
        }
        nueva.filas.push(...movimientos);
        return [extracto, nueva.id];
      }),
  );
}
