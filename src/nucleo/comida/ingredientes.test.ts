import { expect, test } from 'vitest';
import type { Producto, Unidad } from '../tipos/comida';
import { alergenosEscritos } from './fuentes';
import { alergenosDeLinea, cantidadDe, ingredienteDeLinea, lineaDeIngrediente } from './ingredientes';

const producto = (nombre: string, unidad: Unidad, resto: Partial<Producto> = {}): Producto => ({
  id: nombre,
  nombre,
  unidad,
  pasillo: 'despensa',
  tienda: 'mercadona',
  formato: 1,
  ...resto,
});
const productos = [
  producto('Pechuga de pollo', 'g'),
  producto('Tomate', 'ud', { peso: 150 }),
  producto('Cebolla', 'g'),
  producto('Lechuga', 'ud', { peso: 400 }),
  producto('Barra de pan', 'ud'),
  producto('Patata', 'g'),
  producto('Leche', 'ml'),
  producto('Agua mineral', 'ml'),
  producto('Sal', 'g'),
  producto('Bonito o atún fresco', 'g', { formato: 400 }),
  producto('Atún claro en aceite de oliva', 'g'),
  producto('Garbanzos cocidos', 'g', { formato: 570 }),
  producto('Bolsa de canónigos', 'g', { formato: 120 }),
  producto('Nuez', 'g'),
  producto('Ajo', 'g', { medida: { nombre: 'diente', cant: 5 } }),
  producto('Zanahoria', 'g'),
  producto('Huevos', 'ud', { alergenos: ['huevos'] }),
  producto('Mantequilla', 'g', { alergenos: ['lacteos'] }),
  producto('Harina', 'g', {
    formato: 1000,
    alergenos: ['gluten'],
    medida: { nombre: 'cucharada', cant: 10 },
  }),
  producto('Limón', 'ud'),
  producto('Nata para cocinar', 'ml'),
  producto('Levadura química', 'g'),
  producto('Mejillones', 'g', { pasillo: 'pescaderia', alergenos: ['moluscos'] }),
  producto('Pan de hamburguesa', 'ud', { alergenos: ['gluten', 'sesamo'] }),
  producto('Aceite de oliva', 'ml', { basico: true, medida: { nombre: 'cucharada', cant: 15 } }),
  producto('Laurel', 'ud', { basico: true }),
  producto('Pimentón', 'g', { basico: true, medida: { nombre: 'cucharadita', cant: 2.5 } }),
];

