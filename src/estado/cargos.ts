// What older versions stored under names of charges that no movement has any more.

import { GENERICAS, huellaDe, normaliza } from '../nucleo/dinero/finanzas/concepto';
import type { Movimiento } from '../nucleo/tipos/dinero';
import type { Documento } from './documento';

/** The one of about that amount; without an amount, the latest. */
const elDe = (movs: readonly Movimiento[], cents = 0): Movimiento => {
  const lejos = (m: Movimiento) => (cents ? Math.abs(Math.abs(m.cents) - cents) : 0);
  return movs.reduce((a, b) => (lejos(b) < lejos(a) || (lejos(b) === lejos(a) && b.fecha > a.fecha) ? b : a));
};

/**
 * A lone "cuota" once stood for every charge that begins with it. It passes to those that it meant: a rule to the
 * ones that it filed, the rest to one of them. A pension that is paid out once counted as money put aside.
 */
export function renombrarCargos({ fin, papeles }: Documento): void {
  const { reglas = {}, bajas = [], movimientos = [] } = fin ?? {};
  for (const m of movimientos) {
    if (m.sub !== 'pension' || m.subManual || reglas[huellaDe(m.concepto)] === 'pension') continue;
    const concepto = normaliza(m.concepto);
    if (/\bpension/.test(concepto) && !/plan(es)? (de )?pensiones/.test(concepto))
      m.sub = m.cents > 0 ? 'otros-ing' : 'otros';
  }

  const conHuella = [...(fin?.suscripciones ?? []), ...(papeles?.contratos ?? [])];
  const ignora = papeles?.ignora ?? {};
  const guardadas = [
    ...Object.keys(reglas),
    ...bajas,
    ...Object.keys(ignora),
    ...conHuella.map(c => c.huella ?? ''),
  ];
  for (const vieja of new Set(guardadas.filter(huella => GENERICAS.has(huella)))) {
    const cargos = movimientos.filter(m => huellaDe(m.concepto).split(' ')[0] === vieja);
    if (!cargos.length || cargos.some(m => huellaDe(m.concepto) === vieja)) continue;
    const nueva = (cents?: number) => huellaDe(elDe(cargos, cents).concepto);
    for (const m of cargos) if (m.sub === reglas[vieja]) reglas[huellaDe(m.concepto)] ??= m.sub!;
    delete reglas[vieja];
    bajas.forEach((huella, i) => {
      if (huella === vieja) bajas[i] = nueva();
    });
    for (const c of conHuella) if (c.huella === vieja) c.huella = nueva('cents' in c ? c.cents : undefined);
    if (ignora[vieja]) ignora[nueva()] = ignora[vieja];
    delete ignora[vieja];
  }
}
