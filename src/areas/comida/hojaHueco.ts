// The sheet of one meal: everything that can be done with it, and the dishes that fit.

import { boton, botonIcono, chip, fila, hoja, lista, plegable, receta, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { viajaBien } from '../../nucleo/cocina/cocina';
import { porReceta } from '../../nucleo/comida/congelador';
import { antelacionDe, ET_HUECO, esPrincipal, SIN_PRISA } from '../../nucleo/comida/planificador';
import { difDias, fechaCorta, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import { desvioLegible, distanciaMacros, porRacion } from '../../nucleo/similitud';
import type { HuecoId, HuecoPlan } from '../../nucleo/tipos/comida';
import { tengoEnCasa, urgeGastar } from '../despensa/servicios';
import { candidatas, congeladosPara } from './contexto';
import { basesDe, esHabitual } from './hogar';
import { bloqueMas } from './hojaMas';
import { esTupper, tipoConAgenda } from './jornada';
import { notaMesa } from './mesa';
import { objetivoDelHueco } from './objetivos';
import { porRehacer } from './plan';
import { esFijado } from './planeado';
import { notaVetosDia } from './textos';

export function hojaElegirPlato(iso: string, h: HuecoId) {
  const celda = S.plan[iso]?.[h];
  const hoy = hoyISO();
  const tupper = esTupper(iso, h);
  const tipo = tipoConAgenda(iso);
  const vetos = notaVetosDia(iso).slice(3);
  const aqui = { iso, h };
  const porVenir = iso >= hoy && !celda?.comido;
  const comido = html`${toque('comido', aqui)} aria-pressed="${esc(!!celda?.comido)}"`;
  const sub = [
    `Ese día tienes unos ${tipo.minutos_cocina} minutos para cocinar.`,
    tipo.ajustado && 'Menos de lo normal: tienes el día cargado en la agenda.',
    tupper && 'Es de tupper: primero lo que viaja bien.',
    notaMesa(iso) && `${notaMesa(iso)}.`,
    vetos && `Ese día hay invitados: solo lo que pueden comer (${vetos}).`,
  ];
  hoja(
    `${ET_HUECO[h]} del ${fechaCorta(iso)}`,
    sub.filter(Boolean).join(' '),
    html`
      ${!!celda?.r && loDeAhora(celda)}
      <div class="acciones">
        ${porVenir && !celda?.fuera && boton('Otra cosa aquí', toque('rehacer-hueco', aqui), { icono: 'repetir' })}
        ${
          !!celda?.r &&
          iso <= hoy &&
          boton(celda.comido ? 'No lo comí' : 'Lo comí', comido, { clase: 'suave', icono: 'check' })
        }
      </div>
      ${!!receta(celda?.r) && !celda?.comido && bloqueMas(iso, h, celda!)}
      ${plegable({
        clave: 'hueco-mas',
        etiqueta: 'Más opciones',
        resumen: 'comer fuera, moverlo, el día entero',
        html: loDemas(iso, h, celda, tupper),
      })}
      ${esPrincipal(h) && delCongelador(iso, h)}
      <h3 class="grupo">En su lugar</h3>
      ${listaDePlatos(iso, h, tupper, tipo.minutos_cocina)}
    `,
  );
}

/** The dish that is there now. */
function loDeAhora(celda: HuecoPlan): Html {
  const plato = receta(celda.r);
  return html`
    <div class="lista platos">
      ${fila(esc(plato?.nombre ?? 'Receta que ya no existe'), {
        detalle: une(
          [
            esc('Ahora mismo'),
            plato && !plato.ajena && !celda.fuera && esc(`${plato.minutos} min`),
            esFijado(celda) && esc('fijado'),
          ],
          esc(' · '),
        ),
        mandos:
          plato &&
          botonIcono('info', `Ver la receta de ${plato.nombre}`, toque('ver-receta', { id: plato.id })),
        clase: 'toca',
      })}
    </div>
  `;
}

/** What is asked for less often, a row each. */
function loDemas(iso: string, h: HuecoId, celda: HuecoPlan | null | undefined, tupper: boolean): Html {
  const aqui = { iso, h };
  const opcion = (icono: string, texto: string, accion: string) =>
    fila(esc(texto), {
      tap: toque(accion, accion.startsWith('rehacer-dia') ? { iso } : aqui),
      guia: ico(icono, { tam: 20 }),
      clase: 'baja',
    });
  const movible = !!receta(celda?.r) && iso >= hoyISO() && !celda?.comido;
  const fijable = !!celda?.r && (!celda.sobras || celda.congelada);
  const cambia = porRehacer(iso).length > 0;
  return lista([
    opcion('fuera', 'Como fuera', 'fuera'),
    esPrincipal(h) && opcion('tupper', tupper ? 'Es de tupper: ya no' : 'Marcar de tupper', 'tupper-hueco'),
    fijable && opcion('check', celda.fijo ? 'Dejar de fijar' : 'Fijar este plato', 'fijar-plato'),
    movible && opcion('agenda', 'Cambiarlo de sitio', 'cambiar-sitio'),
    opcion('cerrar', 'Dejar en blanco', 'vaciar-hueco'),
    cambia && opcion('repetir', 'Rehacer el día', 'rehacer-dia'),
    cambia && opcion('despensa', 'Con lo que hay', 'rehacer-dia-despensa'),
  ]);
}

function delCongelador(iso: string, h: HuecoId): Html {
  const libres = congeladosPara(iso);
  const congelados = porReceta(S.congelador, hoyISO()).filter(({ r }) => libres.has(r));
  if (!congelados.length) return NADA;
  return html`
    <h3 class="grupo">Del congelador</h3>
    <div class="chips">
      ${congelados.map(({ r }) =>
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
  const ahora = S.plan[iso]?.[h]?.r;
  const otras = candidatas(h, SIN_PRISA, iso).filter(r => r.id !== ahora);
  const platos = otras.map(r => ({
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
        const tiempo = esc(`${r.minutos} min`);
        return fila(esc(r.nombre), {
          tap: html`data-fijar="0" ${toque('poner-plato', { iso, h, id: r.id })}`,
          detalle: html`
            ${une(
              [
                r.minutos > minutos ? html`<em class="urge">${tiempo}</em>` : tiempo,
                html`${num(porRacion(r).prot)} g prot.`,
                esc(desvioLegible(r, objetivo)),
                basesDe(r).length > 0 && esc('de la base'),
              ],
              esc(' · '),
            )}
            ${antes > faltan && html` ${pill(`pide ${cuantos(antes, 'día', 'días')} de antelación`, 'rojo')}`}
            ${deSiempre && html` ${pill('de siempre', 'verde')}`}
            ${viaja && html` ${pill('viaja bien', 'verde')}`}
            ${gasta && html` ${pill('gasta lo que caduca', 'ambar')}`}
          `,
        });
      })}
    </div>
  `;
}
