/**
 * Builds the food catalogue from its sources in this folder:
 *
 *   node herramientas/catalogo/construye.mjs              writes recetas, productos and precios in public/data
 *   node herramientas/catalogo/construye.mjs --comprueba  writes nothing; fails when a file is out of step
 *
 * productos.txt explains its own columns. A recipe of recetas/*.txt reads:
 *
 *   # Name | moments | portions | marks | tags
 *   product amount; product amount antes 2; …      in the product's unit
 *   víspera: what to do the evening before
 *   10 sarten: a step of ten minutes
 *   25~ horno 200: the cook is free while it runs (~), oven at 200 °C
 *   5 + crudo: done while the step before runs (+), so that it adds no minutes
 *   1 < crudo: done the evening before (<)
 *
 * Marks: "sobras N" keeps N days, "congela", "entera" (only whole batches), "usa <base>", and a role
 * ("guarnicion", "postre", "bebida") that makes it an accompaniment. The moment "base" makes it a base; it names
 * the products that its dishes list in its place, "vale <product> <product>".
 * Minutes, appliances, nutrition, diet, kind of meat and the tags that tell what a dish counts as ("verdura",
 * "legumbre", "rápido"…) are worked out from steps and ingredients.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const AQUI = new URL('.', import.meta.url);
const DATOS = new URL('../../public/data/', import.meta.url);
const PRECIOS_DE = '2026-12-01';

const NO_COMIDA = ['limpieza', 'higiene', 'hogar'];
const DIETA = { v: 'vegano', l: 'vegetariano', p: 'pescetariano', b: 'todo', r: 'todo' };
const DE_MENOS_A_MAS = ['todo', 'pescetariano', 'vegetariano', 'vegano'];
const PAPELES = ['guarnicion', 'postre', 'bebida'];
const APARATO = { cazuela: 'sarten', crudo: null, ninguno: null };
const MACROS = ['kcal', 'prot', 'carb', 'gras', 'fibra'];

/** Grams a portion from which a dish counts as one of its food. */
const CUENTA = { verdura: 130, fruta: 80, legumbre: 80, huevos: 45, embutido: 20 };
/** What dry pulses weigh once cooked. */
const REMOJADA = 2.4;
const RAPIDO = 15;

const fallos = [];
const falla = (donde, que) => fallos.push(`${donde}: ${que}`);
const numero = texto => {
  const n = Number(texto);
  if (texto === undefined || texto === '' || Number.isNaN(n)) throw new Error(`"${texto}" is not a number`);
  return n;
};
const lineas = url => readFileSync(url, 'utf8').split('\n');
const trozos = (texto, corte) =>
  texto
    .split(corte)
    .map(t => t.trim())
    .filter(Boolean);
const redondea = (n, decimales = 1) => Math.round(n * 10 ** decimales) / 10 ** decimales;
const idDe = nombre =>
  nombre
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

/** "10-4" are the months from October to April. */
function meses(rango) {
  const [de, a] = rango.split('-').map(numero);
  const lista = [];
  for (let m = de; ; m = (m % 12) + 1) {
    lista.push(m);
    if (m === a) return lista.sort((x, y) => x - y);
  }
}

/** The energy that the macronutrients account for. */
const energia = c => 4 * c.prot + 4 * c.carb + 9 * c.gras + 2 * c.fibra;
const casaLaEnergia = c => Math.abs(c.kcal - energia(c)) <= Math.max(0.12 * c.kcal, 3);

