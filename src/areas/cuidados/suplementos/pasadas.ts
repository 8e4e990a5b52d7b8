// What was taken on other days, to write it down late.

import { campo, chip, fila, hoja, lista, toque, V } from '../../../cascara';
import { difDias, fechaClara, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import type { Suplemento } from '../../../nucleo/tipos/cuidados';
import { apuntada, eraDescanso, losQueTomas, nombreCorto, suplSinApuntar, tocaba } from './estado';

const SEMANA = 7;

function nombreDelDia(iso: string, hoy: string): string {
  const cerca = ['Ayer', 'Anteayer'][difDias(iso, hoy) - 1];
  return cerca ? `${cerca} · ${fechaClara(iso, hoy)}` : mayuscula(fechaClara(iso, hoy, { larga: true }));
}

function bloqueDia(iso: string, hoy: string, suplementos: readonly Suplemento[]): Html {
  const tocaban = suplementos.filter(s => tocaba(s, iso));
  const tomados = tocaban.filter(({ id }) => apuntada(id, iso)).length;
  return fila(esc(nombreDelDia(iso, hoy)), {
    fin: tocaban.length > 0 && esc(`${tomados}/${tocaban.length}`),
    bajo: html`
      <div class="chips" role="group" aria-label="${esc(nombreDelDia(iso, hoy))}">
        ${suplementos.map(s =>
          chip(
            esc(nombreCorto(s) + (eraDescanso(s.id, iso) ? ' · descanso' : '')),
            toque('tomado', { id: s.id, iso }),
            apuntada(s.id, iso),
          ),
        )}
        ${
          suplSinApuntar(iso).length > 1 &&
          chip(esc('Todo'), toque('tomado-dia', { iso }), undefined, 'Marcar todo lo de ese día')
        }
      </div>
    `,
  });
}

/** `dia`: one further back than a week, chosen in the sheet itself. */
export function hojaTomasPasadas(dia?: string) {
  const hoy = hoyISO();
  if (dia && dia < hoy) V.tomasDia = dia;
  const tope = sumaDias(hoy, -SEMANA - 1);
  const suelto = V.tomasDia && V.tomasDia <= tope ? V.tomasDia : '';
  const dias = Array.from({ length: SEMANA }, (_, i) => sumaDias(hoy, -1 - i));
  const suplementos = losQueTomas();
  hoja(
    'Tomas de otros días',
    'Lo que tomaste cada día. Cuenta para la adherencia y la racha.',
    html`
      ${
        suplementos.length
          ? lista((suelto ? [suelto, ...dias] : dias).map(iso => bloqueDia(iso, hoy, suplementos)))
          : html`
            <p class="hint">No tomas ninguno todavía: márcalos primero en Salud → Cuidados → Suplementos.</p>
          `
      }
      ${campo(
        'tomas-fecha',
        'Otro día más atrás',
        html`<input type="date" id="tomas-fecha" max="${esc(tope)}" value="${esc(suelto)}">`,
      )}
      <p class="hint">
        Toca para marcar o desmarcar; «Todo» marca lo que faltaba de ese día. Se guarda al momento.
      </p>
    `,
  );
}
