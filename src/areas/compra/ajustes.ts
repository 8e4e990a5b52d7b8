import { boton, chip, D, eleccion, filaInterruptor, hoja, type Opcion, pon, toque } from '../../cascara';
import { cuando, DIAS3, diaSemana, fechaCorta, hoyISO, losDias, sumaDias } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { ajusteCompra, compraProxima, diaDeCompraFijo, proximaCompra, tiendasActivas } from './servicios';

export const bloqueAjustes = html`
  <div class="tablero">
    <section class="card">
      <h3>Cuándo compras</h3>
      <div class="lista"><div id="fresco-dia"></div><div id="compra-dia"></div></div>
    </section>
    <section class="card">
      <h3>Supermercados</h3>
      <p class="hint">
        Los que marques salen en la lista de la compra y en el botón de buscar cada producto.
      </p>
      <div class="lista" id="tiendas"></div>
    </section>
  </div>
`;

const AYUDA_FRESCO =
  'Lo que no aguanta desde la compra grande —carne, pescado, verdura de hoja— va a una segunda tanda a mitad de semana, y sale en Hoy el día que toca.';
const AYUDA_GRANDE =
  'Qué día haces la compra grande. Hasta ese día el menú cuenta solo con lo que hay en la despensa y te dice qué haría falta antes; la lista separa lo de ese día de lo que necesitas ya. Una semana concreta se cambia desde el menú.';

type Dia = readonly [clave: string | number, texto: string];
const LOS_DIAS: readonly Dia[] = [1, 2, 3, 4, 5, 6, 0].map(dia => [dia, losDias(dia).replace('l', 'L')]);
const FRESCO: readonly Dia[] = [['auto', 'Cuando haga falta'], ['no', 'Todo de una vez'], ...LOS_DIAS];
const GRANDE: readonly Dia[] = [
  ['lista', 'Cuando haga la lista'],
  ['sesion', 'La víspera de la sesión'],
  ...LOS_DIAS,
];

const opciones = (dias: readonly Dia[], accion: string, elegido: string | number): Opcion[] =>
  dias.map(([clave, texto]) => [texto, clave === elegido, toque(accion, { n: String(clave) })]);

function notaFresco(): string {
  const { fresco } = ajusteCompra();
  if (fresco === 'no') return 'La lista sale en una sola tanda, como siempre.';
  if (fresco === 'auto')
    return 'La segunda tanda cae el primer día en que algo fresco no aguantaría comprándolo con el resto.';
  return `La segunda tanda cae ${losDias(fresco)}; lo que no aguante ni así se dice en la lista.`;
}

function notaGrande(): string {
  const suelta = compraProxima();
  if (diaDeCompraFijo() === 'lista' && !suelta)
    return 'La compra es cuando pasas el menú a la lista: el menú no espera a ningún día.';
  return `La próxima, ${cuando(proximaCompra())}${suelta && ' (puesta a mano desde el menú)'}.`;
}

/** When the shopping happens. */
export function renderAjustesCompra() {
  pon(
    'fresco-dia',
    eleccion('La compra de fresco', opciones(FRESCO, 'fresco-dia', ajusteCompra().fresco), {
      ayuda: AYUDA_FRESCO,
      nota: notaFresco(),
    }),
  );
  pon(
    'compra-dia',
    eleccion('El día de la compra', opciones(GRANDE, 'compra-dia', diaDeCompraFijo()), {
      ayuda: AYUDA_GRANDE,
      nota: notaGrande(),
    }),
  );
}

/** The whole settings screen. */
export function renderTiendas() {
  renderAjustesCompra();
  const activas = tiendasActivas();
  const filas = D.tiendas.tiendas.filter(({ solo }) => !solo);
  pon(
    'tiendas',
    html`
      ${filas.map(({ id, nombre, aviso, busca }) => {
        const nota = aviso ?? (busca ? 'Botón de búsqueda por producto' : '');
        return filaInterruptor(toque('tienda', { id }), activas.includes(id), nombre, nota);
      })}
    `,
  );
}

const DE_NORMAL = { lista: 'cuando haces la lista', sesion: 'la víspera de la sesión' } as const;

/** Moves this week's big shop to another day. */
export function hojaDiaCompra() {
  const hoy = hoyISO();
  const fijo = diaDeCompraFijo();
  const suelta = compraProxima();
  const proxima = proximaCompra();
  const deNormal = typeof fijo === 'number' ? losDias(fijo) : DE_NORMAL[fijo];
  const chips = Array.from({ length: 8 }, (_, i) => {
    const iso = sumaDias(hoy, i);
    const texto = ['hoy', 'mañana'][i] ?? `${DIAS3[diaSemana(iso)]} ${Number(iso.slice(8))}`;
    return chip(esc(texto), toque('compra-proxima', { iso }), iso === proxima);
  });
  hoja(
    '¿Qué día haces la compra?',
    `De normal, ${deNormal}${suelta && `; esta vez, el ${fechaCorta(suelta)}`}. Hasta ese día el menú cuenta solo con lo que hay en casa.`,
    html`
      <div class="chips">${chips}</div>
      ${suelta && boton('Como siempre', toque('compra-proxima', { iso: '' }), { clase: 'suave ancho' })}
      <p class="hint">El día de siempre se cambia en Ajustes → Compra.</p>
    `,
  );
}
