import { expect, it } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, rehacerDerivados, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { hoyISO } from '../../nucleo/fechas';
import { porQueNoEse } from './textos';

it('warns of a lunch bought at work who has it, and not for the guests of that day', () => {
  ponerDatos(datosDeSerie());
  ponerS(S_VACIO());
  rehacerDerivados();
  const hoy = hoyISO();
  const comida = { r: 'sandwich-vegetal-con-atun', fuera: true, porHabitual: true };
  S.perfil.vetosDia = { [hoy]: { alergias: ['pescado'], dieta: '' } };
  expect(porQueNoEse(hoy, comida)).toBe('');
  S.perfil.alergias = ['gluten'];
  expect(porQueNoEse(hoy, comida)).toBe('lleva gluten');
});
