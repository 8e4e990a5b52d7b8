// From any older shape of the document to today's. A change of shape is one more entry at the end, and
// one more in VERSION_ESQUEMA. A step sees only the document, and throws on a slice that is not what it
// should be: the run stops there, and the next start tries again. What other devices still write in the old
// shape takes the same steps, slice by slice: one that is not there is not worked out from the others.

import { hoyISO } from '../nucleo/fechas';
import { esMapa, esObjeto } from '../nucleo/mapa';
import { anotar } from '../nucleo/registro';
import { S_VACIO } from './documento';

// biome-ignore lint/suspicious/noExplicitAny: no type of today describes the documents of yesterday.
type Viejo = any;

export interface Migracion {
  /** The version that the document has afterwards. */
  v: number;
  que: string;
  fn: (S: Viejo) => void;
}

const esBooleano = (x: unknown) => typeof x === 'boolean';
const esTexto = (x: unknown) => typeof x === 'string';

/** Each gives the key its default unless it already holds the right kind, and returns what it holds. */
const asegura = (vale: (x: unknown) => boolean) => (en: Viejo, clave: string, defecto: unknown) => {
  if (!vale(en[clave])) en[clave] = defecto;
  return en[clave];
};
const lleno = asegura(Boolean);
const booleano = asegura(esBooleano);
const texto = asegura(esTexto);
const mayorQueCero = asegura(x => (x as number) > 0);
const objeto = (en: Viejo, clave: string, defecto: object = {}) => asegura(esObjeto)(en, clave, defecto);
const llano = (en: Viejo, clave: string, defecto: object = {}) => asegura(esMapa)(en, clave, defecto);
const listas = (en: Viejo, ...claves: string[]) => {
  for (const clave of claves) asegura(Array.isArray)(en, clave, []);
};

const perfil = (S: Viejo) => lleno(S, 'perfil', {});
const fin = (S: Viejo) => lleno(S, 'fin', {});
const modulos = (S: Viejo) => lleno(perfil(S), 'modulos', {});
/** New modules enter off: only who had one on keeps it on. */
const decide = (S: Viejo, modulo: string) => {
  const todos = modulos(S);
  todos[modulo] = Boolean(todos[modulo]);
};
/** The slice over its defaults of today. */
const sobre = (S: Viejo, clave: string, defecto: object) => {
  S[clave] = { ...defecto, ...S[clave] };
  return S[clave];
};

type Paso = [v: number, que: string, fn: (S: Viejo) => void];

