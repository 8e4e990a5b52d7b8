import { boton, fila, icoSeguro, lista, modulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { animoDe, tieneAlgo } from '../../nucleo/hogar/cuaderno';
import { type Html, html, NADA } from '../../nucleo/html';

const TOPE = 220;
/** By whole characters: an emoji is never cut in two. */
function comienzo(texto: string): string {
  const letras = [...texto];
  return letras.length > TOPE ? `${letras.slice(0, TOPE).join('').trimEnd()}…` : texto;
}

export function resumenDiario(): string {
  const n = Object.keys(S.diario).length;
  if (!n) return 'Todavía sin entradas';
  return `${cuantos(n, 'entrada', 'entradas')} · ${S.diario[hoyISO()]?.texto ? 'hoy escrito' : 'hoy sin escribir'}`;
}

export function tarjetaDiario(): Html {
  if (!modulo('diario')) return NADA;
  const entrada = S.diario[hoyISO()];
  const escrito = tieneAlgo(entrada);
  const animo = animoDe(entrada?.animo);
  const dias = Object.values(S.diario).filter(tieneAlgo).length;
  const fotos = entrada?.fotos?.length ?? 0;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('diario', { tam: 20 })}El diario</h3>
        ${dias > 0 && html`<span class="hint">${esc(cuantos(dias, 'día', 'días'))}</span>`}
      </div>
      ${
        escrito
          ? lista([
              fila(esc(comienzo(entrada?.texto?.trim() || 'Sin texto')), {
                guia:
                  animo &&
                  html`
                    <span role="img" aria-label="${esc(animo.nombre)}">
                      ${icoSeguro(animo.icono, { tam: 20 })}
                    </span>
                  `,
                detalle: fotos > 0 && esc(cuantos(fotos, 'foto', 'fotos')),
              }),
            ])
          : html`<p class="hint">Cómo ha ido el día. Luego se puede imprimir todo junto como un cuaderno.</p>`
      }
      <div class="acciones">
        ${boton(escrito ? 'Seguir escribiendo' : 'Escribir', toque('escribir-diario'), { clase: 'mini suave' })}
        ${dias > 0 && boton('Hacer el cuaderno', toque('cuaderno'), { clase: 'mini ghost' })}
      </div>
    </section>
  `;
}
