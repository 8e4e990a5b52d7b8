// Half a year of random homes, brought in from the files of their banks and held against what really happened.
// `VIDAS=300` lives so many of them, and prints what is off.

import { expect, it, vi } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import { type Lado, ladoDe, mapaSubs, suma } from '../../nucleo/dinero/finanzas';
import { sumaDias } from '../../nucleo/fechas';
import { porClave, porFecha } from '../../nucleo/listas';
import { compara } from '../../nucleo/orden';
import type { Categoria } from '../../nucleo/tipos/dinero';
import { ordenarTraspasos } from '../finanzas/servicios';
import { apartarLosDeOtra, extractoDe, ponSuCuenta } from './deQuien';
import { apuntarExtracto } from './previa';
import { type Reconocido, reconocer } from './reconocer';
import { traer } from './remate';

// Nothing is saved nor shown: there is neither a disk nor a page.
vi.mock('../../cascara/guardado', async suyo => ({
  ...(await suyo<object>()),
  mutar: (_etiqueta: string, _claves: unknown, _secciones: unknown, hace: () => unknown) => hace(),
}));

/** How each bank tells of what happens: with whom (@), and what it was for (#). */
const BANCOS = [
  {
    cabecera: 'Fecha Operacion;Concepto;Importe;Saldo',
    compra: 'Compra @, Madrid, Tarjeta 5402XXXXXXXX1234 , Comision 0,00',
    recibo: 'Recibo @ Nº Recibo 0049 123 BBBB Ref. Mandato 77A',
    nomina: 'Transferencia De @, Concepto Nomina.',
    envia: 'Transferencia A Favor De @ Concepto: #',
    recibe: 'Transferencia De @, Concepto #.',
    bizum: 'Bizum A Favor De @ Concepto: #',
    deBizum: 'Bizum De @ Concepto #',
    tarjeta: 'Liquidacion De Las Tarjetas De Credito Del Contrato 00493300',
  },
  {
    cabecera: 'Fecha;Descripcion;Importe;Saldo',
    compra: '@',
    recibo: 'ADEUDO @',
    nomina: 'NOMINA @',
    envia: 'TRANSF. A @',
    recibe: 'TRANSF. DE @',
    bizum: 'BIZUM ENVIADO @',
    deBizum: 'BIZUM RECIBIDO @',
    tarjeta: 'RECIBO VISA CLASICA',
  },
  {
    cabecera: 'Fecha valor;Movimiento;Importe;Saldo',
    compra: 'Pago en @ MADRID',
    recibo: 'Recibo @',
    nomina: 'Nomina recibida @',
    envia: 'Transferencia emitida a @ #',
    recibe: 'Transferencia recibida de @ #',
    bizum: 'Bizum enviado a @ #',
    deBizum: 'Bizum recibido de @ #',
    tarjeta: 'Adeudo Visa Oro',
  },
];
type Banco = (typeof BANCOS)[number];
const CREDITO = { cabecera: 'Fecha;Comercio;Importe', compra: '@ MADRID', tarjeta: 'SU PAGO. GRACIAS' };

const GENTE = ['Javier Martin', 'Ana Ruiz', 'Lucia Flores', 'Diego Torres', 'Marta Soler', 'Rosa Pardo'];
const AMIGOS = ['Sara Gil', 'Pablo Ortega', 'Teresa Flores', 'Javier Soto'];
const TIENDAS = ['Mercadona', 'Lidl', 'Zara', 'Bar Lopez', 'Farmacia Soler', 'Casa Maria', 'Repsol', 'Ikea'];
const RECIBOS = { Iberdrola: 58, Movistar: 45.9, 'Comunidad Propietarios': 80, Adeslas: 62, Netflix: 13.99 };
const ENTRE_AMIGOS = [
  ['bizum', -1],
  ['deBizum', 1],
  ['envia', -1],
  ['recibe', 1],
] as const;
const PARA = ['', '', 'Comida', 'Gastos casa', 'Alquiler', 'Regalo Lucia', 'Cena', 'Vacaciones'];
const REDONDOS = [10, 20, 25, 30, 50, 80, 100];
const MESES = ['2025-10', '2025-11', '2025-12', '2026-01', '2026-02', '2026-03'];

