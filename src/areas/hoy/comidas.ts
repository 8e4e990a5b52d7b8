// What to eat today: a row a meal, whole for the one that is due, folded for the others.

import { fila, plegable, producto, S, V } from '../../cascara';
import { ico } from '../../iconos';
import { barrasMacros, fraseMacros } from '../../nucleo/comida/macros';
import { elHueco, HUECOS, yaPaso } from '../../nucleo/comida/planificador';
import { deCuando, hoyISO, minutosAhora } from '../../nucleo/fechas';
import { esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import {
  avisoDe,
  type DeManana,
  filaMesaCorta,
  nutriDia,
  objetivosDia,
  sacarParaManana,
  seComeEnCasa,
  tupperParaManana,
  visperaParaManana,
} from '../comida/servicios';
import { ejercicioDe } from '../deporte/servicios';
import { filaHueco } from './hueco';

/** The meal due now; null once all are eaten. */
export function huecoQueToca(iso: string): HuecoId | null {
  const pendientes = HUECOS.filter(hueco => !S.plan[iso]?.[hueco]?.comido);
  const ahora = minutosAhora();
  return pendientes.find(hueco => !yaPaso(hueco, ahora)) ?? pendientes.at(-1) ?? null;
}

const paraManana = ({ iso, h }: DeManana, icono: string, que: string, para: string): Html =>
  fila(esc(que), {
    guia: ico(icono, { tam: 20 }),
    detalle: html`${avisoDe(iso, h)}${esc(para)}`,
  });

/** The card "Qué comer". */
export function tarjetaComidas(): Html {
  const hoy = hoyISO();
  const celdas = HUECOS.map(hueco => S.plan[hoy]?.[hueco]);
  const porComer = celdas.some(celda => celda?.r && !celda.comido && !celda.fuera);
  // Until somebody notes what a meal out had, nobody knows what the day still lacks.
  const sinContar = celdas.filter(celda => celda?.fuera && !celda.nutricion).length;
  const toca = huecoQueToca(hoy);
  const comidas = HUECOS.filter(hueco => S.plan[hoy]?.[hueco]?.comido).length;
  const nutri = nutriDia(hoy);
  const meta = objetivosDia(hoy);
  const entrenas = ejercicioDe(hoy).length ? 'Hoy has entrenado' : 'Hoy toca entrenar';
  const frase = fraseMacros(nutri, meta, { yogur: seComeEnCasa(producto('yogur')) });
  const entreno = meta.extraKcal ? ` ${entrenas}: el objetivo sube a ${num(meta.kcal)} kcal.` : '';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('huevofrito', { tam: 20 })} Qué comer</h3>
        <span class="hint">${comidas}/${HUECOS.length}</span>
      </div>
      <div class="lista platos">
        ${filaMesaCorta(hoy)}
        ${HUECOS.map(hueco => {
          const abierta = hueco !== toca && !!V.abierto[`hueco-${hueco}`];
          return filaHueco(hoy, hueco, { compacta: hueco !== toca && !abierta, abierta });
        })}
        ${sacarParaManana().map(plato =>
          paraManana(
            plato,
            'despensa',
            `Saca del congelador ${minuscula(plato.r.nombre)}`,
            `Para ${elHueco(plato.h)} ${deCuando(plato.iso)}: a la nevera esta noche.`,
          ),
        )}
        ${tupperParaManana().map(plato =>
          paraManana(
            plato,
            'tupper',
            `Esta noche: cocina ${minuscula(plato.r.nombre)}`,
            'Para la comida de mañana, que va en tupper.',
          ),
        )}
        ${visperaParaManana().map(plato =>
          paraManana(
            plato,
            'olla',
            `Esta noche: ${minuscula(plato.r.vispera ?? '')}`,
            `Para ${elHueco(plato.h)} ${deCuando(plato.iso)}: ${minuscula(plato.r.nombre)}.`,
          ),
        )}
      </div>
      ${
        sinContar < HUECOS.length &&
        plegable({
          clave: 'hoy-macros',
          etiqueta: 'Cómo vas',
          seccion: 'hoy',
          resumen: `${porComer ? 'Previsto: ' : ''}${num(nutri.kcal)} de ${num(meta.kcal)} kcal · ${num(nutri.prot)} g de proteína`,
          html: html`
            ${barrasMacros(nutri, meta)}
            ${!sinContar && html`<p class="hint">${esc(frase + entreno)}</p>`}
          `,
        })
      }
    </section>
  `;
}
