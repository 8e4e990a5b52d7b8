import { type Ctx, fila, icoSeguro, pon, toque, V } from '../../cascara';
import { esc, sinTildes } from '../../nucleo/formato';
import { html, NADA } from '../../nucleo/html';
import { type Destino, losDestinos } from './destinos';

const TOPE = 12;
/** What the results box lists now, by position. */
let DESTINOS_VISTOS: Destino[] = [];

/** The places whose name holds the text; those that begin with it first. */
function busca(q: string): Destino[] {
  const hallados = losDestinos().filter(({ n }) => n.includes(q));
  return [
    ...hallados.filter(({ n }) => n.startsWith(q)),
    ...hallados.filter(({ n }) => !n.startsWith(q)),
  ].slice(0, TOPE);
}

export function renderBusca() {
  const q = sinTildes(V.buscaDest);
  const caja = pon('busca-res', NADA);
  if (!caja) return;
  caja.hidden = !q;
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
