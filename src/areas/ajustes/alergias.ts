// What is never put on the menu.

import {
  type Ctx,
  comparte,
  filaInterruptor,
  guardar,
  hayCasa,
  invalidar,
  lista,
  recetas,
  S,
  toast,
  toque,
} from '../../cascara';
import { ALERGENOS, etAlergeno } from '../../nucleo/comida/dieta';
import { cuantos, enPlural, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Alergeno } from '../../nucleo/tipos/comida';
import { platosDelPlanCon } from '../ajustesComida/servicios';
import { alergenosDeReceta } from '../comida/servicios';

/** The menu is never redone behind the user's back: it may be bought already. */
export const REHACER = { accion: 'rehacer-menu', texto: 'Rehacer el menú' };

/** How many dishes each allergen takes away, over the recipes there are today. */
function recetasCon(): Map<Alergeno, number> {
  const cuentas = new Map<Alergeno, number>();
  for (const receta of recetas())
    if (!receta.base) for (const id of alergenosDeReceta(receta)) cuentas.set(id, (cuentas.get(id) ?? 0) + 1);
  return cuentas;
}
const llevan = (n = 0) => (n ? cuantos(n, 'receta lleva', 'recetas llevan') : 'Ninguna receta lo lleva');

export function tarjetaAlergias(): Html {
  const cuentas = recetasCon();
  const vetados = S.perfil.alergias ?? [];
  return html`
    <section class="card" id="perfil-alergias">
      <h3>Alergias</h3>
      <p class="hint">
        Lo que marques aquí no se propone nunca: es la única regla del planificador que no admite excepción ni empate. Cada receta que llegue con una actualización entra ya vetada, sin que tengas que abrirla.
      </p>
      ${
        hayCasa() &&
        comparte('menu') &&
        html`
          <p class="hint">
            Compartís el menú, y las alergias son de cada uno: para que tampoco se propongan desde el móvil de quien vive contigo, hay que marcarlas también allí.
          </p>
        `
      }
      ${lista(
        ALERGENOS.map(({ id, nombre }) =>
          filaInterruptor(
            html`${toque('alergia', { id })} aria-label="Vetar ${esc(nombre)}"`,
            vetados.includes(id),
            nombre,
            llevan(cuentas.get(id)),
          ),
        ),
      )}
    </section>
  `;
}

export function vetarAlergeno({ id }: Ctx) {
  if (!id) return;
  const alergeno = id as Alergeno;
  const nombre = etAlergeno(alergeno);
  const antes = S.perfil.alergias ?? [];
  const estaba = antes.includes(alergeno);
  S.perfil.alergias = estaba ? antes.filter(uno => uno !== alergeno) : [...antes, alergeno];
  guardar();
  invalidar('aj-perfil', 'comida', 'hoy', 'compra');
  if (estaba) {
    toast(`${nombre}: ya no se veta`);
    return;
  }
  // Gluten vetado, soja vetada, huevos vetados.
  const o = enPlural(nombre) ? 'os' : nombre.endsWith('a') ? 'a' : 'o';
  const n = platosDelPlanCon(alergeno);
  const enElMenu = n
    ? `${cuantos(n, `plato del menú l${o} lleva`, `platos del menú l${o} llevan`)}: rehaz los días que quieras`
    : `El menú de ahora no l${o} lleva`;
  toast(`${nombre} vetad${o}. ${enElMenu}`, n ? { boton: REHACER } : {});
}
