import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { type Datos, ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado/documento';
import type { Cambio } from '../../nucleo/asistente/asistente';
import { HUECOS } from '../../nucleo/comida/huecos';
import { registro } from '../../nucleo/registro';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { lineaEscrita } from '../compra/servicios';
import { clavesAsistente } from './almacen';
import { contextoAsistente, datosParaAsistente, sugerenciasAsistente } from './datos';
import { accionEjecutable, cambiosEjecutables, propuestaDe, tareasNombradas, yaEnLista } from './propuestas';

const HOY = '2026-03-02';

let almacen: ReturnType<typeof ponAlmacenFalso>;
beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse(`${HOY}T21:00+01:00`) });
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  vi.spyOn(console, 'error').mockReturnValue();
  vaciarMemo();
  almacen = ponAlmacenFalso();
  ponerS(S_VACIO());
  ponerDatos(datosDeSerie());
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const [AYER, MANANA] = ['2026-03-01', '2026-03-03'];
const CURRY = 'pollo-al-curry-con-leche-de-coco';

test('late in the evening dinner comes next, and a dish goes with the base that it is made of', () => {
  S.plan[HOY] = { desayuno: { r: 'yogur-natural' }, cena: { r: 'sopa-de-ajo' } };
  S.plan[MANANA] = { comida: { r: CURRY }, cena: { fuera: true, nombre: 'Casa Pepe' } };
  const { ahora, menu, recetas = [] } = datosParaAsistente();
  expect(ahora).toMatchObject({ dia: 'lunes 2 de marzo de 2026', siguiente: 'cena (Sopa de ajo)' });
  expect(menu?.[1]?.platos).toContain('Cena: fuera de casa (Casa Pepe)');
  const enteras = recetas.flatMap(una => (typeof una !== 'string' && una.ingredientes ? una.nombre : []));
  expect(enteras).toEqual(expect.arrayContaining(['Pollo al curry con leche de coco', 'Arroz blanco']));
  expect(JSON.stringify(recetas)).not.toContain('Lentejas cocidas');
});

test('an odd plant costs only the plants, and nothing leaves without its box', () => {
  Object.assign(S.perfil.modulos, { plantas: true, finanzas: true });
  S.plantas = [null as never];
  S.compra = [{ p: null, nombre: 'Pan', cant: 1, u: 'ud', hecho: false } as (typeof S.compra)[0]];
  const datos = datosParaAsistente();
  expect(datos).not.toHaveProperty('plantas');
  expect(registro().map(({ donde }) => donde)).toEqual(['asistente:datos:plantas']);
  expect(contextoAsistente()).toContain('Pan');
  expect(contextoAsistente()).not.toContain('Dinero');
  S.asistente.compra = false;
  expect(contextoAsistente()).not.toContain('Pan');
});

test('of what is open the model hears what is left, and what was to be bought days ago is for now', () => {
  S.despensa = { arroz: { n: 1, usado: 0.7, desde: HOY }, huevos: { n: 1, desde: HOY } };
  S.compra = [AYER, HOY, MANANA].map(tanda => ({ ...lineaEscrita('tomate'), tanda }));
  const { despensa, compra } = datosParaAsistente();
  expect(despensa?.map(({ cantidad }) => cantidad)).toEqual(['300 g', '1 × 12 ud']);
  expect(compra?.map(({ tanda }) => tanda)).toEqual(['', '', 'para comprar el mar 3']);
});

test('without a menu nobody is asked what there is to eat', () => {
  Object.assign(S.asistente, { tareas: false, agenda: false });
  expect(sugerenciasAsistente()).toEqual([]);
});

test('a dish that somebody cannot eat is neither named nor put into the menu', () => {
  const sopa = { que: 'poner', dia: MANANA, hueco: 'cena', plato: 'Sopa de ajo' } as const;
  S.plan[MANANA] = {};
  // The guests of a day are no reason for the others.
  S.perfil.vetosDia = { [HOY]: { alergias: ['gluten'], dieta: '' } };
  expect(cambiosEjecutables([sopa, { que: 'siempre', hueco: 'cena', platos: ['Sopa de ajo'] }])).toHaveLength(
    2,
  );
  S.perfil.alergias = ['gluten'];
  expect(cambiosEjecutables([sopa])).toEqual([]);
  expect(JSON.stringify(datosParaAsistente(['recetas']))).not.toContain('Sopa de ajo');
});

