// The user's own events ring as long ahead as each of them says.

import type { FamiliaAvisos } from '../../cascara';
import { textoAntelacion } from '../../nucleo/agenda/eventos';
import { DIAS_VISTA } from '../../nucleo/avisos/familias';
import { elCuando } from '../../nucleo/fechas';
import { avisosDe, eventosDe, suenaComoEvento } from './dia';

export const avisosDeEventos: FamiliaAvisos = {
  tipo: 'evento',
  fundible: false,
  suenan: ({ dias, en }) =>
    dias(DIAS_VISTA).flatMap(iso =>
      eventosDe(iso)
        .filter(suenaComoEvento)
        .flatMap(ev =>
          avisosDe(ev).map(antes => ({
            title: antes ? `${ev.que} · ${textoAntelacion(antes)}` : ev.que,
            body: ev.nota || ((dia: string) => `${elCuando(iso, dia)} a las ${ev.hora}`),
            at: en(iso, ev.hora, antes),
            extra: { iso, ir: { panel: 'hoy', sub: 'mes', iso } },
          })),
        ),
    ),
};
