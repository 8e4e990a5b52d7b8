import { diaSemana, esDia, sumaDias } from '../../fechas';
import type { BuscaProducto, BuscaReceta, Plan } from '../../tipos/comida';
import type { AjusteCompra, Despensa, LineaCompra } from '../../tipos/compra';
import { tengoDe } from '../despensa/existencias';
import { type FaltaAntes, faltanAntesDe } from './antes';
import {
  type Alcance,
  type BasesPorComprar,
  type Necesidades,
  necesarioDeLaSemana,
  type Reloj,
} from './necesidades';
import { diaDeFresco, type Miramientos } from './tandas';

/** When this home shops. `sesionDesde` gives the first cooking session on or after a day. */
export interface Calendario {
  ajuste?: Partial<AjusteCompra>;
  hoy: string;
  sesionDesde: (dia: string) => string;
}

/** How the day of the big shop is chosen; anything unknown means whenever the list is made. */
export function diaDeCompraFijo(ajuste?: Partial<AjusteCompra>): AjusteCompra['dia'] {
  const dia = ajuste?.dia;
  const diaDeLaSemana = Number.isInteger(dia) && Number(dia) >= 0 && Number(dia) <= 6;
  return dia !== undefined && (dia === 'sesion' || diaDeLaSemana) ? dia : 'lista';
}

/** The one-off day of the next big shop, while it has not passed. */
export function compraProxima(ajuste: Partial<AjusteCompra> | undefined, hoy: string): string {
  const dia = ajuste?.proxima ?? '';
  return esDia(dia) && dia >= hoy ? dia : '';
}

const primerDia = (desde: string, dia: number): string => sumaDias(desde, (dia - diaSemana(desde) + 7) % 7);

/** The next big shop from a day on, when no week is different. */
export function compraDeSiempre(dia: string, { ajuste, sesionDesde }: Calendario): string {
  const fijo = diaDeCompraFijo(ajuste);
  if (fijo === 'lista') return dia;
  if (fijo !== 'sesion') return primerDia(dia, fijo);
  const sesion = sesionDesde(dia);
  return sesion > dia ? sumaDias(sesion, -1) : dia;
}

/** The next big shop from a day on. */
export function proximaCompra(dia: string, calendario: Calendario): string {
  const suelta = compraProxima(calendario.ajuste, calendario.hoy);
  if (suelta && suelta >= dia) return suelta;
  const siempre = compraDeSiempre(dia, calendario);
  // The session comes right after its eve: from two days on it is next week's.
  return siempre === calendario.ajuste?.enVezDe ? compraDeSiempre(sumaDias(siempre, 2), calendario) : siempre;
}

/** The big shops from today to a day; none when one shops whenever the list is made. */
export function comprasHasta(hasta: string, calendario: Calendario): string[] {
  const { ajuste, hoy, sesionDesde } = calendario;
  const fijo = diaDeCompraFijo(ajuste);
  const suelta = compraProxima(ajuste, hoy);
  if (fijo === 'lista' && !suelta) return [];
  const compras: string[] = [];
  let desde = hoy;
  for (let paso = 0; paso < 6 && desde <= hasta; paso++) {
    const compra = proximaCompra(desde, calendario);
    if (compra > hasta) break;
    // After the first, a day that is only its own answer is no shop.
    const soloPorSerEse =
      paso > 0 &&
      compra === desde &&
      compra !== suelta &&
      (fijo === 'lista' || (fijo === 'sesion' && sesionDesde(desde) === desde));
    if (!soloPorSerEse) compras.push(compra);
    desde = sumaDias(compra, 1);
  }
  return compras;
}

/** What the calculations of the list read of the home. */
export interface Hogar extends Calendario, Reloj, Pick<Miramientos, 'sirve' | 'helados'> {
  plan: Plan;
  receta: BuscaReceta;
  producto: BuscaProducto;
  despensa: Despensa;
  /** The bases of the next cooking session, once they are to be bought. */
  bases?: BasesPorComprar;
  /** Of a shared list: what this menu cannot ask for, and whose menu it is. */
  deOtros?: (linea: LineaCompra) => boolean;
  pide?: string;
}

/** Whether it was bought frozen for those meals, and who eats at them can eat that: fresh, it would not have lasted. */
function estaHelado({ p, cant, usos }: FaltaAntes, hogar: Hogar): boolean {
  const { helados = [], producto, despensa, sirve = () => true } = hogar;
  const gemelo = producto(p)?.congelado;
  if (!gemelo || !helados.includes(p) || !usos.every(({ iso }) => sirve(gemelo, iso))) return false;
  return tengoDe(despensa, gemelo, producto(gemelo)) >= cant;
}

/** What the menu needs before the next big shop, if that is not today. */
export function faltanAntesDeCompra(hogar: Hogar): { compra: string; faltan: FaltaAntes[] } {
  const [compra = ''] = comprasHasta(sumaDias(hogar.hoy, 13), hogar);
  return { compra, faltan: faltanAntesDe({ ...hogar, compra }).filter(falta => !estaHelado(falta, hogar)) };
}

export const finDeAlcance = ({ lunes, semanas = 1, desdeSemana = 0 }: Alcance): string =>
  sumaDias(lunes, 7 * (desdeSemana + semanas) - 1);

/** What some weeks of the plan need, and what the weeks before them will have taken from the pantry by then. */
export function loQuePide(alcance: Alcance, hogar: Hogar): { suma: Necesidades; previas: Necesidades } {
  const casa = { ...hogar, sesionIso: hogar.sesionDesde(hogar.hoy) };
  const { lunes, desdeSemana = 0 } = alcance;
  return {
    suma: necesarioDeLaSemana({ ...casa, ...alcance }),
    previas: necesarioDeLaSemana({ ...casa, lunes, semanas: desdeSemana }),
  };
}

/**
 * The shopping days of some weeks of the plan: today, the big shops and, when it is worth it, a fresh one. One of those
 * for which the list has something already, if that does as well.
 */
export function diasDeCompra(alcance: Alcance, hogar: Hogar, previstos: readonly string[] = []): string[] {
  const { ajuste, hoy } = hogar;
  const fin = finDeAlcance(alcance);
  const dias = [...new Set([hoy, ...comprasHasta(fin, hogar)])].sort();
  const modo = ajuste?.fresco ?? 'auto';
  if (modo === 'no') return dias;

  let fresco: string | null;
  if (modo === 'auto') {
    const pideConCompra = (dia: string) => {
      const compras = [...(hogar.compras ?? []), dia];
      return { ...hogar, ...loQuePide(alcance, { ...hogar, compras }) };
    };
    fresco = diaDeFresco({ ...hogar, ...loQuePide(alcance, hogar), dias });
    // Its own breakfast is over by the time one shops: for that one goes the day before.
    const laVispera = fresco && diaDeFresco({ ...pideConCompra(fresco), dias });
    if (fresco && laVispera && laVispera < fresco) fresco = laVispera;
    const sirve = (dia: string) =>
      dia > hoy &&
      dia <= (fresco ?? fin) &&
      !diaDeFresco({ ...pideConCompra(dia), dias: [...dias, dia].sort() });
    fresco = previstos.find(sirve) ?? fresco;
  } else {
    const dia = primerDia(sumaDias(hoy, 1), modo);
    fresco = dia <= fin ? dia : null;
  }
  return fresco && fresco > hoy && !dias.includes(fresco) ? [...dias, fresco].sort() : dias;
}
