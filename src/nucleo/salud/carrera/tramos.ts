// A session of the plan, which holds only its kind and its minutes, as stretches to run.

import { num } from '../../formato';
import { redondeoA } from '../../redondeo';
import { type Rango, type Ritmos, rangoTexto, ritmoTexto, ZONAS } from './ritmos';
import type { Bloque, DatosCarrera, Pieza, SesionPlan, ZonaRitmo } from './tipos';

export interface Tramo {
  que: string;
  min: number;
  /** Only where the distance is fixed. */
  km?: number;
  zona: ZonaRitmo | null;
  ritmo: Rango | null;
  kmEstimados?: number;
}
export interface TramoRepetido {
  repite: number;
  de: Tramo[];
  min: number;
}
export type Tramos = readonly (Tramo | TramoRepetido)[];

export const esBloque = (tramo: Tramo | TramoRepetido): tramo is TramoRepetido => 'repite' in tramo;
const esRepetida = (pieza: Pieza | Bloque): pieza is Bloque => 'repite' in pieza;

/** Without a known pace a kilometre counts six minutes. */
const KM_SIN_RITMO = 360;
/** Minutes that one can hold, and recover from: the rest of a long session is easy. */
const TOPE_DE_ZONA: Partial<Record<ZonaRitmo, number>> = { tempo: 40, fuerte: 25, cuesta: 25 };

const medio = ({ de, a }: Rango): number => (de + a) / 2;

/** What the words of the catalogue are for somebody who runs at those paces. `objetivo`: the zone of the race. */
function aEsosRitmos(ritmos: Ritmos | null | undefined, objetivo: ZonaRitmo) {
  const zonaDe = (que: string): ZonaRitmo | null => {
    if (que === 'andar' || que === 'caminar') return null;
    if (que === 'objetivo') return objetivo;
    return Object.hasOwn(ZONAS, que) ? (que as ZonaRitmo) : 'suave';
  };
  const ritmoDe = (zona: ZonaRitmo | null): Rango | null => {
    const ritmo = zona && ritmos?.[zona];
    return ritmo ? { de: ritmo.de, a: ritmo.a } : null;
  };
  return {
    topeDe: (que: string): number => TOPE_DE_ZONA[zonaDe(que) ?? 'suave'] ?? Number.POSITIVE_INFINITY,
    minutosDe({ que, min, km }: Pieza): number {
      if (min !== undefined || !km) return min ?? 0;
      const ritmo = ritmoDe(zonaDe(que));
      return (km * (ritmo ? medio(ritmo) : KM_SIN_RITMO)) / 60;
    },
    tramoDe(que: string, min: number, km?: number): Tramo {
      const zona = zonaDe(que);
      const ritmo = ritmoDe(zona);
      if (km) return { que, km, min: redondeoA(min, 1), zona, ritmo };
      const estimados = ritmo && min > 0 && { kmEstimados: redondeoA((min * 60) / medio(ritmo), 2) };
      return { que, min, zona, ritmo, ...estimados };
    },
  };
}

/** A session without a structure is one stretch. */
const DE_UNA_VEZ: Readonly<Record<string, string>> = { caminar: 'andar', largo: 'suave' };

