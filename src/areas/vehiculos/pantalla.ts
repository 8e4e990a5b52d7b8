// Each vehicle: what comes, what was done to it, what it burns and what it costs.

import {
  boton,
  claseVence,
  dato,
  destelloDe,
  fila,
  hayCasa,
  icoSeguro,
  lista,
  pon,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { enEuros, esc, num } from '../../nucleo/formato';
import { centsPorKm, consumoMedio, extremosPrecio } from '../../nucleo/hogar/repostajes';
import {
  estadoHito,
  gastoPorAnio,
  hitosOrdenados,
  kmHoy,
  kmMes,
  tipoDeHito,
} from '../../nucleo/hogar/vehiculos';
import { type Html, html } from '../../nucleo/html';
import type { Hito, Vehiculo } from '../../nucleo/tipos/modulos';
import { diasSinLitros } from './cargos';
import { bloqueCosteCoche } from './costes';
import { textoVence, vehiculos } from './estado';
import { bloqueRepostajes } from './repostajes';

function cifras(v: Vehiculo): Html | false {
  const sinLitros = diasSinLitros(v);
  const [consumo, precio, porKm] = [
    consumoMedio(v, { sinLitros }),
    extremosPrecio(v),
    centsPorKm(v, { sinLitros }),
  ];
  return (
    !!(consumo || precio) &&
    html`
      <div class="datos">
        ${consumo && dato(num(consumo.consumo, 1), 'l/100 km')}
        ${precio && dato(num(precio.ultimo.precio, 3), '€/litro')}
        ${porKm !== null && dato(num(porKm, 1), 'cts/km')}
      </div>
    `
  );
}

function tarjeta(v: Vehiculo): Html {
  const [km, ritmo] = [kmHoy(v, hoyISO()), kmMes(v)];
  const datos = [v.marca, v.modelo, v.anio, v.matricula].filter(Boolean).join(' · ') || 'Sin datos';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('coche', { tam: 20 })}${esc(v.nombre)}</h3>
        <span class="hint">${esc(km === null ? 'sin km' : `${num(km)} km`)}</span>
      </div>
      ${v.compartido && hayCasa() && html`<p><span class="pill verde">De la casa</span></p>`}
      <p class="hint">
        ${esc(`${datos} · ${ritmo ? `unos ${num(ritmo)} km al mes` : 'aún no sé a qué ritmo conduces'}`)}
      </p>
      ${cifras(v)}
      <div class="acciones">
        ${boton('He repostado', toque('nuevo-repostaje', { id: v.id }), { de: v.nombre })}
        ${boton('Editar', toque('editar-vehiculo', { id: v.id }), { clase: 'ghost', de: v.nombre })}
      </div>
    </section>
  `;
}

function loQueViene(v: Vehiculo): Html {
  const lejos = (dias: number | null) => dias ?? Number.POSITIVE_INFINITY;
  const proximos = (v.proximos ?? [])
    .map(p => ({ p, e: estadoHito(p, v, hoyISO()), tipo: tipoDeHito(p.tipo) }))
    .sort((a, b) => lejos(a.e.dias) - lejos(b.e.dias) || 0);
  return html`
    <section class="pila">
      <h3 class="grupo">Lo que viene</h3>
      <div class="card">
        ${
          proximos.length
            ? lista(
                proximos.map(({ p, e, tipo }) =>
                  fila(esc(tipo.nombre), {
                    guia: icoSeguro(tipo.icono, { tam: 20 }),
                    detalle: html`<span class="${claseVence(e)}">${esc(textoVence(e, p))}</span>`,
                    clase: destelloDe(`px:${v.id}:${p.tipo}`),
                    bajo: html`
                      <div class="acciones">
                        ${boton('Ya está hecho', toque('hecho-proximo', { id: v.id, k: p.tipo }), { clase: 'mini suave', de: `${tipo.nombre}, ${v.nombre}` })}
                        ${boton('Cambiar la fecha', toque('ver-proximo', { id: v.id, k: p.tipo }), { clase: 'mini ghost', de: `${tipo.nombre}, ${v.nombre}` })}
                      </div>
                    `,
                  }),
                ),
              )
            : html`
              <p class="hint">
                Nada apuntado. Mete la fecha de la próxima ITV o los kilómetros del próximo cambio de aceite y la app te avisa.
              </p>
            `
        }
        ${boton('Apuntar algo que toca', toque('nuevo-proximo', { id: v.id }), { clase: 'suave', de: v.nombre })}
      </div>
    </section>
  `;
}

function filaHito(v: Vehiculo, h: Hito): Html {
  const tipo = tipoDeHito(h.tipo);
  const que = [fechaClara(h.fecha, hoyISO(), { larga: true }), h.km && `${num(h.km)} km`, h.taller, h.nota];
  return fila(html`${esc(tipo.nombre)}${h.coste > 0 && html` · ${enEuros(h.coste, 0)}`}`, {
    tap: toque('ver-hito', { id: v.id, k: h.id }),
    guia: icoSeguro(tipo.icono, { tam: 20 }),
    detalle: esc(que.filter(Boolean).join(' · ')),
    abre: true,
    clase: destelloDe(`hi:${h.id}`),
  });
}

function historial(v: Vehiculo): Html {
  const hitos = hitosOrdenados(v);
  return html`
    <section class="pila">
      <h3 class="grupo">Historial</h3>
      <div class="card">
        ${
          hitos.length
            ? lista(hitos.map(h => filaHito(v, h)))
            : html`
              <p class="hint">
                Vacío. Mete lo que recuerdes aunque sea de hace años: el historial completo es lo que vale cuando lo vendas.
              </p>
            `
        }
        ${boton('Apuntar algo hecho', toque('nuevo-hito', { id: v.id }), { clase: 'suave', de: v.nombre })}
      </div>
    </section>
  `;
}

export function renderCoche() {
  const todos = vehiculos();
  pon(
    'coche-cuerpo',
    todos.length
      ? html`
        ${todos.map(
          v => html`
            <div class="tablero">
              ${tarjeta(v)} ${loQueViene(v)} ${historial(v)} ${bloqueRepostajes(v)} ${bloqueCosteCoche(v, gastoPorAnio(v))}
            </div>
          `,
        )}
        ${boton('Añadir otro vehículo', toque('nuevo-vehiculo'), { clase: 'suave' })}
      `
      : vacio(
          'coche',
          'Todavía no hay ninguno',
          html`
            Apunta tu coche y a partir de ahí ve metiendo revisiones, ITVs y reparaciones. Con dos apuntes de kilómetros la app ya sabe a qué ritmo conduces y puede avisarte del aceite por kilometraje.
          `,
          boton('Añadir un vehículo', toque('nuevo-vehiculo')),
        ),
  );
}
