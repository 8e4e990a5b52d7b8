import { type Ctx, fila, icoSeguro, pon, toque, V } from '../../cascara';
import { esc, sinTildes } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { type Destino, losDestinos } from './destinos';

const TOPE = 12;
/** What the results box lists now, by position. */
let DESTINOS_VISTOS: Destino[] = [];

/**
 * The places that have the text as a name or hold it in theirs, those that begin with it first; then those that hold
 * each of its words, in the name or among what else they are called.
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
  return [0, 1, 2]
    .flatMap(cual => pesos.flatMap(({ destino, peso }) => (peso === cual ? destino : [])))
    .slice(0, TOPE);
}

export function renderBusca() {
  const q = sinTildes(V.buscaDest).trim();
  const caja = pon('busca-res', NADA);
  if (!caja) return;
  caja.hidden = !q;
  // What is found takes the place of the map.
  caja.closest('.panel')?.classList.toggle('buscando', !!q);
  if (!q) return;
  DESTINOS_VISTOS = busca(q);
  pon(
    caja,
    DESTINOS_VISTOS.length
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