export function tramosDe(
  sesion: Pick<SesionPlan, 'tipo' | 'min' | 'zonaObjetivo'>,
  catalogo: Pick<DatosCarrera, 'sesiones'>,
  ritmos: Ritmos | null | undefined,
  { zonaObjetivo = null }: { zonaObjetivo?: ZonaRitmo | null } = {},
): (Tramo | TramoRepetido)[] {
  const { tipo } = sesion;
  const min = Number(sesion.min) || 0;
  const { topeDe, minutosDe, tramoDe } = aEsosRitmos(ritmos, zonaObjetivo ?? sesion.zonaObjetivo ?? 'tempo');
  const suman = (piezas: readonly Pieza[]): number =>
    piezas.reduce((total, pieza) => total + minutosDe(pieza), 0);

  const estructura = catalogo.sesiones[tipo]?.estructura ?? [];
  if (!estructura.length || !min) return [tramoDe(DE_UNA_VEZ[tipo] ?? (tipo || 'suave'), min)];

  /** What a piece takes whatever the session lasts; what fills the rest of it takes nothing yet. */
  const fijosDe = (pieza: Pieza | Bloque): number => {
    if (!esRepetida(pieza)) return pieza.parte ? Math.round(min * pieza.parte) : minutosDe(pieza);
    return pieza.repite === 'resto' ? 0 : pieza.repite * suman(pieza.de);
  };
  const fijos = estructura.reduce((total, pieza) => total + fijosDe(pieza), 0);
  const sueltas = estructura.filter((pieza): pieza is Pieza => !esRepetida(pieza));
  const conResto = sueltas.some(({ resto }) => resto);
  const porPartes = sueltas.some(({ parte }) => parte);
  const conBloques = estructura.some(pieza => esRepetida(pieza) && pieza.repite === 'resto');
  // Where warm-up and cool-down would take all of it, they leave a third to what it is about.
  const encoge = conResto && !porPartes && fijos >= min ? (min * 2) / 3 / fijos : 1;

  let quedan = Math.max(0, min - fijos * encoge);
  /** Beyond what can be held: it is run easy at the end. */
  let sobra = 0;

  /** Of the rounds that there is time for, those whose hard part can be held. */
  const vueltasDe = ({ de }: Bloque, caben: number): number => {
    const fuertes = de.filter(({ que }) => topeDe(que) < Number.POSITIVE_INFINITY);
    const minutosFuertes = suman(fuertes);
    if (!minutosFuertes) return caben;
    const tope = Math.floor(Math.min(...fuertes.map(({ que }) => topeDe(que))) / minutosFuertes);
    return Math.min(caben, Math.max(1, tope));
  };
  const repetido = (bloque: Bloque): TramoRepetido => {
    const vuelta = suman(bloque.de) || 1;
    let { repite } = bloque;
    if (repite === 'resto') {
      const caben = Math.max(1, Math.floor(quedan / vuelta));
      repite = vueltasDe(bloque, caben);
      sobra += (caben - repite) * vuelta;
      quedan -= caben * vuelta;
    }
    const de = bloque.de.map(pieza => tramoDe(pieza.que, minutosDe(pieza), pieza.km));
    return { repite, de, min: Math.round(repite * vuelta) };
  };
  const loQueQueda = ({ que }: Pieza): Tramo => {
    const libres = Math.max(0, quedan);
    const minutos = Math.min(libres, topeDe(que));
    sobra += libres - minutos;
    quedan = 0;
    return tramoDe(que, Math.round(minutos));
  };
  const deLoFijo = (pieza: Pieza): Tramo => {
    const minutos = fijosDe(pieza) * encoge;
    return tramoDe(pieza.que, pieza.parte || encoge < 1 ? Math.round(minutos) : minutos, pieza.km);
  };

  const tramos = estructura.map(pieza => {
    if (esRepetida(pieza)) return repetido(pieza);
    return pieza.resto ? loQueQueda(pieza) : deLoFijo(pieza);
  });
  if (!conResto && !conBloques) sobra += quedan;
  return (sobra < 0.5 ? tramos : conFinalSuave(tramos, sobra, tramoDe)).filter(tramo => tramo.min > 0);
}

/** Longer by some easy minutes at its end. */
function conFinalSuave(
  tramos: readonly (Tramo | TramoRepetido)[],
  minutos: number,
  tramoDe: (que: string, min: number) => Tramo,
): (Tramo | TramoRepetido)[] {
  const ultimo = tramos.at(-1);
  if (ultimo && !esBloque(ultimo) && ultimo.que === 'suave' && !ultimo.km)
    return [...tramos.slice(0, -1), tramoDe('suave', Math.round(minutos + ultimo.min))];
  return [...tramos, tramoDe('suave', Math.round(minutos))];
}

