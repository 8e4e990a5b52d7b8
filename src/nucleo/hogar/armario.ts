// What to put on: what is clean and fits the day, put together. It proposes and never decides.

import { diaDelId, difDias } from '../fechas';
import { type Lista, presentes } from '../listas';
import { redondeoA } from '../redondeo';
import type { Prenda } from '../tipos/modulos';

export type Parte = 'arriba' | 'abajo' | 'cuerpo-entero' | 'exterior' | 'calzado' | 'accesorio' | 'interior';
export interface TipoPrenda {
  id: string;
  nombre: string;
  parte: Parte;
  formalidad: number;
  abrigo: number;
  temporada: string;
  icono: string;
}
export interface ColorPrenda {
  id: string;
  nombre: string;
  neutro?: boolean;
}

export const ESTADOS = ['limpia', 'sucia', 'lavando'] as const;
export const DIAS_VARIEDAD = 7;
export const TIPO_POR_DEFECTO: TipoPrenda = {
  id: 'otra',
  nombre: 'Otra prenda',
  parte: 'accesorio',
  formalidad: 2,
  abrigo: 1,
  temporada: 'todo',
  icono: 'armario',
};
/** How many garments of each part are tried: the outfits multiply. */
const TOPE_PARTE = 8;
const USOS_GUARDADOS = 60;

export const tipoDePrenda = (id: string | undefined, tipos: Lista<TipoPrenda>): TipoPrenda =>
  tipos?.find(tipo => tipo.id === id) ?? TIPO_POR_DEFECTO;

export interface Rasgos {
  tipo: TipoPrenda;
  parte: Parte;
  formalidad: number;
  abrigo: number;
  temporada: string;
}
export function rasgos(p: Prenda, tipos: Lista<TipoPrenda>): Rasgos {
  const tipo = tipoDePrenda(p.tipo, tipos);
  return {
    tipo,
    parte: tipo.parte,
    formalidad: p.formalidad || tipo.formalidad || 2,
    abrigo: p.abrigo || tipo.abrigo || 1,
    temporada: p.temporada || tipo.temporada || 'todo',
  };
}

export function valeParaHoy(temporada: string, grados: number | null | undefined): boolean {
  if (temporada === 'todo' || grados == null) return true;
  if (temporada === 'calor') return grados >= 20;
  if (temporada === 'frio') return grados <= 16;
  return grados >= 8 && grados <= 26;
}

const estadoDe = (p: Prenda) => p.estado ?? 'limpia';
export const disponibles = (prendas: Lista<Prenda>): Prenda[] =>
  presentes(prendas).filter(p => !p.retirada && estadoDe(p) === 'limpia');

export function desdeUltimoUso(p: Prenda, dia: string): number | null {
  const ultimo = presentes(p.usos).reduce((a, b) => (b > a ? b : a), '');
  return ultimo ? difDias(ultimo, dia) : null;
}

const esNeutro = (id: string, colores: Lista<ColorPrenda>) =>
  !!colores?.find(color => color.id === id)?.neutro;
export const chocan = (a: string | undefined, b: string | undefined, colores: Lista<ColorPrenda>): boolean =>
  !!a && !!b && a !== b && !esNeutro(a, colores) && !esNeutro(b, colores);

export interface ContextoRopa {
  hoy?: string;
  colores?: Lista<ColorPrenda>;
  formalidad?: number;
  /** Degrees; null when unknown. */
  temperatura?: number | null;
  lluvia?: boolean;
  evitar?: readonly string[];
  /** What serves the whole day, though it was put on in the morning. */
  repiten?: readonly Parte[];
}

/** A garment with all that the score asks of it, worked out once: thousands of outfits share a few of them. */
interface Pieza extends Rasgos {
  p: Prenda;
  /** Colours that clash are told apart by this; empty for a neutral one. */
  color: string;
  usadaHace: number | null;
}
const piezaDe = (p: Prenda, { hoy = '', colores }: ContextoRopa, tipos: Lista<TipoPrenda>): Pieza => ({
  ...rasgos(p, tipos),
  p,
  color: !p.color || esNeutro(p.color, colores) ? '' : p.color,
  usadaHace: hoy ? desdeUltimoUso(p, hoy) : null,
});

