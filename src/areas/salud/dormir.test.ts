import { expect, test } from 'vitest';
import festivos from '../../../public/data/festivos.json';
import { D, ponerS } from '../../cascara';
import { S_VACIO } from '../../estado';
import { diaSemana, difDias, sumaDias } from '../../nucleo/fechas';
import type { DatosSalud } from '../../nucleo/tipos/cuidados';
import { avisosDeDormir } from './avisos';
import { horaDespertar } from './dormir';

const duerme = (arriba: (dia: string) => number) => {
  const noches = Array.from({ length: 56 }, (_, i) => sumaDias('2026-12-04', -i)).map(dia => {
    const a = arriba(dia);
    return [dia, { min: 450, largo: { de: (a + 960) % 1440, a } }] as const;
  });
  const datos = { sueno: Object.fromEntries(noches) } as DatosSalud;
  ponerS({ ...S_VACIO(), salud: { ...S_VACIO().salud, on: true, avisoDormir: true, datos } });
};
const esFinde = (dia: string) => [0, 6].includes(diaSemana(dia));

test('who works from Monday to Friday sleeps in at weekends and on holidays, and is told to go to bed before the others', () => {
  Object.assign(D, { festivos });
  // A few minutes later each day of the week.
  duerme(dia => (esFinde(dia) ? 570 : 410 + 4 * diaSemana(dia)));
  // A Wednesday and a Friday, a Saturday, and the Tuesday of the Immaculate Conception.
  const dias = ['2026-12-09', '2026-12-11', '2026-12-12', '2026-12-08'];
  expect(dias.map(dia => horaDespertar(dia))).toEqual(['07:06', '07:06', '09:30', '09:30']);
  const calendario = { ahora: 0, hoy: '', dias: () => [], noches: () => dias.map(dia => sumaDias(dia, -1)) };
  const suenan = avisosDeDormir.suenan?.({ ...calendario, en: () => null }) ?? [];
  expect([...suenan].map(({ title }) => title)).toEqual(Array(2).fill('A las 23:06, a dormir'));
});

test('who works mornings one week and afternoons the next is told no hour but that of the weekend', () => {
  const deManana = (dia: string) => Math.floor(difDias('2026-01-05', dia) / 7) % 2 === 0;
  duerme(dia => (esFinde(dia) || !deManana(dia) ? 540 : 345));
  expect(['2026-12-09', '2026-12-12'].map(dia => horaDespertar(dia))).toEqual([null, '09:00']);
});
