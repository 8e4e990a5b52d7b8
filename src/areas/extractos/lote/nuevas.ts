// Which files of a batch tell of the same account, while it does not exist yet.

import { novedades, VENTANA_DUPLICADOS } from '../../../nucleo/dinero/finanzas';
import { NUEVA } from '../cuentas';
import type { Extracto } from '../vista';

type Filas = Extracto['leido']['movimientos'];

/** Of the days that both tell of, the second repeats the first. */
function continua(filas: Filas, otras: Filas): boolean {
  const dias = filas.map(m => m.fecha).sort();
  const comunes = otras.filter(m => m.fecha >= dias[0]! && m.fecha <= dias.at(-1)!);
  return novedades(filas, comunes, { dias: VENTANA_DUPLICADOS }).repes.length * 2 >= comunes.length;
}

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
        let nueva = nuevas.find(n => n.cabecera === cabecera && continua(n.filas, movimientos));
        if (!nueva) {
          nueva = { id: NUEVA + nuevas.length, cabecera, filas: [] };
          nuevas.push(nueva);
        }
        nueva.filas.push(...movimientos);
        return [extracto, nueva.id];
      }),
  );
}
