import { fechaLarga } from '../../fechas';
import { num } from '../../formato';
import type { Producto } from '../../tipos/comida';
import type { LineaCompra, Pasillo } from '../../tipos/compra';

/** An amount as the list writes it; empty for one piece. Cooking mode words what no one can weigh. */
export function cantidad({ cant, u }: { cant: number; u: string }, { cocina = false } = {}): string {
  const conDecimales = !Number.isInteger(cant);
  if (cocina && cant > 0 && cant < 1) {
    if (u === 'g') return 'una pizca';
    if (u === 'ml') return 'unas gotas';
  }
  if (u === 'ud') return Math.abs(cant - 1) < 1e-9 ? '' : `×${num(cant, conDecimales ? 1 : 0)}`;
  if (u === 'g' && cant >= 1000) return `${num(cant / 1000, 1)} kg`;
  if (u === 'ml' && cant >= 1000) return `${num(cant / 1000, 1)} l`;
  return `${num(cant, cant < 10 && conDecimales ? 1 : 0)} ${u}`;
}

/** The amount of a line. Where a package holds several pieces, "×12" would read as twelve packages. */
export const cuantoDeLinea = (
  linea: Pick<LineaCompra, 'cant' | 'u'>,
  producto: Pick<Producto, 'formato'> | null | undefined,
): string => (linea.u === 'ud' && (producto?.formato ?? 1) > 1 ? `${num(linea.cant)} ud` : cantidad(linea));

/** The package of a product: "500 g", "6 ud". */
export const textoPaquete = (
  { formato, unidad }: Pick<Producto, 'formato' | 'unidad'>,
  suelta = 'unidad',
): string => cuantoDeLinea({ cant: formato || 1, u: unidad || 'ud' }, { formato }) || suelta;

export interface GrupoPasillo<L = LineaCompra> {
  pasillo: Pasillo;
  lineas: L[];
}

const OTROS: Pasillo = { id: 'otros', nombre: 'Otros', icono: 'despensa' };

/** Lines by aisle, in the order in which one walks the shop. An unknown aisle goes to the store cupboard's. */
export function agrupaCompra<L extends { pasillo?: string }>(
  lineas: readonly L[],
  pasillos: readonly Pasillo[],
  indice: ReadonlyMap<string, Pasillo> = new Map(pasillos.map(p => [p.id, p])),
): GrupoPasillo<L>[] {
  const resto = indice.has('despensa') ? 'despensa' : OTROS.id;
  const pasilloDe = ({ pasillo }: L) => (pasillo && indice.has(pasillo) ? pasillo : resto);
  return [...pasillos, ...(indice.has(OTROS.id) ? [] : [OTROS])]
    .map(pasillo => ({ pasillo, lineas: lineas.filter(l => pasilloDe(l) === pasillo.id) }))
    .filter(grupo => grupo.lineas.length);
}

/** What is left to buy, as plain text. */
export function listaEnTexto(
  grupos: readonly GrupoPasillo[],
  hoy: string,
  {
    titulo = 'Lista de la compra',
    cuanto = cantidad,
  }: { titulo?: string; cuanto?: (linea: LineaCompra) => string } = {},
): string {
  const texto = [`${titulo} · ${fechaLarga(hoy)}`, ''];
  for (const { pasillo, lineas } of grupos) {
    const pendientes = lineas.filter(l => !l.hecho);
    if (!pendientes.length) continue;
    texto.push(pasillo.nombre.toUpperCase());
    for (const linea of pendientes) {
      const cantidadEscrita = cuanto(linea);
      texto.push(`- ${linea.nombre}${cantidadEscrita && ` (${cantidadEscrita})`}`);
    }
    texto.push('');
  }
  return texto.join('\n').trim();
}
