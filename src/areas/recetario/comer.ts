// "Lo que cuesta comer": the month's meals, the bank and the pantry in one card.

import { boton, fila, lista, modulo, pon, receta, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { platosDe } from '../../nucleo/comida/planificador';
import * as precios from '../../nucleo/compra/precios';
import { hoyISO } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { HuecoPlan } from '../../nucleo/tipos/comida';
import { comensalesDelDia } from '../comida/servicios';
import { aciertoPrecios, costeRacion, eur, SUBS_SUPER } from '../compra/servicios';
import { pasadosDeFecha, toqueCantidad } from '../despensa/servicios';
import { movimientos } from '../finanzas/servicios';

/** What was cooked for a slot, in cents; null when any of its dishes has no price. */
function costeDeHueco(hueco: HuecoPlan): number | null {
  let euros = 0;
  for (const { r, factor, sobra } of platosDe(hueco, receta)) {
    if (sobra) continue;
    const racion = costeRacion(r);
    if (racion === null) return null;
    euros += racion * factor * (r.raciones || 1);
  }
  return Math.round(precios.conAcierto(euros, aciertoPrecios()).euros * 100);
}

const loUsan = (n: number): string => {
  if (!n) return 'No lo pide ninguna receta: quizá sobra del catálogo.';
  return n === 1 ? 'Solo entra por una receta.' : `Lo usan ${n} recetas.`;
};

const filaDato = (icono: string, titulo: Html, detalle: Html, final: Html = NADA): Html =>
  fila(titulo, { guia: ico(icono, { tam: 20 }), detalle, fin: final });

function fuera({
  fuera: n,
  fueraConPrecio,
  centsFuera,
  centsCasaDeLosDeFuera,
}: precios.CasaContraFuera): Html {
  const enCasa =
    centsCasaDeLosDeFuera === null
      ? html`No hay con qué compararlo todavía.`
      : html`En casa habrían costado unos ${eur(centsCasaDeLosDeFuera / 100)}.`;
  return filaDato(
    'fuera',
    n === 1 ? html`1 vez fuera` : html`${num(n)} veces fuera`,
    html`
      ${enCasa}
      ${fueraConPrecio > 0 && html` Apuntaste ${eur((centsFuera ?? 0) / 100)}${n > 1 && html` de los ${num(n)}`}.`}
    `,
  );
}

export function renderMesDeComer() {
  const mes = precios.claveMes(hoyISO());
  const comun = {
    dias: Object.keys(S.plan)
      .filter(iso => iso.startsWith(mes))
      .sort(),
    plan: S.plan,
    receta,
    costeDeHueco,
  };
  const cuentas = precios.casaContraFuera({
    ...comun,
    precioFuera: ({ cents }) => (cents && cents > 0 ? cents : null),
  });
  const dinero = modulo('finanzas');
  const banco = dinero ? precios.gastoDelSuper(movimientos(), mes, { subs: SUBS_SUPER }) : null;
  const { contados, sinPrecio } = cuentas;
  if (!contados && !cuentas.fuera && !banco) {
    pon('mes-comer', NADA);
    return;
  }
  const racion = precios.racionPorPersona({ ...comun, comensalesDe: comensalesDelDia });
  const { corregido } = precios.conAcierto(1, aciertoPrecios());
  const pasados = pasadosDeFecha().slice(0, 4);
  pon(
    'mes-comer',
    html`
      <section class="card">
        <div class="card-cab">
          <h3>${ico('ahorro', { tam: 20 })} Lo que cuesta comer</h3>
          ${racion !== null && html`<b class="importe">${eur(racion / 100)} la ración</b>`}
        </div>
        <p class="hint">
          ${
            racion === null
              ? html`Marca las comidas como hechas y aquí sale lo que te cuesta de verdad una ración.`
              : html`
                ${num(contados)} ${esc(contados === 1 ? 'plato que marcaste como comido' : 'platos que marcaste como comidos')} este mes${corregido && esc(', con los precios corregidos por lo que de verdad cobró el súper')}.${
                  sinPrecio > 0 &&
                  html` De ${num(sinPrecio)} no se sabe el precio y no ${esc(sinPrecio === 1 ? 'cuenta' : 'cuentan')}.`
                }
              `
          }
        </p>
        ${lista([
          cuentas.fuera > 0 && fuera(cuentas),
          banco &&
            filaDato(
              'compra',
              html`${eur(banco.cents / 100)} de súper`,
              html`Según el extracto de este mes.`,
            ),
        ])}
        ${
          dinero &&
          !banco &&
          html`
            <p class="hint">
              Este mes no hay extracto importado, así que del súper no se dice nada — un mes sin importar no es un mes sin gastos.
            </p>
          `
        }
        ${
          pasados.length > 0 &&
          html`
            <h4 class="grupo">Se ha pasado de fecha</h4>
            ${lista(
              pasados.map(({ id, nombre, recetas: n }) =>
                filaDato(
                  'aviso',
                  esc(nombre),
                  esc(loUsan(n)),
                  html`
                    <button
                      type="button"
                      class="btn mini suave"
                      aria-label="Quitar ${esc(nombre)} de la despensa"
                      ${toqueCantidad(id, 0)}
                    >
                      Tirado
                    </button>
                  `,
                ),
              ),
            )}
          `
        }
        ${dinero && boton('Ver el detalle en Finanzas', toque('ir-dinero'), { clase: 'ghost ancho' })}
      </section>
    `,
  );
}
