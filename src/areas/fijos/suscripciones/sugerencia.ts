// Asks of a charge that comes back whether it is a subscription: two at a time.

import { type Ctx, chip, fila, guardar, invalidar, lista, S, toast, toque } from '../../../cascara';
import type { Recurrente } from '../../../nucleo/dinero/finanzas';
import {
  cadaCuanto,
  casadas,
  desdeRecurrente,
  elegible,
  idNuevo,
} from '../../../nucleo/dinero/suscripciones';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cts, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { cambiar, esteMes, fin, recurrentesDeHoy, sinBajas, subDe } from '../../finanzas/servicios';
import { iconoSub } from '../comun';

/** What comes back there is a loan, a bill of the home or one's own money. */
const NUNCA_SON = new Set(['vivienda', 'finanzas', 'ahorro', 'traspasos', 'ingresos']);
/** Stands in place of a month for what is never asked again. */
const NUNCA = 'nunca';

function porPreguntar(recs: readonly Recurrente[]): Recurrente[] {
  const { suscripciones, vistoSugerenciaSub: visto = {} } = fin();
  const apuntadas = casadas(suscripciones, recs);
  const callado = (huella: string) =>
    Object.hasOwn(visto, huella) && [NUNCA, esteMes()].includes(visto[huella]!);
  return sinBajas(recs).filter(
    ({ vigente, huella, sub, periodo }) =>
      vigente &&
      elegible(periodo) &&
      !apuntadas.has(huella) &&
      !callado(huella) &&
      !NUNCA_SON.has(subDe(sub)?.padre ?? ''),
  );
}

function filaCandidata({ huella: k, concepto, sub, cents, periodo, veces, ultimo }: Recurrente): Html {
  const respuesta = (accion: string, texto: string) =>
    chip(esc(texto), toque(accion, { k }), undefined, `${texto}: ${concepto}`);
  return fila(esc(concepto), {
    guia: iconoSub(sub),
    detalle: html`
      ${cts(-cents)} ${esc(`${cadaCuanto(periodo)} · ${cuantos(veces, 'cargo', 'cargos')} · último ${fechaClara(ultimo)}`)}
    `,
    bajo: html`
      <div class="chips">
        ${respuesta('sub-si', 'Sí, apuntarla')}
        ${respuesta('sub-mes-no', 'Este mes no')}
        ${respuesta('sub-nunca', 'No lo es')}
      </div>
    `,
  });
}

export function bloqueSugerenciaSub(recs: readonly Recurrente[]): Html {
  const candidatas = porPreguntar(recs).slice(0, 2);
  if (!candidatas.length) return NADA;
  return html`
    <section class="card">
      <h3>${esc(candidatas.length > 1 ? '¿Son suscripciones?' : '¿Es una suscripción?')}</h3>
      ${lista(candidatas.map(filaCandidata))}
    </section>
  `;
}

function apuntarla({ k }: Ctx) {
  const nueva = desdeRecurrente(
    recurrentesDeHoy().find(r => r.huella === k),
    hoyISO(),
  );
  if (!nueva) return;
  cambiar('la suscripción', () => {
    S.fin.suscripciones = [...(S.fin.suscripciones ?? []), { id: idNuevo(), ...nueva }];
  });
  toast(`«${nueva.nombre}» apuntada como suscripción; el nombre y la fecha se cambian en Fijos`, {
    conDeshacer: true,
  });
}

const callar = (k: string, hasta: string) => {
  S.fin.vistoSugerenciaSub = { ...S.fin.vistoSugerenciaSub, [k]: hasta };
};

function esteMesNo({ k }: Ctx) {
  if (!k) return;
  callar(k, esteMes());
  guardar();
  invalidar('mod-finanzas');
}

/** It only ends the question: the charge stays among the fixed costs. */
function noLoEs({ k }: Ctx) {
  if (!k) return;
  cambiar('no volver a preguntar', () => callar(k, NUNCA));
  toast('No volveré a preguntar por ese cargo', { conDeshacer: true });
}

export const acciones = { 'sub-si': apuntarla, 'sub-mes-no': esteMesNo, 'sub-nunca': noLoEs };
