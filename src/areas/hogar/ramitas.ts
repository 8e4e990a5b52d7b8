// The twigs on the screen, how this device settles those of its own user, and what they are spent on.

import {
  type Acciones,
  boton,
  type Ctx,
  cerrarHoja,
  comparte,
  D,
  fila,
  grave,
  guardar,
  hayCasa,
  hayDatos,
  hoja,
  icoSeguro,
  invalidar,
  lista,
  mutar,
  S,
  toast,
  toque,
  uids,
} from '../../cascara';
import { tareasOrdenadas as ordenadas } from '../../nucleo/casa/tareas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { DE_TODOS } from '../../nucleo/nube/hogar';
import * as ramitas from '../../nucleo/nube/ramitas';
import type { ApunteRamita } from '../../nucleo/tipos/hogar';
import { haySesion } from '../cuenta/servicios';
import { duenioDe, historia, tareaDe, tareasDeTodos, tareasOrdenadas } from '../tareas/servicios';
import { persona, yo } from './personas';

export const ramitasOn = (): boolean => hayCasa() && comparte('ramitas');
export const apuntesRamitas = (): ApunteRamita[] => S.ramitas?.apuntes ?? [];
const canjes = (): ramitas.Canje[] => D.canjes?.canjes ?? [];
const canjeDe = (id?: string) => canjes().find(canje => canje.id === id);
const nombreCanje = (id = ''): string => canjeDe(id)?.nombre ?? id;

const enRamitas = (n: number): string => `${num(n)} ${Math.abs(n) === 1 ? 'ramita' : 'ramitas'}`;

/** How each task stood on a day that is over, by what is known now. */
const estadosTareasEn = (iso: string): ramitas.EstadoPasado[] =>
  ordenadas(tareasDeTodos(), { ...historia(), hoy: iso }).map(({ t: { id }, e: { estado, vence } }) => ({
    id,
    estado,
    vence,
    hecha: !!S.tareas[id]?.hechas?.includes(iso),
  }));

/**
 * Notes the twigs that this device's user earned and lost on the days that are over. Only after reading the home: what
 * the others did counts in the average, and an entry is never corrected.
 */
export function liquidarRamitas() {
  // Without the others' ticks one would seem to have done it all.
  if (!hayDatos() || !haySesion() || !ramitasOn() || !comparte('tareas')) return;
  const apuntes = apuntesRamitas();
  const liquidados = ramitas.liquidar(apuntes, {
    tareas: tareasDeTodos(),
    hechasPor: S.hechasPor,
    estadosDe: estadosTareasEn,
    asignaciones: S.asignaciones,
    uids: uids(),
    uid: yo(),
    hoy: hoyISO(),
  });
  if (liquidados === apuntes) return;
  S.ramitas = { ...S.ramitas, apuntes: [...liquidados] };
  guardar();
  invalidar('mod-hogar');
}

function porQue({ por, que = '' }: ApunteRamita): string {
  if (por === 'exceso') return 'por hacer más de tu parte';
  if (por === 'canje') return `canjeó ${nombreCanje(que).toLowerCase()}`;
  return `se dejó caer ${minuscula(tareaDe(que)?.nombre ?? que)}`;
}

const ULTIMAS = 8;

function loUltimo(): Html | false {
  const ultimas = ramitas.resumen(apuntesRamitas(), { n: ULTIMAS });
  return (
    ultimas.length > 0 &&
    html`
      <h4 class="grupo">Lo último</h4>
      ${lista(
        ultimas.map(apunte =>
          fila(esc(persona(apunte.uid)), {
            detalle: esc(`${fechaClara(apunte.iso)} · ${porQue(apunte)}`),
            fin:
              apunte.n > 0
                ? html`<b class="importe">+${num(apunte.n)}</b>`
                : html`<span class="hint">${num(apunte.n)}</span>`,
          }),
        ),
      )}
    `
  );
}

export function bloqueRamitas(): Html {
  const saldos = ramitasOn() && ramitas.saldos(apuntesRamitas(), uids());
  if (!saldos) return NADA;
  return html`
    <section class="pila">
      <h3 class="grupo">Las ramitas</h3>
      <div class="card">
        <h3>Lo que trae cada uno</h3>
        ${lista(
          Object.entries(saldos).map(([uid, n]) =>
            fila(esc(persona(uid)), { fin: html`<b class="importe">${esc(enRamitas(n))}</b>` }),
          ),
        )}
        <p class="hint">
          Una ramita por cada diez minutos de casa por encima de la media del día, hasta cinco al día; y una menos por cada tarea tuya que se quedó sin hacer estando urgente. Cada móvil apunta las suyas.
        </p>
        ${boton('Canjear ramitas', toque('ramitas-canjear'), { clase: 'suave ancho' })}
        ${loUltimo()}
      </div>
    </section>
  `;
}

export function hojaCanjes() {
  const tengo = ramitas.saldos(apuntesRamitas(), uids())?.[yo()] ?? 0;
  hoja(
    'Canjear ramitas',
    `Tienes ${tengo === 1 ? '1 ramita' : `${num(tengo)} ramitas`}`,
    html`
      ${lista(
        canjes().map(({ id, nombre, de, coste, icono }) =>
          fila(esc(nombre), {
            tap: html`${toque('ramitas-canje-ok', { id })}${coste > tengo && html` disabled`}`,
            guia: icoSeguro(icono, { tam: 20 }),
            detalle: esc(de),
            fin: html`<b class="importe">${num(coste)}</b>`,
          }),
        ),
      )}
      <p class="hint">
        Lo que se canjea es un acuerdo entre quienes vivís aquí: la app solo lleva la cuenta. «Librarte de una tarea» es el único que hace algo: pasa una de las tuyas a ser de la casa.
      </p>
    `,
  );
}

const LIBRARSE = 'librarse';

export function hojaLibrarse() {
  const mias = tareasOrdenadas().filter(({ t }) => duenioDe(t.id) === yo());
  hoja(
    '¿De cuál te libras?',
    'Pasa a ser de la casa: la hace quien pase',
    mias.length
      ? lista(
          mias.map(({ t: { id, nombre, minutos, icono } }) =>
            fila(esc(nombre), {
              tap: toque('ramitas-librar', { id }),
              guia: icoSeguro(icono, { tam: 20 }),
              detalle: html`${num(minutos)} min`,
            }),
          ),
        )
      : html`<p class="hint">No tienes ninguna tarea asignada de la que librarte.</p>`,
  );
}

function aplicarCanje(canjeId?: string, tareaId?: string) {
  const canje = canjeDe(canjeId);
  const apunte = ramitas.canjear(apuntesRamitas(), yo(), canje, hoyISO(), Math.random);
  if (!canje || !apunte) return grave('No te llegan las ramitas');
  mutar('el canje', ['ramitas', 'asignaciones'], ['hoy', 'casa', 'mod-hogar', 'mod-ocio'], () => {
    S.ramitas = { ...S.ramitas, apuntes: [...apuntesRamitas(), apunte] };
    if (tareaId) S.asignaciones = { ...S.asignaciones, [tareaId]: DE_TODOS };
  });
  cerrarHoja();
  toast(`${canje.nombre}: ${num(-apunte.n)} ramitas menos`, { conDeshacer: true });
}

export const accionesRamitas: Acciones = {
  'ramitas-canjear': hojaCanjes,
  'ramitas-canje-ok': ({ id }: Ctx) => (id === LIBRARSE ? hojaLibrarse() : aplicarCanje(id)),
  'ramitas-librar': ({ id }: Ctx) => aplicarCanje(LIBRARSE, id),
};