function leeProducto(linea, pasillo) {
  const celdas = linea.split('|').map(c => c.trim());
  const comida = !NO_COMIDA.includes(pasillo);
  const [id, nombre, paquete, dura] = celdas;
  const [origen, alergenos, composicion] = comida ? celdas.slice(4) : [];
  const [precio, mas = ''] = celdas.slice(comida ? 7 : 4);
  const [formato, unidad] = paquete.split(' ');
  const extra = Object.fromEntries(
    trozos(mas, ',').map(t => {
      const [clave, ...valor] = t.split(' ');
      return [clave, valor.join(' ')];
    }),
  );
  const p = {
    id,
    nombre,
    pasillo,
    unidad,
    formato: numero(formato),
    tienda: extra.en ?? 'mercadona',
    dura: numero(dura),
  };
  if ('basico' in extra) p.basico = true;
  if (comida) p.alergenos = trozos(alergenos, ' ').sort();
  if ('suelto' in extra) p.compra_suelta = true;
  if (extra.meses) p.meses = meses(extra.meses);
  if (extra.peso) p.peso = numero(extra.peso);
  if (extra.medida) {
    const [nombre, cant] = extra.medida.split(' ');
    p.medida = { nombre, cant: numero(cant) };
  }
  if (extra.helado) p.dura_congelado = numero(extra.helado);
  if (extra.gemelo) p.congelado = extra.gemelo;
  const ficha = { producto: p, precio: precio ? numero(precio) : null };
  if (!comida) return ficha;
  ficha.es = extra.es;
  const valores = trozos(composicion, ' ').map(numero);
  ficha.origen = origen;
  if (origen !== 'v') p.dieta = DIETA[origen];
  ficha.come = extra.come ? numero(extra.come) / 100 : 1;
  ficha.cien = Object.fromEntries(MACROS.map((m, i) => [m, valores[i]]));
  if (valores.length !== MACROS.length) falla(id, 'composition without its five values');
  if (!DIETA[origen]) falla(id, `unknown origin "${origen}"`);
  if (!casaLaEnergia(ficha.cien))
    falla(id, `${ficha.cien.kcal} kcal against ${redondea(energia(ficha.cien))}`);
  if (unidad === 'ud' && !p.peso) falla(id, 'a food counted in pieces needs its weight');
  return ficha;
}

function leeProductos() {
  const fichas = new Map();
  let pasillo = '';
  for (const linea of lineas(new URL('productos.txt', AQUI))) {
    if (!linea.trim() || linea.startsWith('#')) continue;
    if (linea.startsWith('[')) pasillo = linea.slice(1, linea.indexOf(']'));
    else {
      const ficha = leeProducto(linea, pasillo);
      if (fichas.has(ficha.producto.id)) falla(ficha.producto.id, 'listed twice');
      fichas.set(ficha.producto.id, ficha);
    }
  }
  return fichas;
}

function leeIngrediente(texto, fichas, donde) {
  const [, p, c, antes] = /^(\S+) ([\d.]+)(?: antes (\d+))?$/.exec(texto) ?? [];
  const ficha = fichas.get(p);
  if (!ficha?.cien) return falla(donde, `"${texto}" names no food`);
  const ingrediente = { p, c: numero(c), u: ficha.producto.unidad };
  if (antes) ingrediente.antes = numero(antes);
  return ingrediente;
}

const PASO = /^(\d+)(~?) ?([+<]?) ?(\w+)(?: (\d+))?: (.+)$/;
function leePaso(linea, donde) {
  const hallado = PASO.exec(linea);
  if (!hallado) return falla(donde, `cannot read the step "${linea}"`);
  const [, min, libre, modo, equipo, temp, que] = hallado;
  const paso = { que, min: numero(min), equipo };
  if ((equipo === 'horno') !== (temp !== undefined))
    falla(donde, `oven and temperature go together: "${linea}"`);
  if (temp) paso.temp = numero(temp);
  if (libre) paso.pasivo = true;
  if (modo === '<') paso.antes = true;
  return { paso, alaVez: modo === '+' };
}

/** Minutes at the counter: a step done while another runs only adds what it lasts beyond it. */
function minutosDe(leidos, donde) {
  let total = 0;
  let sobra = 0;
  let ocupado = true;
  for (const { paso, alaVez } of leidos) {
    if (paso.antes) continue;
    if (alaVez) {
      if (ocupado && !paso.pasivo) falla(donde, `two things at once: "${paso.que.slice(0, 40)}…"`);
      total += Math.max(0, paso.min - sobra);
      sobra = Math.max(0, sobra - paso.min);
    } else {
      total += paso.min;
      sobra = paso.min;
      ocupado = !paso.pasivo;
    }
  }
  return total;
}

/** What the whole recipe gives, by its ingredients. */
function nutricionDe(ingredientes, fichas) {
  const suma = Object.fromEntries(MACROS.map(m => [m, 0]));
  for (const { p, c, u } of ingredientes) {
    const { cien, come, producto } = fichas.get(p);
    const cantidad = (u === 'ud' ? c * producto.peso : c) * come;
    for (const m of MACROS) suma[m] += (cien[m] * cantidad) / 100;
  }
  return suma;
}

