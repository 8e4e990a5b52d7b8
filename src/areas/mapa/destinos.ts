// Every named place of the app, in the order in which the search offers them.

import {
  $,
  $$,
  abrirPantalla,
  cerrarPantallas,
  D,
  invalidar,
  irA,
  irACocinar,
  irAComprar,
  irACuerpo,
  irACuidados,
  irAPapeles,
  irASub,
  irATareas,
  MODULOS,
  modulo,
  modulosVisibles,
  type Panel,
  type Pantalla,
  recetas,
  type Tira,
  trasRepintar,
  V,
  vecinos,
} from '../../cascara';
import { sinTildes } from '../../nucleo/formato';
import type { ModuloId } from '../../nucleo/modulos';
import { filasModulos } from './modulos';
import { OTRAS_PALABRAS } from './palabras';

export interface Destino {
  que: string;
  donde: string;
  ico: string;
  ir: () => unknown;
  /** The name as it is searched. */
  n: string;
  /** Other words that people look for it with. */
  otras: string;
}
type Sitio = readonly [que: string, donde: string, ico: string, ir: () => unknown, palabras?: string];

/** A button's own words, without the count that may hang on its icon. */
const texto = (boton: HTMLElement) =>
  [...boton.childNodes]
    .filter(nodo => nodo.nodeType === Node.TEXT_NODE)
    .map(nodo => nodo.textContent)
    .join('')
    .trim();

const aMitad = (panel: Panel & Tira) => (s: string) => {
  irA(panel);
  irASub(panel, s);
};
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

const FIJOS: readonly Sitio[] = [
  ['Comida', 'Casa', 'huevofrito', () => irACocinar()],
  ['Consejos', 'Casa · Tareas', 'info', () => irATareas('consejos')],
  ['Pendientes de casa', 'Casa · Tareas · Listas', 'check', () => irATareas('listas')],
];

const chipsDe =
  (donde: string, va: (chip: string) => unknown) =>
  (que: string, ico: string, chip: string): Sitio => [que, donde, ico, () => va(chip)];
const cuidados = chipsDe('Salud · Cuidados', irACuidados);
const papeles = chipsDe('Finanzas · Papeles', irAPapeles);
const cuerpo = chipsDe('Salud · Cuerpo', irACuerpo);
const dinero = (que: string, vista: string, ico: string): Sitio => [
  que,
  'Finanzas · Dinero',
  ico,
  () => {
    cerrarPantallas();
    aMitad('finanzas')('dinero');
    vecinos.irAFin?.(vista);
  },
];