const IMPERMEABLES: readonly string[] = ['gabardina', 'plumas', 'abrigo'];
const abrigoQuePide = (grados: number): number =>
  grados >= 26 ? 3 : grados >= 20 ? 4 : grados >= 14 ? 6 : grados >= 8 ? 9 : 12;

interface Puntuado {
  pts: number;
  razones: string[];
  formalidad: number;
}

/** Formality rules, and variety weighs little. */
function puntua(
  piezas: readonly Pieza[],
  { formalidad: pedida = 2, temperatura, lluvia }: ContextoRopa,
): Puntuado {
  const razones: string[] = [];
  let [baja, alta, abrigo, cansancio, favoritas, choques, visibles] = [5, 1, 0, 0, 0, 0, 0];
  let impermeable = false;
  for (const [i, pieza] of piezas.entries()) {
    abrigo += pieza.parte === 'accesorio' ? pieza.abrigo / 2 : pieza.abrigo;
    if (pieza.p.favorita) favoritas++;
    if (IMPERMEABLES.includes(pieza.tipo.id)) impermeable = true;
    const hace = pieza.usadaHace ?? 0;
    if (hace >= 1 && hace < DIAS_VARIEDAD) cansancio += 3 * (DIAS_VARIEDAD - hace);
    if (pieza.parte === 'interior') continue;
    visibles++;
    baja = Math.min(baja, pieza.formalidad);
    alta = Math.max(alta, pieza.formalidad);
    if (pieza.color)
      for (let j = 0; j < i; j++) {
        const anterior = piezas[j]!;
        if (anterior.parte !== 'interior' && anterior.color && anterior.color !== pieza.color) choques++;
      }
  }
  const [corto, largo] = [Math.max(0, pedida - baja), Math.max(0, alta - pedida)];
  let pts = 12 * favoritas - 30 * corto - 12 * largo - Math.min(60, cansancio) - 18 * choques;
  if (!corto && !largo) razones.push('para lo que has pedido');
  else if (corto >= 2) razones.push('va justo de arreglado');
  else if (largo >= 2) razones.push('va sobrado de arreglado');
  if (temperatura != null) {
    const pide = abrigoQuePide(temperatura);
    pts -= 8 * Math.abs(abrigo - pide);
    if (abrigo < pide - 3) razones.push('vas a pasar frío');
    if (abrigo > pide + 4) razones.push('vas a pasar calor');
  }
  if (lluvia) pts += impermeable ? 25 : -20;
  if (lluvia && impermeable) razones.push('aguanta la lluvia');
  if (!choques && visibles > 2) razones.push('los colores pegan');
  return { pts, razones, formalidad: baja };
}

export const puntuaConjunto = (
  piezas: readonly Prenda[],
  contexto: ContextoRopa,
  tipos: Lista<TipoPrenda>,
  colores: Lista<ColorPrenda> = contexto.colores,
): Puntuado =>
  puntua(
    piezas.map(p => piezaDe(p, { ...contexto, colores }, tipos)),
    contexto,
  );

/** Some of them, by chance, where there are too many to try them all. */
const muestra = (piezas: Pieza[], azar: () => number): Pieza[] =>
  piezas.length <= TOPE_PARTE
    ? piezas
    : piezas
        .map(pieza => ({ pieza, suerte: azar() }))
        .sort((a, b) => a.suerte - b.suerte)
        .slice(0, TOPE_PARTE)
        .map(({ pieza }) => pieza);

export interface Conjunto extends Puntuado {
  piezas: Prenda[];
}
export interface Propuestas {
  propuestas: Conjunto[];
  /** What cannot be done without. */
  falta: string[];
}

