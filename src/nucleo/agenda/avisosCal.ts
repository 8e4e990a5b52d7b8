// What rings before the events of Google's calendar.

import { instanteEn, sumaDias } from '../fechas';
import type { Destino, EventoCal } from '../tipos/casa';
import { expandir } from './calendario';

/** The numbers of these notices; those from `HASTA` on belong to others. */
const DESDE = 400;
const HASTA = 500;

export interface AvisoCal {
  id: number;
  title: string;
  body: string;
  /** The instant at which it rings. */
  at: number;
  extra: { tipo: 'evento'; iso: string; ir: Destino };
}

/** `antes`: minutes ahead. What has no hour to ring at says nothing. */
export function avisosDeCalendario(
  eventos: readonly EventoCal[],
  { hoy, ahora, antes, dias = 30 }: { hoy: string; ahora: number; antes: number; dias?: number },
): AvisoCal[] {
  const avisos: AvisoCal[] = [];
  for (let n = 0; n < dias; n++) {
    const iso = sumaDias(hoy, n);
    for (const { que, nota, hora, todoElDia, continua, inicioMs } of expandir(eventos, iso)) {
      if (!hora || todoElDia || continua) continue;
      const empieza = inicioMs ?? instanteEn(iso, hora)?.getTime() ?? Number.NaN;
      const at = empieza - antes * 60_000;
      if (!(at >= ahora)) continue;
      if (DESDE + avisos.length >= HASTA) return avisos;
      avisos.push({
        id: DESDE + avisos.length,
        title: antes ? `En ${antes} min: ${que}` : que,
        body: nota || `A las ${hora}`,
        at,
        extra: { tipo: 'evento', iso, ir: { panel: 'hoy', sub: 'mes', iso } },
      });
    }
  }
  return avisos;
}
