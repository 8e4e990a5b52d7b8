import { expect, it } from 'vitest';
import { limpiarAccion, resumenDeAcciones, tiposDeAccion } from './botones';
import { destinoDeTexto } from './destinos';
import { CANALES, CLASES_AVISO, canalDe, familiaDe, RANGOS_AVISO } from './familias';
import { luegoDe, podarLuego, recordarUnicos, registrar } from './luego';

it('every id has its family, and no two kinds share one', () => {
  const casos: Record<string, unknown[]> = {
    diario: [1, 50, 57, 99],
    cocina: [30, 49],
    casa: [51, 500],
    otros: [20, 150, 950, 1520, -3, 'nada'],
    agenda: [300, 450],
    cuerpo: [56, 98, 620, 680, 850],
    cuidados: [750, 1003, 1297, 1400],
    dinero: [1298, 1299, 1349, 1360],
  };
  for (const [familia, ids] of Object.entries(casos))
    expect(ids.map(familiaDe)).toEqual(ids.map(() => familia));
  const rangos = CLASES_AVISO.map(clase => RANGOS_AVISO[clase]).toSorted((a, b) => a[0] - b[0]);
  for (const [i, [, hasta]] of rangos.slice(0, -1).entries())
    expect(hasta).toBeLessThanOrEqual(rangos[i + 1]![0]);
  expect(CANALES.map(({ id }) => id)).toContain(canalDe(1299));
});

it('only the buttons that need the app open it', () => {
  const abren = tiposDeAccion().flatMap(({ id, actions }) =>
    actions.filter(({ foreground }) => foreground).map(boton => `${id} ${boton.id}`),
  );
  expect(abren).toEqual(['HITO hecho', 'ABRIR abrir', 'PAGO1 otra', 'PAGO2 otra', 'PAGO3 otra']);
  expect(tiposDeAccion()[0]?.actions[0]?.id).toBe('f:hecho');
  expect(['f:luego', 'tap', undefined].map(limpiarAccion)).toEqual(['luego', 'tap', '']);
  const que = (...textos: (string | null)[]) => resumenDeAcciones(textos.map(uno => ({ que: uno })));
  expect(que('a', 'b', 'c', 'd', 'e')).toBe('Desde los avisos: a · b · c y 2 más');
  expect([que('a', null, 'b'), que(null)]).toEqual(['Desde los avisos: a · b', '']);
});

const AHORA = Date.parse('2026-03-02T12:00+01:00');
const HORA = 3_600_000;

it('a notice is put off, never brought forward, and forgotten after a day', () => {
  const at = new Date(AHORA);
  expect(luegoDe({ a: AHORA + HORA, b: AHORA - HORA }, 'a', at)).toEqual(new Date(AHORA + HORA));
  expect(luegoDe({ b: AHORA - HORA }, 'b', at)).toBe(at);
  const luego = { a: AHORA - 23 * HORA };
  expect(podarLuego(luego, AHORA)).toBe(luego);
  expect(podarLuego({ ...luego, b: AHORA - 25 * HORA }, AHORA)).toEqual(luego);
});

it('what waited and is past has rung, once', () => {
  const hay = Array.from({ length: 35 }, (_, i) => ({ id: 500 + i, title: `${i}`, at: AHORA - i * HORA }));
  const ultimos = registrar([], [...hay, { id: 1 }, { id: 2, at: AHORA + 1 }], AHORA);
  expect([ultimos.length, ultimos[0]?.title, ultimos[0]?.familia]).toEqual([30, '0', 'casa']);
  expect(registrar(ultimos, hay.slice(0, 30), AHORA)).toBe(ultimos);
});

it.each([
  ['Dinero · Tengo · Dentro de unos años', { fin: 'proyeccion' }],
  ['Dinero · Al día · Lo que entra · El sueldo', { fin: 'nomina' }],
  ['Dinero · Al día · Lo que distorsiona las cuentas', { fin: 'cuentas' }],
  ['Dinero · Al día', { fin: 'aldia' }],
  ['Finanzas · Dinero · Fijos', { fin: 'fijos' }],
  ['Finanzas · Papeles · Suministros', { pantalla: 'mod-suministros' }],
  ['fin-ir', { fin: 'resumen' }],
  ['Patrimonio', { fin: 'patrimonio' }],
  ['Comida · Cocina · Sesión de cocina', { panel: 'casa', sub: 'cocina', cocina: 'domingo' }],
  ['Comida · Casa', { panel: 'casa', sub: 'cocina' }],
  ['Casa · Tareas', { panel: 'casa', sub: 'tareas' }],
  ['Hoy · Semana tipo', { panel: 'hoy', sub: 'tipo' }],
  ['Hoy · el viaje', { panel: 'hoy' }],
  ['Todo · Botiquín', { pantalla: 'mod-botiquin' }],
  ['Todo · La casa', { panel: 'todo' }],
  ['Salud', { panel: 'salud', sub: 'cuerpo' }],
  ['Salud · Cuidados', { panel: 'salud', sub: 'cuidados' }],
  ['Salud · Cuidados · Tratamientos', { pantalla: 'mod-botiquin', tab: 'tratamientos' }],
  ['Salud · Cuerpo · Datos', { pantalla: 'mod-cuerpo', tab: 'salud' }],
  ['Cuerpo · Suplementos', { pantalla: 'mod-cuerpo', tab: 'suplementos' }],
  ['Toda la app', null],
  ['', null],
])('«%s» names a place, or none', (texto, destino) => {
  expect(destinoDeTexto(texto)).toEqual(destino);
});

it('what rings once is remembered for 90 days, and forgotten if its reason went before it rang', () => {
  const dia = 86_400_000;
  const antes = { sonado: 100 * dia - 1, viejo: 9 * dia, pasado: 101 * dia, espera: 102 * dia };
  expect(recordarUnicos(antes, { espera: 102 * dia }, 100 * dia)).toEqual({
    sonado: 100 * dia - 1,
    espera: 102 * dia,
  });
});
