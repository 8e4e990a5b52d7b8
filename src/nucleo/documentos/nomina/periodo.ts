import { difDias, MESES, sumaDias } from '../../fechas';
import { diasDelMes, mesDeISO } from '../../meses';
import { compara } from '../../orden';
import { aISOFecha } from '../extracto/celdas';
import { compactar } from './compacto';

// A two-digit year may run into the next cell: four digits are a year only when they begin with 19 or 20.
const ANIO = String.raw`(?:(?:19|20)\d{2}|\d{2})`;
const FECHA = `(?:${['/', '[.]', '-'].map(con => String.raw`\d{1,2}${con}\d{1,2}${con}${ANIO}`).join('|')})`;
const NOMBRES = MESES.map(m => m.toUpperCase());
const EN_OTRA_LENGUA = [
  'GENER FEBRER MARC ABRIL MAIG JUNY JULIOL AGOST SETEMBRE OCTUBRE NOVEMBRE DESEMBRE',
  'XANEIRO FEBREIRO MARZO ABRIL MAIO XUNO XULLO AGOSTO SETEMBRO OUTUBRO NOVEMBRO DECEMBRO',
].map(meses => meses.split(' '));
const MES_EN_OTRA = new RegExp(`(?:${EN_OTRA_LENGUA.flat().join('|')})(?=(?:DE|AL)?\\d)`, 'g');
const MES = `${NOMBRES.join('|')}|SEPT|${NOMBRES.map(m => m.slice(0, 3)).join('|')}`;
const numeroDe = (mes: string): string =>
  String(NOMBRES.findIndex(n => n.startsWith(mes.slice(0, 3))) + 1).padStart(2, '0');

const ANIO_DELANTE = /((?:19|20)\d{2})([/.-])(0\d|1[0-2])\2([0-3]\d)(?!\2\d)/g;
const DEL_MES = String.raw`(?:PERIODO|MES|MENSUALIDAD|NOMINA|EJERCICIO|ANO)[A-Z/]{0,15}:?\n?`;
/** "2026/03", or "Año: 2026 Mes: marzo". */
const ANIO_Y_MES = new RegExp(
  String.raw`(${DEL_MES})((?:19|20)\d{2})(?:[/.\-]|\n?MES:?\n?|(?=\d\d(?![A-Z])))(0?[1-9]|1[0-2]|${NOMBRES.join('|')})(?![\d/.,\-])`,
  'g',
);
/** Of a table with both days side by side under their headings. */
const ROTULADAS = new RegExp(
  String.raw`((?:DESDE|DEL?)\n*(?:HASTA|AL?)\n\D{0,80}\d{1,2}/\d\d/${ANIO})\n*(?=\d{1,2}/\d\d/)`,
  'g',
);
/** The end of a period may go on in the next line. */
const PARTIDO = new RegExp(String.raw`((?:AL?|-)\d{1,2})\n?(${MES})\n?(?=\d)`, 'g');
/** Of a period, the first day may leave out the year. */
const DIA_ESCRITO = new RegExp(
  String.raw`(?<![\d/.]|\d-\d\d-)(\d{1,2})(?:DE|[/.\-])?(${MES})(?:(?=AL?\d|HASTA)|(?:DEL?|[/.\-])?(${ANIO}))`,
  'g',
);

/** The compact lines, with every day written as 31/03/2026. */
const enFechas = (texto: unknown): string =>
  String(texto ?? '')
    .split('\n')
    .map(compactar)
    .join('\n')
    .replace(/AO(?=\d{1,2}DE)/g, 'AL')
    .replace(MES_EN_OTRA, mes => NOMBRES[Math.max(...EN_OTRA_LENGUA.map(ms => ms.indexOf(mes)))]!)
    .replace(ANIO_Y_MES, '$1$3/$2')
    .replace(PARTIDO, '$1$2')
    .replace(ANIO_DELANTE, '$4/$3/$1')
    .replace(DIA_ESCRITO, (_, dia, mes, anio) => [dia, numeroDe(mes), anio].filter(Boolean).join('/'))
    .replace(ROTULADAS, '$1AL');

const UNE = '(?:AL?|HASTA(?:EL)?|[/–-]|(?:F[.]|FECHA)?(?:DE)?FIN):?';
/** A cell that goes on in the next line may have others, without a day, beside it. */
const OTRA_LINEA = String.raw`(?:\n(?:(?!.*${FECHA}).{0,80}\n){0,3}?)?`;
const ENTRE_DOS = `${OTRA_LINEA}${UNE}${OTRA_LINEA}`;
/** Two days, of which the first may leave out what the last one says; and what joins them, or just stands between. */
const TRAMO = new RegExp(
  String.raw`(${FECHA}|(?<![\d/.\-])(?:0?1(?=[A\-])|\d{1,2}(?:/\d\d)?(?=AL|HASTA)|\d{1,2}/\d\d(?=[A–\-])))(?:(${ENTRE_DOS})|\D{0,15}?)(?=(${FECHA}))`,
  'g',
);
const MES_SUELTO = new RegExp(
  String.raw`(${NOMBRES.join('|')}|(?<![A-Z])(?:${MES}))\n?(?:DEL?|[/\-.,'’]|ANO:?)?\n?(?:(20|19|2\.0)(\d\d)|(?<=[/\-'’])(\d\d)(?![\d.,]))`,
);
const MES_EN_CIFRAS = new RegExp(
  String.raw`${DEL_MES}(0?[1-9]|1[0-2])(?:[/.\-]|\n?(?:ANO|EJERCICIO):?\n?)((?:19|20)\d{2}|(?<=/)2\d(?![\d/.,\-]))`,
);
const PAGO = new RegExp(`FECHA(?:DE)?(?:PAGO|ABONO|COBRO):?(${FECHA})`);
/** A month whose year only the day of payment tells. */
const MES_SIN_ANIO = new RegExp(`${DEL_MES}(${NOMBRES.join('|')})`);
/** Only its first or last day may be told. */
const DIA_DEL_PERIODO = new RegExp(`(?:PERIODO[^\\d\\n]{0,20}|(?:NOMINA|PAGA)(?:AL?|DEL?)?:?)\\n?(${FECHA})`);
const FECHAS = new RegExp(FECHA, 'g');
const CONTRATADO = new RegExp(`(?:ANTIGUEDAD|ALTA|INGRESO|INICIO|CONTRATO|BAJA):?${FECHA}`, 'g');

