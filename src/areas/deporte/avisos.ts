// The hour to train.

import { type FamiliaAvisos, vecinos } from '../../cascara';
import { eventosDe, suenaComoEvento } from '../mes/servicios';
import { dep } from './estado';
import { planHecho } from './sesiones';

export const avisosDeDeporte: FamiliaAvisos = {
  tipo: 'deporte',
  botones: 'LUEGO',
  suenan: ({ dias, en }) =>
    !dep().aviso
      ? []
      : dias(30).flatMap(iso =>
          // At the hour that the agenda shows: who wrote a session down said when.
          eventosDe(iso)
            .filter(ev => ev.plan && dep()[ev.plan]?.hora && !suenaComoEvento(ev) && !planHecho(iso)[ev.plan])
            // On a trip one can run; the gym stays at home.
            .filter(({ plan }) => plan !== 'gim' || !vecinos.fueraHoy?.(iso))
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
