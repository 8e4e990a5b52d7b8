import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { azarDe } from '../../src/nucleo/azar';
import {
  type ConfigPlanificador,
  diasDe7,
  esPrincipal,
  generarSemana,
  HUECOS,
  macrosDe,
  platosDe,
  sePuedeComer,
} from '../../src/nucleo/comida/planificador';
import { diaSemana, sumaDias } from '../../src/nucleo/fechas';
import type { Alergeno, DatosProductos, DatosRecetas, Plan, Receta } from '../../src/nucleo/tipos/comida';

const lee = <T>(fichero: string): T =>
  JSON.parse(readFileSync(new URL(`../../public/data/${fichero}.json`, import.meta.url), 'utf8'));
const { recetas } = lee<DatosRecetas>('recetas');
const porId = new Map(recetas.map(una => [una.id, una]));
const productos = new Map(lee<DatosProductos>('productos').productos.map(uno => [uno.id, uno]));
const receta = (id: string) => porId.get(id);

/** The minutes of an ordinary week, from Sunday. */
const MINUTOS = [120, 25, 20, 25, 20, 35, 60];
const SEMANAS = 9;

/** Rice, pasta or potatoes, as a dish or beside one. */
const conFecula = ({ papel, nutricion: { kcal, carb } }: Receta) =>
  (!papel || papel === 'guarnicion') && 4 * carb >= 0.35 * kcal;

type Hogar = Partial<ConfigPlanificador> & { kcal: number; proteina?: number; turnos?: boolean };

/** Nine weeks of menus from a Monday on, each made after the ones before. */
function vive({ kcal, proteina = kcal * 0.05, turnos = false, ...suyo }: Hogar, lunes: string) {
  const plan: Plan = {};
  const cfg: ConfigPlanificador = {
    lista: recetas,
    receta,
    producto: id => productos.get(id),
    alergenosDe: id => productos.get(id)?.alergenos,
    planPrevio: plan,
    tipoDe: iso => ({
      minutos_cocina: turnos ? [15, 45, 20][Number(iso.slice(8)) % 3]! : MINUTOS[diaSemana(iso)]!,
    }),
    tieneEquipo: id => ['crudo', 'sarten', 'horno', 'olla', 'microondas'].includes(id),
    objetivos: { kcal, proteina, carb: kcal * 0.12, gras: kcal * 0.03 },
    ademas: { activo: true, siempre: {} },
    equilibrio: true,
    azar: azarDe(kcal),
    ...suyo,
  };
  const cuenta = {
    kcal: 0,
    prot: 0,
    gras: 0,
    platos: 0,
    repetidos: 0,
    roja: 0,
    legumbre: 0,
    fruta: 0,
    huevos: 0,
  };
  let antes = new Set<string>();
  for (let semana = 0; semana < SEMANAS; semana++) {
    const dias = diasDe7(sumaDias(lunes, 7 * semana));
    Object.assign(plan, generarSemana(dias[0]!, cfg));
    const principales = new Set<string>();
    let roja = 0;
    for (const iso of dias)
      for (const id of HUECOS) {
        const hueco = plan[iso]![id];
        expect(hueco, `${iso} ${id}`).toBeTruthy();
        const { kcal: suyas, prot, gras } = macrosDe(hueco, receta);
        cuenta.kcal += suyas / (7 * SEMANAS);
        cuenta.prot += prot / (7 * SEMANAS);
        cuenta.gras += gras / (7 * SEMANAS);
        const platos = platosDe(hueco, receta);
        const patatasConArroz =
          platos.filter(({ r }) => conFecula(r) && !r.ingredientes[0]!.p.startsWith('pan')).length > 1;
        expect(esPrincipal(id) && patatasConArroz, `${iso} ${id}`).toBe(false);
        for (const { r, principal, sobra } of platos) {
          expect(sePuedeComer(r, cfg), r.nombre).toBe(true);
          for (const grupo of ['legumbre', 'fruta', 'huevos'] as const)
            if (r.etiquetas?.includes(grupo)) cuenta[grupo]++;
          if (!principal || !esPrincipal(id)) continue;
          principales.add(r.id);
          if (r.carne === 'roja' && !sobra) roja++;
        }
      }
    cuenta.roja = Math.max(cuenta.roja, roja);
    if (semana) cuenta.platos += principales.size;
    cuenta.repetidos += [...principales].filter(r => antes.has(r)).length;
    antes = principales;
  }
  const porSemana = ({ legumbre, fruta, huevos }: typeof cuenta) => ({
    legumbre: legumbre / SEMANAS,
    fruta: fruta / SEMANAS,
    huevos: huevos / SEMANAS,
  });
  return { ...cuenta, ...porSemana(cuenta), repetidos: cuenta.repetidos / cuenta.platos };
}