export function conjuntos(
  prendas: Lista<Prenda>,
  tipos: Lista<TipoPrenda>,
  contexto: ContextoRopa = {},
  azar: () => number = Math.random,
  cuantos = 3,
): Propuestas {
  const { hoy = '', temperatura = null, formalidad = 2, evitar = [], repiten = [] } = contexto;
  const valen = disponibles(prendas)
    .map(p => piezaDe(p, contexto, tipos))
    .filter(
      ({ p, parte, temporada, tipo }) =>
        (repiten.includes(parte) || !presentes(p.usos).includes(hoy)) &&
        !evitar.includes(p.id) &&
        valeParaHoy(temporada, temperatura) &&
        (tipo.id !== 'pijama' || formalidad === 1),
    );
  const hay = (parte: Parte) => valen.some(pieza => pieza.parte === parte);
  const falta = [
    !hay('calzado') && 'calzado',
    !hay('cuerpo-entero') && !hay('arriba') && 'algo de arriba',
    !hay('cuerpo-entero') && !hay('abajo') && 'algo de abajo',
  ].filter(que => que !== false);
  if (falta.length) return { propuestas: [], falta };

  const algunas = (parte: Parte) =>
    muestra(
      valen.filter(pieza => pieza.parte === parte),
      azar,
    );
  const [arriba, abajo, enteras] = [algunas('arriba'), algunas('abajo'), algunas('cuerpo-entero')];
  const [calzado, abrigos] = [algunas('calzado'), algunas('exterior')];
  const conAbrigo = temperatura !== null && temperatura <= 16 && abrigos.length > 0;
  const bases = [...arriba.flatMap(a => abajo.map(b => [a, b])), ...enteras.map(pieza => [pieza])];
  const candidatos = bases
    .flatMap(base => calzado.map(zapatos => [...base, zapatos]))
    .flatMap(puesto => (conAbrigo ? abrigos.map(abrigo => [...puesto, abrigo]) : [puesto]))
    .map(piezas => {
      const puntos = puntua(piezas, contexto);
      // Without it equal outfits would come in the order of the list, day after day.
      return { ...puntos, pts: puntos.pts + azar() * 9, piezas: piezas.map(({ p }) => p) };
    })
    .sort((a, b) => b.pts - a.pts);

  const propuestas: Conjunto[] = [];
  const vistas = new Set<Prenda>();
  for (const candidato of candidatos) {
    if (propuestas.length >= cuantos) break;
    if (propuestas.length && candidato.piezas.every(p => vistas.has(p))) continue;
    propuestas.push(candidato);
    for (const p of candidato.piezas) vistas.add(p);
  }
  return { propuestas, falta: [] };
}

const JUEGO: readonly Parte[] = ['arriba', 'abajo', 'cuerpo-entero'];
const MINIMOS: readonly { que: string; min: number; por: string; es: (r: Rasgos) => boolean }[] = [
  {
    que: 'calzado formal',
    min: 1,
    por: 'no podrías ir a una boda ni a una entrevista',
    es: r => r.parte === 'calzado' && r.formalidad >= 4,
  },
  {
    que: 'algo de abrigo',
    min: 1,
    por: 'en enero hace frío de verdad',
    es: r => r.parte === 'exterior' && r.abrigo >= 4,
  },
  {
    que: 'ropa de deporte',
    min: 2,
    por: 'con un solo juego no se puede entrenar dos días seguidos',
    es: r => r.formalidad === 1 && JUEGO.includes(r.parte) && r.tipo.id.includes('dep'),
  },
  {
    que: 'algo arreglado de arriba',
    min: 2,
    por: 'una sola camisa se nota en cuanto hay dos planes seguidos',
    es: r => r.parte === 'arriba' && r.formalidad >= 4,
  },
  {
    que: 'pantalones',
    min: 3,
    por: 'tres es el mínimo para no lavar a diario',
    es: r => r.parte === 'abajo',
  },
  {
    que: 'camisetas o similares',
    min: 5,
    por: 'menos de cinco obliga a poner lavadora dos veces por semana',
    es: r => r.parte === 'arriba' && r.formalidad <= 3,
  },
  {
    que: 'ropa interior',
    min: 7,
    por: 'siete es una semana, que es cada cuánto se pone una lavadora',
    es: r => r.parte === 'interior',
  },
  {
    que: 'ropa de lluvia',
    min: 1,
    por: 'aquí llueve, y mojarse camino del trabajo se recuerda',
    es: r => r.tipo.id === 'gabardina' || r.tipo.id === 'plumas',
  },
];

