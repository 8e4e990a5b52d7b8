// The invented household of the demo. Every date hangs from today, and every figure from a seeded
// source: the order of the draws decides which figure each becomes, so it never changes.

import { aFecha, diaSemana, sumaDias } from './fechas';
import { MODULO_IDS, type ModuloId } from './modulos';
import { compara } from './orden';
import type { Cafe, Evento, Viaje } from './tipos/casa';
import type { Botiquin, DatosSalud, Habitos, Salud } from './tipos/cuidados';
import type {
  Centimos,
  ConceptoNomina,
  Fin,
  Instantanea,
  Movimiento,
  Nomina,
  Posicion,
} from './tipos/dinero';
import type { Cumples, Mascota, Ocio, Papeles, Persona, Planta, Vehiculo } from './tipos/modulos';
import type { Perfil } from './tipos/perfil';

export interface Azar {
  /** From 0, included, to 1. */
  random(): number;
  uniform(a: number, b: number): number;
  /** A whole number, both ends included. */
  randint(a: number, b: number): number;
  choice<T>(lista: readonly T[]): T;
  gauss(mu: number, sigma: number): number;
}

/** Mulberry32, with the draws that the household needs. */
export function azarDemo(semilla = 2026): Azar {
  let estado = semilla >>> 0;
  const random = () => {
    estado = (estado + 0x6d2b79f5) >>> 0;
    let t = estado;
    t = Math.imul(t ^ (t >>> 15), t | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
  return {
    random,
    uniform: (a, b) => a + (b - a) * random(),
    randint: (a, b) => a + Math.floor(random() * (b - a + 1)),
    choice: lista => lista[Math.floor(random() * lista.length)]!,
    gauss: (mu, sigma) => {
      const u = 1 - random();
      const v = random();
      return mu + sigma * Math.sqrt(-2 * Math.log(u)) * Math.cos(2 * Math.PI * v);
    },
  };
}

const APAGADOS: readonly ModuloId[] = [
  'suplementos',
  'ciclo',
  'presencia',
  'calendario',
  'armario',
  'asistente',
];

/** What the app needs to open as for someone who already uses it. */
export function semillaDemo(): { presentado: true; tema: 'claro'; perfil: Perfil } {
  const modulos = Object.fromEntries(MODULO_IDS.map(id => [id, !APAGADOS.includes(id)]));
  return { presentado: true, tema: 'claro', perfil: { genero: '', comensales: 2, modulos } };
}

const LUZ = 'ENERGIA CLARA';
const FIBRA = 'FIBRA Y MOVIL RED';
const EMPRESA = 'Talleres Norte Sur';
const AMIGA = 'Lucía';
const AMIGO = 'Marcos';

const unDecimal = (x: number) => Math.round(x * 10) / 10;
const alCentimo = (euros: number) => Math.round(euros * 100) / 100;
/** Euros to whole cents, dropping the rest. */
const trunca = (euros: number) => Math.trunc(euros * 100) as Centimos;
/** Monday 0 to Sunday 6. */
const semanal = (dia: string) => (diaSemana(dia) + 6) % 7;
const [LUNES, MARTES, JUEVES, VIERNES, SABADO, DOMINGO] = [0, 1, 3, 4, 5, 6] as const;

function datosDeSalud(hoy: string, r: Azar): DatosSalud {
  const datos: DatosSalud = {
    cuando: `${hoy}T09:02:00.000Z`,
    peso: {},
    sueno: {},
    pulso: {},
    reposo: {},
    hrv: {},
    tension: {},
    spo2: {},
    pasos: {},
    activas: {},
    totales: {},
    ejercicio: [],
  };
  let peso = 76.8;
  for (let i = 0; i <= 60; i++) {
    const dia = sumaDias(hoy, i - 60);
    const diaSemana = semanal(dia);
    const finde = diaSemana >= SABADO;

    const min = Math.trunc(r.gauss(finde ? 8.1 : 7.4, 0.45) * 60);
    datos.sueno[dia] = {
      min,
      profundo: Math.trunc(min * r.uniform(0.15, 0.21)),
      rem: Math.trunc(min * r.uniform(0.19, 0.25)),
      despierto: r.randint(8, 30),
      finMin: finde ? 480 + r.randint(0, 50) : 420 + r.randint(-12, 18),
      zona: 'Europe/Madrid',
    };
    datos.pasos[dia] = Math.trunc(r.gauss(finde ? 12500 : 9800, 1800));
    datos.reposo[dia] = Math.trunc(r.gauss(56, 2));
    datos.hrv[dia] = Math.trunc(r.gauss(52, 5));
    datos.pulso[dia] = Math.trunc(r.gauss(71, 5));
    datos.activas[dia] = Math.trunc(r.gauss(520, 90));
    datos.totales[dia] = datos.activas[dia] + 1720;
    datos.spo2[dia] = r.randint(96, 99);
    if (i % 3 === 0) {
      peso -= r.uniform(0, 0.12);
      datos.peso[dia] = unDecimal(peso + r.uniform(-0.2, 0.2));
    }
    if (dia === hoy || diaSemana === DOMINGO) continue;

    if (diaSemana === MARTES || diaSemana === JUEVES || diaSemana === SABADO) {
      const largo = diaSemana === SABADO;
      const km = unDecimal(largo ? r.uniform(10, 13) : r.uniform(5.2, 8.4));
      const minutos = Math.trunc(km * r.uniform(5.2, 5.6));
      const inicio = `${dia}T05:30:00.000Z`;
      datos.ejercicio.push({
        dia,
        hora: largo ? '09:15' : '07:30',
        tipo: 'running',
        inicio,
        fin: new Date(Date.parse(inicio) + minutos * 60_000).toISOString(),
        min: minutos,
        kcal: Math.trunc(km * 68),
        km,
      });
    } else
      datos.ejercicio.push({
        dia,
        hora: '19:00',
        tipo: 'strengthTraining',
        inicio: `${dia}T17:00:00.000Z`,
        fin: `${dia}T17:50:00.000Z`,
        min: 50,
        kcal: 310,
        km: null,
      });
  }
  return datos;
}

/** "YYYY-MM", that many months before the day's. */
function mesAtras(hoy: string, k: number): string {
  const fecha = aFecha(`${hoy.slice(0, 7)}-01`);
  fecha.setUTCMonth(fecha.getUTCMonth() - k);
  return fecha.toISOString().slice(0, 7);
}

type DineroDemo = Pick<
  Fin,
  'cuentas' | 'movimientos' | 'nominas' | 'saldos' | 'instantaneas' | 'posiciones' | 'deudas'
>;

/** What the snapshots are made of, as it stands today: bought a little every year, and a car to pay off. */
function loQueHay(hoy: string, saldo: number, ahorro: number): Pick<Fin, 'posiciones' | 'deudas'> {
  const compras = (euros: number) =>
    [62, 50, 38, 26, 16].map((k, i) => ({
      iso: `${mesAtras(hoy, k)}-10`,
      unidades: 100,
      precioCents: Math.round(euros * (1 + 0.05 * i)),
      comisionCents: 0 as Centimos,
    }));
  const pos = (id: string, nombre: string, clase: string, cents: number, lotes: Posicion['lotes'] = []) => ({
    id,
    nombre,
    clase,
    divisa: 'EUR',
    simbolo: null,
    isin: null,
    lotes,
    ventas: [],
    cents: cents as Centimos,
    visto: hoy,
  });
  return {
    posiciones: [
      pos('podemo1', 'Cuenta nómina', 'efectivo', saldo),
      pos('podemo2', 'Cuenta ahorro', 'efectivo', ahorro),
      pos('podemo3', 'Fondo mixto prudente', 'mixto', 1840000, compras(3000)),
      pos('podemo4', 'Fondo índice mundial', 'rv', 960000, compras(1400)),
      pos('podemo5', 'Plan de pensiones', 'pensiones', 720000),
    ],
    deudas: [
      {
        id: 'dedemo1',
        nombre: 'Préstamo del coche',
        principalCents: 1200000 as Centimos,
        meses: 72,
        tasaAnual: 5.9,
        pagadas: 31,
      },
    ],
  };
}

function dinero(hoy: string, r: Azar): DineroDemo {
  const hoyEs = Number(hoy.slice(8));
  const movimientos: Movimiento[] = [];
  const nominas: Nomina[] = [];
  let saldo = 620000;
  let ahorro = 1450000;

  const apunta = (fecha: string, concepto: string, euros: number, sub: string): string => {
    const id = `mvdemo${String(movimientos.length + 1).padStart(4, '0')}`;
    const cents = Math.round(euros * 100) as Centimos;
    movimientos.push({ id, fecha, concepto, cents, sub, origen: 'extracto', cuenta: 'c-nomina' });
    saldo += cents;
    return id;
  };

  const cobra = (mes: string, k: number) => {
    const [bruto, irpfPct] = k >= 10 ? [3150, 16.2] : [3240, 16.8];
    const irpf = alCentimo((bruto * irpfPct) / 100);
    const ss = alCentimo(bruto * 0.0647);
    const neto = alCentimo(bruto - irpf - ss);
    const linea = (
      codigo: string,
      nombre: string,
      euros: number,
      clase: ConceptoNomina['clase'],
    ): ConceptoNomina => ({ codigo, nombre, cents: trunca(euros), clase });
    nominas.push({
      id: `nmdemo${mes}`,
      mes,
      tipo: 'ordinaria',
      clase: null,
      pago: `${mes}-28`,
      periodo: null,
      empresa: EMPRESA,
      puesto: null,
      dudas: [],
      netoCents: trunca(neto),
      brutoCents: trunca(bruto),
      irpfCents: trunca(irpf),
      irpfPct,
      baseIrpfCents: trunca(bruto),
      ssCents: trunca(ss),
      mutualidadCents: null,
      movId: apunta(`${mes}-28`, `NOMINA ${EMPRESA.toUpperCase()} ${mes}`, neto, 'nomina'),
      conceptos: [
        linea('001', 'Salario base', bruto * 0.78, 'retribucion'),
        linea('010', 'Complemento puesto', bruto * 0.22, 'retribucion'),
        linea('IRPF', 'Retención IRPF', irpf, 'irpf'),
        linea('CC', 'Contingencias comunes', ss, 'ss'),
      ],
    });

    if (!mes.endsWith('-06') && !mes.endsWith('-12')) return;
    const extra = alCentimo(bruto * 0.83);
    nominas.push({
      id: `nmdemo${mes}x`,
      mes,
      tipo: 'extra',
      pago: `${mes}-20`,
      empresa: EMPRESA,
      dudas: [],
      netoCents: trunca(extra),
      brutoCents: trunca(extra / 0.78),
      irpfCents: trunca((extra / 0.78) * 0.17),
      ssCents: trunca((extra / 0.78) * 0.05),
      irpfPct: 17,
      movId: apunta(`${mes}-20`, `PAGA EXTRA ${EMPRESA.toUpperCase()}`, extra, 'nomina'),
    });
  };

  for (let k = 14; k >= 0; k--) {
    const mes = mesAtras(hoy, k);
    const numero = Number(mes.slice(5));
    const ultimo = k ? 28 : hoyEs;
    const fecha = (dia: number) => `${mes}-${String(dia).padStart(2, '0')}`;
    if (ultimo >= 28) cobra(mes, k);

    const fijos: [dia: number, concepto: string, euros: number, sub: string][] = [
      [1, 'ALQUILER PISO C/ DEL OLMO 14', -820, 'hipoteca'],
      [3, 'COMUNIDAD PROPIETARIOS', -45, 'comunidad'],
      [5, `RECIBO ${LUZ}`, -r.uniform(38, 71), 'luz'],
    ];
    if (numero % 2 === 0) fijos.push([8, 'AGUAS MUNICIPALES', -r.uniform(19, 27), 'agua']);
    fijos.push([10, FIBRA, -42.9, 'internet'], [2, 'GIMNASIO BARRIO', -34.9, 'gimnasio']);
    if (numero === 3) fijos.push([12, 'SEGURO HOGAR ANUAL', -198, 'casa-otros']);
    fijos.push([14, 'PLATAFORMA SERIES', -12.99, 'suscrip'], [6, 'TRASPASO A AHORRO', -400, 'ahorro-cta']);
    for (const [dia, concepto, euros, sub] of fijos) {
      if (dia > ultimo) continue;
      apunta(fecha(dia), concepto, euros, sub);
      if (sub === 'ahorro-cta') ahorro += 40000;
    }

    for (let d = 1; d <= ultimo; d++) {
      const dia = fecha(d);
      const diaSemana = semanal(dia);
      const gasta = (concepto: string, de: number, a: number, sub: string) =>
        apunta(dia, concepto, -r.uniform(de, a), sub);
      if (diaSemana === MARTES || diaSemana === SABADO)
        gasta(r.choice(['SUPER LA CESTA', 'MERCADOS ALBA', 'SUPER LA CESTA']), 48, 96, 'super');
      if (diaSemana === JUEVES && r.random() < 0.6) gasta('FRUTERIA EL HUERTO', 9, 24, 'mercado');
      if ((diaSemana === VIERNES || diaSemana === SABADO) && r.random() < 0.45)
        gasta(r.choice(['TABERNA LA ESQUINA', 'PIZZERIA FORNO', 'ARROCERIA MAREA']), 22, 58, 'restaurante');
      if (r.random() < 0.12)
        gasta(r.choice(['LIBRERIA PAPEL', 'CINES LUMEN', 'TEATRO CENTRAL']), 12, 70, 'cultura');
      if (r.random() < 0.07) gasta(r.choice(['MODA LINO', 'ZAPATOS PASO', 'DEPORTES CIMA']), 25, 90, 'ropa');
      if (diaSemana === LUNES && r.random() < 0.5) gasta('FARMACIA DEL BARRIO', 4, 16, 'farmacia');
      if (r.random() < 0.09) gasta('METRO BONO', 10, 20, 'publico');
    }

    if (k === 4) {
      apunta(fecha(9), 'AEROLINEA BRISA VUELOS', -312, 'viajes');
      apunta(fecha(12), 'HOTEL MIRADOR', -486, 'viajes');
    }
  }

  const instantaneas = [12, 9, 6, 3, 1].map((k): Instantanea => {
    const f = 1 - 0.012 * k;
    const clases = {
      efectivo: Math.trunc(saldo * 0.9 + ahorro * f) as Centimos,
      mixto: trunca(18400 * f),
      rv: trunca(9600 * f),
      pensiones: trunca(7200 * f),
    };
    const total = (clases.efectivo + clases.mixto + clases.rv + clases.pensiones) as Centimos;
    return { id: `idemo${k}`, iso: `${mesAtras(hoy, k)}-28`, clases, total };
  });

  return {
    cuentas: [
      { id: 'c-nomina', nombre: 'Cuenta nómina', tipo: 'corriente' },
      { id: 'c-ahorro', nombre: 'Cuenta ahorro', tipo: 'ahorro' },
    ],
    movimientos: movimientos.sort((a, b) => compara(a.fecha, b.fecha)),
    nominas,
    saldos: {
      'c-nomina': [{ iso: hoy, cents: saldo as Centimos }],
      'c-ahorro': [{ iso: hoy, cents: ahorro as Centimos }],
    },
    instantaneas,
    ...loQueHay(hoy, saldo, ahorro),
  };
}

/** The records without chance, each at its distance from today. */
function fijo(hoy: string) {
  const en = (dias: number) => sumaDias(hoy, dias);
  const hace = (...dias: number[]) => dias.map(n => en(-n));
  const dia = (dias: number) => en(-dias);

  const plantas: Planta[] = [
    {
      id: 'pl1',
      nombre: 'Monstera del salón',
      tipo: 'monstera',
      sitio: 'Salón',
      desde: dia(580),
      riegos: hace(9, 16, 23, 30),
      abonos: hace(58),
      notas: '',
    },
    {
      id: 'pl2',
      nombre: 'Potos',
      tipo: 'potos',
      sitio: 'Cocina',
      desde: dia(700),
      riegos: hace(5, 12, 19, 26),
      abonos: [],
      notas: '',
    },
    {
      id: 'pl3',
      nombre: 'Albahaca',
      tipo: 'albahaca',
      sitio: 'Terraza',
      desde: dia(170),
      riegos: hace(2, 4, 6, 8),
      abonos: [],
      notas: '',
    },
  ];

  const mascotas: Mascota[] = [
    {
      id: 'ms1',
      nombre: 'Miga',
      tipo: 'gato',
      raza: 'Europeo común',
      nacimiento: dia(2020),
      tareas: ['arenero', 'comida', 'agua', 'cepillado'],
      sanidad: [
        { que: 'vacuna', fecha: dia(260) },
        { que: 'desparasita', fecha: dia(39) },
        { que: 'pipeta', fecha: dia(11) },
        { que: 'revision', fecha: dia(260) },
      ],
      peso: [{ iso: dia(49), kg: 4.6 }],
      vet: 'Clínica Cuatro Patas',
      chip: '',
      notas: '',
    },
  ];

  // A grinder being dialled in, from sour to bitter.
  const tiros = [
    [12, 44, 21, 'acido'],
    [11, 40, 25, 'acido'],
    [10, 37, 28, 'bien'],
    [10, 36, 29, 'bien'],
    [9.5, 36, 33, 'amargo'],
  ] as const;
  const cafe: Cafe = {
    granos: [
      {
        id: 'g1',
        nombre: 'Etiopía Guji',
        tostador: 'Tostadero Bruma',
        tueste: dia(12),
        abierto: dia(5),
        acabado: '',
      },
    ],
    tiros: tiros.map(([molienda, salida, tiempo, valor], i) => ({
      id: `t${i}`,
      iso: dia(5 - i),
      hora: '08:10',
      grano: 'g1',
      molienda,
      dosis: 18,
      salida,
      tiempo,
      valor,
      nota: '',
    })),
  };

  const cajon = [
    ['b1', 'Paracetamol 1 g', 'analgesico', 1, en(190), true],
    ['b2', 'Ibuprofeno 400', 'antiinflamatorio', 1, en(19), false],
    ['b3', 'Cetirizina', 'antihistaminico', 1, en(370), true],
    ['b4', 'Tiritas', 'tiritas', 2, '', true],
    ['b5', 'Termómetro', 'termometro', 1, '', false],
  ] as const;
  const botiquin: Botiquin = {
    items: cajon.map(([id, nombre, tipo, n, caduca, viaje]) => ({
      id,
      nombre,
      tipo,
      n,
      caduca,
      viaje,
      notas: '',
    })),
    tratamientos: [],
    documentos: [],
  };

  const contratos = [
    ['ct1', 'internet', 'Fibra y móvil', FIBRA, dia(600), en(22), 'mes', ''],
    ['ct2', 'seguro-hogar', 'Seguro del hogar', 'Seguros Tejado', dia(960), '', 'anio', en(134)],
    ['ct3', 'luz', 'Luz', LUZ, dia(515), '', 'anio', en(17)],
  ] as const;
  const papeles: Papeles = {
    contratos: contratos.map(
      ([id, tipo, nombre, proveedor, desde, permanenciaHasta, renueva, renuevaEl]) => ({
        id,
        tipo,
        nombre,
        proveedor,
        desde,
        permanenciaHasta,
        renueva,
        renuevaEl,
        huella: '',
        notas: '',
      }),
    ),
    garantias: [
      {
        id: 'ga1',
        que: 'Lavadora',
        comprado: dia(410),
        meses: 36,
        tienda: 'Electro Hogar',
        cents: 44900,
        notas: '',
      },
      {
        id: 'ga2',
        que: 'Portátil',
        comprado: dia(330),
        meses: 36,
        tienda: 'Informática Nodo',
        cents: 109900,
        notas: '',
      },
    ],
    documentos: [],
    ignora: {},
  };

  const persona = (
    id: string,
    nombre: string,
    dias: number,
    anio: number | null,
    regalo: string,
    avisoDias: number,
  ): Persona => {
    const [, mes, dia] = en(dias).split('-').map(Number) as [number, number, number];
    return { id, nombre, dia, mes, anio, regalo, avisoDias, notas: '', alergias: [], dieta: '' };
  };
  const personas = [
    persona('cu1', AMIGA, 4, 1991, 'La última novela de Inés Valcárcel', 3),
    persona('cu2', 'Abuela Carmen', 16, 1941, '', 5),
    persona('cu3', AMIGO, 35, null, '', 3),
  ];

  const fuera: Viaje[] = [
    { id: 'fu1', desde: en(15), hasta: en(18), que: 'Lisboa', origen: 'mano', zona: '' },
  ];

  const evento = (
    id: string,
    dias: number,
    hora: string,
    que: string,
    tipo: Evento['tipo'],
    antes: number,
  ): Evento => ({ id, fecha: en(dias), hora, que, nota: '', tipo, repite: '', avisos: [antes] });
  const eventos = [
    evento('ev1', 0, '18:30', 'Dentista', 'salud', 60),
    evento('ev2', 3, '21:00', `Cena con ${AMIGA} y ${AMIGO}`, '', 120),
    evento('ev3', 9, '10:00', 'ITV del coche', '', 1440),
  ];

  const suelto = { hasta: '', con: [], notas: '', nota: null, quien: null };
  const ocio: Ocio = {
    titulos: [
      {
        id: 'oc1',
        tipo: 'libro',
        nombre: 'La Regenta',
        estado: 'enCurso',
        progreso: 'p. 142',
        minutos: null,
        desde: dia(12),
        ...suelto,
      },
      {
        id: 'oc2',
        tipo: 'serie',
        nombre: 'Una serie pendiente',
        estado: 'quiero',
        progreso: '',
        minutos: 45,
        desde: dia(3),
        ...suelto,
      },
    ],
  };

  const marcas = (...dias: number[]) => Object.fromEntries(hace(...dias).map(d => [d, true as const]));
  const deSiempre = { desde: dia(40), archivado: false };
  const habitos: Habitos = {
    lista: [
      {
        id: 'hbmeditar',
        nombre: 'Meditar',
        icono: 'salud',
        meta: { n: 10, u: 'min' },
        hora: '08:00',
        ocio: null,
        dias: [],
        ...deSiempre,
      },
      {
        id: 'hbleer',
        nombre: 'Leer',
        icono: 'diario',
        meta: { n: 30, u: 'min' },
        hora: '22:30',
        ocio: 'libro',
        dias: [],
        ...deSiempre,
      },
    ],
    hechos: { hbmeditar: marcas(1, 2, 4, 5, 6, 8), hbleer: marcas(1, 3, 4, 7) },
  };

  return { plantas, mascotas, cafe, botiquin, papeles, personas, fuera, eventos, ocio, habitos };
}

interface Dado {
  salud: Salud;
  fin: Fin;
  cumples: Cumples;
  eventos: Evento[];
  vehiculos: Vehiculo[];
}

/** A copy of the document with everything that the app cannot invent by itself. */
export function enriquecerDemo<S extends Dado>(S: S, hoy: string, r: Azar = azarDemo()) {
  const datos = datosDeSalud(hoy, r);
  const cuentas = dinero(hoy, r);
  const { personas, eventos, ...resto } = fijo(hoy);
  return {
    ...S,
    ...resto,
    salud: {
      ...S.salud,
      on: true,
      cuando: datos.cuando,
      datos,
      energiaManual: { [hoy]: 78 },
      horasSueno: 8,
    },
    pesoManual: 75.9,
    fin: { ...S.fin, ...cuentas, reglas: S.fin.reglas ?? {}, vistoCierre: hoy.slice(0, 7) },
    cumples: { ...S.cumples, personas },
    eventos: [...S.eventos, ...eventos],
    vehiculos: S.vehiculos ?? [],
    tema: 'claro' as const,
    demoDe: hoy,
  };
}
