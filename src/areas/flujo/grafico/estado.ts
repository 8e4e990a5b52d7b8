// The controls of the long chart. Each one forgets what hangs from it: the detail must never speak of something else
// than the drawing.

import { type Acciones, type Ctx, V } from '../../../cascara';
import { type EstadoFlujo, normalizaEstado } from '../../../nucleo/dinero/flujo';
import { catsGasto } from '../../finanzas/servicios';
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

/** Takes a key out of a list, or puts it in. */
export const alterna = (lista: readonly string[] = [], clave = ''): string[] =>
  lista.includes(clave) ? lista.filter(una => una !== clave) : [...lista, clave];

const OTRO_TRAMO = { finSuperTramo: null, finSuperMes: '' };
const OTRO_NIVEL = { finSuperApagadas: [], finSuperTramo: null, finSuperOps: 0 };

type Cambio = Partial<typeof V>;
const CONTROLES: Readonly<Record<string, (ctx: Ctx) => Cambio>> = {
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

/** Controls that only change what is shown: nothing is saved, and there is nothing to undo. */
export const soloVista = (controles: typeof CONTROLES, repinta: () => void): Acciones =>
  Object.fromEntries(
    Object.entries(controles).map(([accion, cambio]) => [
      accion,
      (ctx: Ctx) => {
        Object.assign(V, cambio(ctx));
        repinta();
      },
    ]),
  );
export const CONTROLES_SUPER = CONTROLES;

/** A drag chooses months of the whole window, also over a chart already narrowed. */
export function estrechar(desde: number, hasta: number) {
  V.finSuperTramo = [desde, hasta];
  V.finSuperMes = '';
  V.finSuperOps = 0;
}