/** How long before the end of the period its pay may come, how long after it, and that of arrears. */
const ANTES = 15;
const PLAZO = 45;
const PLAZO_ATRASOS = 366;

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

const todoElMes = (mes: string): Tramo => ({ de: `${mes}-01`, a: `${mes}-${diasDelMes(mes)}` });

/** Days side by side are a period when they say so, or make up a month. */
function tramosDe(fechado: string): Tramo[] {
  return [...fechado.matchAll(TRAMO)].flatMap(([, primero, entre, ultimo]) => {
    const partes = primero!.split(/[/.-]/);
    const de = aISOFecha([...partes, ...ultimo!.split(/[/.-]/).slice(partes.length)].join('/'));
    const a = aISOFecha(ultimo);
    const entero = a && de === todoElMes(mesDeISO(a)).de && a === todoElMes(mesDeISO(a)).a;
    return a && (entero || (entre && !(de && de > a))) ? [{ de, a }] : [];
  });
}

function mesDe(fechado: string): Tramo | null {
  const [, cifras, suAnio] = MES_EN_CIFRAS.exec(fechado) ?? [];
  if (cifras) return todoElMes(`${suAnio!.padStart(4, '20')}-${cifras.padStart(2, '0')}`);
  const [, nombre, siglo, anio, corto] = MES_SUELTO.exec(fechado) ?? [];
  return nombre ? todoElMes(`${siglo?.replace('.', '') ?? '20'}${anio ?? corto}-${numeroDe(nombre)}`) : null;
}

export function periodoDe(texto: unknown): PeriodoNomina | null {
  const fechado = enFechas(texto);
  // A contract has its dates, too: of several, a month's.
  const tramos = tramosDe(fechado);
  const corto = tramos.find(t => !pasaDeUnMes(t));
  const mes = corto ? null : mesDe(fechado);
  const periodo = corto ?? mes ?? tramos[0];
  const suDia = periodo ? null : aISOFecha(DIA_DEL_PERIODO.exec(fechado)?.[1]);

  // Without its label, the pay date is another date near the end of the period: the day one was hired is not.
  const sinEtiqueta = (): string | undefined => {
    const sonAtrasos = periodo && pasaDeUnMes(periodo);
    const primera = periodo ? sumaDias(periodo.a, sonAtrasos ? 0 : -ANTES) : '';
    const ultima = periodo ? sumaDias(periodo.a, sonAtrasos ? PLAZO_ATRASOS : PLAZO) : '9999';
    const fechas = (fechado.replace(CONTRATADO, '').match(FECHAS) ?? [])
      .map(aISOFecha)
      .filter((f): f is string => Boolean(f && f >= primera && f <= ultima))
      .filter(f => mes || ![periodo?.de, periodo?.a, suDia].includes(f));
    return periodo ? fechas[0] : fechas.sort(compara).at(-1);
  };
  const pago = aISOFecha(PAGO.exec(fechado)?.[1]) ?? sinEtiqueta() ?? null;

  if (periodo) {
    const { a } = periodo;
    return { mes: mesDeISO(a), fecha: pago ?? a, ...periodo, pago, origen: mes ? 'mes' : 'periodo' };
  }
  if (suDia) return { mes: mesDeISO(suDia), fecha: pago ?? suDia, de: null, a: null, pago, origen: 'fecha' };
  if (!pago) return null;
  const [anio, numero] = pago.split('-');
  const nombrado = MES_SIN_ANIO.exec(fechado)?.[1];
  if (nombrado) {
    const suNumero = numeroDe(nombrado);
    const suMes = `${suNumero > numero! ? Number(anio) - 1 : anio}-${suNumero}`;
    return { mes: suMes, fecha: pago, ...todoElMes(suMes), pago, origen: 'mes' };
  }
  const enPalabras = new RegExp(`${NOMBRES[Number(numero) - 1]}(?:DE)?${anio}`).test(compactar(texto));
  const dias = enPalabras ? todoElMes(mesDeISO(pago)) : { de: null, a: null };
  return { mes: mesDeISO(pago), fecha: pago, ...dias, pago, origen: enPalabras ? 'mes' : 'fecha' };
}
