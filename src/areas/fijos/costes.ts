// How much leaves by itself every month: what the movements show, and the subscriptions noted by hand.

import { boton, type Ctx, chip, fila, lista, S, toast, toque } from '../../cascara';
import { type Recurrente, type Subida, subidasDe } from '../../nucleo/dinero/finanzas';
import { cadaCuanto, casadas, desdeRecurrente, elegible } from '../../nucleo/dinero/suscripciones';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import {
  cambiar,
  fijosDeHoy,
  fin,
  movimientos,
  nombreSub,
  recurrentesDeHoy,
  sinBajas,
} from '../finanzas/servicios';
import { iconoSub, importe } from './comun';
import { bloqueSuscripciones } from './suscripciones/bloque';
import { hojaSuscripcion } from './suscripciones/hoja';

const filaSubida = ({ concepto, antes, ahora, parte, alAnio }: Subida): Html =>
  fila(esc(concepto), {
    detalle: html`
      <span class="pronto">
        De ${cts(antes)} a ${cts(ahora)} · +${num(parte, 1)} % · ${ctsCorto(alAnio)} más al año
      </span>
    `,
  });

/** None for two loans that go by one name: neither could be given up without the other. */
const botonesDe = ({ huella, concepto, periodo }: Recurrente, vivos: readonly Recurrente[]): Html | false =>
  vivos.filter(otro => otro.huella === huella).length === 1 &&
  html`
    <div class="chips">
      ${
        // A subscription cannot say that it comes every two months, or every six.
        (!periodo || elegible(periodo)) &&
        chip(
          esc('Es una suscripción'),
          toque('fijo-suscribir', { k: huella }),
          undefined,
          `Es una suscripción: ${concepto}`,
        )
      }
      ${chip(esc('Ya no lo tengo'), toque('fijo-baja', { k: huella }), undefined, `Ya no lo tengo: ${concepto}`)}
    </div>
  `;

const filaFijo = (fijo: Recurrente, vivos: readonly Recurrente[]): Html => {
  const { concepto, sub, cents, meses, ultimo, periodo } = fijo;
  return fila(esc(concepto), {
    guia: iconoSub(sub),
    detalle: esc(`${cuantos(meses, 'mes', 'meses')} · ${nombreSub(sub)} · último ${fechaClara(ultimo)}`),
    // Beside the monthly ones, the amounts of the others would not add up.
    fin: importe(-cents, periodo === 'mes' ? '' : cadaCuanto(periodo)),
    bajo: botonesDe(fijo, vivos),
  });
};

const filaBaja = ({ huella, concepto, sub, cents, ultimo }: Recurrente): Html =>
  fila(esc(concepto), {
    guia: iconoSub(sub),
    clase: 'hecha',
    detalle: esc(`último ${fechaClara(ultimo)}`),
    fin: importe(-cents),
    bajo:
      fin().bajas?.includes(huella) &&
      chip(
        esc('Sigo teniéndolo'),
        toque('fijo-alta', { k: huella }),
        undefined,
        `Sigo teniéndolo: ${concepto}`,
      ),
  });

const sinNada = (): Html =>
  html`
    <section class="card">
      <h3>Todavía nada</h3>
      <p class="hint">
        Para reconocer una suscripción hacen falta tres meses de cargos parecidos. En cuanto los haya, salen aquí solas. Y la que ya sepas —con su precio y cuándo renueva— se apunta a mano.
      </p>
      ${boton('Apuntar una suscripción', toque('su-nueva'), { clase: 'ancho' })}
    </section>
  `;

export function parteFijos(): Html {
  const recs = recurrentesDeHoy();
  const suscripciones = fin().suscripciones ?? [];
  if (!recs.length && !suscripciones.length) return sinNada();
  const { vivos, mensual, anual } = fijosDeHoy();
  const apuntadas = casadas(suscripciones, recs);
  const cuentan = new Set([...apuntadas, ...vivos.map(r => r.huella)]);
  const idos = recs.filter(r => !cuentan.has(r.huella));
  const subidas = subidasDe(sinBajas(recs), movimientos());
  const n = vivos.length + suscripciones.filter(s => s.activa !== false).length;
  return html`
    <div class="tablero">
      <section class="card">
        <div class="card-cab">
          <h3 class="cifra">${ctsCorto(mensual)} <small>al mes</small></h3>
          <span class="pill">${n}</span>
        </div>
        <p class="hint">
          Son <b>${ctsCorto(anual)} al año</b>. Es el número que dice cuánto necesitas para vivir antes de gastar en nada más.
        </p>
      </section>
      ${bloqueSuscripciones(suscripciones)}
      ${
        subidas.length > 0 &&
        html`
          <section class="card">
            <h3>Han subido de precio</h3>
            <p class="hint">
              Comparando los tres últimos cargos con los tres de antes. Una subida pequeña en algo que ya no miras es de lo que menos se nota.
            </p>
            ${lista(subidas.map(filaSubida))}
          </section>
        `
      }
      <section class="card">
        <h3>Lo que se repite</h3>
        ${
          vivos.length
            ? lista(vivos.map(fijo => filaFijo(fijo, vivos)))
            : html`<p class="hint">Nada detectado que no esté ya apuntado arriba.</p>`
        }
      </section>
      ${
        idos.length > 0 &&
        html`
          <section class="card">
            <h3>Dados de baja</h3>
            <p class="hint">Llevan mes y medio sin aparecer o los marcaste tú. No cuentan en el total.</p>
            ${lista(idos.map(filaBaja))}
          </section>
        `
      }
    </div>
  `;
}

function darDeBaja({ k }: Ctx) {
  if (!k) return;
  cambiar('dar de baja', () => {
    S.fin.bajas = [...new Set([...(S.fin.bajas ?? []), k])];
  });
  toast('Fuera de los fijos', { conDeshacer: true });
}

function volverAContar({ k }: Ctx) {
  cambiar('volver a contarlo', () => {
    S.fin.bajas = S.fin.bajas.filter(huella => huella !== k);
  });
  toast('Otra vez en los fijos', { conDeshacer: true });
}

function suscribir({ k }: Ctx) {
  const cargo = recurrentesDeHoy().find(r => r.huella === k);
  hojaSuscripcion('', desdeRecurrente(cargo, hoyISO()) ?? undefined);
}

export const acciones = { 'fijo-baja': darDeBaja, 'fijo-alta': volverAContar, 'fijo-suscribir': suscribir };
