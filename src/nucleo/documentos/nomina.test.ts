import { describe, expect, test } from 'vitest';
import { mv } from '../dinero/finanzas/muestras';
import { centimos, type Nomina } from '../tipos/dinero';
import {
  casarNomina,
  claseDeNomina,
  compactar,
  conceptosDe,
  conMesDelNombre,
  esNomina,
  guardarNomina,
  irpfDeLaAnterior,
  leerNomina,
  legible,
  mesMenos,
  pagoDeLaNomina,
  periodoDe,
  puedeSerElPago,
  resumenAnual,
  resumenVentana,
  serieNominas,
  sumaMovil,
  tipoDeClase,
} from './nomina';

const PUBLICA = `Ministerio/Organismo:
MINISTERIO DE LO SUYO
Clase de nómina:
Número 3

Periodo 1
NOMINA ORDINARIA
01/03/26 A 31/03/26
Fecha de pago: 31/03/26
RETRIBUCIONES
01 SUELDO 1.250,75 1.250,75
0081 TRIENIOS 100,00
12C HORAS EXTRAS 49,25
DEDUCCIONES
70 I.R.P.F. 210,00 1.400,00 15,00
5310B RGSS. DESEMPLEO 21,70
44 MUFACE 50,00
TOTAL A DEDUCIR 281,70
Líquido a percibir: 1.118,30`;

