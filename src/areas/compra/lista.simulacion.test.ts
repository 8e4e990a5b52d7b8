import { afterEach, expect, it, vi } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { vaciarMemo } from '../../cascara/memo';
import { S_VACIO } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import { HUECOS } from '../../nucleo/comida/huecos';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { AjusteCompra } from '../../nucleo/tipos/compra';
import {
  comerEnCasa,
  comerFuera,
  diasDe7,
  planearDias,
  ponerPlato,
  regenerarDia,
  regenerarHueco,
} from '../comida/servicios';
import { fecharDespensa } from '../despensa/servicios';
import { lineaCompra } from './linea';
import { tarjetaLoDeSiempre } from './lista';
import { cambiarMenu, cerrarCompradas, compraDesdePlan, marcarLinea } from './servicios';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const LUNES = '2026-03-02';
/** A home that has just planned two weeks, on the Monday of the first. */
function enCasa(azar = azarDe(7)) {
  vi.useFakeTimers({ now: Date.parse(`${LUNES}T09:00+01:00`) });
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('document', { querySelector: () => null });
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(Math, 'random').mockImplementation(azar);
  ponerDatos(datosDeSerie());
  ponerS({ ...S_VACIO(), semana: LUNES });
  for (const lunes of [LUNES, sumaDias(LUNES, 7)]) planearDias(diasDe7(lunes));
}

it.each<[string, Partial<AjusteCompra>]>([
  ['whenever the list is made', {}],
  ['on Saturdays', { dia: 6 }],
  ['all at once', { fresco: 'no' }],
  ['on the eve of the session, and fresh on Thursdays', { dia: 'sesion', fresco: 4 }],
])('whoever shops %s has on the list what a changing menu needs, and no more', (_, ajuste) => {
  const azar = azarDe(7);
  enCasa(azar);
  S.perfil.compra = ajuste as AjusteCompra;

  const enLista = () =>
    S.compra.map(l => `${l.p} ${l.cant} ${l.porFresco ?? ''} ${l.tanda} ${l.hecho}`).sort();
  const pasaElMenu = () => {
    vaciarMemo();
    compraDesdePlan(2);
    return enLista();
  };
  const uno = <T>(de: readonly T[]): T => de[Math.floor(azar() * de.length)]!;
  expect(pasaElMenu().length).toBeGreaterThan(50);
  for (let paso = 0; paso < 20; paso++) {
    const [iso, hueco] = [sumaDias(hoyISO(), Math.floor(azar() * 14)), uno(HUECOS)];
    const cambios = {
      'eat out': () => comerFuera([{ iso, hueco }]),
      'eat at home': () => comerEnCasa(iso, hueco),
      'redo the day': () => regenerarDia(iso),
      'something else': () => regenerarHueco(iso, hueco),
      'cook it in the session': () => {
        const celda = S.plan[iso]?.[hueco];
        if (celda?.r) celda.enSesion = !celda.enSesion;
      },
      'a dish by hand': () => ponerPlato(iso, hueco, 'pollo-al-curry-con-leche-de-coco'),
    };
    const [cual, cambio] = uno(Object.entries(cambios));
    cambiarMenu<unknown>(cual, cambio);
    const lista = enLista();
    expect(lista, `${cual}, ${hueco} of ${iso}`).toEqual(pasaElMenu());
    marcarLinea(S.compra.find(l => !l.hecho)!);
    pasaElMenu();
  }
});

const CURRY = 'pollo-al-curry-con-leche-de-coco';

it('whoever took things off the list finds one list without them, whatever changes before they shop', () => {
  enCasa();
  vaciarMemo();
  compraDesdePlan();
  const tienen = ['sal', 'aceite', 'ajo'];
  S.compra = S.compra.filter(({ p }) => !tienen.includes(p!));
  for (const dia of [1, 2, 3]) {
    vi.setSystemTime(Date.parse(`${sumaDias(LUNES, dia)}T09:00+01:00`));
    cambiarMenu('', () => ponerPlato(sumaDias(LUNES, dia + 2), 'cena', CURRY));
  }
  const deAhora = S.compra.filter(({ tanda = '' }) => tanda <= hoyISO());
  expect(deAhora.map(({ p }) => p)).toContain('leche-coco');
  expect(deAhora.filter(({ p, tanda }) => tienen.includes(p!) || tanda !== LUNES)).toEqual([]);
});

