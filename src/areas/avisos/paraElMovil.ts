// The queue as the phone takes it.

import type { Cola, Manana } from '../../nucleo/avisos/cola';
import { canalDe, FAMILIAS, ID_RESUMEN } from '../../nucleo/avisos/familias';
import { diaSemana } from '../../nucleo/fechas';
import type { Aviso } from '../../plataforma';

const enSuCanal = ({ id, title, body }: Pick<Aviso, 'id' | 'title' | 'body'>) => ({
  id,
  title,
  body,
  // Of the other one the phone shows a single line, also where somebody unfolds it.
  largeBody: body,
  channelId: canalDe(id),
  group: canalDe(id),
});

const cadaSemana = ({ iso, hora }: Manana) => {
  const [hour = 8, minute = 30] = hora.split(':').map(Number);
  // Without its second it would ring at that of the moment in which it is set.
  const on = { weekday: diaSemana(iso) + 1, hour, minute, second: 0 };
  return { schedule: { on, allowWhileIdle: true } };
};
const unaVez = (at: Date) => ({ schedule: { at, allowWhileIdle: true } });

/** The notices of the morning, the others, and what each family folds under. */
export function paraElMovil({ diario, mananas, avisos, grupos }: Cola): Aviso[] {
  return [
    // The phone keeps one text an id: each weekday has its own.
    ...mananas.map((manana, i) => ({
      ...enSuCanal({ ...diario, id: diario.id + i, body: manana.body }),
      ...cadaSemana(manana),
      extra: diario.extra,
    })),
    // Those that nobody has looked at fold from the second one on; whoever opens the app daily never gets there.
    ...mananas.slice(1, 2).map(segunda => ({
      ...enSuCanal({ id: ID_RESUMEN.diario, title: FAMILIAS.diario.nombre, body: 'Lo de estas mañanas' }),
      ...cadaSemana(segunda),
      groupSummary: true,
      extra: diario.extra,
    })),
    ...avisos.map(aviso => ({
      ...enSuCanal(aviso),
      ...unaVez(aviso.at),
      ...(aviso.actionTypeId && { actionTypeId: aviso.actionTypeId }),
      extra: aviso.extra,
    })),
    ...grupos.map(grupo => ({
      ...enSuCanal(grupo),
      ...unaVez(grupo.at),
      groupSummary: true,
      // Late, it might have less to fold than it says.
      extra: { tipo: 'grupo', ir: grupo.ir, hasta: Number(grupo.at) },
    })),
  ];
}
