// What a payment was for: asked in the app, or on the phone while one still remembers.

import {
  cerrarPantalla,
  cuandoHojaLibre,
  enFinanzas,
  guardar,
  irA,
  irASub,
  PANTALLAS,
  S,
  V,
  vecinos,
} from '../../cascara';
import { canalDe, RANGOS_AVISO } from '../../nucleo/avisos/familias';
import { ctsCorto } from '../../nucleo/formato';
import { anotar } from '../../nucleo/registro';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { type Aviso, enApp, movil } from '../../plataforma';
import { prepararAvisos } from '../avisos/servicios';
import { movimientos, subDe } from '../finanzas/servicios';

/** Beyond these, one notice leads to the queue. */
export const TOPE_PREGUNTAS = 3;

export const comercioDe = (m: Movimiento): string => m.comercio || 'una tarjeta';
export const importeDe = (m: Movimiento): string => ctsCorto(Math.abs(m.cents));

async function avisa(donde: string, aviso: Pick<Aviso, 'id' | 'title' | 'body' | 'actionTypeId' | 'extra'>) {
  const { avisos } = movil;
  if (!avisos || !enApp()) return;
  try {
    await prepararAvisos(avisos);
    const canal = canalDe(aviso.id);
    await avisos.schedule({
      notifications: [
        {
          ...aviso,
          schedule: { at: new Date(Date.now() + 1500), allowWhileIdle: true },
          channelId: canal,
          group: canal,
        },
      ],
    });
  } catch (error) {
    anotar(donde, error);
  }
}

const [PRIMERA, TRAS_LA_ULTIMA] = RANGOS_AVISO.pagos;

/** Asks again about one payment in the place of its first question. */
function idDePregunta(m: Movimiento): number {
  if (m.avisoId) return m.avisoId;
  const n = Number(S.fin.nPregunta) || 0;
  m.avisoId = PRIMERA + (n % (TRAS_LA_ULTIMA - PRIMERA));
  S.fin.nPregunta = n + 1;
  guardar();
  return m.avisoId;
}

/** Asks on the phone, with a button for each of up to three categories. */
export async function notificarPago(m: Movimiento, subs: readonly string[]) {
  const cats = subs.slice(0, 3);
  if (!cats.length || !movil.avisos) return;
  await avisa('notificar-pago', {
    id: idDePregunta(m),
    title: `${importeDe(m)} en ${comercioDe(m)} · ¿en qué va?`,
    body: cats.map((id, i) => `${i + 1} ${subDe(id)?.nombre ?? id}`).join(' · '),
    actionTypeId: `PAGO${cats.length}`,
    extra: { pago: m.id, cats },
  });
}

export const notificarPagosEnCola = (n: number) =>
  avisa('notificar-pagos-cola', {
    id: RANGOS_AVISO.pagosSinCategoria[0],
    title: `${n} pagos sin categoría`,
    body: 'Están en Finanzas → Dinero → Al día, con sus botones para colocarlos.',
    extra: { abrirFin: 'resumen' },
  });

function irAlDia() {
  if (enFinanzas('dinero')) return;
  while (PANTALLAS.length) cerrarPantalla();
  V.finTab = 'aldia';
  irA('finanzas');
  irASub('finanzas', 'dinero');
}

/** Opens a payment to say what it was for; one that is gone gives way to the last that nobody has placed. */
export function abrirCapturaPendiente(id?: string) {
  cuandoHojaLibre(() => {
    const todos = movimientos();
    const cual = todos.find(m => m.id === id) ?? todos.findLast(m => m.sinCat);
    if (!cual) return;
    irAlDia();
    vecinos.hojaMovimiento?.(cual.id);
  });
}
