// What rings before the events of Google's calendar.

import type { Suena } from '../avisos/cola';
import { instanteEn } from '../fechas';
import type { EventoCal } from '../tipos/casa';
import { expandir } from './calendario';

/** `antes`: minutes ahead. What has no hour to ring at says nothing. */
export const avisosDeCalendario = (
  eventos: readonly EventoCal[],
  { dias, antes }: { dias: readonly string[]; antes: number },
): Suena[] =>
  dias.flatMap(iso =>
    expandir(eventos, iso)
      .filter(({ hora, todoElDia, continua }) => hora && !todoElDia && !continua)
      .map(({ que, nota, hora, inicioMs }) => {
        const empieza = inicioMs ?? instanteEn(iso, hora ?? '')?.getTime();
        return {
          title: antes ? `En ${antes} min: ${que}` : que,
          body: nota || `A las ${hora}`,
          at: empieza === undefined ? null : new Date(empieza - antes * 60_000),
          extra: { iso, ir: { panel: 'hoy', sub: 'mes', iso } },
        };
      }),
  );
