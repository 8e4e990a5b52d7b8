// What of a shared slice belongs to one person, and stays on their device.

import type { HuecoPlan, Plan, Receta } from '../../tipos/comida';
import type { Mesa } from '../../tipos/hogar';
import type { Cumples, Persona, Vehiculo } from '../../tipos/modulos';
import type { Perfil } from '../../tipos/perfil';

/** Away without the others, on one's own trip, or with what one buys at work: they eat at home. */
export const esDeUno = (hueco: HuecoPlan | null | undefined): boolean =>
  !!hueco?.aSolas || (!!hueco?.porViaje && !hueco.deTodos) || !!hueco?.porHabitual;

/** What one paid, photographed and got from a meal out. */
const DE_UNO = ['cents', 'movId', 'foto', 'nutricion'] as const satisfies (keyof HuecoPlan)[];

export const loDeUno = (hueco: HuecoPlan): Partial<HuecoPlan> =>
  Object.fromEntries(DE_UNO.flatMap(campo => (hueco[campo] === undefined ? [] : [[campo, hueco[campo]]])));

const sinLoDeUno = (hueco: HuecoPlan): HuecoPlan => {
  const { cents: _, movId: __, foto: ___, nutricion: ____, ...resto } = hueco;
  return resto;
};

/** The menu without what is one person's. A dish of one's own recipes takes its name along: the others do not know it. */
export function planDelHogar(plan: Plan, recetas: readonly Receta[]): Plan {
  const nombres = new Map(recetas.map(({ id, nombre }) => [id, nombre]));
  const sale = (celda: HuecoPlan | null): HuecoPlan | null => {
    const nombre = nombres.get(celda?.r ?? '');
    return celda && { ...sinLoDeUno(celda), ...(nombre && { nombre }) };
  };
  return Object.fromEntries(
    Object.entries(plan).map(([iso, dia]) => {
      const deTodos = Object.entries(dia).filter(([, celda]) => !esDeUno(celda));
      return [iso, Object.fromEntries(deTodos.map(([hueco, celda]) => [hueco, sale(celda)]))];
    }),
  );
}

/** All that goes out of one's profile: a shared menu is cooked for as many, and for the same guests, on each phone. */
export const mesaDelHogar = ({ comensales, comensalesDia = {}, vetosDia = {} }: Perfil): Mesa => ({
  comensales,
  comensalesDia,
  vetosDia,
});

/** Who has a birthday does not read what they will be given. Questions and notices are each one's own. */
export const cumplesDelHogar = ({ personas }: Cumples): { personas: Partial<Persona>[] } => ({
  personas: personas.map(({ regalo: _, regaloPara: __, ...persona }) => persona),
});

export const vehiculosDelHogar = (vehiculos: readonly Vehiculo[]): Vehiculo[] =>
  vehiculos.filter(({ compartido }) => compartido === true);
