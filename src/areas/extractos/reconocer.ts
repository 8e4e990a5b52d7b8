// What kind of document a text is. A kind that looks like it and gives nothing leaves the text to the next one.

import {
  type CertificadoSaldo,
  cuentaDelCertificado,
  esCertificadoMovimientos,
  esCertificadoSaldo,
  leerCertificadoMovimientos,
  leerCertificadoSaldo,
} from '../../nucleo/documentos/certificado';
import { type Leido, leer } from '../../nucleo/documentos/extracto';
import { leerRecibo } from '../../nucleo/documentos/extracto/recibo';
import { esCsvTradeRepublic, leerCartera, leerOperaciones } from '../../nucleo/documentos/extracto_cartera';
import { type ExtractoCuenta, esExtractoCuenta, leerCuenta } from '../../nucleo/documentos/extracto_cuenta';
import { esExtractoRevolut, leerRevolut } from '../../nucleo/documentos/extracto_revolut';
import {
  type ExtractoTarjeta,
  enListado,
  esExtractoTarjeta,
  leerTarjeta,
  sinLeer,
} from '../../nucleo/documentos/extracto_tarjeta';
import { esNomina, leerNomina } from '../../nucleo/documentos/nomina';
import type { Nomina } from '../../nucleo/tipos/dinero';
import { esDeCuenta } from '../finanzas/servicios';
import { deBanco } from './cuentas';

export type Reconocido =
  | { tipo: 'tarjeta'; tj: ExtractoTarjeta }
  | { tipo: 'cuenta'; c: ExtractoCuenta }
  /** `texto`: what can be read again by other columns. */
  | { tipo: 'extracto'; leido: Leido; texto: string | null }
  | { tipo: 'saldo'; cert: CertificadoSaldo }
  | { tipo: 'nomina'; nom: Nomina }
  | { tipo: 'broker'; texto: string }
  | Nada;

/** Nothing could be read. `queja`: what it looked like. */
interface Nada {
  tipo: 'nada';
  leido: Leido;
  texto: string;
  queja?: string;
  nom?: Nomina;
}

/** No bank has as many columns: a file of data in one single line was taken for a table. */
const COLUMNAS_MAXIMAS = 200;

/** A table whose columns have other names: the user can say which is which. */
export const tieneColumnas = ({ leido, queja }: Pick<Nada, 'leido' | 'queja'>): boolean =>
  leido.cabecera.length >= (queja ? 3 : 2) && leido.cabecera.length <= COLUMNAS_MAXIMAS;

export const esCuentaBanco = (texto: string): boolean => esExtractoRevolut(texto) || esExtractoCuenta(texto);
export const leerCuentaBanco = (texto: string): ExtractoCuenta | null =>
  esExtractoRevolut(texto) ? leerRevolut(texto) : leerCuenta(texto);

function movimientosDeCertificado(texto: string): Leido | null {
  const { movimientos, iban } = leerCertificadoMovimientos(texto);
  if (!movimientos.length) return null;
  const dias = movimientos.map(m => m.fecha).sort();
  return {
    movimientos,
    cuenta: cuentaDelCertificado({ iban }, deBanco())?.id ?? '',
    desde: dias[0]!,
    hasta: dias.at(-1)!,
    cabecera: [],
    cols: {},
    descartadas: [],
    sep: null,
    pdf: true,
  };
}

interface Clase {
  es: (texto: string) => boolean;
  lee: (texto: string) => Reconocido | null;
  queja: string;
  /** Only a card's reader would understand it: its purchases would come in as income. */
  soloSuya?: true;
}

const CLASES: readonly Clase[] = [
  {
    es: esExtractoTarjeta,
    lee: texto => {
      const tj = leerTarjeta(texto);
      return tj?.movimientos.length ? { tipo: 'tarjeta', tj } : null;
    },
    queja: 'Parece un extracto de tarjeta, pero no le veo las compras',
    soloSuya: true,
  },
  {
    es: esCuentaBanco,
    lee: texto => {
      const c = leerCuentaBanco(texto);
      return c?.movimientos.length ? { tipo: 'cuenta', c } : null;
    },
    queja: 'Parece un extracto de cuenta, pero no le veo los movimientos',
  },
  {
    es: esCertificadoMovimientos,
    lee: texto => {
      const leido = movimientosDeCertificado(texto);
      return leido && { tipo: 'extracto', leido, texto: null };
    },
    queja: 'Parece un certificado de movimientos, pero no he reconocido ninguno',
  },
  {
    es: esCertificadoSaldo,
    lee: texto => {
      const cert = leerCertificadoSaldo(texto);
      return cert && { tipo: 'saldo', cert };
    },
    queja: 'Parece un certificado de saldo, pero no le veo el importe o la fecha',
  },
  {
    es: esNomina,
    lee: texto => {
      const nom = leerNomina(texto);
      return nom && (nom.netoCents ?? 0) > 0 ? { tipo: 'nomina', nom } : null;
    },
    queja: 'Parece una nómina, pero no le veo el líquido',
  },
  { es: esCsvTradeRepublic, lee: texto => ({ tipo: 'broker', texto }), queja: '' },
];

const DE_BROKER = 'Parecen órdenes de tu bróker, y no movimientos de una cuenta. Prueba con su PDF';
/** What was bought and sold: its amounts have no sign, and would come in as income. An account tells its balance. */
const sonOrdenes = ({ cabecera, cols }: Leido): boolean =>
  cols.saldo === undefined && cabecera.some(celda => /^(?:isin|ticker)$/i.test(celda));

/**
 * Some documents are known by the order in which their bank draws them. All others are read as they are seen: of a payslip
 * the headings may be drawn first, and all its figures last.
 */
export const tieneLector = (dibujado: string): boolean =>
  !esNomina(dibujado) &&
  (CLASES.some(clase => clase.es(dibujado) && clase.lee(dibujado)) ||
    leerOperaciones(dibujado).operaciones.length > 0 ||
    leerCartera(dibujado).posiciones.length > 0);

export function reconocer(texto: string): Reconocido {
  let queja: string | undefined;
  for (const clase of CLASES) {
    if (!clase.es(texto)) continue;
    const leido = clase.lee(texto);
    if (leido) return leido;
    queja ??= clase.queja;
    if (clase.soloSuya) break;
  }
  const tj = leerRecibo(texto);
  if (tj && !esDeCuenta(tj.movimientos)) return { tipo: 'tarjeta', tj };
  if (esExtractoTarjeta(texto)) return { tipo: 'nada', leido: leer(''), texto, queja };
  const leido = leer(texto);
  // Its certificate of operations adds up like an account; there is an importer for it.
  if (leido.pdf && leerOperaciones(texto).operaciones.length) return { tipo: 'nada', leido: leer(''), texto };
  if (sonOrdenes(leido)) return { tipo: 'nada', leido: leer(''), texto, queja: DE_BROKER };
  if (leido.tarjeta && leido.movimientos.length && !esDeCuenta(leido.movimientos))
    return { tipo: 'tarjeta', tj: enListado(leido.movimientos, leido.tarjeta, sinLeer(leido.descartadas)) };
  if (leido.movimientos.length) return { tipo: 'extracto', leido, texto };
  return { tipo: 'nada', leido, texto, queja, nom: (esNomina(texto) && leerNomina(texto)) || undefined };
}
