import type { BuscaReceta, HuecoId, HuecoPlan, Plan, RefHueco } from '../../tipos/comida';
import { esDeHueco, HUECOS } from '../huecos';
import { cabeLaSobra } from '../raciones';
import { esPlato } from './sobras';

type ResultadoCambio = { ok: true } | { ok: false; motivo: string };

interface Movimiento {
  hueco: HuecoPlan | null;
  desde: RefHueco;
  hasta: RefHueco;
}

/** The leftovers and frozen portions of a dish, wherever the plan has them. */
function sobrasDe(
  plan: Plan,
  { hueco, desde }: Movimiento,
): { sobra: HuecoPlan; iso: string; id: HuecoId }[] {
  if (!esPlato(hueco)) return [];
  return Object.entries(plan).flatMap(([iso, dia]) =>
    HUECOS.flatMap(id => {
      const sobra = dia?.[id];
      return sobra?.sobras && sobra.r === hueco.r && sobra.de === desde.iso ? { sobra, iso, id } : [];
    }),
  );
}

/** Swaps what two slots hold, or says in `motivo` why not. */
export function intercambiar(
  plan: Plan,
  a: Partial<RefHueco>,
  b: Partial<RefHueco>,
  { hoy, receta }: { hoy?: string; receta?: BuscaReceta } = {},
): ResultadoCambio {
  const no = (motivo: string): ResultadoCambio => ({ ok: false, motivo });
  if (!a.iso || !a.hueco || !b.iso || !b.hueco) return no('faltan los dos huecos');
  const [primero, segundo] = [a as RefHueco, b as RefHueco];
  if (primero.iso === segundo.iso && primero.hueco === segundo.hueco) return no('es el mismo hueco');
  if (hoy && (primero.iso < hoy || segundo.iso < hoy)) return no('lo de días pasados no se mueve');
  const en = ({ iso, hueco }: RefHueco): HuecoPlan | null => plan[iso]?.[hueco] ?? null;
  const movimientos: Movimiento[] = [
    { hueco: en(primero), desde: primero, hasta: segundo },
    { hueco: en(segundo), desde: segundo, hasta: primero },
  ];
  if (movimientos.every(({ hueco }) => !hueco)) return no('los dos huecos están vacíos');

  for (const { hueco } of movimientos) {
    if (hueco?.comido) return no('lo ya comido no se mueve');
    if (hueco?.fuera) return no('una comida fuera va con su día: cámbiala desde ahí');
  }
  const platoDe = (hueco: HuecoPlan | null) => (hueco?.r ? receta?.(hueco.r) : null);
  for (const { hueco, hasta } of movimientos) {
    const plato = platoDe(hueco);
    if (plato && !esDeHueco(plato, hasta.hueco))
      return no(`${plato.nombre} no es un plato de ${hasta.hueco}`);
  }
  const noAguanta = 'ahí la sobra ya no aguanta';
  for (const { hueco, hasta } of movimientos) {
    if (!hueco?.sobras || !hueco.de) continue;
    if (hasta.iso < hueco.de) return no('una sobra no puede ir antes del día en que se cocinó');
    const plato = platoDe(hueco);
    if (plato && !cabeLaSobra(hueco.de, hasta.iso, plato, hueco)) return no(noAguanta);
  }
  const sobras = movimientos.map(movimiento => sobrasDe(plan, movimiento));
  for (const [i, { hueco, desde, hasta }] of movimientos.entries()) {
    const plato = platoDe(hueco);
    for (const { sobra, iso, id } of sobras[i]!) {
      // A leftover that is the other record of the swap counts where it goes.
      const destino = iso === hasta.iso && id === hasta.hueco ? desde.iso : iso;
      if (destino < hasta.iso) return no('primero mueve la sobra, que quedaría antes que el plato');
      if (plato && hasta.iso < desde.iso && !cabeLaSobra(hasta.iso, destino, plato, sobra))
        return no(noAguanta);
    }
  }

  for (const [i, { hueco, hasta }] of movimientos.entries()) {
    // Moving a dish by hand is a decision that redoing keeps.
    const movido = esPlato(hueco) ? { ...hueco, fijo: true } : hueco;
    (plan[hasta.iso] ??= {})[hasta.hueco] = movido;
    for (const { sobra } of sobras[i]!) sobra.de = hasta.iso;
  }
  return { ok: true };
}