/** Names of chips that are not in the page until their half is entered. The first is also found by the module's words. */
const CHIPS: readonly (readonly [modulo: ModuloId, principal: Sitio, ...otros: Sitio[]])[] = [
  ['habitos', cuidados('Hábitos', 'repetir', 'habitos')],
  ['suplementos', cuidados('Suplementos', 'suplementos', 'suplementos')],
  ['ciclo', cuidados('Ciclo', 'ciclo', 'ciclo')],
  ['coche', papeles('Vehículos', 'coche', 'coche'), papeles('Coche', 'coche', 'coche')],
];
const NOMBRES: typeof CHIPS = [
  [
    'botiquin',
    cuidados('Botiquín y médico', 'botiquin', 'botiquin'),
    cuidados('Botiquín', 'botiquin', 'botiquin'),
    cuidados('Tratamientos', 'botiquin', 'tratamientos'),
    cuidados('Medicinas', 'botiquin', 'botiquin'),
    cuidados('Médico', 'botiquin', 'medico'),
    cuidados('Vacunas', 'botiquin', 'medico'),
  ],
  [
    'papeles',
    papeles('Papeles', 'papeles', 'contratos'),
    papeles('Contratos', 'papeles', 'contratos'),
    papeles('Garantías', 'papeles', 'garantias'),
    papeles('Documentos', 'papeles', 'documentos'),
  ],
  [
    'suministros',
    papeles('Suministros', 'suministros', 'suministros'),
    ...['Luz', 'Gas', 'Agua', 'Contadores'].map(que => papeles(que, 'suministros', 'suministros')),
  ],
];
const MAS_NOMBRES: typeof CHIPS = [
  ['cafe', ['Espresso', 'Casa · Cocina', 'cafe', () => irACocinar('cafe')]],
  [
    'deporte',
    cuerpo('Deporte', 'entreno', 'hoy'),
    cuerpo('Entrenar', 'entreno', 'entrenar'),
    cuerpo('Gimnasio', 'entreno', 'entrenar'),
    cuerpo('Correr', 'pasos', 'correr'),
  ],
  [
    'finanzas',
    dinero('Al día', 'resumen', 'check'),
    dinero('Flujo', 'mes', 'subir'),
    dinero('Sueldo', 'nomina', 'trabajo'),
    dinero('Fijos', 'fijos', 'repetir'),
    dinero('Tengo', 'patrimonio', 'ahorro'),
    dinero('Tendencias', 'tendencias', 'subir'),
    dinero('Cartera', 'cartera', 'subir'),
    dinero('Patrimonio', 'patrimonio', 'ahorro'),
    dinero('Cierre del mes', 'cierre', 'agenda'),
    dinero('Presupuesto', 'presupuesto', 'ahorro'),
    dinero('Suscripciones', 'suscripciones', 'repetir'),
    dinero('Nómina', 'nomina', 'trabajo'),
    dinero('Deudas', 'deuda', 'ahorro'),
    dinero('Cuentas y saldos', 'cuentas', 'buzon'),
    dinero('Metas', 'metas', 'estrella'),
    dinero('Dentro de unos años', 'proyeccion', 'subir'),
    dinero('Jubilación', 'jubilacion', 'reloj'),
  ],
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

const juntas = (que: string, ico: string, pantalla: 'mod-seres' | 'mod-hogar', sub: string): Sitio => [
  que,
  'Tu casa',
  ico,
  () => {
    V[pantalla === 'mod-seres' ? 'seresTab' : 'hogarTab'] = sub;
    abrirPantalla(pantalla);
  },
];

/** Places that moved: their old names still lead to where they live now. */
const RETIRADOS: readonly Sitio[] = [
  ['Agenda', 'Hoy', 'agenda', () => aMitad('hoy')('mes')],
  [
    'Recordatorios',
    'Hoy',
    'campana',
    () => {
      aMitad('hoy')('mes');
      V.abierto['mes-recordatorios'] = true;
      invalidar('agenda');
      trasRepintar(() => $('#recordatorios [data-accion="plegar"]')?.scrollIntoView({ block: 'center' }));
    },
  ],
  ['Datos de salud', 'Salud · Cuerpo', 'salud', () => irACuerpo('salud')],
  [
    'Tema',
    'Todo',
    'luna',
    () => {
      irA('todo');
      $('#seg-tema')?.scrollIntoView({ block: 'center' });
    },
  ],
];

/** Whatever the modules: a switched-off one is switched on from here. */
const AJUSTES_BUSCABLES: readonly (readonly [Pantalla, ico: string, que: string])[] = [
  ['ajustes', 'ajustes', 'Ajustes'],
  ['aj-perfil', 'ajustes', 'Perfil'],
  ['aj-alergias', 'aviso', 'Alergias'],
  ['aj-salud', 'salud', 'Ajustes de salud'],
  ['aj-comida', 'huevofrito', 'Ajustes de comida'],
  ['aj-compra', 'tienda', 'Supermercados'],
  ['aj-avisos', 'campana', 'Avisos'],
  ['aj-asistente', 'info', 'Ajustes del asistente'],
  ['aj-presencia', 'casa', 'Al llegar a casa'],
  ['aj-datos', 'descargar', 'Mis datos'],
  ['aj-creditos', 'info', 'Créditos y privacidad'],
];

/** The kitty exists for two or more, when they share it. */
export const hayBote = (): boolean => !!vecinos.hayCasa?.() && !!vecinos.comparte?.('bote');

/** Who looks for what is switched off finds its switch. */
const apagados = () =>
  modulosVisibles()
    .filter(({ id }) => !modulo(id))
    .map(({ nombre, palabras = '' }) => `${sinTildes(nombre)} ${palabras}`)
    .join(' ');

export function destinos(): Destino[] {
  const dos = modulo('plantas') && modulo('mascotas');
  const sitios: Sitio[] = [
    ...pestanas(),
    ...FIJOS,
    ...encendidos(CHIPS),
    ...tusCosas(),
    ...(dos
      ? [
          juntas('Plantas', 'hoja', 'mod-seres', 'plantas'),
          juntas('Animales', 'pata', 'mod-seres', 'animales'),
        ]
      : []),
    ...encendidos(NOMBRES),
    juntas('El mes', 'balanza', 'mod-hogar', 'mes'),
    ...(hayBote() ? [juntas('El bote', 'ahorro', 'mod-hogar', 'bote')] : []),
    ...RETIRADOS,
    ...encendidos(MAS_NOMBRES),
    ...AJUSTES_BUSCABLES.map(([id, ico, que]): Sitio => [que, 'Ajustes', ico, () => abrirPantalla(id)]),
    ...recetas().map(
      ({ id, nombre }): Sitio => [nombre, 'Receta', 'huevofrito', () => vecinos.hojaReceta?.(id)],
    ),
    ...(vecinos.hojaTarea ? D.tareas.tareas : []).map(
      ({ id, nombre, icono }): Sitio => [
        nombre,
        'Tarea de casa',
        icono || 'casa',
        () => vecinos.hojaTarea?.(id),
      ],
    ),
  ];
  return sitios.map(([que, donde, ico, ir, palabras = OTRAS_PALABRAS[que] ?? '']) => ({
    ...{ que, donde, ico, ir },
    n: sinTildes(que),
    otras: que === 'Perfil' ? `${palabras} ${apagados()}` : palabras,
  }));
}

/** Built once for each time that the map is painted: typing never builds it again. */
export const losDestinos = (): Destino[] => (V.destinos ??= destinos());
