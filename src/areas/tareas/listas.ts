// Lists without dates: what has to be done once.

import {
  $,
  type Acciones,
  boton,
  botonGuardar,
  botonIcono,
  botonQuitar,
  CASILLA,
  type Ctx,
  campo,
  cerrarHoja,
  escrito,
  fila,
  grave,
  hoja,
  icoSeguro,
  mutar,
  ponPartes,
  S,
  toast,
  toque,
  trasRepintar,
  V,
} from '../../cascara';
import * as reglas from '../../nucleo/casa/listas';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Lista } from '../../nucleo/tipos/casa';

/** The stored lists, whatever was stored. */
export function listas(): Lista[] {
  if (!Array.isArray(S.listas)) S.listas = [];
  return S.listas;
}

const DE_CASA = { nombre: 'Pendientes de casa', icono: 'casa' };

/** While there is no list, one of pending jobs shows, which is not stored yet. */
export function listaDe(id: string): Lista | undefined {
  const guardadas = listas();
  if (id === reglas.LISTA_INICIAL && !guardadas.length)
    return { id, ...DE_CASA, items: [], desde: hoyISO(), virtual: true };
  return guardadas.find(lista => lista.id === id);
}

function crear(nombre: string, icono?: string): Lista {
  const nueva = reglas.nueva(nombre, { ahora: Date.now(), hoy: hoyISO(), icono, hay: listas() });
  S.listas = [...listas(), nueva];
  return nueva;
}

/** The list with that id, stored from now on. */
export function listaReal(id: string): Lista | undefined {
  const lista = listaDe(id);
  return lista?.virtual ? crear(DE_CASA.nombre, DE_CASA.icono) : lista;
}

export function ponerLista(lista: Lista) {
  S.listas = listas().map(una => (una.id === lista.id ? lista : una));
}

const campoDe = (id: string) => `lista-campo-${id}`;

const tarjetaLista = ({ id, nombre, icono, virtual }: Lista): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>${icoSeguro(icono, { tam: 20 })}${esc(nombre)}</h3>
        <span class="fila-m">
          <span class="hint" id="lista-avance-${esc(id)}"></span>
          ${!virtual && botonIcono('lapiz', 'Cambiar o quitar la lista', toque('lista-menu', { id }))}
        </span>
      </div>
      <div class="anadir">
        <textarea
          rows="1"
          id="${esc(campoDe(id))}"
          class="add-lista"
          data-id="${esc(id)}"
          autocomplete="off"
          enterkeyhint="done"
          placeholder="${esc(virtual ? 'Arreglar la luz del pasillo…' : 'Añadir')}"
          aria-label="Añadir a ${esc(nombre)}"
        ></textarea>
        ${botonIcono('mas', 'Añadir', toque('lista-add', { id }), 22)}
      </div>
      <div id="lista-items-${esc(id)}"></div>
    </section>
  `;

function itemsDe(lista: Lista): Html {
  const { hechos } = reglas.avance(lista);
  return html`
    <div class="lista">
      ${reglas.ordenados(lista).map(({ id, texto, hecho }) =>
        fila(esc(texto), {
          tap: html`
            ${toque('lista-tachar', { id: lista.id, k: id })} aria-pressed="${esc(hecho)}" aria-label="${esc(hecho ? 'Destachar' : 'Tachar')} ${esc(texto)}"
          `,
          guia: CASILLA,
          clase: hecho ? 'hecha' : '',
        }),
      )}
    </div>
    ${
      hechos > 0 &&
      boton(
        hechos === 1 ? 'Quitar el tachado' : `Quitar los ${hechos} tachados`,
        toque('lista-limpiar', { id: lista.id }),
        { clase: 'ghost ancho' },
      )
    }
  `;
}

/** What is typed stands in the frame, and outlives the repaints of the items. */
export function renderListas() {
  const guardadas = listas();
  const vistas = guardadas.length ? guardadas : [listaDe(reglas.LISTA_INICIAL)!];
  ponPartes(
    'k-listas',
    html`
      <div class="pila">
        <p class="hint">
          Lo que hay que hacer y no se repite: no vuelve cada tantos días, se tacha y ya. Para la compra está su lista, que sale del menú.
        </p>
        <div class="tablero">${vistas.map(tarjetaLista)}</div>
        ${boton('Otra lista', toque('lista-nueva'), { clase: 'ancho suave', icono: 'mas' })}
      </div>
    `,
    vistas.flatMap(lista => {
      const { hechos, total } = reglas.avance(lista);
      return [
        [`lista-avance-${lista.id}`, esc(total ? `${hechos}/${total}` : '')],
        [`lista-items-${lista.id}`, itemsDe(lista)],
      ] as const;
    }),
  );
}

/** One undoable change of the lists. */
const cambiar = (etiqueta: string, cambio: () => void) => mutar(etiqueta, ['listas'], ['casa'], cambio);

function anadir({ id = '' }: Pick<Ctx, 'id'>) {
  const campo = $<HTMLTextAreaElement>(`#${CSS.escape(campoDe(id))}`);
  const texto = campo?.value.trim();
  if (!campo || !texto || !listaDe(id)) {
    campo?.focus();
    return;
  }
  let idReal = id;
  cambiar('lo apuntado', () => {
    const lista = listaReal(id)!;
    idReal = lista.id;
    ponerLista(reglas.anadir(lista, texto, { ahora: Date.now() }));
  });
  campo.value = '';
  // The first item makes the list real, with a field of its own.
  trasRepintar(() => document.getElementById(campoDe(idReal))?.focus());
}

