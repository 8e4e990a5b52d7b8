// Each run against what the plan asked that day, and when the working level should move. It judges, it gives no marks.

import { sumaDias } from '../../fechas';
import { compara } from '../../orden';
import { redondeoA } from '../../redondeo';
import { esCalidad } from './plan';
import {
  kmDe,
  minDe,
  type Rango,
  type Ritmos,
  rangoTexto,
  ritmosDe,
  ritmoTexto,
  VDOT_MIN,
  ZONAS,
} from './ritmos';
import type { DatosCarrera, Parcial, Salida, SesionPlan, ZonaRitmo } from './tipos';
import { esBloque, estirados, ritmoObjetivoDe, type Tramos, tramosDe } from './tramos';

export const VEREDICTO = {
  como_tocaba: 'Como tocaba',
  mas_rapida: 'Más rápida de lo que tocaba',
  mas_lenta: 'Más lenta de lo que tocaba',
  corta: 'Se quedó corta',
  sin_datos: 'Sin ritmo que comparar',
} as const;
export type Veredicto = keyof typeof VEREDICTO;
export type BandaPulso = 'suave' | 'medio' | 'alto';

export const pulsoMaxDe = (edad: number | null | undefined): number | null =>
  edad && edad > 0 ? Math.round(208 - 0.7 * edad) : null;

type Muestra = { startDate?: string; t?: string; iso?: string; value?: number; v?: number };
/** The mean pulse of a window; null with too few samples. */
export function pulsoMedioDe(
  muestras: readonly Muestra[],
  inicio: string | number | null | undefined,
  fin: string | number | null | undefined,
): number | null {
  if (!inicio || !fin) return null;
  const [de, a] = [new Date(inicio).getTime(), new Date(fin).getTime()];
  const pulsos = muestras.flatMap(m => {
    const cuando = new Date(m.startDate ?? m.t ?? m.iso ?? Number.NaN).getTime();
    const valor = Number(m.value ?? m.v);
    return cuando >= de && cuando <= a && valor > 30 && valor < 230 ? [valor] : [];
  });
  return pulsos.length < 5 ? null : Math.round(pulsos.reduce((x, y) => x + y, 0) / pulsos.length);
}

const ritmoJunto = (parciales: readonly Parcial[]): number | null => {
  const km = parciales.reduce((total, uno) => total + uno.km, 0);
  return km ? Math.round(parciales.reduce((total, uno) => total + uno.seg, 0) / km) : null;
};
const masRapidos = (parciales: readonly Parcial[], n: number): Parcial[] =>
  [...parciales].sort((a, b) => a.seg / a.km - b.seg / b.km).slice(0, n);

/** A run that followed the plan exactly, kilometre by kilometre: intervals hardly ever fill a whole one. */
function planEnKms(tramos: Tramos): Parcial[] {
  const kms: Parcial[] = [];
  let [km, seg] = [0, 0];
  const seguidos = tramos.flatMap(trozo =>
    esBloque(trozo) ? Array.from({ length: trozo.repite }, () => trozo.de).flat() : [trozo],
  );
  for (const tramo of seguidos) {
    let quedan = tramo.km ?? tramo.kmEstimados ?? 0;
    const ritmo = quedan ? (tramo.min * 60) / quedan : 0;
    while (quedan > 1e-9) {
      const corte = Math.min(quedan, 1 - km);
      km += corte;
      seg += corte * ritmo;
      quedan -= corte;
      if (km < 1 - 1e-9) continue;
      kms.push({ km: 1, seg });
      [km, seg] = [0, 0];
    }
  }
  return kms;
}

/** Whether the fastest kilometres, as many as the repeated blocks cover, are clearly slower than the plan's. */
function masLentaQueElPlan(tramos: Tramos, parciales: readonly Parcial[]): boolean {
  const deBloques = estirados(tramos.filter(esBloque)).reduce(
    (total, { tramo, veces }) => total + (tramo.km ?? tramo.kmEstimados ?? 0) * veces,
    0,
  );
  const n = Math.max(1, Math.round(deBloques));
  const [corrido, delPlan] = [parciales, planEnKms(tramos)].map(kms => ritmoJunto(masRapidos(kms, n)));
  return !!corrido && !!delPlan && corrido > delPlan * 1.05;
}