const sin = (...alergenos: Alergeno[]) => ({ vetados: new Set(alergenos) });

test.each<[string, Hogar, number]>([
  ['one alone who eats little', { kcal: 1500, comensales: 1 }, 0.1],
  ['a couple', { kcal: 2160, comensales: 2 }, 0.1],
  ['a coeliac couple', { kcal: 2040, comensales: 2, ...sin('gluten') }, 0.1],
  ['two vegans', { kcal: 1740, comensales: 2, dieta: 'vegano' }, 0.5],
  [
    'a family of four without milk nor nuts',
    { kcal: 2250, comensales: 4, ...sin('lacteos', 'frutos-cascara') },
    0.1,
  ],
  ['shift work with lunchboxes', { kcal: 2400, turnos: true, esTupper: (_, id) => id === 'comida' }, 0.1],
  ['who eats a lot', { kcal: 3000, comensales: 5 }, 0.1],
])('%s eats well, in winter and in summer', (_, hogar, repetidos) => {
  for (const lunes of ['2027-01-04', '2027-06-28']) {
    const suyo = vive(hogar, lunes);
    expect(Math.abs(suyo.kcal / hogar.kcal - 1)).toBeLessThan(0.1);
    expect(suyo.gras / (hogar.kcal * 0.03)).toBeLessThan(1.3);
    expect(suyo.repetidos).toBeLessThanOrEqual(repetidos);
    expect(suyo.roja).toBeLessThanOrEqual(2);
    expect(suyo.legumbre).toBeGreaterThanOrEqual(4);
    expect(suyo.fruta).toBeGreaterThanOrEqual(12);
    expect(suyo.huevos).toBeLessThanOrEqual(5);
  }
});

test.each([
  ['', {}, 114, 0.5],
  [' who avoid gluten', sin('gluten'), 102, 0.6],
  [' who avoid soya', sin('soja'), 80, 0.6],
])('two vegans of 75 kg%s get their protein', (_, vetos, minimo, tope) => {
  const hogar: Hogar = { kcal: 2300, proteina: 120, comensales: 2, dieta: 'vegano', ...vetos };
  const { prot, repetidos } = vive(hogar, '2027-01-04');
  expect(prot).toBeGreaterThanOrEqual(minimo);
  expect(repetidos).toBeLessThanOrEqual(tope);
});

test('no fruit fills a day, however much of it waits at home', () => {
  const casa: Record<string, number> = { fresas: 2000, platano: 12 };
  const semana = generarSemana('2027-04-05', {
    lista: recetas,
    receta,
    producto: id => productos.get(id),
    equilibrio: true,
    azar: azarDe(3),
    tipoDe: () => ({ minutos_cocina: 30 }),
    objetivos: { kcal: 2600, proteina: 110, carb: 300 },
    comensales: 2,
    ademas: { activo: true, siempre: {} },
    urgeGastar: { fresas: 1, platano: 2 },
    tengo: id => casa[id] ?? 0,
  });
  for (const [iso, dia] of Object.entries(semana))
    for (const fruta of Object.keys(casa)) {
      const platos = Object.values(dia).flatMap(hueco => platosDe(hueco, receta));
      const veces = platos.filter(({ r }) => r.ingredientes.some(({ p }) => p === fruta)).length;
      expect(veces, `${iso} ${fruta}`).toBeLessThanOrEqual(1);
    }
});
