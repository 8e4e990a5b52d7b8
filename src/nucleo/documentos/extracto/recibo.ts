// The text of a card's monthly bill, as any bank prints it: its purchases add up to an amount that it tells too.

import { conceptoLimpio } from '../../dinero/finanzas/conceptoLimpio';
import { entradasDeTarjeta } from '../../dinero/finanzas/tarjetas';
import { porFecha } from '../../listas';
import { centimos, type Movimiento } from '../../tipos/dinero';
import { conSignoDeCompras, cuadreDe, type ExtractoTarjeta, enListado, sinLeer } from '../extracto_tarjeta';
import { finalDeTarjeta, IMPORTE } from './celdas';
import { leerCuadrado } from './cuadrado';
import { centsDe, cifrasSueltas, diaDe, entreSaldos, type Fila, filasEn } from './filas';
import { cuentaEn, enLineas, etiquetaDeCuenta } from './listado';
import { loQueDice } from './pagina';

/** A bill says what it is of. */
const DE_TARJETA = /tar[jg]eta|txartel|\bcard\b|visa|mastercard/i;
const SE_COBRA = /pagar|cargar|import del càrrec|adeud|domicili|cobr/i;
const CUANDO_SE_COBRA = /pag(?:o|ar)|carg(?:o|a[rd])|càrrec|adeud|domicili|cobr|vencimiento/i;
const DIA_ENTERO = /\d{1,2}[/.-]\d{2}[/.-](?:20)?\d{2}(?!\d)|\d{1,2} (?:de )?\p{L}{3,10} (?:de )?20\d{2}/u;

type Compra = ExtractoTarjeta['movimientos'][number];

/** What stands in the table and is no purchase, such as the total above them, or what is left of others below. */
const DE_MAS = 0.25;

/** What any rows that follow one another add up to. */
function sumador(cents: readonly number[]): (desde: number, n: number) => number {
  const sumas = [0];
  for (const uno of cents) sumas.push(sumas.at(-1)! + uno);
  return (desde, n) => sumas[desde + n]! - sumas[desde]!;
}

/** From where to where the rows add up to what the bill tells, maybe right beside them. What pays the card is in few totals. */
function tramoQueSuma(filas: readonly Compra[], impresos: ReadonlySet<number>) {
  const { paga } = entradasDeTarjeta(filas as Movimiento[]);
  const compras = sumador(filas.map(m => (paga(m as Movimiento) ? 0 : m.cents)));
  const todo = sumador(filas.map(m => m.cents));
  const gastado = sumador(filas.map(m => Math.min(0, m.cents)));
  const minimo = Math.max(2, filas.length * (1 - DE_MAS));
  for (let n = filas.length; n >= minimo; n--)
    for (let desde = 0; desde + n <= filas.length; desde++) {
      const junto: (number | undefined)[] = [filas[desde - 1]?.cents, filas[desde + n]?.cents];
      if (
        [compras, todo, gastado].some(suma => impresos.has(-suma(desde, n)) || junto.includes(suma(desde, n)))
      )
        return {
          tramo: filas.slice(desde, desde + n),
          fuera: [...filas.slice(0, desde), ...filas.slice(desde + n)],
          total: centimos(compras(desde, n)),
        };
    }
  return null;
}

const esCompra = ({ fecha, conDia, deSaldo, detalle, cifras }: Fila) =>
  conDia && fecha && !deSaldo && cifras.length === 1 && cifras[0] && /\p{L}{2}/u.test(detalle);

/** Null for any other text, and for a bill that does not add up. */
export function leerRecibo(texto: string): ExtractoTarjeta | null {
  // "CR" came back, and so did "H" where what went has no "D".
  const vuelto = /\d,\d{2} ?D\b/.test(texto) ? /(\d,\d{2})\s+CR\b/g : /(\d,\d{2})(?:\s+CR| +H)\b/g;
  const lineas = enLineas(texto.replace(vuelto, '$1-')).filter(Boolean);
  const filas = filasEn(lineas);
  const encima = lineas.slice(0, filas.find(esCompra)?.linea).join('\n');
  // An account may tell of its cards, but names itself.
  const deCuenta = !finalDeTarjeta(encima) && etiquetaDeCuenta(encima);
  if (!DE_TARJETA.test(encima) || deCuenta || leerCuadrado(texto)) return null;
  const compras = conSignoDeCompras(
    filas
      .filter(esCompra)
      .map(({ fecha, detalle, cifras }) => ({ fecha, concepto: conceptoLimpio(detalle), cents: cifras[0]! })),
  );
  const otras = filas.filter(fila => !esCompra(fila));
  const impresos = [...cifrasSueltas(lineas, otras)].map(Math.abs).concat([...entreSaldos(otras)]);
  const cuadra = tramoQueSuma(compras, new Set(impresos));
  if (!cuadra) return null;
  const { tramo, fuera, total } = cuadra;
  // The total may stand above them, beside a day.
  const dudas = sinLeer(
    fuera.filter(m => Math.abs(m.cents) !== Math.abs(total)).map(m => `${m.fecha} ${m.concepto}`),
  );

  const movimientos = [...tramo].sort(porFecha);
  const hasta = movimientos.at(-1)!.fecha;
  const [seCobra] = loQueDice(texto, SE_COBRA, new RegExp(IMPORTE));
  const pagar = seCobra ? centsDe(seCobra) : impresos.includes(-total) ? total : null;
  const contrato = finalDeTarjeta(texto);
  if (pagar === null) return enListado(movimientos, contrato, dudas);
  const cuadre = cuadreDe(pagar, total);
  const cargos = [...loQueDice(texto, CUANDO_SE_COBRA, DIA_ENTERO)].map(diaDe);
  return {
    desde: movimientos[0]!.fecha,
    hasta,
    fechaCargo: cargos.find(dia => dia > hasta) ?? '',
    cuentaCargo: cuentaEn(texto).slice(-4),
    contrato,
    movimientos,
    mes: hasta.slice(0, 7),
    ...cuadre,
    dudas: [...cuadre.dudas, ...dudas],
  };
}
