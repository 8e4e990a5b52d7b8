import { afterEach, expect, it } from 'vitest';
import suplementos from '../../../../public/data/suplementos.json';
import { D, ponerS } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { montarCola, numerar } from '../../../nucleo/avisos/cola';
import { avisosDeSuplementos } from './avisos';

const DIAS = ['2026-03-02', '2026-03-03', '2026-03-04'];
const [HOY] = DIAS as [string];

afterEach(() => ponerS(S_VACIO()));

it('the last notice of a supplement that the phone holds says how to hear of the next', () => {
  const vacio = S_VACIO();
  ponerS({
    ...vacio,
    perfil: { ...vacio.perfil, modulos: { suplementos: true } },
    supl: { ...vacio.supl, toma: ['omega3'], pauta: { omega3: { momento: 'comida' } } },
  });
  Object.assign(D, { suplementos });
  const en = (iso: string, hora: string | null | undefined) => new Date(`${iso}T${hora}+01:00`);
  const ahora = en(HOY, '07:00').getTime();
  const suenan = avisosDeSuplementos.suenan!({ ahora, hoy: HOY, dias: () => DIAS, noches: () => DIAS, en });
  const diario = { id: 1, title: 'Olva', body: '', hora: '08:30', extra: { tipo: 'diario' } } as const;
  const { avisos } = montarCola(diario, numerar('suplementos', suenan, { ...avisosDeSuplementos, ahora }), {
    hoy: HOY,
  });
  expect(avisos.map(({ body }) => body)).toEqual([
    'Omega 3',
    'Omega 3',
    'Omega 3. Abre Olva para que siga avisándote',
  ]);
});
