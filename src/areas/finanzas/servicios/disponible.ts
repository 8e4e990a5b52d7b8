// What this month still has to spend, once all that comes and goes by itself is counted.

import { memoPintado } from '../../../cascara';
import {
  mesDeISO,
  type Prevision,
  previsionMes,
  type Recurrente,
  type ResumenMes,
  rentaHabitual,
  resumenMes,
  suma,
} from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { anotar } from '../../../nucleo/registro';
import type { Centimos } from '../../../nucleo/tipos/dinero';
import { loQueViene } from './agenda';
import { catsGasto, fin, movimientos } from './libro';
import { conCalma } from './memoria';
import { esteMes, recurrentesDeHoy, sinBajas } from './meses';

/** The salaries, pensions and rents that this month still expects. */
const porCobrar = (): Centimos =>
  suma(
    loQueViene(31).filter(({ tipo, iso }) => tipo === 'nomina' && mesDeISO(iso) === esteMes()),
    ({ cents }) => cents,
  );

/** How this month will end; `recs` are today's recurring charges. */
export const previsionDeHoy = (recs: readonly Recurrente[] = recurrentesDeHoy()): Prevision | null =>
  previsionMes(movimientos(), sinBajas(recs), esteMes(), hoyISO(), catsGasto(), { porCobrar: porCobrar() });

function calculaDisponible(): Centimos | null {
  try {
    const usual = () => rentaHabitual(movimientos(), hoyISO(), catsGasto())?.cents;
    return previsionDeHoy()?.disponible ?? usual() ?? null;
  } catch (error) {
    anotar('disponible', error);
    return null;
  }
}

/** How this month goes, whatever month the money screens look at. */
export const comoVaElMes = (): ResumenMes & { disponible: Centimos | null } =>
  memoPintado('como-va-el-mes', () =>
    conCalma(`como-va-el-mes ${[hoyISO(), porCobrar(), ...(fin().bajas ?? [])]}`, () => ({
      ...resumenMes(movimientos(), esteMes(), catsGasto()),
      disponible: calculaDisponible(),
    })),
  );

/** What is left to spend this month; null when the money does not tell. */
export const disponibleDelMes = (): Centimos | null => comoVaElMes().disponible;
