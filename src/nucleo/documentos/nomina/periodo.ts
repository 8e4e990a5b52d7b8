import { difDias, MESES, sumaDias } from '../../fechas';
import { diasDelMes, mesDeISO } from '../../meses';
import { compara } from '../../orden';
import { aISOFecha, diaEscrito } from '../extracto/celdas';
import { compactar } from './compacto';

// A two-digit year may run into the next line: four digits are a year only when they begin with 19 or 20.
const ANIO = String.raw`(?:(?:19|20)\d{2}|\d{2})`;
const FECHA = String.raw`\d{1,2}[/.\-]\d{1,2}[/.\-]${ANIO}`;
const PERIODO = new RegExp(`(${FECHA})(?:AL|A|HASTA|-)(${FECHA})`, 'g');
const PAGO = new RegExp(`FECHADEPAGO:?(${FECHA})`);
const FECHAS = new RegExp(String.raw`\d{2}[/.\-]\d{2}[/.\-]${ANIO}`, 'g');
const ANIO_DELANTE = /((?:19|20)\d{2})([/.-])(0\d|1[0-2])\2([0-3]\d)(?!\2\d)/g;
const NOMBRES = MESES.map(m => m.toUpperCase());
const EN_CATALAN = 'GENER FEBRER MARC ABRIL MAIG JUNY JULIOL AGOST SETEMBRE OCTUBRE NOVEMBRE DESEMBRE'.split(
  ' ',
);
const MES_CATALAN = new RegExp(`(?:${EN_CATALAN.join('|')})(?=(?:DE)?\\d)`, 'g');
// Digits that belong to an amount are no year.
const EN_PALABRAS = new RegExp(
  String.raw`((?<!\d)\d{1,2}(?:DE)?)?(${NOMBRES.join('|')})(?:DE|/|-|ANO:?)?(?:((?:19|20)\d{2})|(\d{2})(?:\d{2}(?!\d*[.,])|(?<=[/-]\d\d)(?![\d.,])))`,
  'g',
);
const MES = `(?:${NOMBRES.join('|')}|SEPT|${NOMBRES.map(m => m.slice(0, 3)).join('|')})`;
/** "del 1 al 31 de marzo de 2026", "01 MAR 26 a 31 MAR 26": the first day may leave out what the last one says. */
const DE_DIA_A_DIA = new RegExp(
  String.raw`(\d{1,2})(?:DE)?(?:(${MES})(?:DE)?(${ANIO})?)?(?:AL?|HASTA(?:EL)?|-)(\d{1,2})(?:DE)?(${MES})(?:DE)?(${ANIO})`,
);
const DIA_ESCRITO = new RegExp(`(?<!\\d)(\\d{1,2})(?:DE)?(${MES})(?:DE)?((?:19|20)\\d{2})`, 'g');
const CONTRATADO = new RegExp(`(?:ANTIGUEDAD|ALTA|INGRESO|INICIO):?${FECHA}`, 'g');
const EN_CIFRAS = /(?:PERIODO|MES)(?:DELIQUIDACION|DENOMINA|\/ANO)?:?(0?[1-9]|1[0-2])[/.-]((?:19|20)\d{2})/;

/** How long after the period its pay may come, and that of arrears. */
const PLAZO = 45;
const PLAZO_ATRASOS = 366;

/** Reads a date; when four digits of year put it before `desde` and two do not, two were meant. */
function lee(texto: string | undefined, desde?: string | null): string | null {
  if (!texto) return null;
  const fecha = aISOFecha(texto);
  if (!desde || !fecha || fecha >= desde || !/\d{4}$/.test(texto)) return fecha;
  const corta = aISOFecha(texto.slice(0, -2));
  return corta && corta >= desde ? corta : fecha;
}

interface PeriodoNomina {
  mes: string;
  /** The day the pay is dated. */
  fecha: string;
  de: string | null;
  a: string | null;
  pago: string | null;
  /** Where the month came from: two dates, a month in words, or a date alone. */
  origen: 'periodo' | 'mes' | 'fecha';
}

