/** A made-up household kitchen for tests. The same seed gives the same one. */

import { azarDe } from '../../azar';
import type { Carne, Dieta, Momento, Papel, Producto, Receta } from '../../tipos/comida';
import { ALERGENOS } from '../dieta';

export interface Muestra {
  recetas: Receta[];
  receta: (id: string) => Receta | undefined;
  producto: (id: string) => Producto;
}

const MOMENTOS: Momento[][] = [
  ['desayuno'],
  ['extra'],
  ['merienda', 'desayuno'],
  ['comida'],
  ['cena'],
  ['comida', 'cena'],
  ['comida', 'cena'],
];
const PAPELES: Papel[] = ['guarnicion', 'postre', 'bebida'];
const CARNES: { carne: Carne; dieta: Dieta }[] = [
  { carne: 'veg', dieta: 'vegano' },
  { carne: 'veg', dieta: 'vegetariano' },
  { carne: 'pescado', dieta: 'pescetariano' },
  { carne: 'blanca', dieta: 'todo' },
  { carne: 'roja', dieta: 'todo' },
];

export function muestra(cuantas = 151, semilla = 1): Muestra {
  const azar = azarDe(semilla);
  const de = <T>(lista: readonly T[]): T => lista[Math.floor(azar() * lista.length)]!;
  const quiza = (parte: number) => azar() < parte;

  const productos = Array.from({ length: 120 }, (_, i): Producto => {
    const unidad = de(['g', 'g', 'ml', 'ud'] as const);
    return {
      id: `p${i}`,
      nombre: `Producto ${i}`,
      pasillo: 'despensa',
      tienda: 'mercadona',
      unidad,
      formato: unidad === 'ud' ? de([1, 6, 12]) : de([125, 400, 1000]),
      dura: de([2, 5, 7, 14, 60, 365, 365]),
      basico: i < 10,
      alergenos: quiza(0.12) ? [de(ALERGENOS).id] : [],
      ...(quiza(0.3) && { meses: [1, 2, 3, 4, 5].map(n => ((n + i) % 12) + 1) }),
    };
  });
  const recetas = Array.from({ length: cuantas }, (_, i): Receta => {
    const componente = i % 16 === 0;
    const momento = componente ? (['comida', 'cena', 'merienda'] as Momento[]) : de(MOMENTOS);
    const principal = momento.includes('comida') || momento.includes('cena');
    const raciones = de([1, 2, 2, 4, 4, 5]);
    const kcal = componente ? 60 + 160 * azar() : (principal ? 400 : 150) + 350 * azar();
    const ingredientes = Array.from({ length: 3 + Math.floor(6 * azar()) }, () => {
      const { id: p, unidad: u } = de(productos);
      return {
        p,
        u,
        c: u === 'ud' ? de([0.5, 1, 2, 3]) : de([15, 80, 200]),
        ...(quiza(0.02) && { antes: 2 }),
      };
    });
    if (i % 25 === 1) ingredientes.push({ p: 'libre:200 g de algo', u: 'g', c: 200 });
    return {
      id: `r${i}`,
      nombre: `Plato ${i}`,
      minutos: principal && !componente ? de([8, 15, 20, 25, 35, 60]) : de([2, 5, 15]),
      equipo: [de(['sarten', 'horno', 'olla', 'crudo'])],
      momento: i % 31 === 30 ? ['base'] : momento,
      ...(i % 31 === 30 && { base: true }),
      ...de(CARNES),
      ...(componente && { componente, papel: PAPELES[(i / 16) % 3] }),
      sobras: principal && quiza(0.7),
      aguanta: de([1, 2, 3, 4]),
      congela: quiza(0.5),
      ...(quiza(0.1) && { divisible: false }),
      etiquetas: quiza(0.3) ? ['tupper'] : [],
      ingredientes,
      raciones,
      nutricion: {
        kcal: kcal * raciones,
        prot: (kcal * raciones * (2 + 6 * azar())) / 100,
        carb: (kcal * raciones * 10) / 100,
        gras: (kcal * raciones * 4) / 100,
      },
    };
  });

  const porId = new Map(recetas.map(receta => [receta.id, receta]));
  const iProd = new Map(productos.map(producto => [producto.id, producto]));
  const libre: Producto = {
    id: 'libre',
    nombre: 'libre',
    pasillo: 'otros',
    tienda: '',
    unidad: 'ud',
    formato: 1,
    libre: true,
  };
  return { recetas, receta: id => porId.get(id), producto: id => iProd.get(id) ?? { ...libre, id } };
}
