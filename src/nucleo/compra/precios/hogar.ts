import { HUECOS } from '../../comida/huecos';
import type { BuscaProducto, BuscaReceta, HuecoId, HuecoPlan, Plan, Unidad } from '../../tipos/comida';
import type { Despensa, EntradaDespensa } from '../../tipos/compra';
import { type Centimos, centimos } from '../../tipos/dinero';

export interface CasaContraFuera {
  enCasa: number;
  fuera: number;
  centsCasa: Centimos;
  /** Meals at home that could be priced, and those that could not. */
  contados: number;
  sinPrecio: number;
  /** What a meal at home costs. */
  racion: Centimos | null;
  centsFuera: Centimos | null;
  fueraConPrecio: number;
  /** What the meals eaten out would have cost at home. */
  centsCasaDeLosDeFuera: Centimos | null;
}

/** Eating in against eating out. */
export function casaContraFuera({
  dias,
  plan,
  receta,
  costeDeHueco,
  precioFuera = () => null,
  huecos = HUECOS,
}: {
  dias: readonly string[];
  plan: Plan;
  receta: BuscaReceta;
  costeDeHueco: (hueco: HuecoPlan) => number | null;
  precioFuera?: (hueco: HuecoPlan) => number | null | undefined;
  huecos?: readonly HuecoId[];
}): CasaContraFuera {
  let enCasa = 0;
  let fuera = 0;
  let centsCasa = 0;
  let sinPrecio = 0;
  let centsFuera = 0;
  let fueraConPrecio = 0;
  for (const hueco of dias.flatMap(dia => huecos.map(id => plan[dia]?.[id]))) {
    if (!hueco) continue;
    if (hueco.fuera) {
      fuera++;
      const precio = precioFuera(hueco);
      if (precio == null) continue;
      centsFuera += precio;
      fueraConPrecio++;
    } else if (hueco.comido && hueco.r && receta(hueco.r)) {
      enCasa++;
      const coste = costeDeHueco(hueco);
      if (coste === null) sinPrecio++;
      else centsCasa += coste;
    }
  }
  const contados = enCasa - sinPrecio;
  const racion = contados ? centimos(Math.round(centsCasa / contados)) : null;
  return {
    enCasa,
    fuera,
    centsCasa: centimos(centsCasa),
    contados,
    sinPrecio,
    racion,
    centsFuera: fueraConPrecio ? centimos(centsFuera) : null,
    fueraConPrecio,
    centsCasaDeLosDeFuera: racion !== null && fuera ? centimos(racion * fuera) : null,
  };
}

/** What one person's portion costs at home, over the meals that could be priced. */
export function racionPorPersona({
  dias,
  plan,
  receta,
  costeDeHueco,
  comensalesDe,
  huecos = HUECOS,
}: {
  dias: readonly string[];
  plan: Plan;
  receta: BuscaReceta;
  costeDeHueco: (hueco: HuecoPlan) => number | null;
  comensalesDe: (iso: string) => number;
  huecos?: readonly HuecoId[];
}): Centimos | null {
  let cents = 0;
  let raciones = 0;
  for (const iso of dias) {
    for (const id of huecos) {
      const hueco = plan[iso]?.[id];
      if (!hueco?.comido || hueco.fuera || !hueco.r || !receta(hueco.r)) continue;
      const coste = costeDeHueco(hueco);
      if (coste === null) continue;
      cents += coste;
      raciones += comensalesDe(iso);
    }
  }
  return raciones ? centimos(Math.round(cents / raciones)) : null;
}

export interface Tirado {
  id: string;
  nombre: string;
  paquetes: number;
  /** How many recipes use it: the reason why it was left. */
  recetas: number;
  formato: number;
  unidad: Unidad;
}

/** What expired at home unused, starting with what no recipe asks for. */
export function loQueSeTiro(
  despensa: Despensa,
  {
    producto,
    caducado,
    usadoPor = () => 0,
  }: {
    producto: BuscaProducto;
    caducado: (entrada: EntradaDespensa, id: string) => boolean;
    usadoPor?: (id: string) => number;
  },
): Tirado[] {
  const lista: Tirado[] = [];
  for (const [id, entrada] of Object.entries(despensa)) {
    const p = caducado(entrada, id) ? producto(id) : null;
    if (!p) continue;
    const { nombre, formato, unidad } = p;
    lista.push({ id, nombre, paquetes: entrada.n, recetas: usadoPor(id), formato, unidad });
  }
  return lista.sort((a, b) => a.recetas - b.recetas || a.nombre.localeCompare(b.nombre, 'es'));
}
