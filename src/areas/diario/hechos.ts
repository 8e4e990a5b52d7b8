// What the app already knows of a day.

import { modulo, receta, S } from '../../cascara';
import { HUECOS } from '../../nucleo/comida/huecos';
import { resumenMes } from '../../nucleo/dinero/finanzas';
import { esqueleto, type Hechos } from '../../nucleo/hogar/cuaderno';
import { horasMin } from '../../nucleo/salud/sueno';
import { eur } from '../compra/servicios';
import { catsGasto, movimientos } from '../finanzas/servicios';
import { eventosDe } from '../mes/servicios';
import { energiaDeHoy, suenoDe } from '../salud/servicios';
import { viajeDe } from '../viajes/servicios';

function gastoDe(iso: string): string | null {
  if (!modulo('finanzas')) return null;
  const delDia = movimientos().filter(({ fecha }) => fecha === iso);
  const { gastos } = resumenMes(delDia, iso.slice(0, 7), catsGasto());
  return gastos > 0 ? eur(gastos / 100) : null;
}

export function hechosDelDia(iso: string): Hechos {
  const viaje = viajeDe(iso);
  const noche = suenoDe(iso)?.min;
  return {
    fuera: !!viaje && (viaje.que || true),
    comidas: HUECOS.flatMap(hueco => {
      const { r, comido } = S.plan[iso]?.[hueco] ?? {};
      const plato = comido && receta(r);
      return plato ? [plato.nombre] : [];
    }),
    sueno: noche ? horasMin(noche) : null,
    energia: energiaDeHoy(iso),
    tareas: Object.values(S.tareas).filter(({ hechas }) => hechas?.includes(iso)).length,
    eventos: eventosDe(iso)
      .filter(({ fijo }) => !fijo)
      .slice(0, 2)
      .map(({ que }) => que),
    gasto: gastoDe(iso),
  };
}

export const esqueletoDe = (iso: string): string => esqueleto(hechosDelDia(iso));
