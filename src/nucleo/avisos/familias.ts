// The families of notices: each rings on a channel of its own, which the phone's settings can silence.

export type Familia = 'diario' | 'casa' | 'agenda' | 'cuidados' | 'cuerpo' | 'dinero' | 'otros' | 'cocina';

/** `de` is what the phone's settings say of the channel. */
export const FAMILIAS: Readonly<Record<Familia, { nombre: string; de: string }>> = {
  diario: { nombre: 'El día', de: 'El resumen de cada mañana' },
  casa: { nombre: 'La casa', de: 'Las tareas con hora y las cadenas' },
  agenda: { nombre: 'La agenda', de: 'Tus eventos y los del calendario' },
  cuidados: { nombre: 'Los cuidados', de: 'Suplementos, plantas, animales, cumpleaños y viajes' },
  cuerpo: { nombre: 'El cuerpo', de: 'La hora de entrenar, la de acostarse y los tratamientos' },
  dinero: { nombre: 'El dinero', de: 'Subidas, renovaciones y topes' },
  otros: { nombre: 'Lo demás', de: 'Recordatorios largos, el coche, los papeles y las descargas' },
  cocina: { nombre: 'La cocina', de: 'Los temporizadores de la sesión y de las recetas' },
};

/**
 * The ids of every kind of notice: its first, and the first that is no longer its own. Kinds that ring at the same
 * instant do so in this order.
 */
export const RANGOS_AVISO = {
  diario: [1, 2],
  descarga: [20, 21],
  temporizadores: [30, 50],
  resumenes: [50, 99],
  recordatorios: [100, 200],
  eventos: [300, 400],
  google: [400, 500],
  tareas: [500, 600],
  suplementos: [700, 800],
  dormir: [600, 650],
  tratamientos: [650, 700],
  deporte: [800, 900],
  coche: [900, 1000],
  papeles: [1500, 1550],
  riego: [1000, 1100],
  cartilla: [1100, 1200],
  cumples: [1200, 1298],
  regalo: [1400, 1401],
  mesDeCasa: [1299, 1300],
  faltaDelMes: [1298, 1299],
  dinero: [1300, 1349],
  pagosSinCategoria: [1349, 1350],
  pagos: [1350, 1370],
} as const;
export type ClaseAviso = keyof typeof RANGOS_AVISO;
export const CLASES_AVISO = Object.keys(RANGOS_AVISO) as ClaseAviso[];

export const esDe = (clase: ClaseAviso, id: number): boolean =>
  id >= RANGOS_AVISO[clase][0] && id < RANGOS_AVISO[clase][1];

/** Those that fold into one when several wait in the tray, in the order of their ids. */
export const FAM_RESUMEN = ['diario', 'casa', 'agenda', 'cuidados', 'dinero', 'otros', 'cuerpo'] as const;
const RESUMENES = RANGOS_AVISO.resumenes[0];
export const ID_RESUMEN = Object.fromEntries(FAM_RESUMEN.map((una, i) => [una, RESUMENES + i])) as Record<
  (typeof FAM_RESUMEN)[number],
  number
>;

/** The first whose range begins at the id or below it. */
const DESDE: readonly (readonly [number, Familia])[] = [
  [1500, 'otros'],
  [1400, 'cuidados'],
  [1298, 'dinero'],
  [1000, 'cuidados'],
  [900, 'otros'],
  [800, 'cuerpo'],
  [700, 'cuidados'],
  [600, 'cuerpo'],
  [500, 'casa'],
  [300, 'agenda'],
];

export function familiaDe(id: unknown): Familia {
  const n = Number(id) || 0;
  if (n === 1) return 'diario';
  if (esDe('temporizadores', n)) return 'cocina';
  if (n >= RESUMENES && n < 100) return FAM_RESUMEN[(n - RESUMENES) % FAM_RESUMEN.length]!;
  return DESDE.find(([desde]) => n >= desde)?.[1] ?? 'otros';
}

const canal = (familia: string) => `olva-${familia}`;
/** The channel of a notice, which also names its group in the tray. */
export const canalDe = (id: unknown): string => canal(familiaDe(id));

const ALTAS: readonly string[] = ['diario', 'casa', 'agenda'];

/** As the phone takes them. It never lets go of the importance nor of the sound that a channel is created with. */
export const CANALES = Object.entries(FAMILIAS).map(([familia, { nombre, de }]) => ({
  id: canal(familia),
  name: nombre,
  description: de,
  importance: familia === 'cocina' ? (5 as const) : ALTAS.includes(familia) ? (4 as const) : (3 as const),
  visibility: 1 as const,
  vibration: true,
  ...(familia === 'cocina' && { sound: 'alarma_olva', lights: true }),
}));