let azar = azarDe(1);
const aVeces = (parte: number) => azar() < parte;
const entre = (a: number, b: number) => a + Math.floor(azar() * (b - a + 1));
const alguno = <T>(de: readonly T[]): T => de[entre(0, de.length - 1)]!;

interface Fila {
  cuenta?: string;
  fecha: string;
  cents: number;
  que?: string;
  /** Where it counts: money that only changes place does nowhere. */
  lado: Lado | null;
}

class Cuenta {
  readonly filas: (Fila & { concepto: string })[] = [];
  /** `de`: whom a transfer to it names. */
  constructor(
    readonly id: string,
    readonly de: string,
    readonly banco: Partial<Banco> = alguno(BANCOS),
  ) {}

  pon(fecha: string, euros: number, que: Exclude<keyof Banco, 'cabecera'>, quien = '', propio = !quien) {
    this.filas.push({
      cuenta: this.id,
      fecha,
      cents: Math.round(euros * 100),
      concepto: this.banco[que]!.replace('@', quien).replace('#', alguno(PARA)),
      que: propio ? `${que}, of their own` : que,
      lado: propio ? null : euros > 0 ? 'entra' : 'sale',
    });
  }
  pasa(a: Cuenta, fecha: string, euros: number) {
    this.pon(fecha, -euros, 'envia', a.de, true);
    a.pon(sumaDias(fecha, alguno([0, 0, 1, 4])), euros, 'recibe', this.de, true);
  }

  /** Files of so many days each, which may begin with the last ones of the file before. */
  ficheros() {
    const [largo, otraVez] = [alguno([31, 61, 92]), alguno([0, 3, 10])];
    // Some cards list what was spent without a sign.
    const signo = this.banco === CREDITO ? alguno([1, -1]) : 1;
    return Array.from({ length: Math.ceil(190 / largo) }, (_, i) => {
      const desde = sumaDias(`${MESES[0]}-01`, i * largo - otraVez);
      const hasta = sumaDias(desde, largo + otraVez - 1);
      const filas = this.filas.filter(m => m.fecha >= desde && m.fecha <= hasta).sort(porFecha);
      const lineas = filas.map(({ fecha, concepto, cents }) =>
        [fecha, concepto, `${(signo * cents) / 100}`.replace('.', ','), 900].join(';'),
      );
      return { cuenta: this.id, hasta, texto: [this.banco.cabecera, ...lineas].join('\n') };
    });
  }
}

function casa(): Cuenta[] {
  const [yo, pareja] = GENTE.toSorted(() => azar() - 0.5) as [string, string];
  const [mia, suya] = [new Cuenta('mia', yo), new Cuenta('suya', pareja)];
  const comun = new Cuenta('comun', `${yo} Y ${pareja}`);
  const [ahorro, visa] = [new Cuenta('ahorro', yo), new Cuenta('visa', yo, CREDITO)];
  let gastado = 0;
  for (const mes of MESES) {
    const dia = (a = 1, b = 24) => `${mes}-${String(entre(a, b)).padStart(2, '0')}`;
    // The account is charged for what its card paid the month before.
    if (gastado) {
      mia.pon(`${mes}-05`, -gastado, 'tarjeta');
      visa.pon(`${mes}-05`, gastado, 'tarjeta');
    }
    gastado = 0;
    for (const cuenta of [mia, suya, comun, visa])
      for (let i = entre(6, 14); i > 0; i--) {
        // Coffee every few days, or twice on one. A card that paid the same ones would be taken for the account's own.
        const cafe = cuenta !== visa && aVeces(0.4);
        const euros = cafe ? 1.5 : aVeces(0.5) ? alguno(REDONDOS) : entre(300, 9000) / 100;
        cuenta.pon(dia(), -euros, 'compra', cafe ? 'Bar Lopez' : alguno(TIENDAS));
        if (cuenta === visa) gastado += euros;
      }
    for (const [quien, euros] of Object.entries(RECIBOS)) comun.pon(dia(2, 6), -euros, 'recibo', quien);
    for (const cuenta of [mia, suya]) {
      cuenta.pon(`${mes}-24`, entre(1200, 2500), 'nomina', 'Acme Sl');
      cuenta.pon(`${mes}-02`, -29.99, 'recibo', 'Gimnasio Sol');
      cuenta.pasa(comun, dia(1, 2), 400);
      for (const [que, signo] of ENTRE_AMIGOS)
        if (aVeces(0.6)) cuenta.pon(dia(), signo * alguno(REDONDOS), que, alguno(AMIGOS));
    }
    mia.pasa(ahorro, dia(1, 5), 100);
    if (aVeces(0.5)) mia.pasa(suya, dia(), alguno(REDONDOS));
  }
  return [mia, suya, comun, ahorro, visa];
}

