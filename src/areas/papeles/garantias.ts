// Purchases that are still under warranty.

import { boton, botonAnadir, D, destelloDe, fila, lista, modulo, pon, toque, vacio } from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, esc } from '../../nucleo/formato';
import { candidatosGarantia, type EstadoGarantia, estadoGarantia } from '../../nucleo/hogar/papeles';
import { type Html, html } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import type { Garantia } from '../../nucleo/tipos/modulos';
import { movimientos } from '../finanzas/servicios';
import { delDia, papeles } from './estado';

const tarjetaCandidatos = (unos: readonly Movimiento[]): Html =>
  html`
    <section class="card">
      <h3>${esc(unos.length === 1 ? '¿Tiene garantía?' : '¿Tienen garantía?')}</h3>
      ${lista(
        unos.map(m => {
          const de = `${m.concepto}, ${cts(-m.cents)}`;
          return fila(esc(m.concepto), {
            guia: ico('compra', { tam: 20 }),
            detalle: esc(`${cts(m.cents)} · ${fechaClara(m.fecha)}`),
            bajo: html`
              <div class="acciones">
                ${boton('Sí, apuntarla', toque('garantia-desde-mov', { id: m.id }), { clase: 'mini suave', de })}
                ${boton('No', toque('garantia-mov-no', { id: m.id }), { clase: 'mini ghost', de })}
              </div>
            `,
          });
        }),
      )}
    </section>
  `;

function filaGarantia(g: Garantia, { fin, dias, vigente }: EstadoGarantia): Html {
  const que = [g.tienda, g.cents && cts(g.cents), g.comprado && `comprado ${delDia(g.comprado)}`];
  const pronto = vigente && (dias ?? 0) <= 30;
  return fila(esc(g.que), {
    tap: toque('ver-garantia', { id: g.id }),
    guia: ico('escudo', { tam: 20 }),
    detalle: html`
      ${esc(que.filter(Boolean).join(' · '))}
      ${
        fin &&
        html`
          <br>
          <span class="${esc(pronto ? 'pronto' : '')}">
            ${esc(vigente ? `cubierto hasta ${delDia(fin)}` : `la garantía acabó ${delDia(fin)}`)}
          </span>
        `
      }
    `,
    abre: true,
    clase: `${vigente === false ? 'vacia' : ''}${destelloDe(`ga:${g.id}`)}`,
  });
}

const tarjetaGarantias = (todas: readonly { g: Garantia; e: EstadoGarantia }[]): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>Garantías</h3>
        <span class="hint">${todas.filter(({ e }) => e.vigente).length}/${todas.length}</span>
      </div>
      ${lista(todas.map(({ g, e }) => filaGarantia(g, e)))}
    </section>
  `;

export function renderGarantias() {
  const hoy = hoyISO();
  const { garantias, ignora } = papeles();
  const { garantia_pistas: pistas = [], garantia_minimo_cents: minCents = 15_000 } = D.contratos_tipos ?? {};
  const candidatos = modulo('finanzas')
    ? candidatosGarantia(movimientos(), garantias, hoy, { pistas, minCents, ignora })
    : [];
  const lejos = ({ dias }: EstadoGarantia) => dias ?? Number.POSITIVE_INFINITY;
  const todas = garantias
    .map(g => ({ g, e: estadoGarantia(g, hoy) }))
    .sort((a, b) => Number(b.e.vigente === true) - Number(a.e.vigente === true) || lejos(a.e) - lejos(b.e));
  const hay = todas.length > 0 || candidatos.length > 0;
  pon(
    'garantias-cuerpo',
    html`
      ${
        hay
          ? html`
            ${botonAnadir('Apuntar una compra', toque('nueva-garantia'))}
            <div class="tablero">
              ${candidatos.length > 0 && tarjetaCandidatos(candidatos)}
              ${todas.length > 0 && tarjetaGarantias(todas)}
            </div>
          `
          : vacio(
              'papeles',
              'Lo que compraste y sigue cubierto',
              html`
                La lavadora, el móvil, la tele: tres años de garantía desde 2022, y nadie sabe cuándo acaban. Apunta la compra y la app dice si sigue cubierta y avisa un mes antes de que deje de estarlo.${modulo('finanzas') && html` Un cargo grande en una tienda de electro se pregunta solo.`}
              `,
              boton('Apuntar una compra', toque('nueva-garantia')),
            )
      }
      <p class="hint">
        Tres años es lo que da la ley para lo comprado desde 2022; dos, para lo de antes. Si el fabricante da más, cámbialo en la ficha.
      </p>
    `,
  );
}
