// What it costs to have the vehicle, from the charges of the bank and what its history says.

import { boton, dato, fila, lista, memoPintado, modulo, toque } from '../../cascara';
import { nombreMesCorto } from '../../nucleo/dinero/finanzas';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cts, ctsCorto, enEuros, esc, num } from '../../nucleo/formato';
import { barrasSVG, donutSVG } from '../../nucleo/graficos/graficos';
import { type CosteKm, costeKm, costePorConcepto, costePorMes } from '../../nucleo/hogar/vehiculos';
import { type Html, html } from '../../nucleo/html';
import type { Vehiculo } from '../../nucleo/tipos/modulos';
import { catsGasto, esteMes, movimientos } from '../finanzas/servicios';
import { repostajesSinLitros, unico } from './cargos';

const porAnio = (anios: readonly { anio: string; total: number }[]): Html | false =>
  anios.length > 0 &&
  html`
    <section class="pila">
      <h3 class="grupo">Lo que te ha costado</h3>
      <div class="card">
        ${lista(
          anios.map(({ anio, total }) =>
            fila(esc(anio), {
              detalle: esc('lo apuntado en el historial'),
              fin: html`<b class="importe">${enEuros(total, 0)}</b>`,
            }),
          ),
        )}
      </div>
    </section>
  `;

function loQueSale({ combustible, total, gastado }: CosteKm): Html | false {
  if (combustible !== null && total !== null)
    return html`
      <p class="hint">
        Cada kilómetro te cuesta ${num(combustible, 1)} céntimos de gasolina y ${num(total, 1)} contándolo todo —taller, seguro, peajes—: el coche cuesta <b>${num(total / combustible, 1)} veces</b> lo que cuesta moverlo.
      </p>
    `;
  return (
    !!gastado &&
    html`
      <p class="hint">
        ${esc(
          `Llevas ${cts(gastado)} en este coche en los últimos doce meses. Para el coste por kilómetro hacen falta dos lecturas del cuentakilómetros dentro de ese periodo${
            combustible === null ? ', y para el de combustible, repostajes con litros y kilómetros' : ''
          }.`,
        )}
      </p>
    `
  );
}

/** Those kilometres cannot have cost less than their fuel: then the statements lack charges, and there is no such figure. */
const faltanCargos = ({ combustible, total, km }: CosteKm): boolean =>
  !!km && (total === null || (combustible !== null && total < combustible));

const cifra = (cents: number | null, que: string, falta: string): Html =>
  dato(esc(cents === null ? '—' : num(cents, 1)), cents === null ? falta : que);

function porKilometro(v: Vehiculo, coste: CosteKm): Html {
  const incompleto = faltanCargos(coste);
  const faltan = repostajesSinLitros(v).length;
  return html`
    <div class="card">
      <div class="card-cab">
        <h3>Por kilómetro</h3>
        ${coste.mensual && html`<span class="hint">${ctsCorto(coste.mensual)}/mes</span>`}
      </div>
      <div class="datos">
        ${cifra(coste.combustible, 'cts/km de combustible', 'faltan litros y km')}
        ${cifra(
          incompleto ? null : coste.total,
          'cts/km todo incluido',
          incompleto ? 'faltan cargos' : 'faltan kilómetros',
        )}
      </div>
      ${!incompleto && loQueSale(coste)}
      ${
        faltan > 0 &&
        boton(
          faltan === 1 ? 'Un cargo de gasolinera sin litros' : `${faltan} cargos de gasolinera sin litros`,
          toque('cola-litros', { id: v.id }),
          { clase: 'suave', de: v.nombre },
        )
      }
    </div>
  `;
}

function mesAMes(v: Vehiculo): Html | false {
  const meses = costePorMes(movimientos(), v.id, esteMes(), 12, { unico: unico() });
  return (
    meses.some(({ cents }) => cents !== null) &&
    html`
      <div class="card">
        <h3>Mes a mes</h3>
        ${barrasSVG(
          meses.map(({ mes, cents }) => ({
            etiqueta: esc(nombreMesCorto(mes)),
            valores: [cents === null ? null : Math.round(cents / 100)],
            ...(cents !== null && { valorTexto: num(cents / 100) }),
          })),
          { titulo: esc('Lo que ha costado el coche cada mes'), valorTxt: euros => enEuros(euros, 0) },
        )}
        <p class="hint">Un mes sin ningún gasto apuntado es un hueco, no un cero.</p>
      </div>
    `
  );
}

export function bloqueCosteCoche(v: Vehiculo, anios: readonly { anio: string; total: number }[]): Html {
  const apuntado = porAnio(anios);
  if (!modulo('finanzas'))
    return html`
      ${apuntado}
      ${
        apuntado &&
        html`
          <p class="hint">
            Con el módulo de dinero encendido, esto se completa solo con los cargos de la gasolinera, el seguro y los peajes que ya vienen en tu extracto.
          </p>
        `
      }
    `;
  const [hoy, opciones] = [hoyISO(), { unico: unico() }];
  const conceptos = memoPintado(`coche:conceptos ${v.id}`, () =>
    costePorConcepto(movimientos(), v.id, sumaDias(hoy, -365), hoy, catsGasto(), opciones),
  );
  if (!conceptos.length)
    return html`
      ${apuntado}
      <section class="card">
        <h3>Todavía no has importado ningún gasto de este coche.</h3>
        <p class="hint">
          ${esc(
            opciones.unico
              ? 'En cuanto entre un cargo de gasolinera, taller o peaje, aparece aquí.'
              : 'Con varios vehículos hay que decir de cuál es cada gasto: sale un botón en cada uno.',
          )}
        </p>
      </section>
    `;
  const tarta = donutSVG(
    conceptos.map(({ nombre, cents }) => ({ nombre: esc(nombre), cents })),
    { etiqueta: esc('En qué se va el coche') },
  );
  return html`
    <section class="pila">
      <h3 class="grupo">Lo que cuesta tenerlo</h3>
      ${porKilometro(v, costeKm(v, movimientos(), hoy, { ...opciones, entreLecturas: true }))} ${mesAMes(v)}
      ${
        tarta &&
        html`
          <div class="card">
            <div class="card-cab"><h3>En qué se va</h3><span class="hint">12 meses</span></div>
            ${tarta}
          </div>
        `
      }
    </section>
    ${apuntado}
  `;
}
