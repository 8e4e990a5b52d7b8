import { expect, it } from 'vitest';
import { datosDeSerie } from '../../../pruebas/datos';
import { ponerS, rehacerDerivados, S } from '../../cascara';
import { ponerDatos } from '../../cascara/datos';
import { S_VACIO } from '../../estado';
import { productoDeCodigo } from '../../nucleo/compra/codigos';
import { hoyISO, lunesDe } from '../../nucleo/fechas';
import type { Alergeno, Producto } from '../../nucleo/tipos/comida';
import { alergenosDeProducto } from './hogar';
import { lineaFijados } from './resumen';
import { porQueNoEse } from './textos';

it('warns of a lunch bought at work who has it, and not for the guests of that day', () => {
  ponerDatos(datosDeSerie());
  ponerS(S_VACIO());
  rehacerDerivados();
  const hoy = hoyISO();
  const comida = { r: 'sandwich-vegetal-con-atun', fuera: true, porHabitual: true };
  S.perfil.vetosDia = { [hoy]: { alergias: ['pescado'], dieta: '' } };
  expect(porQueNoEse(hoy, comida)).toBe('');
  S.perfil.alergias = ['gluten'];
  expect(porQueNoEse(hoy, comida)).toBe('lleva gluten');
});

it('a scanned product that nobody has reviewed has at least the allergens that its name tells', () => {
  ponerDatos(datosDeSerie());
  const ficha = { marca: '', cuanto: '', nutrientes: null, nutriscore: null, nova: null, alergenos: [] };
  const galletas = productoDeCodigo({ ...ficha, nombre: 'Galletas María', formato: 200, unidad: 'g' }, '84');
  const lleva = (producto: Producto) => {
    ponerS({ ...S_VACIO(), prodProp: [producto] });
    rehacerDerivados();
    return alergenosDeProducto(producto.id);
  };
  expect(lleva(galletas)).toContain('gluten');
  expect(lleva({ ...galletas, sinRevisar: undefined })).toEqual([]);
});

it('a recipe that names an own product holds what is said of that product now', () => {
  ponerDatos(datosDeSerie());
  const salsa = {
    ...datosDeSerie().productos.productos[0]!,
    id: 'pp-1',
    nombre: 'Adobo secreto',
    propio: true,
  };
  const lleva = (alergenos: Alergeno[]) => {
    ponerS({ ...S_VACIO(), prodProp: [{ ...salsa, alergenos }] });
    rehacerDerivados();
    return alergenosDeProducto('libre:Adobo secreto');
  };
  expect([lleva([]), lleva(['apio'])]).toEqual([[], ['apio']]);
});

it('a pinned dish whose recipe has been deleted goes by no id', () => {
  ponerS({ ...S_VACIO(), plan: { [hoyISO()]: { cena: { r: 'mia-k3x9', fijo: true } } } });
  expect(`${lineaFijados(lunesDe(hoyISO()))}`).toContain('receta que ya no existe ·');
});
