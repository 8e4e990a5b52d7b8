// The payments and incomes of the days to come.

import { agendaFinanciera, type LineaAgenda } from '../../../nucleo/dinero/agenda_fin';
import { estadoDeuda } from '../../../nucleo/dinero/deuda';
import { estadosNomina, otrosCobros } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { fin, movimientos } from './libro';
import { mientrasNoCambie } from './memoria';
import { cargosDeHoy } from './meses';

/** The nearest first. What moves to one's own savings leaves the account too. */
export function loQueViene(dias: number): LineaAgenda[] {
  const hoy = hoyISO();
  const { suscripciones, bajas, nominas = [] } = fin();
  const deudas = (fin().deudas ?? []).filter(d => !d.cerrada && estadoDeuda(d, hoy)?.quedan !== 0);
  const pagadas = nominas.map(({ pago, netoCents, movId }) => [pago, netoCents, movId]);
  // All that it reads beside the ledger is in the key.
  return mientrasNoCambie(
    `agenda ${JSON.stringify([hoy, dias, suscripciones, bajas, deudas, pagadas])}`,
    () =>
      agendaFinanciera(
        {
          ...{ suscripciones, bajas, deudas, recurrentes: cargosDeHoy(), movimientos: movimientos() },
          nomina: [...estadosNomina(movimientos(), hoy, { nominas }), ...otrosCobros(movimientos(), hoy)],
        },
        hoy,
        { dias },
      ),
  );
}
