// Markup that is safe to write into the page. A plain string has no way into a hole: it must pass
// through `esc` first, so an unescaped text does not compile.

declare const marca: unique symbol;

/** Text that is finished markup. */
export type Html = string & { readonly [marca]: true };

/** What a hole takes; null, undefined, false and '' write nothing. */
export type Trozo = Html | number | '' | false | null | undefined | readonly Trozo[];

const texto = (trozo: Trozo): string => {
  if (trozo == null || trozo === false) return '';
  return Array.isArray(trozo) ? trozo.map(texto).join('') : String(trozo);
};

const compactas = new WeakMap<TemplateStringsArray, readonly string[]>();

/** Templates are written as a tree: a line break goes with its indentation; between attributes a space is left. */
function compacta(plantilla: TemplateStringsArray): readonly string[] {
  let partes = compactas.get(plantilla);
  if (!partes) {
    let enEtiqueta = false;
    partes = plantilla.map(parte =>
      parte.replace(/[<>]|\n\s*/g, signo => {
        if (signo === '<' || signo === '>') enEtiqueta = signo === '<';
        else return enEtiqueta ? ' ' : '';
        return signo;
      }),
    );
    compactas.set(plantilla, partes);
  }
  return partes;
}

export function html(plantilla: TemplateStringsArray, ...trozos: Trozo[]): Html {
  const partes = compacta(plantilla);
  let salida = partes[0] ?? '';
  for (let i = 0; i < trozos.length; i++) salida += texto(trozos[i]) + partes[i + 1];
  return salida as Html;
}

/** Joins pieces with a separator, leaving out the empty ones. */
export const une = (trozos: readonly Trozo[], separador: Trozo = ''): Html =>
  trozos.map(texto).filter(Boolean).join(texto(separador)) as Html;

/** Takes a text of our own as markup. Never for anything that came from outside or from the document. */
export const marcado = (propio: string): Html => propio as Html;

export const NADA = '' as Html;
