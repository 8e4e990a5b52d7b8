// The one adapter between the document and the planner, which never reads it.

import { D, equipoDe, producto, receta, recetas, S, vecinos } from '../../cascara';
import { disponible, type Libres, sinPrometidas } from '../../nucleo/comida/congelador';
import * as planificador from '../../nucleo/comida/planificador';
import { porcionDe } from '../../nucleo/comida/raciones';
import { costeReferencia } from '../../nucleo/compra/precios';
import { hoyISO, minutosAhora, sumaDias } from '../../nucleo/fechas';
import type { BuscaReceta, HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { enBuenEstado, urgeGastar } from '../despensa/servicios';
import * as hogar from './hogar';
import { esOficina, esTupper, tipoConAgenda } from './jornada';
import { objetivos, objetivosDia } from './objetivos';
import { lunesBase } from './planeado';

/** The frozen portions that the plan has not promised yet. */
export const congeladorLibre = (): Libres =>
  sinPrometidas(disponible(S.congelador, hoyISO()), S.plan, {
    hoy: hoyISO(),
    comensalesDe: hogar.comensalesDelDia,
  });

/** What the bases of a cooking session are reckoned from. */
export const paraLasBases = (): { receta: BuscaReceta; congelador: Libres } => ({
  congelador: congeladorLibre(),
  receta: id => {
    const plato = receta(id);
    return plato?.usa_base ? { ...plato, usa_base: hogar.basesDe(plato).map(base => base.id) } : plato;
  },
});

/** How the menu looks at prices: not at all, unless the month's food budget is tight. */
export function ctxPrecio(): Pick<planificador.ConfigPlanificador, 'coste' | 'costeRef' | 'aprieta'> {
  const aprieta = vecinos.aprietoSuper?.();
  if (!aprieta) return {};
  const coste = (plato: Receta) => vecinos.costeRacion?.(plato) ?? null;
  const costeRef = costeReferencia(
    recetas().filter(({ base }) => !base),
    coste,
  );
  return costeRef === null ? {} : { coste, costeRef, aprieta };
}

/** The frozen dishes of which there is a free portion for everybody who eats that date, and that all can eat. */
export const congeladosPara = (iso: string): Libres =>
  new Map(
    [...congeladorLibre()].filter(([r, { raciones }]) => {
      const plato = receta(r);
      return raciones >= hogar.comensalesDelDia(iso) && !!plato && hogar.loComenHecha(plato, iso);
    }),
  );

/** One of them, as it goes into the menu. */
export function delCongelador(iso: string, r: string): HuecoPlan | null {
  const libre = congeladosPara(iso).get(r);
  return libre ? { r, sobras: true, congelada: true, de: libre.de, fijo: true } : null;
}

/** Iron in a dish, for the days on which it matters. */
export function pistaHierro({ carne, etiquetas = [] }: Receta): number {
  if (carne === 'roja') return 2;
  if (etiquetas.includes('legumbre')) return 1.5;
  if (carne === 'blanca' || etiquetas.includes('pescado')) return 1;
  return etiquetas.includes('verdura') ? 0.5 : 0;
}

/** Everything that the planner has to know of the home, read afresh for each run. */
export const ctxPlanificador = (): planificador.ConfigPlanificador => ({
  lista: recetas(),
  receta,
  planPrevio: S.plan,
  gustos: S.gustos,
  pesoFav: planificador.PESOS_FAV[hogar.nivelFav()],
  equilibrio: true,
  hoy: hoyISO(),
  ahora: minutosAhora(),
  compras: vecinos.comprasHasta?.(sumaDias(lunesBase(), 13)) ?? [],
  tieneEquipo: equipoDe,
  tipoDe: tipoConAgenda,
  objetivos: objetivos(),
  objetivosDe: objetivosDia,
  // It counts on what is presumably left: nobody marks every meal.
  urgeGastar: urgeGastar(),
  tengo: enBuenEstado(),
  sangrandoEn: vecinos.sangraEl ?? null,
  pistaHierro,
  producto,
  dieta: S.perfil.dieta ?? '',
  vetados: hogar.alergiasVetadas(),
  alergenosDe: hogar.alergenosDeProducto,
  dietaDe: hogar.dietaDelDia,
  vetadosDe: hogar.vetadosDelDia,
  comensales: hogar.comensales(),
  comensalesDe: hogar.comensalesDelDia,
  porcionDe: (hueco, meta) => porcionDe(meta, D.disponibilidad.porciones, hueco),
  habituales: hogar.habitualesVivos(),
  habitualesFuera: hogar.habitualesFueraVivos(),
  esOficina,
  congela: !!S.perfil.congela,
  congelador: congeladorLibre(),
  composicion: hogar.composicionViva(),
  esTupper,
  ademas: hogar.ademasVivo(),
  ...ctxPrecio(),
});

/** The recipes that may fill a slot, for those who eat that date; without one, for the household. */
export const candidatas = (hueco: HuecoId, minutos: number, iso?: string): Receta[] =>
  planificador.candidatas(recetas(), hueco, minutos, reglas(iso));
/** What the menu may hold: the dishes that the household eats and can cook. */
export const recetasPosibles = (): Receta[] =>
  recetas().filter(plato => planificador.esPosible(plato, reglas()));
/** A slot that lives on fruit and coffee is a scarce one: accompaniments do not count. */
export const huecosEscasos = (): Partial<Record<HuecoId, number>> =>
  planificador.huecosEscasos(recetas(), { ...reglas(), componentes: false });

const reglas = (iso?: string): planificador.Reglas => ({
  gustos: S.gustos,
  tieneEquipo: equipoDe,
  dieta: iso ? hogar.dietaDelDia(iso) : S.perfil.dieta,
  vetados: iso ? hogar.vetadosDelDia(iso) : hogar.alergiasVetadas(),
  alergenosDe: hogar.alergenosDeProducto,
  componentes: hogar.esAdemasActivo(),
});
