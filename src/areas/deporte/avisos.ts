// The hour to train.

import type { FamiliaAvisos } from '../../cascara';
import { dep } from './estado';
import { eventosDeporte, planHecho } from './sesiones';

export const avisosDeDeporte: FamiliaAvisos = {
  tipo: 'deporte',
  botones: 'LUEGO',
  suenan: ({ dias, en }) =>
    !dep().aviso
      ? []
      : dias(30).flatMap(iso =>
          eventosDeporte(iso)
            .filter(({ hora, plan }) => hora && !planHecho(iso)[plan])
            .map(({ que, hora, nota }) => ({
              ...{ title: que, body: nota, at: en(iso, hora) },
              extra: {
                ...{ clave: `deporte:${iso}:${hora}`, iso },
                ir: { pantalla: 'mod-cuerpo', tab: 'hoy' },
              },
            })),
        ),
};
