// The sheet of one movement: to note it, to see it, to correct it, to remove it.

import {
  $,
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoCuando,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  modulo,
  numeroDe,
  S,
  toast,
  toque,
} from '../../../cascara';
import { aCents, aEuros, conceptoDeLaApp, huellaDe, loDiceElBanco } from '../../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cts, esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import { centimos, type Movimiento } from '../../../nucleo/tipos/dinero';
import { hojaGarantia } from '../../papeles/servicios';
import {
  cambiar,
  delBanco,
  ficha,
  movimientoPorId,
  movimientos,
  nombreSub,
  ponerCategoriaAMano,
  selectCategoria,
  subDe,
} from '../servicios';
import { apuntaVehiculo, selectorVehiculo, vehiculoElegido } from './vehiculo';

const garantiaDe = (id: string) => S.papeles?.garantias?.find(({ movId }) => movId === id);

/** What else can be done with a movement. */
function mandos(m: Movimiento): Html {
  const gasto = m.cents < 0;
  return html`
    ${
      gasto &&
      html`
        <div class="acciones">
          ${
            modulo('papeles') &&
            boton(
              garantiaDe(m.id) ? 'Ver su garantía' : 'Tiene garantía',
              toque('garantia-desde-mov', { id: m.id }),
              { clase: 'mini suave' },
            )
          }
          ${!m.padre && boton(m.desglosado ? 'Ver el desglose' : 'Repartirlo en categorías', toque('hoja-desglose', { id: m.id }), { clase: 'mini suave' })}
        </div>
      `
    }
    ${botonQuitar('Quitarlo', toque('quitar-movimiento', { id: m.id }))}
  `;
}

/** With `gasto`, the category tells what comes in from what goes out: nobody types a minus before a price. */
export function hojaMovimiento(id = '', { gasto = false } = {}) {
  const m = movimientos().find(uno => uno.id === id);
  const nuevo = gasto ? 'Si entra o sale lo dice la categoría' : 'En negativo si es un gasto';
  hoja(
    m ? (m.concepto ?? '') : 'Nuevo movimiento',
    m ? `${fechaClara(m.fecha, hoyISO(), { larga: true })} · ${cts(m.cents)}` : nuevo,
    html`
      <input type="hidden" id="mo-id" value="${esc(m?.id)}">
      ${gasto && html`<input type="hidden" id="mo-gasto">`}
      ${campoTexto('mo-concepto', 'Concepto', m?.concepto, 'Compra Mercadona')}
      <div class="campos">
        ${
          !m?.desglosado &&
          campoNumero({
            id: 'mo-importe',
            etiqueta: 'Importe (€)',
            valor: m ? aEuros(m.cents) : null,
            decimales: 2,
            conSigno: !gasto,
          })
        }
        ${campoCuando('mo-fecha', 'Cuándo', 'date', m?.fecha ?? hoyISO())}
      </div>
      ${!m?.desglosado && selectCategoria({ id: 'mo-sub', sel: m ? m.sub : 'super' })}
      ${
        m &&
        !m.desglosado &&
        !conceptoDeLaApp(m) &&
        html`
          <p class="hint">
            Si le cambias la categoría, la app se lo aprende: los siguientes del mismo sitio irán solos ahí.
          </p>
        `
      }
      ${selectorVehiculo(m)}
      ${m && mandos(m)}
      ${botonGuardar(toque('guardar-movimiento'))}
    `,
  );
}

/** Keeps a bank's row as it came, so that the next statement knows it again. */
function corrige(m: Movimiento, nuevo: Pick<Movimiento, 'fecha' | 'cents'> & { concepto: string }) {
  const { fecha, cents, concepto } = m;
  if (fecha === nuevo.fecha && cents === nuevo.cents && concepto === nuevo.concepto) return;
  if (loDiceElBanco(m)) m.comoVino ??= { fecha, cents, concepto };
  if (concepto !== nuevo.concepto) m.renombrado = true;
  // What a split charge paid for was paid on its day.
  if (m.desglosado)
    for (const parte of S.fin.movimientos) if (parte.padre === m.id) parte.fecha = nuevo.fecha;
  Object.assign(m, nuevo);
}