/** Every stretch with how often it is run. */
export const estirados = (tramos: Tramos): { tramo: Tramo; veces: number }[] =>
  tramos.flatMap(trozo =>
    esBloque(trozo) ? trozo.de.map(tramo => ({ tramo, veces: trozo.repite })) : [{ tramo: trozo, veces: 1 }],
  );

/** Null while no pace is known; walking adds nothing. */
export function kmDeTramos(tramos: Tramos): number | null {
  let total = 0;
  for (const { tramo, veces } of estirados(tramos)) {
    const km = tramo.km ?? tramo.kmEstimados;
    if (km === undefined && tramo.zona && tramo.min > 0) return null;
    total += (km ?? 0) * veces;
  }
  return redondeoA(total, 1);
}

/** The average that a watch would show for the whole session, recoveries included. */
export function ritmoObjetivoDe(tramos: Tramos): number | null {
  let [suma, minutos] = [0, 0];
  for (const { tramo, veces } of estirados(tramos)) {
    if (!tramo.ritmo || !(tramo.min > 0)) continue;
    suma += medio(tramo.ritmo) * tramo.min * veces;
    minutos += tramo.min * veces;
  }
  return minutos ? Math.round(suma / minutos) : null;
}

const NOMBRES: Readonly<Record<string, string>> = {
  suave: 'suaves',
  tempo: 'a tempo',
  maraton: 'a ritmo de maratón',
  fuerte: 'fuertes',
  cuesta: 'de cuesta',
  trote: 'al trote',
  andar: 'andando',
  caminar: 'andando',
  objetivo: 'a ritmo de carrera',
};
export const nombreQue = (que: string): string => (Object.hasOwn(NOMBRES, que) ? NOMBRES[que]! : que);

const trecho = ({ km, min, que, ritmo }: Tramo): string =>
  [km ? `${num(km, 2)} km` : `${num(min)}′`, nombreQue(que), ritmo && ritmoTexto(ritmo.a)]
    .filter(Boolean)
    .join(' ');
export const tramosTexto = (tramos: Tramos): string =>
  tramos
    .map(uno => (esBloque(uno) ? `${uno.repite} × (${uno.de.map(trecho).join(' + ')})` : trecho(uno)))
    .join(' · ');

export interface PasoGuia {
  que: string;
  zona: ZonaRitmo | null;
  seg: number;
  km: number | null;
  ritmo: Rango | null;
  /** "2 de 4" on the second pass of a block. */
  etiqueta: string;
}
export function pasosDeGuia(tramos: Tramos): PasoGuia[] {
  const paso = ({ que, zona, min, km, ritmo }: Tramo, etiqueta = ''): PasoGuia => ({
    que,
    zona,
    seg: Math.round(min * 60),
    km: km ?? null,
    ritmo,
    etiqueta,
  });
  return tramos.flatMap(trozo =>
    esBloque(trozo)
      ? Array.from({ length: trozo.repite }, (_, i) =>
          trozo.de.map(tramo => paso(tramo, `${i + 1} de ${trozo.repite}`)),
        ).flat()
      : [paso(trozo)],
  );
}

/** The session to send to somebody. */
export function sesionTexto(nombre: string, tramos: Tramos, { fecha = '' } = {}): string {
  const pasos = pasosDeGuia(tramos);
  const total = Math.round(pasos.reduce((suma, { seg }) => suma + seg, 0) / 60);
  const km = kmDeTramos(tramos);
  return [
    `${nombre}${fecha && ` · ${fecha}`}`,
    `${total} min${km ? ` · ${num(km, 1)} km` : ''}`,
    '',
    ...pasos.map((paso, i) => {
      const cuanto = paso.km ? `${num(paso.km, 2)} km` : `${Math.round(paso.seg / 60)} min`;
      const a = paso.ritmo ? ` a ${rangoTexto(paso.ritmo)}/km` : '';
      return `${i + 1}. ${cuanto} ${nombreQue(paso.que)}${a}${paso.etiqueta && ` (${paso.etiqueta})`}`;
    }),
  ].join('\n');
}