export interface VeredictoTramos {
  veredicto: Veredicto;
  porque: string;
  kms: number;
  fuertes: number;
  ritmoFuerte: number | null;
  ritmoSuave: number | null;
  desnivel: number;
  pulsoFuerte: number | null;
  parciales: { km: number; ritmo: number; fuerte: boolean; desnivel: number | null; pulso: number | null }[];
}
type Fallo = readonly [Veredicto, string];

/** Kilometre by kilometre: the average of an interval session says nothing of its intervals. */
export function evaluarTramos(
  tramosPlan: Tramos,
  parciales: readonly Parcial[] | null | undefined,
  ritmos: Ritmos | null | undefined,
): VeredictoTramos | null {
  const juzgados = (parciales ?? []).filter(({ km }) => km >= 0.5);
  if (!ritmos || (parciales?.length ?? 0) < 2 || !juzgados.length) return null;
  const ritmoDe = ({ km, seg }: Parcial) => Math.round(seg / km);
  const esFuerte = (parcial: Parcial) => ritmoDe(parcial) < ritmos.suave.a - 10;
  const fuertes = juzgados.filter(esFuerte);
  const ritmoFuerte = ritmoJunto(fuertes);
  const ritmoSuave = ritmoJunto(juzgados.filter(parcial => !esFuerte(parcial)));

  const zonas = new Set(estirados(tramosPlan).map(({ tramo }) => tramo.zona));
  const pedida: ZonaRitmo | undefined =
    zonas.has('fuerte') || zonas.has('cuesta')
      ? 'fuerte'
      : (['tempo', 'maraton'] as const).find(z => zonas.has(z));
  const fallo = pedida
    ? deCalidad(pedida, ritmos[pedida], fuertes.length, ritmoFuerte, ritmoSuave)
    : deFacil(ritmos.suave, juzgados, fuertes.length);
  if (fallo[0] === 'mas_lenta' && tramosPlan.some(esBloque) && !masLentaQueElPlan(tramosPlan, juzgados))
    return null;

  const desnivel = juzgados.reduce((total, parcial) => total + Math.max(0, parcial.desnivel ?? 0), 0);
  const pulsos = fuertes.flatMap(({ pulso }) => (pulso ? [pulso] : []));
  return {
    veredicto: fallo[0],
    porque: `${fallo[1]}${desnivel >= 80 ? ` ${Math.round(desnivel)} m de subida.` : ''}`,
    kms: juzgados.length,
    fuertes: fuertes.length,
    ritmoFuerte,
    ritmoSuave,
    desnivel,
    pulsoFuerte: pulsos.length ? Math.round(pulsos.reduce((a, b) => a + b, 0) / pulsos.length) : null,
    parciales: juzgados.map(parcial => ({
      km: parcial.km,
      ritmo: ritmoDe(parcial),
      fuerte: esFuerte(parcial),
      desnivel: parcial.desnivel ?? null,
      pulso: parcial.pulso ?? null,
    })),
  };
}

function deCalidad(
  zona: ZonaRitmo,
  rango: Rango,
  n: number,
  ritmo: number | null,
  resto: number | null,
): Fallo {
  const pedido = rangoTexto(rango);
  if (!ritmo)
    return [
      'mas_lenta',
      `Tocaban tramos a ${ZONAS[zona].nombre} (${pedido}) y ningún kilómetro bajó de lo suave.`,
    ];
  const fue = `${n} km fuertes a ${ritmoTexto(ritmo)}`;
  if (ritmo < rango.a * 0.96)
    return ['mas_rapida', `${fue}, por debajo de lo que tocaba (${pedido}): más de lo pedido.`];
  if (ritmo > rango.de * 1.05) return ['mas_lenta', `${fue}, y tocaban ${pedido}.`];
  return ['como_tocaba', `${fue}, dentro de ${pedido}${resto ? `; el resto a ${ritmoTexto(resto)}` : ''}.`];
}

