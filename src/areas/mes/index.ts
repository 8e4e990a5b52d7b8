import type { Area } from '../../cascara';
import { avisosDeEventos } from './avisos';
import { eventosBase, eventosDe } from './dia';
import { accionesEvento, alCambiarTipo } from './evento';
import { accionesInvitados, gruposInvitados } from './invitados';
import { elegirDia, pasarMes, renderMes } from './mes';
import { accionesSemana, renderTipo } from './semana';

export const mes: Area = {
  nombre: 'mes',
  acciones: {
    ...accionesEvento,
    ...accionesInvitados,
    ...accionesSemana,
    'mes-dia': elegirDia,
    'mes-atras': pasarMes(-1),
    'mes-adelante': pasarMes(1),
  },
  secciones: {
    agenda: [
      { pinta: renderMes, ancla: 'mes', nombre: 'la agenda', soloALaVista: true },
      { pinta: renderTipo, ancla: 'y-tipo', nombre: 'la semana tipo', soloALaVista: true },
    ],
  },
  grupos: [{ caja: 'ne-avisos', atributo: 'data-antes', varios: true }, ...gruposInvitados],
  cambios: [{ campo: '#ne-tipo', al: alCambiarTipo }],
  avisos: { eventos: avisosDeEventos },
  vecinos: { eventosBase, eventosDe },
  inspeccion: { eventosDe },
};
