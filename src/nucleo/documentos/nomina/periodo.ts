import { MESES, sumaDias } from '../../fechas';
import { diasDelMes, mesDeISO } from '../../meses';
import { aISOFecha } from '../extracto/celdas';
import { compactar } from './compacto';

// A two-digit year may run into the next line: four digits are a year only when they begin with 19 or 20.
const ANIO = String.raw`(?:(?:19|20)\d{2}|\d{2})`;
const FECHA = String.raw`\d{1,2}[/.\-]\d{1,2}[/.\-]${ANIO}`;
const PERIODO = new RegExp(`(${FECHA})(?:AL|A|HASTA|-)(${FECHA})`);
const PAGO = new RegExp(`FECHADEPAGO:?(${FECHA})`);
const FECHAS = new RegExp(String.raw`\d{2}[/.\-]\d{2}[/.\-]${ANIO}`, 'g');
const NOMBRES = MESES.map(m => m.toUpperCase());
// Digits that belong to an amount are no year.
const EN_PALABRAS = new RegExp(
  String.raw`(${NOMBRES.join('|')})(?:DE)?(?:((?:19|20)\d{2})|(\d{2})\d{2}(?!\d*[.,]))`,
);

/** How long after the period its pay may come. */
const PLAZO = 45;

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

function mesEnPalabras(compacto: string): { de: string; a: string } | null {
  const m = EN_PALABRAS.exec(compacto);
  if (!m) return null;
  const mes = `${m[2] ?? `20${m[3]}`}-${String(NOMBRES.indexOf(m[1]!) + 1).padStart(2, '0')}`;
  return { de: `${mes}-01`, a: `${mes}-${diasDelMes(mes)}` };
}

export function periodoDe(texto: unknown): PeriodoNomina | null {
  const compacto = compactar(texto);
  const escrito = PERIODO.exec(compacto);
  const de = lee(escrito?.[1]);
  const a = lee(escrito?.[2], de);
  const periodo = a ? { de, a } : mesEnPalabras(compacto);
  const desde = periodo && (periodo.de ?? `${mesDeISO(periodo.a)}-01`);

  // Without its label, the pay date is another date near the period: a seniority date is not.
  const sinEtiqueta = (): string | undefined => {
    const hasta = periodo && sumaDias(periodo.a, PLAZO);
    return (compacto.match(FECHAS) ?? [])
      .map(f => lee(f, desde))
      .find((f): f is string =>
        Boolean(f && f !== de && f !== a && (!desde || f >= desde) && (!hasta || f <= hasta)),
      );
  };
  const pago = lee(PAGO.exec(compacto)?.[1], desde) ?? sinEtiqueta() ?? null;

  if (periodo) {
    const { a: fin } = periodo;
    return { mes: mesDeISO(fin), fecha: pago ?? fin, ...periodo, pago, origen: a ? 'periodo' : 'mes' };
  }
  return pago ? { mes: mesDeISO(pago), fecha: pago, de: null, a: null, pago, origen: 'fecha' } : null;
}
