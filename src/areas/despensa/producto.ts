// Products of the user's own: the form, the review of their allergens, and what changes them.

import {
  $$,
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  D,
  delCatalogo,
  escrito,
  filaCasilla,
  filaInterruptor,
  grave,
  hoja,
  marcar,
  mutar,
  producto,
  productos,
  refrescarProductos,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import { ALERGENOS } from '../../nucleo/comida/dieta';
import { paquetesDeLinea } from '../../nucleo/compra/compra';
import { esc, leerNumero } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Alergeno, Producto, Unidad } from '../../nucleo/tipos/comida';
import { moverDespensa } from './estado';
import type { FormularioProducto } from './vista';

const SIN_ALERGENOS: Parameters<typeof grave> = [
  'Marca los alérgenos, o confirma que no lleva ninguno',
  'np-alergenos',
];
const UNIDADES: readonly (readonly [Unidad, string])[] = [
  ['g', 'gramos'],
  ['ml', 'mililitros'],
  ['ud', 'unidades'],
];

const propio = (id: string | undefined): Producto | undefined => S.prodProp.find(p => p.id === id);

/* The form */

const filasAlergenos = ({ ninguno, alergenos }: FormularioProducto): Html =>
  html`
    <div class="lista" id="np-alergenos">
      ${filaCasilla(toque('np-ninguno'), ninguno, 'No lleva ninguno de los catorce')}
      ${ALERGENOS.map(({ id, nombre }) =>
        filaCasilla(toque('np-alergeno', { id }), alergenos.has(id), nombre),
      )}
    </div>
  `;

/** Opens the form: on an own product, or on a new one whose name may be known. */
export function hojaProductoNuevo(nombre = '', id = '') {
  const viejo = propio(id);
  const np: FormularioProducto = {
    basico: !!viejo?.basico,
    ninguno: viejo?.alergenos?.length === 0 && !viejo.sinRevisar,
    alergenos: new Set(viejo?.alergenos),
  };
  hoja(
    viejo?.nombre ?? 'Añadir un producto',
    viejo
      ? 'Los cambios valen desde ya en la compra, la despensa y las recetas.'
      : 'Con la misma forma que los del catálogo, para que entre en la compra, en la despensa y en las recetas como uno más.',
    html`
      <input type="hidden" id="np-id" value="${esc(viejo?.id)}">
      ${campoTexto('np-nombre', 'Nombre', viejo?.nombre ?? nombre, 'Tofu ahumado')}
      <div class="campos">
        ${campoLista('np-pasillo', 'Pasillo', delCatalogo(D.pasillos.pasillos, viejo?.pasillo || 'hogar', 'El de siempre'), viejo?.pasillo)}
        ${campoLista('np-tienda', 'Tienda', delCatalogo(D.tiendas.tiendas, viejo?.tienda || 'mercadona', 'La de siempre'), viejo?.tienda)}
      </div>
      <div class="campos">
        ${campoLista('np-unidad', 'Unidad', UNIDADES, viejo?.unidad)}
        ${campoNumero({ id: 'np-formato', etiqueta: 'Tamaño del paquete', valor: viejo?.formato ?? 1 })}
      </div>
      ${campoNumero({ id: 'np-dura', etiqueta: 'Días que aguanta en casa', valor: viejo?.dura ?? 365, entero: true })}
      ${campoNumero({
        id: 'np-peso',
        etiqueta: 'Gramos por pieza',
        valor: viejo?.peso,
        ejemplo: '—',
        ayuda: html`si va por unidades`,
      })}
      <p class="hint">
        365 quiere decir «no me hagas cuentas»: con ese número no avisa nunca de que caduca. Es lo que llevan la mayoría de los del catálogo.
      </p>
      ${filaInterruptor(toque('np-basico'), np.basico, 'Es un básico', 'Los básicos entran solos en la despensa y no se descuentan al cocinar: la sal, el aceite, las especias.')}
      <h3 class="grupo">Alérgenos</h3>
      <p class="hint">
        Márcalos todos, o confirma que no lleva ninguno. Dejarlo en blanco sin mirar es lo único que este campo no puede permitir: cada receta que lo use hereda lo que digas aquí.
      </p>
      ${filasAlergenos(np)}
      ${viejo && botonQuitar('Borrar este producto', toque('borrar-producto', { id }))}
      ${botonGuardar(toque('guardar-producto'), viejo ? 'Guardar los cambios' : 'Guardar el producto')}
    `,
  );
  V.np = np;
}

/** Shows what the form has marked, and leaves its fields alone. */
const pintarMarcas = ({ basico, ninguno, alergenos }: FormularioProducto) =>
  marcar($$('#hoja [data-accion^="np-"]'), ({ dataset: { accion, id } }) =>
    accion === 'np-alergeno' ? alergenos.has(id as Alergeno) : accion === 'np-ninguno' ? ninguno : basico,
  );

const alMarcar = (cambio: (np: FormularioProducto, ctx: Ctx) => void) => (ctx: Ctx) => {
  if (!V.np) return;
  cambio(V.np, ctx);
  pintarMarcas(V.np);
};
export const marcas = {
  'np-basico': alMarcar(np => {
    np.basico = !np.basico;
  }),
  'np-ninguno': alMarcar(np => {
    np.ninguno = !np.ninguno;
    if (np.ninguno) np.alergenos.clear();
  }),
  'np-alergeno': alMarcar((np, { id }) => {
    if (!np.alergenos.delete(id as Alergeno)) np.alergenos.add(id as Alergeno);
    if (np.alergenos.size) np.ninguno = false;
  }),
};

/* What it stores */

/** At least 1; what is empty, zero or no number counts as the default. */
const cifra = (clave: string, siNo: number): number =>
  Math.max(1, leerNumero(escrito(`np-${clave}`)) || siNo);

