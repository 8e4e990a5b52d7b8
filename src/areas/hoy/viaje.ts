// Before a trip and after it.

import { boton, comparte, fila, hayCasa, lista, modulo, producto, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { alVolver, antesDeIrte, vigentes } from '../../nucleo/agenda/ausencias';
import { cuando, difDias, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, listar, tras } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Viaje } from '../../nucleo/tipos/casa';
import { diasDeCompra } from '../compra/servicios';
import { maletaBotiquin } from '../cuidados/servicios';
import { caduquean } from '../despensa/servicios';
import { plantas, riegoDe } from '../plantas/servicios';
import { viajeDe, viajes } from '../viajes/servicios';
import { tarjeta } from './tarjeta';

/** The others stay, and go on eating what there is and buying fresh food. */
const quedaGente = ({ todos }: Viaje): boolean => hayCasa() && comparte('menu') && !todos;

const loQuePide = (viaje: Viaje, hoy: string) =>
  antesDeIrte({
    viaje,
    hoy,
    caducaEn: () => (quedaGente(viaje) ? [] : caduquean(difDias(hoy, viaje.hasta))),
    plantas: modulo('plantas') ? plantas() : [],
    riegoEn: planta => riegoDe(planta, hoy).vence,
    compraEn: quedaGente(viaje) ? null : diasDeCompra()[1],
    botiquin: maletaBotiquin(viaje.desde),
  });

function filaBotiquin({ tratamientos, llevar, faltan }: ReturnType<typeof maletaBotiquin>): Html {
  const bolsa = [
    ...tratamientos.map(({ que }) => `${que} (en tratamiento)`),
    ...llevar.map(({ nombre }) => nombre),
  ];
  return fila(esc('En la bolsa'), {
    guia: ico('salud', { tam: 20 }),
    detalle: html`
      ${esc(bolsa.join(' · ') || 'Nada del botiquín marcado para viajar')}
      ${
        faltan.length > 0 &&
        html`<br>No tienes: ${esc(faltan.map(({ nombre }) => nombre.toLowerCase()).join(', '))}`
      }
    `,
  });
}

const EN_DIAS = ['hoy', 'mañana', 'en 2 días'];

/** What will not last until one is back. */
export function tarjetaAntesDeIrte(): Html {
  const hoy = hoyISO();
  const viaje = vigentes(viajes(), hoy).find(({ desde }) => desde >= hoy);
  // Later ones are not worth the sums.
  const pide = viaje && difDias(hoy, viaje.desde) < EN_DIAS.length ? loQuePide(viaje, hoy) : null;
  if (!viaje || !pide?.hayAlgo) return NADA;
  const dia = (iso: string) => (iso === hoy ? 'hoy' : `el ${fechaClara(iso, hoy)}`);
  const noLlega = pide.caducan.length || pide.plantas.length ? ' Esto no llega a tu vuelta:' : '';
  return tarjeta('agenda', 'Antes de irte', EN_DIAS[pide.faltan] ?? '', [
    html`
      <p class="hint">
        ${esc(`${viaje.que || 'El viaje'}, ${cuantos(pide.dias, 'día', 'días')}.${noLlega}`)}
      </p>
    `,
    lista([
      ...pide.caducan.slice(0, 4).map(({ id, vence }) =>
        fila(esc(producto(id).nombre), {
          guia: ico('despensa', { tam: 20 }),
          detalle: esc(`Caduca ${dia(vence)}, estando fuera`),
        }),
      ),
      ...pide.plantas.slice(0, 4).map(({ id, nombre, cuando: toca }) =>
        fila(esc(nombre), {
          guia: ico('hoja', { tam: 20 }),
          detalle: esc(
            `${toca < hoy ? 'Pedía' : 'Pide'} agua ${dia(toca)}: riégala antes de salir o pide que la rieguen`,
          ),
          mandos: boton('Regada', toque('regar', { id }), {
            clase: 'mini suave',
            de: nombre,
          }),
        }),
      ),
      pide.plantas.length > 4 &&
        fila(esc(listar(pide.plantas.slice(4).map(({ nombre }) => nombre))), {
          guia: ico('hoja', { tam: 20 }),
          detalle: esc('Lo mismo: agua antes de salir, o que alguien riegue'),
        }),
      !!pide.compra &&
        fila(esc(`No compres fresco ${dia(pide.compra)}`), {
          guia: ico('compra', { tam: 20 }),
          detalle: esc('Cae dentro del viaje: comprarlo es tirarlo'),
        }),
      !!pide.botiquin && filaBotiquin(pide.botiquin),
    ]),
  ]);
}

export function tarjetaAlVolver(): Html {
  const hoy = hoyISO();
  const vuelta = !viajeDe(hoy) && alVolver(viajes(), hoy);
  // Whoever has shopped since has a full fridge.
  if (!vuelta || quedaGente(vuelta.viaje) || S.compras.some(({ iso }) => iso >= vuelta.viaje.hasta))
    return NADA;
  const faltan = S.compra.filter(({ hecho }) => !hecho).length;
  return html`
    <section class="card">
      <h3>${ico('casa', { tam: 20 })}Ya estás en casa</h3>
      <p>
        ${esc(`Volviste ${cuando(vuelta.viaje.hasta, hoy)} ${tras('de', vuelta.viaje.que || 'tu viaje')}. La nevera está como la dejaste.`)}
        ${faltan > 0 && esc(` Tienes ${cuantos(faltan, 'cosa', 'cosas')} en la lista.`)}
      </p>
      <div class="acciones">
        ${boton('Rehacer la compra', toque('compra-desde-plan'), { clase: 'mini suave' })}
        ${boton('Ver el menú', toque('ir-comida'), { clase: 'mini ghost' })}
      </div>
    </section>
  `;
}