interface Tramo {
  de: string | null;
  a: string;
}

/** A month's pay is not: arrears and a year's bonus are. */
export const pasaDeUnMes = ({ de, a }: Pick<PeriodoNomina, 'de' | 'a'>): boolean =>
  Boolean(de && a && difDias(de, a) > 31);

/** Of several, the first that lasts a month at most: a contract has its dates, too. */
function entreFechas(compacto: string): Tramo | undefined {
  const tramos = [...compacto.matchAll(PERIODO)].flatMap(m => {
    const de = lee(m[1]);
    const a = lee(m[2], de);
    return a ? [{ de, a }] : [];
  });
  return tramos.find(t => !pasaDeUnMes(t)) ?? tramos[0];
}

function entreDiasEscritos(compacto: string): Tramo | null {
  const [, dia, mes, anio, ultimo, suMes, suAnio] = DE_DIA_A_DIA.exec(compacto) ?? [];
  const a = ultimo && diaEscrito(ultimo, suMes!, suAnio!);
  return a ? { de: diaEscrito(dia!, mes ?? suMes!, anio ?? suAnio!), a } : null;
}

/** A month without a day is the payslip's. Of days, the last one: one was hired, and laws were passed, before. */
function mesEscrito(compacto: string): Tramo | null {
  const [, cifras, suAnio] = EN_CIFRAS.exec(compacto) ?? [];
  const escritos = [...compacto.matchAll(EN_PALABRAS)].map(([, dia, nombre, anio, corto]) => ({
    dia,
    mes: `${anio ?? `20${corto}`}-${String(NOMBRES.indexOf(nombre!) + 1).padStart(2, '0')}`,
  }));
  const sinDia = escritos.find(e => !e.dia)?.mes;
  const ultimo = escritos.map(e => e.mes).sort(compara);
  const mes = cifras ? `${suAnio}-${cifras.padStart(2, '0')}` : (sinDia ?? ultimo.at(-1));
  return mes ? { de: `${mes}-01`, a: `${mes}-${diasDelMes(mes)}` } : null;
}

export function periodoDe(texto: unknown): PeriodoNomina | null {
  const compacto = compactar(texto)
    .replace(ANIO_DELANTE, '$4/$3/$1')
    .replace(MES_CATALAN, mes => NOMBRES[EN_CATALAN.indexOf(mes)]!);
  const escrito = entreFechas(compacto) ?? entreDiasEscritos(compacto);
  const periodo = escrito ?? mesEscrito(compacto);
  const desde = periodo && (periodo.de ?? `${mesDeISO(periodo.a)}-01`);

  // Without its label, the pay date is another date near the period: the day one was hired is not.
  const sinEtiqueta = (): string | undefined => {
    const sonAtrasos = periodo && pasaDeUnMes(periodo);
    const primera = (sonAtrasos ? periodo.a : desde) ?? '';
    const ultima = periodo ? sumaDias(periodo.a, sonAtrasos ? PLAZO_ATRASOS : PLAZO) : '9999';
    const escritas = periodo ? compacto.matchAll(DIA_ESCRITO) : [];
    const fechas = [
      ...(compacto.replace(CONTRATADO, '').match(FECHAS) ?? []).map(f => lee(f, desde)),
      ...Array.from(escritas, ([, dia, mes, anio]) => diaEscrito(dia!, mes!, anio!)),
    ].filter((f): f is string =>
      Boolean(f && f !== escrito?.de && f !== escrito?.a && f >= primera && f <= ultima),
    );
    return periodo ? fechas[0] : fechas.sort(compara).at(-1);
  };
  const pago = lee(PAGO.exec(compacto)?.[1], desde) ?? sinEtiqueta() ?? null;

  if (periodo) {
    const { a } = periodo;
    return { mes: mesDeISO(a), fecha: pago ?? a, ...periodo, pago, origen: escrito ? 'periodo' : 'mes' };
  }
  return pago ? { mes: mesDeISO(pago), fecha: pago, de: null, a: null, pago, origen: 'fecha' } : null;
}
