import type { CambioDeAviso, Pulsacion } from '../../../cascara';
import { vencido } from '../../../nucleo/cocina/temporizador';
import { masUnoTemporizador, quitarTemporizador } from './cambios';
import { nombreDe, temporizadorDe } from './lista';

const SIN_CAMBIO: CambioDeAviso = { etiqueta: '', claves: [], secciones: [], hace: () => {} };

/** What its notice's buttons do. The notice of an earlier timer, whose number is another's by now, does nothing. */
export function atenderTemporizador({ accion, extra, cuando, diferida }: Pulsacion): CambioDeAviso | null {
  const conEseId = temporizadorDe(extra.temp);
  const t = conEseId?.inicio === (extra.inicio ?? conEseId?.inicio) ? conEseId : null;
  if (accion !== 'luego' && accion !== 'parar') {
    // A touch on the notice itself leads to what it is for, and is the answer to one that rang.
    if (t && vencido(t, Date.now())) quitarTemporizador(t.id, { sinCancelar: true });
    return null;
  }
  if (!t) return SIN_CAMBIO;
  const cambio = { ...SIN_CAMBIO, secciones: ['comida'] as const };
  if (accion === 'luego')
    return { ...cambio, hace: () => masUnoTemporizador(t.id, cuando, { sinProgramar: diferida }) };
  return {
    ...cambio,
    etiqueta: 'parar el temporizador',
    claves: diferida ? ['temporizadores'] : [],
    hace: () => quitarTemporizador(t.id, { sinCancelar: diferida }),
    texto: diferida ? `${nombreDe(t)}: parado` : undefined,
  };
}