test.each([
  ['200 g de pechuga de pollo', 'Pechuga de pollo', 200, 'g'],
  ['300 g de tomate', 'Tomate', 2, 'ud'],
  ['1 kg de tomate', 'Tomate', 7, 'ud'],
  ['2 tomates', 'Tomate', 2, 'ud'],
  ['0 tomates maduros', 'Tomate', 1, 'ud'],
  ['1 barra de pan', 'Barra de pan', 1, 'ud'],
  ['1 lata de atún', 'Bonito o atún fresco', 400, 'g'],
  ['1 lata de garbanzos', 'Garbanzos cocidos', 570, 'g'],
  ['1 paquete de harina', 'Harina', 1000, 'g'],
  ['2 Latas de garbanzo cocido', 'Garbanzos cocidos', 1140, 'g'],
  ['1,5 kg de patatas', 'Patata', 1500, 'g'],
  ["1'5 kg de patatas", 'Patata', 1500, 'g'],
  ['• 2 tomates', 'Tomate', 2, 'ud'],
  ['1.250 g de patatas', 'Patata', 1250, 'g'],
  ['1.250 kg de patatas', 'Patata', 1250, 'g'],
  ['1 l de leche', 'Leche', 1000, 'ml'],
  ['120 gr. canónigos', 'Bolsa de canónigos', 120, 'g'],
  ['3 dientes de ajo', 'Ajo', 15, 'g'],
  ['Medio tomate', 'Tomate', 0.5, 'ud'],
  ['1 docena de huevos', 'Huevos', 12, 'ud'],
  ['2 cucharadas de aceite', 'Aceite de oliva', 30, 'ml'],
  ['2 cucharadas soperas de aceite', 'Aceite de oliva', 30, 'ml'],
  ['1 cucharada de pimentón dulce de la Vera', 'Pimentón', 7.5, 'g'],
  ['Una pizca de pimentón', 'Pimentón', 0.5, 'g'],
  ['1 vaso de leche', 'Leche', 200, 'ml'],
  ['3 kilos de patatas', 'Patata', 3000, 'g'],
  ['1 kilogramo de patatas', 'Patata', 1000, 'g'],
  ['2 dl de leche', 'Leche', 200, 'ml'],
  ['1⅓ tazas de leche', 'Leche', 332.5, 'ml'],
  ['1 y 1/2 kg de patatas', 'Patata', 1500, 'g'],
  ['2/3 de taza de leche', 'Leche', 167.5, 'ml'],
  ['2/3 dientes de ajo', 'Ajo', 10, 'g'],
  ['Patatas: 300 gramos', 'Patata', 300, 'g'],
  ['33 cl de leche', 'Leche', 330, 'ml'],
  ['Dos huevos', 'Huevos', 2, 'ud'],
  ['Huevos: 3', 'Huevos', 3, 'ud'],
  ['Ajo, dos dientes', 'Ajo', 10, 'g'],
  ['Huevos (4)', 'Huevos', 4, 'ud'],
  ['Tomate (1 grande)', 'Tomate', 1, 'ud'],
  ['Un vaso de leche (200 ml)', 'Leche', 200, 'ml'],
  ['Una patata grande 250 g', 'Patata', 250, 'g'],
  ['3. 1 kg de patatas', 'Patata', 1000, 'g'],
  ['- **2 tomates** para rellenar', 'Tomate', 2, 'ud'],
  ['Zumo de 2 limones', 'Limón', 2, 'ud'],
  ['80 g de zanahoria grande (sin piel), en tiras', 'Zanahoria', 80, 'g'],
  ['2 tazas de harina', 'Harina', 333.3, 'g'],
  ['Un cuarto de kilo de patatas', 'Patata', 250, 'g'],
  ['3/4 de kilo de patatas', 'Patata', 750, 'g'],
  ['Kilo y medio de patatas', 'Patata', 1500, 'g'],
  ['Doscientos cincuenta gramos de patatas', 'Patata', 250, 'g'],
  ['Siete huevos', 'Huevos', 7, 'ud'],
  ['1 kg y cuarto de patatas', 'Patata', 1250, 'g'],
  ['Cuarto y mitad de patatas', 'Patata', 375, 'g'],
  ['Tomates, 2 unidades', 'Tomate', 2, 'ud'],
  ['3-4 dientes de ajo', 'Ajo', 15, 'g'],
  ['3 ó 4 huevos tamaño M', 'Huevos', 3, 'ud'],
  ['1 tomate pochado', 'Tomate', 1, 'ud'],
  ['2 yemas de huevo', 'Huevos', 2, 'ud'],
  ['1 kg de patata agria', 'Patata', 1000, 'g'],
  ['1 lata de garbanzos de 570 g', 'Garbanzos cocidos', 570, 'g'],
  ['Un buen chorro de aceite', 'Aceite de oliva', 15, 'ml'],
  ['Laurel', 'Laurel', 1, 'ud'],
])('"%s" is %s', (linea, p, c, u) => {
  expect(ingredienteDeLinea(linea, productos)).toEqual({ p, c, u });
});

test.each([
  ['1 cebolla', 1, 'ud'],
  ['6 ajos', 6, 'ud'],
  ['sal', 1, 'ud'],
  ['4 hojas de lechuga', 4, 'ud'],
  ['200 ml de patata', 200, 'ml'],
  ['1 kg de algo raro', 1000, 'g'],
  ['1 lata', 1, 'ud'],
  // What it leaves out could harm somebody.
  ['60 g de mantequilla de cacahuete', 60, 'g'],
  ['200 ml de leche de soja', 200, 'ml'],
  ['1 l de leche sin lactosa', 1000, 'ml'],
  ['100 g de pechuga de pollo vegana', 100, 'g'],
  ['200 g de tortilla de patatas', 200, 'g'],
  ['1 sobre de puré de patata', 1, 'ud'],
  ['1 sobre de harina', 1, 'ud'],
  ['1 bolsa de patatas fritas', 1, 'ud'],
  // Nor is it what its first word means.
  ['100 g de harina de maíz', 100, 'g'],
  ['200 ml de crema de leche', 200, 'ml'],
  ['1 lata de leche condensada', 1, 'ud'],
  ['50 g de tomates secos', 50, 'g'],
  ['200 g de pechuga de pollo en escabeche', 200, 'g'],
  ['300 g de salsa de tomate', 300, 'g'],
  ['1 cucharadita de ajo en polvo', 1, 'ud'],
  ['2 hamburguesas', 2, 'ud'],
  ['1 lata de mejillones', 1, 'ud'],
  ['100 g de pasta de zanahoria', 100, 'g'],
  ['1 taza de nueces', 1, 'ud'],
  ['200 ml de nata para montar', 200, 'ml'],
  ['25 g de levadura fresca', 25, 'g'],
  // Nor only the first of several things.
  ['1 cebolla y 1 tomate', 1, 'ud'],
  ['1 tomate, ajo', 1, 'ud'],
  ['200 ml de nata o leche', 200, 'ml'],
  ['4 tomates (rellenos de atún)', 4, 'ud'],
  ['Una docena de huevos, 12 unidades', 12, 'ud'],
  // Nor one where it may be several.
  ['Tomates (2 o 3 maduros)', 1, 'ud'],
])('"%s" stays text', (linea, c, u) => {
  expect(ingredienteDeLinea(linea, productos)).toEqual({ p: `libre:${linea}`, c, u, libre: linea });
});