export interface HuecoArmario {
  que: string;
  hay: number;
  min: number;
  faltan: number;
  por: string;
}
export function huecos(prendas: Lista<Prenda>, tipos: Lista<TipoPrenda>): HuecoArmario[] {
  const enUso = presentes(prendas)
    .filter(p => !p.retirada)
    .map(p => rasgos(p, tipos));
  return MINIMOS.map(({ que, min, por, es }) => {
    const hay = enUso.filter(es).length;
    return { que, hay, min, faltan: min - hay, por };
  })
    .filter(({ faltan }) => faltan > 0)
    .sort((a, b) => b.faltan - a.faltan);
}

export interface Desgaste {
  usos: number;
  precio: number;
  porUso: number | null;
  dias: number | null;
  sinEstrenar: boolean;
}
export function desgaste(p: Prenda, dia: string): Desgaste {
  const usos = presentes(p.usos).length;
  const precio = Number(p.precio) || 0;
  // Before it was noted here nobody counted its uses.
  const desde = p.comprada && [p.comprada, diaDelId(p.id ?? '')].sort().at(-1)!;
  const hace = desde ? difDias(desde, dia) : Number.NaN;
  const dias = hace >= 0 ? hace : null;
  return {
    usos,
    precio,
    dias,
    porUso: usos && precio ? redondeoA(precio / usos, 2) : null,
    sinEstrenar: !usos && dias !== null && dias >= 180,
  };
}

export const candidatasARetirar = (prendas: Lista<Prenda>, dia: string): { p: Prenda; d: Desgaste }[] =>
  presentes(prendas)
    .filter(p => !p.retirada)
    .map(p => ({ p, d: desgaste(p, dia) }))
    .filter(({ d }) => d.dias !== null && d.dias >= 365 && d.usos < 3)
    .sort((a, b) => a.d.usos - b.d.usos || b.d.dias! - a.d.dias!);

/** Not washed after each wear. */
export const AGUANTAN: readonly Parte[] = ['calzado', 'exterior', 'accesorio'];

/** Worn that day. With the types at hand, shoes, coats and accessories stay clean. */
export const ponerse = (p: Prenda, dia: string, tipos?: Lista<TipoPrenda>): Prenda => ({
  ...p,
  usos: [...new Set([...presentes(p.usos), dia])].sort().slice(-USOS_GUARDADOS),
  estado: tipos && AGUANTAN.includes(tipoDePrenda(p.tipo, tipos).parte) ? estadoDe(p) : 'sucia',
});

export interface Colada {
  prendas: Prenda[];
  cambiadas: number;
}
function pasar(prendas: Lista<Prenda>, de: Prenda['estado'], a: Prenda['estado']): Colada {
  let cambiadas = 0;
  const nuevas = presentes(prendas).map(p => {
    if (p.retirada || estadoDe(p) !== de) return p;
    cambiadas++;
    return { ...p, estado: a };
  });
  return { prendas: nuevas, cambiadas };
}
export const alLavar = (prendas: Lista<Prenda>): Colada => pasar(prendas, 'sucia', 'lavando');
export const alRecoger = (prendas: Lista<Prenda>): Colada => pasar(prendas, 'lavando', 'limpia');

export function cuentas(prendas: Lista<Prenda>) {
  const cuenta = { limpia: 0, sucia: 0, lavando: 0, retiradas: 0, total: 0 };
  for (const p of presentes(prendas)) {
    if (p.retirada) cuenta.retiradas++;
    else {
      cuenta.total++;
      cuenta[estadoDe(p)]++;
    }
  }
  return cuenta;
}
