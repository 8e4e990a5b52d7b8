// The week on screen: seven days, a row a meal.

import { boton, botonIcono, fila, periodo, plegable, pon, receta, rotulo, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { enSuDia } from '../../nucleo/cocina/sesion';
import { etiquetaPorcion } from '../../nucleo/comida/macros';
import { ET_HUECO, esPrincipal, HUECOS } from '../../nucleo/comida/planificador';
import { DIAS, diaSemana, fechaCorta, hoyISO, sumaDias } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { chipPreguntar } from '../asistente/servicios';
import { avisoRecetarioHTML } from './escasez';
import { comensales, comensalesDelDia } from './hogar';
import { esTupper } from './jornada';
import { filaMesaCorta } from './mesaCorta';
import { porRehacer, semanaPlaneada } from './plan';
import { diasDe7, esFijado, hayMenu, lunesVista, nutriDia, todoFuera } from './planeado';
import { lineaAlergias, tarjetaResumen } from './resumen';
import { notaVetosDia, porQueNoEse } from './textos';
import { haraLaSesion } from './vispera';

export const bloqueSemana: Html = html`
  <div id="nav-semana" class="juntos"></div>
  <div class="tablero">
    <div id="hitos-comida"></div>
    <div id="semana-resumen"></div>
    <div id="mes-comer"></div>
    <div id="temporada"></div>
  </div>
  <div id="semana" class="semana-dias ancha"></div>
  <div class="acciones">
    ${boton('Generar otra semana', html`id="btn-otra-semana" ${toque('regenerar-semana')}`, { clase: 'suave' })}
    ${boton('Pasar a la lista de la compra', toque('compra-desde-plan'))}
  </div>
`;

export function renderSemana() {
  const lunes = lunesVista();
  const proxima = V.semana > 0;
  const titulo = `${proxima ? 'La que viene' : 'Esta semana'} · ${fechaCorta(lunes)} – ${fechaCorta(sumaDias(lunes, 6))}`;
  pon(
    'nav-semana',
    html`
      ${periodo(html`<span id="semana-titulo">${esc(titulo)}</span>`, {
        de: 'semana',
        antes: proxima && toque('semana-atras'),
        despues: !proxima && toque('semana-adelante'),
      })}
      ${lineaAlergias(lunes)}
    `,
  );

  const sinMenu = proxima && !hayMenu(lunes);
  const aMedias = proxima && !semanaPlaneada(lunes);
  const otra = document.getElementById('btn-otra-semana');
  if (otra) otra.hidden = sinMenu;
  pon('semana-resumen', sinMenu ? tarjetaSinMenu(lunes) : tarjetaResumen(lunes));
  pon(
    'semana',
    sinMenu
      ? NADA
      : html`
        ${aMedias && tarjetaSinMenu(lunes, 'Todavía hay días sin menú')}
        ${losDias(lunes)}
        ${chipPreguntar('¿Qué ceno hoy y cómo lo preparo?')}
      `,
  );
}

/** The days gone by fold away, so that today comes first. */
function losDias(lunes: string): Html {
  const hoy = hoyISO();
  const pasados = diasDe7(lunes).filter(iso => iso < hoy);
  const nombres = [pasados[0], pasados.at(-1)].map(iso => iso && DIAS[diaSemana(iso)]);
  return html`
    ${plegable({
      clave: 'semana-pasada',
      etiqueta: 'Lo que ya pasó',
      resumen: pasados.length > 1 ? `De ${nombres.join(' a ')}` : `El ${nombres[0]}`,
      seccion: 'comida',
      html: html`${pasados.map(bloqueDia)}`,
    })}
    ${diasDe7(lunes)
      .filter(iso => iso >= hoy)
      .map(bloqueDia)}
  `;
}

const tarjetaSinMenu = (lunes: string, dice = 'Todavía no hay menú'): Html =>
  html`
    <section class="card">
      <h3>${ico('agenda', { tam: 20 })} La semana que viene</h3>
      <p class="hint">
        ${esc(dice)} <b>del ${esc(
          fechaCorta(lunes),
        )} al ${esc(fechaCorta(sumaDias(lunes, 6)))}</b>. Hazlo ahora y podrás comprar y preparar la ${esc(enSuDia('sesión del domingo', S.sesion?.dia))} con ello ya decidido.
      </p>
      ${avisoRecetarioHTML()}
      ${boton('Hacer el menú de esos días', toque('planear-semana'), { clase: 'ancho' })}
    </section>
  `;

function bloqueDia(iso: string): Html {
  const dia = DIAS[diaSemana(iso)]!;
  const { kcal, prot } = nutriDia(iso);
  const hoy = hoyISO();
  const fuera = todoFuera(iso);
  const clases = ['card dia', iso === hoy && 'hoy', iso < hoy && 'pasado', fuera && 'fuera'];
  const n = comensalesDelDia(iso);
  const vetos = notaVetosDia(iso).slice(3);
  return html`
    <section class="${esc(clases.filter(Boolean).join(' '))}">
      <header>
        <h3>${esc(dia)} ${Number(iso.slice(8))}</h3>
        <small class="dia-n">${num(kcal)} kcal · ${num(prot)} g</small>
        ${
          n !== comensales() &&
          html`<small class="pill"${vetos && html` title="${esc(vetos)}"`}>${n}${vetos && esc(' ·')}</small>`
        }
        ${botonIcono('gente', `Cuántos coméis el ${dia}`, toque('quien-come', { iso }), 15)}
        ${porRehacer(iso).length > 0 && botonIcono('repetir', `Rehacer el ${dia}`, toque('rehacer-dia', { iso }), 15)}
      </header>
      <div class="lista platos">${filaMesaCorta(iso)}${HUECOS.map(hueco => ranura(iso, hueco))}</div>
    </section>
  `;
}

/** One meal: a tap opens everything that can be done with it; the small buttons, its recipe and its lunchbox. */
export function ranura(iso: string, hueco: HuecoId): Html {
  const celda = S.plan[iso]?.[hueco];
  const plato = receta(celda?.r);
  const [texto, marcas, botones] = celda?.fuera
    ? deFuera(iso, celda)
    : plato
      ? dePlato(iso, hueco, celda!, plato)
      : ([
          celda?.r ? 'Receta que ya no existe' : 'Sin plan',
          ico('mas', { tam: 15 }),
          chipTupper(iso, hueco),
        ] as const);
  const clases = [
    'comida baja',
    esPrincipal(hueco) && 'principal',
    (!plato || celda?.fuera) && 'vacia',
    celda?.comido && 'hecha',
  ];
  return fila(esc(texto), {
    tap: toque('elegir-plato', { iso, h: hueco }),
    guia: rotulo(ET_HUECO[hueco]),
    detalle: marcas,
    mandos: botones,
    clase: clases.filter(Boolean).join(' '),
  });
}

const comido = (texto: string): Html => html`${ico('check', { tam: 13 })}${esc(texto)}`;

function deFuera(iso: string, celda: HuecoPlan) {
  const porque = porQueNoEse(iso, celda);
  const marcas = [
    porque && html`<em class="urge">${esc(porque)}</em>`,
    html`${ico('fuera', { tam: 15 })}${celda.porHabitual && esc(' en el trabajo')}`,
    celda.comido && comido(''),
  ];
  return [celda.nombre || 'Fuera de casa', une(marcas, esc(' · ')), NADA] as const;
}

function dePlato(iso: string, hueco: HuecoId, celda: HuecoPlan, plato: Receta) {
  const porque = porQueNoEse(iso, celda);
  const marcas = [
    porque && html`<em class="urge">${esc(porque)}</em>`,
    celda.comido && comido(' comido'),
    esFijado(celda) && esc('fijado'),
    comoSeHace(iso, celda, plato),
    !esPrincipal(hueco) && esTupper(iso, hueco) && esc('tupper'),
    (celda.porcion ?? 1) > 1 && esc(etiquetaPorcion(celda.porcion)),
    !!celda.mas?.length && html`+${celda.mas.length}`,
  ];
  const ver = botonIcono(
    'info',
    `Ver la receta de ${plato.nombre}`,
    toque('ver-receta', { id: plato.id }),
    18,
  );
  return [plato.nombre, une(marcas, esc(' · ')), html`${ver}${chipTupper(iso, hueco)}`] as const;
}

function comoSeHace(iso: string, celda: HuecoPlan, { minutos, ajena }: Receta): Html {
  const con = (icono: string, texto: Html) =>
    html`<span class="unido">${ico(icono, { tam: 14 })} ${texto}</span>`;
  if (celda.congelada) return con('repetir', html`<span class="congelado">congelado</span>`);
  if (celda.sobras) return con('repetir', esc('sobras'));
  if (celda.cocinado) return con('olla', esc('de la sesión'));
  if (haraLaSesion(iso, celda)) return con('olla', esc('en la sesión'));
  return ajena ? NADA : con('reloj', esc(`${minutos}′`));
}

export function chipTupper(iso: string, hueco: HuecoId): Html {
  if (!esPrincipal(hueco)) return NADA;
  const va = esTupper(iso, hueco);
  const como = va ? 'de tupper, tocar para quitarlo' : 'marcar de tupper';
  return html`
    <button
      type="button"
      class="btn-ico tupper"
      aria-pressed="${esc(va)}"
      ${toque('tupper-hueco', {
        iso,
        h: hueco,
      })}
      aria-label="${esc(ET_HUECO[hueco])} del ${esc(fechaCorta(iso))}: ${esc(como)}"
    >
      ${ico('tupper', { tam: 16 })}
    </button>
  `;
}
