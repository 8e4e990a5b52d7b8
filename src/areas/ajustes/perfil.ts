import {
  $,
  campoNumero,
  filaInterruptor,
  type Grupo,
  grave,
  guardar,
  invalidar,
  lista,
  modulo,
  modulosVisibles,
  opcionesDeGrupo,
  pon,
  S,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { esc, leerNumero } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Dieta } from '../../nucleo/tipos/comida';
import { REHACER, tarjetaAlergias } from './alergias';
import { modulos } from './modulos';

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
  atributo: `data-${string}`,
  etiqueta: string,
  pares: readonly (readonly [string, string])[],
  elegido: string,
): Html =>
  html`
    <div class="seg de-dos" id="${esc(id)}" role="group" aria-label="${esc(etiqueta)}">
      ${opcionesDeGrupo(atributo, pares, elegido)}
    </div>
  `;

const quienEres = (): Html => html`
  <section class="card">
    <h3>Quién eres</h3>
    <p class="hint">
      Solo se usa para afinar los objetivos de comida y para ofrecerte el registro del ciclo. No sale de aquí salvo que entres con tu cuenta, y entonces viaja contigo a cualquier móvil.
    </p>
    ${seg('seg-genero', 'data-genero', 'Género', GENEROS, S.perfil.genero ?? '')}
    ${campoNumero({ id: 'perfil-nacimiento', etiqueta: 'Año de nacimiento', valor: Number(S.perfil.nacimiento) || null, entero: true, ejemplo: '1990' })}
    <p class="hint">
      Qué comes. Cambia lo que la app te dice de la B12 y del hierro, que en dieta vegana dejan de ser opcionales.
    </p>
    ${seg('seg-dieta', 'data-dieta', 'Qué comes', DIETAS, S.perfil.dieta ?? '')}
  </section>
`;

const tarjetaModulos = (): Html => html`
  <section class="card">
    <h3>Módulos</h3>
    <p class="hint">
      Enciende solo lo que uses. Con todo apagado la app es la de siempre: comida, casa, compra y agenda.
    </p>
    ${lista(
      modulosVisibles().map(({ id, icono, nombre, de }) =>
        filaInterruptor(toque('modulo', { id }), modulo(id), nombre, de, ico(icono, { tam: 20 })),
      ),
    )}
  </section>
`;

export function renderPerfil() {
  pon(
    $('#aj-perfil .pantalla-cuerpo'),
    html`<div class="tablero">${quienEres()}${tarjetaAlergias()}${tarjetaModulos()}</div>`,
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
  const anio = Math.round(leerNumero(value) ?? 0);
  if (anio > 0 && anio < 100) grave('Pon el año con sus cuatro cifras');
  S.perfil.nacimiento = anio >= 1920 && anio <= 2020 ? String(anio) : '';
  guardar();
  invalidar('comida');
}
