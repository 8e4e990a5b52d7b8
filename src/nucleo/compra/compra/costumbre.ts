import { seEstropea } from '../../comida/caducidad';
import { difDias, sumaDias } from '../../fechas';
import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto, Producto } from '../../tipos/comida';
import type { FechasCompra } from '../../tipos/compra';
import { formatoDe } from '../despensa/existencias';
import type { Necesidades, Uso } from './necesidades';

interface Desperdicio {
  p: string;
  cant: number;
  u: string;
  /** Null without a price. */
  euros: number | null;
}

/** How much of its packages spoils, each opened when the one before it is empty or spoiled; up to a day, if told. */
function loQueSeTira(usos: readonly Uso[], prod: Producto, hasta: string | undefined): number {
  const formato = formatoDe(prod);
  let resto = 0;
  let vence = '';
  let tirado = 0;
  for (const uso of usos) {
    let cant = uso.cant;
    if (resto > 0 && vence < uso.iso) {
      tirado += resto;
      resto = 0;
    } else if (resto > 0) {
      const cogido = Math.min(resto, cant);
      resto -= cogido;
      cant = redondeoA(cant - cogido, 6);
      if (!cant) continue;
    }
    resto = Math.max(0, Math.max(1, paquetesPara(cant, formato)) * formato - cant);
    vence = sumaDias(uso.iso, prod.dura!);
  }
  return !hasta || vence <= hasta ? tirado + resto : tirado;
}

/** What will spoil of the fresh packages that the plan opens. */
export function desperdicioDe({
  suma,
  producto,
  precioPara,
  hasta,
}: {
  suma: Necesidades;
  producto: BuscaProducto;
  precioPara?: (id: string) => { precio: number } | null | undefined;
  hasta?: string;
}): { lineas: Desperdicio[]; euros: number | null } {
  const lineas: Desperdicio[] = [];
  for (const [p, { usos }] of Object.entries(suma)) {
    const prod = producto(p);
    if (!prod || !seEstropea(prod)) continue;
    const tirado = loQueSeTira(usos, prod, hasta);
    const cant = redondeoA(tirado, 1);
    if (!cant) continue;
    const precio = precioPara?.(p)?.precio;
    lineas.push({ p, cant, u: prod.unidad, euros: precio ? (precio * tirado) / formatoDe(prod) : null });
  }
  lineas.sort((a, b) => (b.euros ?? 0) - (a.euros ?? 0) || b.cant - a.cant);
  const conPrecio = lineas.flatMap(l => l.euros ?? []);
  const euros = conPrecio.length
    ? redondeoA(
        conPrecio.reduce((a, b) => a + b, 0),
        2,
      )
    : null;
  return { lineas, euros };
}

export interface Ritmo {
  /** Median of the days between purchases. */
  dias: number;
  veces: number;
  ultima: string;
}

/** How often something is bought; null with fewer than three purchase days. */
export function ritmoDeCompra(fechas: readonly string[] | null | undefined): Ritmo | null {
  const dias = [...new Set((fechas ?? []).filter(Boolean))].sort();
  if (dias.length < 3) return null;
  const huecos = dias
    .slice(1)
    .map((dia, i) => difDias(dias[i]!, dia))
    .sort((a, b) => a - b);
  const medio = Math.floor(huecos.length / 2);
  const mediana = huecos.length % 2 ? huecos[medio]! : Math.round((huecos[medio - 1]! + huecos[medio]!) / 2);
  return { dias: mediana, veces: dias.length, ultima: dias.at(-1)! };
}

export interface DeSiempre {
  id: string;
  p: Producto;
  ritmo: number;
  veces: number;
  ultima: string;
  dias: number;
  retraso: number;
}

/** Regular purchases that no recipe asks for and that are due by the household's own rhythm. */
export function loDeSiempre(
  productos: readonly Producto[],
  {
    comprado,
    hoy,
    enLista,
    noRepongo,
    margen = 2,
  }: {
    comprado: FechasCompra;
    hoy: string;
    enLista: (id: string) => boolean;
    noRepongo: (id: string) => boolean;
    margen?: number;
  },
): DeSiempre[] {
  const lista: DeSiempre[] = [];
  for (const p of productos) {
    if (!p?.id || enLista(p.id) || noRepongo(p.id)) continue;
    const ritmo = ritmoDeCompra(comprado[p.id]);
    if (!ritmo) continue;
    const dias = difDias(ritmo.ultima, hoy);
    if (dias + margen < ritmo.dias) continue;
    const { veces, ultima } = ritmo;
    lista.push({ id: p.id, p, ritmo: ritmo.dias, veces, ultima, dias, retraso: dias - ritmo.dias });
  }
  return lista.sort((a, b) => b.retraso - a.retraso);
}
