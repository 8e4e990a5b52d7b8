// The sheet of one meal: everything that can be done with it, and the dishes that fit.

import { chip, equipoDe, fila, hoja, pon, producto, receta, recetas, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { viajaBien } from '../../nucleo/cocina/cocina';
import { porReceta } from '../../nucleo/comida/congelador';
import {
  antelacionDe,
  ET_HUECO,
  esComponente,
  esPrincipal,
  MAX_MAS,
  macrosDe,
  SIN_PRISA,
} from '../../nucleo/comida/planificador';
import { difDias, fechaCorta, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num, sinTildes } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { desvioLegible, distanciaMacros, porRacion } from '../../nucleo/similitud';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { tengoEnCasa, urgeGastar } from '../despensa/servicios';
import { candidatas, congeladorLibre } from './contexto';
import { componentesDe, conMas, ET_PAPEL, esHabitual, loComenTodos } from './hogar';
import { esTupper, tipoConAgenda } from './jornada';
import { objetivoDelHueco, objetivosDia, REPARTO } from './objetivos';
import { esFijado } from './plan';
import { notaVetosDia } from './textos';

/** The most accompaniments one can add by hand. */
const TOPE_MAS = MAX_MAS + 2;

const boton = (clase: string, icono: string, texto: string, tap: Html, puesto?: boolean): Html =>
  html`
    <button
      type="button"
      class="btn ${esc(clase)}"${puesto !== undefined && html` aria-pressed="${esc(puesto)}"`}
      ${tap}
    >
      ${icono && ico(icono, { tam: 16 })} ${esc(texto)}
    </button>
  `;

export function hojaElegirPlato(iso: string, h: HuecoId) {
  const celda = S.plan[iso]?.[h];
  const hoy = hoyISO();
  const tupper = esTupper(iso, h);
  const tipo = tipoConAgenda(iso);
  const vetos = notaVetosDia(iso).slice(3);
  const aqui = { iso, h };
  const porVenir = iso >= hoy && !celda?.comido;
  const sub = [
    `Ese día tienes unos ${tipo.minutos_cocina} minutos para cocinar.`,
    tipo.ajustado && 'Menos de lo normal: tienes el día cargado en la agenda.',
    tupper && 'Es de tupper: primero lo que viaja bien.',
    vetos && `Ese día hay invitados: solo lo que pueden comer (${vetos}).`,
  ];
  hoja(
    `${ET_HUECO[h]} del ${fechaCorta(iso)}`,
    sub.filter(Boolean).join(' '),
    html`
      <div class="acciones">
        ${boton('suave', 'fuera', 'Como fuera', toque('fuera', aqui))}
        ${boton('suave', '', 'Dejar en blanco', toque('vaciar-hueco', aqui))}
      </div>
      ${
        porVenir && !celda?.fuera && boton('ancho', 'repetir', 'Otra cosa aquí', toque('rehacer-hueco', aqui))
      }
      <div class="acciones">
        ${boton('suave', 'repetir', 'Rehacer el día', toque('rehacer-dia', { iso }))}
        ${boton('suave', '', 'Con lo que hay', toque('rehacer-dia-despensa', { iso }))}
      </div>
      ${
        esPrincipal(h) &&
        boton(
          'suave ancho',
          'tupper',
          tupper ? 'Es de tupper: ya no' : 'Marcar de tupper',
          toque('tupper-hueco', aqui),
          tupper,
        )
      }
      ${celda?.r && loDeAhora(iso, h, celda)}
      ${esPrincipal(h) && delCongelador(iso, h)}
      ${listaDePlatos(iso, h, tupper, tipo.minutos_cocina)}
    `,
  );
}

function loDeAhora(iso: string, h: HuecoId, celda: HuecoPlan): Html {
  const aqui = { iso, h };
  const hoy = hoyISO();
  const comido = !!celda.comido;
  const fijable = !celda.sobras || celda.congelada;
  const plato = receta(celda.r);
  return html`
    ${
      iso <= hoy &&
      boton('suave ancho', 'check', comido ? 'No lo comí' : 'Lo comí', toque('comido', aqui), comido)
    }
    ${fila(esc(plato?.nombre ?? 'Receta que ya no existe'), {
      detalle: html`Ahora mismo${esFijado(celda) && esc(' · fijado')}`,
      mandos:
        fijable &&
        boton(
          'mini suave',
          '',
          celda.fijo ? 'Dejar de fijar' : 'Fijar este plato',
          toque('fijar-plato', aqui),
          !!celda.fijo,
        ),
    })}
    ${
      plato &&
      iso >= hoy &&
      !comido &&
      boton('suave ancho', 'repetir', 'Cambiarlo de sitio', toque('cambiar-sitio', aqui))
    }
    ${plato && !comido && bloqueMas(iso, h, celda)}
  `;
}

function delCongelador(iso: string, h: HuecoId): Html {
  const libres = congeladorLibre();
  const hay = porReceta(S.congelador, hoyISO()).filter(({ r }) => libres.has(r));
  if (!hay.length) return NADA;
  return html`
    <h3 class="grupo">Del congelador</h3>
    <div class="chips">
      ${hay.map(({ r }) =>
        chip(
          html`
            ${ico('despensa', { tam: 14 })} ${esc(receta(r)?.nombre ?? r)} · ${esc(
              cuantos(libres.get(r)!.raciones, 'ración', 'raciones'),
            )}
          `,
          toque('poner-congelado', { iso, h, id: r }),
        ),
      )}
    </div>
  `;
}

function listaDePlatos(iso: string, h: HuecoId, tupper: boolean, minutos: number): Html {
  const objetivo = objetivoDelHueco(iso, h);
  const urge = urgeGastar();
  const platos = candidatas(h, SIN_PRISA, iso).map(r => ({
    r,
    deSiempre: esHabitual(r.id, h),
    viaja: tupper && viajaBien(r),
    gasta: r.ingredientes.some(({ p }) => Object.hasOwn(urge, p)),
    lejos: distanciaMacros(r, objetivo),
  }));
  platos.sort(
    (a, b) =>
      Number(b.deSiempre) - Number(a.deSiempre) ||
      Number(b.viaja) - Number(a.viaja) ||
      Number(b.gasta) - Number(a.gasta) ||
      a.lejos - b.lejos,
  );
  const faltan = Math.max(0, difDias(hoyISO(), iso));
  return html`
    <div class="lista platos">
      ${platos.map(({ r, deSiempre, viaja, gasta }) => {
        const antes = antelacionDe(r, tengoEnCasa);
        const pill = (texto: string, tono = '') => html`<span class="pill ${esc(tono)}">${esc(texto)}</span>`;
        return fila(esc(r.nombre), {
          tap: html`data-fijar="0" ${toque('poner-plato', { iso, h, id: r.id })}`,
          detalle: html`
            <span class="pills">
              <span class="pill${r.minutos <= minutos && esc(' verde')}">
                ${ico('reloj', { tam: 13 })}
                ${r.minutos} min
              </span>
              ${antes > faltan && pill(`pide ${cuantos(antes, 'día', 'días')} de antelación`, 'rojo')}
              ${pill(`${num(porRacion(r).prot)} g prot.`)}
              ${pill(desvioLegible(r, objetivo))}
              ${deSiempre && pill('de siempre')}
              ${viaja && pill('viaja bien')}
              ${gasta && pill('gasta lo que caduca', 'rojo')}
              ${!!r.usa_base?.length && pill('de la base')}
            </span>
          `,
        });
      })}
    </div>
  `;
}

/** What goes beside the dish. */
export function bloqueMas(iso: string, h: HuecoId, celda: HuecoPlan): Html {
  const puestas = (celda.mas ?? []).flatMap(({ r }, n) => {
    const plato = receta(r);
    return plato ? [{ plato, n }] : [];
  });
  return html`
    <h3 class="grupo">Además</h3>
    <div class="chips">
      ${puestas.map(({ plato, n }) =>
        chip(
          html`${esc(plato.nombre)} ${ico('cerrar', { tam: 12 })}`,
          toque('quitar-mas', { iso, h, n: String(n) }),
          undefined,
          `Quitar ${plato.nombre}`,
        ),
      )}
      ${
        puestas.length < TOPE_MAS &&
        chip(html`${ico('mas', { tam: 12 })} Añadir algo`, toque('anadir-mas', { iso, h }))
      }
    </div>
    <p class="hint">
      ${
        puestas.length
          ? html`${num(macrosDe(celda, receta).kcal)} kcal en total, ${esc(conMas(celda))}.`
          : esc('Una ensalada, una pieza de fruta, el pan: lo que va al lado del plato.')
      }
    </p>
  `;
}

/** What could be added beside the dish of a slot. */
export function hojaAnadirMas(iso: string, h: HuecoId) {
  const celda = S.plan[iso]?.[h];
  const plato = receta(celda?.r);
  if (!celda || !plato) return;
  const yaEstan = new Set([plato.id, ...(celda.mas ?? []).map(({ r }) => r)]);
  const cabe = (r: Receta) =>
    !yaEstan.has(r.id) && !r.base && !S.gustos[r.id]?.no && loComenTodos(r, iso) && r.equipo.every(equipoDe);
  const acompanan = componentesDe(h).filter(cabe);
  const otras = recetas()
    .filter(r => !esComponente(r) && cabe(r))
    .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
  const ahora = macrosDe(celda, receta).kcal;
  const pide = objetivosDia(iso).kcal * (REPARTO()[h] ?? 0.25);
  const filaMas = (r: Receta): Html => {
    const kcal = Math.round(porRacion(r).kcal);
    return fila(esc(r.nombre), {
      tap: toque('poner-mas', { iso, h, id: r.id }),
      detalle: html`
        <span class="pills">
          <span class="pill${ahora + kcal <= 1.1 * pide && esc(' verde')}">+${num(kcal)} kcal</span>
          ${
            esComponente(r)
              ? r.papel && html`<span class="pill">${esc(ET_PAPEL[r.papel])}</span>`
              : html`<span class="pill">${ico('reloj', { tam: 13 })}${r.minutos} min</span>`
          }
        </span>
      `,
    });
  };
  const con = conMas(celda);
  hoja(
    `Añadir a ${ET_HUECO[h].toLowerCase()} del ${fechaCorta(iso)}`,
    `${plato.nombre}${con && ` ${con}`}: ${num(ahora)} kcal. ${pide ? `El hueco pide unas ${num(pide)}.` : ''}`,
    html`
      ${
        !!acompanan.length &&
        html`<h3 class="grupo">Acompañamientos</h3><div class="lista">${acompanan.map(filaMas)}</div>`
      }
      <h3 class="grupo">Cualquier receta</h3>
      <div class="busca">
        ${ico('lupa', { tam: 20 })}
        <input
          type="search"
          id="busca-mas"
          placeholder="Buscar en el recetario"
          aria-label="Buscar en el recetario"
          autocomplete="off"
        >
      </div>
      <div class="lista" id="lista-mas">
        ${otras.slice(0, 15).map(filaMas)}
        ${otras.length > 15 && html`<p class="hint">Y ${otras.length - 15} más: busca por nombre.</p>`}
      </div>
    `,
  );
  V.listaMas = { otras, fila: filaMas };
}

/** Typing in the search of that sheet. */
export function buscarMas({ value }: HTMLInputElement) {
  if (!V.listaMas) return;
  const { otras, fila: filaMas } = V.listaMas;
  const texto = sinTildes(value).trim();
  const tiene = (nombre: string) => sinTildes(nombre).includes(texto);
  const hay = otras.filter(r => tiene(r.nombre) || r.ingredientes.some(({ p }) => tiene(producto(p).nombre)));
  pon(
    'lista-mas',
    hay.length
      ? html`
        ${hay.slice(0, 30).map(filaMas)}
        ${hay.length > 30 && html`<p class="hint">Y ${hay.length - 30} más: afina la búsqueda.</p>`}
      `
      : html`<p class="hint">Nada con eso.</p>`,
  );
}
