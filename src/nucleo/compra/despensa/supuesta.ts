// The pantry records what people say. Nobody marks every meal, so that what is really left may be less.

import { caducidad } from '../../comida/caducidad';
import { HUECOS, yaPaso } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import type { BuscaProducto, BuscaReceta, HuecoPlan, Plan, Producto } from '../../tipos/comida';
import type { Despensa, EntradaDespensa } from '../../tipos/compra';
import { ingredientesDe, yaNoSeCocina } from '../compra/necesidades';
import { cantidadesDe, sinDescontar } from './comido';
import { ajustar, formatoDe, gastar, ponerCantidad, tengoDe } from './existencias';

export interface Casa {
  despensa: Despensa;
  plan: Plan;
  receta: BuscaReceta;
  producto: BuscaProducto;
  hoy: string;
  /** Since midnight: today's meals that they have left behind count as eaten too. */
  minutos?: number;
}

const cuentaDesde = ({ contado, desde }: EntradaDespensa, hoy: string): string => contado || desde || hoy;

/** Whether it was there for that meal, or came before the meal was over. */
function estaba(entrada: EntradaDespensa, dia: string, hueco: string, hoy: string): boolean {
  const desde = cuentaDesde(entrada, hoy);
  return desde < dia || (desde === dia && !yaPaso(hueco, entrada.min ?? 0));
}

/** What a marked meal took beyond the record of that time: a receipt may tell later of what was there. */
function sinApuntar(
  { cocinado, tomado }: HuecoPlan,
  id: string,
  cantidad: number,
  producto: BuscaProducto,
): number {
  if (cocinado || !tomado?.despensa) return 0;
  const esEso = (otro: string) =>
    otro === id || producto(otro)?.congelado === id || producto(id)?.congelado === otro;
  const apuntado = Object.entries(tomado.despensa).reduce((suma, [p, n]) => suma + (esEso(p) ? n : 0), 0);
  return Math.max(0, cantidad - apuntado);
}

/** The pantry less what was written off of it. A copy. */
function sinLoPerdido(despensa: Despensa, buscaProducto: BuscaProducto, hoy: string): Despensa {
  const copia: Despensa = {};
  for (const [id, entrada] of Object.entries(despensa)) {
    copia[id] = { ...entrada };
    const producto = buscaProducto(id);
    if (entrada.perdido) ajustar(copia, id, -entrada.perdido * formatoDe(producto), { producto, hoy });
  }
  return copia;
}

/** The pantry less what the past meals that nobody marked have presumably taken. A copy: nothing changes. */
export function despensaSupuesta({ despensa, plan, receta, producto, hoy, minutos }: Casa): Despensa {
  const supuesta = sinLoPerdido(despensa, producto, hoy);
  const esBasico = (id: string) => !!producto(id)?.basico;
  // Meals say little of what lasts longer than that.
  const tope = sumaDias(hoy, -56);
  const entradas = Object.entries(despensa);
  const primerDia = entradas.reduce((primero, [id, entrada]) => {
    const desde = cuentaDesde(entrada, hoy);
    const cuenta = esBasico(id) && desde < tope ? tope : desde;
    return cuenta < primero ? cuenta : primero;
  }, hoy);
  const ultimoViejo = entradas.reduce((ultimo, [, { viejo }]) => {
    return viejo && viejo.vence > ultimo ? viejo.vence : ultimo;
  }, '');

  type Toma = [id: string, cantidad: number][];
  const gasta = (toma: Toma) => gastar(supuesta, Object.fromEntries(toma), { producto, hoy });
  /** The part of what a meal takes that was there for it. */
  const loQueHabia = (toma: Record<string, number>, dia: string, hueco: string): Toma =>
    Object.entries(toma).filter(([id]) => {
      const cuenta = dia >= tope || !esBasico(id);
      return cuenta && supuesta[id] && estaba(supuesta[id], dia, hueco, hoy);
    });

  // What meals took of the older part of a stock, before that spoiled.
  const aTiempo = new Map<string, number>();
  for (let dia = primerDia; dia <= hoy; dia = sumaDias(dia, 1)) {
    for (const h of HUECOS) {
      const hueco = plan[dia]?.[h];
      if (!hueco || hueco.fuera || !yaNoSeCocina(dia, h, { hoy, minutos })) continue;
      const marcado = (!!hueco.comido && !sinDescontar(hueco)) || !!hueco.cocinado;
      if (hueco.tarde && !marcado) continue;
      // An old tin alone makes the count begin so early: the record knows what these took.
      if (marcado && dia < tope && dia > ultimoViejo) continue;
      const toma = loQueHabia(cantidadesDe(hueco, { despensa: supuesta, receta, producto }), dia, h);
      for (const [id, cantidad] of toma)
        if (dia <= (supuesta[id]?.viejo?.vence ?? '')) aTiempo.set(id, (aTiempo.get(id) ?? 0) + cantidad);
      gasta(
        toma.map(([id, cantidad]) => [
          id,
          marcado && !esBasico(id) ? sinApuntar(hueco, id, cantidad, producto) : cantidad,
        ]),
      );
      // The record knows what the session took for its bases, but for the oil.
      for (const base of hueco.bases ?? []) {
        const deLaBase = ingredientesDe({ r: base, rac: hueco.rac }, receta(base));
        gasta(loQueHabia(deLaBase, dia, h).filter(([id]) => esBasico(id)));
      }
    }
  }
  for (const [id, entrada] of Object.entries(supuesta)) {
    const { viejo } = entrada;
    if (!viejo) continue;
    delete entrada.viejo;
    const formato = formatoDe(producto(id));
    const queda = Math.min(viejo.n * formato - (aTiempo.get(id) ?? 0), tengoDe(supuesta, id, producto(id)));
    if (queda <= 0) continue;
    if (viejo.vence >= hoy) entrada.viejo = { ...viejo, n: queda / formato };
    else ajustar(supuesta, id, -queda, { producto: producto(id), hoy });
  }
  return supuesta;
}

