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

export function tramosDe(
  sesion: Pick<SesionPlan, 'tipo' | 'min' | 'zonaObjetivo'>,
  catalogo: Pick<DatosCarrera, 'sesiones'>,
  ritmos: Ritmos | null | undefined,
  { zonaObjetivo = null }: { zonaObjetivo?: ZonaRitmo | null } = {},
): (Tramo | TramoRepetido)[] {
  const { tipo } = sesion;
  const min = Number(sesion.min) || 0;

  const zonaDe = (que: string): ZonaRitmo | null => {
    if (que === 'andar' || que === 'caminar') return null;
    if (que === 'objetivo') return zonaObjetivo ?? sesion.zonaObjetivo ?? 'tempo';
    return Object.hasOwn(ZONAS, que) ? (que as ZonaRitmo) : 'suave';
  };
  const ritmoDe = (zona: ZonaRitmo | null): Rango | null => {
    const ritmo = zona && ritmos?.[zona];
    return ritmo ? { de: ritmo.de, a: ritmo.a } : null;
  };
  const minutosDe = ({ que, min: suyos, km }: Pieza): number => {
    if (suyos !== undefined || !km) return suyos ?? 0;
    const ritmo = ritmoDe(zonaDe(que));
    return (km * (ritmo ? medio(ritmo) : KM_SIN_RITMO)) / 60;
  };
  const termina = (que: string, suyos: number, km?: number): Tramo => {
    const zona = zonaDe(que);
    const ritmo = ritmoDe(zona);
    if (km) return { que, km, min: redondeoA(suyos, 1), zona, ritmo };
    const estimados = ritmo && suyos > 0 && { kmEstimados: redondeoA((suyos * 60) / medio(ritmo), 2) };
    return { que, min: suyos, zona, ritmo, ...estimados };
  };
  const topeDe = (que: string): number => TOPE_DE_ZONA[zonaDe(que) ?? 'suave'] ?? Number.POSITIVE_INFINITY;

  const estructura = catalogo.sesiones[tipo]?.estructura ?? [];
  if (!estructura.length || !min) {
    const que = tipo === 'caminar' ? 'andar' : tipo === 'largo' ? 'suave' : tipo || 'suave';
    return [termina(que, min)];
  }

  const fijos = (pieza: Pieza | Bloque): number => {
    if (esRepetida(pieza)) {
      const vuelta = pieza.de.reduce((total, una) => total + minutosDe(una), 0);
      return pieza.repite === 'resto' ? 0 : pieza.repite * vuelta;
    }
    return pieza.parte ? Math.round(min * pieza.parte) : minutosDe(pieza);
  };
  const todos = estructura.reduce((total, pieza) => total + fijos(pieza), 0);
  const conResto = estructura.some(pieza => !esRepetida(pieza) && pieza.resto);
  const conBloques = estructura.some(pieza => esRepetida(pieza) && pieza.repite === 'resto');
  // In a short session warm-up and cool-down leave a third to what it is about.
  const porPartes = estructura.some(pieza => !esRepetida(pieza) && pieza.parte);
  const encoge = conResto && !porPartes && todos > (min * 2) / 3 ? (min * 2) / 3 / todos : 1;
  let quedan = Math.max(0, min - todos * encoge);
  /** Beyond what can be held: it is run easy at the end. */
  let sobra = 0;

  const salida = estructura.map((pieza): Tramo | TramoRepetido => {
    if (esRepetida(pieza)) {
      const vuelta = pieza.de.reduce((total, una) => total + minutosDe(una), 0) || 1;
      const caben = Math.max(1, Math.floor(quedan / vuelta));
      const fuertes = pieza.de.filter(una => topeDe(una.que) < Number.POSITIVE_INFINITY);
      const porVuelta = fuertes.reduce((total, una) => total + minutosDe(una), 0);
      const tope = porVuelta
        ? Math.floor(Math.min(...fuertes.map(una => topeDe(una.que))) / porVuelta)
        : caben;
      const repite = pieza.repite === 'resto' ? Math.min(caben, Math.max(1, tope)) : pieza.repite;
      if (pieza.repite === 'resto') {
        sobra += (caben - repite) * vuelta;
        quedan -= caben * vuelta;
      }
      const de = pieza.de.map(una => termina(una.que, minutosDe(una), una.km));
      return { repite, de, min: Math.round(repite * vuelta) };
    }
    if (pieza.resto) {
      const suyos = Math.min(Math.max(0, quedan), topeDe(pieza.que));
      sobra += Math.max(0, quedan - suyos);
      quedan = 0;
      return termina(pieza.que, Math.round(suyos));
    }
    const suyos = fijos(pieza) * encoge;
    return termina(pieza.que, pieza.parte || encoge < 1 ? Math.round(suyos) : suyos, pieza.km);
  });
  if (!conResto && !conBloques) sobra += quedan;
  if (sobra >= 0.5) {
    const ultimo = salida.at(-1);
    const facil = ultimo && !esBloque(ultimo) && ultimo.que === 'suave' && !ultimo.km;
    const suyos = Math.round(sobra + (facil ? ultimo.min : 0));
    salida.splice(facil ? -1 : salida.length, facil ? 1 : 0, termina('suave', suyos));
  }
  return salida.filter(tramo => tramo.min > 0);
}

/** Every stretch with how often it is run. */
export const estirados = (tramos: Tramos): { tramo: Tramo; veces: number }[] =>
  tramos.flatMap(uno =>
    esBloque(uno) ? uno.de.map(tramo => ({ tramo, veces: uno.repite })) : [{ tramo: uno, veces: 1 }],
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
  return tramos.flatMap(uno =>
    esBloque(uno)
      ? Array.from({ length: uno.repite }, (_, i) =>
          uno.de.map(tramo => paso(tramo, `${i + 1} de ${uno.repite}`)),
        ).flat()
      : [paso(uno)],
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
