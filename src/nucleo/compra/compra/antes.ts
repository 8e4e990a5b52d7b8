import { sumaDias } from '../../fechas';
import { porIso } from '../../listas';
import { redondeoA } from '../../redondeo';
import type { BuscaProducto, BuscaReceta, Plan } from '../../tipos/comida';
import type { Despensa } from '../../tipos/compra';
import { sinCubrir } from './enCasa';
import { type Necesidades, porCocinarPara, type Reloj, sinHerencia, sumaUso, type Uso } from './necesidades';

export interface FaltaAntes {
  p: string;
  cant: number;
  u: string;
  usos: Omit<Uso, 'cant'>[];
}

/** What the menu needs at home before the shop of that day. */
export function faltanAntesDe({
  plan,
  hoy,
  compra,
  receta,
  producto,
  despensa,
  esBasico = () => false,
  ...reloj
}: Omit<Reloj, 'hoy'> & {
  plan: Plan;
  hoy: string;
  compra: string;
  receta: BuscaReceta;
  producto: BuscaProducto;
  despensa: Despensa;
  esBasico?: (id: string) => boolean;
}): FaltaAntes[] {
  if (!hoy || !compra || compra <= hoy) return [];
  const suma: Necesidades = sinHerencia();
  // A week past the shop: some ingredients must be at home days before they are used.
  for (let dia = hoy; dia <= sumaDias(compra, 6); dia = sumaDias(dia, 1)) {
    for (const { r, factor, ingredientes, seCocinaEl } of porCocinarPara(dia, plan, receta, {
      ...reloj,
      hoy,
    }))
      for (const ingrediente of ingredientes) {
        const noEspera = seCocinaEl < compra || sumaDias(dia, -(ingrediente.antes ?? 0)) < compra;
        if (noEspera && !esBasico(ingrediente.p)) sumaUso(suma, seCocinaEl, r, ingrediente, factor);
      }
  }
  const lista: FaltaAntes[] = [];
  for (const [p, { u, usos }] of Object.entries(suma)) {
    const prod = producto(p);
    usos.sort(porIso);
    const faltan = prod ? sinCubrir(usos, p, prod, { despensa, hoy }) : [];
    const cant = redondeoA(
      faltan.reduce((total, uso) => total + uso.cant, 0),
      2,
    );
    if (cant > 0) lista.push({ p, cant, u, usos: faltan.map(({ cant: _, ...uso }) => uso) });
  }
  return lista.sort((a, b) => porIso(a.usos[0]!, b.usos[0]!));
}
