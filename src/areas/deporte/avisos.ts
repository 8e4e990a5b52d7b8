// The hour to train.

import type { FamiliaAvisos } from '../../cascara';
import { DIAS_VISTA } from '../../nucleo/avisos/familias';
import { avisosDe, eventosDe, suenaComoEvento } from '../mes/servicios';
import { dep } from './estado';
import { planHecho } from './sesiones';

export const avisosDeDeporte: FamiliaAvisos = {
  tipo: 'deporte',
  botones: 'LUEGO',
  suenan: ({ dias, en }) =>
    !dep().aviso
      ? []
      : dias(DIAS_VISTA).flatMap(iso =>
          // At the hour that the agenda shows: who wrote a session down said when.
          eventosDe(iso)
            .filter(({ plan }) => plan && dep()[plan]?.hora && !planHecho(iso)[plan])
            // Its own notice may ring at that minute.
            .filter(ev => !suenaComoEvento(ev) || !avisosDe(ev).includes(0))
            .map(({ que, hora, nota = '' }) => ({
              title: que,
              body: nota,
              at: en(iso, hora),
              extra: {
                clave: `deporte:${iso}:${hora}`,
                iso,
                ir: { pantalla: 'mod-cuerpo', tab: 'hoy' },
              },
            })),
        ),
};