const SUBS = mapaSubs(datos.categorias as Categoria[]);

/** Those of a list that have no partner in another, one for one. */
function sinPareja(unas: readonly Fila[], otras: readonly Fila[], clave: (m: Fila) => string): Fila[] {
  const libres = porClave(otras, clave);
  return unas.filter(una => !libres.get(clave(una))?.pop());
}

/** Brings in all files of a home. `sabe`: somebody says whose each of them is. */
function vive(vida: number, sabe: boolean) {
  azar = azarDe(vida);
  const cuentas = casa();
  ponerS(S_VACIO());
  if (sabe)
    S.fin.cuentas = cuentas.map(({ id, banco }) => ({ id, ...(banco === CREDITO && { tipo: 'credito' }) }));
  const enOrden = aVeces(0.5);
  const ficheros = cuentas
    .flatMap(cuenta => cuenta.ficheros())
    .sort((a, b) => (enOrden ? compara(a.hasta, b.hasta) : azar() - 0.5));
  for (const { cuenta, texto } of ficheros) {
    const { leido } = reconocer(texto) as Extract<Reconocido, { tipo: 'extracto' }>;
    const extracto = extractoDe(leido, texto, null);
    if (sabe) ponSuCuenta(extracto, cuenta);
    traer('', () => {
      apartarLosDeOtra(extracto);
      apuntarExtracto(extracto);
    });
    ordenarTraspasos();
  }
  const filas = cuentas.flatMap(cuenta => cuenta.filas);
  const libro = S.fin.movimientos.map(m => ({ ...m, que: m.sub, lado: ladoDe(m, SUBS) }));
  const clave = ({ cuenta, fecha, cents }: Fila) => `${sabe && cuenta} ${fecha} ${cents}`;
  const perdidas = sinPareja(filas, libro, clave);
  const malPuestas = sinPareja(filas, libro, m => `${clave(m)} ${m.lado}`).filter(m => !perdidas.includes(m));
  return { filas, perdidas, repetidas: sinPareja(libro, filas, clave), malPuestas };
}

// A row is off when it is lost or there twice, a euro when it is on a wrong side: a friend sent as much as a shop was paid.
// Over 600 homes it is 4.0 €, and 1.6 rows and 4.7 € where nobody answers. Of the 225 000 rows of those who do, one was
// lost: two purchases alike, on either side of a file's end.
it.each([
  ['somebody says whose each file is', 0.01, 4.5, true],
  ['nobody does', 2, 5, false],
])(
  'where %s, at most %d rows and %d € of a thousand are off',
  (_, topeFilas, topeEuros, sabe) => {
    Object.assign(D, { categorias_gasto: datos });
    const casas = Array.from({ length: Number(process.env.VIDAS ?? 30) }, (_, i) => vive(i + 1, sabe));
    const tabla: Record<string, { filas: number; euros: number }> = {};
    const mide = (cuales: keyof (typeof casas)[0]) => {
      const unas = casas.flatMap(una => una[cuales]);
      const cuenta = (de: readonly Fila[]) => ({
        filas: de.length,
        euros: suma(de, m => Math.abs(m.cents)) / 100,
      });
      for (const [que, suyas] of porClave(unas, m => m.que)) tabla[`${cuales}: ${que}`] = cuenta(suyas);
      return cuenta(unas);
    };
    const todas = mide('filas');
    const filas = (1000 * (mide('perdidas').filas + mide('repetidas').filas)) / todas.filas;
    const euros = (1000 * mide('malPuestas').euros) / todas.euros;
    if (process.env.VIDAS) console.table({ ...tabla, 'off, of a thousand': { filas, euros } });
    expect(filas).toBeLessThanOrEqual(topeFilas);
    expect(euros).toBeLessThanOrEqual(topeEuros);
  },
  0,
);
