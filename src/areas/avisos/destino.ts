// Takes the user to the place that a notice, a timer or a release note names.

import {
  $$,
  abrirPantalla,
  cerrarHoja,
  cerrarPantallas,
  conDestello,
  desplazar,
  enFinanzas,
  esEmbebida,
  invalidar,
  irA,
  irACocinar,
  irACuidados,
  irAEmbebida,
  irASub,
  irATareas,
  type Panel,
  type PanelRetirado,
  type Pantalla,
  type Tira,
  trasRepintar,
  V,
  vecinos,
} from '../../cascara';
import { anotar } from '../../nucleo/registro';
import type { Destino } from '../../nucleo/tipos/casa';
import { hojaReceta } from '../recetario/servicios';

/** The screens that keep their tab in a field of the view. */
const TAB_DE_PANTALLA: Readonly<Record<string, 'seresTab' | 'hogarTab'>> = {
  'mod-seres': 'seresTab',
  'mod-hogar': 'hogarTab',
};

function irAPantalla(pantalla: string, tab?: string) {
  if (esEmbebida(pantalla)) {
    irAEmbebida(pantalla, tab);
    return;
  }
  const campo = TAB_DE_PANTALLA[pantalla];
  if (campo && tab) V[campo] = tab;
  abrirPantalla(pantalla as Pantalla);
}

function irAPanel({ panel = 'hoy', sub, destello, cocina, cuidados, receta }: Destino) {
  irA(panel as Panel | PanelRetirado);
  if (sub) irASub(panel as Tira, sub);
  // Where the tab was left says nothing of what the notice is about.
  else if (destello?.startsWith('t:')) irATareas();
  else if (V.panel === 'hoy' && panel !== 'agenda') irASub('hoy', 'hoy');
  if (cocina) irACocinar(cocina);
  if (cuidados) irACuidados(cuidados);
  if (receta) trasRepintar(() => hojaReceta(receta));
}

/** Never fails: it leaves the app where it got to. Without a destination, Today. */
export function irADestino(destino: Destino = { panel: 'hoy' }) {
  try {
    const { destello, abrir, iso, fin, mes, pantalla, tab } = destino;
    // First of all: whatever paints next takes the mark.
    if (destello) conDestello(destello);
    if (abrir) V.abierto[abrir] = true;
    if (iso) {
      V.diaSel = iso;
      V.mes = iso.slice(0, 7);
    }
    cerrarHoja();
    cerrarPantallas();
    if (fin) {
      if (!enFinanzas('dinero')) {
        irA('finanzas');
        irASub('finanzas', 'dinero');
      }
      vecinos.irAFin?.(fin, mes);
    } else if (pantalla) irAPantalla(pantalla, tab);
    else irAPanel(destino);
    invalidar('hoy', 'casa', 'agenda');
    trasRepintar(() =>
      $$('.destello')
        .find(el => el.checkVisibility() && !el.closest('.pantalla:not(.abierto)'))
        ?.scrollIntoView({ block: 'center', behavior: desplazar() }),
    );
  } catch (error) {
    anotar('ir-destino', error);
  }
}
