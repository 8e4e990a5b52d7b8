// «Lo que entra»: whether the salary came, what can be counted on, and every income of the month.

import { fila, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import {
  type EstadoNomina,
  flujoNeto,
  ingresosMes,
  nombreMesLargo,
  parejasBizum,
  porCategoria,
  recurrentes,
  rentaDisponible,
  suma,
} from '../../nucleo/dinero/finanzas';
import { esOrdinaria, nombreTipoNomina } from '../../nucleo/dinero/nominas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { conMayuscula, cts, ctsCorto, esc, pct } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import type { Nomina } from '../../nucleo/tipos/dinero';
import {
  catsGasto,
  cobrosDeHoy,
  fin,
  finalDeTira,
  importe,
  mesActual,
  movimientos,
  tartaCategorias,
  viveSinNomina,
} from '../finanzas/servicios';
import { todosLosDelMes } from './delMes';

const TOPE_BIZUMS = 8;
/** A salary that changes by less is the same one. */
const CAMBIO = 2;

function filaNomina(n: Nomina): Html {
  const partes = [
    n.irpfCents != null &&
      html`IRPF ${cts(n.irpfCents)}${n.irpfPct != null && html` (${pct(n.irpfPct, 2)})`}`,
    n.ssCents != null && html`Seguridad Social ${cts(n.ssCents)}`,
    !!n.mutualidadCents && html`mutualidad ${cts(n.mutualidadCents)}`,
    n.pago && html`cobrada el ${esc(fechaClara(n.pago))}`,
  ];
  return fila(
    html`
      ${esc(nombreTipoNomina(n.tipo))} · ${cts(n.netoCents)} netos${n.brutoCents != null && html` de ${cts(n.brutoCents)}`}
    `,
    { tap: toque('ver-nomina', { id: n.id }), detalle: une(partes, esc(' · ')), abre: true },
  );
}

const CUANDO_IRREGULAR = 'Tus ingresos no siguen un día fijo, así que no te aviso de retrasos';
const llegada = ({ retrasada }: EstadoNomina): string => (retrasada ? 'No ha llegado todavía' : 'Al día');
const cambia = ({ variacion }: EstadoNomina): number =>
  variacion === null || Math.abs(variacion) < CAMBIO ? 0 : variacion;

function comoVa(estado: EstadoNomina): Html[] {
  const { confianza, dia, ultima } = estado;
  const alDia = fila(esc(llegada(estado)), {
    detalle: esc(
      confianza === 'irregular'
        ? CUANDO_IRREGULAR
        : `Sueles cobrar el día ${dia} · la última, el ${fechaClara(ultima)}`,
    ),
  });
  const variacion = cambia(estado);
  if (!variacion) return [alDia];
  const sube = variacion > 0;
  return [
    alDia,
    fila(esc(sube ? 'Ha subido' : 'Ha bajado'), {
      detalle: html`Un ${pct(Math.abs(variacion))} respecto a los meses anteriores`,
      fin: html`
        <span class="pill ${esc(sube ? 'verde' : 'rojo')}">${pct(variacion, 1, { signo: true })}</span>
      `,
    }),
  ];
}

/** One of several payers, in a row of its own. */
function filaPagador(estado: EstadoNomina): Html {
  const { concepto, confianza, dia, importe: cents } = estado;
  const variacion = cambia(estado);
  return fila(esc(concepto), {
    detalle: une(
      [
        esc(llegada(estado)),
        esc(confianza === 'irregular' ? 'sin día fijo' : `sueles cobrar el día ${dia}`),
        variacion !== 0 &&
          html`${esc(variacion > 0 ? 'ha subido' : 'ha bajado')} un ${pct(Math.abs(variacion))}`,
      ],
      esc(' · '),
    ),
    fin: importe(cents),
  });
}

/** How what comes in month after month comes: the salaries or, where there is none, the pensions and rents. */
export function tarjetaNomina(estados: readonly EstadoNomina[]): Html {
  const mes = mesActual();
  const delMes = (fin().nominas ?? [])
    .filter(n => n.mes === mes)
    .sort((a, b) => Number(esOrdinaria(b)) - Number(esOrdinaria(a)));
  const filas = delMes.map(filaNomina);
  const [primero, segundo] = estados;
  if (!primero)
    return viveSinNomina()
      ? NADA
      : html`
        <section class="card">
          <h3>${ico('trabajo', { tam: 20 })}Tu nómina</h3>
          ${filas.length > 0 && lista(filas)}
          <p class="hint">
            ${esc(
              filas.length
                ? 'Con tres cobros sabré qué día te pagan y avisaré si se retrasa.'
                : 'Con menos de tres cobros no sé todavía qué día te pagan ni cuánto. En cuanto haya tres, esto avisa si se retrasa. Y si traes la nómina en PDF, guardo su desglose.',
            )}
          </p>
        </section>
      `;
  const titulo = viveSinNomina() ? 'Lo que cobras' : segundo ? 'Las nóminas' : 'Tu nómina';
  return html`
    <section class="card${estados.some(e => e.retrasada) && esc(' alerta')}">
      <div class="card-cab">
        <h3>${ico('trabajo', { tam: 20 })}${esc(titulo)}</h3>
        <span class="pill">${cts(suma(estados, e => e.importe))}</span>
      </div>
      ${lista([...filas, ...(segundo ? estados.map(filaPagador) : comoVa(primero))])}
    </section>
  `;
}

function elMes(mes: string): Html {
  const fijos = recurrentes(movimientos(), hoyISO(), { signo: '+' });
  const {
    total,
    fijos: seRepite,
    variables,
    porSub,
  } = ingresosMes(movimientos(), mes, catsGasto(), { fijos });
  const cuanto = (cents: number) => html`<b class="importe entra">${cts(cents)}</b>`;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(nombreMesLargo(mes))}</h3>
        ${total !== 0 && html`<span class="pill">${ctsCorto(total)}</span>`}
      </div>
      ${
        porSub.length
          ? html`
            ${lista([
              seRepite !== 0 &&
                fila(esc('Lo que se repite'), {
                  detalle: esc('Con esto puedes contar el mes que viene'),
                  fin: cuanto(seRepite),
                }),
              variables !== 0 &&
                fila(esc('Lo de una vez'), {
                  detalle: esc('Un atraso o una devolución hacen que un mes parezca mejor de lo que es'),
                  fin: cuanto(variables),
                }),
            ])}
            <dl class="pares">
              ${porSub.map(({ nombre, cents }) => html`<dt>${esc(nombre)}</dt><dd>${cts(cents)}</dd>`)}
            </dl>
          `
          : html`<p class="hint">De este mes no hay ingresos apuntados.</p>`
      }
    </section>
  `;
}

function loNormal(): Html {
  const renta = rentaDisponible(movimientos(), hoyISO(), catsGasto());
  if (!renta)
    return html`
      <section class="card">
        <p class="hint">
          Con menos de tres meses de datos no puedo decirte lo que entra de normal. Dos meses son dos meses, no una costumbre.
        </p>
      </section>
    `;
  const { mediaMes, mesesConDatos, estable, minimo, maximo } = renta;
  return html`
    <section class="card">
      <h3>Lo que entra de normal</h3>
      ${lista([
        fila(html`${cts(mediaMes)} al mes`, {
          detalle: html`
            Media de ${mesesConDatos} meses con datos${
              !estable && html`, pero baila entre ${ctsCorto(minimo)} y ${ctsCorto(maximo)}`
            }
          `,
        }),
      ])}
      <p class="hint">
        ${esc(
          estable
            ? 'Es la cifra con la que se calcula lo que te queda de mes los días en que la nómina todavía no ha entrado.'
            : 'Tus ingresos varían demasiado para contar con una cifra fija. Prefiero decírtelo a darte un número que no se va a cumplir.',
        )}
      </p>
    </section>
  `;
}

function loQueQueda(): Html {
  const filas = flujoNeto(movimientos(), finalDeTira(), 6, catsGasto()).flatMap(
    ({ mes, entra, sale, invertido, neto }) =>
      entra === null || sale === null || neto === null
        ? []
        : fila(esc(nombreMesLargo(mes)), {
            detalle: html`
              entra ${ctsCorto(entra)} · sale ${ctsCorto(sale)}
              ${!!invertido && html` · invertido ${ctsCorto(invertido)}`}
            `,
            fin: html`<b class="importe ${esc(neto < 0 ? 'urge' : 'entra')}">${cts(neto)}</b>`,
          }),
  );
  return filas.length
    ? html`<section class="card"><h3>Lo que queda cada mes</h3>${lista(filas)}</section>`
    : NADA;
}

function bizums(): Html {
  const personas = parejasBizum(movimientos(), { hasta: hoyISO() })
    .filter(p => p.casos > 1)
    .slice(0, TOPE_BIZUMS);
  if (!personas.length) return NADA;
  return html`
    <section class="card">
      <h3>Bizums</h3>
      <p class="hint">
        Un Bizum que te devuelven no es un ingreso: es tu parte de algo que pagaste tú. Aquí van juntas la ida y la vuelta.
      </p>
      ${lista(
        personas.map(({ persona, recibido, enviado, cuadrado, neto }) =>
          fila(esc(conMayuscula(persona)), {
            detalle: html`
              ${ctsCorto(recibido)} de vuelta · ${ctsCorto(enviado)} enviados${cuadrado && esc(' · sale a paz y salvo')}
            `,
            fin: importe(neto),
          }),
        ),
      )}
    </section>
  `;
}

export function parteIngresos(): Html {
  const mes = mesActual();
  // All income has one parent: what tells where it comes from are its subcategories.
  const deDonde = porCategoria(movimientos(), `${mes}-01`, `${mes}-31`, catsGasto(), { signo: '+' });
  return html`
    <div class="tablero">
      ${tarjetaNomina(cobrosDeHoy())}
      ${elMes(mes)}
      ${loNormal()}
      ${tartaCategorias(
        deDonde.flatMap(c => c.sub),
        'De dónde entra',
      )}
      ${loQueQueda()}
      ${bizums()}
    </div>
    ${todosLosDelMes('ingresos')}
  `;
}