describe('reading', () => {
  test.each([
    ['tidy lines', PUBLICA],
    [
      'no space at all',
      PUBLICA.split('\n')
        .map((l, i) => (i === 1 ? l : l.replace(/ /g, '')))
        .join('\n'),
    ],
  ])('every figure of a payslip, with %s', (_, texto) => {
    expect(leerNomina(texto)).toEqual({
      netoCents: 111830,
      brutoCents: 140000,
      deduccionesCents: 28170,
      irpfCents: 21000,
      irpfPct: 15,
      baseIrpfCents: 140000,
      ssCents: 2170,
      mutualidadCents: 5000,
      otrasCents: null,
      conceptos: [
        { codigo: '01', nombre: 'SUELDO', cents: 125075, clase: 'retribucion' },
        { codigo: '081', nombre: 'TRIENIOS', cents: 10000, clase: 'retribucion' },
        { codigo: '12C', nombre: 'HORAS EXTRAS', cents: 4925, clase: 'retribucion' },
        { codigo: '70', nombre: 'I.R.P.F.', cents: 21000, clase: 'irpf' },
        { codigo: '10B', nombre: 'RGSS. DESEMPLEO', cents: 2170, clase: 'ss' },
        { codigo: '44', nombre: 'MUFACE', cents: 5000, clase: 'mutualidad' },
      ],
      empresa: 'MINISTERIO DE LO SUYO',
      puesto: null,
      tipo: 'ordinaria',
      clase: expect.stringMatching(/^NOMINA ?ORDINARIA$/),
      mes: '2026-03',
      fecha: '2026-03-31',
      periodo: { de: '2026-03-01', a: '2026-03-31' },
      pago: '2026-03-31',
      dudas: [],
    });
  });

  test('a private form without codes, and its doubts', () => {
    const leida = leerNomina(`Recibo de salarios. Empresa: 1234
      Total devengado 1.800,00  I.R.P.F. (14,75%) 265,50  Aportación trabajador 89,10
      Total deducciones 354,60  Líquido a percibir 1.440,00`);
    expect(leida).toMatchObject({
      brutoCents: 180000,
      irpfCents: 26550,
      irpfPct: 14.75,
      ssCents: 8910,
      empresa: null,
      periodo: null,
      dudas: [
        'no encuentro el mes de la nómina',
        'el devengado menos las deducciones no da el líquido (difieren 5.4 €)',
      ],
    });
  });

  test.each(['SS', 'S.S.'])('the total of deductions for the %s is not that of all', ss =>
    expect(
      leerNomina(`Recibo de salarios. Total devengado 1.000,00 IRPF 150,00 Total deducciones ${ss} 64,80
        Líquido a percibir 785,20`),
    ).toMatchObject({ irpfCents: 15000, ssCents: 6480, deduccionesCents: 21480 }),
  );

  test('the first contribution under a heading is not their sum', () => {
    const leida = leerNomina(`Recibo de salarios. Líquido a percibir 1.296,32
      Aportación del trabajador a las cotizaciones a la Seguridad Social:
      Contingencias comunes 4,70% 75,20  Desempleo 1,55% 24,80`);
    expect(leida!.ssCents).toBeNull();
  });

  test('a net that heads the rows makes no second payslip', () => {
    const leida = leerNomina(`Recibo de salarios. Concepto Devengo Líquido a percibir
      01 SALARIO BASE 1.500,00  70 IRPF 150,00  71 CONTINGENCIAS COMUNES 70,50
      Total devengado 1.500,00  Líquido a percibir 1.279,50`);
    expect(leida).toMatchObject({ netoCents: 127950, irpfCents: 15000, ssCents: 7050 });
    expect(leida!.dudas.join()).not.toContain('otra nómina');
  });

  test('of two payslips in one document the first is read, with a doubt that names the other', () => {
    const otra = PUBLICA.replace('1.118,30', '1.200,00').replaceAll('/03/26', '/04/26');
    const { dudas, ...leida } = leerNomina(`${PUBLICA}\n${otra}`)!;
    expect({ ...leida, dudas: [] }).toEqual(leerNomina(PUBLICA));
    expect(dudas).toEqual([expect.stringContaining('1.200,00 €')]);
    expect(leerNomina(`${PUBLICA}\n${PUBLICA}`)!.dudas).toEqual([]);
  });

  test.each(['I.R.P.F.', '70 I.R.P.F.'])('a rate without its sign before its amount, alone after %s', linea =>
    expect(
      leerNomina(`Recibo de salarios. Total devengado 1.609,21
        01 SALARIO 1.609,21 ${linea} 12,50 201,15 Líquido a percibir 1.408,06`),
    ).toMatchObject({ irpfCents: 20115, irpfPct: 12.5 }),
  );

  test.each(['I.R.P.F.', '70 I.R.P.F.'])('a hundred euros before their base are no rate, after %s', linea =>
    expect(
      leerNomina(`Recibo de salarios. Total devengado 2.000,00
        01 SALARIO 2.000,00 ${linea} 100,00 2.000,00 Líquido a percibir 1.900,00`),
    ).toMatchObject({ irpfCents: 10000, irpfPct: null }),
  );

  test('the form of many offices: rates without their sign, totals under headings of their own', () => {
    const leida = leerNomina(`EMPRESA\nDOMICILIO\nNº INS. S.S.\nASESORÍA SOL SL\nC/ MAYOR, 3\n28/000
      MENS 01 MAR 26 a 31 MAR 26 30 CUANTIA PRECIO CONCEPTO DEVENGOS DEDUCCIONES
      30,00 45,120 1 *Salario Base 1.353,60  2 *P.P.Paga Extra Verano 112,80
      995 COTIZACION CONT.COMU 4,70 78,96  996 COTIZACION DESEMPLEO 1,55 26,04
      999 TRIBUTACION I.R.P.F. 12,85 188,43
      REM. TOTAL BASE S.S. T. DEVENGADO T. A DEDUCIR 1.466,40 1.680,00 1.466,40 293,43
      LIQUIDO A PERCIBIR 1.172,97`);
    expect(leida).toMatchObject({
      ...{ netoCents: 117297, brutoCents: 146640, deduccionesCents: 29343 },
      ...{ irpfCents: 18843, irpfPct: 12.85, ssCents: 10500, otrasCents: null },
      ...{ empresa: 'ASESORÍA SOL SL', tipo: 'ordinaria', mes: '2026-03', dudas: [] },
    });
  });

  test('a form as it is seen: what stands under each heading, and adds up to its total', () => {
    const leida = leerNomina(`
      Empresa                                        Trabajador/a
      TALLERES SOL, S.L.                             EVA SUR MAR
      Categoría: OFICIAL 1ª      Antigüedad 01/06/2009      Periodo: del 01/03/2026 al 31/03/2026
      LÍQUIDO A PERCIBIR              UNIDADES      DEVENGOS   DEDUCCIONES      EMPRESA
      001 SALARIO BASE                   30,00      1.350,00
      014 SEGURO MÉDICO                  30,00        150,00
      601 CONTINGENCIAS COMUNES           4,70                       75,20       377,60
      602 DESEMPLEO                       1,55                       24,80        88,00
      700 IRPF                           12,00                      180,00
      710 ANTICIPO                                                  100,00
      1.120,00                         TOTALES      1.500,00        380,00       465,60`);
    expect(leida).toMatchObject({
      ...{ netoCents: 112000, brutoCents: 150000, deduccionesCents: 38000 },
      ...{ irpfCents: 18000, ssCents: 10000, otrasCents: 10000, dudas: [] },
      ...{ empresa: 'TALLERES SOL, S.L.', puesto: 'OFICIAL 1ª', mes: '2026-03' },
    });
    expect(leida!.conceptos.map(c => [c.codigo, c.cents])).toEqual([
      ...[
        ['001', 135000],
        ['014', 15000],
        ['601', 7520],
      ],
      ...[
        ['602', 2480],
        ['700', 18000],
        ['710', 10000],
      ],
    ]);
  });

  test.each([
    ['all totals in one row', '1.381,40 1.250,00 1.250,00 164,79 1.085,21', 108521, 125000],
    ['them with their currency', '1.250,00 EUR 164,79 EUR 1.085,21 EUR', 108521, 125000],
    ['them, and the base less the extra pay', '1.250,00 164,79 1.085,21 B 1.458,33 208,33', 108521, 125000],
    ['them, with the bases between', '1.250,00 164,79 1.381,40 1.250,00 1.085,21', 108521, 125000],
    ['its own amount, and then the bases', '1.085,21 1.381,40 66,00 5,00 1.250,00 164,79', 108521, 125000],
    ['a column of whatever the form was filled in with', '30,00 1.184,00 66,00 64,93 21,41', null, null],
  ])('a net that heads %s', (_, importes, netoCents, brutoCents) =>
    expect(
      leerNomina(`Recibo de salarios. Base S.S. Base IRPF Total devengado Total a deducir
        Líquido a percibir ${importes}`),
    ).toMatchObject({ netoCents, brutoCents }),
  );

  test.each([
    [
      'a base and a rate before each',
      '1.400,00 4,70 % 65,80 €',
      '1.400,00 € 1,55 % 21,70 €',
      '1.200,00 10,00 120,00',
    ],
    ['rates of bases that are not printed', '4,70 61,12', '1,55 26,38', '10,00 120,00'],
    ['one that says nothing but its rate', '65,80', '4,70 % 21,70', '120,00 1.200,00 10,00'],
  ])('deductions without codes that add up to their total, with %s', (_, comunes, otra, irpf) =>
    expect(
      leerNomina(`Recibo de salarios. Salario base 1.200,00 Total devengado 1.200,00 Contingencias comunes ${comunes}
        Desocupación ${otra} IRPF ${irpf} Cuota del club 5,00 Total deducciones 212,50 Líquido a percibir 987,50
        Aportación de la empresa. Contingencias comunes 23,60 % 330,40`),
    ).toMatchObject({
      irpfCents: 12000,
      irpfPct: 10,
      ssCents: 8750,
      otrasCents: 500,
      dudas: [expect.any(String)],
    }),
  );

  test('a figure that may be any of several is none, nor is a net that is owed or written the English way', () => {
    expect(
      leerNomina(`Recibo de salarios. 71 DESEMPLEO 1,55 26,04 Líquido a percibir 1.204,30 86,10`),
    ).toMatchObject({ netoCents: null, ssCents: null, conceptos: [] });
    const netoDe = (texto: string) => leerNomina(`Recibo de salarios. IRPF. ${texto}`)!.netoCents;
    expect(netoDe('Líquido a percibir -89,78')).toBeNull();
    expect(
      netoDe('Total devengado 100,00 Total deducciones 182,25 IRPF 100,00 Líquido a percibir -82,25'),
    ).toBeNull();
    expect(netoDe('Líquido Base reguladora 3.073,68')).toBeNull();
    expect(netoDe('Total devengado 1,250.00 Líquido a percibir 1,056.25')).toBeNull();
  });

  test('what is left before the tax is no net', () => {
    const texto = `Recibo de salarios. 01 SALARIO 1.000,00 02 AUSENCIA 50,00- Salario bruto 950,00
      Desempleo 1,55 % -14,73 Salario neto antes de impuestos 935,27 IRPF 10,00 % -95,00 Neto a pagar 840,27`;
    expect(leerNomina(texto)).toMatchObject({
      netoCents: 84027,
      brutoCents: 95000,
      irpfCents: 9500,
      ssCents: 1473,
      conceptos: [{ cents: 100000 }, { cents: -5000 }],
    });
  });

  test('what is given back is not withheld once more', () => {
    const irpf = (importes: string[]) =>
      leerNomina(`Recibo de salarios. 70 IRPF ${importes[0]} 71 REGULARIZACION IRPF ${importes[1]}
        Líquido a percibir 900,00`)!.irpfCents;
    expect(irpf(['352,00', '-85,40'])).toBe(26660);
    expect(irpf(['352,00-', '85,40'])).toBe(26660);
    expect(irpf(['-352,00', '-85,40'])).toBe(43740);
  });

  test('pay for more than a month does not take the place of its last payslip', () =>
    expect(
      leerNomina(`Recibo de salarios. 01/01/25 a 31/12/25 01 ATRASOS CONVENIO 640,00 IRPF
        Líquido a percibir 513,92`)!.tipo,
    ).toBe('atrasos'));

  test.each([
    ['Extra de Navidad', '', 'extra'],
    ['Diferencias de convenio', 'Desempleo 18,60', 'atrasos'],
    ['Paga extra', 'Desempleo 18,60', 'ordinaria'],
  ])('nothing earned but "%s", with "%s" withheld: %s', (fila, cotizado, tipo) =>
    expect(
      leerNomina(`Recibo de salarios de junio de 2025. ${fila} 1.200,00 IRPF 120,00 ${cotizado}
        Total devengado 1.200,00 Total a deducir ${cotizado ? '138,60' : '120,00'}`)!.tipo,
    ).toBe(tipo),
  );

  test('half a year without contributions is an extra pay', () => {
    const tipo = (resto: string) =>
      leerNomina(`Recibo de salarios. 01/01/25 a 30/06/25 Salario base 1.200,00 IRPF 120,00 ${resto}`)!.tipo;
    expect([
      tipo('Total devengado 1.200,00 Total a deducir 120,00 Líquido a percibir 1.080,00'),
      tipo('Desempleo 18,60 Total devengado 1.200,00 Total a deducir 138,60 Líquido a percibir 1.061,40'),
    ]).toEqual(['extra', 'atrasos']);
  });

  test('nor do arrears that say so in their only row', () => {
    const tipo = (otra: string, total: string) =>
      leerNomina(`Recibo de salarios. 01/03/26 a 31/03/26 Atrasos convenio 640,00 ${otra} IRPF 64,00
        Total devengado ${total} Total a deducir 64,00`)!.tipo;
    expect([tipo('', '640,00'), tipo('Salario base 900,00', '1.540,00')]).toEqual(['atrasos', 'ordinaria']);
  });

  test.each([
    ['Empresa: SOL SLTrabajador/a: EVA SUR', 'SOL SL'],
    ['EMPRESA TALLERES SOL SL CIF B12345678', 'TALLERES SOL SL'],
    ['Firma y sello de la empresa\nRecibí', null],
    ['Empresa usuaria: NAVE SL\nEmpresa: SOL ETT', 'SOL ETT'],
    ['Empresa\nPersona trabajadora\nSOL SL\nEVA SUR', 'SOL SL'],
    ['Empresa\nTrabajador\nPeriodo\nSOL SL\nEVA SUR', 'SOL SL'],
    ['Hospital del Sol\nServicio Norte de Salud\nServicio de noche', 'Servicio Norte de Salud'],
    ['Junta del Norte\nConsejería de Sanidad\nServicio Norte de Salud\nNAVE SL', 'Servicio Norte de Salud'],
    ['Junta del Norte\nConsejería de Cultura\nEva Sur', 'Junta del Norte'],
    ['SOL, S.L.. C/ Mayor, 3\nEmpresa: Desempleo 5,50%   114,15', 'SOL, S.L.'],
    ['Persona empleadora: Eva Sur, con DNI 00000000T', 'Eva Sur'],
    ['EMPRESA USUARIA   CATEGORIA\nNAVE SL           MOZO', null],
    ['Empleador: Eva Sur, DNI 00000000T', 'Eva Sur'],
    ['SOL, S.L. Salario hora 8,50', 'SOL, S.L.'],
    ['SOL, S. Coop. And. · C/ Mayor, 3 · Jaén', 'SOL, S. Coop.'],
    ['Banco Sur, S.A.\nMAR Y SOL, S.L.U.\nUniversidad y Empresa Norte', 'MAR Y SOL, S.L.U.'],
  ])('the employer in %j is %j', (texto, empresa) =>
    expect(leerNomina(`NOMINA ORDINARIA IRPF\n${texto}`)!.empresa).toBe(empresa),
  );

  test.each([
    ['Puesto de trabajo Camarera', 'Camarera'],
    ['Categoría\nCamarera', 'Camarera'],
    ['Categoría superior\nCategoría: Camarera', 'Camarera'],
    ['Categoría   Camarera\nSalario 500,00', null],
    ['Categoría   Camarera\nFecha de emisión 05/12/2025', null],
  ])('the job in %j is %j', (texto, puesto) =>
    expect(leerNomina(`NOMINA ORDINARIA IRPF\n${texto}`)!.puesto).toBe(puesto),
  );

  test('dots that lead to the amounts, and what the year has come to', () => {
    const dots = '.'.repeat(50);
    const leida =
      leerNomina(`Recibo de salarios. Acumulado IRPF ${dots} 1.350,00 12 Retención acumulada 1.350,00
      A. Total devengado ${dots} 1.250,00 IRPF ${dots} 112,50 Líquido total a percibir ${dots} 1.137,50`);
    expect(leida).toMatchObject({ netoCents: 113750, brutoCents: 125000, irpfCents: 11250 });
  });

  test.each([
    'Acumulado del ejercicio: Total devengado 9.250,00 Total deducciones 832,50 Líquido 8.417,50',
    'Acumulado:   Base 9.250,00   Retención 32,50',
    'Retenciones 9.250,00   % IRPF 15,10',
    'Datos acumulados\nBruto 9.250,00   IRPF 832,50   Neto 8.417,50',
  ])('the tax of a month is none of %j', linea =>
    expect(
      leerNomina(`Recibo de salarios. Sueldo 1250,00\n${linea}\nDesempleo 18,75 Total devengado 1250,00
        Total deducciones 18,75 Líquido a percibir 1231,25`),
    ).toMatchObject({ netoCents: 123125, brutoCents: 125000, irpfCents: null, ssCents: 1875 }),
  );

  test('what one costs the company is not the gross, nor is the gross then the net', () =>
    expect(
      leerNomina(`Recibo de salarios. Salario 1.000,00\nDesempleo 15,50\nIRPF 100,00
        Aportación de la empresa\nContingencias comunes 236,00\nDesempleo 55,00\nTotal aportación 291,00
        Coste total empresa 1.291,00
        Total devengado  Total a deducir  Líquido a percibir
        1.000,00         115,50           884,50`),
    ).toMatchObject({ netoCents: 88450, brutoCents: 100000, irpfCents: 10000 }));

  test('what one costs the company may head the row of the totals', () =>
    expect(
      leerNomina(`Recibo de salarios. Salario 1.000,00\nAyuda 50,00\nDesempleo 15,50\nIRPF 100,00\nPlan 30,00
        Coste empresa  Devengado  Deducido  Neto
        1.391,00       1.050,00   145,50    904,50`),
    ).toMatchObject({ netoCents: 90450, brutoCents: 105000, ssCents: 1550 }));

  test('a net of which an advance is taken off is no gross', () =>
    expect(
      leerNomina(`Recibo de salarios. Salario 1.000,00\nDesempleo 15,50\nIRPF 100,00
        Total devengado 1.000,00\nTotal deducciones 115,50\nNeto 884,50\nAnticipos 200,00\nNeto a percibir 684,50`),
    ).toMatchObject({ netoCents: 68450, brutoCents: 100000, irpfCents: 10000, ssCents: 1550 }));

  test('the tax is no net, though the contributions leave it of all that is deducted', () =>
    expect(
      leerNomina(`Nómina de marzo de 2026\nSalario 1.000,00\nIRPF 100,00\nAportación del trabajador 64,80
        Bruto     IRPF    S.S.   Deducciones  Neto
        1.000,00  100,00  64,80  164,80       835,20`),
    ).toMatchObject({ netoCents: 83520, brutoCents: 100000, irpfCents: 10000, ssCents: 6480 }));

  test('what came before and what the year comes to stand beside the gross of the month', () =>
    expect(
      leerNomina(`Nómina de marzo de 2026
        Concepto                 Mes  Anterior  Total año
        Salario             1.000,00  2.000,00   3.000,00
        Total devengado     1.000,00  2.000,00   3.000,00
        Desempleo              15,50     31,00      46,50
        IRPF                  100,00    200,00     300,00
        Total deducciones     115,50    231,00     346,50
        Líquido a percibir    884,50  1.769,00   2.653,50`),
    ).toMatchObject({ netoCents: 88450, brutoCents: 100000, irpfCents: 10000, ssCents: 1550 }));

  test('where some of what was earned has no code, no half of it is listed', () => {
    const codigos = (plus: string) =>
      leerNomina(`Recibo de salarios. 01 SUELDO 1.000,00 ${plus} 200,00 70 IRPF 120,00
        Total devengado 1.200,00 Total a deducir 120,00 Líquido a percibir 1.080,00`)!.conceptos.map(
        c => c.codigo,
      );
    expect([codigos('02 PLUS'), codigos('Plus')]).toEqual([['01', '02', '70'], ['70']]);
  });

  test.each(['31/03/2026', '31 de marzo de 2026'])('the year of %s is no code for the row below', fecha =>
    expect(
      leerNomina(`Recibo de salarios. Del 1 al ${fecha}\nSalario base 1.200,00 Plus 50,00 IRPF 125,00
        Líquido a percibir 1.125,00`),
    ).toMatchObject({ brutoCents: null, conceptos: [], mes: '2026-03' }),
  );

  test('a payslip in Catalan', () =>
    expect(
      leerNomina(`Rebut de salaris. De l’1 al 31 de març de 2026. Salari base 1.550,00
        A. Total meritat 1.550,00 Total aportacions 100,76 IRPF 11,00% 170,50
        B. Total a deduir 271,26 Líquid total a percebre (A-B) 1.278,74`),
    ).toMatchObject({
      ...{ netoCents: 127874, brutoCents: 155000, deduccionesCents: 27126, irpfCents: 17050, ssCents: 10076 },
      ...{ mes: '2026-03', dudas: [] },
    }));

  test.each([
    ['Seguretat Social', 6000, null],
    ['Continxencias comúns', 6000, null],
    ['Formació professional', 6000, null],
    ['Quota sindical', null, 6000],
  ])('%s beside what was earned is a deduction', (nombre, ssCents, otrasCents) =>
    expect(
      leerNomina(`Nòmina de març de 2026\nSou base 900,00     ${nombre} 60,00\nTriennis 100,00     IRPF 100,00
        Total meritat 1.000,00     Total a deduir 160,00\nLíquid a percebre 840,00`),
    ).toMatchObject({ netoCents: 84000, ssCents, otrasCents }),
  );

  test.each([
    `
    Salario base    900,00     Desempleo       15,50
    Mejora          100,00     IRPF           100,00
    Seguro médico    50,00     Plan            30,00
                               Seguro médico   50,00
    Total bruto   1.050,00     Descuentos     195,50
    Líquido a percibir 854,50`,
    `
    Bruto     Descuentos  Neto
    1.050,00  195,50      854,50
    Salario base           1.000,00
    Seguro médico             50,00
    Desempleo                -15,50
    IRPF                    -100,00
    Plan                     -30,00
    Seguro médico            -50,00`,
    `
    Salario base           1.000,00
    Seguro médico             50,00
    Salario bruto          1.050,00
    Desempleo                -14,00
    MEI                       -1,50
    Neto antes de impuestos 1.034,50
    IRPF                    -100,00
    Plan                     -30,00
    Seguro médico            -50,00
    Neto a pagar             854,50`,
  ])('what is paid in kind is earned, and deducted by the same name (%#)', filas =>
    expect(leerNomina(`Nómina de marzo de 2026${filas}`)).toMatchObject({
      ...{ netoCents: 85450, brutoCents: 105000, ssCents: 1550, otrasCents: 8000 },
    }),
  );

  test.each([
    ['Total devengos', 'Total deducciones', 'Líquido:'],
    ['TOTAL ÍNTEGRO', 'TOTAL DESCUENTOS', 'LÍQUIDO'],
    ['Total bruto', 'Total deducciones', 'Total neto'],
  ])('the totals as "%s", "%s" and "%s"', (bruto, menos, neto) =>
    expect(
      leerNomina(`NÓMINA ORDINARIA. Sueldo 1.400,00 IRPF 10,00% 140,00 MUFACE 50,00
        ${bruto} 1.400,00 ${menos} 190,00 ${neto} 1.210,00`),
    ).toMatchObject({ netoCents: 121000, brutoCents: 140000, deduccionesCents: 19000 }),
  );

  test('short names and rates under a heading', () =>
    expect(
      leerNomina(`Recibo de salarios. Salario base 1.000,00 Total devengado 1.000,00
        DEDUCCIONES C. Comunes 4,7% 47,00 Desempleo 1,55% 15,50 IRPF 4,5% 45,00
        Total a deducir 107,50 Líquido a percibir 892,50`),
    ).toMatchObject({ ssCents: 6250, irpfCents: 4500, irpfPct: 4.5 }));

  test('without a total of what is deducted, the rows tell it', () =>
    expect(
      leerNomina(`Recibo de nómina
        SAL   Salario base             1,00   100,00%   1.600,00 €
        TOT   Total devengado          1,00   100,00%   1.600,00 €
        SSC   Contingencias comunes  1.600,00   4,70%    -75,20 €
        IRPF  Retención IRPF         1.600,00  10,00%   -160,00 €
        NET   Salario neto             1,00   100,00%   1.364,80 €`),
    ).toMatchObject({ netoCents: 136480, brutoCents: 160000, deduccionesCents: 23520, ssCents: 7520 }));

  test.each([
    ['05 PLUS CONVENIO 300,00', 'I.R.P.F. (15,00%) 225,00', '54 RGSS CONTINGENCIAS COMUNES 70,50'],
    ['Total devengado 1.200,00', '70 IRPF 225,00', 'Aportación del trabajador 70,50'],
  ])('without the total of what is deducted, after %j: %j and %j', (ganado, irpf, ss) => {
    const neto = ganado.startsWith('Total') ? '904,50' : '1.204,50';
    const filas = ['Recibo de salarios', '01 SALARIO BASE 1.200,00', ganado, irpf, ss];
    const leida = leerNomina([...filas, `Líquido a percibir ${neto}`].join('\n'));
    expect(leida).toMatchObject({ irpfCents: 22500, ssCents: 7050, otrasCents: null });
  });

  test('what one pays into a pension plan is no contribution to Social Security', () =>
    expect(
      leerNomina(`Recibo de salarios\n01 SALARIO BASE 1.200,00\n70 IRPF 225,00\n54 SEGURIDAD SOCIAL 70,50
        80 PLAN DE PENSIONES APORTACION TRABAJADOR 50,00\nLíquido a percibir 854,50`),
    ).toMatchObject({ ssCents: 7050, otrasCents: 5000 }));

  test('a loan that is paid back is told where the contributions have no row of their own', () =>
    expect(
      leerNomina(`Recibo de salarios\n01 SALARIO BASE 1.200,00\n70 IRPF 225,00\n80 PRESTAMO 50,00
        Total aportaciones trabajador 70,50\nTotal devengado 1.200,00\nTotal a deducir 345,50
        Líquido a percibir 854,50`),
    ).toMatchObject({ irpfCents: 22500, ssCents: 7050, otrasCents: 5000 }));

  test('a net by any name, when it is what the rows leave', () =>
    expect(
      leerNomina(`Nómina de agosto de 2026. Salario garantizado 1.000,00 Ayuda 200,00
        S.S. comunes 47,00 I.R.P.F. 120,00 Total 1.200,00 167,00 Percibe: 1.033,00`),
    ).toMatchObject({ netoCents: 103300, brutoCents: 120000, irpfCents: 12000, ssCents: 4700 }));

  test('while the tax is not known, any row at a rate may be it, or a contribution', () =>
    expect(
      leerNomina(`Nómina de agosto de 2026. Salario 1.000,00 Contingencias comunes 4,70 47,00
        Tributo 12,00 120,00 Total devengado 1.000,00 Total a deducir 167,00 Neto 833,00`),
    ).toMatchObject({ netoCents: 83300, irpfCents: null, ssCents: null }));

  test('what is a worker’s share of one base is a contribution, whatever its name', () =>
    expect(
      leerNomina(`Folla de salario. 100 Soldo 1.000,00 501 IRPF 100,00 510 Continxencias 47,00 512 Paro 15,50
        513 Cuota 1,00 600 Cuota sindical 9,00 610 ISFAS 15,50
        Total devengado 1.000,00 Total a deducir 188,00 Neto 812,00`),
    ).toMatchObject({ ssCents: 6350, otrasCents: 900, mutualidadCents: 1550 }));

  test('a deduction beside what it comes to in the year is no contribution', () =>
    expect(
      leerNomina(`Nómina de abril de 2026
        Salario            1.000,00  4.000,00
        IRPF                 100,00    400,00
        Desempleo             15,50     62,00
        Plan de pensiones     60,00    240,00
        Total devengado    1.000,00  4.000,00
        Total a deducir      175,50    702,00
        Neto                 824,50  3.298,00`),
    ).toMatchObject({ ssCents: 1550, otrasCents: 6000 }));

  test('beside its base it is one, without a rate too, and a smaller share of it is none', () =>
    expect(
      leerNomina(`Nómina de abril de 2026\nSalario 1.400,00\nS. Social 1.400,00 90,72\nIRPF 1.400,00 140,00
        Plan de pensiones 1.400,00 28,00
        Total devengado 1.400,00\nTotal a deducir 258,72\nNeto 1.141,28`),
    ).toMatchObject({ ssCents: 9072, otrasCents: 2800 }));

  test('the rate of the tax is the one that makes it, whatever other number stands before', () =>
    expect(
      leerNomina(`Recibo de salarios. Salario 1,00 100,00 1.555,00 Retención IRPF 1,00 -9,40 -146,17
        Total devengado 1.555,00 Neto 1.408,83`),
    ).toMatchObject({ irpfCents: 14617, irpfPct: 9.4 }));

  test('a month that has the extra pay inside is an ordinary one: it has contributions', () => {
    const tipo = (cotizado: string, neto: string) =>
      leerNomina(`Nómina de junio de 2026. 100 SUELDO 900,00 200 PAGA EXTRA JUNIO 800,00
        IRPF 170,00 ${cotizado} Total devengado 1.700,00 Líquido ${neto}`)!.tipo;
    expect([tipo('Contingencias comunes 42,30', '1.487,70'), tipo('', '1.530,00')]).toEqual([
      'ordinaria',
      'extra',
    ]);
  });

  test('an extra pay has no contributions to miss', () => {
    const dudas = (titulo: string) =>
      leerNomina(`${titulo} Líquido a percibir 900,00 IRPF 100,00`)!.dudas.join();
    expect(dudas('NOMINA ORDINARIA')).toContain('Seguridad Social');
    expect(dudas('PAGA EXTRA')).not.toContain('Seguridad Social');
  });

  test('what is not there is null, and every gap a doubt', () => {
    const leida = leerNomina('NOMINA ORDINARIA. Retribuciones. Cotización');
    expect(leida).toMatchObject({ netoCents: null, brutoCents: null, deduccionesCents: null, mes: null });
    expect(leida!.dudas).toHaveLength(5);
  });

  test.each([
    ['IRPF', false],
    ['Líquido a percibir. IRPF', true],
    ['Recibo de nómina\nLíquido a percibir', true],
    ['Líquido a percibir. IRPF. Saldo final', false],
    ['Factura 3. IVA 21 %. IRPF 15 %. Líquido a percibir', false],
    [
      `Recibo de salarios. Total devengado 1.200,00 Total deducciones 120,00 ${'05/03 Turno 8,00 '.repeat(9)}`,
      true,
    ],
    [`Sueldo. IRPF ${'05/03 Turno 8,00 '.repeat(9)}`, false],
    ['Neto a percibir. IRPF', true],
    ['Full de salari. Net a percebre. IRPF', true],
    ['Rebut de nòmina. IRPF', true],
    ['Denominación. IRPF', false],
    [
      `Fecha Concepto Importe Saldo\n02/03/2026 NOMINA SOL SL 1.500,00 2.500,00
      05/03/2026 SEGURIDAD SOCIAL 300,00 2.200,00\n09/03/2026 CUOTA IRPF 200,00 2.000,00`,
      false,
    ],
    ['Hoja de salarios. Contingencias comunes', true],
    ['Contrato de trabajo. IRPF. Seguridad Social', false],
    ['Minuta. IVA 21 %. IRPF 15 %. Líquido a percibir', false],
    ['Total devengos. IRPF', true],
    ['Dividendo. Retención IRPF. Total neto', false],
    ['ISIN Cotización Retención IRPF', false],
    ['Líquido a percibir. IRPF. DISISINA', true],
    ['', false],
    [undefined, false],
  ])('%j is a payslip: %s', (texto, si) => expect(esNomina(texto)).toBe(si));
});

