import { expect, test } from 'vitest';
import type { DatosSalud, Noche } from '../tipos/cuidados';
import { BANDA_SAMSUNG, type Base, baseDe, energiaDe, factorEnergia, type Signos } from './energia';

const SIN_BASE = baseDe();
const h = (horas: number) => horas * 60;

test.each<[Signos, Partial<Base>, number, string]>([
  [{ sueno: h(7.5) }, {}, 68, 'un día normal'],
  [{ sueno: h(8) }, {}, 76.5, 'has dormido bien'],
  [{ sueno: h(5.5) }, {}, 34, 'has dormido 5 h 30'],
  [{ sueno: h(10) }, {}, 95, 'has dormido 10 h'],
  // Nothing makes up for a night that nobody measured.
  [{ reposo: 40, hrv: 80 }, { reposo: 60, hrv: 50 }, 70, 'sin datos de sueño'],
  [{ sueno: h(7.5), reposo: 66 }, { reposo: 60 }, 59, 'el pulso en reposo va 6 ppm por encima de lo tuyo'],
  [{ sueno: h(7.5), reposo: 75 }, { reposo: 60 }, 50, 'el pulso en reposo va 15 ppm por encima de lo tuyo'],
  [{ sueno: h(7.5), hrv: 35 }, { hrv: 40 }, 63, 'la variabilidad del pulso está baja'],
  [{ sueno: h(7.5), hrv: 36 }, { hrv: 40 }, 64, 'un día normal'],
  [{ sueno: h(7.5), horaDormir: 30 }, {}, 63, 'te acostaste pasada la medianoche'],
  [{ sueno: h(7.5), horaDormir: 239 }, {}, 63, 'te acostaste pasada la medianoche'],
  [{ sueno: h(7.5), horaDormir: 23 * 60 + 30 }, {}, 66, 'un día normal'],
  [{ sueno: h(7.5), horaDormir: 240 }, {}, 68, 'un día normal'],
  [{ sueno: h(7.5), ejercicio: 100, pasos: 15_000 }, {}, 53, 'ayer entrenaste fuerte'],
  [{ sueno: h(7.5), pasos: 0 }, {}, 68, 'un día normal'],
  [{ sueno: h(7.5) }, { regHorario: 91, regDuracion: 61 }, 59, 'te acuestas a horas muy distintas'],
])('%o against %o makes %s', (signos, base, valor, razon) => {
  expect(energiaDe(signos, { ...SIN_BASE, ...base })).toMatchObject({ valor, razon });
});

test('a siesta is no change of bedtime, and nights of a trip tell nothing of those at home', () => {
  const noche = (mas: Partial<Noche>): Noche => ({
    min: 450,
    finMin: 430,
    largo: { de: 23 * 60 + 40, a: 430 },
    zona: 'Europe/Madrid',
    ...mas,
  });
  const sueno = Object.fromEntries(
    [{}, {}, {}, {}, { min: 510, finMin: 960 }].map((mas, i) => [`2026-03-0${i + 1}`, noche(mas)]),
  );
  const aqui = (datos: object) => baseDe(datos as DatosSalud, 'Europe/Madrid', 'Europe/Madrid').regHorario;
  expect(aqui({ sueno })).toBe(0);
  expect(aqui({ sueno: { ...sueno, '2026-03-05': noche({ zona: 'Asia/Tokyo' }) } })).toBeNull();
});

test('each scale has its own bands', () => {
  expect([85, 84.9, 60, 59].map(valor => BANDA_SAMSUNG(valor).id)).toEqual([
    'excelente',
    'buena',
    'regular',
    'atencion',
  ]);
  const on = { on: true, ajustaCasa: true };
  expect([85, 80, 55, 44].map(valor => factorEnergia(valor, on, 'samsung'))).toEqual([1.35, 1.18, 0.8, 0.6]);
  expect([86, 85, 72, 55, 49, 34].map(valor => factorEnergia(valor, on))).toEqual([
    1.35, 1.18, 1, 1, 0.8, 0.6,
  ]);
  expect(factorEnergia(20, { on: true })).toBe(1);
});