test('the menu changes where it still can', () => {
  S.plan = {
    [AYER]: {},
    [HOY]: { comida: { r: CURRY, comido: true } },
    [MANANA]: { comida: { fuera: true }, cena: { r: 'sopa-de-ajo' } },
  };
  const pon = (dia: string, hueco: string, plato = 'Lasaña de carne'): Cambio => ({
    que: 'poner',
    dia,
    hueco,
    plato,
  });
  const cambios = cambiosEjecutables([
    pon(AYER, 'cena'),
    pon(HOY, 'comida'),
    pon(MANANA, 'comida'),
    pon(MANANA, 'cena', 'Unicornio asado'),
    pon(MANANA, 'desayuno'),
    { que: 'rehacer', dia: '2026-04-01' },
    // An hour in the oven is nobody's reason to refuse it.
    pon(MANANA, 'cena'),
    { que: 'siempre', hueco: 'cena', platos: ['Crema de champiñones', 'Nada'] },
    { que: 'rehacer', dia: MANANA },
  ]);
  expect(cambios.map(({ et }) => et)).toEqual([
    'mar 3 · Cena: Lasaña de carne',
    'Cena de siempre: Crema de champiñones',
    'Rehacer el menú del mar 3',
  ]);
  expect(cambios[0]).toMatchObject({ sale: 'Sopa de ajo' });
  // What is there already is no change, unless its day is made anew around it.
  const queda = pon(MANANA, 'cena', 'sopa de AJO');
  expect(cambiosEjecutables([queda])).toEqual([]);
  expect(cambiosEjecutables([queda, { que: 'rehacer', dia: MANANA }])).toMatchObject([
    { et: 'mar 3 · Cena: Sopa de ajo', sale: null },
    { que: 'rehacer' },
  ]);
  for (const hueco of HUECOS) S.plan[MANANA]![hueco] = { r: 'sopa-de-ajo', fijo: true };
  expect(accionEjecutable({ accion: 'rehacer-dia', dia: MANANA, texto: '' })).toBeNull();
});

test('a task is the one that was meant, for as long as it is to be done today', () => {
  const comun = { zona: 'cocina', frecuencia: 1, minutos: 5, carga: 1, icono: 'pata' };
  const [una, otra] = ['a', 'b'].map(id => ({ ...comun, id, nombre: `Pasear ${id}` }));
  ponerDatos({ tareas: { zonas: [], tareas: [una, otra] } } as unknown as Datos);
  S.tareas = { a: { ultima: '2026-01-01' }, b: { ultima: '2026-01-01' } };
  const accion = { accion: 'hacer-tarea', tarea: 'pasear (5 min)', texto: 'Hecho' } as const;
  const texto = `\`\`\`olva-accion\n${JSON.stringify(accion)}\n\`\`\``;
  const mensaje = { rol: 'asistente', texto, cuando: Date.now(), tareas: tareasNombradas(texto) } as const;
  const propuesta = () => propuestaDe(accion, mensaje);
  expect(accionEjecutable(propuesta())?.hace).toBe('Marcar como hecha: Pasear a');
  expect(accionEjecutable({ ...accion, tarea: 'Pasear b' })).toMatchObject({ id: 'b' });
  S.tareas.a = { ultima: HOY };
  vaciarMemo();
  expect(accionEjecutable(propuesta())).toBeNull();
  vi.setSystemTime(Date.parse(`${MANANA}T10:00+01:00`));
  vaciarMemo();
  expect(accionEjecutable(propuesta())?.hace).toBe('Marcar como hecha: Pasear a');
});

test('what goes to the shopping list is what was named, once', () => {
  const pide = (nombre: string) => ({ accion: 'a-la-compra', nombre, texto: 'Ver la agenda' }) as const;
  expect(accionEjecutable(pide('ron'))?.hace).toBe('Añadir a la lista: ron');
  expect(accionEjecutable(pide('tomates'))?.hace).toBe('Añadir a la lista: Tomate');
  S.compra = ['tomate', 'Ron'].map(lineaEscrita);
  expect(['tomates', 'ron', 'leche'].map(nombre => yaEnLista(lineaEscrita(nombre)))).toEqual([
    true,
    true,
    false,
  ]);
  S.asistente.acciones = false;
  expect(accionEjecutable(pide('ron'))).toBeNull();
  const abre = (destino: string) => accionEjecutable({ accion: 'abrir', destino, texto: '' })?.hace;
  expect([abre('Compra'), abre('constructor')]).toEqual(['Abrir la lista de la compra', undefined]);
});

test('the one key of before belongs to its provider, unless that has one', () => {
  almacen.setItem('olva-asistente-clave', 'vieja');
  expect(clavesAsistente()).toEqual({ anthropic: 'vieja' });
  expect(almacen.getItem('olva-asistente-clave')).toBeNull();
  almacen.setItem('olva-asistente-clave', 'otra');
  expect(clavesAsistente()).toEqual({ anthropic: 'vieja' });
  // A full storage loses none.
  almacen.clear();
  almacen.setItem('olva-asistente-clave', 'unica');
  almacen.tope = almacen.ocupado();
  clavesAsistente();
  expect(almacen.getItem('olva-asistente-clave')).toBe('unica');
});
