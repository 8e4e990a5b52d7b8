// The coffee diary: what nailed the espresso, and what to try next.

import { difDias } from '../fechas';
import { presentes } from '../listas';
import { compara } from '../orden';
import { redondeoA } from '../redondeo';
import type { CafeGrano, CafeTiro, DatosCafe, ValorCafe } from '../tipos/casa';

export const VALORES: readonly ValorCafe[] = ['acido', 'bien', 'amargo'];
export const MAX_TIROS = 200;
export const MAX_GRANOS = 30;

type Datos = DatosCafe | null | undefined;
type Tiros = readonly CafeTiro[] | null | undefined;
type Veredicto = 'rapido' | 'lento' | 'en-ventana';

function numero(valor: unknown): number | null {
  if (valor == null || String(valor).trim() === '') return null;
  const n = Number(valor);
  return Number.isFinite(n) ? n : null;
}
const positivo = (valor: unknown): number | null => {
  const n = numero(valor);
  return n !== null && n > 0 ? n : null;
};

export function ratioDe({ dosis, salida }: Pick<CafeTiro, 'dosis' | 'salida'>): number | null {
  const [entra, sale] = [positivo(dosis), positivo(salida)];
  return entra && sale ? redondeoA(sale / entra, 1) : null;
}

export function diasDeTueste(
  grano: Pick<CafeGrano, 'tueste'> | null | undefined,
  dia: string | null | undefined,
): number | null {
  if (!grano?.tueste || !dia) return null;
  const dias = difDias(grano.tueste, dia);
  return dias >= 0 ? dias : null;
}

export function veredicto(tiro: Pick<CafeTiro, 'tiempo'>, datos?: Datos): Veredicto | null {
  const s = positivo(tiro.tiempo);
  if (!s) return null;
  const [desde, hasta] = datos?.ventana?.tiempo ?? [25, 32];
  return s < desde ? 'rapido' : s > hasta ? 'lento' : 'en-ventana';
}

/** The shots of a bean, or all, the newest first; within a minute, the last one entered. */
export function tirosDe(tiros: Tiros, grano?: string | null): CafeTiro[] {
  const momento = ({ iso, hora }: CafeTiro) => `${iso} ${hora}`;
  return presentes(tiros)
    .filter(tiro => !grano || tiro.grano === grano)
    .reverse()
    .sort((a, b) => compara(momento(b), momento(a)));
}

/** The palate rules over the stopwatch, but after the shots inside the window. */
export function laQueClava(tiros: Tiros, grano: string, datos?: Datos): CafeTiro | null {
  const buenos = tirosDe(tiros, grano).filter(({ valor }) => valor === 'bien');
  return buenos.find(tiro => veredicto(tiro, datos) === 'en-ventana') ?? buenos[0] ?? null;
}

interface PropuestaCafe {
  texto: string;
  molienda: number | null;
  tueste: string;
  veredicto: Veredicto | null;
  valor: ValorCafe | null;
}

/** What to do with the grinder: the time goes before the taste. */
function consejo({ valor, tiempo }: CafeTiro, v: Veredicto | null): [texto: string, paso: -1 | 0 | 1] {
  const primero = (sabor: string) => `, aunque te supiera ${sabor}: primero el tiempo, luego el sabor`;
  if (valor === 'bien' && (!v || v === 'en-ventana')) return ['Salió bien: no toques nada.', 0];
  if (v === 'rapido') {
    const aunque = valor === 'amargo' ? primero('amargo') : '';
    return [`Salió en ${tiempo} s, corto: un punto más fino en el molino${aunque}.`, -1];
  }
  if (v === 'lento') {
    const aunque = valor === 'acido' ? primero('ácido') : '';
    return [`Tardó ${tiempo} s, largo: un punto más grueso${aunque}.`, 1];
  }
  if (valor === 'acido') {
    const texto =
      'El tiempo está bien y sabe ácido: un punto más fino, o un grado más de temperatura si tu máquina lo deja.';
    return [texto, -1];
  }
  if (valor === 'amargo')
    return ['El tiempo está bien y sabe amargo: un punto más grueso, o un gramo menos de café.', 1];
  if (v) return ['El tiempo está en su sitio. Di cómo salió y afino.', 0];
  return ['Apunta el tiempo del siguiente y te digo algo.', 0];
}

function notaDeTueste(dias: number | null, datos: Datos): string {
  if (dias === null) return '';
  if (dias >= (datos?.tueste?.viejo ?? 45))
    return `El tueste tiene ${dias} días: es normal que pida más fino de lo que pedía.`;
  if (dias >= (datos?.tueste?.reposo?.[0] ?? 7)) return '';
  const cuantos = `${dias} ${dias === 1 ? 'día' : 'días'}`;
  return `El tueste tiene ${cuantos}: aún suelta gas y sale inestable; no cambies el molino por un tiro raro.`;
}

export function propuesta(
  tiros: Tiros,
  grano: Pick<CafeGrano, 'id' | 'tueste'>,
  datos: Datos,
  hoy: string,
): PropuestaCafe | null {
  const [ultimo] = tirosDe(tiros, grano.id);
  if (!ultimo) return null;
  const v = veredicto(ultimo, datos);
  const [texto, paso] = consejo(ultimo, v);
  return {
    texto,
    molienda: paso && ultimo.molienda ? positivo(redondeoA(ultimo.molienda + paso, 2)) : null,
    tueste: notaDeTueste(diasDeTueste(grano, hoy), datos),
    veredicto: v,
    valor: ultimo.valor || null,
  };
}

/** Oldest first, for a small chart; a shot without a time is a gap. */
export const serieTiempos = (tiros: Tiros, grano: string, cuantos = 12): [string, number | null][] =>
  tirosDe(tiros, grano)
    .slice(0, cuantos)
    .reverse()
    .map(({ iso, hora, tiempo }) => [`${iso ?? ''} ${hora ?? ''}`.trim(), positivo(tiempo)]);

/** A shot as typed, made sound. A corrected one keeps its day and hour. */
export function nuevoTiro(
  datos: { [campo in keyof CafeTiro]?: unknown },
  { id, iso, hora }: { id?: string | null; iso: string; hora: string },
): CafeTiro {
  return {
    id: id || `t${Date.now().toString(36)}`,
    iso: String(datos.iso || iso),
    hora: String(datos.hora || hora),
    grano: String(datos.grano ?? ''),
    molienda: positivo(datos.molienda),
    dosis: positivo(datos.dosis),
    salida: positivo(datos.salida),
    tiempo: positivo(datos.tiempo),
    valor: VALORES.find(valor => valor === datos.valor) ?? null,
    nota: String(datos.nota ?? '').trim(),
  };
}

/** What the form of the next shot starts with. */
export function siguiente(
  tiros: Tiros,
  grano: Pick<CafeGrano, 'id' | 'tueste'>,
  datos: Datos,
  hoy: string,
): Pick<CafeTiro, 'molienda' | 'dosis' | 'salida' | 'tiempo'> {
  const [ultimo] = tirosDe(tiros, grano.id);
  return {
    molienda: propuesta(tiros, grano, datos, hoy)?.molienda ?? ultimo?.molienda ?? null,
    dosis: ultimo?.dosis ?? datos?.dosis ?? 18,
    salida: ultimo?.salida ?? null,
    tiempo: null,
  };
}
