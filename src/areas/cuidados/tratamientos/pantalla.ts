// What a doctor prescribed: what is due today, and how far each treatment has come.

import { botonAnadir, fila, lista, modulo, pon, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { fechaClara, horaAhora, hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA, une } from '../../../nucleo/html';
import { activos, adherencia, type TomaTratamiento } from '../../../nucleo/salud/botiquin';
import { type GrupoTomas, MOMENTOS_SUPL } from '../../../nucleo/salud/tomas';
import type { Tratamiento } from '../../../nucleo/tipos/cuidados';
import { otraHora } from '../../viajes/servicios';
import { botiquin, deAntes, destelloDeToma, OTRA_HORA, porTomar, tomasComoSeViven } from '../botiquin/estado';
import { cuandoToca, diaDeLaNoche, filaToma, type GrupoDelDia, grupoDeTomas } from '../tomas';

const abre = ({ id }: Tratamiento) => toque('ver-tratamiento', { id });

const DE_ANTES = 'Toma anterior a apuntarlo: márcala solo si la tomaste';

function gruposDeTomas(grupos: readonly GrupoDelDia<GrupoTomas<TomaTratamiento>>[]): Html[] {
  return grupos.map(grupo => {
    const { m, iso, dentro } = grupo;
    const tarde = porTomar(grupo).length > 0 && cuandoToca(iso, m.id, m.hora) < Date.now();
    return grupoDeTomas(
      grupo,
      tarde,
      dentro.map(({ t, hecho }) =>
        filaToma({
          nombre: t.que,
          hecha: hecho,
          detalle: une([!hecho && deAntes(t, iso, m) && esc(DE_ANTES), esc(t.notas)], esc(' · ')),
          destello: destelloDeToma(t.id, m.id),
          tap: toque('toma-trat', { id: t.id, iso, k: m.id }),
        }),
      ),
    );
  });
}

/** The doses of a day to tick; nothing on a day without any. */
function tarjetaTomas(iso: string, titulo: string, icono: string): Html {
  const grupos = modulo('botiquin') ? tomasComoSeViven(iso) : [];
  if (!grupos.length) return NADA;
  const faltan = grupos.flatMap(porTomar).length;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
        <span class="hint">${esc(faltan ? `${faltan} sin tomar` : 'al día')}</span>
      </div>
      ${otraHora(hoyISO(), horaAhora()) && html`<p class="hint">${esc(OTRA_HORA)}.</p>`}
      ${gruposDeTomas(grupos)}
    </section>
  `;
}
export const tarjetaTratamientosHoy = (iso: string): Html => tarjetaTomas(iso, 'Tratamiento', 'botiquin');

const tomasDichas = (t: Tratamiento, hoy: string): string => {
  const cuenta = adherencia(t, hoy);
  return cuenta ? `${cuenta.tomadas} de ${cuantos(cuenta.posibles, 'toma', 'tomas')}` : '';
};

function filaEnCurso(t: Tratamiento, hoy: string): Html {
  const momentos = MOMENTOS_SUPL.filter(m => t.momentos.includes(m.id)).map(m => m.corto);
  const quedan = adherencia(t, hoy)?.quedan;
  const resta = quedan === 1 ? 'último día' : quedan ? cuantos(quedan, 'día más', 'días más') : '';
  return fila(esc(t.que), {
    tap: abre(t),
    guia: ico('salud', { tam: 20 }),
    detalle: html`
      ${esc(momentos.join(', '))} · ${esc(t.hasta ? `hasta el ${fechaClara(t.hasta)}` : 'sin fecha de fin')}
      <br>
      ${esc([tomasDichas(t, hoy), resta].filter(Boolean).join(' · '))}
    `,
    abre: true,
  });
}

const filaAcabado = (t: Tratamiento, hoy: string): Html =>
  fila(esc(t.que), {
    tap: abre(t),
    detalle: esc(
      [[t.desde, t.hasta].map(dia => fechaClara(dia, hoy, { tramo: true })).join(' — '), tomasDichas(t, hoy)]
        .filter(Boolean)
        .join(' · '),
    ),
    clase: 'vacia',
    abre: true,
  });

const grupoDe = (titulo: string, filas: readonly Html[]): Html =>
  filas.length
    ? html`<section><h3 class="grupo">${esc(titulo)}</h3><div class="card">${lista(filas)}</div></section>`
    : NADA;

const ACABADOS = 6;

export function renderTratamientos() {
  const hoy = hoyISO();
  const todos = botiquin().tratamientos;
  // After midnight, last night's last dose may still be taken.
  const enCurso = todos.filter(t => [diaDeLaNoche(), hoy].some(dia => activos([t], dia).length));
  const empiezan = todos.filter(t => !t.archivado && t.desde > hoy);
  const acabados = todos
    .filter(t => t.archivado)
    .slice(-ACABADOS)
    .reverse();
  pon(
    'tratamientos-cuerpo',
    html`
      ${botonAnadir('Apuntar un tratamiento', toque('nuevo-tratamiento'))}
      <div class="tablero">
        ${
          !enCurso.length &&
          !empiezan.length &&
          html`
            <section class="card">
              <h3>${ico('reloj', { tam: 20 })}Lo que te han mandado</h3>
              <p class="hint">
                Un antibiótico de siete días, dos tomas al día: apúntalo con lo que dice el prospecto y sale en Hoy a sus horas mientras dure, con aviso si lo pides. Al acabar se archiva solo. La app no propone ningún tratamiento.
              </p>
            </section>
          `
        }
        ${
          enCurso.length > 0 &&
          html`
            <section class="card">
              <div class="card-cab"><h3>En curso</h3><span class="hint">${enCurso.length}</span></div>
              ${lista(enCurso.map(t => filaEnCurso(t, hoy)))}
            </section>
          `
        }
        ${tarjetaTomas(hoy, 'Hoy', 'check')}
        ${grupoDe(
          'Empiezan',
          empiezan.map(t =>
            fila(esc(t.que), { tap: abre(t), detalle: esc(`desde el ${fechaClara(t.desde)}`), abre: true }),
          ),
        )}
        ${grupoDe(
          'Acabados',
          acabados.map(t => filaAcabado(t, hoy)),
        )}
      </div>
    `,
  );
}
