// One charge that paid for several things, split into categories.

import {
  $,
  $$,
  boton,
  botonGuardar,
  type Ctx,
  campoNumero,
  cerrarHoja,
  escrito,
  fila,
  grave,
  hoja,
  icoSeguro,
  lista,
  numeroDe,
  S,
  toast,
  toque,
} from '../../../cascara';
import { aCents, desglosar, porFecha } from '../../../nucleo/dinero/finanzas';
import { cts, ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import {
  cambiar,
  importe,
  juntar,
  movimientoPorId,
  movimientos,
  nombreSub,
  selectCategoria,
  subDe,
} from '../servicios';

const cargo = (id: string | undefined): Movimiento | undefined => movimientos().find(m => m.id === id);

const linea = (n: number): Html =>
  html`
    <div class="campos" data-linea="${n}">
      ${campoNumero({ id: `desg-eur-${n}`, etiqueta: 'Importe (€)' })}
      ${selectCategoria({ id: `desg-sub-${n}`, sel: 'super', soloIngresos: false })}
    </div>
  `;

const repartido = (m: Movimiento, partes: readonly Movimiento[]): Html =>
  html`
    <p class="hint">
      Repartido en ${esc(cuantos(partes.length, 'parte', 'partes'))}. El cargo en sí ya no cuenta como gasto: lo que cuenta son sus partes.
    </p>
    ${lista(
      partes.map(parte =>
        fila(esc(nombreSub(parte.sub)), {
          guia: icoSeguro(subDe(parte.sub)?.icono, { tam: 20 }),
          fin: importe(parte.cents),
        }),
      ),
    )}
    ${boton('Deshacer el reparto', toque('deshacer-desglose', { id: m.id }), { clase: 'suave ancho' })}
  `;

const porRepartir = (m: Movimiento): Html =>
  html`
    <p class="hint">
      Pon lo que puedas de memoria o mirando el extracto de la tarjeta. Lo que no repartas se queda como «sin clasificar»: no hace falta que cuadre.
    </p>
    <div id="desg-lineas">${[0, 1, 2, 3].map(linea)}</div>
    ${boton('Otra línea más', toque('desglose-mas'), { clase: 'mini ghost' })}
    <p class="hint">Quedan ${cts(m.cents)} por repartir</p>
    ${botonGuardar(toque('guardar-desglose', { id: m.id }), 'Repartirlo')}
  `;

export function hojaDesglose(id: string | undefined) {
  const m = cargo(id);
  if (!m) return;
  const partes = movimientos().filter(({ padre }) => padre === m.id);
  hoja(
    partes.length ? 'El desglose' : 'Repartirlo en categorías',
    `${m.concepto ?? ''} · ${cts(m.cents)}`,
    partes.length ? repartido(m, partes) : porRepartir(m),
  );
}

const lineas = () => $$('#desg-lineas > [data-linea]');

function guardarDesglose({ id }: Ctx) {
  const m = cargo(id);
  if (!m) return;
  const partes = lineas()
    .map((_, n) => {
      const sub = escrito(`desg-sub-${n}`);
      return { cents: aCents(numeroDe(`desg-eur-${n}`)), sub, concepto: `${m.concepto} · ${nombreSub(sub)}` };
    })
    .filter(({ cents }) => cents > 0);
  if (!partes.length) return grave('Pon al menos un importe', 'desg-eur-0');
  const { padre, hijos, resto, pasado } = desglosar(m, partes);
  if (pasado) return grave(`Te has pasado ${cts(pasado)} del importe del cargo`, 'desg-eur-0');
  cambiar('repartir el cargo', () => {
    S.fin.movimientos = [...S.fin.movimientos.map(uno => (uno.id === m.id ? padre : uno)), ...hijos].sort(
      porFecha,
    );
  });
  cerrarHoja();
  const quedan = (resto < 50 ? cts : ctsCorto)(resto);
  toast(resto ? `Repartido · quedan ${quedan} sin clasificar` : 'Repartido', { conDeshacer: true });
}

function deshacerReparto({ id }: Ctx) {
  const m = movimientoPorId(id);
  if (!m) return;
  cambiar('deshacer el reparto', () => juntar(m));
  cerrarHoja();
  toast('Reparto deshecho', { conDeshacer: true });
}

export const acciones = {
  'hoja-desglose': ({ id }: Ctx) => hojaDesglose(id),
  'desglose-mas': () => $('#desg-lineas')?.insertAdjacentHTML('beforeend', linea(lineas().length)),
  'guardar-desglose': guardarDesglose,
  'deshacer-desglose': deshacerReparto,
};
