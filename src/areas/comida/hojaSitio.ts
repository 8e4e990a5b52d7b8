// Where a dish goes: the sheet that moves one of the plan, and the one that puts a recipe on a day.

import { chip, fila, hoja, lista, receta, S, toque, V } from '../../cascara';
import { ET_HUECO, elHueco, esComponente, esDeHueco } from '../../nucleo/comida/planificador';
import { fechaCorta, hoyISO, lunesDe, sumaDias } from '../../nucleo/fechas';
import { esc, mayuscula, minuscula, tras } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId, HuecoPlan } from '../../nucleo/tipos/comida';
import { huecosDe, huecosParaPoner } from './hogar';
import { diasDe7, hayMenu, lunesBase, lunesVista } from './planeado';

/** The days still to come of a week, and of the next one once it has a menu. */
function diasPorDelante(lunes: string): string[] {
  const proximo = sumaDias(lunesBase(), 7);
  const semanas = [lunes, ...(lunes < proximo && hayMenu(proximo) ? [proximo] : [])];
  return semanas.flatMap(diasDe7).filter(iso => iso >= hoyISO());
}

interface Sitio {
  iso: string;
  h: HuecoId;
  ahora: string;
  tap: Html;
  no?: boolean;
  puesto?: boolean;
}
const elegirSitio = (dias: readonly string[], sitiosDe: (iso: string) => Sitio[], nada: string): Html => {
  const filas = dias.flatMap(iso => {
    const sitios = sitiosDe(iso);
    if (!sitios.length) return [];
    return fila(esc(mayuscula(fechaCorta(iso))), {
      bajo: html`
        <div class="chips">
          ${sitios.map(({ h, ahora, tap, no, puesto }) =>
            chip(
              html`${esc(ET_HUECO[h])}${ahora && html`<small> · ${esc(ahora)}</small>`}`,
              html`${tap}${no && esc(' disabled')}`,
              puesto,
              `${ET_HUECO[h]}${ahora && ` · ${ahora}`}, el ${fechaCorta(iso)}`,
            ),
          )}
        </div>
      `,
    });
  });
  return filas.length ? lista(filas) : html`<p class="hint">${esc(nada)}</p>`;
};

const queHay = (celda: HuecoPlan | null | undefined): string => {
  if (celda?.fuera) return 'fuera';
  return celda?.r ? minuscula(receta(celda.r)?.nombre ?? '') : 'sin plan';
};

export function hojaCambiarSitio(iso: string, h: HuecoId) {
  const plato = receta(S.plan[iso]?.[h]?.r);
  if (!plato) return;
  V.swap = { iso, hueco: h };
  const sitiosDe = (dia: string): Sitio[] =>
    huecosParaPoner(plato)
      .filter(hueco => dia !== iso || hueco !== h)
      .map(hueco => {
        const celda = S.plan[dia]?.[hueco];
        const desplazado = celda?.fuera ? undefined : receta(celda?.r);
        const noCabe = !!desplazado && !esDeHueco(desplazado, h);
        const ahora = celda?.comido && !celda.fuera ? 'comido' : queHay(celda);
        return {
          iso: dia,
          h: hueco,
          ahora: noCabe ? `${ahora} (no es de ${ET_HUECO[h].toLowerCase()})` : ahora,
          tap: toque('intercambiar-ok', { iso: dia, h: hueco }),
          no: !!celda?.fuera || !!celda?.comido || noCabe,
        };
      });
  hoja(
    `${plato.nombre}: ¿a qué hueco?`,
    `Lo que haya ahí pasa ${tras('a', elHueco(h))} del ${fechaCorta(iso)}. Los dos quedan fijados.`,
    elegirSitio(diasPorDelante(lunesDe(iso)), sitiosDe, 'No quedan huecos por delante.'),
  );
}

export function hojaPonerlaDia(id: string) {
  const plato = receta(id);
  if (!plato) return;
  const nombre = minuscula(plato.nombre);
  const acompana = esComponente(plato);
  const sitiosDe = (iso: string): Sitio[] =>
    (acompana ? huecosDe(plato) : huecosParaPoner(plato)).map(h => {
      const celda = S.plan[iso]?.[h];
      const sitio = { iso, h, ahora: queHay(celda) };
      if (!acompana) return { ...sitio, tap: toque('poner-plato', { iso, h, id }) };
      const yaEsta = !!celda?.mas?.some(({ r }) => r === id);
      return {
        ...sitio,
        ahora: yaEsta ? `${sitio.ahora} · ya lo lleva` : sitio.ahora,
        tap: toque('poner-mas', { iso, h, id }),
        no: !celda?.r || !!celda.fuera || !!celda.comido || yaEsta,
        puesto: yaEsta,
      };
    });
  hoja(
    acompana ? `¿A qué comida va ${nombre}?` : `¿Qué día ${nombre}?`,
    acompana
      ? 'Se añade al plato que haya en ese hueco, sin quitarlo.'
      : 'Sustituye lo que haya en ese hueco y se queda fijada. Las raciones son las de la ficha.',
    elegirSitio(
      diasPorDelante(V.panel === 'casa' ? lunesVista() : lunesBase()),
      sitiosDe,
      'No quedan días por delante en esta semana.',
    ),
  );
}
