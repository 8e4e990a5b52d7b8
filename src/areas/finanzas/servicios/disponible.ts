// What this month still has to spend, once all that comes and goes by itself is counted.

import { memoPintado } from '../../../cascara';
import {
  caeEnMes,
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
import { type Centimos, centimos } from '../../../nucleo/tipos/dinero';
import { loQueViene } from './agenda';
import { catsGasto, fin, movimientos, subDe } from './libro';
import { conCalma } from './memoria';
import { cargosDeHoy, esteMes, recurrentesDeHoy, sinBajas } from './meses';

/** What regularly leaves in a month like this one, to pay or to save. */
const cargosDelMes = (): Recurrente[] =>
  sinBajas(cargosDeHoy()).filter(r => r.vigente && !subDe(r.sub)?.interno && caeEnMes(r, esteMes()));

/** What this month still expects: the salaries, pensions and rents, and what regularly goes into savings. */
function loQueFalta(): { porCobrar: Centimos; porApartar: Centimos } {
  const cobros = loQueViene(31).filter(({ tipo, iso }) => tipo === 'nomina' && mesDeISO(iso) === esteMes());
  const ahorros = cargosDelMes().filter(r => subDe(r.sub)?.traspaso && mesDeISO(r.ultimo) < esteMes());
  return { porCobrar: suma(cobros, ({ cents }) => cents), porApartar: suma(ahorros, ({ cents }) => cents) };
}

/** How this month will end; `recs` are today's recurring charges. */
export const previsionDeHoy = (recs: readonly Recurrente[] = recurrentesDeHoy()): Prevision | null =>
  previsionMes(movimientos(), sinBajas(recs), esteMes(), hoyISO(), catsGasto(), loQueFalta());

/** What the usual income leaves once the month's charges are paid: all that is known before its first movement. */
function antesDeEmpezar(): Centimos | null {
  const renta = rentaHabitual(movimientos(), hoyISO(), catsGasto());
  return renta && centimos(renta.cents - suma(cargosDelMes(), r => r.cents));
}

function calculaDisponible(): Centimos | null {
  try {
    const prevision = previsionDeHoy();
    return prevision ? prevision.disponible : antesDeEmpezar();
  } catch (error) {
    anotar('disponible', error);
    return null;
  }
}

/** How this month goes, whatever month the money screens look at. */
export const comoVaElMes = (): ResumenMes & { disponible: Centimos | null } =>
  memoPintado('como-va-el-mes', () =>
    conCalma(`como-va-el-mes ${JSON.stringify([hoyISO(), loQueFalta(), fin().bajas])}`, () => ({
      ...resumenMes(movimientos(), esteMes(), catsGasto()),
      disponible: calculaDisponible(),
    })),
  );

/** What is left to spend this month; null when the money does not tell. */
export const disponibleDelMes = (): Centimos | null => comoVaElMes().disponible;
