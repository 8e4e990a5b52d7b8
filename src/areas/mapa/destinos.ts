// Every named place of the app, in the order in which the search offers them.

import {
  $,
  $$,
  abrirPantalla,
  D,
  irA,
  irACocinar,
  irAComprar,
  irATareas,
  MODULOS,
  modulo,
  type Panel,
  recetas,
  type Tira,
  V,
} from '../../cascara';
import { sinTildes } from '../../nucleo/formato';
import { hayBote } from '../hogar/servicios';
import { hojaReceta } from '../recetario/servicios';
import { hojaTarea } from '../tareas/servicios';
import { filasModulos, irAModulo, modulosApagados } from './modulos';
import { OTRAS_PALABRAS } from './palabras';
import {
  AJUSTES_BUSCABLES,
  aMitad,
  CHIPS,
  enTuCasa,
  FIJOS,
  MAS_NOMBRES,
  NOMBRES,
  RETIRADOS,
  type Sitio,
} from './sitios';

export interface Destino {
  que: string;
  donde: string;
  ico: string;
  ir: () => unknown;
  /** The name as it is searched. */
  nombre: string;
  /** Other words that people look for it with. */
  palabras: string;
}

/** A button's own words, without the count that may hang on its icon. */
const texto = (boton: HTMLElement) =>
  [...boton.childNodes]
    .filter(nodo => nodo.nodeType === Node.TEXT_NODE)
    .map(nodo => nodo.textContent)
    .join('')
    .trim();

const TIRAS: readonly (readonly [grupo: Tira, donde: string, ir: (s: string) => void])[] = [
  ['hoy', 'Hoy', aMitad('hoy')],
  ['salud', 'Salud', aMitad('salud')],
  ['casa', 'Casa', aMitad('casa')],
  ['cocina', 'Casa · Cocina', irACocinar],
  ['compra', 'Casa · Compra', irAComprar],
  ['tareas', 'Casa · Tareas', irATareas],
  ['finanzas', 'Finanzas', aMitad('finanzas')],
];

/** Read from the page itself: a tab with a new name is found by it. */
const pestanas = (): Sitio[] => [
  ...$$('#nav [data-p]').map(
    (boton): Sitio => [texto(boton), 'Pestaña', 'adelante', () => irA(boton.dataset.p as Panel)],
  ),
  ...TIRAS.flatMap(([grupo, donde, ir]) =>
    $$(`#sub-${grupo} [data-s]`)
      .filter(boton => !boton.hidden)
      .map((boton): Sitio => [texto(boton), donde, 'adelante', () => ir(boton.dataset.s ?? '')]),
  ),
];

const encendidos = (tabla: typeof CHIPS): Sitio[] =>
  tabla.flatMap(([id, [que, donde, ico, ir], ...otros]) =>
    modulo(id) ? [[que, donde, ico, ir, MODULOS.get(id)?.palabras], ...otros] : [],
  );

/** The map's own rows. One that runs an action is pressed where it stands, with its own parameters. */
const tusCosas = (): Sitio[] =>
  filasModulos().flatMap(({ filas }) =>
    filas.map(
      ({ destino, icono, etiqueta, palabras }): Sitio => [
        etiqueta,
        'Tus cosas',
        icono,
        typeof destino === 'string'
          ? () => abrirPantalla(destino)
          : () => $(`#todo-modulos [data-accion="${destino.accion}"]`)?.click(),
        palabras,
      ],
    ),
  );

/** Who looks for what is switched off finds its switch, also by the names that its places have. */
const apagados = (): Sitio[] =>
  modulosApagados().map(({ id, nombre, icono, palabras = '' }) => {
    const suyos = [...CHIPS, ...NOMBRES, ...MAS_NOMBRES].flatMap(([cual, ...sitios]) =>
      cual === id ? sitios.map(([que]) => que) : [],
    );
    const otras = [nombre, ...suyos].map(que => `${sinTildes(que)} ${OTRAS_PALABRAS[que] ?? ''}`);
    const ir = () => irAModulo({ id });
    return [nombre, 'Apagado · se enciende en Perfil', icono, ir, [palabras, ...otras].join(' ')];
  });

export function destinos(): Destino[] {
  const dos = modulo('plantas') && modulo('mascotas');
  const sitios: Sitio[] = [
    ...pestanas(),
    ...FIJOS,
    ...encendidos(CHIPS),
    ...tusCosas(),
    ...(dos
      ? [
          enTuCasa('Plantas', 'hoja', 'mod-seres', 'plantas'),
          enTuCasa('Animales', 'pata', 'mod-seres', 'animales'),
        ]
      : []),
    ...encendidos(NOMBRES),
    enTuCasa('El mes', 'balanza', 'mod-hogar', 'mes'),
    ...(hayBote() ? [enTuCasa('El bote', 'ahorro', 'mod-hogar', 'bote')] : []),
    ...RETIRADOS,
    ...encendidos(MAS_NOMBRES),
    ...apagados(),
    ...AJUSTES_BUSCABLES.map(([id, ico, que]): Sitio => [que, 'Ajustes', ico, () => abrirPantalla(id)]),
    ...recetas().map(({ id, nombre }): Sitio => [nombre, 'Receta', 'huevofrito', () => hojaReceta(id)]),
    ...D.tareas.tareas.map(
      ({ id, nombre, icono }): Sitio => [nombre, 'Tarea de casa', icono || 'casa', () => hojaTarea(id)],
    ),
  ];
  return sitios.map(([que, donde, ico, ir, palabras = OTRAS_PALABRAS[que] ?? '']) => ({
    que,
    donde,
    ico,
    ir,
    nombre: sinTildes(que),
    palabras,
  }));
}

/** Built once for each time that one comes to the map: typing never builds it again. */
export const losDestinos = (): Destino[] => (V.destinos ??= destinos());
export function olvidarDestinos() {
  V.destinos = null;
}
