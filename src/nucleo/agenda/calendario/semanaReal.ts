// The usual week against what the last ones were.

import { diaSemana, sumaDias } from '../../fechas';
import type { EventoCal, SemanaTipo } from '../../tipos/casa';
import { factorAgenda, minutosOcupados } from '../calendario';

const LIBRE_OCUPADO = 240;

export type PropuestaSemana = { d: number; nombre: string; ocupado: number } & (
  | { que: 'libre' }
  | { que: 'cocina'; ahora: number; propuesto: number }
);

function mediana(valores: number[]): number {
  const orden = valores.toSorted((a, b) => a - b);
  const medio = orden.length >> 1;
  return orden.length % 2 ? orden[medio]! : Math.round((orden[medio - 1]! + orden[medio]!) / 2);
}

/** Weekdays whose last weeks were busier than the usual week says. */
export function semanaReal(
  eventos: readonly EventoCal[] | null | undefined,
  semana: SemanaTipo | null | undefined,
  { hoy, semanas = 4, minimo = 25 }: { hoy: string; semanas?: number; minimo?: number },
): PropuestaSemana[] {
  if (!eventos?.length || !semana?.length || !hoy) return [];
  const valores: number[][] = [[], [], [], [], [], [], []];
  for (let i = 1; i <= semanas * 7; i++) {
    const dia = sumaDias(hoy, -i);
    valores[diaSemana(dia)]!.push(minutosOcupados(eventos, dia));
  }
  return semana.flatMap((tipo): PropuestaSemana[] => {
    const deEseDia = valores[tipo.d] ?? [];
    if (deEseDia.filter(m => m > 0).length < Math.max(1, semanas - 1)) return [];
    const ocupado = mediana(deEseDia);
    const comun = { d: tipo.d, nombre: tipo.nombre, ocupado };
    if (tipo.libre) return ocupado >= LIBRE_OCUPADO ? [{ ...comun, que: 'libre' }] : [];
    const ahora = tipo.minutos_cocina;
    const propuesto = Math.max(minimo, Math.round((ahora * factorAgenda(ocupado)) / 5) * 5);
    return propuesto < ahora ? [{ ...comun, que: 'cocina', ahora, propuesto }] : [];
  });
}
