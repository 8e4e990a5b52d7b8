// The controls of the long chart. Each one forgets what hangs from it: the detail must never speak of something else
// than the drawing.

import { V } from '../../../cascara';
import { type EstadoFlujo, normalizaEstado } from '../../../nucleo/dinero/flujo';
import { alterna, type Controles, catsGasto } from '../../finanzas/servicios';
import '../vista';

/** How many movements the detail lists at first, and adds each time. */
const OPS = 8;
const MAS_OPS = 12;
export const cuantasOps = (): number => V.finSuperOps || OPS;

/** Without the number of months there is no stretch of them. */
export const estadoSuper = (nEtiquetas = 0): EstadoFlujo =>
  normalizaEstado(
    {
      vista: V.finSuperVista,
      modo: V.finSuperModo,
      ventana: V.finSuperVentana,
      nivel: V.finSuperNivel,
      tramo: V.finSuperTramo,
      mes: V.finSuperMes,
      apagadas: V.finSuperApagadas,
    },
    { cats: catsGasto(), nEtiquetas },
  );

const OTRO_TRAMO = { finSuperTramo: null, finSuperMes: '' };
const OTRO_NIVEL = { finSuperApagadas: [], finSuperTramo: null, finSuperOps: 0 };

export const CONTROLES_SUPER: Controles = {
  'super-vista': ({ k }) => ({ finSuperVista: k, finSuperNivel: null, finSuperApagadas: [], ...OTRO_TRAMO }),
  'super-bajar': ({ k }) => ({ finSuperNivel: k, ...OTRO_NIVEL }),
  'super-subir': () => ({ finSuperNivel: null, ...OTRO_NIVEL }),
  'super-ventana': ({ k }) => ({ finSuperVentana: Number(k), ...OTRO_TRAMO }),
  'super-modo': ({ k }) => ({ finSuperModo: k, ...OTRO_TRAMO }),
  'super-todo': () => OTRO_TRAMO,
  'super-serie': ({ k }) => ({ finSuperApagadas: alterna(V.finSuperApagadas, k) }),
  'super-mes': ({ b }) => {
    const mes = V.finSuperEtiquetas?.[Number(b.dataset.i)] ?? '';
    return { finSuperMes: mes === V.finSuperMes ? '' : mes, finSuperOps: 0 };
  },
  'super-ops-mas': () => ({ finSuperOps: cuantasOps() + MAS_OPS }),
};

/** A drag chooses months of the whole window, also over a chart already narrowed. */
export function estrechar(desde: number, hasta: number) {
  V.finSuperTramo = [desde, hasta];
  V.finSuperMes = '';
  V.finSuperOps = 0;
}