const leido = ({ basico, alergenos }: FormularioProducto) => ({
  nombre: escrito('np-nombre'),
  propio: true,
  pasillo: escrito('np-pasillo'),
  tienda: escrito('np-tienda'),
  unidad: escrito('np-unidad') as Unidad,
  formato: cifra('formato', 1),
  dura: cifra('dura', 365),
  basico,
  alergenos: [...alergenos].sort(),
});

/** The own recipes that use a product, by name. */
const loUsan = (id: string): string =>
  S.recetas
    .filter(({ ingredientes }) => ingredientes.some(({ p }) => p === id))
    .map(({ nombre }) => nombre)
    .join(', ');

function pega(
  nuevo: ReturnType<typeof leido>,
  viejo: Producto | undefined,
  np: FormularioProducto,
): Parameters<typeof grave> | undefined {
  if (!nuevo.nombre) return ['Ponle un nombre', 'np-nombre'];
  if (!np.ninguno && !np.alergenos.size) return SIN_ALERGENOS;
  const mismo = nuevo.nombre.toLowerCase();
  if (productos().some(p => p.id !== viejo?.id && p.nombre.toLowerCase() === mismo))
    return ['Ya hay un producto con ese nombre', 'np-nombre'];
  // Their amounts would be read in the new unit: 200 g would become 200 packages.
  const recetas = viejo && viejo.unidad !== nuevo.unidad ? loUsan(viejo.id) : '';
  return recetas ? [`Lo usa ${recetas}: cámbialo ahí antes`, 'np-unidad'] : undefined;
}

/** The lines of the list carry a copy of their product: as many packages as before, of the new one. */
function alDiaEnLaLista(viejo: Producto, { nombre, pasillo, tienda, unidad, formato }: Producto) {
  for (const linea of S.compra) {
    if (linea.p !== viejo.id) continue;
    const cant = paquetesDeLinea(linea, () => viejo) * formato;
    Object.assign(linea, { nombre, pasillo, u: unidad, cant });
    if (linea.tienda === viejo.tienda) linea.tienda = tienda;
  }
}

export function guardarProductoNuevo() {
  const np = V.np;
  if (!np) return;
  const datos = leido(np);
  const viejo = propio(escrito('np-id'));
  const fallo = pega(datos, viejo, np);
  if (fallo) return grave(...fallo);
  const peso = leerNumero(escrito('np-peso')) ?? 0;
  const nuevo: Producto = { id: viejo?.id ?? idNuevo('pp-'), ...viejo, ...datos };
  delete nuevo.sinRevisar;
  delete nuevo.peso;
  if (peso > 0) nuevo.peso = peso;
  mutar(`el producto «${nuevo.nombre}»`, ['prodProp', 'despensa', 'compra'], ['compra', 'comida'], () => {
    if (viejo) {
      alDiaEnLaLista(viejo, nuevo);
      S.prodProp[S.prodProp.indexOf(viejo)] = nuevo;
    } else S.prodProp.push(nuevo);
    refrescarProductos();
    if (!viejo && nuevo.basico) moverDespensa(nuevo.id, 1);
  });
  cerrarHoja();
  toast(viejo ? `${nuevo.nombre}: cambiado` : `Añadido: ${nuevo.nombre}`, { conDeshacer: true });
}

export function borrarProducto({ id = '' }: Ctx) {
  const borrado = propio(id);
  if (!borrado) return;
  const recetas = loUsan(id);
  if (recetas) return grave(`Lo usa ${recetas}: cámbialo ahí antes`);
  mutar(
    `el producto «${borrado.nombre}»`,
    ['prodProp', 'despensa', 'compra', 'codigos'],
    ['compra', 'cabecera', 'hoy'],
    () => {
      S.prodProp = S.prodProp.filter(p => p !== borrado);
      delete S.despensa[id];
      S.compra = S.compra.filter(({ p }) => p !== id);
      for (const [codigo, { p }] of Object.entries(S.codigos)) if (p === id) delete S.codigos[codigo];
      refrescarProductos();
    },
  );
  cerrarHoja();
  toast(`${borrado.nombre}: borrado`, { conDeshacer: true });
}

/* The allergens of a scanned product */

export function hojaAlergenos(id: string) {
  const { nombre, marca, alergenos } = producto(id);
  const np: FormularioProducto = { basico: false, ninguno: false, alergenos: new Set(alergenos) };
  const deDonde = 'o que dice Open Food Facts, para que lo confirmes';
  hoja(
    `¿Qué lleva ${nombre.toLowerCase()}?`,
    marca ? `${marca} · l${deDonde}` : `L${deDonde}`,
    html`
      <input type="hidden" id="np-id" value="${esc(id)}">
      ${filasAlergenos(np)}
      <p class="hint">
        Lo marcado viene de la ficha de Open Food Facts, que la rellena gente como tú. Míralo en el envase: de esto depende que una receta con este producto se descarte o no.
      </p>
      ${boton('Confirmar', toque('guardar-alergenos'), { clase: 'ancho' })}
    `,
  );
  V.np = np;
}

export function guardarAlergenos() {
  const np = V.np;
  if (!np) return;
  if (!np.ninguno && !np.alergenos.size) return grave(...SIN_ALERGENOS);
  const revisado = propio(escrito('np-id'));
  if (!revisado) return;
  mutar('revisar los alérgenos', ['prodProp'], ['compra'], () => {
    revisado.alergenos = [...np.alergenos].sort();
    delete revisado.sinRevisar;
    refrescarProductos();
  });
  cerrarHoja();
  toast(`${revisado.nombre}: alérgenos confirmados`, { conDeshacer: true });
}