/** The movements of the same shop that stay where this one was. */
const losDemas = (m: Movimiento, deDonde: string): Movimiento[] =>
  movimientos().filter(
    otro =>
      otro.id !== m.id &&
      (otro.sub ?? '') === deDonde &&
      !otro.desglosado &&
      huellaDe(delBanco(otro)) === huellaDe(delBanco(m)),
  );

function guardarMovimiento() {
  const m = movimientoPorId(escrito('mo-id'));
  const concepto = escrito('mo-concepto');
  const importe = m?.desglosado ? m.cents : aCents(numeroDe('mo-importe'));
  const sub = escrito('mo-sub');
  const { signo, traspaso } = subDe(sub) ?? {};
  const cents = $('#mo-gasto') ? centimos(Math.abs(importe) * (signo === '+' ? 1 : -1)) : importe;
  if (!concepto) return grave('¿De qué es?', 'mo-concepto');
  if (!cents) return grave('Pon el importe', 'mo-importe');
  const fecha = escrito('mo-fecha') || hoyISO();
  const vehiculo = vehiculoElegido(sub);
  if (!m) {
    cambiar('apuntar un movimiento', () => {
      const id = idNuevo('mv');
      S.fin.movimientos.push({ id, concepto, cents, sub, fecha, origen: 'mano', subManual: true });
    });
    cerrarHoja();
    const vuelve = cents > 0 && signo === '-' && !traspaso;
    return toast(vuelve ? 'Apuntado como devolución' : 'Apuntado', { conDeshacer: true });
  }
  const antes = m.sub ?? '';
  const otraCategoria = !m.desglosado && sub !== '' && sub !== antes;
  cambiar('editar el movimiento', () => {
    corrige(m, { concepto, cents, fecha });
    if (otraCategoria) ponerCategoriaAMano(m, sub);
    else delete m.sinCat;
    apuntaVehiculo(m, vehiculo);
  });
  cerrarHoja();
  const demas = otraCategoria ? losDemas(m, antes).length : 0;
  toast('Guardado', {
    conDeshacer: true,
    boton: demas
      ? {
          accion: 'llevar-los-demas',
          texto: demas === 1 ? 'El otro también' : `Los otros ${demas} también`,
          id: m.id,
          h: antes,
        }
      : undefined,
  });
}

/** After one movement, the others of its shop: a whole shop put right with one tap. */
function llevarLosDemas({ id, h = '' }: Ctx) {
  const m = movimientoPorId(id);
  if (!m?.sub) return;
  const { sub } = m;
  const demas = losDemas(m, h);
  cambiar('clasificar el concepto', () => {
    for (const otro of demas) ficha(otro, sub);
  });
  toast(`${demas.length} ${demas.length === 1 ? 'movimiento' : 'movimientos'} a ${nombreSub(sub)}`, {
    conDeshacer: true,
  });
}

function quitarMovimiento({ id }: Ctx) {
  cambiar('quitar el movimiento', () => {
    S.fin.movimientos = S.fin.movimientos.filter(m => m.id !== id && m.padre !== id);
  });
  cerrarHoja();
  toast('Quitado', { conDeshacer: true });
}

function garantiaDesdeMov({ id = '' }: Ctx) {
  const garantia = garantiaDe(id);
  if (garantia) return hojaGarantia(garantia.id);
  const m = movimientos().find(uno => uno.id === id);
  if (!m) return;
  hojaGarantia('', {
    que: '',
    comprado: m.fecha,
    cents: -m.cents,
    tienda: m.concepto ?? '',
    movId: m.id,
  });
}

export const acciones = {
  'nuevo-movimiento': ({ k }: Ctx) => hojaMovimiento('', { gasto: k === 'gasto' }),
  'ver-movimiento': ({ id }: Ctx) => hojaMovimiento(id),
  'guardar-movimiento': guardarMovimiento,
  'llevar-los-demas': llevarLosDemas,
  'quitar-movimiento': quitarMovimiento,
  'garantia-desde-mov': garantiaDesdeMov,
};
