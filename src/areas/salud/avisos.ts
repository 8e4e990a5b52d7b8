// The hour to go to bed rings half an hour ahead.

import { type FamiliaAvisos, S } from '../../cascara';
import { cuando, sumaDias } from '../../nucleo/fechas';
import { mayuscula } from '../../nucleo/formato';
import { horasTexto, type PlanDormir } from '../../nucleo/salud/sueno';
import { objetivoSueno, planDormir } from './dormir';

const ANTES = 30;
const LUEGO = 15;

/** `manana`: the day on which one gets up; the notice may ring on it already. */
const porQue =
  ({ porque, que, levantarse }: PlanDormir, manana: string) =>
  (dia: string): string =>
    porque === 'cita'
      ? `${mayuscula(cuando(manana, dia))} lo primero es ${que || 'una cita'}: arriba a las ${levantarse}`
      : `Para levantarte a las ${levantarse} con ${horasTexto(objetivoSueno())}`;

export const avisosDeDormir: FamiliaAvisos = {
  tipo: 'dormir',
  botones: 'LUEGO15',
  suenan: ({ noches, en }) =>
    !S.salud?.avisoDormir
      ? []
      : noches(2).flatMap(iso => {
          const plan = planDormir(iso);
          if (!plan) return [];
          const manana = sumaDias(iso, 1);
          const dia = plan.acostarse < '12:00' ? manana : iso;
          return {
            title: `A las ${plan.acostarse}, a dormir`,
            body: porQue(plan, manana),
            at: en(dia, plan.acostarse, ANTES),
            extra: {
              clave: `dormir:${iso}`,
              iso,
              luegoMin: LUEGO,
              hasta: Number(en(dia, plan.acostarse)),
              ir: { panel: 'hoy' },
            },
          };
        }),
};
