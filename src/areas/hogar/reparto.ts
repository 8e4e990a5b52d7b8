// Who carries how much of the housework. Nobody is shown it before asking, and nothing is shared out before it is accepted.

import {
  type Acciones,
  boton,
  botonGuardar,
  campoNumero,
  cerrarHoja,
  fila,
  grave,
  guardar,
  hoja,
  invalidar,
  lista,
  mutar,
  nombreMiembro,
  numeroDe,
  pieFijo,
  recordar,
  S,
  toast,
  toque,
  uids,
  V,
} from '../../cascara';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { DE_TODOS } from '../../nucleo/nube/hogar';
import * as reparto from '../../nucleo/nube/hogar/reparto';
import { laTienenTodos, tareaDe, tareasDeTodos, tareasOrdenadas } from '../tareas/servicios';
import { fueraHoy } from '../viajes/servicios';
import { persona, yo } from './personas';

const minutos = (n: number): string => cuantos(n, 'minuto', 'minutos');

/** The shares agreed, while they are not equal. */
const partesDelHogar = (): reparto.PorUid | null => {
  const { partes } = S.reparto;
  return reparto.aPartesIguales(partes, uids()) ? null : partes;
};

function textoPartes(): string {
  const partes = partesDelHogar();
  if (!partes) return 'A partes iguales';
  const cientos = reparto.porcentajes(partes, uids());
  return uids()
    .map(uid => `${uid === yo() ? 'Tú' : nombreMiembro(uid)} ${cientos[uid]} %`)
    .join(' · ');
}

const tareasVivas = () =>
  tareasOrdenadas()
    .map(({ t }) => t)
    .filter(laTienenTodos);
/** What each did between two days, whatever became of the task since. */
const hechos = (desde: string, hasta: string) =>
  reparto.minutosHechos(tareasDeTodos(), S.hechasPor, uids(), { desde, hasta });

function textoDesvio(desvio: number): string {
  const que = partesDelHogar() ? 'su parte' : 'la media';
  if (!desvio) return `justo en ${que}`;
  return `${num(Math.abs(desvio))} min por ${desvio > 0 ? 'encima' : 'debajo'} de ${que}`;
}

const filaMinutos = (uid: string, detalle: string, n: number): Html =>
  fila(esc(persona(uid)), { detalle: esc(detalle), fin: html`<b class="importe">${num(n)} min</b>` });

function hechoEstaSemana(): Html {
  const hoy = hoyISO();
  const porUid = Object.entries(hechos(sumaDias(hoy, -6), hoy) ?? {});
  if (!porUid.some(([, n]) => n > 0)) return NADA;
  return html`
    <h4 class="grupo">Hecho esta semana</h4>
    ${lista(porUid.map(([uid, n]) => filaMinutos(uid, n ? 'marcadas por esta persona' : 'nada marcado', n)))}
  `;
}

function elBalance(): Html {
  const carga = reparto.cargaPorPersona(tareasVivas(), S.asignaciones, uids());
  const balance = reparto.balance(carga, partesDelHogar());
  if (!balance)
    return html`
      <p class="hint">
        Todavía no hay nada repartido, así que no hay reparto que enseñar. Toca el chip de cualquier tarea para decir de quién es — o deja que la app proponga un reparto de las que no tienen dueño.
      </p>
    `;
  const { porUid, desvio, diferencia, sinDuenio } = balance;
  return html`
    ${lista(
      Object.entries(porUid)
        .sort(([, a], [, b]) => b - a)
        .map(([uid, n]) => filaMinutos(uid, textoDesvio(desvio[uid] ?? 0), n)),
    )}
    <p class="hint">
      ${esc(
        diferencia
          ? `Entre el que más y el que menos hay ${minutos(diferencia)}.`
          : 'Los minutos repartidos están iguales.',
      )}
      ${
        sinDuenio > 0 &&
        html` Quedan ${esc(minutos(sinDuenio))} sin dueño, que no se reparten a ojo: son de todos hasta que alguien diga lo contrario.`
      }
    </p>
    ${hechoEstaSemana()}
  `;
}

export const bloqueBalance = (): Html =>
  html`
    <section class="pila">
      <h3 class="grupo">El reparto</h3>
      <div class="card">
        <h3>Quién lleva cuánto</h3>
        ${lista([
          fila(esc('Cuánto le toca a cada uno'), {
            tap: toque('partes-casa'),
            detalle: esc(textoPartes()),
            abre: true,
          }),
        ])}
        ${
          V.balance
            ? elBalance()
            : html`
              <p class="hint">
                Cuánto tiempo de casa lleva cada uno con lo que hay repartido ahora mismo. Se mide en minutos, no en tareas: bajar la basura y limpiar la cocina a fondo no son lo mismo.
              </p>
              ${boton('Ver el reparto', toque('ver-balance'), { clase: 'suave ancho' })}
            `
        }
        ${boton('Repartir lo que no tiene dueño', toque('repartir'), { clase: 'ghost ancho' })}
      </div>
    </section>
  `;

/** What the open sheet proposes: it is applied as it was shown. */
let _reparto: Record<string, string> | null = null;

