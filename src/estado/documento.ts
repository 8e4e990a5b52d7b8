import { MODULOS_DE_FABRICA } from '../nucleo/modulos';
import type {
  AjusteRecordatorio,
  AjusteTarea,
  Cadena,
  Cafe,
  Cal,
  Esperas,
  Evento,
  HechaTarea,
  Lista,
  MarcaDia,
  Modos,
  Pospuesta,
  Recordatorio,
  SemanaTipo,
  Sesion,
  Tarea,
  Temporizador,
  TiemposPaso,
  Trabajo,
  Viaje,
} from '../nucleo/tipos/casa';
import type {
  Congelado,
  Gustos,
  Habituales,
  Objetivos,
  Plan,
  Producto,
  Receta,
} from '../nucleo/tipos/comida';
import type {
  Antojo,
  CodigosAprendidos,
  CompraCerrada,
  Despensa,
  DudasDespensa,
  FechasCompra,
  GastoMensual,
  LineaCompra,
  PreciosPropios,
  TicketAprendidas,
} from '../nucleo/tipos/compra';
import type { Botiquin, Ciclo, Deporte, Habitos, Salud, Suplementos } from '../nucleo/tipos/cuidados';
import type { Fin } from '../nucleo/tipos/dinero';
import type { Asistente, Avisos, Bote, Cuenta, Hogar, Ramitas, Reparto } from '../nucleo/tipos/hogar';
import type {
  Armario,
  Cumples,
  EntradaDiario,
  Mascota,
  Ocio,
  Papeles,
  Planta,
  Suministros,
  Vehiculo,
} from '../nucleo/tipos/modulos';
import type { Perfil } from '../nucleo/tipos/perfil';

export type { Perfil };

/**
 * Everything the user accumulates: one JSON value, one slice an area. A stored document is laid over a
 * fresh one at the top level only: a new key up here needs no migration, a key inside a slice does.
 */
export interface Documento {
  /** Version of the stored shape. */
  v: number;
  copias: { ultima: string };
  /** The day that a demo household was built for. */
  demoDe?: string;

  perfil: Perfil;
  tema: 'sistema' | 'claro' | 'oscuro';
  vistoCambios: string;
  /** The welcome was completed or skipped. */
  presentado?: boolean;
  despensaSembrada: boolean;

  plan: Plan;
  /** Monday of the planned week. */
  semana: string;
  congelador: Congelado[];
  habituales: Habituales;
  recetas: Receta[];
  prodProp: Producto[];
  gustos: Gustos;
  fotosRecetas: Record<string, string>;
  /** Null: computed. */
  obj: Objetivos | null;
  equipo: Record<string, boolean>;

  despensa: Despensa;
  despensaFalto: DudasDespensa;
  compradoEl: FechasCompra;
  noRepongo: string[];
  compra: LineaCompra[];
  compras: CompraCerrada[];
  /** Null: the catalogue's default shops. */
  tiendas: string[] | null;
  codigos: CodigosAprendidos;
  ticketAprendidas: TicketAprendidas;
  precios: PreciosPropios;
  gasto: GastoMensual;
  antojos: Antojo[];

  sesion: Sesion;
  temporizadores: Temporizador[];
  tiemposPaso: TiemposPaso;
  cafe: Cafe;

  tareas: Record<string, HechaTarea>;
  tareasProp: Tarea[];
  tareasAjustes: Record<string, AjusteTarea>;
  cadenas: Record<string, Cadena>;
  pospuestas: Record<string, Pospuesta>;
  /** Task id → days. */
  frec: Record<string, number>;
  horasTarea: Record<string, string>;
  cadenasProp: Esperas;
  /** Task id → day → user id. */
  hechasPor: Record<string, Record<string, string>>;
  listas: Lista[];

  eventos: Evento[];
  rec: Record<string, AjusteRecordatorio>;
  recProp: Recordatorio[];
  /** Null: the catalogue's week. */
  tipo: SemanaTipo | null;
  tipoDia: Record<string, MarcaDia>;
  modos: Modos | null;
  trabajo: Trabajo;
  cal: Cal;
  fuera: Viaje[];
  fueraIgnora: Record<string, true>;

  salud: Salud;
  pesoManual: number | null;
  habitos: Habitos;
  ciclo: Ciclo;
  supl: Suplementos;
  botiquin: Botiquin;
  deporte?: Deporte;

  avisos: Avisos;

  fin: Fin;

  suministros: Suministros;
  papeles: Papeles;
  ocio: Ocio;
  diario: Record<string, EntradaDiario>;
  vehiculos: Vehiculo[];
  plantas: Planta[];
  mascotas: Mascota[];
  cumples: Cumples;
  armario: Armario;

  /** Null without an account. */
  cuenta: Cuenta | null;
  /** Task id → owner. */
  asignaciones: Record<string, string>;
  hogar: Hogar;
  reparto: Reparto;
  bote: Bote;
  ramitas: Ramitas;
  vistoMes: string;

  asistente: Asistente;
}

export const VERSION_ESQUEMA = 49;
/** When the notice of the morning rings, until the user chooses. */
export const HORA_DIARIO = '08:30';

