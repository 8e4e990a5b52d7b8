import type { AliasReceta, Gusto, HuecoPlan } from '../nucleo/tipos/comida';
import type { Documento } from './documento';

type ConReceta = { r?: string };
const esObjeto = (x: unknown): x is Record<string, unknown> => typeof x === 'object' && x !== null;
const idDe = (x: string | ConReceta | null): string | undefined => (typeof x === 'string' ? x : x?.r);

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

  const destino = (id: string | undefined) => {
    if (typeof id !== 'string' || !Object.hasOwn(alias, id)) return null;
    const a = alias[id]!;
    cambio = true;
    return typeof a === 'string' ? { r: a, mas: [] } : { r: a.r, mas: Array.isArray(a.mas) ? a.mas : [] };
  };
  const traduce = (x: ConReceta | null) => {
    const d = destino(x?.r);
    if (x && d) x.r = d.r;
    return d?.mas ?? [];
  };

  for (const dia of Object.values(S.plan ?? {}).filter(esObjeto))
    for (const h of Object.values(dia).filter(esObjeto) as HuecoPlan[]) {
      for (const r of traduce(h)) {
        h.mas ??= [];
        if (!h.mas.some(m => m?.r === r)) h.mas.push(h.rac && h.rac > 1 ? { r, rac: h.rac } : { r });
      }
      if (!Array.isArray(h.mas)) continue;
      for (const m of h.mas) traduce(m);
      const vistos = new Set<string>();
      const unicos = h.mas.filter(m => m?.r && !vistos.has(m.r) && vistos.add(m.r));
      if (unicos.length < h.mas.length) {
        h.mas = unicos;
        cambio = true;
      }
      if (!h.mas.length) delete h.mas;
    }

  for (const congelado of S.congelador ?? []) traduce(congelado);

  for (const id of Object.keys(S.gustos ?? {})) {
    const d = destino(id);
    if (!d) continue;
    const viejo: Gusto = S.gustos[id] ?? {};
    const suyo: Gusto = (Object.hasOwn(S.gustos, d.r) && S.gustos[d.r]) || {};
    suyo.veces = (suyo.veces || 0) + (viejo.veces || 0);
    if (viejo.fav) suyo.fav = true;
    if (viejo.no) suyo.no = true;
    S.gustos[d.r] = suyo;
    delete S.gustos[id];
  }

  for (const [hueco, lista] of Object.entries(S.habituales ?? {})) {
    if (!Array.isArray(lista)) continue;
    const vistos = new Set<string>();
    const nueva = lista
      .map(x => {
        const d = destino(idDe(x));
        if (!d) return x;
        return typeof x === 'string' ? d.r : { ...x, r: d.r };
      })
      .filter(x => {
        const id = idDe(x);
        return !id || (!vistos.has(id) && vistos.add(id));
      });
    if (nueva.length < lista.length) cambio = true;
    S.habituales[hueco as keyof Documento['habituales']] = nueva;
  }

  for (const id of Object.keys(S.fotosRecetas ?? {})) {
    const d = destino(id);
    if (!d) continue;
    if (!Object.hasOwn(S.fotosRecetas, d.r) || !S.fotosRecetas[d.r])
      S.fotosRecetas[d.r] = S.fotosRecetas[id]!;
    delete S.fotosRecetas[id];
  }
  return cambio;
}
