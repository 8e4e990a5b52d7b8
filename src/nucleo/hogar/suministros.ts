// Meters and bills. The bank knows the euros; the meter tells whether more was used or the tariff rose.

import { suma } from '../dinero/finanzas/importes';
import { difDias, esDia } from '../fechas';
import { type Lista, porClave, porFecha, presentes } from '../listas';
import { mesesHasta, mesMenos } from '../meses';
import { redondeoA } from '../redondeo';
import { type Centimos, centimos, type Movimiento } from '../tipos/dinero';

export interface TipoSuministro {
  id: string;
  nombre: string;
  /** As it reads in a sentence: "el gas". */
  dicho: string;
  /** "de la luz", "del gas". */
  suyo: string;
  unidad?: string;
  sub: string;
  icono: string;
  contador: boolean;
}
export const TIPOS: readonly TipoSuministro[] = [
  {
    id: 'luz',
    nombre: 'Luz',
    dicho: 'la luz',
    suyo: 'de la luz',
    unidad: 'kWh',
    sub: 'luz',
    icono: 'rayo',
    contador: true,
  },
  {
    id: 'gas',
    nombre: 'Gas',
    dicho: 'el gas',
    suyo: 'del gas',
    unidad: 'm³',
    sub: 'gas',
    icono: 'fuego',
    contador: true,
  },
  {
    id: 'agua',
    nombre: 'Agua',
    dicho: 'el agua',
    suyo: 'del agua',
    unidad: 'm³',
    sub: 'agua',
    icono: 'gota',
    contador: true,
  },
  {
    id: 'internet',
    nombre: 'Internet y móvil',
    dicho: 'internet',
    suyo: 'de internet',
    sub: 'internet',
    icono: 'wifi',
    contador: false,
  },
];
export const CON_CONTADOR: readonly string[] = TIPOS.filter(({ contador }) => contador).map(({ id }) => id);

export interface LecturaContador {
  fecha: string;
  valor: number;
}
/** The valid readings, oldest first. Of several on one day the last one counts. */
export function ordenadas(lecturas: Lista<LecturaContador>): LecturaContador[] {
  const validas = presentes(lecturas)
    .map(({ fecha, valor }) => ({ fecha, valor: Number(valor) }))
    .filter(({ fecha, valor }) => esDia(fecha) && Number.isFinite(valor));
  const porDia = new Map(validas.map(lectura => [lectura.fecha, lectura]));
  return [...porDia.values()].sort(porFecha);
}

export interface Tramo {
  desde: string;
  hasta: string;
  dias: number;
  consumo: number;
  porDia: number;
}
/** A meter that goes back was changed, or mistyped: that is no consumption. */
export function tramos(lecturas: Lista<LecturaContador>): Tramo[] {
  const validas = ordenadas(lecturas);
  return validas.slice(1).flatMap(({ fecha: hasta, valor }, i) => {
    const { fecha: desde, valor: antes } = validas[i]!;
    const dias = difDias(desde, hasta);
    const consumo = valor - antes;
    return consumo < 0 ? [] : [{ desde, hasta, dias, consumo, porDia: consumo / dias }];
  });
}

const DIAS_MAXIMOS = 400;

/** Null unless the readings cover every day: an uncovered day is unknown, not zero. */
export function consumoEntre(lecturas: Lista<LecturaContador>, desde: string, hasta: string): number | null {
  const dias = desde && hasta ? difDias(desde, hasta) : 0;
  if (!(dias > 0 && dias <= DIAS_MAXIMOS)) return null;
  let total = 0;
  let cubiertos = 0;
  for (const tramo of tramos(lecturas)) {
    const primero = tramo.desde > desde ? tramo.desde : desde;
    const ultimo = tramo.hasta < hasta ? tramo.hasta : hasta;
    const comunes = Math.max(0, difDias(primero, ultimo));
    total += comunes * tramo.porDia;
    cubiertos += comunes;
  }
  return cubiertos === dias ? redondeoA(total, 2) : null;
}

export const consumoMes = (lecturas: Lista<LecturaContador>, mes: string): number | null =>
  consumoEntre(lecturas, `${mes}-01`, `${mesMenos(mes, -1)}-01`);

export const serieConsumo = (lecturas: Lista<LecturaContador>, hasta: string, meses = 13) =>
  mesesHasta(hasta, meses).map(mes => ({ mes, consumo: consumoMes(lecturas, mes) }));

const cargos = (movimientos: Lista<Movimiento>): Movimiento[] =>
  presentes(movimientos).filter(({ fecha, cents }) => fecha && cents < 0);
