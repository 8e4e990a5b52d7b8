// The payments and incomes of the days to come.

import { agendaFinanciera, type LineaAgenda } from '../../../nucleo/dinero/agenda_fin';
import { estadoNomina } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { fin, movimientos } from './libro';
import { mientrasNoCambie } from './memoria';
import { recurrentesDeHoy } from './meses';

/** The nearest first. */
export function loQueViene(dias: number): LineaAgenda[] {
  const hoy = hoyISO();
  const { suscripciones, bajas, nominas = [] } = fin();
  const deudas = (fin().deudas ?? []).filter(({ cerrada }) => !cerrada);
  const pagadas = nominas.map(({ pago, netoCents, movId }) => [pago, netoCents, movId]);
  // All that it reads beside the ledger is in the key.
  return mientrasNoCambie(
    `agenda ${JSON.stringify([hoy, dias, suscripciones, bajas, deudas, pagadas])}`,
    () =>
      agendaFinanciera(
        {
          ...{ suscripciones, bajas, deudas, recurrentes: recurrentesDeHoy(), movimientos: movimientos() },
          nomina: estadoNomina(movimientos(), hoy, { nominas }),
        },
        hoy,
        { dias },
      ),
  );
}
