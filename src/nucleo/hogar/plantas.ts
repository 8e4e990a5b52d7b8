// When each plant wants water: as the catalogue says, until its own rhythm is known.

import { difDias, esVerano, sumaDias } from '../fechas';
import { type Lista, presentes } from '../listas';
import type { Planta } from '../tipos/modulos';

export { esVerano };

export interface TipoPlanta {
  id: string;
  nombre: string;
  icono: string;
  riego_verano: number;
  riego_invierno: number;
  /** Days between fertilisings; 0 for never. */
  abono: number;
  luz: string;
  consejo?: string;
}

export const MINIMO_RIEGOS = 3;
export const AVISO_DIAS = 1;
const AVISO_ABONO = 7;
const RIEGOS_DEL_RITMO = 6;
const SALTO_MAXIMO = 90;
const RIEGOS_GUARDADOS = 20;
export const TIPO_POR_DEFECTO: TipoPlanta = {
  id: 'otra',
  nombre: 'Otra planta',
  icono: 'planta',
  riego_verano: 7,
  riego_invierno: 12,
  abono: 0,
  luz: 'media',
};

export const tipoDePlanta = (id: string | undefined, tipos: Lista<TipoPlanta>): TipoPlanta =>
  tipos?.find(tipo => tipo.id === id) ?? TIPO_POR_DEFECTO;

const nuevosAntes = (dias: Lista<string>): string[] => presentes(dias).filter(Boolean).sort().reverse();
export const riegosOrdenados = ({ riegos }: Pick<Planta, 'riegos'>): string[] => nuevosAntes(riegos);

/** How often it is watered in that season. One watered on the eve would have held a day longer. */
export function ritmoDe(planta: Planta, dia: string): number | null {
  const riegos = riegosOrdenados(planta)
    .filter(riego => esVerano(riego) === esVerano(dia))
    .slice(0, RIEGOS_DEL_RITMO);
  if (riegos.length < MINIMO_RIEGOS) return null;
  const saltos = riegos.slice(0, -1).flatMap((riego, i) => {
    const salto = difDias(riegos[i + 1]!, riego);
    if (salto < 1 || salto > SALTO_MAXIMO || planta.olvidos?.includes(riego)) return [];
    return salto + (planta.visperas?.includes(riego) ? 1 : 0);
  });
  return saltos.length < 2 ? null : Math.round(saltos.reduce((a, b) => a + b, 0) / saltos.length);
}

export interface Cadencia {
  dias: number;
  origen: 'propio' | 'catalogo';
}
export function cadaCuanto(planta: Planta, tipo: TipoPlanta | null | undefined, dia: string): Cadencia {
  const propio = ritmoDe(planta, dia);
  if (propio !== null) return { dias: propio, origen: 'propio' };
  const { riego_verano, riego_invierno } = tipo ?? TIPO_POR_DEFECTO;
  return { dias: Number(esVerano(dia) ? riego_verano : riego_invierno) || 7, origen: 'catalogo' };
}

type Estado = 'urgente' | 'pronto' | 'ok' | 'sin-fecha';
const estadoA = (dias: number, aviso: number): Estado =>
  dias < 0 ? 'urgente' : dias <= aviso ? 'pronto' : 'ok';

export interface EstadoRiego {
  estado: Estado;
  dias: number | null;
  vence: string | null;
  ultimo: string | null;
  cada: number;
  origen: Cadencia['origen'];
  desdeUltimo?: number;
}
export function estadoRiego(planta: Planta, tipo: TipoPlanta | null | undefined, dia: string): EstadoRiego {
  const { dias: cada, origen } = cadaCuanto(planta, tipo, dia);
  const [ultimo] = riegosOrdenados(planta);
  // Whoever has just brought one home has no date for it, and one made up would be red on its first day.
  if (!ultimo) return { estado: 'sin-fecha', dias: null, vence: null, ultimo: null, cada, origen };
  const vence = sumaDias(ultimo, cada);
  const dias = difDias(dia, vence);
  return {
    estado: estadoA(dias, AVISO_DIAS),
    dias,
    vence,
    ultimo,
    cada,
    origen,
    desdeUltimo: difDias(ultimo, dia),
  };
}

export type EstadoAbono = Omit<EstadoRiego, 'origen' | 'desdeUltimo'>;
export function estadoAbono(
  planta: Planta,
  tipo: TipoPlanta | null | undefined,
  dia: string,
): EstadoAbono | null {
  const cada = Number(tipo?.abono) || 0;
  if (!cada) return null;
  const [ultimo] = nuevosAntes(planta.abonos);
  if (!ultimo) return { estado: 'sin-fecha', dias: null, vence: null, ultimo: null, cada };
  const vence = sumaDias(ultimo, cada);
  const dias = difDias(dia, vence);
  return { estado: estadoA(dias, AVISO_ABONO), dias, vence, ultimo, cada };
}

export interface PlantaCon<E> {
  p: Planta;
  e: E;
  tipo: TipoPlanta;
}
const urge = ({ e }: { e: { estado: Estado } }) => e.estado === 'urgente' || e.estado === 'pronto';
const porDias = (a: { e: { dias: number | null } }, b: { e: { dias: number | null } }) =>
  (a.e.dias ?? 1e9) - (b.e.dias ?? 1e9);

export const porRegar = (
  plantas: Lista<Planta>,
  tipos: Lista<TipoPlanta>,
  dia: string,
  { soloAvisables = true } = {},
): PlantaCon<EstadoRiego>[] =>
  presentes(plantas)
    .map(p => {
      const tipo = tipoDePlanta(p.tipo, tipos);
      return { p, e: estadoRiego(p, tipo, dia), tipo };
    })
    .filter(una => !soloAvisables || urge(una))
    .sort(porDias);

export const porAbonar = (
  plantas: Lista<Planta>,
  tipos: Lista<TipoPlanta>,
  dia: string,
): PlantaCon<EstadoAbono>[] =>
  presentes(plantas)
    .flatMap(p => {
      const tipo = tipoDePlanta(p.tipo, tipos);
      const e = estadoAbono(p, tipo, dia);
      return e ? [{ p, e, tipo }] : [];
    })
    .filter(urge)
    .sort(porDias);

export const apuntarRiego = (planta: Pick<Planta, 'riegos'>, dia: string): string[] =>
  [...new Set([dia, ...riegosOrdenados(planta)])].sort().reverse().slice(0, RIEGOS_GUARDADOS);

/** The watering, and whether it came on the eve of its day. */
export function regar(planta: Planta, tipo: TipoPlanta | null | undefined, dia: string): Planta {
  const riegos = apuntarRiego(planta, dia);
  const { dias, desdeUltimo = 0, cada } = estadoRiego(planta, tipo, dia);
  const con = (antes: readonly string[] = [], este: boolean) =>
    [...new Set([...antes, ...(este ? [dia] : [])])].filter(una => riegos.includes(una));
  const visperas = con(planta.visperas, dias === 1);
  const olvidos = con(planta.olvidos, desdeUltimo > 3 * cada);
  const { visperas: _, olvidos: __, ...resto } = planta;
  return {
    ...resto,
    riegos,
    ...(visperas.length > 0 && { visperas }),
    ...(olvidos.length > 0 && { olvidos }),
  };
}

/** Days since it came home. */
export function edadDe({ desde }: Pick<Planta, 'desde'>, dia: string): number | null {
  const dias = desde ? difDias(desde, dia) : Number.NaN;
  return dias >= 0 ? dias : null;
}