function tachar({ id = '', k = '' }: Ctx) {
  const lista = listaDe(id);
  if (lista) cambiar('tachar', () => ponerLista(reglas.alternar(lista, k, hoyISO())));
}

function limpiar({ id = '' }: Ctx) {
  const lista = listaDe(id);
  if (!lista) return;
  cambiar('quitar los tachados', () => ponerLista(reglas.quitarHechos(lista)));
  toast('Fuera los tachados', { conDeshacer: true });
}

const campoNombre = (etiqueta: string, valor = '', ejemplo = ''): Html =>
  campo(
    'lista-nombre',
    etiqueta,
    html`
      <input
        type="text"
        id="lista-nombre"
        maxlength="40"
        autocomplete="off"
        enterkeyhint="done"
        value="${esc(valor)}"
        placeholder="${esc(ejemplo)}"
      >
    `,
  );

const hojaNueva = () =>
  hoja(
    'Otra lista',
    'Para lo que no es la compra ni una tarea que se repite: ideas, cosas que arreglar, lo que sea.',
    html`
      ${campoNombre('Cómo se llama', '', 'Arreglos')}
      ${boton('Crearla', toque('lista-nueva-ok'), { clase: 'ancho' })}
    `,
  );

function crearOtra() {
  const nombre = escrito('lista-nombre');
  if (!nombre) return grave('Ponle un nombre', 'lista-nombre');
  cambiar(`«${nombre}»`, () => {
    // What was on the screen stays there.
    listaReal(reglas.LISTA_INICIAL);
    crear(nombre);
  });
  cerrarHoja();
}

function hojaLista({ id = '' }: Ctx) {
  const lista = listaDe(id);
  if (!lista) return;
  V.listaMenu = id;
  hoja(
    lista.nombre,
    cuantos(reglas.avance(lista).total, 'cosa', 'cosas'),
    html`
      ${campoNombre('Nombre', lista.nombre)}
      ${botonQuitar('Quitar la lista', toque('lista-quitar'))}
      ${botonGuardar(toque('lista-renombrar'))}
    `,
  );
}

function renombrar() {
  const lista = listaDe(V.listaMenu ?? '');
  const nombre = escrito('lista-nombre');
  if (!lista || !nombre) return;
  cambiar('el nombre', () => ponerLista({ ...lista, nombre }));
  cerrarHoja();
}

function quitar() {
  const lista = listaDe(V.listaMenu ?? '');
  if (!lista) return;
  cambiar(`quitar «${lista.nombre}»`, () => {
    S.listas = listas().filter(({ id }) => id !== lista.id);
  });
  cerrarHoja();
  toast(`${lista.nombre}: quitada`, { conDeshacer: true });
}

export const accionesListas: Acciones = {
  'lista-add': anadir,
  'lista-tachar': tachar,
  'lista-limpiar': limpiar,
  'lista-nueva': hojaNueva,
  'lista-nueva-ok': crearOtra,
  'lista-menu': hojaLista,
  'lista-renombrar': renombrar,
  'lista-quitar': quitar,
};