test.each([
  ['recibo_20250620.pdf', '2025-06'],
  ['202603_nomina.pdf', '2026-03'],
  ['nomina-2026-03.pdf', '2026-03'],
  ['recibo 202612345.pdf', null],
])('the name %s tells the month %s', (nombre, mes) => {
  const { mes: hallado, dudas } = conMesDelNombre(
    { mes: null, dudas: ['no encuentro el mes de la nómina'] },
    nombre,
  );
  expect([hallado, dudas]).toEqual([mes, [expect.stringContaining(mes ? `(${mes})` : 'no encuentro')]]);
});

test('a payslip of nothing but digits is read in no time', { timeout: 20_000 }, () => {
  const cifras = '1'.repeat(500_000);
  expect(conceptosDe(cifras)).toEqual([]);
  expect(conceptosDe(`${cifras}A01SUELDO1.250,75`)).toMatchObject([{ codigo: '01', cents: 125075 }]);
});

describe('concepts', () => {
  const filas = (texto: string) => conceptosDe(texto).map(c => [c.codigo, c.cents, c.clase]);

  test.each<[string, string, unknown[][]]>([
    ['a repeated total', '01SUELDO1.250,751.250,75', [['01', 125075, 'retribucion']]],
    [
      'a repeated page',
      '01 SUELDO 5,00 5,00 02 PLUS 7,00 PAG. 2 01 SUELDO 5,00 01 SUELDO 6,00',
      [
        ['01', 500, 'retribucion'],
        ['02', 700, 'retribucion'],
        ['01', 600, 'retribucion'],
      ],
    ],
    ['a total, not a line', '02 PAGA EXTRA 300,00', []],
    ['a rate before the amount', '70 IRPF 14,75% 295,00', [['70', 29500, 'irpf']]],
    ['a rate in parentheses', '70 IRPF (14,75%) 295,00', [['70', 29500, 'irpf']]],
    ['a rate behind it', '70 IRPF 295,00 14,75% 2.000,00', [['70', 29500, 'irpf']]],
    ['a rate alone', '70 IRPF 14,75% 02 PLUS 30,00', [['02', 3000, 'retribucion']]],
    [
      'no thousands points',
      '01SUELDO1234,561234,5602PLUS99,00',
      [
        ['01', 123456, 'retribucion'],
        ['02', 9900, 'retribucion'],
      ],
    ],
    ['days and a price with more decimals', '01 SUELDO  12  45,986  551,83', [['01', 55183, 'retribucion']]],
    ['a glued cell', '01 SALARIO BASE 30 950,00', [['01', 95000, 'retribucion']]],
    [
      'days and hours before their amounts',
      '01 SALARIO BASE 30 1.353,60 02 HORAS EXTRAS 2 15,40',
      [
        ['01', 135360, 'retribucion'],
        ['02', 1540, 'retribucion'],
      ],
    ],
    [
      'the same without blanks',
      '01SALARIOBASE301.353,60TOTALDEVENGADO1.353,60',
      [['01', 135360, 'retribucion']],
    ],
    [
      'quantities that leave the gross to the last amounts',
      '01 SUELDO 30,00 1.510,25 02 PLUS 90,61 Total devengado 1.600,86',
      [
        ['01', 151025, 'retribucion'],
        ['02', 9061, 'retribucion'],
      ],
    ],
    [
      'rates of two bases, one of them not printed',
      '71 CONT. COMUNES 4,70 79,80 72 DESEMPLEO 1,60 27,17 73 IRPF 9,40 136,71 Total devengado 1.454,32 Total deducciones 243,68',
      [
        ['71', 7980, 'ss'],
        ['72', 2717, 'ss'],
        ['73', 13671, 'irpf'],
      ],
    ],
    [
      'hours and their price',
      '14 PLUS NOCTURNO 40,00 1,95 78,00 Total devengado 78,00',
      [['14', 7800, 'retribucion']],
    ],
    [
      'a heading, or a day, in front of an amount',
      '12 CONCEPTO DEDUCCIONES 30,00 31 MARZO 2026 50,00 31 MAR 26 30,00',
      [],
    ],
    [
      'points elsewhere',
      '01 SUELDO 1.250,00 02 PLUS 3 120,00',
      [
        ['01', 125000, 'retribucion'],
        ['02', 12000, 'retribucion'],
      ],
    ],
    [
      'other names of social security',
      '11 MEI MECANISMO EQUIDAD 1,00 12 CUOT.SOLIDAR. 2,00 13 MEI 3,00 73 DERECHOS PASIVOS 4,00',
      [
        ['11', 100, 'ss'],
        ['12', 200, 'ss'],
        ['13', 300, 'ss'],
        ['73', 400, 'ss'],
      ],
    ],
    [
      'what is withheld for the tax, or for another',
      'RETENCIONES 11 RETENCION SEG.SOCIAL 1,00 12 RETENCION JUDICIAL 2,00 13 RETENCION 3,00',
      [
        ['11', 100, 'ss'],
        ['12', 200, 'otra'],
        ['13', 300, 'irpf'],
      ],
    ],
  ])('%s', (_, texto, esperado) => expect(filas(texto)).toEqual(esperado));

  test.each([
    ['COMPLEMENTODEDESTINO', 'COMPLEMENTO DE DESTINO'],
    ['HORASNOCTURNAS', 'HORAS NOCTURNAS'],
    ['SALARIOBASE(PRORRATA)', 'SALARIO BASE (PRORRATA)'],
    ['RGSS.DESEMPLEO', 'RGSS. DESEMPLEO'],
    ['AYUDAFAMILIAR', 'A Y UDAFAMILIAR'],
  ])('%s reads %s', (compacto, nombre) => expect(legible(compacto)).toBe(nombre));

  test.each([
    ['TOTAL DEVENGADO 1.250,75 RETRIBUCIONES 9,00', 125075],
    ['RETRIBUCIONES 01 SUELDO 1.250,75 02 PLUS 100,00', 135075],
    ['RETRIBUCIONES 9,00 SALARIO BRUTO 1250,75', 125075],
    ['RETRIBUCIONES 1.350,75', 135075],
  ])('the gross of "%s" is %d', (texto, bruto) => {
    expect(leerNomina(`NOMINA ORDINARIA IRPF ${texto}`)!.brutoCents).toBe(bruto);
  });
});

