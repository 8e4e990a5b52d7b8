// What nobody has filed yet: the payments of the moment on «Al día», and everything else shop by shop in a sheet.

import {
  boton,
  type Ctx,
  chip,
  fila,
  hoja,
  icoSeguro,
  lista,
  segmentos,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import {
  colaSinClasificar,
  conceptoDeLaApp,
  type GrupoSinClasificar,
  mesCortoDe,
  movimientosDe,
  porFecha,
  suma,
} from '../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { hojaMovimiento } from './movimientos/hoja';
import {
  cambiar,
  catsGasto,
  comercioDe,
  filaMovimiento,
  filaPorPoner,
  fin,
  importe,
  movimientoPorId,
  movimientos,
  ponerCategoriaAMano,
  subDe,
} from './servicios';
import { mientrasNoCambie } from './servicios/memoria';
import { hojaViva } from './viva';

/** How many shops the sheet shows at first, and adds each time. */
const PASO_COLA = 12;
/** How many payments stand on the tab itself. */
const EN_LA_TARJETA = 8;

const movs = (n: number): string => cuantos(n, 'movimiento', 'movimientos');
const filaCazado = (m: Movimiento): Html =>
  filaPorPoner(m, m.provisional ? 'sin confirmar con el extracto' : '');

function pintaSinCategoria(): Html {
  const cola = movimientos()
    .filter(m => m.sinCat)
    .sort((a, b) => porFecha(b, a));
  if (!cola.length) return NADA;
  const todas =
    cola.length > EN_LA_TARJETA
      ? `Verlas todas (${cola.length}), de todos los meses`
      : 'Ver todo lo que falta por clasificar';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('tienda', { tam: 20 })}Sin categoría</h3>
        <span class="pill">${cola.length}</span>
      </div>
      <p class="hint">
        Pagos cazados al vuelo que no he sabido colocar. Un toque y se aprende: el mismo comercio irá solo la próxima vez.
      </p>
      ${lista(cola.slice(0, EN_LA_TARJETA).map(filaCazado))}
      ${boton(todas, toque('hoja-sin-clasificar'), { clase: 'suave ancho' })}
    </section>
  `;
}

/** Its chips weigh the whole ledger. */
export const bloqueSinCategoria = (): Html =>
  mientrasNoCambie(`sin categoría ${hoyISO()}`, pintaSinCategoria);

const grupos = (): GrupoSinClasificar[] =>
  colaSinClasificar(movimientos(), fin().reglas, catsGasto(), { hoy: hoyISO() });
const grupoDe = (huella: string | undefined) => grupos().find(g => g.huella === huella);

function filaGrupo({ huella, concepto, n, cents, desde, hasta, sugerencias }: GrupoSinClasificar): Html {
  const dias = [...new Set([desde, hasta].filter(Boolean).map(dia => fechaClara(dia)))].join(' a ');
  return fila(esc(concepto), {
    detalle: esc([movs(n), dias].filter(Boolean).join(' · ')),
    fin: importe(cents),
    bajo: html`
      <div class="chips">
        ${sugerencias.map(({ sub, porque }) =>
          chip(
            html`
              ${icoSeguro(subDe(sub)?.icono, { tam: 18 })}
              <span>${esc(subDe(sub)?.nombre ?? sub)}<small>${esc(porque)}</small></span>
            `,
            html`${toque('cola-poner', { k: huella })} data-sub="${esc(sub)}"`,
          ),
        )}
        ${chip(esc('Otra…'), toque('cola-otra', { k: huella }))}
        ${n > 1 && boton('Verlos uno a uno', toque('cola-uno-a-uno', { k: huella }), { clase: 'mini ghost' })}
      </div>
    `,
  });
}

function pintaCola() {
  const todos = grupos();
  const total = suma(todos, g => g.n);
  const vistos = todos.slice(0, V.finColaVistos ?? PASO_COLA);
  const quedan = todos.length - vistos.length;
  hoja(
    'Lo que falta por clasificar',
    total
      ? `${movs(total)} en ${cuantos(todos.length, 'concepto', 'conceptos')} · todos los meses`
      : 'Nada pendiente',
    total
      ? html`
        <p class="hint">
          Van agrupados por concepto: eliges una vez y se colocan todos los de ese comercio, de todos los meses. Y se aprende, así que el del mes que viene llegará ya clasificado.
        </p>
        ${lista(vistos.map(filaGrupo))}
        ${
          quedan > 0 &&
          boton(
            `Ver ${cuantos(Math.min(PASO_COLA, quedan), 'concepto', 'conceptos')} más de ${quedan}`,
            toque('cola-mas'),
            { clase: 'suave ancho' },
          )
        }
      `
      : html`<p class="hint">No queda nada sin colocar. Lo que llegue nuevo y no reconozca aparecerá aquí.</p>`,
  );
}
export const hojaSinClasificar = () => hojaViva(pintaCola);

const abrirCola = () => {
  V.finColaVistos = PASO_COLA;
  hojaSinClasificar();
};

/** The movements of one shop, to file one by one. */
function pintaGrupo() {
  const grupo = grupoDe(V.finColaGrupo);
  if (!grupo) return pintaCola();
  hoja(
    grupo.concepto,
    `${movs(grupo.n)} sin clasificar`,
    html`
      <p class="hint">
        Uno a uno, por si no son todos lo mismo. Tócalos para elegirle categoría a ese y solo a ese.
      </p>
      ${lista(grupo.movs.toReversed().map(filaMovimiento))}
      ${boton('Volver a los conceptos', toque('hoja-sin-clasificar'), { clase: 'suave ancho' })}
    `,
  );
}
export function hojaGrupoCola(huella: string | undefined) {
  V.finColaGrupo = huella;
  hojaViva(pintaGrupo);
}

const nombreCategoria = (id: string | undefined): string | undefined =>
  subDe(id)?.nombre ?? catsGasto().find(c => c.id === id)?.nombre;

/** Everything that went to a category, or to all of a parent's, month by month. */
function pintaCategoria() {
  const { finCatSub: id = '', finCatOrden: orden = 'fecha' } = V;
  const meses = movimientosDe(movimientos(), id, { orden, cats: catsGasto() });
  const n = suma(meses, m => m.n);
  hoja(
    nombreCategoria(id) ?? id,
    n ? `${movs(n)} · ${cts(suma(meses, m => m.cents))}` : 'Ninguno todavía',
    n
      ? html`
        ${segmentos('Orden', [
          ['Por fecha', orden === 'fecha', html`${toque('cat-orden')} data-o="fecha"`],
          ['Por importe', orden === 'importe', html`${toque('cat-orden')} data-o="importe"`],
        ])}
        <p class="hint">
          Toca cualquiera para cambiarle la categoría. Si te has colado con un comercio entero, cámbiale uno y elige aprender: se van todos.
        </p>
        ${meses.map(
          m => html`
            <h3 class="grupo">${esc(mesCortoDe(m.mes))} · ${cts(m.cents)}</h3>
            ${lista(m.movs.map(filaMovimiento))}
          `,
        )}
      `
      : html`<p class="hint">Aquí no hay nada apuntado.</p>`,
  );
}
export function hojaCategoria(id: string | undefined, orden?: 'fecha' | 'importe') {
  if (!nombreCategoria(id)) return;
  V.finCatSub = id;
  V.finCatOrden = orden ?? V.finCatOrden;
  hojaViva(pintaCategoria);
}

function ponerEnUno({ id, b }: Ctx) {
  const m = movimientoPorId(id);
  const { sub } = b.dataset;
  if (!m || !sub) return;
  cambiar('la categoría', () => ponerCategoriaAMano(m, sub));
  const aprendido = conceptoDeLaApp(m) ? '' : '. Aprendido.';
  toast(`${comercioDe(m)} → ${subDe(m.sub)?.nombre ?? m.sub}${aprendido}`, { conDeshacer: true });
}

function ponerEnTodos({ k, b }: Ctx) {
  const grupo = grupoDe(k);
  const { sub } = b.dataset;
  if (!grupo || !sub) return;
  cambiar('clasificar el concepto', () => {
    for (const m of grupo.movs) ponerCategoriaAMano(m, sub);
  });
  toast(`${movs(grupo.n)} a ${subDe(sub)?.nombre ?? sub}`, { conDeshacer: true });
}

export const acciones = {
  'cat-directa': ponerEnUno,
  'hoja-sin-clasificar': abrirCola,
  'cola-mas': () => {
    V.finColaVistos = (V.finColaVistos ?? PASO_COLA) + PASO_COLA;
    hojaSinClasificar();
  },
  'cola-poner': ponerEnTodos,
  'cola-otra': ({ k }: Ctx) => {
    const ultimo = grupoDe(k)?.movs.at(-1);
    if (ultimo) hojaMovimiento(ultimo.id);
  },
  'cola-uno-a-uno': ({ k }: Ctx) => hojaGrupoCola(k),
  'hoja-categoria': ({ b }: Ctx) => hojaCategoria(b.dataset.sub),
  'cat-orden': ({ b }: Ctx) => hojaCategoria(V.finCatSub, b.dataset.o === 'importe' ? 'importe' : 'fecha'),
};
