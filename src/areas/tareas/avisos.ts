// The tasks that are done at an hour ring at it.

import { type FamiliaAvisos, S } from '../../cascara';
import { atenderTarea, horaDeAviso, tareaDe, tareasDeHoy } from './servicios';

/** Today's and those of the next two days: the app may stay closed that long. */
const DIAS = 3;

export const avisosDeTareas: FamiliaAvisos = {
  tipo: 'tarea',
  botones: 'TAREA',
  suenan: ({ dias, en }) =>
    !S.avisos.tareas
      ? []
      : dias(DIAS).flatMap(iso =>
          tareasDeHoy(iso)
            .filter(({ hecha }) => !hecha)
            .map(({ t: { id, nombre, minutos } }) => {
              const { vence, de = '' } = S.cadenas[id] ?? {};
              const tras = vence === iso && tareaDe(de)?.nombre;
              return {
                title: nombre,
                body: [`${minutos} min`, tras].filter(Boolean).join(' · '),
                at: en(iso, horaDeAviso(id, iso)),
                extra: {
                  clave: `tarea:${id}`,
                  iso,
                  tarea: id,
                  ir: { panel: 'casa', destello: `t:${id}` },
                },
              };
            }),
        ),
  alPulsar: atenderTarea,
};