test.each([
  ['01/03/26 A 31/03/26\n01 SUELDO', '2026-03-01', '2026-03-31', null],
  ['01/03/20 A 31/03/20\n01 SUELDO', '2020-03-01', '2020-03-31', null],
  ['01/03/19 A 31/03/19 Fecha de pago: 28/03/19\n20 PLUS', '2019-03-01', '2019-03-31', '2019-03-28'],
  ['01/03/19 A 31/03/19 Fin de contrato 15/04/19', '2019-03-01', '2019-03-31', null],
  ['del 01-05-2026 al 31-05-2026', '2026-05-01', '2026-05-31', null],
  ['2026/05/01 - 2026/05/31', '2026-05-01', '2026-05-31', null],
  ['Alta 07-01-13 Periodo MARZO-26 Días 30', '2026-03-01', '2026-03-31', null],
  ['Alta 01/06/2009 Mes/Año: 03/2026', '2026-03-01', '2026-03-31', null],
  ['Antigüedad 15/09/2010 01/03/26 A 31/03/26 Madrid, 02/04/26', '2026-03-01', '2026-03-31', '2026-04-02'],
  ['Antigüedad 15/09/2010 01/03/26 A 31/03/26 Caduca 01/12/2026', '2026-03-01', '2026-03-31', null],
  ['Antigüedad 15/09/2010 Febrero de 2024\n01 SUELDO', '2024-02-01', '2024-02-29', null],
  ['Abonada 27/02/24 Febrero de 2024', '2024-02-01', '2024-02-29', '2024-02-27'],
  ['Madrid, 30/04/2026', null, null, '2026-04-30'],
  ['Alta 01/06/2009. Madrid, 30/04/2026', null, null, '2026-04-30'],
  ['Alta 1 de junio de 2009. Madrid, 30 de marzo de 2026', '2026-03-01', '2026-03-31', '2026-03-30'],
  ['do 1 de xaneiro ao 31 de xaneiro de 2026', '2026-01-01', '2026-01-31', null],
  [
    '01/12/25 a 31/12/25 Baja médica 13/12/25 Fecha pago: 05.12.2025',
    '2025-12-01',
    '2025-12-31',
    '2025-12-05',
  ],
  [
    'Período 10/03/2026\n(Almacén)\n– 22/03/2026\nAbono el 05/04/2026',
    '2026-03-10',
    '2026-03-22',
    '2026-04-05',
  ],
  ['Desde\nhasta\nDías\n09/03/2026\n22/03/2026\n14', '2026-03-09', '2026-03-22', null],
  ['Período 01/03 - 31/03/2026', '2026-03-01', '2026-03-31', null],
  ['Inicio 10/03/2026\nFin 22/03/2026', '2026-03-10', '2026-03-22', null],
  ['Año: 2026\nMes: Marzo\nAbono 05/04/2026', '2026-03-01', '2026-03-31', '2026-04-05'],
  ['Período 2026/03 Abono 05/04/2026', '2026-03-01', '2026-03-31', '2026-04-05'],
  ['Mes 03/26 Abono 05/04/2026', '2026-03-01', '2026-03-31', '2026-04-05'],
  ['Nómina de diciembre. Abono 05/01/2026', '2025-12-01', '2025-12-31', '2026-01-05'],
  ['01/04/26 a 30/04/26 (E.C. 13/04/26)', '2026-04-01', '2026-04-30', null],
  ['Alta 15/03/2026 Marzo 2026', '2026-03-01', '2026-03-31', null],
  ['Baja 15/03/2026 Madrid, 15 de marzo de 2026', '2026-03-01', '2026-03-31', '2026-03-15'],
  ['ATRA 01 ENE 25 a 31 DIC 25 FECHA 27 MARZO 2026', '2025-01-01', '2025-12-31', '2026-03-27'],
  ['Alta 1 de junio de 2009. Del 15 al 31 de marzo de 2026', '2026-03-15', '2026-03-31', null],
  ['Alta 01 SEP 19 MENS 01 MAR 26 a 31 MAR 26 30', '2026-03-01', '2026-03-31', null],
  ['Alta 01/06/2009 Período 03/2026 Abono 27/03/2026', '2026-03-01', '2026-03-31', '2026-03-27'],
  ['Alta 01/06/2009 Mes: 03 Ejercicio: 2026', '2026-03-01', '2026-03-31', null],
  ['Alta 01/06/2009 Mes: MARZO Año: 2026', '2026-03-01', '2026-03-31', null],
  ['Contrato 01/10/25 a 30/09/26 Periodo 01/03/26 a 31/03/26', '2026-03-01', '2026-03-31', null],
  ['Contrato 01/10/25 a 30/09/26 Marzo 2026', '2026-03-01', '2026-03-31', null],
  ['Inicio\nFin\n01/03/2026\n31/03/2026\nAbono 02/04/2026', '2026-03-01', '2026-03-31', '2026-04-02'],
  ['01/03 al 31/03/2026. Impreso el 02/04/2026', '2026-03-01', '2026-03-31', '2026-04-02'],
  ['Grupo A2\n5\nMARZO 2026\nAbono 27/03/2026', '2026-03-01', '2026-03-31', '2026-03-27'],
])('%j goes from %s to %s, paid %s', (texto, de, a, pago) => {
  const fin = a ?? pago;
  expect(periodoDe(texto)).toMatchObject({ de, a, pago, fecha: pago ?? a, mes: fin!.slice(0, 7) });
});

