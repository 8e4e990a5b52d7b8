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
import { intenta } from '../../../nucleo/registro';
import { type Centimos, centimos } from '../../../nucleo/tipos/dinero';
import { loQueViene } from './agenda';
import { esPrestamo } from './cuotas';
import { catsGasto, fin, movimientos, subDe } from './libro';
import { conCalma } from './memoria';
import { cargosDeHoy, esteMes, recurrentesDeHoy, sinBajas } from './meses';

/** The salaries, pensions and rents that this month still expects. */
const porCobrar = (): Centimos =>
  suma(
    loQueViene(31).filter(({ tipo, iso }) => tipo === 'nomina' && mesDeISO(iso) === esteMes()),
    ({ cents }) => cents,
  );

/** What regularly leaves in a month like this one, to pay or to save. */
const cargosDelMes = (): Recurrente[] =>
  sinBajas(cargosDeHoy()).filter(r => r.vigente && !subDe(r.sub)?.interno && caeEnMes(r, esteMes()));

/** What this month puts aside: what has gone to a fund or a pension plan, and what regularly does and has not yet. */
function apartado(): Centimos {
  const { aInvertir } = resumenMes(movimientos(), esteMes(), catsGasto());
  const faltan = cargosDelMes().filter(r => subDe(r.sub)?.traspaso && mesDeISO(r.ultimo) < esteMes());
  return centimos(Math.max(0, aInvertir) + suma(faltan, r => r.cents));
}

const habitual = (): Centimos | null => rentaHabitual(movimientos(), hoyISO(), catsGasto());

/** The loans of one bank go by one name: that one is paid this month says nothing of the others. */
const conSuNombre = (r: Recurrente): Recurrente =>
  esPrestamo(r) && mesDeISO(r.ultimo) < esteMes() ? { ...r, huella: `${r.huella} ${r.cents}` } : r;

/** How this month will end; `recs` are today's recurring charges. */
export const previsionDeHoy = (recs: readonly Recurrente[] = recurrentesDeHoy()): Prevision | null =>
  previsionMes(movimientos(), sinBajas(recs).map(conSuNombre), esteMes(), hoyISO(), catsGasto(), {
    porCobrar: porCobrar(),
    apartado: apartado(),
    habitual: habitual(),
  });

/** What the usual income leaves once the month's charges are paid: all that is known before its first movement. */
function antesDeEmpezar(): Centimos | null {
  const renta = habitual();
  return renta && centimos(renta - suma(cargosDelMes(), r => r.cents));
}

function calculaDisponible(): Centimos | null {
  const prevision = previsionDeHoy();
  return prevision ? prevision.disponible : antesDeEmpezar();
}

/** How this month goes, whatever month the money screens look at. */
export const comoVaElMes = (): ResumenMes & { disponible: Centimos | null } =>
  memoPintado('como-va-el-mes', () =>
    conCalma(`como-va-el-mes ${[hoyISO(), porCobrar(), ...(fin().bajas ?? [])]}`, () => ({
      ...resumenMes(movimientos(), esteMes(), catsGasto()),
      disponible: intenta('disponible', calculaDisponible, null),
    })),
  );

/** What is left to spend this month; null when the money does not tell. */
export const disponibleDelMes = (): Centimos | null => comoVaElMes().disponible;
