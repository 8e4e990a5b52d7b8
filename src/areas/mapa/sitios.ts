// The places that have a name of their own, wherever the page shows them.

import {
  $,
  abrirPantalla,
  cerrarPantallas,
  invalidar,
  irA,
  irACocinar,
  irACuerpo,
  irACuidados,
  irAPapeles,
  irASub,
  irATareas,
  type Panel,
  type Pantalla,
  type Tira,
  trasRepintar,
  V,
  vecinos,
} from '../../cascara';
import type { ModuloId } from '../../nucleo/modulos';

export type Sitio = readonly [que: string, donde: string, ico: string, ir: () => unknown, palabras?: string];

export const aMitad = (panel: Panel & Tira) => (s: string) => {
  irA(panel);
  irASub(panel, s);
};

export const FIJOS: readonly Sitio[] = [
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
export const CHIPS: readonly (readonly [modulo: ModuloId, principal: Sitio, ...otros: Sitio[]])[] = [
  ['habitos', cuidados('Hábitos', 'repetir', 'habitos')],
  ['suplementos', cuidados('Suplementos', 'suplementos', 'suplementos')],
  ['ciclo', cuidados('Ciclo', 'ciclo', 'ciclo')],
  ['coche', papeles('Vehículos', 'coche', 'coche'), papeles('Coche', 'coche', 'coche')],
];
/** Other names of such places. The search offers the rows of the map before them, and more between the two tables. */
export const NOMBRES: typeof CHIPS = [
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
export const MAS_NOMBRES: typeof CHIPS = [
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
/** One half of a screen that holds several areas. */
export const enTuCasa = (
  que: string,
  ico: string,
  pantalla: 'mod-seres' | 'mod-hogar',
  sub: string,
): Sitio => [
  que,
  'Tu casa',
  ico,
  () => {
    V[pantalla === 'mod-seres' ? 'seresTab' : 'hogarTab'] = sub;
    abrirPantalla(pantalla);
  },
];

/** Places that moved, whose old names still lead to where they live now, and what stands below another name. */
export const RETIRADOS: readonly Sitio[] = [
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
export const AJUSTES_BUSCABLES: readonly (readonly [Pantalla, ico: string, que: string])[] = [
  ['ajustes', 'ajustes', 'Ajustes'],
  ['aj-perfil', 'ajustes', 'Perfil'],
  ['aj-salud', 'salud', 'Ajustes de salud'],
  ['aj-comida', 'huevofrito', 'Ajustes de comida'],
  ['aj-compra', 'tienda', 'Supermercados'],
  ['aj-avisos', 'campana', 'Avisos'],
  ['aj-asistente', 'info', 'Ajustes del asistente'],
  ['aj-presencia', 'casa', 'Al llegar a casa'],
  ['aj-datos', 'descargar', 'Mis datos'],
  ['aj-creditos', 'info', 'Créditos y privacidad'],
];
