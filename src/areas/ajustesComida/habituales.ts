// What one usually has in a slot, at home or bought at work.

import {
  $$,
  type Ctx,
  chip,
  filaCasilla,
  guardar,
  hoja,
  invalidar,
  lista,
  receta,
  rehacerHoja,
  S,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { ET_HUECO, SIN_PRISA } from '../../nucleo/comida/planificador';
import { aCents } from '../../nucleo/dinero/finanzas';
import { enCampo, esc, leerNumero, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { porRacion } from '../../nucleo/similitud';
import type { Habitual, HabitualFuera, HuecoId, Receta } from '../../nucleo/tipos/comida';
import { candidatas, componentesDe, esHabitual, habDe, habId } from '../comida/servicios';
import { hojaReceta } from '../recetario/servicios';

/* What is stored */

/** Adds a recipe to a slot's list, or takes it away; true when it is there now. */
function alternarHabitual(id: string, hueco: HuecoId): boolean {
  const antes = S.habituales[hueco] ?? [];
  const estaba = esHabitual(id, hueco);
  const ahora = estaba ? antes.filter(entrada => habId(entrada) !== id) : [...antes, id];
  if (ahora.length) S.habituales[hueco] = ahora;
  else delete S.habituales[hueco];
  guardar();
  invalidar('comida');
  return !estaba;
}

type Borrador = { r: string } & Partial<HabitualFuera>;

/** Changes an entry. While it says `fuera` it keeps its price and company; else it is a plain dish again. */
function ponerHabitualFuera(id: string, hueco: HuecoId, cambia: (entrada: Borrador) => void): Habitual {
  const vieja = habDe(id, hueco) ?? id;
  const borrador: Borrador = typeof vieja === 'string' ? { r: vieja } : { ...vieja };
  cambia(borrador);
  const nueva: Habitual = borrador.fuera ? { ...borrador, fuera: true, cuando: 'oficina' } : id;
  const lista = S.habituales[hueco] ?? [];
  S.habituales[hueco] = lista.includes(vieja)
    ? lista.map(entrada => (entrada === vieja ? nueva : entrada))
    : [...lista, nueva];
  guardar();
  invalidar('comida');
  return nueva;
}

/* The sheet that chooses */

function filaHabitualFuera({ id, nombre }: Receta, h: HuecoId): Html {
  const entrada = habDe(id, h);
  const fuera = entrada && typeof entrada !== 'string' && entrada.fuera ? entrada : null;
  const campo = `hab-${h}-${id}`;
  const bebidasYPostres = fuera ? componentesDe(h).filter(({ papel }) => papel !== 'guarnicion') : [];
  return html`
    <div class="chips">
      ${chip(
        html`${ico('fuera', { tam: 16 })}Lo compro fuera los días de oficina`,
        toque('habitual-fuera', { id, h }),
        !!fuera,
      )}
      ${bebidasYPostres.map(mas =>
        chip(
          esc(`con ${mas.nombre.toLowerCase()}`),
          toque('habitual-mas', { id, h, k: mas.id }),
          !!fuera?.mas?.includes(mas.id),
        ),
      )}
    </div>
    ${
      fuera &&
      html`
        <div class="campo">
          <label for="${esc(campo)}">Lo que cuesta<span class="solo-lector"> ${esc(nombre)}</span></label>
          <div class="con-unidad">
            <input
              type="text"
              inputmode="decimal"
              autocomplete="off"
              placeholder="—"
              id="${esc(campo)}"
              data-hab-cents="${esc(id)}"
              data-h="${esc(h)}"
              value="${esc(enCampo(fuera.cents && fuera.cents / 100))}"
            >
            <span>€</span>
          </div>
        </div>
      `
    }
  `;
}

/** `orden`: the recipes as they stood, so that a tap does not move the row under the finger. */
function hojaHabituales(h: HuecoId, orden: readonly string[] = []) {
  const platos = candidatas(h, SIN_PRISA).sort(
    (a, b) =>
      orden.indexOf(a.id) - orden.indexOf(b.id) ||
      Number(esHabitual(b.id, h)) - Number(esHabitual(a.id, h)) ||
      a.nombre.localeCompare(b.nombre, 'es'),
  );
  hoja(
    `${ET_HUECO[h]}: lo de siempre`,
    'Marca lo que sueles tomar en este hueco. Con dos o tres variantes, el menú las va rotando.',
    lista(
      platos.map(plato => {
        const deSiempre = esHabitual(plato.id, h);
        const detalle = `${plato.minutos} min · ${num(porRacion(plato).prot)} g prot.`;
        return html`
          <div>
            ${filaCasilla(toque('habitual-hoja', { id: plato.id, h }), deSiempre, plato.nombre, detalle)}
            ${deSiempre && filaHabitualFuera(plato, h)}
          </div>
        `;
      }),
    ),
  );
}

function rehacer(h: HuecoId) {
  const orden = $$('#hoja-cuerpo [data-accion="habitual-hoja"]').map(({ dataset }) => dataset.id ?? '');
  rehacerHoja(() => hojaHabituales(h, orden));
  invalidar('aj-comida');
}

/* The taps */

const nombreDe = (id: string): string => receta(id)?.nombre ?? id;
const alternar =
  (despues: (id: string, h: HuecoId) => void) =>
  ({ id = '', h }: Ctx) => {
    const hueco = h as HuecoId;
    const puesta = alternarHabitual(id, hueco);
    despues(id, hueco);
    const donde = ET_HUECO[hueco].toLowerCase();
    toast(puesta ? `${nombreDe(id)}: de siempre en ${donde}` : `Ya no es de siempre en ${donde}`);
  };

export const accionesHabituales = {
  // From the recipe's own sheet.
  habitual: alternar(id => {
    rehacerHoja(() => hojaReceta(id));
    invalidar('aj-comida');
  }),
  'habitual-hoja': alternar((_, h) => rehacer(h)),
  'elegir-habituales': ({ h }: Ctx) => hojaHabituales(h as HuecoId),
  'habitual-fuera': ({ id = '', h }: Ctx) => {
    const entrada = ponerHabitualFuera(id, h as HuecoId, habitual => {
      if (habitual.fuera) delete habitual.fuera;
      else habitual.fuera = true;
    });
    rehacer(h as HuecoId);
    const donde =
      typeof entrada === 'string'
        ? 'de siempre en casa'
        : 'los días de oficina, fuera y sin comprarla. Rehaz la semana para verlo';
    toast(`${nombreDe(id)}: ${donde}`);
  },
  'habitual-mas': ({ id = '', h, k = '' }: Ctx) => {
    ponerHabitualFuera(id, h as HuecoId, habitual => {
      const con = new Set(habitual.mas);
      if (!con.delete(k)) con.add(k);
      if (con.size) habitual.mas = [...con];
      else delete habitual.mas;
    });
    rehacer(h as HuecoId);
  },
};

export function alEscribirPrecio({ value, dataset }: HTMLInputElement) {
  const cents = aCents(leerNumero(value));
  ponerHabitualFuera(dataset.habCents ?? '', dataset.h as HuecoId, habitual => {
    if (cents > 0) habitual.cents = cents;
    else delete habitual.cents;
  });
  invalidar('aj-comida');
}