it.each([
  ['the next day', 1],
  ['once the catalogue has given up the rest', 5],
])('whoever buys all at once, and one thing more %s, is asked for neither again', (_, dia) => {
  enCasa();
  S.perfil.compra = { ...S.perfil.compra!, fresco: 'no' };
  const cambia = (dia: number) => cambiarMenu('', () => ponerPlato(sumaDias(LUNES, dia), 'cena', CURRY));
  const compraTodo = () => {
    while (S.compra.some(l => !l.hecho)) marcarLinea(S.compra.find(l => !l.hecho)!);
    cerrarCompradas(S.compra);
    S.compra = [];
    vaciarMemo();
    compraDesdePlan();
  };
  // Its fish is bought frozen on the Monday.
  ponerPlato(sumaDias(LUNES, 6), 'comida', 'merluza-en-salsa-verde');
  cambia(5);
  vaciarMemo();
  compraDesdePlan();
  compraTodo();
  vi.setSystemTime(Date.parse(`${sumaDias(LUNES, dia)}T11:00+01:00`));
  cambia(6);
  compraTodo();
  expect(S.compra).toEqual([]);
  // Nor once they have typed the date that its package says.
  fecharDespensa('pechuga-pollo', sumaDias(LUNES, 9));
  compraTodo();
  expect(S.compra).toEqual([]);
});

it.each([
  ['is there for the dinner of next week that it was bought for', 10, []],
  ['is not counted on for another one', 5, ['pechuga-pollo']],
])('chicken bought all at once %s', (_, dia, pide) => {
  enCasa();
  S.perfil.compra = { ...S.perfil.compra!, fresco: 'no' };
  const pasa = (cena: number) => {
    S.plan = { [sumaDias(LUNES, cena)]: { cena: { r: CURRY } } };
    vaciarMemo();
    compraDesdePlan(2);
  };
  pasa(dia);
  while (S.compra.some(l => !l.hecho)) marcarLinea(S.compra.find(l => !l.hecho)!);
  vi.setSystemTime(Date.parse(`${sumaDias(LUNES, 6)}T11:00+01:00`));
  pasa(10);
  expect(S.compra.flatMap(l => (l.hecho ? [] : l.p))).toEqual(pide);
});

it('whoever has bought all and cleared the list finds on it what a dish changed afterwards takes', () => {
  enCasa();
  vaciarMemo();
  compraDesdePlan();
  while (S.compra.some(l => !l.hecho)) marcarLinea(S.compra.find(l => !l.hecho)!);
  cerrarCompradas(S.compra);
  S.compra = [];
  const cambia = (dia: number) => cambiarMenu('', () => ponerPlato(sumaDias(LUNES, dia), 'cena', CURRY));
  cambia(9);
  expect(S.compra).toEqual([]);
  cambia(2);
  expect(S.compra.map(({ p }) => p)).toContain('leche-coco');
});

it('a menu that nobody has passed to the shared list puts nothing in that of the others', () => {
  enCasa();
  const miembros = ['yo', 'otra'].map(uid => ({ uid, nombre: uid, desde: '' }));
  const cuenta = { uid: 'yo', nombre: '', email: '', foto: '' };
  S.cuenta = { ...cuenta, hogar: { codigo: 'BCDFGH', nombre: '', miembros: 2 } };
  S.hogar = { dominios: { compra: true }, miembros, visto: '' };
  vaciarMemo();
  compraDesdePlan();
  for (const linea of S.compra) linea.pide = 'otra';
  const antes = structuredClone(S.compra);
  cambiarMenu('', () => ponerPlato(sumaDias(LUNES, 2), 'cena', CURRY));
  expect(S.compra).toEqual(antes);
});

it.each([
  ['it is for that day alone', [5], 'no aguanta hasta el sábado: cómpralo ese día'],
  ['meals before need it too', [1, 5], 'no aguanta hasta el sábado: lo de ese día, cómpralo entonces'],
])('what does not last says what to buy when, where %s', (_, cenas, dice) => {
  enCasa();
  S.perfil.compra = { ...S.perfil.compra!, fresco: 'no' };
  S.plan = Object.fromEntries(cenas.map(dia => [sumaDias(LUNES, dia), { cena: { r: CURRY } }]));
  vaciarMemo();
  compraDesdePlan();
  expect(String(lineaCompra(S.compra.find(({ p }) => p === 'pechuga-pollo')!))).toContain(dice);
});

it.each([
  [3, 'era para el martes'],
  [12, 'era para el 3 mar'],
])('a line left over for %i days says for when it was', (dia, dice) => {
  enCasa();
  vi.setSystemTime(Date.parse(`${sumaDias(LUNES, dia)}T11:00+01:00`));
  const para = [{ iso: sumaDias(LUNES, 1), r: CURRY }];
  expect(String(lineaCompra({ p: null, nombre: 'Leche', cant: 1, u: 'ud', hecho: false, para }))).toContain(
    dice,
  );
});

it('what is bought every day is not proposed again on the day on which it was bought', () => {
  enCasa();
  const dias = [0, 1, 2].map(dia => sumaDias(LUNES, dia));
  S.compradoEl = { 'papel-higienico': dias };
  const propone = (dia: number) => {
    vi.setSystemTime(Date.parse(`${sumaDias(LUNES, dia)}T19:00+01:00`));
    return String(tarjetaLoDeSiempre()).includes('Papel higiénico');
  };
  expect([propone(2), propone(3)]).toEqual([false, true]);
});
