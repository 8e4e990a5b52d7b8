import { $, type Ctx, fila, icoSeguro, lista, pon, toque, V } from '../../cascara';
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

/** The places that score anything, the best first. */
const losMejores = (puntos: (destino: Destino) => number): Destino[] =>
  losDestinos()
    .map(destino => ({ destino, suma: puntos(destino) }))
    .filter(({ suma }) => suma > 0)
    .sort((a, b) => b.suma - a.suma)
    .map(({ destino }) => destino);

/**
 * The places that have the text as a name or hold it in theirs, those that begin with it first; then those that hold
 * each of its words, in the name or among what else they are called.
 */
function porNombre(q: string): Destino[] {
  const partes = q.split(/\s+/);
  const largo = q.length > 2;
  const empieza = (texto: string, parte: string) => ` ${texto}`.includes(` ${parte}`);
  return losMejores(({ nombre, palabras }) => {
    if (nombre.startsWith(q)) return 3;
    if (nombre.includes(q) || (largo && ` ${palabras} `.includes(` ${q} `))) return 2;
    return largo && partes.every(parte => nombre.includes(parte) || empieza(palabras, parte)) ? 1 : 0;
  });
}

/** The places that have most of the words of a sentence, in whatever form. */
function porFrase(q: string): Destino[] {
  const dichas = [...raices(q)];
  return losMejores(({ nombre, palabras }) => {
    const suyas = raices(`${nombre} ${palabras}`);
    return dichas
      .filter(palabra => suyas.has(palabra))
      .reduce((suma, palabra) => suma + (VAGAS.has(palabra) ? 0.1 : 1), 0);
  });
}

/** What is no name is a sentence. */
function busca(q: string): Destino[] {
  const halladas = porNombre(q);
  return (halladas.length ? halladas : porFrase(q)).slice(0, TOPE);
}

export function renderBusca() {
  const q = sinTildes(V.buscaDest).trim();
  const caja = pon('busca-res', NADA);
  if (!caja) return;
  caja.hidden = !q;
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
          ${lista(
            DESTINOS_VISTOS.map(({ que, donde, ico: icono }, i) =>
              fila(esc(que), {
                tap: toque('ir-destino', { id: String(i) }),
                guia: icoSeguro(icono, { tam: 20 }),
                detalle: esc(donde),
                abre: true,
              }),
            ),
          )}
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
