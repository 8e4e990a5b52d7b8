// How much each thing moves, and how far it once fell.

import { boton, chip, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { maximaCaida, volatilidad } from '../../../nucleo/dinero/cartera';
import { fechaClara } from '../../../nucleo/fechas';
import { cuantos, esc, num, pct } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Cotizacion, Posicion } from '../../../nucleo/tipos/dinero';

type Historico = Cotizacion['historico'];

function loQueSeMueve(historico: Historico): Html {
  const parte = volatilidad(historico);
  if (parte === null)
    return esc(
      `Solo ${cuantos(historico?.length ?? 0, 'día', 'días')}: con menos de treinta no se puede hablar de volatilidad`,
    );
  const caida = maximaCaida(historico);
  return html`
    Se mueve un ${pct(parte)} al año${
      caida &&
      html` · llegó a caer un ${num(-caida.parte, 1)} % entre ${esc(fechaClara(caida.desde))} y ${esc(fechaClara(caida.hasta))}`
    }
  `;
}

export function bloqueRiesgo(pos: readonly Posicion[], cotiz: Record<string, Cotizacion>): Html {
  const conSimbolo = pos.flatMap(una =>
    una.simbolo ? [{ ...una, simbolo: una.simbolo, historico: cotiz[una.simbolo]?.historico ?? [] }] : [],
  );
  if (!conSimbolo.length) return NADA;
  if (!conSimbolo.some(({ historico }) => historico.length))
    return html`
      <section class="card">
        <h3>${ico('aviso', { tam: 20 })}Lo que se aguanta</h3>
        <p class="hint">
          Con el histórico de precios puedo decirte cuánto se mueve cada cosa y cuánto llegó a caer en su peor racha. Es el número que de verdad dice lo que hay que aguantar, y no sale en ningún sitio.
        </p>
        <div class="acciones">
          ${conSimbolo.map(({ id, simbolo }) =>
            boton(`Traer el histórico de ${simbolo}`, toque('traer-historico', { id }), {
              clase: 'mini suave',
            }),
          )}
        </div>
      </section>
    `;
  return html`
    <section class="card">
      <h3>Lo que se aguanta</h3>
      ${lista(
        conSimbolo.map(({ id, nombre, historico }) =>
          fila(esc(nombre), {
            detalle: historico.length ? loQueSeMueve(historico) : esc('Sin histórico todavía'),
            mandos:
              !historico.length &&
              chip(
                esc('Traer'),
                toque('traer-historico', { id }),
                undefined,
                `Traer el histórico de ${nombre}`,
              ),
          }),
        ),
      )}
      <p class="hint">
        La caída máxima es de pico a valle: no es lo que perdiste —depende de cuándo entraste—, es lo que había que aguantar sin vender.
      </p>
    </section>
  `;
}
