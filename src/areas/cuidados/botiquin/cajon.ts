// The drawer: what to throw away, what is missing, what there is.

import { boton, botonAnadir, fila, icoSeguro, lista, pon, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { elCuando, fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { type Caducidad, estadoCaducidad, loQueCaduca, loQueFalta } from '../../../nucleo/salud/botiquin';
import type { ItemBotiquin, TipoBotiquin } from '../../../nucleo/tipos/cuidados';
import { estadoRecordatorio, recordatorioDe } from '../../recordatorios/servicios';
import { botiquin, tipoBotiquin, tiposBotiquin } from './estado';

const TONOS = { pasado: 'urge', pronto: 'pronto', ok: '' } as const;
const abre = ({ id }: ItemBotiquin) => toque('ver-item-botiquin', { id });

function tarjetaCaduca(hoy: string): Html {
  const unos = loQueCaduca(botiquin().items, hoy);
  if (!unos.length) return NADA;
  const alguno = unos.some(({ e }) => e.estado === 'pasado');
  return html`
    <section class="card${esc(alguno ? ' alerta' : '')}">
      <div class="card-cab">
        <h3>${ico('aviso', { tam: 20 })}${esc(alguno ? 'Caducado' : 'Caduca pronto')}</h3>
        <span class="hint">${unos.length}</span>
      </div>
      ${lista(
        unos.map(({ item, e: { estado, vence } }) =>
          fila(esc(item.nombre), {
            tap: abre(item),
            guia: icoSeguro(tipoBotiquin(item.tipo).icono, { tam: 20 }),
            detalle: html`
              <span class="${esc(TONOS[estado])}">
                ${esc(`${estado === 'pasado' ? 'caducó' : 'caduca'} ${elCuando(vence, hoy)}`)}
              </span>
            `,
            abre: true,
          }),
        ),
      )}
    </section>
  `;
}

const filaFalta = ({ id, nombre, icono, para }: TipoBotiquin): Html =>
  fila(esc(nombre), {
    guia: icoSeguro(icono, { tam: 20 }),
    detalle: esc(mayuscula(para)),
    bajo: html`
      <div class="acciones">
        ${boton('Reponer', toque('reponer-botiquin', { id, k: nombre }), { clase: 'mini suave', de: nombre })}
        ${boton('Sí lo tengo', toque('botiquin-tengo', { id }), { clase: 'mini ghost', de: nombre })}
      </div>
    `,
  });

function tarjetaFalta(hoy: string): Html {
  const faltan = loQueFalta(botiquin().items, tiposBotiquin(), hoy);
  if (!faltan.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab"><h3>Lo que falta</h3><span class="hint">${faltan.length}</span></div>
      <p class="hint">De un botiquín mínimo. Qué, no qué marca.</p>
      ${lista(faltan.map(filaFalta))}
    </section>
  `;
}

interface Cosa {
  item: ItemBotiquin;
  e: Caducidad | null;
}

function filaItem({ item, e }: Cosa): Html {
  const { nombre, n = 1, viaje } = item;
  const tipo = tipoBotiquin(item.tipo);
  const detalle = [
    tipo.nombre !== nombre && tipo.nombre,
    n !== 1 && cuantos(n, 'unidad', 'unidades'),
    viaje && 'va de viaje',
  ];
  return fila(esc(nombre), {
    tap: abre(item),
    guia: icoSeguro(tipo.icono, { tam: 20 }),
    detalle: html`
      ${esc(detalle.filter(Boolean).join(' · '))}
      ${
        e &&
        html`
          <br>
          <span class="${esc(TONOS[e.estado])}">
            ${esc(`${e.estado === 'pasado' ? 'caducó' : 'caduca'} el ${fechaClara(e.vence)}`)}
          </span>
        `
      }
    `,
    clase: e?.estado === 'pasado' ? 'vacia' : '',
    abre: true,
  });
}

function tarjetaHay(hoy: string): Html {
  const { items } = botiquin();
  if (!items.length)
    return html`
      <section class="card">
        <h3>${ico('botiquin', { tam: 20 })}Lo que hay en el cajón</h3>
        <p class="hint">
          Apunta lo que tienes con su fecha de caducidad y la app te dirá qué tirar, qué falta de un botiquín mínimo y qué llevarte de viaje. Sin marcas ni dosis: eso lo dice el prospecto, no esta app.
        </p>
      </section>
    `;
  const dias = ({ e }: Cosa) => e?.dias ?? Number.POSITIVE_INFINITY;
  const cosas = items
    .map((item): Cosa => ({ item, e: estadoCaducidad(item, hoy) }))
    .sort((a, b) =>
      dias(a) === dias(b) ? a.item.nombre.localeCompare(b.item.nombre, 'es') : dias(a) - dias(b),
    );
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('botiquin', { tam: 20 })}Lo que hay</h3>
        <span class="hint">${items.length}</span>
      </div>
      ${lista(cosas.map(filaItem))}
    </section>
  `;
}

/** The reminder to look through it; none when it is switched off in the agenda. */
function tarjetaRevision(hoy: string): Html {
  const r = recordatorioDe('botiquin');
  if (!r) return NADA;
  const { vence, dias } = estadoRecordatorio(r);
  const toca =
    vence === null
      ? 'Cada seis meses. Sin fecha todavía.'
      : `${dias < 0 ? 'Tocaba' : 'Toca'} ${elCuando(vence, hoy)}`;
  return html`
    <section class="card">
      ${fila(esc('Revisar el botiquín'), {
        guia: ico('campana', { tam: 20 }),
        detalle: esc(toca),
        bajo: boton('Ya lo he revisado', toque('revisar-botiquin'), { clase: 'mini suave' }),
      })}
    </section>
  `;
}

export function renderBotiquinItems() {
  const hoy = hoyISO();
  pon(
    'botiquin-cuerpo',
    html`
      ${botonAnadir('Apuntar algo', toque('nuevo-item-botiquin'))}
      <div class="tablero">
        ${botiquin().items.length === 0 && tarjetaHay(hoy)}
        ${tarjetaCaduca(hoy)}
        ${tarjetaFalta(hoy)}
        ${botiquin().items.length > 0 && tarjetaHay(hoy)}
        ${tarjetaRevision(hoy)}
        <p class="hint">
          Lo que caduca se tira en la farmacia, no a la basura. «Reponer» lo manda a la lista de la compra, agrupado como farmacia.
        </p>
      </div>
    `,
  );
}