test('of a period that tells one day, that has the month, and not the day of payment', () =>
  expect(periodoDe('Período 10/03/2026\nAbono 05/04/2026')).toMatchObject({
    ...{ mes: '2026-03', de: null, a: null, pago: '2026-04-05' },
  }));

test.each([
  ['NOMINA ATRASOS 1,5%', '', 'atrasos'],
  ['PAGA EXTRA DE VERANO', '', 'extra'],
  ['ACCIÓN SOCIAL', '', 'social'],
  ['NOMINA ORDINARIA', 'PAGA EXTRA', 'ordinaria'],
  [null, '02 PAGA EXTRA 300,00', 'extra'],
  [null, 'Nómina complementaria de abril', 'atrasos'],
  [null, 'Tipo de nómina: Extra. SOL, S.L.', 'extra'],
  [null, 'Recibo de atrasos', 'atrasos'],
  [null, 'Recibo de salarios. 01 SALARIO 900,00 02 ATRASOS CONVENIO 20,00', 'ordinaria'],
  [null, 'PAGA EXTRAORDINARIA DE JUNIO', 'extra'],
  [null, 'PAGA EXTRA. NOMINA ORDINARIA', 'ordinaria'],
  [null, 'Horas extraordinarias 20,00', 'ordinaria'],
  [null, 'Prorrata pagas extraordinarias 20,00', 'ordinaria'],
  [null, 'Prorrata de la paga extra 20,00', 'ordinaria'],
  [null, 'Parte proporcional de la paga extraordinaria 20,00', 'ordinaria'],
  [null, 'Hora extraordinaria 20,00', 'ordinaria'],
  [null, 'Paga extra (prorrateada) 20,00', 'ordinaria'],
  [null, '02 Prorrata 20,00 03 Paga extra 900,00', 'extra'],
])('class %j and text %j: %s', (clase, texto, tipo) => {
  expect(tipoDeClase(clase, compactar(texto))).toBe(tipo);
});

