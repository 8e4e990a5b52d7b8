import { expect, test } from 'vitest';
import disponibilidad from '../../../public/data/disponibilidad.json';
import { D, ponerS, type S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { conObjetivoDePeso } from './peso';

test.each([
  ['1990', -424],
  ['2012', 0],
])('a goal to lose weight takes energy away from who was born in %s: %s', (nacimiento, cambio) => {
  Object.assign(D, { disponibilidad });
  const vacio = S_VACIO();
  ponerS({
    ...vacio,
    pesoManual: 77,
    perfil: { ...vacio.perfil, nacimiento, modulos: { deporte: true } },
    deporte: { peso: { objetivoKg: 74, ritmo: 0.5, ajusta: true } } as typeof S.deporte,
  });
  expect(conObjetivoDePeso({ kcal: 2300, proteina: 120, gras: 70 }).kcal - 2300).toBe(cambio);
});
