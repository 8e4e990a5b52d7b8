import { HUECOS, platosDe } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import { redondeoA } from '../../redondeo';
import type { BuscaProducto, BuscaReceta, Plan } from '../../tipos/comida';
import type { Despensa } from '../../tipos/compra';
import { formatoDe } from '../despensa/existencias';
import { sinCubrir } from './enCasa';
import {
  type Necesidades,
  porCocinar,
  porFecha,
  type Reloj,
  seCocinaLaVispera,
  sinHerencia,
  sumaUso,
  type Uso,
  yaNoSeCocina,
} from './necesidades';
import { paquetesJustos } from './paquetes';
import type { Miramientos } from './tandas';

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
  aprovecha,
  ...reloj
}: Omit<Reloj, 'hoy'> &
  Pick<Miramientos, 'aprovecha'> & {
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
    for (const id of HUECOS) {
      const hueco = plan[dia]?.[id];
      if (!porCocinar(hueco) || yaNoSeCocina(dia, id, { ...reloj, hoy })) continue;
      const laVispera = dia > hoy && seCocinaLaVispera(dia, id, { ...reloj, hoy }) ? 1 : 0;
      for (const { r, factor, sobra, ingredientes } of platosDe(hueco, receta)) {
        if (sobra) continue;
        for (const ingrediente of ingredientes) {
          const enCasaEl = sumaDias(dia, -Math.max(laVispera, ingrediente.antes ?? 0));
          if (enCasaEl < compra && !esBasico(ingrediente.p))
            sumaUso(suma, sumaDias(dia, -laVispera), r, ingrediente, factor);
        }
      }
    }
  }
  const lista: FaltaAntes[] = [];
  for (const [p, { u, usos }] of Object.entries(suma)) {
    const prod = producto(p);
    usos.sort(porFecha);
    const faltan = prod ? sinCubrir(usos, p, prod, { despensa, hoy }) : [];
    const cant = redondeoA(
      faltan.reduce((total, uso) => total + uso.cant, 0),
      2,
    );
    const ultimo = usos.find(({ iso }) => iso === faltan.at(-1)?.iso);
    const seCompra = !aprovecha || !prod || paquetesJustos(cant, ultimo, formatoDe(prod)) > 0;
    if (cant > 0 && seCompra) lista.push({ p, cant, u, usos: faltan.map(({ cant: _, ...uso }) => uso) });
  }
  return lista.sort((a, b) => porFecha(a.usos[0]!, b.usos[0]!));
}