const recibosDe = (movimientos: Lista<Movimiento>) => porClave(cargos(movimientos), m => m.fecha.slice(0, 7));

export const recibosPorMes = (movimientos: Lista<Movimiento>): Map<string, Centimos> =>
  new Map([...recibosDe(movimientos)].map(([mes, recibos]) => [mes, suma(recibos, m => -m.cents)]));

export function serieEuros(movimientos: Lista<Movimiento>, hasta: string, meses = 13) {
  const recibos = recibosPorMes(movimientos);
  return mesesHasta(hasta, meses).map(mes => ({ mes, cents: recibos.get(mes) ?? null }));
}

export function ultimoRecibo(
  movimientos: Lista<Movimiento>,
): { fecha: string; cents: Centimos; concepto: string } | null {
  const recibos = cargos(movimientos);
  if (!recibos.length) return null;
  const { fecha, cents, concepto = '' } = recibos.reduce((a, b) => (b.fecha > a.fecha ? b : a));
  return { fecha, cents: centimos(-cents), concepto };
}

export const costeUnitario = (consumo: number | null, cents: number | null): number | null =>
  consumo && cents && consumo > 0 && cents > 0 ? redondeoA(cents / consumo, 2) : null;

export const porDiaEnCasa = (consumo: number | null, dias: number, diasFuera = 0): number | null =>
  consumo !== null && dias - diasFuera > 0 ? redondeoA(consumo / (dias - diasFuera), 2) : null;

export const mesAnterior = (mes: string): string => mesMenos(mes, 1);
export const mesDeHaceUnAnio = (mes: string): string => mesMenos(mes, 12);

export interface Comparacion {
  desde: string;
  hasta: string;
  eurosAhora: Centimos | null;
  eurosAntes: Centimos | null;
  consAhora: number | null;
  consAntes: number | null;
  eurosPct: number | null;
  consPct: number | null;
}
export function comparaAnual(
  lecturas: Lista<LecturaContador>,
  movimientos: Lista<Movimiento>,
  mes: string,
  { ventana = 3 } = {},
): Comparacion | null {
  const porMes = recibosDe(movimientos);
  const mesesAcabadosEn = (ultimo: string) => {
    const meses = mesesHasta(ultimo, ventana);
    const recibos = meses.flatMap(cual => porMes.get(cual) ?? []);
    const consumos = meses.map(cual => consumoMes(lecturas, cual));
    const consumo = consumos.reduce(
      (total, consumo) => (total === null || consumo === null ? null : total + consumo),
      0,
    );
    return {
      desde: meses[0]!,
      euros: recibos.length ? suma(recibos, m => -m.cents) : null,
      consumo: consumo === null ? null : redondeoA(consumo, 2),
    };
  };
  const [ahora, antes] = [mesesAcabadosEn(mes), mesesAcabadosEn(mesDeHaceUnAnio(mes))];
  const cambio = (hoy: number | null, ayer: number | null) =>
    hoy !== null && ayer !== null && ayer > 0 ? Math.round(((hoy - ayer) / ayer) * 100) + 0 : null;
  const eurosPct = cambio(ahora.euros, antes.euros);
  const consPct = cambio(ahora.consumo, antes.consumo);
  if (eurosPct === null && consPct === null) return null;
  return {
    desde: ahora.desde,
    hasta: mes,
    eurosAhora: ahora.euros,
    eurosAntes: antes.euros,
    consAhora: ahora.consumo,
    consAntes: antes.consumo,
    eurosPct,
    consPct,
  };
}

/** Whether both years have as many bills: one that slipped into the next month would pass for another tariff. */
export function mismosRecibos(movimientos: Lista<Movimiento>, { desde, hasta }: Comparacion): boolean {
  const cuantos = (primero: string, ultimo: string) =>
    cargos(movimientos).filter(m => m.fecha.slice(0, 7) >= primero && m.fecha.slice(0, 7) <= ultimo).length;
  return cuantos(desde, hasta) === cuantos(mesDeHaceUnAnio(desde), mesDeHaceUnAnio(hasta));
}

/** Why a bill changed; null while the difference is small or unknown. */
export function veredicto(
  comparacion: Pick<Comparacion, 'eurosPct' | 'consPct'> | null,
  { umbral = 10 } = {},
): 'consumo' | 'tarifa' | 'baja' | null {
  const { eurosPct = null, consPct = null } = comparacion ?? {};
  if (eurosPct === null || consPct === null) return null;
  if (consPct >= umbral) return 'consumo';
  if (eurosPct >= umbral && eurosPct - consPct >= umbral) return 'tarifa';
  return eurosPct <= -umbral && consPct <= -umbral ? 'baja' : null;
}