function deFacil(suave: Rango, juzgados: readonly Parcial[], fuertes: number): Fallo {
  const n = juzgados.length;
  const pedido = rangoTexto(suave);
  const media = ritmoJunto(juzgados) ?? 0;
  if (fuertes >= Math.ceil(n / 3))
    return [
      'mas_rapida',
      `${fuertes} de ${n} km por debajo de lo suave (${pedido}): en una salida fácil eso resta al día de calidad.`,
    ];
  if (media > suave.de * 1.08)
    return ['mas_lenta', `Media de ${ritmoTexto(media)} por km, y lo suave era ${pedido}.`];
  const ritmos = juzgados.map(({ km, seg }) => Math.round(seg / km));
  const [lento, rapido] = [Math.max(...ritmos), Math.min(...ritmos)].map(ritmoTexto);
  return ['como_tocaba', `${n} km entre ${lento} y ${rapido}, como toca en una suave.`];
}

/** For a run that was not told kilometre by kilometre. `desvio`: per cent of the target, positive when slower. */
function porLaMedia(real: string, objetivo: string, desvio: number, facil: boolean): Fallo {
  const margen = facil ? 8 : 6;
  if (desvio > margen)
    return [
      'mas_lenta',
      `Fue a ${real} y tocaba ${objetivo}. Un día flojo es un día; dos seguidos en calidad, y el nivel baja un punto.`,
    ];
  if (desvio >= -margen) return ['como_tocaba', `${real} por kilómetro, con ${objetivo} de objetivo.`];
  return [
    'mas_rapida',
    facil
      ? `Fue a ${real} y tocaba ${objetivo}: en una salida suave ir rápido no suma, resta lo que puedes dar el día de calidad.`
      : `Fue a ${real} contra ${objetivo}: más rápido de lo que pedía la sesión.`,
  ];
}

export interface Evaluacion {
  tipo: string;
  planMin: number;
  min: number;
  km: number;
  ritmoObjetivo: number | null;
  pulsoPct: number | null;
  pulsoBanda: BandaPulso | null;
  veredicto: Veredicto;
  ritmoReal: number | null;
  /** Per cent of the target, positive when slower. */
  desvio: number | null;
  porque: string;
  tramos?: VeredictoTramos;
}

export function evaluarSesion(
  sesion: Pick<SesionPlan, 'tipo' | 'min' | 'zonaObjetivo'> | null | undefined,
  hecha: Salida | null | undefined,
  {
    catalogo,
    vdot,
    edad,
  }: { catalogo: Pick<DatosCarrera, 'sesiones'>; vdot?: number | null; edad?: number | null },
): Evaluacion | null {
  if (!sesion || !hecha) return null;
  const [min, km, planMin] = [minDe(hecha), kmDe(hecha), Number(sesion.min) || 0];
  const ritmos = ritmosDe(vdot);
  const plan = tramosDe(sesion, catalogo, ritmos);
  const ritmoObjetivo = ritmoObjetivoDe(plan);
  const facil = !esCalidad(sesion.tipo);
  const maximo = pulsoMaxDe(edad);
  const pulsoPct = hecha.pulsoMedio && maximo ? Math.round((hecha.pulsoMedio / maximo) * 100) : null;
  const pulsoBanda: BandaPulso | null =
    pulsoPct === null ? null : pulsoPct < 80 ? 'suave' : pulsoPct < 88 ? 'medio' : 'alto';
  const ritmoReal = km && min ? Math.round((min * 60) / km) : null;
  const dice = (
    veredicto: Veredicto,
    porque: string,
    desvio: number | null = null,
    tramos?: VeredictoTramos,
  ): Evaluacion => ({
    tipo: sesion.tipo,
    planMin,
    min,
    km,
    ritmoObjetivo,
    pulsoPct,
    pulsoBanda,
    veredicto,
    ritmoReal,
    desvio,
    porque,
    ...(tramos && { tramos }),
  });

  if (planMin > 0 && min < planMin * 0.6)
    return dice(
      'corta',
      `Tocaban ${planMin} minutos y fueron ${min}. No pasa nada: lo que no se hizo no se recupera, se sigue con lo que toca.`,
    );
  if (!ritmoReal) return dice('sin_datos', 'Sin kilómetros no hay ritmo: solo sé que saliste.');
  if (!ritmoObjetivo)
    return dice(
      'sin_datos',
      'Sin una marca o tres salidas apuntadas no hay ritmo objetivo con el que comparar.',
    );

  const desvio = redondeoA(((ritmoReal - ritmoObjetivo) / ritmoObjetivo) * 100, 1);
  const porKms = evaluarTramos(plan, hecha.tramos, ritmos);
  if (porKms) return dice(porKms.veredicto, porKms.porque, desvio, porKms);

  const [veredicto, porque] = porLaMedia(ritmoTexto(ritmoReal), ritmoTexto(ritmoObjetivo), desvio, facil);
  const alto = facil && pulsoBanda === 'alto';
  const pulso = alto ? ` Y el pulso fue alto (${pulsoPct} % del máximo): para una suave, demasiado.` : '';
  return dice(veredicto, porque + pulso, desvio);
}

