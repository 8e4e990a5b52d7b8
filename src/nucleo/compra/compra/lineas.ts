import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto, Producto } from '../../tipos/comida';
import type { AmpliacionCompra, Despensa, LineaCalculada, LineaCompra, ParaQue } from '../../tipos/compra';
import { tengoDe } from '../despensa/existencias';
import type { Necesidad, Uso } from './necesidades';

/** The days and recipes that a line is for, each pair once. */
export function paraDe(usos: readonly Uso[] = []): ParaQue[] {
  const vistos = new Set<string>();
  const para: ParaQue[] = [];
  for (const { iso, rs } of usos) {
    for (const r of rs) {
      const par = `${iso} ${r}`;
      if (!vistos.has(par)) para.push({ iso, r });
      vistos.add(par);
    }
  }
  return para;
}

/** What is still missing, to the precision with which the pantry is read. */
export const loQueFalta = (hacenFalta: number, hay: number): number =>
  Math.max(0, redondeoA(hacenFalta - hay, 3));

type Calculo = Omit<AmpliacionCompra, 'ampliar'>;

/** A new line, or the raised amount of the pending one; nothing when that already reaches. */
export function lineaPara(
  calculo: Calculo,
  producto: Producto,
  pendiente: LineaCompra | undefined,
): LineaCalculada | null {
  if (pendiente) {
    const escrita = pendiente.cant > 0;
    return escrita && pendiente.cant < calculo.cant ? { ...calculo, ampliar: true } : null;
  }
  const { nombre, pasillo, tienda } = producto;
  return { ...calculo, nombre, pasillo, tienda, hecho: false };
}

/** The lines that the needs ask for beyond the pantry, with no shopping days. */
export function lineasDeCompra(
  suma: Record<string, Omit<Necesidad, 'usos'> & { usos?: Uso[] }>,
  {
    producto,
    despensa,
    compra,
    tengo,
  }: {
    producto: BuscaProducto;
    despensa: Despensa;
    compra: readonly LineaCompra[];
    tengo?: (id: string) => number;
  },
): LineaCalculada[] {
  const lineas: LineaCalculada[] = [];
  for (const [p, { cant, u, usos }] of Object.entries(suma)) {
    const prod = producto(p);
    if (!prod) continue;
    const falta = loQueFalta(cant, tengo ? tengo(p) : tengoDe(despensa, p, prod));
    const formato = prod.formato || 1;
    const paquetes = paquetesPara(falta, formato);
    if (!paquetes) continue;
    const para = paraDe(usos);
    const linea = lineaPara(
      { p, cant: paquetes * formato, u, necesito: redondeoA(falta, 1), ...(para.length && { para }) },
      prod,
      compra.find(l => l.p === p && !l.hecho),
    );
    if (linea) lineas.push(linea);
  }
  return lineas;
}

/** Lines of one product and batch that must not be merged: a frozen stand-in, something bought ahead. */
export const marcaDe = ({ porFresco, antes }: Pick<LineaCompra, 'porFresco' | 'antes'>): 'g' | 'a' | '' =>
  porFresco ? 'g' : antes ? 'a' : '';

/** The product that the menu asks for with a line: a frozen stand-in is there for the fresh one. */
export const productoPedido = ({ p, porFresco }: Pick<LineaCompra, 'p' | 'porFresco'>): string =>
  porFresco ?? p ?? '';

/**
 * The pending line that a batch's line would raise: the one of its product, batch and mark; failing that,
 * one without a batch, which belongs to the first shopping day.
 */
export function pendienteDe(
  compra: readonly LineaCompra[],
  linea: Pick<LineaCompra, 'p' | 'tanda' | 'porFresco' | 'antes'>,
  { valeSinTanda = true } = {},
): LineaCompra | undefined {
  const pendientes = compra.filter(l => l.p === linea.p && !l.hecho);
  const exacta = pendientes.find(l => l.tanda === linea.tanda && marcaDe(l) === marcaDe(linea));
  return exacta ?? (valeSinTanda ? pendientes.find(l => !l.tanda) : undefined);
}

/** Puts the computed lines in the list, which changes in place. */
export function aplicarLineas(
  compra: LineaCompra[],
  lineas: readonly LineaCalculada[],
): { nuevas: number; ampliadas: number } {
  let nuevas = 0;
  let ampliadas = 0;
  for (const linea of lineas) {
    if (!('ampliar' in linea)) {
      compra.push(linea);
      nuevas++;
      continue;
    }
    const vieja = linea.tanda ? pendienteDe(compra, linea) : compra.find(l => l.p === linea.p && !l.hecho);
    if (!vieja) continue;
    if (!vieja.tanda) vieja.sinMenu ??= vieja.cant;
    vieja.cant = linea.cant;
    vieja.necesito = linea.necesito;
    if (linea.para) vieja.para = linea.para;
    ampliadas++;
  }
  return { nuevas, ampliadas };
}
