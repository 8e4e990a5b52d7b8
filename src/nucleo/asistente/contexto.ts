// What goes with a question. The list of boxes is closed: what has none cannot leave the device.

import { cuantos } from '../formato';
import type { Asistente } from '../tipos/hogar';

interface Casilla {
  nombre: string;
  de: string;
  defecto: boolean;
}
export const CASILLAS = {
  menu: {
    nombre: 'El menú',
    de: 'Qué comes cada día, de hoy en adelante, con lo ya comido y las sobras',
    defecto: true,
  },
  despensa: {
    nombre: 'La despensa y el congelador',
    de: 'Productos, cantidades, caducidades y raciones congeladas',
    defecto: true,
  },
  compra: { nombre: 'La lista de la compra', de: 'Lo pendiente, por tanda', defecto: true },
  tareas: {
    nombre: 'Las tareas de casa',
    de: 'Las de hoy, las de la semana y los recordatorios',
    defecto: true,
  },
  agenda: { nombre: 'La agenda', de: 'Los eventos de los próximos siete días', defecto: true },
  recetas: { nombre: 'El recetario', de: 'Nombres, minutos y momento del día', defecto: true },
  casa: {
    nombre: 'Plantas, animales y vehículos',
    de: 'Lo que pide agua, la cartilla y lo que vence',
    defecto: true,
  },
  salud: {
    nombre: 'La salud, resumida',
    de: 'Íntimo. Sueño de anoche, pasos, peso y objetivos del día; nunca el detalle',
    defecto: false,
  },
  finanzas: {
    nombre: 'El dinero, resumido',
    de: 'Íntimo. Lo que entra, lo que sale y lo que queda este mes; nunca los movimientos',
    defecto: false,
  },
} as const satisfies Record<string, Casilla>;

export type IdCasilla = keyof typeof CASILLAS;
export const IDS_CASILLAS = Object.keys(CASILLAS) as IdCasilla[];
export type Casillas = Pick<Asistente, IdCasilla>;
export const CASILLAS_DEFECTO = Object.fromEntries(
  IDS_CASILLAS.map(id => [id, CASILLAS[id].defecto]),
) as Record<IdCasilla, boolean>;

export interface RecetaContexto {
  nombre: string;
  minutos: number;
  momento: string;
  raciones?: number;
  ingredientes?: string[];
  pasos?: (string | { que: string })[];
}
type ConEstado = { nombre: string; estado: string };

/** The home in plain words. Each part may be missing. */
export interface DatosContexto {
  ahora?: { dia: string; hora: string; siguiente?: string; comensales?: number };
  menu?: { dia: string; platos: string[] }[];
  despensa?: { nombre: string; cantidad: string; caduca?: string }[];
  congelador?: { nombre: string; raciones: number; de?: string }[];
  compra?: { nombre: string; cantidad?: string; tanda?: string }[];
  tareas?: { nombre: string; minutos: number; hecha?: boolean }[];
  tareasSemana?: { dia: string; tareas: string[] }[];
  recordatorios?: { nombre: string; cuando: string }[];
  agenda?: { dia: string; eventos: string[] }[];
  recetas?: (string | RecetaContexto)[];
  plantas?: ConEstado[];
  animales?: ConEstado[];
  vehiculos?: ConEstado[];
  salud?: string;
  finanzas?: string;
}

/**
 * Others write into the home too: the title of an invitation is one line of one section, and neither begins another one
 * nor a block.
 */
