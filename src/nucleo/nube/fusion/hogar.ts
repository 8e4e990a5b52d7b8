// The document of the shared home: several write it, each phone from what it last read.

import { CATALOGO_HUECOS } from '../../comida/huecos';
import type { HuecoId, Plan } from '../../tipos/comida';
import type { LineaCompra } from '../../tipos/compra';
import type { DelHogar, Huellas, HuellasDelHogar } from '../../tipos/hogar';
import { esLaMisma, laQueQueda } from '../ambos';
import { type ClaveHogar, type Compartible, clavesDeHogar } from '../hogar';
import { hija, huellasDe, iguales, ponerAlDia } from './entradas';
import { alSubir, type Contexto, deVuelta, loQueLlega, soloLoDeTodos, vistaDe } from './idaYVuelta';
import { conLoQueHubo, otroPlato, porHuecos, sinLoDeOtroMenu } from './plan';
import { TRATOS, type Trato } from './tratos';

export interface OpcionesHogar {
  /** Days before it are left alone. */
  hoy?: string;
  /** Somebody else has written the document since this device last read or wrote it. */
  remotoGana?: boolean;
  /**
   * What was last agreed on: what one side alone has touched since follows that side. Of a key that is not in it the
   * home's entries win. Without it, nothing is known of either side.
   */
  acordado?: HuellasDelHogar;
  /** For the keys that `acordado` lacks: what the home knew when this device last shared them. */
  conocido?: HuellasDelHogar;
}

export interface AvisoMenu {
  que: 'menu';
  iso: string;
  hueco: HuecoId;
}

export interface FusionHogar {
  /** The slices to replace; one that stays as it is keeps its identity. */
  cambios: Pick<Compartible, keyof DelHogar | 'perfil'>;
  /** The meals that are not what one had seen here. */
  avisos: AvisoMenu[];
  /** What is agreed on from now on: it is to be stored together with `cambios`. */
  acordado: HuellasDelHogar;
}

/** This device's meals, with what the others have done to the same dish: that counts on days gone by too. */
const conLoHechoAlli = (local: Plan, remoto: Plan): Plan =>
  porHuecos(local, {}, (iso, hueco) => {
    const [aqui, alli] = [local[iso]?.[hueco], remoto[iso]?.[hueco]];
    return aqui && alli && esLaMisma(aqui, alli) ? { ...alli, ...aqui } : aqui;
  });

/**
 * The home's meals, where both sides have touched them, with what stands of this device's: the same dish as it is here, one
 * that was eaten or chosen against one that was only chosen or proposed, and whatever is here against an empty place.
 */
const respetaElegido = (local: Plan, remoto: Plan): Plan =>
  porHuecos(remoto, local, (iso, hueco) => {
    const [aqui, alli] = [local[iso]?.[hueco], remoto[iso]?.[hueco]];
    if (aqui === undefined) return alli;
    if (!alli || (aqui && esLaMisma(aqui, alli))) return aqui;
    return laQueQueda(aqui, alli) ?? alli;
  });

/** Without the entries that the home once knew and knows no more. What is missing here removes nothing there. */
function sinLoQuitado(valor: unknown, hogar: Huellas | undefined, conocido: Huellas | undefined): unknown {
  const antes = hija(conocido, 'apuntes');
  if (!antes) return valor;
  const { apuntes } = valor as Pick<DelHogar['ramitas'], 'apuntes'>;
  const quedan = apuntes.filter(({ id }) => !hija(antes, id) || hija(hija(hogar, 'apuntes'), id));
  return { ...(valor as object), apuntes: quedan };
}

interface Version {
  valor: unknown;
  huellas: Huellas | undefined;
}
const version = (clave: ClaveHogar, valor: unknown): Version => ({
  valor,
  huellas: huellasDe(valor, TRATOS[clave]),
});

/** What this device shows the home under a key, and what the home holds there, as one. */
function unir(
  clave: ClaveHogar,
  aqui: Version,
  alli: Version,
  { hoy = '', remotoGana = false, acordado, conocido }: OpcionesHogar,
): unknown {
  const trato = TRATOS[clave] as Trato<unknown>;
  if (!acordado) return trato.junta(aqui.valor, alli.valor, { hoy, remotoGana });
  if (iguales(aqui.huellas, alli.huellas)) return aqui.valor;
  // The first time the home's side has the say.
  if (acordado[clave] === undefined) {
    const quedan = sinLoQuitado(aqui.valor, alli.huellas, conocido?.[clave]);
    return (trato.estrena ?? trato.junta)(alli.valor, quedan, { hoy, remotoGana: false });
  }
  const [local, remoto] = ponerAlDia(acordado[clave], aqui.valor, alli.valor, trato);
  if (local === remoto) return local;
  if (clave !== 'plan') return trato.junta(local, remoto, { hoy, remotoGana });
  const hecho = conLoHechoAlli(local as Plan, remoto as Plan);
  return trato.junta(hecho, respetaElegido(hecho, remoto as Plan), { hoy, remotoGana });
}