test('nobody buys the water of a soup, nor the salt or the oil that no one measures', () => {
  const lineas = [
    '2 litros de agua',
    'Agua tibia, la que admita',
    'Aceite, pimentón al gusto',
    'Para la salsa:',
  ];
  const seCompran = ['1 l de agua mineral', '1 rama de apio', 'Aceite y romero'];
  const cuanto = (linea: string) => cantidadDe(ingredienteDeLinea(linea, productos));
  expect(lineas.map(cuanto)).toEqual([0, 0, 0, 0]);
  expect(seCompran.map(cuanto)).toEqual([1000, 1, 1]);
});

test.each([
  ['1 barra de pan', 3],
  ['Media barra de pan', 2],
  ['2 rebanadas de pan', null],
])('where bread is sold by the roll, "%s" is %s of them', (linea, c) => {
  const panes = [producto('Pan (80 g)', 'ud', { peso: 80 }), producto('Pan rallado', 'g')];
  const { p, c: suyas } = ingredienteDeLinea(linea, panes);
  expect(p === 'Pan (80 g)' ? suyas : null).toBe(c);
});

test.each([
  ['200 ml de leche de almendras', ['frutos-cascara']],
  ['mantequilla y cacahuetes', ['cacahuetes', 'lacteos']],
  ['Nueces picadas', ['frutos-cascara']],
  ['nuez moscada', []],
  ['200 g de panceta', []],
  ['300 g de rape', ['pescado']],
  ['masa de empanada', ['gluten']],
  ['200 g de pasta sin gluten', []],
  ['harina de maíz', []],
  ['200 g de fideos de arroz', []],
  ['1 base de pizza', ['gluten']],
  ['Un puñado de frutos secos', ['cacahuetes', 'frutos-cascara']],
  ['50 g de gorgonzola', ['lacteos']],
  ['1 quiche', ['gluten', 'huevos', 'lacteos']],
  // So do dishes that one buys made, though not what one makes them with.
  ['1 pizza congelada', ['gluten', 'lacteos']],
  ['1 pizza vegana', ['gluten']],
  ['8 empanadillas', ['gluten', 'pescado']],
  ['8 obleas de empanadilla', ['gluten']],
  ['1 ración de paella', ['crustaceos', 'pescado', 'moluscos']],
  ['Colorante para paella', []],
  ['2 claras', ['huevos']],
  ['Tocinillo de cielo y crocanti', ['huevos', 'frutos-cascara']],
  ['Un vaso de ajoblanco', ['gluten', 'frutos-cascara']],
  ['Gofio y crema de orujo', ['gluten', 'lacteos']],
  ['4 rebanadas para sándwich', ['gluten', 'sesamo']],
  ['2 sanjacobos', ['gluten', 'huevos', 'lacteos']],
  ['200 g de penne', ['gluten']],
  ['1 pastilla de caldo', ['gluten', 'huevos', 'soja', 'lacteos', 'apio']],
  ['8 palitos de cangrejo', ['gluten', 'crustaceos', 'huevos', 'pescado', 'soja', 'lacteos', 'moluscos']],
  ['1 cucharada de pasta de curry', ['crustaceos', 'pescado', 'apio', 'mostaza']],
  ['2 cucharadas de salsa Perrins', ['gluten', 'pescado']],
  ['Un puñado de pasas', ['sulfitos']],
  ['Caldo en cubitos', ['gluten', 'huevos', 'soja', 'lacteos', 'apio']],
  ['2 cucharadas de soja', ['gluten', 'soja']],
  ['Salsa soya', ['gluten', 'soja']],
  ['Calamares a la romana', ['gluten', 'huevos', 'moluscos']],
  ['Un bote de pesto', ['lacteos', 'frutos-cascara']],
  ['Lechuga romana y almendras tostadas', ['frutos-cascara']],
  ['Dos tostadas integrales', ['gluten', 'sesamo']],
  ['Algunas tostadas', ['gluten', 'sesamo']],
  ['Semillas de calabaza y pepitas tostadas', []],
  ['Fideos con gallo', ['gluten', 'pescado']],
  ['Huesos para caldo', ['apio']],
  ['1 cubito para caldo', ['gluten', 'huevos', 'soja', 'lacteos', 'apio']],
  ['1 cucharadita de zaatar', ['sesamo']],
  ['200 g de alubias tintas', []],
  ['500 g de gallo', ['pescado']],
  ['Pico de gallo y espirales de colores Gallo', ['gluten']],
  // Many who cook in Spain learnt to in Latin America.
  ['Media crema, manteca y muzzarella', ['lacteos']],
  ['3 cucharadas de sillao', ['gluten', 'soja']],
  ['1 cucharada de salsa de ostión', ['gluten', 'soja', 'moluscos']],
  ['12 discos para empanadas', ['gluten']],
  ['6 conchas de abanico y carne de jaiba', ['crustaceos', 'moluscos']],
  ['Un chorro de aceite y chícharos', []],
  // What only sounds like a source.
  ['Una nuez de mantequilla', ['lacteos']],
  ['1 cucharadita de pasta de ajo', []],
  ['Setas ostra, papas rosadas y tostadas de maíz', []],
  ['Harina de trigo sarraceno', []],
  ['100 g de harina de maíz PAN', []],
  ['2 tazas de Harina P.A.N.', []],
  ['Arroz para sushi', []],
  ['8 lonchas de queso tipo sándwich', ['lacteos']],
  ['6 mini hamburguesas', ['gluten', 'soja', 'lacteos', 'sulfitos']],
  // In a hurry people write as they speak.
  ['2 huebos', ['huevos']],
  ['Macarones con burata', ['gluten', 'lacteos']],
  ['Mozarela y yogurt', ['lacteos']],
  ['200 g de cous-cous', ['gluten']],
  ['Ali-oli', ['huevos']],
  ['Unas gambitas', ['crustaceos', 'sulfitos']],
  ['4 salchichas frankfurt', ['gluten', 'soja', 'lacteos', 'sulfitos']],
  // Nor does everybody write it in Spanish.
  ['200 ml de llet i 2 ous', ['huevos', 'lacteos']],
  ['Queixo, noces e mexillóns', ['lacteos', 'frutos-cascara', 'moluscos']],
  ['Izkirak eta gazta', ['crustaceos', 'lacteos', 'sulfitos']],
  ['Gambes i 100 g de pa', ['gluten', 'crustaceos', 'sulfitos']],
  ['100 g intxaurrak', ['frutos-cascara']],
  ['Llet de coco, farina de blat de moro i nou moscada', []],
  // Galician octopus is "polbo".
  ['Ajo en polvo', []],
  ['Pak choi', []],
  ['Canela pa espolvorear', []],
])('"%s" names %j', (texto, alergenos) => {
  expect(alergenosEscritos(texto)).toEqual(alergenos);
});