function ponHora(entrada: EntradaDespensa, minutos: number | undefined): void {
  if (minutos === undefined) delete entrada.min;
  else entrada.min = minutos;
}

/** Someone has looked: what is on record is there. */
export function darPorContado(despensa: Despensa, id: string, hoy: string, minutos?: number): void {
  const entrada = despensa[id];
  if (!entrada) return;
  entrada.contado = hoy;
  delete entrada.perdido;
  delete entrada.viejo;
  ponHora(entrada, minutos);
}

const NO_SE_COME = new Set(['limpieza', 'higiene', 'hogar']);
/** No meal counts it down. */
const nuncaBaja = ({ basico, compra_suelta, pasillo }: Producto): boolean =>
  !basico && (!!compra_suelta || NO_SE_COME.has(pasillo));

export interface Llegada {
  producto: BuscaProducto;
  hoy: string;
  minutos?: number;
  /** What is presumably left of a product, in its unit; else what is on record. */
  queda?: (id: string) => number;
  comprado?: boolean;
}

/** Meals that took the frozen twin did not wait for the fresh product: what they left of the twin goes on record. */
function asentarGemelo(
  despensa: Despensa,
  id: string,
  { producto, hoy, minutos, queda }: Llegada & { queda: (id: string) => number },
) {
  const entrada = despensa[id];
  if (!entrada || cuentaDesde(entrada, hoy) > hoy) return;
  const gemelo = producto(id);
  entrada.perdido = Math.max(0, tengoDe(despensa, id, gemelo) - queda(id)) / formatoDe(gemelo);
  entrada.contado = hoy;
  ponHora(entrada, minutos);
}

/** Something comes home, in the product's unit: bought, unless one says that it was there. */
export function llegaACasa(despensa: Despensa, id: string, cantidad: number, llegada: Llegada): void {
  const { producto: buscaProducto, hoy, minutos, comprado = true } = llegada;
  const producto = buscaProducto(id);
  const antes = despensa[id];
  const habia = tengoDe(despensa, id, producto);
  const queda = llegada.queda?.(id) ?? habia;
  if (producto?.congelado && llegada.queda)
    asentarGemelo(despensa, producto.congelado, { ...llegada, queda: llegada.queda });
  // What is never counted down is bought when it has run out: the new package is all there is.
  if (comprado && producto && nuncaBaja(producto) && antes?.desde !== hoy) {
    delete despensa[id];
    ponerCantidad(despensa, id, cantidad, { producto, hoy });
    return;
  }
  if (producto?.basico) {
    ponerCantidad(despensa, id, queda + cantidad, { producto, hoy });
    darPorContado(despensa, id, hoy, minutos);
    return;
  }
  const cad = caducidad(antes && { ...antes, viejo: undefined }, producto, hoy);
  ajustar(despensa, id, cantidad, { producto, hoy });
  const entrada = despensa[id];
  if (!entrada) return;
  if (!antes) ponHora(entrada, minutos);
  if (!habia || !antes) return;
  // What only the catalogue has given up stays on record as the older part: some lists still count on it.
  const tirado = !!antes.caduca && !!cad && cad.dias < 0;
  const bueno = tirado ? 0 : Math.min(queda, habia);
  // A date that somebody typed stands for all of it while there is some of the old.
  if (bueno > 0 && (entrada.caduca || antes.desde === hoy)) return;
  entrada.perdido = (habia - bueno) / formatoDe(producto);
  entrada.contado = hoy;
  ponHora(entrada, minutos);
  entrada.desde = hoy;
  // A printed date was that of the old stock, which keeps no longer for what came.
  delete entrada.caduca;
  if (bueno > 0 && cad) entrada.viejo = { n: bueno / formatoDe(producto), vence: cad.vence };
  else delete entrada.viejo;
}