function carneDe(ingredientes, fichas) {
  const gramos = { r: 0, b: 0, p: 0 };
  for (const { p, c, u } of ingredientes) {
    const { origen, producto } = fichas.get(p);
    // Stock gives taste, not meat, but it still counts for the diet.
    if (origen in gramos && u !== 'ml') gramos[origen] += u === 'ud' ? c * producto.peso : c;
  }
  if (gramos.r) return 'roja';
  if (!gramos.b && !gramos.p) return 'veg';
  return gramos.b > gramos.p ? 'blanca' : 'pescado';
}

/** What a dish counts as in a week, and whether it is quick. */
function etiquetasDe({ ingredientes, raciones, minutos, carne, nutricion, momento }, fichas) {
  const gramos = {};
  for (const { p, c, u } of ingredientes) {
    const { es, producto } = fichas.get(p);
    const seca = es === 'legumbre' && producto.pasillo === 'despensa' ? REMOJADA : 1;
    if (es) gramos[es] = (gramos[es] ?? 0) + (u === 'ud' ? c * producto.peso : c) * seca;
  }
  const { kcal, prot } = nutricion;
  return [
    minutos <= RAPIDO && !momento.includes('base') && 'rápido',
    ...Object.keys(CUENTA).filter(grupo => gramos[grupo] / raciones >= CUENTA[grupo]),
    carne === 'pescado' && 'pescado',
    4 * prot >= 0.24 * kcal && prot / raciones >= 12 && 'proteína',
  ].filter(Boolean);
}

function aparatosDe(pasos) {
  const minutos = new Map();
  for (const { equipo, min } of pasos) {
    const aparato = equipo in APARATO ? APARATO[equipo] : equipo;
    if (aparato) minutos.set(aparato, (minutos.get(aparato) ?? 0) + min);
  }
  const lista = [...minutos].sort((a, b) => b[1] - a[1]).map(([aparato]) => aparato);
  return lista.length ? lista : ['crudo'];
}

function leeReceta(bloque, fichas) {
  const [cabeza, compra, ...resto] = bloque;
  const [nombre, momento, raciones, marcas = '', etiquetas = ''] = cabeza
    .slice(2)
    .split('|')
    .map(c => c.trim());
  const marca = trozos(marcas, ',');
  const valor = clave => marca.find(m => m.startsWith(`${clave} `))?.slice(clave.length + 1);
  const ingredientes = trozos(compra, ';')
    .map(t => leeIngrediente(t, fichas, nombre))
    .filter(Boolean);
  const vispera = resto.find(l => l.startsWith('víspera: '))?.slice('víspera: '.length);
  const leidos = resto
    .filter(l => !l.startsWith('víspera: '))
    .map(l => leePaso(l, nombre))
    .filter(Boolean);
  const pasos = leidos.map(l => l.paso);
  const suma = nutricionDe(ingredientes, fichas);
  if (!casaLaEnergia(suma)) falla(nombre, `${redondea(suma.kcal)} kcal against ${redondea(energia(suma))}`);
  const dieta = Math.min(...ingredientes.map(i => DE_MENOS_A_MAS.indexOf(DIETA[fichas.get(i.p).origen])));

  const r = {
    id: idDe(nombre),
    nombre,
    minutos: minutosDe(leidos, nombre),
    equipo: aparatosDe(pasos),
  };
  r.momento = momento.split(' ');
  r.carne = carneDe(ingredientes, fichas);
  r.dieta = DE_MENOS_A_MAS[dieta];
  if (momento === 'base') r.base = true;
  if (marca.includes('congela')) r.congela = true;
  if (valor('sobras')) Object.assign(r, { sobras: true, aguanta: numero(valor('sobras')) });
  const nutricion = Object.fromEntries(MACROS.slice(0, 4).map(m => [m, Math.round(suma[m])]));
  r.etiquetas = etiquetasDe({ ...r, ingredientes, nutricion, raciones: numero(raciones) }, fichas);
  for (const etiqueta of trozos(etiquetas, ','))
    if (r.etiquetas.includes(etiqueta) || etiqueta in CUENTA)
      falla(nombre, `the tag "${etiqueta}" is worked out`);
    else r.etiquetas.push(etiqueta);
  r.ingredientes = ingredientes;
  r.nutricion = nutricion;
  r.raciones = numero(raciones);
  r.pasos = pasos;
  const bases = marca.filter(m => m.startsWith('usa ')).map(m => m.slice(4));
  if (bases.length) r.usa_base = bases;
  if (r.base) r.vale_por = trozos(valor('vale') ?? '', ' ');
  for (const p of r.vale_por ?? []) if (!fichas.has(p)) falla(nombre, `stands for the unknown "${p}"`);
  const papel = marca.find(m => PAPELES.includes(m));
  if (papel) Object.assign(r, { componente: true, papel });
  if (vispera) r.vispera = vispera;
  if (marca.includes('entera')) r.divisible = false;
  // The planner serves any leftover at lunch or dinner.
  if (r.sobras && !/comida|cena|base/.test(momento)) falla(nombre, 'only mains and bases leave leftovers');
  for (const m of marca)
    if (!/^(sobras \d|usa \S+|vale .+|congela|entera|guarnicion|postre|bebida)$/.test(m))
      falla(nombre, `unknown mark "${m}"`);
  return r;
}

