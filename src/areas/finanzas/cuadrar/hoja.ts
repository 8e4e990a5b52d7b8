// The sheet where each thing that distorts the accounts is put right, one by one or all at once.

import { boton, fila, hoja, lista, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { nombreMesLargo, type TraspasoPropio } from '../../../nucleo/dinero/finanzas';
import { fechaClara } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA, une } from '../../../nucleo/html';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { importe, nombreCuenta, nombreSub } from '../servicios';
import { hojaViva } from '../viva';
import { loQueDescuadra, type ParPropuesto, paresCandidatos } from './descuadres';

/** How many of a kind show at first, and are added each time. */
export const PASO_PARES = 10;

/** A movement that is only shown, with what there is to say of it. */
export const filaMuda = (m: Movimiento, mas = '', bajo?: Html): Html =>
  fila(esc(m.concepto), {
    detalle: une([esc(fechaClara(m.fecha)), m.cuenta && esc(nombreCuenta(m.cuenta)), esc(mas)], esc(' · ')),
    fin: importe(m.cents),
    bajo,
  });

interface Decision {
  texto: string;
  accion: string;
  datos: Readonly<Record<string, string>>;
}
/** The answers to a proposal, the likeliest first. */
const decisiones = (unas: readonly Decision[]): Html =>
  html`
    <div class="acciones">
      ${unas.map(({ texto, accion, datos }, i) =>
        boton(
          texto,
          html`
            ${toque(accion)}
            ${Object.entries(datos).map(([nombre, valor]) => html` data-${esc(nombre)}="${esc(valor)}"`)}
          `,
          { clase: !i ? 'mini' : i === unas.length - 1 ? 'mini ghost' : 'mini suave' },
        ),
      )}
    </div>
  `;

interface Seccion<T> {
  clave: string;
  titulo: string;
  explica: Html;
  cosas: readonly T[];
  pinta: (cosa: T) => Html;
  /** The one answer for all of them, where there is one. */
  todas: { accion: string; texto: string } | false;
}
function seccion<T>({ clave, titulo, explica, cosas, pinta, todas }: Seccion<T>): Html {
  if (!cosas.length) return NADA;
  const vistas = cosas.slice(0, V.finCuadrarVistos?.[clave] ?? PASO_PARES);
  const quedan = cosas.length - vistas.length;
  return html`
    <h3 class="grupo">${esc(titulo)} (${cosas.length})</h3>
    <p class="hint">${explica}</p>
    ${lista(vistas.map(pinta))}
    <div class="acciones">
      ${
        quedan > 0 &&
        boton(`Ver ${Math.min(PASO_PARES, quedan)} más de ${quedan}`, toque(`${clave}-mas`), {
          clase: 'suave ancho',
        })
      }
      ${todas && boton(todas.texto, toque(todas.accion), { clase: 'ancho' })}
    </div>
  `;
}

const DE_PAR: Readonly<Record<string, string>> = {
  'entre-cuentas': 'Entre mis cuentas',
  anulado: 'Se anuló',
};

function tarjetaPar({ sale, entra, sugerido, porque }: ParPropuesto): Html {
  const datos = { a: sale.id, b: entra.id };
  const orden = Object.keys(DE_PAR).sort((a, b) => Number(b === sugerido) - Number(a === sugerido));
  return filaMuda(
    sale,
    '',
    html`
      ${filaMuda(entra)}
      <p class="hint">${esc(porque)}</p>
      ${decisiones([
        ...orden.map(sub => ({ texto: DE_PAR[sub]!, accion: 'par-marcar', datos: { ...datos, sub } })),
        { texto: 'Ni una cosa ni otra', accion: 'par-dejar', datos },
      ])}
    `,
  );
}

const unoOTodos = (n: number, uno: string, todos: (n: number) => string): string =>
  n === 1 ? uno : todos(n);

function todosLosPropios(propios: readonly TraspasoPropio[]): Seccion<unknown>['todas'] {
  const n = propios.filter(({ fuerte }) => fuerte).length;
  if (!n) return false;
  const texto =
    n === propios.length
      ? unoOTodos(n, 'Marcarlo como entre mis cuentas', k => `Marcar los ${k} como entre mis cuentas`)
      : unoOTodos(
          n,
          'Marcar el que dice sus cuatro dígitos',
          k => `Marcar los ${k} que dicen sus cuatro dígitos`,
        );
  return { accion: 'cuadrar-propios', texto };
}

