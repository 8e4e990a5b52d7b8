// The certificate of balance and movements: every entry of the cash account, its amount and the balance after it.
// The amounts carry no sign: the balance gives it.

import { redondea } from '../../dinero/finanzas/importes';
import { type Centimos, centimos } from '../../tipos/dinero';
import { MENOS } from '../extracto/celdas';
import { resumen } from './apuntes';
import { aCents, aISO, aNumero, ISIN, normalizar } from './textos';
import type { Apunte, ClaseApunte, LecturaOperaciones, OperacionLeida } from './tipos';

const ES_DIA = /^\d{1,2} [a-zñ]{3,4}\.? \d{4}$/;
/** The foot of the page and the closing summary repeat the balance. */
const PIE = /RESUMEN DEL BALANCE|TRADE REPUBLIC BANK GMBH|CUENTAS COLECTIVAS/;
const EN_EUROS = new RegExp(`(?<![\\d.])${MENOS}?[\\d.]*\\d,\\d{2}(?= ?€)`, 'g');
const COMPRAVENTA = new RegExp(
  `(Buy|Sell) trade\\s+(${ISIN})\\s+([\\s\\S]{1,300}?),\\s*quantity:\\s*([\\d.]+)`,
);
const PRIMER_ISIN = new RegExp(`\\b${ISIN}\\b`);

/** The first that fits. Only the ISIN tells the coupon of a bond from the interest on the cash. */
const CLASES: [ClaseApunte, RegExp, conIsin?: true][] = [
  ['dividendo', /Cash Dividend|Dividendo/i],
  ['cupon', /Interest Payment/i, true],
  ['anula-vencimiento', /Cancellation Final Maturity/i],
  ['vencimiento', /Final Maturity/i],
  ['interes', /interest payment|Interés/i],
  ['impuesto', /Tax Optimisation|Impuesto/i],
  ['bonificacion', /Cash reward|Bonificación/i],
  ['efectivo', /Transferencia/i],
];

interface Entrada {
  fecha: string;
  texto: string;
}

function entradasDe(texto: string): Entrada[] {
  const entradas: { fecha: string | null; lineas: string[] }[] = [];
  for (const linea of normalizar(texto).split('\n')) {
    if (ES_DIA.test(linea.trim())) entradas.push({ fecha: aISO(linea), lineas: [] });
    entradas.at(-1)?.lineas.push(linea);
  }
  return entradas.flatMap(({ fecha, lineas }) =>
    fecha ? [{ fecha, texto: lineas.join('\n').split(PIE)[0]! }] : [],
  );
}

export function leerOperaciones(texto: string): LecturaOperaciones {
  const operaciones: OperacionLeida[] = [];
  const otros: Apunte[] = [];
  const descartadas: string[] = [];
  let previo: Centimos | null = null;

  for (const entrada of entradasDe(texto)) {
    const cifras = (entrada.texto.match(EN_EUROS) ?? []).map(cifra => centimos(Math.abs(aCents(cifra) ?? 0)));
    const saldo = cifras.at(-1);
    if (saldo === undefined) continue;
    const antes: Centimos | null = previo;
    previo = saldo;
    const importeCents = cifras.at(-2);
    if (importeCents === undefined) continue;

    const signo =
      antes === null ? null : antes - importeCents === saldo ? -1 : antes + importeCents === saldo ? 1 : null;
    if (antes !== null && signo === null) {
      descartadas.push(entrada.texto.replaceAll('\n', ' ').slice(0, 90));
      continue;
    }

    const [, verbo, isin, nombre, cuantas] = COMPRAVENTA.exec(entrada.texto) ?? [];
    if (verbo) {
      const unidades = aNumero(cuantas!);
      const venta = verbo === 'Sell';
      if (unidades === null) {
        descartadas.push(entrada.texto.slice(0, 80));
        continue;
      }
      operaciones.push({
        fecha: entrada.fecha,
        isin: isin!,
        venta,
        unidades,
        importeCents,
        precioCents: centimos(redondea(importeCents / unidades)),
        nombre: nombre!.replace(/\s+/g, ' ').trim(),
        saldo,
        raro: signo !== null && signo > 0 !== venta,
      });
      continue;
    }

    const suIsin = PRIMER_ISIN.exec(entrada.texto)?.[0] ?? null;
    const clase = CLASES.find(
      ([, patron, conIsin]) => patron.test(entrada.texto) && (!conIsin || suIsin),
    )?.[0];
    if (clase) otros.push({ fecha: entrada.fecha, clase, importeCents, signo, isin: suIsin, saldo });
  }
  return resumen(operaciones, otros, descartadas);
}
