// The buttons of the notices. The phone learns them by type, so their titles never change.

export interface BotonAviso {
  id: string;
  titulo: string;
  /** Pressing it opens the app. */
  abre?: true;
}

const en1Hora: BotonAviso = { id: 'luego', titulo: 'En 1 hora' };
const hechoOManana: readonly BotonAviso[] = [
  { id: 'hecho', titulo: 'Hecho' },
  { id: 'posponer', titulo: 'Mañana' },
];
/** One numbered answer for each category that the question names. */
const numeradas = (cuantas: number): readonly BotonAviso[] => [
  ...Array.from({ length: cuantas }, (_, i) => ({ id: `cat${i + 1}`, titulo: String(i + 1) })),
  { id: 'otra', titulo: 'Otra…', abre: true },
];

export const TIPOS_ACCION = {
  TAREA: hechoOManana,
  TOMA: [{ id: 'tomado', titulo: 'Tomado' }, en1Hora],
  RIEGO: [{ id: 'regadas', titulo: 'Regadas' }, en1Hora],
  REC: hechoOManana,
  MIRADO: [{ id: 'mirado', titulo: 'Ya lo he mirado' }],
  REGALO: [
    { id: 'tengo', titulo: 'Ya lo tengo' },
    { id: 'no', titulo: 'Este año no' },
  ],
  CARTILLA: [{ id: 'hecho', titulo: 'Hecho' }],
  // The next date has to be given, and that takes its sheet.
  HITO: [{ id: 'hecho', titulo: 'Ya está hecho', abre: true }],
  LUEGO: [en1Hora],
  TEMPORIZADOR: [
    { id: 'luego', titulo: '+1 min' },
    { id: 'parar', titulo: 'Parar' },
  ],
  LUEGO15: [{ id: 'luego', titulo: 'En 15 min' }],
  ABRIR: [{ id: 'abrir', titulo: 'Abrir', abre: true }],
  PAGO1: numeradas(1),
  PAGO2: numeradas(2),
  PAGO3: numeradas(3),
} as const satisfies Record<string, readonly BotonAviso[]>;
export type TipoAccion = keyof typeof TIPOS_ACCION;

/** Marks the buttons that the app's own receiver takes without opening the app. */
export const PREFIJO_FONDO = 'f:';

/** As the phone registers them. */
export const tiposDeAccion = () =>
  Object.entries<readonly BotonAviso[]>(TIPOS_ACCION).map(([id, botones]) => ({
    id,
    actions: botones.map(({ id: boton, titulo, abre = false }) => ({
      id: (abre ? '' : PREFIJO_FONDO) + boton,
      title: titulo,
      foreground: abre,
    })),
  }));

export const limpiarAccion = (id = ''): string =>
  id.startsWith(PREFIJO_FONDO) ? id.slice(PREFIJO_FONDO.length) : id;

/** What was done with the buttons while the app was closed, in one line. */
export function resumenDeAcciones(acciones: readonly { que?: string | null }[], tope = 3): string {
  const dichas = acciones.flatMap(({ que }) => que || []);
  if (!dichas.length) return '';
  const resto = dichas.length - tope;
  return `Desde los avisos: ${dichas.slice(0, tope).join(' · ')}${resto > 0 ? ` y ${resto} más` : ''}`;
}