test('the declared class is looked for below its label', () => {
  expect(claseDeNomina('Clase de nómina:\nNúmero 3\n\nPeriodo 1\nNOMINA  ATRASOS 1,5%')).toBe(
    'NOMINA ATRASOS 1,5%',
  );
  expect(claseDeNomina('Clase de nómina:\nSUELDO')).toBeNull();
  expect(tipoDeClase(claseDeNomina('Clasedenómina:\nNúmero3\nNOMINAATRASOS'))).toBe('atrasos');
});

describe('the bank income of a payslip', () => {
  const nomina = (neto: number, mas: Nomina = {}): Nomina => ({
    netoCents: centimos(neto),
    pago: '2026-03-31',
    ...mas,
  });
  const ingreso = (cents: number, fecha = '2026-03-31', mas = {}) => mv(fecha, cents, 'EMPRESA', mas);

  test.each([
    [150000, ingreso(151400), true],
    [150000, ingreso(151600), false],
    [5000, ingreso(5100), true],
    [150000, ingreso(150000, '2026-04-07'), true],
    [150000, ingreso(150000, '2026-04-08'), false],
    [150000, ingreso(150000, '2026-03-31', { provisional: true }), false],
    [0, ingreso(50), false],
  ])('a net of %d', (neto, mov, casa) =>
    expect(casarNomina(nomina(neto), [mov])?.mov).toBe(casa ? mov : undefined),
  );

  test('the closest amount, then the nearest day, and never one already taken', () => {
    const [lejos, cerca, otra] = [
      ingreso(150000, '2026-04-03'),
      ingreso(150000, '2026-04-01'),
      ingreso(150100),
    ];
    const movs = [lejos, cerca, otra];
    expect(casarNomina(nomina(150000), movs)).toEqual({ mov: cerca, exacto: true });
    expect(casarNomina(nomina(150000), movs, { excluir: [cerca.id, lejos.id] })).toEqual({
      mov: otra,
      exacto: false,
    });
    expect(casarNomina({ netoCents: centimos(150000), mes: '2026-03' }, movs)!.mov).toBe(otra);
  });

  test('when none matches, the one classified as salary is proposed with its difference', () => {
    const sueldo = ingreso(140000, '2026-03-26', { sub: 'nomina' });
    const propuesta = pagoDeLaNomina(nomina(150000), [ingreso(900000), sueldo]);
    expect(propuesta).toEqual({ mov: sueldo, cuadra: false, diferencia: -10000 });
  });

  test.each([
    ['a friend, by bizum', ingreso(140000, '2026-03-26', { concepto: 'BIZUM DE LUIS' }), false],
    ['too little', ingreso(1000), false],
    ['too much', ingreso(900000), false],
    ['a salary, whatever it comes to', ingreso(1000, '2026-03-26', { sub: 'nomina' }), true],
    ['about as much', ingreso(120000), true],
  ])('an income that may be the pay: %s', (_, m, es) => expect(puedeSerElPago(nomina(150000), m)).toBe(es));
});

