// What one would like to buy some day, under Compra → Antojos.

import {
  $,
  boton,
  botonAnadir,
  botonGuardar,
  botonQuitar,
  campo,
  campoNumero,
  campoTexto,
  fila,
  hoja,
  lista,
  modulo,
  pon,
  S,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import {
  archivados,
  conPrecioViejo,
  encaje,
  pendientes,
  type TotalAntojos,
  total,
} from '../../nucleo/compra/antojos';
import { enlaceSeguro } from '../../nucleo/enlaces';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Antojo } from '../../nucleo/tipos/compra';
import { disponibleDelMes } from '../finanzas/servicios';

export const bloqueAntojos = html`
  ${botonAnadir('Apuntar un antojo', html`id="antojos-otro" data-accion="antojo-nuevo"`)}
  <p class="hint" id="antojos-que">
    Lo que quieres comprarte algún día, con lo que crees que cuesta. No entra en la lista de la compra hasta que tú lo mandes.
  </p>
  <div id="antojos"></div>
`;

const VACIO = vacio(
  'estrella',
  'Todavía no quieres nada',
  esc(
    'Apunta aquí lo que te apetece comprarte algún día —unas zapatillas, un libro, la freidora— con lo que crees que cuesta. La app suma lo que costaría todo junto y, si llevas el dinero, te dice si cabe este mes. De aquí a la lista de la compra se va de un toque.',
  ),
  boton('Apuntar el primero', toque('antojo-nuevo')),
);

const filaPendiente = ({ id, nombre, nota, cents }: Antojo): Html =>
  fila(esc(nombre), {
    tap: toque('antojo-ver', { id }),
    guia: ico('estrella', { tam: 20 }),
    detalle: esc(nota),
    fin: html`<b class="importe">${cents > 0 ? cts(cents) : esc('—')}</b>`,
    bajo: html`
      <div class="acciones">
        ${boton('A la compra', toque('antojo-a-compra', { id }), { clase: 'mini suave' })}
        ${boton('Comprado', toque('antojo-comprado', { id }), { clase: 'mini suave' })}
      </div>
    `,
  });

const filaArchivada = ({ id, nombre, iso }: Antojo): Html =>
  fila(esc(nombre), {
    guia: ico('check', { tam: 20 }),
    detalle: iso && html`Apuntado el ${esc(fechaClara(iso))}`,
    mandos: boton('Devolver a la lista', toque('antojo-volver', { id }), { clase: 'mini ghost' }),
  });

/** Whether all of it fits in what is left of the month. */
function siCabe(cents: number): Html {
  const cabe = encaje(cents, disponibleDelMes());
  if (!cabe) return esc('De cuánto te queda este mes no tengo datos, así que no puedo decirte si cabe.');
  const quedan = html`este mes te quedan ${cts(cabe.disponible)}`;
  return cabe.cabe ? html`Cabe: ${quedan}.` : html`No cabe: ${quedan}, faltan ${cts(cabe.falta)}.`;
}

export function pieDeAntojos({ cents, n, sinPrecio }: TotalAntojos): Html {
  const viejos = conPrecioViejo(S.antojos, hoyISO());
  return html`
    <section class="card">
      <p><b>${cts(cents)}</b> costaría todo lo que quieres</p>
      <p class="hint">
        ${esc(cuantos(n, 'antojo', 'antojos'))}
        ${sinPrecio > 0 && html` · ${sinPrecio} sin precio, ${esc(sinPrecio === 1 ? 'no cuenta' : 'no cuentan')}`}
        ${viejos > 0 && html` · ${viejos} con precio de hace más de tres meses`}
      </p>
      ${modulo('finanzas') && html`<p class="hint">${siCabe(cents)}</p>`}
    </section>
  `;
}

export function renderAntojos() {
  const quiere = pendientes(S.antojos);
  const tiene = archivados(S.antojos);
  const vacio = !quiere.length && !tiene.length;
  for (const id of ['#antojos-que', '#antojos-otro']) {
    const fijo = $(id);
    if (fijo) fijo.hidden = vacio;
  }
  pon(
    'antojos',
    vacio
      ? VACIO
      : html`
        ${
          quiere.length
            ? html`<div class="card densa">${lista(quiere.map(filaPendiente))}</div>`
            : html`<p class="hint">Nada pendiente: te lo has comprado todo.</p>`
        }
        ${pieDeAntojos(total(S.antojos))}
        ${
          tiene.length > 0 &&
          html`
            <h3 class="grupo">Ya te lo compraste</h3>
            <div class="card densa">${lista(tiene.map(filaArchivada))}</div>
          `
        }
      `,
  );
}

export function hojaAntojo(id?: string) {
  const antojo = S.antojos.find(a => a.id === id);
  const enlace = enlaceSeguro(antojo?.enlace);
  hoja(
    antojo?.nombre ?? 'Nuevo antojo',
    antojo ? '' : 'Con el nombre basta; el precio se puede poner después.',
    html`
      <input type="hidden" id="an-id" value="${esc(antojo?.id)}">
      ${campoTexto('an-nombre', 'Qué', antojo?.nombre, 'Unas zapatillas')}
      ${campoTexto('an-nota', 'Nota', antojo?.nota, 'Las del escaparate, talla 44')}
      <div class="campos">
        ${campoNumero({ id: 'an-precio', etiqueta: 'Precio', valor: antojo?.cents ? antojo.cents / 100 : null, unidad: '€', decimales: 2 })}
        ${campo(
          'an-enlace',
          'Enlace',
          html`<input type="url" id="an-enlace" placeholder="https://" value="${esc(antojo?.enlace)}">`,
        )}
      </div>
      ${
        enlace &&
        html`
          <a class="btn suave ancho" href="${esc(enlace)}" target="_blank" rel="noopener noreferrer">
            ${ico('fuera', { tam: 18 })}Verlo en la web
          </a>
        `
      }
      ${antojo && botonQuitar('Quitar este antojo', toque('antojo-quitar', { id: antojo.id }))}
      ${botonGuardar(toque('antojo-guardar'))}
    `,
  );
}