test('a line without a measure has the allergens of the product that it means', () => {
  const queso = producto('Queso de untar', 'g', { alergenos: ['lacteos', 'soja'] });
  expect(ingredienteDeLinea('queso de untar', [queso]).libre).toBe('queso de untar');
  expect(alergenosDeLinea('queso de untar', [queso])).toEqual(['lacteos', 'soja']);
  expect(alergenosDeLinea('un poco de queso de untar', [queso])).toEqual(['lacteos', 'soja']);
  expect(alergenosDeLinea('mantequilla de cacahuete', productos)).toEqual(['cacahuetes']);
  expect(alergenosDeLinea('Para la masa:', productos)).toEqual([]);
});

test('what the form writes reads back as the same ingredient, whatever one has called a product', () => {
  const propios = ['Harina 500 g', 'Leche (pack de 6)', 'Queso para untar'].map(nombre =>
    producto(nombre, 'g', { alergenos: [] }),
  );
  const todos = [...productos, ...propios];
  for (const [i, uno] of todos.entries()) {
    const ingrediente = { p: uno.id, c: i % 2 ? 1500 : 0.5, u: uno.unidad };
    expect(ingredienteDeLinea(lineaDeIngrediente(ingrediente, uno), todos)).toEqual(ingrediente);
  }
  const atun = producto('Atún', 'ud', { pasillo: 'conservas' });
  const mio = producto('Atún Luna', 'g', { propio: true, formato: 80 });
  expect(ingredienteDeLinea('2 latas de atún Luna', [atun, mio])).toMatchObject({ p: mio.id, c: 160 });
});