describe('the list', () => {
  const n = (mes: string, neto: number, mas: Nomina = {}): Nomina => ({
    mes,
    netoCents: centimos(neto),
    brutoCents: centimos(neto * 2),
    ...mas,
  });
  const netos = (lista: Nomina[]) => lista.map(x => x.netoCents);

  test('the month has one ordinary payslip, and as many arrears as differ', () => {
    const atrasos = (neto: number) => n('2026-01', neto, { tipo: 'atrasos' });
    const lista = [n('2026-02', 5), n('2026-01', 1), n('2026-01', 2), atrasos(9), atrasos(8), atrasos(9)];
    expect(netos(lista.reduce<Nomina[]>(guardarNomina, []))).toEqual([8, 9, 2, 5]);
    const corregida = guardarNomina(
      [n('2026-01', 7, { id: 'x', tipo: 'social' })],
      n('2026-01', 6, { id: 'x', tipo: 'social' }),
    );
    expect(netos(corregida)).toEqual([6]);
    // Without its kind it comes last.
    expect(netos(guardarNomina([n('2026-01', 2, { tipo: 'social' })], n('2026-01', 1)))).toEqual([2, 1]);
  });

  test('the previous rate comes from an earlier ordinary payslip', () => {
    const lista = [
      n('2026-01', 1, { irpfPct: 14 }),
      n('2026-02', 1, { irpfPct: 20, tipo: 'extra' }),
      n('2026-02', 1, { irpfPct: 0 }),
      n('2026-03', 1, { irpfPct: 30 }),
    ];
    expect(irpfDeLaAnterior({ mes: '2026-03' }, lista)).toEqual({ pct: 14, mes: '2026-01' });
    expect(irpfDeLaAnterior({ mes: '2026-01' }, lista)).toBeNull();
  });

  test('sums over a window, a year and months; a missing month is a gap', () => {
    const lista = Array.from({ length: 12 }, (_, i) => n(mesMenos('2026-05', i), 1000));
    lista.push(n('2026-05', 500, { tipo: 'extra' }), n('2025-05', 1));
    expect(resumenVentana(lista, '2026-05-28')).toMatchObject({
      desde: '2025-06',
      hasta: '2026-05',
      n: 13,
      ordinarias: 12,
      extras: 1,
      neto: 12500,
      pctIrpf: 0,
      pctTotal: 50,
    });
    expect(resumenAnual(lista, 2024)).toBeNull();
    expect(serieNominas(lista, '2026-06', 2)).toMatchObject([
      { mes: '2026-05', neto: 1500, n: 2 },
      { mes: '2026-06', neto: null, n: 0 },
    ]);
    expect(sumaMovil(lista, '2026-06', { meses: 2, clave: 'netoCents' })).toEqual([
      { mes: '2026-05', cents: 12500, cubiertos: 12 },
      { mes: '2026-06', cents: null, cubiertos: 11 },
    ]);
    expect(mesMenos('2026-01', -12)).toBe('2027-01');
  });
});
