// The freezer of cooked portions, under Compra → Congelador.

import {
  $,
  boton,
  botonGuardar,
  type Ctx,
  campoContador,
  campoLista,
  cerrarHoja,
  fila,
  guardar,
  hoja,
  invalidar,
  mutar,
  numeroDe,
  pon,
  receta,
  recetas,
  recordar,
  S,
  toast,
  toque,
  vacio,
} from '../../cascara';
import * as congelador from '../../nucleo/comida/congelador';
import { HUECOS } from '../../nucleo/comida/planificador';
import { difDias, fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html, une } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { congeladorLibre, congeladosPara, delCongelador, ponerEnHueco, porQueNo } from '../comida/servicios';
import { cambiarMenu } from '../compra/servicios';
import { rehacerReceta } from './ficha';

const SECCIONES = ['hoy', 'comida', 'compra'] as const;
const nombreDe = (id: string): string => receta(id)?.nombre ?? id;
const plural = (n: number, uno: string, varios: string): Html =>
  html`${num(n, 2)} ${esc(n === 1 ? uno : varios)}`;

/* What the user sees */

export const congeladorFijo = html`
  <p class="hint">
    Las raciones ya cocinadas que guardas. El menú las coloca en los días apurados, las más viejas primero, y te avisa la víspera para que las saques.
  </p>
  <div id="congelador"></div>
`;
const botonApuntar = (aspecto?: Parameters<typeof boton>[2]): Html =>
  boton('Apuntar raciones que ya tengas', toque('congelar-apuntar'), aspecto);

function edad(de: string): string {
  const dias = difDias(de, hoyISO());
  if (dias <= 0) return 'de hoy';
  return dias === 1 ? 'de ayer' : `la más vieja, de hace ${dias} días`;
}

/** What must not wait: portions past their time, or nearly. */
function urgencia({ raciones, pasadas, de }: congelador.ResumenCongelado): Html | false {
  if (pasadas >= raciones) return esc('lleva demasiado');
  if (pasadas) return plural(pasadas, 'lleva demasiado', 'llevan demasiado');
  const { vence, estado } = congelador.caducidad({ de }, hoyISO());
  return estado === 'pronto' && esc(`mejor antes del ${fechaClara(vence, hoyISO(), { larga: true })}`);
}

function filaCongelado(resumen: congelador.ResumenCongelado, libres: number, paraManana: boolean): Html {
  const { r: id, raciones, pasadas, de } = resumen;
  const puestas = Math.max(0, raciones - pasadas - libres);
  const urge = urgencia(resumen);
  const plato = receta(id);
  const porque = !!plato && porQueNo([plato], '');
  return fila(esc(nombreDe(id)), {
    detalle: une(
      [
        porque && html`<em class="urge">${esc(porque)}</em>`,
        plural(raciones, 'ración', 'raciones'),
        esc(edad(de)),
        puestas > 0 && plural(puestas, 'ya puesta en el menú', 'ya puestas en el menú'),
        urge && html`<b class="sale">${urge}</b>`,
      ],
      esc(' · '),
    ),
    bajo: html`
      <div class="acciones">
        ${pasadas > 0 && boton('Tirar lo pasado', toque('congelado-tirar', { id }), { clase: 'mini suave' })}
        ${paraManana && boton('Para mañana', toque('congelado-manana', { id }), { clase: 'mini suave' })}
        ${boton('Sacar una', toque('congelado-sacar', { id }), { clase: 'mini suave' })}
      </div>
    `,
  });
}

export function renderCongelador() {
  const resumenes = congelador.porReceta(S.congelador, hoyISO());
  if (!resumenes.length) {
    pon(
      'congelador',
      html`
        ${vacio('tupper', 'Nada en el congelador', esc('Cuando un plato dé más raciones de las que aguantan en la nevera, aquí es donde van. Desde la ficha de cualquier receta que congele bien puedes apuntar raciones que ya tengas guardadas.'), botonApuntar())}
      `,
    );
    return;
  }
  const libres = congeladorLibre();
  const manana = congeladosPara(sumaDias(hoyISO(), 1));
  pon(
    'congelador',
    html`
      <section class="card">
        <div class="lista platos">
          ${resumenes.map(uno => filaCongelado(uno, libres.get(uno.r)?.raciones ?? 0, manana.has(uno.r)))}
        </div>
        <p class="hint">${plural(congelador.total(S.congelador), 'ración', 'raciones')} en el congelador</p>
      </section>
      ${botonApuntar({ clase: 'suave ancho', icono: 'mas' })}
    `,
  );
}

