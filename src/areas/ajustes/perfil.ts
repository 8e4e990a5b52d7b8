import {
  $,
  type Ctx,
  filaInterruptor,
  type Grupo,
  guardar,
  invalidar,
  modulo,
  pon,
  producto,
  recetas,
  S,
  toast,
  toque,
  vecinos,
} from '../../cascara';
import { ico } from '../../iconos';
import { ALERGENOS, alergenosDeReceta, etAlergeno } from '../../nucleo/comida/dieta';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Alergeno, Dieta } from '../../nucleo/tipos/comida';
import { modulos, modulosVisibles } from './modulos';

const GENEROS = [
  ['hombre', 'Hombre'],
  ['mujer', 'Mujer'],
  ['otro', 'Otro'],
  ['', 'Prefiero no decirlo'],
] as const;
const DIETAS = [
  ['', 'De todo'],
  ['pescetariano', 'Pescetariano'],
  ['vegetariano', 'Vegetariano'],
  ['vegano', 'Vegano'],
] as const;

const seg = (
  id: string,
  atributo: string,
  etiqueta: string,
  pares: readonly (readonly [string, string])[],
  elegido: string,
): Html =>
  html`
    <div class="seg de-dos" id="${esc(id)}" role="group" aria-label="${esc(etiqueta)}">
      ${pares.map(
        ([valor, texto]) =>
          html`
            <button
              type="button"${valor === elegido && html` class="on"`}
              aria-pressed="${esc(valor === elegido)}"
              ${esc(atributo)}="${esc(valor)}"
            >
              ${esc(texto)}
            </button>
          `,
      )}
    </div>
  `;

const quienEres = (): Html => html`
  <section class="card">
    <h3>Quién eres</h3>
    <p class="hint">
      Solo se usa para afinar los objetivos de comida y para ofrecerte el registro del ciclo. No sale de aquí salvo que entres con tu cuenta, y entonces viaja contigo a cualquier móvil.
    </p>
    ${seg('seg-genero', 'data-genero', 'Género', GENEROS, S.perfil.genero ?? '')}
    <div class="campo">
      <label for="perfil-nacimiento">Año de nacimiento</label>
      <input
        type="number"
        inputmode="numeric"
        id="perfil-nacimiento"
        min="1920"
        max="2020"
        placeholder="1990"
        value="${esc(S.perfil.nacimiento)}"
      >
    </div>
    <p class="hint">
      Qué comes. Cambia lo que la app te dice de la B12 y del hierro, que en dieta vegana dejan de ser opcionales.
    </p>
    ${seg('seg-dieta', 'data-dieta', 'Qué comes', DIETAS, S.perfil.dieta ?? '')}
  </section>
`;

/** How many dishes each allergen takes away, over the recipes there are today. */
function recetasCon(): Map<Alergeno, number> {
  const cuentas = new Map<Alergeno, number>();
  for (const receta of recetas())
    if (!receta.base)
      for (const id of alergenosDeReceta(receta, p => producto(p).alergenos))
        cuentas.set(id, (cuentas.get(id) ?? 0) + 1);
  return cuentas;
}
const llevan = (n = 0) =>
  n ? cuantos(n, 'receta lo lleva', 'recetas lo llevan') : 'Ninguna receta lo lleva';

function alergias(): Html {
  const cuentas = recetasCon();
  const vetados = S.perfil.alergias ?? [];
  return html`
    <section class="card">
      <h3>Alergias</h3>
      <p class="hint">
        Lo que marques aquí no se propone nunca: es la única regla del planificador que no admite excepción ni empate. Cada receta que llegue con una actualización entra ya vetada, sin que tengas que abrirla.
      </p>
      <div class="lista">
        ${ALERGENOS.map(({ id, nombre }) =>
          filaInterruptor(
            html`${toque('alergia', { id })} aria-label="Vetar ${esc(nombre)}"`,
            vetados.includes(id),
            nombre,
            llevan(cuentas.get(id)),
          ),
        )}
      </div>
    </section>
  `;
}

const tarjetaModulos = (): Html => html`
  <section class="card">
    <h3>Módulos</h3>
    <p class="hint">
      Enciende solo lo que uses. Con todo apagado la app es la de siempre: comida, casa, compra y agenda.
    </p>
    <div class="lista">
      ${modulosVisibles().map(({ id, icono, nombre, de }) =>
        filaInterruptor(toque('modulo', { id }), modulo(id), nombre, de, ico(icono, { tam: 20 })),
      )}
    </div>
  </section>
`;

export function renderPerfil() {
  pon(
    $('#aj-perfil .pantalla-cuerpo'),
    html`<div class="tablero">${quienEres()}${alergias()}${tarjetaModulos()}</div>`,
  );
}

export const gruposDePerfil: readonly Grupo[] = [
  {
    caja: 'seg-genero',
    atributo: 'data-genero',
    al: genero => {
      S.perfil.genero = genero;
      // Never the other way round: what was recorded stays, and the switch is offered again.
      if (genero === 'hombre') modulos().ciclo = false;
      guardar();
      invalidar('aj-perfil', 'ajustes', 'hoy', 'comida', 'cabecera', 'cuidados', 'todo');
    },
  },
  {
    caja: 'seg-dieta',
    atributo: 'data-dieta',
    al: dieta => {
      S.perfil.dieta = dieta as Dieta;
      guardar();
      invalidar('aj-perfil', 'comida', 'hoy');
      toast('El menú de ahora no cambia solo', { boton: REHACER });
    },
  },
];

/** The field keeps what was typed until the screen is painted again. */
export function alCambiarNacimiento({ value }: HTMLInputElement) {
  const anio = Math.round(Number(value));
  S.perfil.nacimiento = anio >= 1920 && anio <= 2020 ? String(anio) : '';
  guardar();
  invalidar('comida');
}

const REHACER = { accion: 'regenerar-semana', texto: 'Rehacer el menú' };

/** The menu is never redone behind the user's back: it may be bought already. */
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
  const n = vecinos.platosDelPlanCon?.(alergeno) ?? 0;
  const enElMenu = n
    ? `${cuantos(n, 'plato del menú lo lleva', 'platos del menú lo llevan')}: rehaz los días que quieras`
    : 'El menú de ahora no lo lleva';
  toast(`${nombre} vetado. ${enElMenu}`, n ? { boton: REHACER } : {});
}
