// The user's own events ring as long ahead as each of them says.

import { type FamiliaAvisos, S } from '../../cascara';
import { textoAntelacion } from '../../nucleo/agenda/eventos';
import { elCuando } from '../../nucleo/fechas';
import { dep } from '../deporte/servicios';
import { avisosDe, esPropio, eventosBase, eventosDe } from './dia';

export const avisosDeEventos: FamiliaAvisos = {
  tipo: 'evento',
  fundible: false,
  suenan: ({ dias, en }) => {
    if (S.avisos.eventos === false) return [];
    // A training session that one wrote down too rings as training, while that does.
    const delDia = dep().aviso ? eventosDe : eventosBase;
    return dias(30).flatMap(iso =>
      delDia(iso)
        .filter(ev => esPropio(ev) && ev.hora && !ev.plan)
        .flatMap(ev =>
          avisosDe(ev).map(antes => ({
            title: antes ? `${ev.que} · ${textoAntelacion(antes)}` : ev.que,
            body: ev.nota || ((dia: string) => `${elCuando(iso, dia)} a las ${ev.hora}`),
            at: en(iso, ev.hora, antes),
            extra: { iso, ir: { panel: 'hoy', sub: 'mes', iso } },
          })),
        ),
    );
  },
};