/* What changes it */

export function meterEnCongelador(r: string, raciones: number, de = hoyISO()) {
  S.congelador = congelador.meter(S.congelador, { r, raciones, desde: hoyISO(), de });
  guardar();
  invalidar(...SECCIONES);
}

/** Takes portions out, the oldest first; false, and nothing moved, when there are not enough. */
export function sacarDelCongelador(r: string, n = 1): boolean {
  const quedan = congelador.sacar(S.congelador, r, n);
  if (!quedan) return false;
  S.congelador = quedan;
  guardar();
  invalidar(...SECCIONES);
  return true;
}

/** Puts a frozen dish in tomorrow's dinner, or lunch: where there is room, else over what nobody decided. */
export function ponerCongeladoManana(id: string) {
  const manana = sumaDias(hoyISO(), 1);
  const huecos = (['cena', 'comida'] satisfies HuecoId[]).filter(hueco => HUECOS.includes(hueco));
  const en = (hueco: HuecoId) => S.plan[manana]?.[hueco];
  const hueco =
    huecos.find(h => !en(h)?.r && !en(h)?.fuera) ?? huecos.find(h => !en(h)?.fijo && !en(h)?.fuera);
  if (!hueco) {
    toast('Mañana ya está decidido a mano: cámbialo desde Cocina');
    return;
  }
  const celda = delCongelador(manana, id);
  if (!celda) return;
  cambiarMenu('poner del congelador', () => ponerEnHueco(manana, hueco, celda));
  toast(`${nombreDe(id)}: mañana de ${hueco}. Sácalo esta noche`, { conDeshacer: true });
}

/* The taps */

export function congelarUna({ id = '' }: Ctx) {
  meterEnCongelador(id, 1);
  rehacerReceta(id);
  toast('Una ración más en el congelador');
}

export function hojaApuntar() {
  const platos = recetas()
    .filter(({ congela, base }) => congela && !base)
    .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
  hoja(
    'Apuntar raciones congeladas',
    'Lo que ya tienes guardado y la app no sabía. Cuenta desde hoy para lo que aguanta.',
    html`
      ${campoLista(
        'cg-plato',
        'Qué plato',
        platos.map(({ id, nombre }) => [id, nombre]),
      )}
      ${campoContador({ id: 'cg-raciones', etiqueta: 'Cuántas raciones', valor: 1, max: 20 })}
      ${botonGuardar(toque('congelar-n'), 'Apuntarlas')}
    `,
  );
}

export function apuntar() {
  const plato = receta($<HTMLSelectElement>('#cg-plato')?.value);
  const escritas = Math.round(numeroDe('cg-raciones') ?? 1);
  if (!plato) return;
  const n = Math.min(20, Math.max(1, escritas));
  recordar('apuntar congelado', ['congelador'], SECCIONES);
  meterEnCongelador(plato.id, n);
  cerrarHoja();
  toast(`${cuantos(n, 'ración', 'raciones')} de ${minuscula(plato.nombre)} en el congelador`, {
    conDeshacer: true,
  });
}

export function sacarUna({ id = '' }: Ctx) {
  // Looked at first, so that no undo step is left for nothing. Less than a whole one goes out as it is.
  const n = Math.min(1, congelador.raciones(S.congelador, id));
  if (!(n > 0)) return;
  recordar('sacar del congelador', ['congelador'], SECCIONES);
  sacarDelCongelador(id, n);
  toast('Sacada', { conDeshacer: true });
}

export function tirarPasadas({ id = '' }: Ctx) {
  const { lista, idas } = congelador.tirar(S.congelador, id, hoyISO());
  if (!idas) return;
  mutar('tirar del congelador', ['congelador'], SECCIONES, () => {
    S.congelador = lista;
  });
  toast(cuantos(idas, 'ración tirada', 'raciones tiradas'), { conDeshacer: true });
}
