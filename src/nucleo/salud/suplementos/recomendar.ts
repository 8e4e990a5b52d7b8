// Which supplements make sense for someone, which do not, and why. Nothing finer than three weights.

import { ET_ALERGENO } from '../../comida/dieta';
import { listar, num } from '../../formato';
import type { Alergeno } from '../../tipos/comida';
import type { Suplemento } from '../../tipos/cuidados';

export const HACE_FALTA = 3;
export const ENCAJA = 2;
/** Only in a particular case: counts as not needed. */
export const NI_FU = 1;
export const INVIERNO: readonly number[] = [10, 11, 12, 1, 2, 3];

/** What is known of who asks; whatever is missing counts as no, or as unknown. */
export interface ContextoSupl {
  mes?: number;
  entrena?: boolean;
  fuerza?: boolean;
  sesionesLargas?: boolean;
  /** Hours a night. */
  sueno?: number | null;
  /** Grams a day: what the menu gives, and what it should. */
  proteinaPlan?: number | null;
  proteinaObjetivo?: number | null;
  reglas?: boolean;
  vegetariano?: boolean;
  vegano?: boolean;
  vetados?: ReadonlySet<Alergeno>;
}

/** A reason with its weight; 0 speaks against. */
type Veredicto = readonly [peso: number, texto: string];

const duermeMenosDe = ({ sueno }: ContextoSupl, horas: number): boolean =>
  typeof sueno === 'number' && sueno < horas;

const proteina = ({ proteinaPlan, proteinaObjetivo }: ContextoSupl): Veredicto => {
  if (typeof proteinaPlan !== 'number' || !proteinaObjetivo)
    return [NI_FU, 'solo si no llegas a tu objetivo comiendo'];
  const faltan = Math.round(proteinaObjetivo - proteinaPlan);
  return faltan > 15
    ? [HACE_FALTA, `tu plan se queda a ${num(faltan)} g al día de tu objetivo`]
    : [0, `tu plan ya llega a los ${num(proteinaObjetivo)} g: comprarla sería pagar por lo que ya comes`];
};

const REGLAS: Readonly<Record<string, (ctx: ContextoSupl) => Veredicto | null>> = {
  creatina: ({ fuerza, entrena }) => {
    if (fuerza) return [HACE_FALTA, 'haces fuerza, que es exactamente para lo que sirve'];
    return entrena
      ? [ENCAJA, 'entrenas, aunque no sea fuerza']
      : [0, 'sin entrenamiento de fuerza no tiene a qué agarrarse'];
  },
  omega3: () => [ENCAJA, 'casi nadie come pescado azul tres veces por semana'],
  'vitamina-d': ({ mes = 1 }) =>
    INVIERNO.includes(mes)
      ? [HACE_FALTA, 'de octubre a marzo el sol de España no da el ángulo para sintetizarla']
      : [0, 'en primavera y verano, con algo de sol al día, no suele hacer falta'],
  magnesio: ctx =>
    duermeMenosDe(ctx, 6.5)
      ? [ENCAJA, `duermes ${num(ctx.sueno!, 1)} h de media, por debajo de lo que te tocaría`]
      : [NI_FU, 'solo si vas corto de legumbre, fruto seco y verdura de hoja'],
  proteina,
  b12: ({ vegano }) =>
    vegano
      ? [HACE_FALTA, 'en dieta vegana no es opcional, es obligatoria']
      : [0, 'comiendo carne, pescado, huevo o lácteos no hace falta'],
  hierro: ({ reglas, vegetariano }) => {
    if (reglas)
      return [ENCAJA, 'con reglas abundantes el déficit es frecuente — con analítica delante, nunca a ojo'];
    return vegetariano
      ? [ENCAJA, 'el hierro vegetal se absorbe bastante peor']
      : [0, 'tomado sin déficit se acumula y hace daño: esto solo con analítica'];
  },
  cafeina: ctx => {
    if (duermeMenosDe(ctx, 7)) return [0, 'ya duermes poco: la cafeína es lo último que te conviene añadir'];
    return ctx.entrena ? [ENCAJA, 'mejora el rendimiento y ya la tienes en casa'] : null;
  },
  zinc: () => [NI_FU, 'solo si comes poca carne, marisco o legumbre'],
  melatonina: ctx =>
    duermeMenosDe(ctx, 6.5)
      ? [ENCAJA, 'para adelantar la hora de dormirte, que es lo que sí sabe hacer']
      : [0, 'duermes bien; esto es para reajustar horarios, no para dormir más'],
  electrolitos: ({ sesionesLargas }) =>
    sesionesLargas
      ? [ENCAJA, 'haces sesiones largas, que es cuando el sodio cuenta']
      : [0, 'por debajo de una hora de ejercicio no hacen nada: agua y ya'],
  fibra: () => [NI_FU, 'solo como parche si te falta verdura y legumbre'],
  colageno: () => [NI_FU, 'solo con molestia de tendón o articulación, y acompañado de carga'],
  ashwagandha: () => [NI_FU, 'evidencia floja y ojo con la tiroides y el hígado'],
  multivitaminico: () => [0, 'comiendo variado, los ensayos grandes no le encuentran beneficio'],
};