function pideDemo(): boolean {
  try {
    return new URLSearchParams(location.search).has('demo');
  } catch {
    return false;
  }
}

export const MODO_DEMO = pideDemo();
/** The demo and the real document of one browser never meet. */
export const CLAVE = MODO_DEMO ? 'olva-demo' : 'olva-v1';

/** Habits have no switch until somebody turns them on: a missing one is off. */
const { habitos, ...MODULOS_NUEVOS } = MODULOS_DE_FABRICA;

/** A new, empty document. Nothing in it is shared with any other. */
export const S_VACIO = (): Documento => ({
  v: VERSION_ESQUEMA,
  copias: { ultima: '' },

  perfil: {
    genero: '',
    nacimiento: '',
    nubeSensible: false,
    dieta: '',
    alergias: [],
    comensales: 1,
    comensalesDia: {},
    vetosDia: {},
    huecos: ['desayuno', 'almuerzo', 'comida', 'merienda', 'cena'],
    compra: { fresco: 'auto', dia: 'lista', proxima: '' },
    congela: false,
    composicion: {},
    tupper: {},
    tupperDia: {},
    favoritas: 'normal',
    ademas: { activo: true, siempre: {} },
    modulos: { ...MODULOS_NUEVOS },
  },
  tema: 'sistema',
  vistoCambios: '',
  despensaSembrada: false,

  plan: {},
  semana: '',
  congelador: [],
  habituales: {},
  recetas: [],
  prodProp: [],
  gustos: {},
  fotosRecetas: {},
  obj: null,
  equipo: {},

  despensa: {},
  despensaFalto: {},
  compradoEl: {},
  noRepongo: [],
  compra: [],
  compras: [],
  tiendas: null,
  codigos: {},
  ticketAprendidas: {},
  precios: {},
  gasto: {},
  antojos: [],

  sesion: { visto: '', dia: 0 },
  temporizadores: [],
  tiemposPaso: {},
  cafe: { granos: [], tiros: [] },

  tareas: {},
  tareasProp: [],
  tareasAjustes: {},
  cadenas: {},
  pospuestas: {},
  frec: {},
  horasTarea: {},
  cadenasProp: {},
  hechasPor: {},
  listas: [],

  eventos: [],
  rec: {},
  recProp: [],
  tipo: null,
  tipoDia: {},
  modos: null,
  trabajo: { diasAnuales: null },
  cal: {
    token: null,
    cals: [],
    eventos: [],
    cumples: [],
    visto: '',
    vistoCumples: '',
    ignora: {},
    opciones: { avisos: true, fuera: true, casa: true },
  },
  fuera: [],
  fueraIgnora: {},

  salud: {
    on: false,
    ajustaCasa: false,
    cuando: '',
    datos: null,
    aviso: '',
    escritura: null,
    escrituraNegada: false,
    agua: {},
    energiaManual: {},
    horasSueno: 8,
    avisoDormir: false,
  },
  pesoManual: null,
  habitos: { lista: [], hechos: {} },
  ciclo: { reglas: [], duracion: 28, sangrado: 5, sintomas: {} },
  supl: { toma: [], pauta: {}, hecho: {}, historial: {} },
  botiquin: { items: [], tratamientos: [], documentos: [] },

  avisos: {
    on: true,
    hora: HORA_DIARIO,
    eventos: true,
    tareas: false,
    antesEvento: 15,
    llegada: false,
    despertar: false,
    ssids: [],
    ultimaLlegada: '',
  },

  fin: {
    movimientos: [],
    reglas: {},
    presupuesto: {},
    posiciones: [],
    instantaneas: [],
    visto: '',
    saldos: {},
    objetivos: [],
    bajas: [],
    vistoNomina: '',
    documentos: [],
    societarias: [],
    vistoSugerenciaSub: {},
    cierres: {},
    nominas: [],
    cuentasEsperadas: [],
    vistoCierre: '',
    caducidadCapturas: 45,
    cotiz: {},
    objetivoCartera: {},
    deudas: [],
    cuentas: [],
  },

  suministros: { contadores: [] },
  papeles: { contratos: [], garantias: [], documentos: [], ignora: {} },
  ocio: { titulos: [] },
  diario: {},
  vehiculos: [],
  plantas: [],
  mascotas: [],
  cumples: { personas: [], avisoDias: 3, regalos: { on: false, dias: 10 }, resueltos: {} },
  armario: { prendas: [] },

  cuenta: null,
  asignaciones: {},
  hogar: { dominios: {}, miembros: [], visto: '' },
  reparto: { partes: {}, cuando: '' },
  bote: { apuntes: [] },
  ramitas: { apuntes: [] },
  vistoMes: '',

  asistente: { menu: true, tareas: true, despensa: false, recetas: false, modelo: 'claude-opus-5' },
});

/** What the people of a shared home have written down about each other: in another home it says nothing. */
export const loDeSuGente = ({ asignaciones, hechasPor, reparto, bote, ramitas }: Documento) => ({
  asignaciones,
  hechasPor,
  reparto,
  bote,
  ramitas,
});
