import { esObjeto } from '../nucleo/mapa';
import type { AliasReceta, Gusto, HuecoPlan } from '../nucleo/tipos/comida';
import type { Documento } from './documento';

type ConReceta = { r?: string };
/** What took the place of a retired recipe, and the accompaniments split from it; null for one still in use. */
type Actual = (id: string | undefined) => { r: string; mas: readonly string[] } | null;

const idDe = (x: string | ConReceta | null): string | undefined => (typeof x === 'string' ? x : x?.r);

/** True the first time that it is asked for an id: two old dishes may have become one. */
const primeraVez = () => {
  const vistos = new Set<string>();
  return (id: string): boolean => !vistos.has(id) && !!vistos.add(id);
};

/** Gives it the recipe of today, and hands back what was split from the old one. */
function traduce(x: ConReceta | null, actual: Actual): readonly string[] {
  const nueva = actual(x?.r);
  if (x && nueva) x.r = nueva.r;
  return nueva?.mas ?? [];
}

/** Whether an accompaniment had to go. */
function traduceHueco(hueco: HuecoPlan, actual: Actual): boolean {
  const { rac = 1 } = hueco;
  const separadas = traduce(hueco, actual).map(r => (rac > 1 ? { r, rac } : { r }));
  const mas = [...(Array.isArray(hueco.mas) ? hueco.mas : []), ...separadas];
  for (const m of mas) traduce(m, actual);
  const esNueva = primeraVez();
  const quedan = mas.filter(m => m?.r && esNueva(m.r));
  if (quedan.length) hueco.mas = quedan;
  else delete hueco.mas;
  return quedan.length < mas.length;
}

function traduceGustos(gustos: Documento['gustos'], actual: Actual) {
  for (const [id, viejo] of Object.entries(gustos)) {
    const nueva = actual(id);
    if (!nueva) continue;
    const gusto: Gusto = (Object.hasOwn(gustos, nueva.r) && gustos[nueva.r]) || {};
    gusto.veces = (gusto.veces || 0) + (viejo?.veces || 0);
    if (viejo?.fav) gusto.fav = true;
    if (viejo?.no) gusto.no = true;
    gustos[nueva.r] = gusto;
    delete gustos[id];
  }
}

/** The photograph of the recipe that took its place rules. */
function traduceFotos(fotos: Documento['fotosRecetas'], actual: Actual) {
  for (const [id, foto] of Object.entries(fotos)) {
    const nueva = actual(id);
    if (!nueva) continue;
    if (!Object.hasOwn(fotos, nueva.r) || !fotos[nueva.r]) fotos[nueva.r] = foto;
    delete fotos[id];
  }
}

/**
 * Rewrites the retired recipe ids that the document still holds; true when anything changed. Doing it
 * again changes nothing.
 */
export function aplicarAlias(
  S: Pick<Documento, 'plan' | 'congelador' | 'gustos' | 'habituales' | 'fotosRecetas'> | null | undefined,
  alias: Record<string, AliasReceta> | null | undefined,
): boolean {
  if (!esObjeto(S) || !esObjeto(alias)) return false;
  let cambio = false;
  const actual: Actual = id => {
    if (typeof id !== 'string' || !Object.hasOwn(alias, id)) return null;
    cambio = true;
    const nueva = alias[id]!;
    return typeof nueva === 'string' ? { r: nueva, mas: [] } : { r: nueva.r, mas: nueva.mas ?? [] };
  };

  for (const dia of Object.values(S.plan ?? {}).filter(esObjeto))
    for (const hueco of Object.values(dia).filter(esObjeto)) if (traduceHueco(hueco, actual)) cambio = true;
  for (const congelado of S.congelador ?? []) traduce(congelado, actual);
  traduceGustos(S.gustos ?? {}, actual);
  for (const [hueco, lista] of Object.entries(S.habituales ?? {})) {
    if (!Array.isArray(lista)) continue;
    const esNueva = primeraVez();
    const nueva = lista
      .map(x => {
        const r = actual(idDe(x))?.r;
        if (!r) return x;
        return typeof x === 'string' ? r : { ...x, r };
      })
      .filter(x => !idDe(x) || esNueva(idDe(x)!));
    if (nueva.length < lista.length) cambio = true;
    S.habituales[hueco as keyof Documento['habituales']] = nueva;
  }
  traduceFotos(S.fotosRecetas ?? {}, actual);
  return cambio;
}