function avisosDe(antes: Plan, ahora: Plan, { hoy = '', acordado }: OpcionesHogar): AvisoMenu[] {
  /** Whether anybody knew of it here: what a phone plans by itself nobody has read yet. */
  const visto = (iso: string, hueco: HuecoId) =>
    !acordado || antes[iso]?.[hueco]?.fijo || hija(hija(acordado.plan, iso), hueco) !== undefined;
  const dias = Object.keys(ahora).filter(iso => iso >= hoy);
  return dias
    .sort()
    .flatMap(iso =>
      CATALOGO_HUECOS.filter(
        hueco =>
          antes[iso]?.[hueco] !== undefined &&
          otroPlato(antes[iso][hueco], ahora[iso]?.[hueco]) &&
          visto(iso, hueco),
      ).map(hueco => ({ que: 'menu', iso, hueco })),
    );
}

/** Merges the home's document into this one, over the keys that this device shares. */
export function fusionarHogar(
  local: Compartible,
  remoto: Record<string, unknown>,
  claves: readonly ClaveHogar[],
  opciones: OpcionesHogar = {},
): FusionHogar {
  const { hoy = '', acordado } = opciones;
  const mismaCocina = claves.includes('despensa');
  const hecho: FusionHogar = { cambios: {}, avisos: [], acordado: {} };

  /** This device's document, as far as the home's knows better before any merging. */
  function enmendado(clave: ClaveHogar, llega: unknown): Compartible {
    // Who cooks in the same kitchen has eaten the same.
    if (clave === 'plan' && mismaCocina && local.plan)
      return { ...local, plan: conLoQueHubo(local.plan, llega as Plan, hoy) };
    const { plan } = hecho.cambios;
    if (clave !== 'compra' || !acordado || !plan || plan === local.plan) return local;
    const hogar = { acordado: acordado.compra, compra: llega as LineaCompra[] };
    return { ...local, compra: sinLoDeOtroMenu(local, plan, hogar) };
  }

  // The list hangs from the menu.
  for (const clave of claves.toSorted((a, b) => Number(b === 'plan') - Number(a === 'plan'))) {
    const llega = loQueLlega(clave, remoto[clave]);
    if (llega === undefined) continue;
    const ctx: Contexto = { S: enmendado(clave, llega), hoy, acordado: acordado ?? {}, mismaCocina };
    const vista = vistaDe(clave, llega, ctx) ?? llega;
    const alli = version(clave, llega);
    const unido = unir(clave, version(clave, vista), alli, opciones);
    const sitio = clave === 'mesa' ? 'perfil' : clave;
    const valor = unido === vista ? ctx.S[sitio] : deVuelta(clave, unido, vista, ctx);
    Object.assign(hecho.cambios, { [sitio]: valor ?? unido });
    Object.assign(hecho.acordado, { [clave]: soloLoDeTodos(clave, alli.huellas, ctx) });
  }
  if (hecho.cambios.plan) hecho.avisos = avisosDe(local.plan ?? {}, hecho.cambios.plan, opciones);
  return hecho;
}

export interface Subida {
  /** The fields to write, each whole; none when the home knows all of it. */
  datos: Record<string, unknown>;
  /** They are laid over `acordado` once the write has arrived. Keep them before writing: the answer may get lost. */
  huellas: HuellasDelHogar;
}

interface OpcionesSubida extends Pick<OpcionesHogar, 'hoy' | 'acordado'> {
  /**
   * The day when the document was last written, by the cloud's own clock: on a phone whose date is wrong, the meals that all
   * the others have yet to eat would be long over.
   */
  escrito?: string;
}

/** What the home's document, as it was just read and merged, still lacks of this one. `acordado` is what the merge gave. */
export function paraElHogar(
  S: Compartible,
  remoto: Record<string, unknown>,
  hogar: Parameters<typeof clavesDeHogar>[0],
  { hoy = '', acordado = {}, escrito = hoy }: OpcionesSubida = {},
): Subida {
  const claves = clavesDeHogar(hogar);
  const ctx: Contexto = { S, hoy, acordado, mismaCocina: claves.includes('despensa') };
  const subida: Subida = { datos: {}, huellas: {} };
  for (const clave of claves) {
    const vista = vistaDe(clave, loQueLlega(clave, remoto[clave]), ctx);
    const huellas = soloLoDeTodos(clave, huellasDe(vista, TRATOS[clave]), ctx);
    if (vista === undefined || iguales(huellas, acordado[clave])) continue;
    subida.datos[clave] = alSubir(clave, vista, escrito < hoy ? escrito : hoy);
    subida.huellas[clave] = huellas;
  }
  return subida;
}
