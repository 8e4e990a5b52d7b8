// Whether what moved in an account explains its balances.

import { sumaDias } from '../../fechas';
import { type Lista, porIso, presentes } from '../../listas';
import { diasDelMes } from '../../meses';
import { type Centimos, centimos, type Movimiento, type Saldos } from '../../tipos/dinero';
import { suma } from '../finanzas/importes';
import { type Alias, idDeCuenta } from '../finanzas/origen';

/** Days around a month within which a noted balance still speaks for it. */
const MARGEN_FOTO = 10;

export interface SaldoDescuadrado {
  cuenta: string;
  inicial: Centimos;
  final: Centimos;
  movido: Centimos;
  esperado: Centimos;
  diferencia: Centimos;
}

/**
 * Accounts whose two balances around the month are not explained by what moved between them. Movements of the
 * closing day may be later than the reading: they count, or not, whichever explains it better.
 */
export function cuadreDeSaldos(
  mes: string,
  {
    movimientos,
    saldos,
    margen = 100,
    alias = new Map(),
  }: { movimientos?: Lista<Movimiento>; saldos?: Saldos | null; margen?: number; alias?: Alias },
): SaldoDescuadrado[] {
  const primero = `${mes}-01`;
  const ultimo = `${mes}-${diasDelMes(mes)}`;
  const confirmados = presentes(movimientos).filter(m => m.cuenta && !m.provisional && !m.padre);
  return Object.entries(saldos ?? {}).flatMap(([cuenta, lista]) => {
    const fotos = presentes(lista)
      .filter(f => f.iso && Number.isFinite(f.cents))
      .map(f => ({ iso: f.iso.slice(0, 10), cents: f.cents }))
      .sort(porIso);
    const inicial = fotos.filter(f => f.iso < primero && f.iso >= sumaDias(primero, -MARGEN_FOTO)).at(-1);
    const final = fotos.find(f => f.iso >= ultimo && f.iso <= sumaDias(ultimo, MARGEN_FOTO));
    if (!inicial || !final) return [];

    const id = idDeCuenta(cuenta, alias);
    const deLaCuenta = confirmados.filter(m => idDeCuenta(m.cuenta, alias) === id);
    const entre = (toca: (dia: string) => boolean) =>
      suma(
        deLaCuenta.filter(m => toca(m.fecha)),
        m => m.cents,
      );
    const dentro = entre(dia => dia > inicial.iso && dia < final.iso);
    const [elPrimero, elUltimo] = [entre(dia => dia === inicial.iso), entre(dia => dia === final.iso)];
    const sobra = (movido: number) => Math.abs(final.cents - inicial.cents - movido);
    const movido = centimos(
      [elUltimo, 0, elPrimero + elUltimo, elPrimero]
        .map(extremos => dentro + extremos)
        .reduce((mejor, otro) => (sobra(otro) < sobra(mejor) ? otro : mejor)),
    );
    const esperado = centimos(inicial.cents + movido);
    const diferencia = centimos(final.cents - esperado);
    if (Math.abs(diferencia) <= margen) return [];
    return [{ cuenta, inicial: inicial.cents, final: final.cents, movido, esperado, diferencia }];
  });
}