function notaPropuesta(ayer: reparto.PorUid | null, fuera: boolean): string {
  return [
    'Es una propuesta: nada cambia hasta que la aceptes, y después cada tarea se puede volver a pasar con su chip.',
    Object.values(ayer ?? {}).some(n => n > 0) &&
      'Cuenta lo hecho ayer: quien más hizo ayer recibe menos hoy.',
    fuera && 'Estás de viaje, así que no entras en el reparto.',
  ]
    .filter(Boolean)
    .join(' ');
}

export function hojaReparto() {
  const hoy = hoyISO();
  const [ayer, fuera] = [hechos(sumaDias(hoy, -1), sumaDias(hoy, -1)), fueraHoy(hoy)];
  const tareas = tareasVivas();
  _reparto = reparto.sugerirReparto(tareas, uids(), {
    asignaciones: S.asignaciones,
    compensa: ayer,
    partes: partesDelHogar(),
    fuera: fuera ? [yo()] : [],
  });
  if (!_reparto) {
    hoja(
      'Repartir',
      '',
      html`
        <p class="hint">No hay nada que repartir: o ya tienen dueño todas, o no hay con quién repartirlas.</p>
      `,
    );
    return;
  }
  const pares = Object.entries(_reparto);
  const grupo = (quien: string): Html => {
    const leTocan = pares.flatMap(([id, uid]) => (uid === quien ? (tareaDe(id) ?? []) : []));
    const total = leTocan.reduce((suma, t) => suma + t.minutos, 0);
    return html`
      <section>
        <h3 class="grupo">${esc(persona(quien))} · ${num(total)} min</h3>
        ${lista(leTocan.map(({ nombre, minutos: n }) => fila(esc(nombre), { fin: html`<small>${num(n)} min</small>`, clase: 'baja' })))}
      </section>
    `;
  };
  hoja(
    'Repartir lo que no tiene dueño',
    `${cuantos(pares.length, 'tarea', 'tareas')} · ${
      partesDelHogar() ? 'según la parte de cada uno, en minutos' : 'se igualan los minutos, no el número'
    }`,
    html`
      ${[...new Set(pares.map(([, uid]) => uid))].map(grupo)}
      <p class="hint">${esc(notaPropuesta(ayer, fuera))}</p>
      ${botonGuardar(toque('repartir-ok'), 'Repartirlas así')}
    `,
  );
}

function aceptarReparto() {
  const aceptada = _reparto;
  _reparto = null;
  if (aceptada) {
    // Undone, they are everybody's again, and the other phones hear of it.
    const deTodos = Object.fromEntries(Object.keys(aceptada).map(id => [id, DE_TODOS]));
    S.asignaciones = { ...deTodos, ...S.asignaciones };
    mutar('el reparto', ['asignaciones'], ['hoy', 'casa', 'mod-hogar'], () => {
      S.asignaciones = { ...S.asignaciones, ...aceptada };
    });
    V.balance = true;
    toast(cuantos(Object.keys(aceptada).length, 'tarea repartida', 'tareas repartidas'), {
      conDeshacer: true,
    });
  }
  cerrarHoja();
}

const campoDe = (uid: string) => `parte-${uid}`;

export function hojaPartes() {
  const cientos = reparto.porcentajes(S.reparto.partes, uids());
  hoja(
    'Cuánto le toca a cada uno',
    'Lo decide la casa: vale para todos los móviles',
    html`
      <p class="hint">
        No todo el mundo puede poner lo mismo: una jornada larga, turnos, un hijo que empieza a ayudar. El reparto y el balance miden contra esto, en minutos.
      </p>
      <div class="campos">
        ${uids().map(uid =>
          campoNumero({
            id: campoDe(uid),
            etiqueta: `${persona(uid)} (%)`,
            valor: cientos[uid],
            entero: true,
          }),
        )}
      </div>
      ${pieFijo(html`
  ${boton('A partes iguales', toque('partes-iguales'), { clase: 'ghost' })}
  ${boton('Guardar', toque('partes-ok'))}
`)}
    `,
  );
}

function ponerPartes(partes: reparto.PorUid) {
  recordar('las partes', ['reparto'], ['casa', 'mod-hogar']);
  S.reparto = { partes, cuando: new Date().toISOString() };
  guardar();
  invalidar('casa', 'mod-hogar');
  cerrarHoja();
  toast(textoPartes(), { conDeshacer: true });
}

function guardarPartes() {
  const partes = Object.fromEntries(
    uids().flatMap(uid => {
      const parte = Math.round(numeroDe(campoDe(uid)) ?? 0);
      return parte > 0 ? [[uid, parte]] : [];
    }),
  );
  if (!Object.keys(partes).length)
    return grave('Pon al menos una parte mayor que cero', campoDe(uids()[0] ?? ''));
  // For three equal parts the sheet offers 34, 33 and 33: saved as they stand, they are still equal.
  const iguales = reparto.porcentajes(null, uids());
  ponerPartes(uids().every(uid => partes[uid] === iguales[uid]) ? {} : partes);
}

export const accionesReparto: Acciones = {
  'ver-balance': () => {
    V.balance = true;
    invalidar('mod-hogar');
  },
  repartir: hojaReparto,
  'repartir-ok': aceptarReparto,
  'partes-casa': hojaPartes,
  'partes-ok': guardarPartes,
  'partes-iguales': () => ponerPartes({}),
};
