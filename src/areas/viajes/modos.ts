// A date that is not like its weekday: the line that says so, and the sheet that marks it.

import { boton, campo, chip, D, hoja, S, toque } from '../../cascara';
import { festivoDe, MODOS } from '../../nucleo/agenda/jornada';
import { fechaLarga } from '../../nucleo/fechas';
import { esc, mayuscula } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { ModoId } from '../../nucleo/tipos/casa';
import { etModo, modoDelDia, modosVivos, textoModoDia } from '../comida/servicios';

/** For a marked day, what it is; nothing for one like its weekday. */
export function lineaModoHoy(iso: string): Html {
  const modo = modoDelDia(iso);
  if (!modo) return NADA;
  const festivo = modo === 'libre' && !S.tipoDia[iso] && festivoDe(D.festivos, iso);
  const que = festivo ? `Festivo (${festivo}), o sea día libre` : etModo(modo);
  return html`
    <div class="card-cab">
      <p class="hint">${esc(`${que}: ${textoModoDia(iso)}.`)}</p>
      ${boton('Cambiar', toque('abrir-modo-dia', { iso }), { clase: 'mini ghost' })}
    </div>
  `;
}

/** What a kind of day changes, in words. */
export function descModo(modo: ModoId): string {
  const { minutos_cocina: minutos, libre, tupper } = modosVivos()[modo] ?? {};
  const partes = [
    minutos !== undefined && `${minutos} min de cocina`,
    libre !== undefined && (libre ? 'día libre para la casa' : 'casa de día normal'),
    tupper !== undefined && (tupper ? 'con tupper en lo que suele llevarlo' : 'sin tupper'),
  ].filter(Boolean);
  return partes.join(', ') || 'lo de su día de la semana';
}

export function hojaModoDia(iso: string) {
  const festivo = festivoDe(D.festivos, iso);
  const actual = modoDelDia(iso);
  hoja(
    mayuscula(fechaLarga(iso)),
    'La semana tipo dice lo de siempre; esto, lo de ese día.',
    html`
      ${festivo && html`<p class="hint">Festivo: ${esc(festivo)}. Sin decir nada cuenta como día libre.</p>`}
      <div class="chips">
        ${MODOS.map(modo => chip(esc(etModo(modo)), toque('modo-dia', { iso, id: modo }), modo === actual))}
        ${chip(esc('Como siempre'), toque('modo-dia', { iso, id: 'normal' }), !actual)}
      </div>
      ${campo(
        'md-hasta',
        'Hasta (si son varios días)',
        html`<input type="date" id="md-hasta" min="${esc(iso)}" max="9999-12-31">`,
        esc(
          'En blanco, solo este día. Con una fecha, todos los días hasta ella — unas vacaciones del 22 al 31 son un solo toque.',
        ),
      )}
      ${MODOS.map(modo => html`<p class="hint"><b>${esc(etModo(modo))}</b>: ${esc(descModo(modo))}</p>`)}
      <p class="hint">Lo que significa cada uno se ajusta en Hoy → Semana tipo → Tu trabajo.</p>
    `,
  );
}
