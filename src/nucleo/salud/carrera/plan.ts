// The running plan, week by week, from a goal, a level and the days one has.

import type { DatosCarrera, PlanCarrera, SemanaPlan, SesionPlan } from './tipos';

const FACILES: readonly string[] = ['suave', 'largo', 'caminar', 'descanso'];
export const esCalidad = (tipo: string): boolean => !FACILES.includes(tipo);

/** What a run takes at most, and the long one. In a lighter week it is less, or the longest plans would never rest. */
const TOPES = [90, Number.POSITIVE_INFINITY] as const;
const TOPES_SUAVES = [70, 110] as const;
const MINUTOS_MINIMOS = 20;
const aCinco = (min: number): number => Math.round(min / 5) * 5;

export interface OpcionesPlan {
  objetivo?: string | null;
  nivel?: string | null;
  dias?: readonly (number | string)[] | null;
  desde?: string | null;
  cuestas?: boolean | null;
  calidadSemana?: number | string | null;
  tipos?: readonly string[] | null;
  sinLargo?: boolean | null;
}

export function planCarrera(catalogo: DatosCarrera, opciones: OpcionesPlan): PlanCarrera | null {
  const { nivel: pedido, desde, cuestas, calidadSemana, tipos: pedidos } = opciones;
  const objetivo = catalogo.objetivos.find(({ id }) => id === (opciones.objetivo ?? '5k'));
  if (!objetivo) return null;
  const nivel = pedido ?? 'novato';
  const {
    progresionSemanal = 0.08,
    descargaCada = 4,
    descargaFactor = 0.7,
    largoParte = 0.3,
    puestaAPuntoSemanas = 2,
    puestaAPuntoFactor = 0.6,
    cuestasSemanas = [3, 6],
  } = catalogo.reglas ?? {};
  const dias = [...new Set((opciones.dias ?? []).map(Number))]
    .filter(dia => dia >= 0 && dia <= 6)
    .sort((a, b) => a - b)
    .slice(0, objetivo.diasMax);
  if (!dias.length) return null;

  const { semanas, caminar } = objetivo;
  const base = objetivo.base[nivel] ?? objetivo.base.novato ?? 90;
  const tipos = pedidos?.length ? [...pedidos] : null;
  const dePropio = objetivo.calidad.length ? objetivo.calidad : ['tempo', 'series'];
  const permitidos = dePropio.filter(tipo => !tipos || tipos.includes(tipo));
  const rotacion = permitidos.length ? permitidos : ['tempo'];
  const largos = objetivo.largos ?? ['largo'];
  const deFabrica = dias.length >= 5 ? 2 : 1;
  const porSemana = Math.min(3, Math.max(0, Number(calidadSemana ?? deFabrica) || 0));
  const conLargo = !opciones.sinLargo && dias.length >= 2;
  // Who begins, and goes out twice a week, would run for more than an hour from the first day.
  const masLarga = nivel === 'novato' ? objetivo.largoMax : Number.POSITIVE_INFINITY;
  const primeraDeCalidad = nivel === 'novato' ? objetivo.calidadDesde : Math.min(objetivo.calidadDesde, 2);
  const deQueVa = (tipo: string) => catalogo.sesiones[tipo]?.de ?? '';
  let [turnoCalidad, turnoLargo] = [0, 0];

  /** The hard sessions take turns; a week to recover has a lively one, where the plan knows any. */
  const calidadDe = (n: number, cuantas: number, suave: boolean): string[] => {
    const viva = ['cambios', 'series_400'].find(tipo => rotacion.includes(tipo));
    const conCuestas =
      cuestas && n >= cuestasSemanas[0] && n <= cuestasSemanas[1] && (!tipos || tipos.includes('cuestas'));
    return Array.from({ length: cuantas }, () => {
      const deTurno = rotacion[turnoCalidad % rotacion.length]!;
      const tipo = conCuestas && turnoCalidad % 2 === 1 ? 'cuestas' : deTurno;
      if (suave) return viva ?? tipo;
      turnoCalidad++;
      return tipo;
    });
  };

  /** From walking with some jogging to jogging all of it. */
  const andando = (n: number, volumen: number): SesionPlan[] => {
    const trote = Math.round((100 * n) / semanas);
    const corrido = n >= semanas - 1;
    const tipo = corrido ? 'suave' : 'caminar';
    const nota = corrido ? 'Todo corrido, suave' : `${trote} % trotando, el resto andando`;
    return dias.map(dia => ({ dia, tipo, min: aCinco(volumen / dias.length), nota, trote }));
  };

  const corriendo = (n: number, volumen: number, suave: boolean): SesionPlan[] => {
    const conCalidad = n >= primeraDeCalidad;
    const tipoLargo = conLargo && conCalidad && !suave ? largos[turnoLargo++ % largos.length]! : 'largo';
    const [tope, topeLargo] = suave ? TOPES_SUAVES : TOPES;
    const minLargo = conLargo ? Math.min(objetivo.largoMax, topeLargo, aCinco(volumen * largoParte)) : 0;
    const libres = dias.length - (conLargo ? 1 : 0);
    const cadaDia = aCinco((volumen - minLargo) / Math.max(1, libres));
    const min = Math.min(masLarga, tope, Math.max(MINUTOS_MINIMOS, cadaDia));

    const cuantas = conCalidad ? Math.min(porSemana, suave ? 1 : porSemana) : 0;
    const puestas = Math.min(cuantas, libres);
    // Spread over the week.
    const deCalidad = new Map(
      calidadDe(n, cuantas, suave)
        .slice(0, puestas)
        .map((tipo, q) => [Math.floor(((q + 0.5) * libres) / puestas), tipo]),
    );
    return dias.map((dia, i): SesionPlan => {
      if (conLargo && i === dias.length - 1) {
        const elMasLargo = tipoLargo === 'largo' && minLargo > min;
        const nota = elMasLargo ? 'El más largo de la semana, suave' : deQueVa(tipoLargo);
        return { dia, tipo: tipoLargo, min: minLargo, nota };
      }
      const tipo = deCalidad.get(i);
      return tipo
        ? { dia, tipo, min, nota: deQueVa(tipo), zonaObjetivo: objetivo.ritmoObjetivo ?? null }
        : { dia, tipo: 'suave', min, nota: 'A ritmo de poder hablar' };
    });
  };

  const semana = (n: number): SemanaPlan => {
    const puestaAPunto = !caminar && n > semanas - puestaAPuntoSemanas;
    const descarga = !puestaAPunto && n % descargaCada === 0;
    const crece = (1 + progresionSemanal) ** (Math.min(n, semanas - puestaAPuntoSemanas) - 1);
    const factor = puestaAPunto ? puestaAPuntoFactor : descarga ? descargaFactor : 1;
    const volumen = aCinco(base * crece * factor);
    const sesiones = caminar ? andando(n, volumen) : corriendo(n, volumen, puestaAPunto || descarga);
    return { n, total: sesiones.reduce((t, { min }) => t + min, 0), descarga, puestaAPunto, sesiones };
  };
  return {
    objetivo: objetivo.id,
    nivel,
    dias,
    desde: desde ?? '',
    semanas: Array.from({ length: semanas }, (_, i) => semana(i + 1)),
    calidadSemana: porSemana,
    sinLargo: !conLargo,
    tipos,
  };
}
