// A touch on a widget brings the app up and leaves written where to.

import {
  cerrarHoja,
  cerrarPantallas,
  irA,
  irACocinar,
  irAComprar,
  irASub,
  irATareas,
  vecinos,
} from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';

const FICHERO = { path: 'lanzar.json', directory: 'DATA' } as const;
/** An older touch must not take over a later opening. */
const VIGENTE = 15_000;

function alDinero() {
  irA('finanzas');
  irASub('finanzas', 'dinero');
  vecinos.irAFin?.('resumen');
}
/** By the names that widgets have had over time. */
const PANELES: Readonly<Record<string, () => void>> = {
  hoy: () => {
    irA('hoy');
    irASub('hoy', 'hoy');
  },
  agenda: () => irA('agenda'),
  salud: () => irA('salud'),
  todo: () => irA('todo'),
  casa: () => irATareas(),
  comida: () => irACocinar(),
  compra: () => irAComprar(),
  finanzas: alDinero,
  dinero: alDinero,
};

async function leido(): Promise<string | undefined> {
  try {
    return (await conTiempo(movil.archivos!.readFile({ ...FICHERO, encoding: 'utf8' }), 3000))?.data;
  } catch {
    // Nobody touched a widget.
    return undefined;
  }
}

/** Goes where a widget touched just now leads. It never fails. */
export async function leerLanzamiento(): Promise<void> {
  if (!movil.archivos) return;
  const texto = await leido();
  if (texto === undefined) return;
  // Used or not, it is spent.
  movil.archivos.deleteFile(FICHERO).catch(() => {});
  try {
    const { panel = '', cuando = 0 } = JSON.parse(texto || '{}') as { panel?: string; cuando?: number };
    if (!Object.hasOwn(PANELES, panel) || !(Date.now() - cuando < VIGENTE)) return;
    cerrarHoja();
    cerrarPantallas();
    PANELES[panel]!();
  } catch (error) {
    anotar('lanzar', error);
  }
}
