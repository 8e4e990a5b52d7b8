// One month at a glance, what is left of this one, and what the last one still lacks.

import { boton, type Ctx, fila, guardar, invalidar, lista, S, toast, toque } from '../../cascara';
import { ico } from '../../iconos';
import type { Falta } from '../../nucleo/dinero/cierre';
import {
  mesMenos,
  nombreMesLargo,
  type Prevision,
  type Recurrente,
  rentaDisponible,
  resumenMes,
  TASA_MINIMA,
} from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import {
  catsGasto,
  esteMes,
  faltaPorVer,
  movimientos,
  previsionDeHoy,
  viveSinNomina,
} from '../finanzas/servicios';

/** An amount that is bad news below zero. */
const saldo = (cents: number): Html => html`<b class="importe${cents < 0 && esc(' urge')}">${cts(cents)}</b>`;

export function tarjetaMes(mes: string): Html {
  const { n, ingresos, gastos, aInvertir, tasa } = resumenMes(movimientos(), mes, catsGasto());
  const cuenta = html`
    ${lista([
      fila(esc('Entra'), { fin: html`<b class="importe entra">${cts(ingresos)}</b>` }),
      fila(esc('Sale'), { fin: html`<b class="importe">${cts(-gastos)}</b>` }),
      fila(esc('Ahorro'), {
        detalle: html`
          Lo que entra menos lo que sale${
            aInvertir !== 0 && html`, con ${ctsCorto(aInvertir)} apartados a inversión dentro`
          }
        `,
        fin: saldo(ingresos - gastos),
      }),
    ])}
    ${
      tasa === null &&
      html`
        <p class="hint">
          Sin ingresos apuntados este mes no puedo decirte cuánto ahorras. No es que ahorres cero: es que no se sabe.
        </p>
      `
    }
  `;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}${esc(nombreMesLargo(mes))}</h3>
        ${tasa !== null && tasa >= TASA_MINIMA && html`<span class="pill">ahorras ${num(tasa)} %</span>`}
      </div>
      ${n ? cuenta : html`<p class="hint">De este mes no hay nada apuntado.</p>`}
    </section>
  `;
}

function conQueCuento({ cobrado, ingresos, ingresoEstimado }: Prevision): Html {
  if (ingresos === cobrado) return NADA;
  const esMedia =
    ingresoEstimado && ingresos === rentaDisponible(movimientos(), hoyISO(), catsGasto())?.mediaMes;
  const falta =
    cobrado || viveSinNomina()
      ? 'Aún no ha llegado todo lo que sueles cobrar'
      : 'La nómina de este mes aún no ha llegado';
  return html`
    <p class="hint">
      ${esc(falta)}: cuento con ${ctsCorto(ingresos)} de ingresos${
        esMedia && esc(', que es tu media de los últimos meses')
      }.
    </p>
  `;
}

const queda = (prevision: Prevision): Html =>
  prevision.disponible === null
    ? html`
      <p class="hint">
        De este mes no hay ingresos apuntados, así que no puedo decirte cuánto te queda. No es que sea cero: es que no se sabe.
      </p>
    `
    : html`
      ${lista([
        fila(esc('Te queda'), {
          detalle:
            (prevision.alDia ?? 0) > 0
              ? html`Unos ${ctsCorto(prevision.alDia!)} al día hasta fin de mes`
              : esc('Contando lo que aún tiene que pasar'),
          fin: saldo(prevision.disponible),
        }),
      ])}
      ${conQueCuento(prevision)}
    `;

export function bloquePrevision(mes: string, recs: readonly Recurrente[]): Html {
  const prevision = mes === esteMes() && previsionDeHoy(recs);
  if (!prevision) return NADA;
  const { quedan, porVenir, pendientes } = prevision;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('reloj', { tam: 20 })}Lo que queda de mes</h3>
        <span class="pill">${esc(cuantos(quedan, 'día', 'días'))}</span>
      </div>
      ${
        porVenir !== 0 &&
        lista([
          fila(esc('Todavía por pasar'), {
            detalle: esc(
              `${cuantos(pendientes.length, 'recibo fijo', 'recibos fijos')}: ${pendientes
                .slice(0, 4)
                .map(r => r.concepto)
                .join(', ')}`,
            ),
            fin: html`<b class="importe">${cts(-porVenir)}</b>`,
          }),
        ])
      }
      ${queda(prevision)}
    </section>
  `;
}

const QUE_FALTA: Readonly<Record<Falta['que'], readonly [icono: string, de: string]>> = {
  nomina: ['trabajo', 'El PDF que te da tu empresa'],
  movimientos: ['buzon', 'El extracto o el certificado de movimientos del banco'],
  saldos: ['ahorro', 'El certificado de saldo a fin de mes, o apúntalo a mano'],
};

export function bloqueFaltaMes(): Html {
  const hoy = hoyISO();
  const mes = mesMenos(esteMes(), 1);
  const faltan = Number(hoy.slice(8)) < 3 ? [] : faltaPorVer(mes);
  if (!faltan.length) return NADA;
  return html`
    <section class="card alerta">
      <div class="card-cab">
        <h3>${ico('agenda', { tam: 20 })}Cierra ${esc(mesEnFrase(mes))}</h3>
        <span class="pill">${faltan.length}</span>
      </div>
      <p class="hint">
        El banco ya tiene el mes cerrado. Con estas tres cosas el mes cuadra solo: lo que cobraste, lo que se movió y lo que quedó en cada cuenta.
      </p>
      ${lista(
        faltan.map(({ que, detalle }) => {
          const [icono, de] = QUE_FALTA[que];
          return fila(html`Falta traer ${esc(detalle)}`, { guia: ico(icono, { tam: 20 }), detalle: esc(de) });
        }),
      )}
      <div class="acciones">
        ${boton('Traerlo ahora', toque('importar-extracto'), { clase: 'mini' })}
        ${boton('Este mes no', toque('falta-no', { k: mes }), { clase: 'mini ghost' })}
      </div>
    </section>
  `;
}

export const acciones = {
  'falta-no': ({ k }: Ctx) => {
    S.fin.vistoFalta = k;
    guardar();
    invalidar('hoy', 'mod-finanzas');
    toast('No te lo vuelvo a pedir de ese mes');
  },
};
