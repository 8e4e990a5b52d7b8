import { afterEach, expect, test, vi } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS, type S, vecinos } from '../../cascara';
import { S_VACIO } from '../../estado';
import { sumaDias } from '../../nucleo/fechas';
import type { DatosSalud } from '../../nucleo/tipos/cuidados';
import { pesoActual } from '../salud/servicios';
import { conObjetivoDePeso } from './peso';

afterEach(() => vi.useRealTimers());

test('a goal that is reached asks for neither more nor less on a morning a kilo off', () => {
  vi.setSystemTime('2026-05-10T08:00Z');
  vecinos.pesoActual = pesoActual;
  Object.assign(D, { disponibilidad });
  let nacimiento = '';
  const con = (...semana: number[]) => {
    const peso = Object.fromEntries(
      semana.map((kg, i) => [sumaDias('2026-05-10', i + 1 - semana.length), kg]),
    );
    const vacio = S_VACIO();
    ponerS({
      ...vacio,
      perfil: { ...vacio.perfil, nacimiento, modulos: { deporte: true } },
      salud: { ...vacio.salud, on: true, datos: { peso } as DatosSalud },
      deporte: { peso: { objetivoKg: 76, ritmo: 0.5, ajusta: true } } as typeof S.deporte,
    });
    return conObjetivoDePeso({ kcal: 2300, proteina: 120, gras: 70 }).kcal - 2300;
  };
  expect(con(76.2, 75.8, 76.1, 75.7, 77)).toBe(0);
  expect(con(76.2, 75.8, 76.1, 75.7, 75)).toBe(0);
  expect(con(78.2, 77.8, 78.1, 77)).toBe(-424);
  // Nobody of fourteen is given less to eat.
  nacimiento = '2012';
  expect(con(78.2, 77.8, 78.1, 77)).toBe(0);
});