export interface Recomendacion {
  supl: Suplemento;
  peso: number;
  /** Not needed: no reason, or only in a particular case. */
  prescindible: boolean;
  porque: string;
  razones: string[];
  contra: string[];
}

/** What nobody who must avoid it is ever offered. */
export function porAlergia({ alergenos = [] }: Suplemento, { vetados }: ContextoSupl): Veredicto | null {
  const lleva = alergenos.filter(uno => vetados?.has(uno)).map(uno => ET_ALERGENO.get(uno)?.toLowerCase());
  return lleva.length ? [0, `por tus alergias: suele llevar ${listar(lleva)}`] : null;
}

export function evaluar(supl: Suplemento, ctx: ContextoSupl = {}): Recomendacion {
  const regla = Object.hasOwn(REGLAS, supl.id) ? REGLAS[supl.id] : undefined;
  const [peso, texto] = porAlergia(supl, ctx) ?? regla?.(ctx) ?? [0, ''];
  const dichos = texto ? [texto] : [];
  return {
    supl,
    peso,
    prescindible: peso <= NI_FU,
    porque: texto,
    razones: peso ? dichos : [],
    contra: peso ? [] : dichos,
  };
}

/** All of them, the most needed first; the catalogue goes from the most to the least solid evidence. */
export const recomendaciones = (
  catalogo: readonly Suplemento[] | null | undefined,
  ctx?: ContextoSupl,
): Recomendacion[] => (catalogo ?? []).map(supl => evaluar(supl, ctx)).sort((a, b) => b.peso - a.peso);

const CUANTOS_ENCAJAN = 5;
export const loQueEncaja = (
  catalogo: readonly Suplemento[] | null | undefined,
  ctx?: ContextoSupl,
): Recomendacion[] =>
  recomendaciones(catalogo, ctx)
    .filter(({ prescindible }) => !prescindible)
    .slice(0, CUANTOS_ENCAJAN);

export const GRAVEDAD = { no_si: 3, para_si: 2, interacciones: 2, techo: 1 } as const;
export type TipoAviso = keyof typeof GRAVEDAD;
export interface AvisoSupl {
  peso: number;
  tipo: TipoAviso;
  texto: string;
}

/** What there is to know before taking it, the gravest first. It is the same for everybody. */
export function avisosDe({ limites = {} }: Suplemento): AvisoSupl[] {
  const { no_si, interacciones, para_si, techo } = limites;
  const textos = { no_si, interacciones, para_si, techo: techo ? [techo] : [] };
  return (Object.keys(textos) as TipoAviso[])
    .flatMap(tipo => (textos[tipo] ?? []).map(texto => ({ peso: GRAVEDAD[tipo], tipo, texto })))
    .sort((a, b) => b.peso - a.peso);
}
