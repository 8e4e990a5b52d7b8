import { $, type Ctx, fila, icoSeguro, pon, toque, V } from '../../cascara';
import { cuantos, esc, sinTildes } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { type Destino, losDestinos } from './destinos';

const TOPE = 12;
/** What the results box lists now, by position. */
let DESTINOS_VISTOS: Destino[] = [];

/** What a sentence holds beside its matter. */
const RELLENO = new Set(
  'que como cuando cuanto cuanta cuantos cuantas donde quien para por con sin del los las una uno unos unas esto esta este eso todo mis mas muy hay ver hacer hago poner pongo tener tengo quiero necesito puedo pasar'.split(
    ' ',
  ),
);

/** "Ceno", "cenar" and "cenas" are one word. */
const raiz = (palabra: string) => palabra.replace(/(?<=...)(?:[aei]r|[ai]d[ao]s?|[ae]n|[aeo]?s|[aeo])$/, '');
const raices = (texto: string) =>
  new Set(
    texto
      .split(/[^a-z0-9]+/)
      .filter(palabra => palabra.length > 2 && !RELLENO.has(palabra))
      .map(raiz),
  );
/** They go with anything: «añadir un gasto» looks for the expenses, «receta de lentejas» for the lentils. */
const VAGAS = raices('anadir apuntar cambiar quitar receta');

/** The places that have most of the words of a sentence, in whatever form. */
function buscaFrase(q: string): Destino[] {
  const dichas = [...raices(q)];
  const puntos = ({ n, otras }: Destino) => {
    const suyas = raices(`${n} ${otras}`);
    return dichas.reduce((suma, una) => suma + (suyas.has(una) ? (VAGAS.has(una) ? 0.1 : 1) : 0), 0);
  };
  return losDestinos()
    .map(destino => ({ destino, suma: puntos(destino) }))
    .filter(({ suma }) => suma)
    .sort((a, b) => b.suma - a.suma)
    .map(({ destino }) => destino);
}

/**
 * The places that have the text as a name or hold it in theirs, those that begin with it first; then those that hold
 * each of its words, in the name or among what else they are called. With none of them, what people say is a sentence.
 */
function busca(q: string): Destino[] {
  const partes = q.split(/\s+/);
  const empieza = (texto: string, parte: string) => ` ${texto}`.includes(` ${parte}`);
  const pesos = losDestinos().map(destino => {
    const { n, otras } = destino;
    if (n.startsWith(q)) return { destino, peso: 0 };
    if (n.includes(q) || (q.length > 2 && ` ${otras} `.includes(` ${q} `))) return { destino, peso: 1 };
    const suena = q.length > 2 && partes.every(parte => n.includes(parte) || empieza(otras, parte));
    return { destino, peso: suena ? 2 : 3 };
  });
  const halladas = [0, 1, 2].flatMap(cual =>
    pesos.flatMap(({ destino, peso }) => (peso === cual ? destino : [])),
  );
  return (halladas.length ? halladas : buscaFrase(q)).slice(0, TOPE);
}

export function renderBusca() {
  const q = sinTildes(V.buscaDest).trim();
  const caja = pon('busca-res', NADA);
  if (!caja) return;
  caja.hidden = !q;
  // What is found takes the place of the map.
  caja.closest('.panel')?.classList.toggle('buscando', !!q);
  DESTINOS_VISTOS = q ? busca(q) : [];
  const { length } = DESTINOS_VISTOS;
  // Who does not see the results hears how many there are.
  pon(
    'busca-dice',
    q ? esc(length ? cuantos(length, 'resultado', 'resultados') : 'Nada con ese nombre') : NADA,
  );
  if (!q) return;
  pon(
    caja,
    length
      ? html`
        <div class="card">
          <div class="lista">
            ${DESTINOS_VISTOS.map(({ que, donde, ico: icono }, i) =>
              fila(esc(que), {
                tap: toque('ir-destino', { id: String(i) }),
                guia: icoSeguro(icono, { tam: 20 }),
                detalle: esc(donde),
                abre: true,
              }),
            )}
          </div>
        </div>
      `
      : html`
        <p class="hint">
          Nada con ese nombre. Se buscan las pestañas, tus cosas, los ajustes, las recetas y las tareas de casa.
        </p>
      `,
  );
}

export const irDestino = ({ id }: Ctx) => DESTINOS_VISTOS[Number(id)]?.ir();

export function alBuscar({ value }: HTMLInputElement) {
  V.buscaDest = value;
  renderBusca();
}

/** To the first result, which also puts a phone's keyboard away. */
export const alResultado = () => $('#busca-res button')?.focus();