function leeRecetas(fichas) {
  const carpeta = new URL('recetas/', AQUI);
  const recetas = [];
  for (const fichero of readdirSync(carpeta).sort()) {
    let bloque = [];
    const cierra = () => {
      if (bloque.length) recetas.push(leeReceta(bloque, fichas));
      bloque = [];
    };
    for (const linea of lineas(new URL(fichero, carpeta))) {
      if (linea.startsWith('# ')) cierra();
      if (linea.trim()) bloque.push(linea.trim());
    }
    cierra();
  }
  return recetas;
}

/** "old: live" or "old: live + accompaniment, accompaniment". */
function leeAlias() {
  const alias = {};
  for (const linea of lineas(new URL('alias.txt', AQUI))) {
    if (!linea.trim() || linea.startsWith('#')) continue;
    const [viejo, nuevo] = linea.split(': ');
    const [r, mas] = nuevo.split(' + ');
    alias[viejo] = mas ? { r, mas: trozos(mas, ',') } : r;
  }
  return alias;
}

/** JSON with one record a line. */
const porLineas = lista => `[\n${lista.map(x => `    ${JSON.stringify(x)}`).join(',\n')}\n  ]`;
const mapaPorLineas = mapa =>
  `{\n${Object.entries(mapa)
    .map(([k, v]) => `    ${JSON.stringify(k)}: ${JSON.stringify(v)}`)
    .join(',\n')}\n  }`;

const fichas = leeProductos();
const recetas = leeRecetas(fichas);
const precios = {};
for (const { producto, precio } of fichas.values())
  if (precio) precios[producto.id] = { precio, desde: PRECIOS_DE };

const nota = 'Sale de herramientas/catalogo: los cambios se hacen allí.';
const ficheros = {
  'productos.json': `{
  "nota": "${nota}",
  "productos": ${porLineas([...fichas.values()].map(f => f.producto))}
}
`,
  'recetas.json': `{
  "nota": "${nota}",
  "alias": ${mapaPorLineas(leeAlias())},
  "recetas": ${porLineas(recetas)}
}
`,
  'precios.json': `{
  "nota": "Euros por paquete del catálogo, orientativos. ${nota}",
  "fuente": "https://tienda.mercadona.es/",
  "cuando": "${PRECIOS_DE}",
  "precios": ${mapaPorLineas(precios)}
}
`,
};

const comprueba = process.argv.includes('--comprueba');
for (const [nombre, texto] of Object.entries(ficheros)) {
  const url = new URL(nombre, DATOS);
  if (!comprueba) writeFileSync(url, texto);
  else if (readFileSync(url, 'utf8') !== texto) falla(fileURLToPath(url), 'out of step with its sources');
}
console.log(`${fichas.size} products, ${recetas.length} recipes, ${Object.keys(precios).length} prices`);
if (fallos.length) {
  console.error(fallos.join('\n'));
  process.exitCode = 1;
}