export interface PropuestaNivel {
  propuesta: number;
  sentido: 'subir' | 'bajar';
  porque: string;
}
export interface Juzgada {
  iso: string;
  tipo: string;
  veredicto: Veredicto;
  pulsoBanda?: BandaPulso | null;
}
export interface OpcionesNivel {
  vdot?: number | null;
  hoy?: string;
  /** First day of the plan. */
  desde?: string;
  /** The last run of all, on a day of the plan or not. */
  ultimaSalida?: string;
}

/** A proposal to move the working level by one point, or nothing. It is never applied on its own. */
export function ajustarNivel(
  evaluaciones: readonly Juzgada[],
  { vdot, hoy, desde, ultimaSalida = '' }: OpcionesNivel,
): PropuestaNivel | null {
  if (!vdot || vdot <= 0) return null;
  const baja = (porque: string): PropuestaNivel | null =>
    vdot - 1 > VDOT_MIN ? { propuesta: redondeoA(vdot - 1, 1), sentido: 'bajar', porque } : null;

  const porDia = [...evaluaciones].sort((a, b) => compara(a.iso, b.iso));
  const ultima = [porDia.at(-1)?.iso ?? '', ultimaSalida].sort().at(-1)!;
  const hace14 = hoy ? sumaDias(hoy, -14) : '';
  if (hoy && desde && desde <= hace14 && ultima <= hace14)
    return baja('Dos semanas sin salir: el ritmo de trabajo baja un punto para no volver donde no estás.');

  const calidad = porDia.filter(uno => esCalidad(uno.tipo) && uno.veredicto !== 'sin_datos').slice(-2);
  const [primera] = calidad;
  if (!primera || calidad.length < 2) return null;
  const todas = (...son: Veredicto[]) => calidad.every(({ veredicto }) => son.includes(veredicto));
  const forzadas = porDia.some(
    ({ iso, tipo, pulsoBanda }) => iso >= primera.iso && !esCalidad(tipo) && pulsoBanda === 'alto',
  );
  if (todas('como_tocaba', 'mas_rapida') && !forzadas)
    return {
      propuesta: Math.min(85, redondeoA(vdot + 1, 1)),
      sentido: 'subir',
      porque:
        'Las dos últimas sesiones de calidad salieron como tocaba y las suaves fueron suaves: el ritmo de trabajo puede subir un punto.',
    };
  return todas('mas_lenta', 'corta')
    ? baja(
        'Las dos últimas de calidad se quedaron cortas o lentas: mejor bajar un punto y volver a subir desde ahí.',
      )
    : null;
}
