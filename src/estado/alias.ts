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
    const actual = alias[id]!;
    cambio = true;
    if (typeof actual === 'string') return { r: actual, mas: [] };
    return { r: actual.r, mas: Array.isArray(actual.mas) ? actual.mas : [] };
  };
  const traduce = (x: ConReceta | null) => {
    const d = destino(x?.r);
    if (x && d) x.r = d.r;
    return d?.mas ?? [];
  };

  for (const dia of Object.values(S.plan ?? {}).filter(esObjeto))
    for (const celda of Object.values(dia).filter(esObjeto) as HuecoPlan[]) {
      for (const r of traduce(celda)) {
        celda.mas ??= [];
        if (!celda.mas.some(m => m?.r === r))
          celda.mas.push(celda.rac && celda.rac > 1 ? { r, rac: celda.rac } : { r });
      }
      if (!Array.isArray(celda.mas)) continue;
      for (const m of celda.mas) traduce(m);
      const vistos = new Set<string>();
      const unicos = celda.mas.filter(m => m?.r && !vistos.has(m.r) && vistos.add(m.r));
      if (unicos.length < celda.mas.length) {
        celda.mas = unicos;
        cambio = true;
      }
      if (!celda.mas.length) delete celda.mas;
    }

  for (const congelado of S.congelador ?? []) traduce(congelado);

  for (const id of Object.keys(S.gustos ?? {})) {
    const actual = destino(id);
    if (!actual) continue;
    const viejo: Gusto = S.gustos[id] ?? {};
    const gusto: Gusto = (Object.hasOwn(S.gustos, actual.r) && S.gustos[actual.r]) || {};
    gusto.veces = (gusto.veces || 0) + (viejo.veces || 0);
    if (viejo.fav) gusto.fav = true;
    if (viejo.no) gusto.no = true;
    S.gustos[actual.r] = gusto;
    delete S.gustos[id];
  }

  for (const [hueco, lista] of Object.entries(S.habituales ?? {})) {
    if (!Array.isArray(lista)) continue;
    const vistos = new Set<string>();
    const nueva = lista
      .map(x => {
        const actual = destino(idDe(x));
        if (!actual) return x;
        return typeof x === 'string' ? actual.r : { ...x, r: actual.r };
      })
      .filter(x => {
        const id = idDe(x);
        return !id || (!vistos.has(id) && vistos.add(id));
      });
    if (nueva.length < lista.length) cambio = true;
    S.habituales[hueco as keyof Documento['habituales']] = nueva;
  }

  for (const id of Object.keys(S.fotosRecetas ?? {})) {
    const actual = destino(id);
    if (!actual) continue;
    if (!Object.hasOwn(S.fotosRecetas, actual.r) || !S.fotosRecetas[actual.r])
      S.fotosRecetas[actual.r] = S.fotosRecetas[id]!;
    delete S.fotosRecetas[id];
  }
  return cambio;
}
