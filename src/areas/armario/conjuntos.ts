// What to wear: for what, in what weather, and up to three answers.

import { boton, chip, D, filaInterruptor, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, listar } from '../../nucleo/formato';
import { type Conjunto, cuentas } from '../../nucleo/hogar/armario';
import { type Html, html } from '../../nucleo/html';
import { contextoDeHoy, diaDelArmario, formalDe, prendas, propuestas } from './estado';
import { botonPonerse, ESTRELLA, filaPrenda, queEs } from './piezas';

const TIEMPOS = [
  [4, 'Frío'],
  [12, 'Fresco'],
  [20, 'Suave'],
  [28, 'Calor'],
] as const;

function guia(dia: string, hoy: string): Html | false {
  const formalManana = formalDe(sumaDias(hoy, 1));
  if (dia !== hoy)
    return html`
      <section class="card">
        <p>
          Conjuntos <b>para mañana</b>
          ${formalManana && esc(`: ${formalManana.que}`)}. Lo puesto hoy no cuenta como puesto.
        </p>
        ${boton('Volver a hoy', toque('arm-hoy'), { clase: 'mini suave' })}
      </section>
    `;
  return (
    !!formalManana &&
    html`
      <section class="card">
        <p>
          Mañana tienes <b>${esc(formalManana.que)}</b>
          ${formalManana.hora && esc(` a las ${formalManana.hora}`)}. Si quieres dejarlo pensado —o mirar si está limpio— te propongo qué ponerte.
        </p>
        ${boton('Qué me pongo mañana', toque('arm-manana'), { clase: 'suave' })}
      </section>
    `
  );
}

const opciones = (
  caja: string,
  etiqueta: string,
  atributo: string,
  valores: readonly (readonly [id: number, nombre: string])[],
  elegida: number,
): Html =>
  html`
    <div class="campo">
      <span class="et" id="${esc(caja)}-et">${esc(etiqueta)}</span>
      <div class="chips" id="${esc(caja)}" role="group" aria-labelledby="${esc(caja)}-et">
        ${valores.map(([id, nombre]) => chip(esc(nombre), html`${esc(atributo)}="${id}"`, id === elegida))}
      </div>
    </div>
  `;

const tarjetaConjunto = ({ piezas, razones }: Conjunto, i: number): Html =>
  html`
    <section class="card">
      <h3>${i ? ico('armario', { tam: 20 }) : ESTRELLA}${esc(i ? 'Otra opción' : 'La mejor')}</h3>
      ${lista(piezas.map(p => filaPrenda(p, queEs(p))))}
      ${razones.length > 0 && html`<p class="hint">${esc(razones.join(' · '))}</p>`}
      ${diaDelArmario() === hoyISO() && botonPonerse(piezas, i ? 'suave' : '')}
    </section>
  `;

function nadaQueProponer(falta: readonly string[]): Html {
  const { sucia, lavando } = cuentas(prendas());
  const n = sucia + lavando;
  return html`
    <section class="card">
      <p>
        ${esc(`No puedo componer nada: te falta ${listar(falta)} disponible.`)}
        ${n > 0 && esc(` Tienes ${cuantos(n, 'prenda', 'prendas')} por lavar.`)}
      </p>
    </section>
  `;
}

export function vistaConjuntos(): Html {
  const hoy = hoyISO();
  const dia = diaDelArmario(hoy);
  const { formalidad, temperatura, lluvia } = contextoDeHoy(dia);
  const { propuestas: conjuntos, falta } = propuestas(dia, 3);
  const formalidades = D.prendas_tipos?.formalidades ?? [];
  return html`
    ${guia(dia, hoy)}
    <section class="card">
      ${opciones(
        'arm-formal',
        'Para qué',
        'data-f',
        formalidades.map(({ id, nombre }) => [id, nombre]),
        formalidad,
      )}
      ${opciones('arm-temp', 'Qué tiempo hace', 'data-temp', TIEMPOS, temperatura)}
      ${filaInterruptor(toque('arm-lluvia'), lluvia, 'Llueve', '', ico('gota', { tam: 20 }))}
    </section>
    ${
      conjuntos.length
        ? html`<div class="tablero">${conjuntos.map(tarjetaConjunto)}</div>`
        : nadaQueProponer(falta)
    }
  `;
}
