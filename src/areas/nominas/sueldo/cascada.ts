// From what the employer pays to what arrives.

import { boton, chip, fila, icoSeguro, lista, segmentos, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { modoDe, nombreMesLargo } from '../../../nucleo/dinero/finanzas';
import { dudasDe, nombreTipoNomina } from '../../../nucleo/dinero/nominas';
import { type Cascada, cascadaVentana, type Recorrido, type Tramo } from '../../../nucleo/dinero/salario';
import { cts, ctsCorto, esc, pct } from '../../../nucleo/formato';
import { cascadaSVG } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import type { Nomina } from '../../../nucleo/tipos/dinero';
import { documentoDe, fin } from '../../finanzas/servicios';

/** One row a payslip: it opens whole. */
export const filasNomina = (nominas: readonly Nomina[], { conMes = false } = {}): Html =>
  nominas.length
    ? lista(
        nominas.map(n => {
          const mas = conMes ? n.mes && nombreMesLargo(n.mes) : n.empresa;
          return fila(html`${esc(nombreTipoNomina(n.tipo))}${mas && html` · ${esc(mas)}`}`, {
            tap: toque('ver-nomina', { id: n.id }),
            detalle: esc(
              `${dudasDe(n).length ? 'Hay algo que no cuadró · ' : ''}Ver el desglose entero, concepto a concepto`,
            ),
            fin: html`<b class="importe">${cts(n.netoCents)}</b>`,
            bajo:
              !!documentoDe(n.docId)?.ruta &&
              chip(
                html`${icoSeguro('descargar', { tam: 16 })} Ver el PDF`,
                toque('abrir-doc', { id: n.docId }),
              ),
          });
        }),
      )
    : NADA;

const PERIODOS = [
  ['mes', 'Este mes'],
  ['suma12', 'Doce meses'],
  ['media12', 'Media 12 meses'],
] as const;

const ETIQUETAS: Readonly<Record<string, string>> = {
  ss: 'Seg. Social',
  mutualidad: 'Mutual.',
  otras: 'Otras',
};
const etiqueta = ({ clave, etiqueta: larga, tipo }: Tramo): string =>
  clave === 'descuadre' ? (tipo === 'suma' ? 'De más' : 'Sin ident.') : (ETIQUETAS[clave] ?? larga);

function descuadre({ descuadre: cents }: Cascada): Html {
  if (!cents) return NADA;
  return cents > 0
    ? html`
      <p class="hint">
        Y ${cts(cents)} que no he sabido clasificar: están descontados en tu nómina pero no he identificado en qué concepto. Ábrela y míralos.
      </p>
    `
    : html`
      <p class="hint">
        Y ${cts(-cents)} que aparecen en el líquido y no en el devengado: falta algún concepto por leer.
      </p>
    `;
}

export function bloqueCascada({ cascada: delMes }: Recorrido, mes: string): Html {
  const modo = modoDe(V.finCascadaModo);
  const nominas = fin().nominas ?? [];
  const ventana = modo === 'mes' ? null : cascadaVentana(nominas, mes, 12, { media: modo === 'media12' });
  const cascada = ventana ?? (modo === 'mes' ? delMes : null);
  const delMesTodas = nominas.filter(n => n.mes === mes);
  const tarjeta = (cuerpo: Html, dato: Html | false = false): Html => html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('trabajo', { tam: 20 })}De dónde sale</h3>
        ${dato && html`<span class="pill">${dato}</span>`}
      </div>
      ${cuerpo}
    </section>
  `;
  const periodos = segmentos(
    'Qué periodo',
    PERIODOS.map(([k, nombre]) => [nombre, k === modo, toque('cascada-periodo', { k })] as const),
  );
  if (!cascada && modo !== 'mes')
    return tarjeta(html`${periodos}<p class="hint">Todavía no tengo nóminas de los últimos doce meses.</p>`);
  if (!cascada && delMesTodas.length)
    return tarjeta(html`
      <p class="hint">
        En la nómina de ${esc(mesEnFrase(mes))} no consta el bruto, así que no puedo decirte cuánto se quedó Hacienda por el camino. Ábrela y ponlo a mano si lo ves en el recibo.
      </p>
      ${filasNomina(delMesTodas)}
    `);
  if (!cascada)
    return tarjeta(html`
      <p class="hint">
        De ${esc(mesEnFrase(mes))} no tengo la nómina, así que no puedo decirte cuánto se quedó Hacienda por el camino. Lo de abajo sí, que viene del banco.
      </p>
      ${boton('Traer la nómina', toque('importar-extracto'), { clase: 'suave ancho' })}
    `);

  const { bruto, neto, deducciones, pctDeducido, tramos } = cascada;
  const tramo = ventana && [mesEnFrase(ventana.desde), mesEnFrase(ventana.hasta)];
  const frase = !tramo
    ? html`
      De ${cts(bruto)} que le cuestas en nómina a tu empresa, te llegan ${cts(neto)}: ${cts(deducciones)} se quedan en impuestos y cotizaciones.
    `
    : modo === 'suma12'
      ? html`
        De ${esc(tramo[0])} a ${esc(tramo[1])}, de ${cts(bruto)} que le cuestas en nómina a tu empresa te han llegado ${cts(neto)}: ${cts(deducciones)} se quedaron en impuestos y cotizaciones.
      `
      : html`
        De media al mes, entre ${esc(tramo[0])} y ${esc(tramo[1])}, de ${cts(bruto)} que le cuestas en nómina a tu empresa te llegan ${cts(neto)}: ${cts(deducciones)} se quedan en impuestos y cotizaciones.
      `;
  const delTramo = ventana
    ? nominas.filter(n => n.mes && n.mes >= ventana.desde && n.mes <= ventana.hasta).reverse()
    : delMesTodas;
  return tarjeta(
    html`
      ${periodos}
      ${cascadaSVG(
        tramos.map(t => ({
          etiqueta: esc(etiqueta(t)),
          cents: t.cents,
          tipo: t.tipo,
          valorTexto: ctsCorto(t.cents),
        })),
        { valorTxt: cents => cts(cents) },
      )}
      <p>${frase}</p>
      ${descuadre(cascada)}
      ${filasNomina(delTramo, { conMes: !!ventana })}
    `,
    pctDeducido !== null && html`${pct(pctDeducido)} por el camino`,
  );
}
