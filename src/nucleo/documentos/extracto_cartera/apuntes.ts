// What the entries of the cash account amount to, whichever document they come from.

import { suma } from '../../dinero/finanzas/importes';
import { porClave, porIso } from '../../listas';
import { centimos, type Renta } from '../../tipos/dinero';
import type { Apunte, Caja, LecturaOperaciones, OperacionLeida } from './tipos';

/** Without a known sign, a tax is a charge and everything else came in. */
const signoDe = ({ signo, clase }: Apunte): number => signo ?? (clase === 'impuesto' ? -1 : 1);
const conSigno = (apunte: Apunte) => ({
  iso: apunte.fecha,
  cents: centimos(signoDe(apunte) * apunte.importeCents + 0),
  clase: apunte.clase,
});

/** A corrected maturity comes as a cancellation while the first one stays in the document. */
function anular(otros: Apunte[]): Apunte[] {
  const clave = ({ isin, importeCents }: Apunte) => `${isin} ${importeCents}`;
  const vivos = porClave(
    otros.filter(o => o.clase === 'vencimiento'),
    clave,
  );
  for (const lista of vivos.values()) lista.reverse();
  return otros.flatMap(o => {
    const anulado = o.clase === 'anula-vencimiento' && vivos.get(clave(o))?.pop();
    if (anulado) anulado.anulado = true;
    return anulado || [];
  });
}

/** A payment made, sent back and made again counts once: its signs cancel out. */
function rentasPorIsin(otros: readonly Apunte[]): Map<string, Renta[]> {
  const pagos = otros.filter(o => o.isin && o.importeCents && ['dividendo', 'cupon'].includes(o.clase));
  return new Map(
    [...porClave(pagos, o => o.isin!)].map(([isin, apuntes]) => [isin, apuntes.map(conSigno).sort(porIso)]),
  );
}

function caja(otros: readonly Apunte[]): Caja {
  const de = (clase: Apunte['clase']) => otros.filter(o => o.clase === clase);
  const total = (clase: Apunte['clase']) => suma(de(clase), o => signoDe(o) * o.importeCents);
  return {
    intereses: total('interes'),
    bonificaciones: total('bonificacion'),
    impuestos: total('impuesto'),
    transferencias: total('efectivo'),
    lista: otros.filter(o => ['interes', 'bonificacion', 'impuesto'].includes(o.clase)).map(conSigno),
  };
}

export function resumen(
  operaciones: OperacionLeida[],
  otros: Apunte[],
  descartadas: string[],
): LecturaOperaciones {
  const anulados = anular(otros);
  return {
    operaciones,
    otros,
    descartadas,
    anulados,
    vencidos: otros.flatMap(o => (o.clase === 'vencimiento' && !o.anulado && o.isin) || []),
    rentas: rentasPorIsin(otros),
    caja: caja(otros),
  };
}
