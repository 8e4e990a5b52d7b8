// Where a notice leads, and the places that a text names.

import { sinTildes } from '../formato';
import type { Destino } from '../tipos/casa';
import { esDe, type Familia } from './familias';

const DESTINOS: Partial<Record<Familia, Destino>> = {
  casa: { panel: 'casa', sub: 'tareas' },
  agenda: { panel: 'hoy', sub: 'mes' },
  cuerpo: { panel: 'salud', sub: 'cuerpo' },
  dinero: { panel: 'finanzas', sub: 'dinero' },
  cocina: { panel: 'casa', sub: 'cocina', cocina: 'domingo' },
};
/** Where the notices of a family lead when they fold into one: to the medicines before all else. */
export const destinoDe = (familia: Familia, ids: readonly number[] = []): Destino =>
  ids.some(id => esDe('tratamientos', id))
    ? { pantalla: 'mod-botiquin', tab: 'tratamientos' }
    : (DESTINOS[familia] ?? { panel: 'hoy' });

/** Word → what it stands for; the first that fits counts. */
type Tabla = Readonly<Record<string, string>>;
const busca = (tabla: Tabla, vale: (palabra: string) => boolean) =>
  Object.entries(tabla).find(([palabra]) => vale(palabra))?.[1];
const igual = (tabla: Tabla, texto: string) => busca(tabla, palabra => palabra === texto);
const dentro = (tabla: Tabla, texto: string) => busca(tabla, palabra => texto.includes(palabra));
const alPrincipio = (tabla: Tabla, texto: string) => busca(tabla, palabra => texto.startsWith(palabra));

const SUB_FIN = { 'al dia': 'aldia', flujo: 'flujo', sueldo: 'sueldo', fijos: 'fijos', tengo: 'patrim' };
const ALIAS_FIN = new Set(
  'resumen mes ahorro tendencias categorias cierre prevision agenda fijos presupuesto suscripciones metas deuda cartera patrimonio cuentas nomina proyeccion futuro jubilacion'.split(
    ' ',
  ),
);
const PLEG_FIN = {
  'dentro de unos anos': 'proyeccion',
  'como ha ido': 'patrimonio',
  cartera: 'cartera',
  cuentas: 'cuentas',
  sueldo: 'nomina',
  cierre: 'cierre',
  prevision: 'prevision',
  suscripci: 'suscripciones',
  presupuesto: 'presupuesto',
  deuda: 'deuda',
  metas: 'metas',
};
const PANTALLA_TODO = {
  botiquin: 'mod-botiquin',
  papeles: 'mod-papeles',
  contrato: 'mod-papeles',
  suministro: 'mod-suministros',
  cumple: 'mod-cumples',
  planta: 'mod-seres',
  animal: 'mod-seres',
  coche: 'mod-coche',
  vehiculo: 'mod-coche',
  hogar: 'mod-hogar',
  'casa compartida': 'mod-hogar',
  armario: 'mod-armario',
  cuerpo: 'mod-cuerpo',
  ocio: 'mod-ocio',
  asistente: 'mod-asistente',
};
const HOY = { mes: 'mes', 'semana tipo': 'tipo' };
const COCINA = { sesi: 'domingo', recet: 'recetario', caf: 'cafe', semana: 'semana' };
const CUERPO = {
  hoy: 'hoy',
  entrenar: 'entrenar',
  correr: 'correr',
  salud: 'salud',
  datos: 'salud',
  peso: 'peso',
  suplementos: 'suplementos',
};
const BOTIQUIN = { botiquin: 'botiquin', tratamiento: 'tratamientos', medico: 'medico' };
const CUIDADOS = { suplemento: 'suplementos', ciclo: 'ciclo' };

const pantalla = (texto: string): Destino | null => {
  const cual = dentro(PANTALLA_TODO, texto);
  return cual ? { pantalla: cual } : null;
};

function enCasa(segunda: string, tercera: string): Destino {
  if (segunda === 'compra') return { panel: 'casa', sub: 'compra' };
  const cocina = segunda === 'cocina' && dentro(COCINA, tercera);
  return { panel: 'casa', sub: 'cocina', ...(cocina && { cocina }) };
}

function enDinero(partes: readonly string[]): Destino {
  const resto = partes.slice(partes[1] === 'dinero' ? 2 : 1);
  return { fin: dentro(PLEG_FIN, resto.join(' · ')) ?? igual(SUB_FIN, resto[0] ?? '') ?? 'resumen' };
}

function enSalud(segunda: string, tercera: string): Destino {
  if (!segunda) return { panel: 'salud', sub: 'cuerpo' };
  const palabra = segunda.startsWith('cuidados') ? tercera : segunda;
  const tab = alPrincipio(BOTIQUIN, palabra);
  if (tab) return { pantalla: 'mod-botiquin', tab };
  const cuidados = alPrincipio(CUIDADOS, palabra);
  return { panel: 'salud', sub: 'cuidados', ...(cuidados && { cuidados }) };
}

/** The place that a text for people names, "Casa · Cocina · Recetario"; null when it names none. */
export function destinoDeTexto(texto: string): Destino | null {
  const partes = texto
    .split('·')
    .map(parte => sinTildes(parte).trim())
    .filter(Boolean);
  const [primera = '', segunda = '', tercera = ''] = partes;
  if (!primera) return null;
  if (primera === 'fin-ir') return { fin: 'resumen' };
  if (primera === 'ir-comida') return { panel: 'casa', sub: 'cocina' };
  const fin = igual(SUB_FIN, primera) ?? (ALIAS_FIN.has(primera) && primera);
  if (fin) return { fin };
  const cuerpo = (palabra: string) => ({
    pantalla: 'mod-cuerpo',
    tab: alPrincipio(CUERPO, palabra) ?? 'hoy',
  });
  switch (primera) {
    case 'hoy': {
      const sub = igual(HOY, segunda);
      return { panel: 'hoy', ...(sub && { sub }) };
    }
    case 'comida':
      return enCasa(segunda, tercera);
    case 'casa':
      return !segunda || segunda === 'tareas' ? { panel: 'casa', sub: 'tareas' } : enCasa(segunda, tercera);
    case 'dinero':
      return enDinero(partes);
    case 'finanzas':
      return segunda === 'papeles' ? (pantalla(tercera) ?? { pantalla: 'mod-papeles' }) : enDinero(partes);
    case 'cuerpo':
      return cuerpo(segunda);
    case 'salud':
      return segunda.startsWith('cuerpo') ? cuerpo(tercera) : enSalud(segunda, tercera);
    case 'todo':
      return pantalla(segunda) ?? { panel: 'todo' };
    default:
      return pantalla(primera);
  }
}
