// Spending caps: only those that somebody set.

import {
  boton,
  botonGuardar,
  campoNumero,
  cerrarHoja,
  fila,
  hoja,
  icoSeguro,
  lista,
  numeroDe,
  S,
  toast,
  toque,
} from '../../cascara';
import { aCents, aEuros, type LineaPresupuesto, mesCortoDe, presupuesto } from '../../nucleo/dinero/finanzas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { cambiar, catsGasto, esteMes, fin, mesActual, movimientos } from '../finanzas/servicios';

function filaTope({ nombre, icono, usado, tope, queda, parte, pasado }: LineaPresupuesto): Html {
  const tono = pasado ? 'urge' : parte >= 80 ? 'pronto' : '';
  const estado = pasado ? html`te has pasado ${cts(-queda)}` : html`quedan ${cts(queda)}`;
  return fila(esc(nombre), {
    guia: icoSeguro(icono, { tam: 20 }),
    detalle: html`<span class="${esc(tono)}">${cts(usado)} de ${cts(tope)} · ${estado}</span>`,
    bajo: html`
      <div class="barra${pasado && esc(' terracota')}" role="img" aria-label="${parte} %">
        <i style="width:${Math.min(100, parte)}%"></i>
      </div>
    `,
  });
}

export function bloquePresupuesto(): Html {
  const mes = mesActual();
  const lineas = presupuesto(fin().presupuesto, movimientos(), mes, catsGasto());
  return html`
    <section class="card">
      ${lineas.length > 0 && mes !== esteMes() && html`<span class="pill">${esc(mesCortoDe(mes))}</span>`}
      ${
        lineas.length
          ? lista(lineas.map(filaTope))
          : html`
            <p class="hint">
              Sin topes puestos. Un tope no es una regla: es la línea a partir de la cual quieres que te avise.
            </p>
          `
      }
      ${boton(lineas.length ? 'Cambiar los topes' : 'Poner topes de gasto', toque('hoja-presupuesto'), { clase: 'suave ancho' })}
    </section>
  `;
}

const conTope = () =>
  catsGasto().filter(({ id, signo, traspaso }) => signo !== '+' && !traspaso && id !== 'otros');
const campoDe = (id: string): string => `tope-${id}`;

function hojaPresupuesto() {
  const topes = fin().presupuesto ?? {};
  hoja(
    'Topes de gasto',
    'Solo los que pongas: la app no se inventa ninguno',
    html`
      ${conTope().map(({ id, nombre }) =>
        campoNumero({
          id: campoDe(id),
          etiqueta: nombre,
          ejemplo: 'sin tope',
          unidad: '€',
          valor: topes[id] ? aEuros(topes[id]) : null,
        }),
      )}
      <p class="hint">
        Un tope que no has decidido tú no significa nada: por eso los que dejes en blanco no salen en ninguna parte.
      </p>
      ${botonGuardar(toque('guardar-presupuesto'))}
    `,
  );
}

function guardarPresupuesto() {
  const topes = conTope().flatMap(({ id }) => {
    const euros = numeroDe(campoDe(id)) ?? 0;
    return euros > 0 ? [[id, aCents(euros)] as const] : [];
  });
  cambiar('cambiar los topes', () => {
    S.fin.presupuesto = Object.fromEntries(topes);
  });
  cerrarHoja();
  toast(topes.length ? cuantos(topes.length, 'tope puesto', 'topes puestos') : 'Sin topes', {
    conDeshacer: true,
  });
}

export const acciones = { 'hoja-presupuesto': hojaPresupuesto, 'guardar-presupuesto': guardarPresupuesto };
