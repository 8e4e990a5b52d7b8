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

/** How many days ahead, today among them, what has a date is looked for. */
export const DIAS_VISTA = 30;

/**
 * The ids of every kind of notice (its first, and the first that is no longer its own) and its family. Kinds that ring
 * at the same instant do so in this order.
 */
export const RANGOS_AVISO = {
  diario: [1, 8, 'diario'],
  descarga: [20, 21, 'otros'],
  temporizadores: [30, 50, 'cocina'],
  resumenes: [50, 99, 'diario'],
  recordatorios: [100, 200, 'otros'],
  eventos: [300, 400, 'agenda'],
  google: [400, 500, 'agenda'],
  tareas: [500, 600, 'casa'],
  suplementos: [700, 800, 'cuidados'],
  dormir: [600, 650, 'cuerpo'],
  tratamientos: [650, 700, 'cuerpo'],
  deporte: [800, 900, 'cuerpo'],
  coche: [900, 1000, 'otros'],
  papeles: [1500, 1550, 'otros'],
  riego: [1000, 1100, 'cuidados'],
  cartilla: [1100, 1200, 'cuidados'],
  cumples: [1200, 1298, 'cuidados'],
  regalo: [1400, 1401, 'cuidados'],
  mesDeCasa: [1299, 1300, 'dinero'],
  faltaDelMes: [1298, 1299, 'dinero'],
  dinero: [1300, 1349, 'dinero'],
  pagosSinCategoria: [1349, 1350, 'dinero'],
  pagos: [1350, 1370, 'dinero'],
} as const satisfies Record<string, readonly [desde: number, hasta: number, familia: Familia]>;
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

const POR_ID = Object.values(RANGOS_AVISO).toSorted((a, b) => b[0] - a[0]);

export function familiaDe(id: unknown): Familia {
  const n = Number(id) || 0;
  if (n >= RESUMENES && n < 100) return FAM_RESUMEN[(n - RESUMENES) % FAM_RESUMEN.length]!;
  return POR_ID.find(([desde]) => n >= desde)?.[2] ?? 'otros';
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