const PASOS: Paso[] = [
  [
    2,
    'la despensa pasa de sí/no a unidades',
    S => {
      for (const id of Object.keys(S.despensa ?? {})) {
        if (typeof S.despensa[id] !== 'number') S.despensa[id] = S.despensa[id] ? 1 : 0;
        if (S.despensa[id] === 0) delete S.despensa[id];
      }
    },
  ],
  [
    3,
    'cada cosa de la despensa apunta cuándo entró, para las caducidades',
    S => {
      // Nobody knows when it came in: today keeps everything from showing as expired.
      const desde = hoyISO();
      for (const id of Object.keys(S.despensa ?? {}))
        if (typeof S.despensa[id] === 'number') S.despensa[id] = { n: S.despensa[id], desde };
    },
  ],
  [
    4,
    '«Sin fuego» deja de ser un aparato de la cocina, y Día entra en la compra',
    S => {
      if (S.equipo) delete S.equipo.crudo;
      if (Array.isArray(S.tiendas) && !S.tiendas.includes('dia')) S.tiendas.push('dia');
    },
  ],
  [
    5,
    'perfil con módulos, y los cajones de diario, ciclo, coche y suplementos',
    S => {
      const vacio = S_VACIO();
      for (const clave of ['perfil', 'diario', 'ciclo', 'vehiculos', 'supl', 'horasTarea'] as const)
        S[clave] ??= vacio[clave];
      sobre(perfil(S), 'modulos', vacio.perfil.modulos);
      sobre(S, 'avisos', vacio.avisos);
    },
  ],
  [
    6,
    'los módulos vienen encendidos, menos el de suplementos',
    S => {
      Object.assign(modulos(S), { diario: true, coche: true, presencia: true });
      const supl = sobre(S, 'supl', { toma: [], pauta: {}, hecho: {}, historial: {} });
      lleno(supl, 'pauta', {});
      lleno(supl, 'hecho', {});
      modulos(S).ciclo = S.perfil.genero !== 'hombre';
      decide(S, 'suplementos');
    },
  ],
  [
    7,
    'la red de casa pasa a ser una lista de redes',
    S => {
      const avisos = lleno(S, 'avisos', {});
      listas(avisos, 'ssids');
      if (avisos.ssid && !avisos.ssids.includes(avisos.ssid)) avisos.ssids = [...avisos.ssids, avisos.ssid];
      delete avisos.ssid;
    },
  ],
  [
    8,
    'cadenas de tareas y tareas pospuestas',
    S => {
      lleno(S, 'cadenas', {});
      lleno(S, 'pospuestas', {});
      // Hanging out the washing is now a link of the chain of the washing machine.
      if (S.tareas !== undefined) delete S.tareas.tender;
    },
  ],
  [9, 'la huella de la sesión del domingo', S => lleno(S, 'sesion', { visto: '' })],
  [
    10,
    'el cajón del calendario de Google',
    S => {
      const { cal } = S_VACIO();
      sobre(sobre(S, 'cal', cal), 'opciones', cal.opciones);
      decide(S, 'calendario');
    },
  ],
  [
    11,
    'el cajón de las plantas',
    S => {
      listas(S, 'plantas');
      decide(S, 'plantas');
    },
  ],
  [
    12,
    'el cajón de las mascotas',
    S => {
      listas(S, 'mascotas');
      decide(S, 'mascotas');
    },
  ],
  [
    13,
    'el cajón de los cumpleaños',
    S => {
      listas(sobre(S, 'cumples', S_VACIO().cumples), 'personas');
      decide(S, 'cumples');
    },
  ],
  [
    14,
    'el cajón del armario',
    S => {
      listas(sobre(S, 'armario', S_VACIO().armario), 'prendas');
      decide(S, 'armario');
    },
  ],
  [
    15,
    'el cajón de las finanzas',
    S => {
      const f = sobre(S, 'fin', S_VACIO().fin);
      listas(f, 'movimientos', 'posiciones', 'instantaneas', 'bancos');
      objeto(f, 'reglas');
      objeto(f, 'presupuesto');
      decide(S, 'finanzas');
    },
  ],
  [
    16,
    'varios bancos en vez de uno',
    S => {
      const f = fin(S);
      listas(f, 'bancos');
      const uno = f.banco;
      const cuentas = Array.isArray(uno?.cuentas) ? uno.cuentas : [];
      if (uno?.req || cuentas.length)
        f.bancos.push({
          id: `bk${Date.now().toString(36)}`,
          banco: uno.banco || '',
          nombre: uno.nombre || 'Mi banco',
          req: uno.req || '',
          cuentas,
          desde: uno.desde || '',
          caduca: uno.caduca || '',
          visto: uno.visto || '',
        });
      delete f.banco;
    },
  ],
  [
    17,
    'ciclos de suplementos, historial de tareas y saldos del banco',
    S => {
      const supl = lleno(S, 'supl', {});
      const ciclos = lleno(supl, 'ciclos', {});
      const desde = hoyISO();
      for (const id of supl.toma || [])
        if (!Object.hasOwn(ciclos, id) || !ciclos[id]) ciclos[id] = { fase: 'tomando', desde, historial: [] };

      for (const tarea of Object.values<Viejo>(S.tareas ?? {}))
        if (esObjeto(tarea) && !Array.isArray(tarea.hechas))
          tarea.hechas = tarea.ultima ? [tarea.ultima] : [];

      objeto(fin(S), 'saldos');
      listas(S.fin, 'objetivos', 'bajas');
      listas(lleno(S, 'cal', {}), 'cumples');
    },
  ],
  [18, 'tareas propias', S => listas(S, 'tareasProp')],
  [
    19,
    'días fuera de casa y avisos de regalo',
    S => {
      listas(S, 'fuera');
      objeto(S, 'fueraIgnora');
      const cumples = lleno(S, 'cumples', { personas: [], avisoDias: 3 });
      lleno(cumples, 'regalos', { on: false, dias: 10 });
      objeto(cumples, 'resueltos');
    },
  ],
  [
    20,
    'la cartera pasa de fotos a lotes',
    S => {
      if (!S.fin) return;
      objeto(S.fin, 'cotiz');
      objeto(S.fin, 'objetivoCartera');
      listas(S.fin, 'deudas');
      listas(S, 'compras');
      for (const p of S.fin.posiciones || []) {
        if (p.auto || Array.isArray(p.lotes)) continue;
        // Without a day the lot yields no return figure.
        p.lotes = p.cents ? [{ iso: null, unidades: 1, precioCents: p.cents, comisionCents: 0 }] : [];
        p.ventas = [];
        lleno(p, 'divisa', 'EUR');
      }
    },
  ],
  [21, 'la lista de antojos', S => listas(S, 'antojos')],
  [
    22,
    'los alérgenos vetados del perfil',
    S => {
      listas(perfil(S), 'alergias');
      texto(S.perfil, 'dieta', '');
    },
  ],
  [23, 'los productos propios', S => listas(S, 'prodProp')],
  [
    24,
    'la casa compartida por dominios y el bote de gastos comunes',
    S => {
      const hogar = objeto(S, 'hogar', { dominios: {}, miembros: [], visto: '' });
      objeto(hogar, 'dominios');
      listas(hogar, 'miembros');
      listas(objeto(S, 'bote'), 'apuntes');
    },
  ],
  [
    25,
    'cuántos coméis en casa',
    S => mayorQueCero(perfil(S), 'comensales', Math.min(8, S.hogar?.miembros?.length || 1)),
  ],
  [
    26,
    'esperas de cadena propias, quién hizo cada tarea, ramitas, suscripciones y últimos avisos',
    S => {
      objeto(S, 'cadenasProp');
      objeto(S, 'hechasPor');
      listas(objeto(S, 'ramitas'), 'apuntes');
      listas(fin(S), 'suscripciones');
      texto(S.fin, 'vistoRenovacion', '');
      mayorQueCero(S.fin, 'avisoRenovDias', 3);
      listas(lleno(S, 'avisos', {}), 'ultimos');
    },
  ],
  [
    27,
    'entretenimiento y deporte, apagados',
    S => {
      booleano(modulos(S), 'ocio', false);
      booleano(modulos(S), 'deporte', false);
      listas(objeto(S, 'ocio'), 'titulos');
      objeto(S, 'deporte');
    },
  ],
  [
    28,
    'el asistente, apagado y sin clave dentro del estado',
    S => {
      booleano(modulos(S), 'asistente', false);
      delete objeto(S, 'asistente', S_VACIO().asistente).clave;
    },
  ],
  [
    29,
    'cinco comidas al día en orden; el «algo más» pasa a ser la merienda',
    S => {
      if (!Array.isArray(perfil(S).huecos))
        S.perfil.huecos = ['desayuno', 'almuerzo', 'comida', 'merienda', 'cena'];
      const dias = Object.values<Viejo>(S.plan ?? {}).filter(esObjeto);
      for (const dia of dias) {
        if (!Object.hasOwn(dia, 'extra')) continue;
        dia.merienda ??= dia.extra;
        delete dia.extra;
      }
      objeto(S, 'habituales');
      objeto(S.perfil, 'compra', { fresco: 'auto' });
      listas(S, 'congelador');
      const sesion = lleno(S, 'sesion', { visto: '' });
      if (!Number.isInteger(sesion.dia)) {
        const cocina = (d: Viejo) => (d.bloques || []).some((b: Viejo) => b.tipo === 'cocina');
        sesion.dia = (S.tipo || []).find(cocina)?.d ?? 0;
      }
      booleano(S.perfil, 'congela', false);
      for (const dia of dias)
        for (const hueco of Object.values<Viejo>(dia)) if (hueco?.congelar === true) delete hueco.congelar;
    },
  ],
  [
    30,
    'la composición del día por hueco y las comidas de tupper, vacías',
    S => {
      objeto(perfil(S), 'composicion');
      objeto(S.perfil, 'tupper');
    },
  ],
  [
    31,
    'el deporte con registro de series, marca y evaluaciones; encendido si ya había rutina o plan',
    S => {
      const { gim, carrera } = objeto(S, 'deporte');
      objeto(S.deporte, 'registro');
      if (esObjeto(carrera)) {
        if (!esObjeto(carrera.marca)) carrera.marca = null;
        if (typeof carrera.vdot !== 'number') carrera.vdot = null;
        booleano(carrera, 'cuestas', false);
        listas(carrera, 'evaluaciones');
      }
      const encendidos = modulos(S);
      if (gim?.rutina || carrera?.plan) lleno(encendidos, 'deporte', true);
    },
  ],
  [
    32,
    'Dinero y finanzas: la cola sin categoría, los documentos, las societarias y el cierre de mes',
    S => {
      const f = objeto(S, 'fin');
      listas(f, 'documentos', 'societarias', 'cuentasEsperadas');
      objeto(f, 'vistoSugerenciaSub');
      objeto(f, 'cierres');
      texto(f, 'vistoCierre', '');
      if (typeof f.caducidadCapturas !== 'number') f.caducidadCapturas = 45;
      for (const m of Array.isArray(f.movimientos) ? f.movimientos : [])
        if (m?.provisional && m.deCaptura) m.sinCat ??= m.sub === 'otros';
    },
  ],
  [33, 'las nóminas leídas, con su desglose', S => listas(objeto(S, 'fin'), 'nominas')],
  [
    34,
    'Strava: el permiso y las salidas traídas, dentro del deporte',
    S => {
      const defecto = { on: false, atleta: null, visto: '', sesiones: [] };
      listas(objeto(objeto(S, 'deporte'), 'strava', defecto), 'sesiones');
    },
  ],
  [
    35,
    'de dónde viene cada movimiento, que es lo que decide quién manda',
    S => {
      for (const m of objeto(S, 'fin').movimientos || []) {
        if (!m || m.origen) continue;
        if (m.delBanco) m.origen = 'banco';
        else m.origen = m.provisional || m.deCaptura ? 'captura' : 'mano';
      }
    },
  ],
  [
    36,
    'los repostajes de cada vehículo: litros, euros y kilómetros',
    S => {
      for (const vehiculo of S.vehiculos || []) if (vehiculo) listas(vehiculo, 'repostajes');
    },
  ],
  [37, 'lo aprendido de los nombres de los tickets del súper', S => objeto(S, 'ticketAprendidas')],
  [
    38,
    'las subclaves de salud, el peso a mano y «todo de una vez» en la compra de fresco',
    S => {
      const vacia = S_VACIO().salud;
      const salud = objeto(S, 'salud', vacia);
      for (const [clave, defecto] of Object.entries(vacia))
        if (!Object.hasOwn(salud, clave)) salud[clave] = defecto;
      if (!Object.hasOwn(S, 'pesoManual')) S.pesoManual = null;
      const { compra } = perfil(S);
      if (esObjeto(compra) && compra.fresco === null) compra.fresco = 'no';
    },
  ],
  [
    39,
    'se quita el conector bancario: sus cuentas pasan a ser tuyas',
    S => {
      if (!esObjeto(S.fin)) return;
      listas(S.fin, 'cuentas');
      const { cuentas, bancos, posiciones } = S.fin;
      for (const banco of bancos || [])
        for (const c of banco?.cuentas || []) {
          if (!c?.id || cuentas.some((otra: Viejo) => otra?.id === c.id)) continue;
          const nombre = [banco.nombre, c.nombre].filter(Boolean).join(' · ') || 'Cuenta';
          const datos = ['iban', 'moneda', 'tipo'].filter(k => c[k]).map(k => [k, c[k]]);
          cuentas.push({ id: c.id, nombre, ...Object.fromEntries(datos) });
        }
      delete S.fin.bancos;
      for (const p of posiciones || []) {
        if (!p?.auto) continue;
        delete p.auto;
        p.aMano = true;
      }
    },
  ],
  [
    40,
    'los lotes de una unidad que dejó la migración de los lotes',
    S => {
      for (const p of S.fin?.posiciones || []) {
        const unidades = Number(p?.unidades);
        if (!(unidades > 1) || !Array.isArray(p.lotes) || p.lotes.length !== 1 || p.ventas?.length) continue;
        const [lote] = p.lotes;
        if (!lote || lote.iso || Number(lote.unidades) !== 1 || !(lote.precioCents > 0)) continue;
        lote.unidades = unidades;
        lote.precioCents = Math.round(lote.precioCents / unidades);
      }
    },
  ],
  [41, 'los ajustes de las tareas del catálogo', S => llano(S, 'tareasAjustes')],
  [
    42,
    'los días que no son como su día de la semana, los vetos de un día y la hora de acostarse',
    S => {
      llano(S, 'tipoDia');
      if (!esMapa(S.modos)) S.modos = null;
      llano(S, 'trabajo', { diasAnuales: null });
      llano(llano(S, 'perfil'), 'vetosDia');
      const salud = llano(S, 'salud', { on: false });
      mayorQueCero(salud, 'horasSueno', 8);
      booleano(salud, 'avisoDormir', false);
    },
  ],
  [
    43,
    'los suministros de la casa',
    S => {
      if (!Array.isArray(S.suministros?.contadores)) S.suministros = { contadores: [] };
      decide(S, 'suministros');
    },
  ],
  [
    44,
    'los papeles: contratos, garantías y documentos',
    S => {
      listas(llano(S, 'papeles'), 'contratos', 'garantias', 'documentos');
      llano(S.papeles, 'ignora');
      decide(S, 'papeles');
    },
  ],
  [
    45,
    'el botiquín, los tratamientos y lo médico',
    S => {
      listas(llano(S, 'botiquin'), 'items', 'tratamientos', 'documentos');
      decide(S, 'botiquin');
    },
  ],
  [
    46,
    'el tupper por fecha y el peso de las favoritas',
    S => {
      llano(perfil(S), 'tupperDia');
      if (!['normal', 'mas', 'mucho'].includes(S.perfil.favoritas)) S.perfil.favoritas = 'normal';
    },
  ],
  [
    47,
    'el día de la compra',
    S => {
      const compra = objeto(perfil(S), 'compra', { fresco: 'auto' });
      if (!['lista', 'sesion', 0, 1, 2, 3, 4, 5, 6].includes(compra.dia)) compra.dia = 'lista';
      if (!esTexto(compra.proxima) || !/^\d{4}-\d\d-\d\d$/.test(compra.proxima)) compra.proxima = '';
    },
  ],
  [
    48,
    'los acompañamientos del menú',
    S => {
      const ademas = objeto(perfil(S), 'ademas', { activo: true, siempre: {} });
      booleano(ademas, 'activo', true);
      objeto(ademas, 'siempre');
    },
  ],
  [
    49,
    'el diario de café, apagado de fábrica',
    S => {
      decide(S, 'cafe');
      listas(objeto(S, 'cafe'), 'granos', 'tiros');
    },
  ],
];

export const MIGRACIONES: readonly Migracion[] = PASOS.map(([v, que, fn]) => ({ v, que, fn }));

/** The same without a word in the log: for single slices of a document, which come often. */
export function ponerAlDia(S: { v?: unknown }): Migracion[] {
  const desde = Number(S.v) || 1;
  const hechas: Migracion[] = [];
  for (const paso of MIGRACIONES) {
    if (paso.v <= desde) continue;
    try {
      paso.fn(S);
    } catch (error) {
      anotar(`migracion:${paso.v}`, error);
      break;
    }
    hechas.push(paso);
  }
  S.v = hechas.at(-1)?.v ?? desde;
  return hechas;
}

/** Brings the document up to date in place and tells which steps it took. Never throws. */
export function migrar(S: { v?: unknown }): Migracion[] {
  const hechas = ponerAlDia(S);
  if (hechas.length) anotar('migracion', null, hechas.map(m => `${m.v}: ${m.que}`).join('; '));
  return hechas;
}
