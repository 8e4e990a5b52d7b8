// The pantry records what people say. Nobody marks every meal, so that what is really left may be less.

import { caducidad } from '../../comida/caducidad';
import { HUECOS, yaPaso } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import type { BuscaProducto, BuscaReceta, Plan, Producto } from '../../tipos/comida';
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

/** The pantry less what the past meals that nobody marked have presumably taken. A copy: nothing changes. */
export function despensaSupuesta({ despensa, plan, receta, producto, hoy, minutos }: Casa): Despensa {
  const esBasico = (id: string) => !!producto(id)?.basico;
  const supuesta: Despensa = {};
  // Of what lasts longer than that, meals say little.
  const tope = sumaDias(hoy, -56);
  const cuenta = (id: string, dia: string) => dia >= tope || !esBasico(id);
  let dia = hoy;
  let ultimoViejo = '';
  for (const [id, entrada] of Object.entries(despensa)) {
    supuesta[id] = { ...entrada };
    if (entrada.perdido)
      ajustar(supuesta, id, -entrada.perdido * formatoDe(producto(id)), { producto: producto(id), hoy });
    const desde = cuentaDesde(entrada, hoy);
    const primero = esBasico(id) && desde < tope ? tope : desde;
    if (primero < dia) dia = primero;
    if (entrada.viejo && entrada.viejo.vence > ultimoViejo) ultimoViejo = entrada.viejo.vence;
  }
  const cocina = { despensa: supuesta, receta, producto };
  // What meals took of the older part of a stock, before that spoiled.
  const aTiempo = new Map<string, number>();
  for (; dia <= hoy; dia = sumaDias(dia, 1)) {
    for (const id of HUECOS) {
      const hueco = plan[dia]?.[id];
      if (!hueco || hueco.fuera || !yaNoSeCocina(dia, id, { hoy, minutos })) continue;
      const marcado = (!!hueco.comido && !sinDescontar(hueco)) || !!hueco.cocinado;
      if (hueco.tarde && !marcado) continue;
      // An old tin alone makes the count begin so early: the record knows what these took.
      if (marcado && dia < tope && dia > ultimoViejo) continue;
      const tomadas = Object.entries(cantidadesDe(hueco, cocina)).filter(
        ([p]) => supuesta[p] && cuenta(p, dia) && estaba(supuesta[p], dia, id, hoy),
      );
      for (const [p, cantidad] of tomadas)
        if (dia <= (supuesta[p]?.viejo?.vence ?? '')) aTiempo.set(p, (aTiempo.get(p) ?? 0) + cantidad);
      const suyas = tomadas.filter(([p]) => !marcado || esBasico(p));
      gastar(supuesta, Object.fromEntries(suyas), { producto, hoy });
      // The record knows what the session took for its bases, but for the oil.
      for (const base of hueco.bases ?? []) {
        const toma = Object.entries(ingredientesDe({ r: base, rac: hueco.rac }, receta(base)));
        const basicos = toma.filter(
          ([p]) => esBasico(p) && supuesta[p] && cuenta(p, dia) && estaba(supuesta[p], dia, id, hoy),
        );
        gastar(supuesta, Object.fromEntries(basicos), { producto, hoy });
      }
    }
  }
  for (const [id, { viejo }] of Object.entries(supuesta)) {
    if (!viejo || viejo.vence >= hoy) continue;
    const tirado = viejo.n * formatoDe(producto(id)) - (aTiempo.get(id) ?? 0);
    if (tirado > 0) ajustar(supuesta, id, -tirado, { producto: producto(id), hoy });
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

/** Something bought comes home, in the product's unit. `queda` is what is presumably left of the old stock. */
export function llegaACasa(
  despensa: Despensa,
  id: string,
  cantidad: number,
  {
    producto,
    hoy,
    minutos,
    queda = tengoDe(despensa, id, producto),
    comprado = true,
  }: {
    producto: Producto | null | undefined;
    hoy: string;
    minutos?: number;
    queda?: number;
    comprado?: boolean;
  },
): void {
  const antes = despensa[id];
  const habia = tengoDe(despensa, id, producto);
  // Of what is never counted down one buys more when it has run out.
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
  const cad = caducidad(antes, producto, hoy);
  ajustar(despensa, id, cantidad, { producto, hoy });
  const entrada = despensa[id];
  if (!entrada) return;
  if (!antes) ponHora(entrada, minutos);
  if (!habia || !antes) return;
  const bueno = cad && cad.dias < 0 ? 0 : Math.min(queda, habia);
  // Unless most of it is new, or the old is about to spoil by the catalogue's count, all goes by the date of the old.
  const cuentaLoNuevo =
    !entrada.caduca && antes.desde !== hoy && (cantidad > bueno || (cad && cad.dias <= 2));
  if (bueno > 0 && !cuentaLoNuevo) return;
  entrada.perdido = (habia - bueno) / formatoDe(producto);
  entrada.contado = hoy;
  ponHora(entrada, minutos);
  entrada.desde = hoy;
  // A printed date was that of the old stock, which keeps no longer for what came.
  delete entrada.caduca;
  if (bueno > 0 && cad) entrada.viejo = { n: bueno / formatoDe(producto), vence: cad.vence };
  else delete entrada.viejo;
}