const limpio = (valor: string | number | undefined): string =>
  String(valor ?? '')
    .replace(/`{3,}/g, '')
    .replace(/[\s\p{Cc}]+/gu, ' ')
    .trim();

const juntos = (valores: readonly string[], separador: string) =>
  valores.map(limpio).filter(Boolean).join(separador);
const si = (valor: string | undefined, antes: string, despues = '') =>
  limpio(valor) && antes + limpio(valor) + despues;

const seccion = <T>(titulo: string, lista: readonly T[] | undefined, linea: (uno: T) => string) =>
  lista?.length ? `${titulo}:\n${lista.map(uno => `- ${linea(uno)}`).join('\n')}` : '';
const porEstado = (titulo: string, lista: readonly ConEstado[] | undefined) =>
  seccion(titulo, lista, ({ nombre, estado }) => `${limpio(nombre)}: ${limpio(estado)}`);

function deAhora({ ahora }: DatosContexto): string {
  if (!ahora) return '';
  const { dia, hora, siguiente, comensales = 1 } = ahora;
  const varios = comensales > 1 ? ` En casa comen ${comensales}.` : '';
  return `Ahora: ${limpio(dia)}, ${limpio(hora)}.${si(siguiente, ' La siguiente comida es ', '.')}${varios}`;
}

function entera({ nombre, minutos, momento, raciones, ingredientes = [], pasos = [] }: RecetaContexto) {
  const para = raciones ? `, ${cuantos(raciones, 'ración', 'raciones')}` : '';
  const cabeza = `Receta «${limpio(nombre)}» (${minutos} min, ${limpio(momento)}${para}):`;
  const hechura = pasos.map((paso, i) => `${i + 1}. ${limpio(typeof paso === 'string' ? paso : paso.que)}`);
  return [
    cabeza,
    `Lleva: ${juntos(ingredientes, '; ')}.`,
    ...(hechura.length ? ['Se hace así:', ...hechura] : []),
  ].join('\n');
}

/** The recipes about to be cooked go whole, the others by name: all of it is paid for with every question. */
function recetario({ recetas = [] }: DatosContexto): string[] {
  const conDetalle = (una: string | RecetaContexto): una is RecetaContexto =>
    typeof una !== 'string' && !!una.ingredientes?.length;
  const enteras = recetas.filter(conDetalle);
  const resto = recetas
    .filter(una => !conDetalle(una))
    .map(una => (typeof una === 'string' ? una : `${una.nombre} (${una.minutos} min, ${una.momento})`));
  return [
    ...enteras.map(entera),
    resto.length
      ? `${enteras.length ? 'Resto del recetario' : 'Recetario'} (nombre, minutos, momento): ${juntos(resto, '; ')}`
      : '',
  ];
}

const SECCIONES: Record<IdCasilla, (datos: DatosContexto) => string[]> = {
  menu: ({ menu }) => [
    seccion(
      'Menú (cada día, en el orden de las comidas)',
      menu,
      ({ dia, platos }) => `${limpio(dia)}: ${juntos(platos, '; ') || 'sin plan'}`,
    ),
  ],
  despensa: ({ despensa, congelador }) => [
    seccion(
      'Despensa',
      despensa,
      ({ nombre, cantidad, caduca }) => `${limpio(nombre)}: ${limpio(cantidad)}${si(caduca, ' (', ')')}`,
    ),
    seccion(
      'Congelador (raciones cocinadas)',
      congelador,
      ({ nombre, raciones, de }) => `${limpio(nombre)}: ${raciones}${si(de, ', de ')}`,
    ),
  ],
  compra: ({ compra }) => [
    seccion(
      'Lista de la compra pendiente',
      compra,
      ({ nombre, cantidad, tanda }) => limpio(nombre) + si(cantidad, ' (', ')') + si(tanda, ', '),
    ),
  ],
  tareas: ({ tareas, tareasSemana, recordatorios }) => [
    seccion(
      'Tareas de casa de hoy',
      tareas,
      ({ nombre, minutos, hecha }) => `${limpio(nombre)} (${minutos} min${hecha ? ', hecha' : ''})`,
    ),
    seccion(
      'Tareas previstas los próximos días',
      tareasSemana,
      ({ dia, tareas: delDia }) => `${limpio(dia)}: ${juntos(delDia, ', ') || 'nada'}`,
    ),
    seccion(
      'Recordatorios que tocan',
      recordatorios,
      ({ nombre, cuando }) => `${limpio(nombre)}: ${limpio(cuando)}`,
    ),
  ],
  agenda: ({ agenda }) => [
    seccion(
      'Agenda de los próximos días',
      agenda,
      ({ dia, eventos }) => `${limpio(dia)}: ${juntos(eventos, '; ') || 'nada'}`,
    ),
  ],
  recetas: recetario,
  casa: ({ plantas, animales, vehiculos }) => [
    porEstado('Plantas', plantas),
    porEstado('Animales', animales),
    porEstado('Vehículos', vehiculos),
  ],
  salud: ({ salud }) => [si(salud, 'Salud (resumen): ')],
  finanzas: ({ finanzas }) => [si(finanzas, 'Dinero (resumen del mes): ')],
};

export function contextoDe(datos: DatosContexto, casillas: Casillas = CASILLAS_DEFECTO): string {
  // Without the date, "tonight" means nothing: it always goes.
  const secciones = [
    deAhora(datos),
    ...IDS_CASILLAS.filter(id => casillas[id]).flatMap(id => SECCIONES[id](datos)),
  ];
  return secciones.filter(Boolean).join('\n\n');
}

const CUANTAS = 4;

/** Questions to begin with. What the home cannot answer is not offered. */
export function sugerenciasDe(datos: DatosContexto, casillas: Casillas = CASILLAS_DEFECTO): string[] {
  const { ahora, menu = [], despensa = [], tareas = [], compra = [], agenda = [] } = datos;
  const deHoy = ahora?.siguiente
    ? `¿Qué hay de ${ahora.siguiente} y cómo lo preparo?`
    : '¿Qué toca comer hoy?';
  const candidatas: [casilla: IdCasilla, cabe: boolean, pregunta: string][] = [
    ['menu', !!menu[0]?.platos.some(Boolean), deHoy],
    ['despensa', despensa.length > 0, '¿Qué puedo hacer con lo que hay en casa?'],
    ['tareas', tareas.some(({ hecha }) => !hecha), '¿Qué me queda por hacer en casa?'],
    ['compra', compra.length > 0, '¿Qué me falta comprar y para cuándo?'],
    ['agenda', agenda.some(({ eventos }) => eventos.length), '¿Qué tengo esta semana?'],
    ['despensa', despensa.some(({ caduca }) => caduca), '¿Qué se me va a caducar?'],
  ];
  return candidatas
    .filter(([casilla, cabe]) => casillas[casilla] && cabe)
    .map(([, , pregunta]) => pregunta)
    .slice(0, CUANTAS);
}
