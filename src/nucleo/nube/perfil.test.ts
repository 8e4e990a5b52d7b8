import { expect, it } from 'vitest';
import { clavesDe, paraSubirPerfil } from './perfil';

it('sends what is intimate only where one has said so, and never what the phone keeps for itself', () => {
  const S = {
    perfil: { nubeSensible: false },
    avisos: { on: true, ssids: ['Mi casa'], ultimos: [], puestos: [], alarma: 1 },
    deporte: {
      aviso: true,
      peso: { kg: 70 },
      sesiones: [{ id: 's', min: 30, tramos: [1], pulso: [90], pulsoMax: 150 }],
      strava: { on: true, sesiones: [{ id: 'a' }], aviso: 'x' },
    },
    diario: { '2026-03-01': {} },
  };
  const sube = paraSubirPerfil(S);
  expect(Object.keys(sube)).toHaveLength(31);
  expect(sube).toMatchObject({ tema: null, avisos: { on: true } });
  expect(sube.avisos).toEqual({ on: true });
  expect(sube.deporte).toEqual({
    peso: { kg: 70 },
    sesiones: [{ id: 's', min: 30 }],
    strava: { on: true, atleta: null, visto: '' },
  });
  expect(clavesDe({ perfil: { nubeSensible: true } }).slice(31)).toContain('diario');
});
