// The garments by kind, and how their laundry goes.

import { boton, botonAnadir, D, destelloDe, lista, toque } from '../../cascara';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { cuentas } from '../../nucleo/hogar/armario';
import { type Html, html } from '../../nucleo/html';
import { porClave } from '../../nucleo/listas';
import type { Prenda } from '../../nucleo/tipos/modulos';
import { prendas, tipoDeLaPrenda } from './estado';
import { ESTRELLA, filaPrenda, puestas, queEs } from './piezas';

const las = (n: number, una: string, varias: string): string =>
  n === 1 ? una : varias.replace('#', String(n));

function tarjetaColada(): Html {
  const { limpia, sucia, lavando, retiradas } = cuentas(prendas());
  const partes = [cuantos(limpia, 'limpia', 'limpias'), `${sucia} para lavar`, `${lavando} en la lavadora`];
  if (retiradas) partes.push(cuantos(retiradas, 'retirada', 'retiradas'));
  return html`
    <section class="card">
      <h3>${ico('lavadora', { tam: 20 })}Cómo va la colada</h3>
      <p class="hint">${esc(partes.join(' · '))}</p>
      ${
        sucia + lavando
          ? html`
            <div class="acciones">
              ${
                sucia > 0 &&
                boton(
                  las(sucia, 'Meter la sucia en la lavadora', 'Meter las # sucias en la lavadora'),
                  toque('arm-lavar'),
                  { clase: 'suave' },
                )
              }
              ${
                lavando > 0 &&
                boton(
                  las(lavando, 'Recoger la de la lavadora', 'Recoger las # de la lavadora'),
                  toque('arm-recoger'),
                  { clase: 'suave' },
                )
              }
            </div>
          `
          : html`<p class="hint">Todo limpio.</p>`
      }
    </section>
  `;
}

function final(p: Prenda): Html | false {
  const estado = p.estado ?? 'limpia';
  return estado === 'limpia' ? p.favorita && ESTRELLA : html`<span class="pill">${esc(estado)}</span>`;
}

export function vistaPrendas(): Html {
  const enUso = prendas().filter(({ retirada }) => !retirada);
  const grupos = porClave(enUso, p => tipoDeLaPrenda(p).parte);
  const nombre = (parte: string) => D.prendas_tipos?.partes.find(({ id }) => id === parte)?.nombre ?? parte;
  return html`
    ${botonAnadir('Añadir una prenda', toque('nueva-prenda'))}
    ${tarjetaColada()}
    <div class="tablero">
      ${[...grupos].map(
        ([parte, suyas]) =>
          html`
            <section class="pila">
              <h3 class="grupo">${esc(nombre(parte))} (${suyas.length})</h3>
              <div class="card">
                ${lista(
                  suyas.map(p =>
                    filaPrenda(
                      p,
                      `${queEs(p)} · ${p.usos.length ? puestas(p.usos.length) : 'sin estrenar'}`,
                      final(p),
                      destelloDe(`pr:${p.id}`),
                    ),
                  ),
                )}
              </div>
            </section>
          `,
      )}
    </div>
  `;
}
