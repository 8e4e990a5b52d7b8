import { expect, test } from 'vitest';
import { ponerS } from '../../cascara';
import { S_VACIO } from '../../estado';
import { diaSemana, difDias, sumaDias } from '../../nucleo/fechas';
import type { DatosSalud } from '../../nucleo/tipos/cuidados';
import { horaDespertar } from './dormir';

const esFinde = (dia: string) => [0, 6].includes(diaSemana(dia));
const deManana = (dia: string) => Math.floor(difDias('2026-01-05', dia) / 7) % 2 === 0;

test.each<[string, string | null, (dia: string) => number]>([
  [
    'sleeps in at weekends and on a Monday off',
    '06:15',
    dia => (esFinde(dia) || diaSemana(dia) === 1 ? 600 : 375),
  ],
  [
    'works mornings one week and afternoons the next',
    null,
    dia => (esFinde(dia) ? 540 : deManana(dia) ? 300 : 480),
  ],
  ['works three long days a week', null, dia => ([1, 2, 5].includes(diaSemana(dia)) ? 360 : 540)],
])('who %s usually gets up at %s', (_, hora, arriba) => {
  for (const hoy of ['2026-12-02', '2026-12-04', '2026-12-09']) {
    const noches = Array.from({ length: 28 }, (_, i) => sumaDias(hoy, -i)).map(dia => {
      const a = arriba(dia);
      return [dia, { min: 450, largo: { de: (a + 960) % 1440, a } }] as const;
    });
    const datos = { sueno: Object.fromEntries(noches) } as DatosSalud;
    ponerS({ ...S_VACIO(), salud: { ...S_VACIO().salud, on: true, datos } });
    expect(horaDespertar()).toBe(hora);
  }
});