function pinta() {
  const { valores, dobles, tandas, sobranTanda, propios, n } = loQueDescuadra();
  const deTantos = tandas.length > 1 ? ` de los ${tandas.length} meses` : '';
  const pares = paresCandidatos();
  hoja(
    'Lo que distorsiona las cuentas',
    `${cuantos(n, 'cosa que no es', 'cosas que no son')} gasto ni ingreso`,
    html`
      ${seccion({
        clave: 'pares',
        titulo: 'Movimientos emparejados',
        explica: html`
          Cada uno de estos sale y entra por el mismo importe, así que <b>no es ni gasto ni ingreso</b>. Lo que cambia es <i>por qué</i>: o moviste dinero entre tus cuentas, o te cobraron algo que luego se anuló. A efectos de tus cuentas da igual —ninguno computa— pero apuntarlo bien es lo que hace que el mes se entienda luego.
        `,
        cosas: pares,
        pinta: tarjetaPar,
        todas: {
          accion: 'cuadrar-traspasos',
          texto: unoOTodos(
            pares.length,
            'Dar por buena la propuesta',
            k => `Dar por buenas las ${k} propuestas`,
          ),
        },
      })}
      ${seccion({
        clave: 'propios',
        titulo: 'Van a una cuenta tuya',
        explica: html`
          Estos dicen el nombre de una de tus cuentas, así que ese dinero <b>no se ha ido</b>: ha cambiado de sitio. Pasan la mitad de las veces sin pareja, porque de la otra cuenta no has traído el extracto y aquí solo está la salida. Marcándolos dejan de contar como gasto o como ingreso.
        `,
        cosas: propios,
        pinta: ({ mov, cuenta, porque }) =>
          filaMuda(
            mov,
            porque,
            html`
              <p class="hint">
                Si es un traspaso, el dinero fue a <b>${esc(cuenta.nombre || cuenta.id)}</b> y deja de contar como gasto.
              </p>
              ${decisiones([
                { texto: 'Entre mis cuentas', accion: 'propio-marcar', datos: { id: mov.id } },
                { texto: 'No lo es', accion: 'propio-dejar', datos: { id: mov.id } },
              ])}
            `,
          ),
        todas: todosLosPropios(propios),
      })}
      ${seccion({
        clave: 'valores',
        titulo: 'Compras y ventas de valores',
        explica: html`
          Operaciones del bróker que están contando como gasto o ingreso. El dinero cambia de forma, no de dueño: pasan a «Compra y venta de valores», que no suma en ningún lado.
        `,
        cosas: valores,
        pinta: m =>
          filaMuda(
            m,
            `ahora en ${nombreSub(m.sub)}`,
            decisiones([
              { texto: 'Es del bróker', accion: 'valor-marcar', datos: { id: m.id } },
              { texto: 'No lo es', accion: 'valor-dejar', datos: { id: m.id } },
            ]),
          ),
        todas: {
          accion: 'cuadrar-valores',
          texto: unoOTodos(valores.length, 'Reclasificarla', k => `Reclasificar las ${k}`),
        },
      })}
      ${seccion({
        clave: 'dobles',
        titulo: 'Parecen traídos dos veces',
        explica: html`
          El mismo importe el mismo día por dos caminos distintos —el extracto y una captura, o un apunte a mano—, con el concepto escrito de otra forma. Se queda el de la fuente que más manda y se quita el otro.
        `,
        cosas: dobles,
        pinta: ({ quedar, sobrar }) =>
          filaMuda(
            quedar,
            'se queda',
            html`
              ${filaMuda(sobrar, 'sobra')}
              ${decisiones([
                { texto: 'Quitar el que sobra', accion: 'doble-quitar', datos: { id: sobrar.id } },
                {
                  texto: 'Son dos pagos distintos',
                  accion: 'doble-dejar',
                  datos: { a: quedar.id, b: sobrar.id },
                },
              ])}
            `,
          ),
        todas: {
          accion: 'cuadrar-duplicados',
          texto: unoOTodos(dobles.length, 'Quitar el repetido', k => `Quitar los ${k} repetidos`),
        },
      })}
      ${
        tandas.length > 0 &&
        html`
          <h3 class="grupo">Extractos importados dos veces (${tandas.length})</h3>
          <p class="hint">
            Un mes con decenas de líneas repetidas exactas no es la casa comprando dos veces lo mismo. Cada mes se mira por separado.
          </p>
          ${lista(
            tandas.map(({ mes, firmas, sobran }) =>
              fila(esc(nombreMesLargo(mes)), {
                tap: html`${toque('explicar-mes')} data-mes="${esc(mes)}"`,
                guia: ico('aviso', { tam: 20 }),
                detalle: html`${sobran.length} copias de ${firmas} movimientos`,
                abre: true,
              }),
            ),
          )}
          ${boton(`Quitar las ${sobranTanda} copias${deTantos}`, toque('quitar-tandas-todas'), { clase: 'ancho' })}
        `
      }
      <p class="hint">
        ${esc(
          n
            ? 'Todo se puede deshacer. Lo que corrijas a mano en una ficha manda sobre esto.'
            : 'Nada que cuadrar.',
        )}
      </p>
    `,
  );
}

export const hojaCuadrar = () => hojaViva(pinta);
