// What is taken today: the same rows in Today and in the cares.

import { boton, botonIcono, chip, fila, lista, modulo, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { horaAhora, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { cuantos, esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { GrupoTomas } from '../../../nucleo/salud/tomas';
import type { Suplemento } from '../../../nucleo/tipos/cuidados';
import { cuandoToca, filaToma, type GrupoDelDia, grupoDeTomas } from '../tomas';
import {
  alergiaA,
  enDescanso,
  esPuntual,
  losQueTomas,
  nombreCorto,
  pendiente,
  suplComoSeVive,
  suplDe,
  suplQueTocanCambiar,
  suplSinApuntar,
  type TocaCambiar,
  type TomaSupl,
  yaApuntabaAntesDe,
} from './estado';

export const nombres = (unos: readonly Suplemento[]): string => unos.map(nombreCorto).join(', ');

export const chipVerSupl = (s: Suplemento): Html =>
  botonIcono('info', `Ver la ficha de ${nombreCorto(s)}`, toque('ver-suplemento', { id: s.id }));

const detalleDe = ({ s, hora }: TomaSupl, primera: string): Html => {
  const alergia = alergiaA(s);
  if (alergia) return html`<span class="urge">${esc(mayuscula(alergia))}</span>`;
  if (esPuntual(s)) return esc('Solo cuando haga falta');
  return esc(hora === primera ? s.dosis : `A las ${hora} · ${s.dosis}`);
};

/** Caffeine at five is paid for at night. */
const pasaDeHora = ({ s: { corte_horario: corte }, hecho }: TomaSupl, iso: string): boolean =>
  !hecho && !!corte && iso === hoyISO() && corte < horaAhora();

const filaSupl = (
  toma: TomaSupl,
  { iso, hora }: Pick<GrupoDelDia<GrupoTomas>, 'iso' | 'hora'>,
  avisa: boolean,
): Html => {
  const { id, s, hecho } = toma;
  return filaToma({
    nombre: nombreCorto(s),
    hecha: hecho,
    destello: `s:${id}`,
    mandos: chipVerSupl(s),
    tap: toque('tomado', { id, iso }),
    detalle:
      avisa && pasaDeHora(toma, iso)
        ? html`
          <span class="pronto">
            Ya pasan de las ${esc(s.corte_horario)}. Hoy mejor no, que se paga durmiendo.
          </span>
        `
        : detalleDe(toma, hora),
  });
};

export const gruposDeSupl = (grupos: readonly GrupoDelDia<GrupoTomas<TomaSupl>>[], avisa = false): Html[] =>
  grupos.map(grupo => {
    const { m, iso, dentro } = grupo;
    const tarde = dentro.some(toma => pendiente(toma) && cuandoToca(iso, m.id, toma.hora) < Date.now());
    return grupoDeTomas(
      grupo,
      avisa && tarde,
      dentro.map(toma => filaSupl(toma, grupo, avisa)),
    );
  });

function filaCambio({ id, s, e }: TocaCambiar): Html {
  const descansar = e.toca === 'descansar';
  const [hazlo, k] = descansar ? ['Empezar el descanso', 'descansando'] : ['Volver a tomarlo', 'tomando'];
  const semanas = cuantos(Math.round((e.dias ?? 0) / 7), 'semana seguida', 'semanas seguidas');
  return fila(esc(nombreCorto(s)), {
    guia: ico('aviso', { tam: 20 }),
    detalle: html`
      <span class="urge">
        ${esc(descansar ? `Llevas ${semanas}: toca descansar` : 'El descanso ha terminado')}
      </span>
    `,
    bajo: html`
      <div class="acciones">
        ${boton(hazlo, toque('supl-fase', { id, k }), { clase: 'mini suave' })}
        ${boton('Por qué', toque('ver-suplemento', { id }), { clase: 'mini ghost' })}
      </div>
    `,
  });
}

/** Those that rest, on purpose, and those whose phase is complete. A rest may end at any time, in the sheet. */
export function lineaDescansos(): Html {
  const cambian = suplQueTocanCambiar();
  const descansan = losQueTomas().filter(({ id }) => enDescanso(id));
  if (!descansan.length && !cambian.length) return NADA;
  return lista([
    descansan.length > 0 &&
      fila(esc('De descanso'), {
        guia: ico('luna', { tam: 20 }),
        detalle: esc(`${nombres(descansan)} — hoy no toca, y es a propósito.`),
        bajo: html`
          <div class="chips">
            ${descansan.map(s => chip(esc(nombreCorto(s)), toque('ver-suplemento', { id: s.id })))}
          </div>
        `,
      }),
    ...cambian.map(filaCambio),
  ]);
}

function huecosDeAyer(): Html {
  const ayer = sumaDias(hoyISO(), -1);
  const faltan = suplSinApuntar(ayer).flatMap(id => suplDe(id) ?? []);
  if (!faltan.length || !yaApuntabaAntesDe(ayer)) return NADA;
  return html`
    <p class="hint">Ayer: ${faltan.length} sin apuntar (${esc(nombres(faltan))}).</p>
    <div class="acciones">
      ${boton(`Sí me ${faltan.length > 1 ? 'las' : 'la'} tomé`, toque('tomado-dia', { iso: ayer }), { clase: 'mini suave' })}
      ${boton('Apuntar', toque('tomas-pasadas'), { clase: 'mini ghost' })}
    </div>
  `;
}

/** The card of Today; nothing when the day asks for nothing and nothing rests. */
export function tarjetaSuplHoy(iso: string): Html {
  if (!modulo('suplementos')) return NADA;
  const grupos = suplComoSeVive(iso);
  const descansos = lineaDescansos();
  if (!grupos.length && !descansos) return NADA;
  const faltan = grupos.flatMap(({ dentro }) => dentro).filter(pendiente).length;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('suplementos', { tam: 20 })}Suplementos</h3>
        <span class="hint">
          ${esc(faltan ? `${faltan} sin tomar` : grupos.length ? 'al día' : 'de descanso')}
        </span>
      </div>
      ${gruposDeSupl(grupos, true)}
      ${descansos}
      ${huecosDeAyer()}
    </section>
  `;
}
