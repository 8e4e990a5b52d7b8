// The hour to train.

import type { FamiliaAvisos } from '../../cascara';
import { eventosDe } from '../mes/servicios';
import { dep } from './estado';
import { planHecho } from './sesiones';

export const avisosDeDeporte: FamiliaAvisos = {
  tipo: 'deporte',
  botones: 'LUEGO',
  suenan: ({ dias, en }) =>
    !dep().aviso
      ? []
      : dias(30).flatMap(iso =>
          // As the agenda shows them: a session without an hour of its own has that of the event that names it.
          eventosDe(iso)
            .filter(({ hora, plan }) => hora && plan && !planHecho(iso)[plan])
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
