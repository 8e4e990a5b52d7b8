import { expect, it } from 'vitest';
import type { LineaCompra } from '../tipos/compra';
import type { DeLaCasa } from '../tipos/hogar';
import * as F from './fusion';
import { DOMINIOS } from './hogar';
import { aCampos, deCampos } from './valores';

it('gives a new phone back what the account knows, and takes nothing from one in use', () => {
  const nuevo = {
    tema: 'sistema',
    perfil: { alergias: [], modulos: { ciclo: true }, dieta: '' },
    ocio: { titulos: [] },
  };
  const nube = {
    ...{ tema: 'oscuro', gustos: { sopa: { fav: true } }, obj: null, suministros: null },
    perfil: { alergias: ['gluten'], modulos: { ciclo: false, plantas: true }, nacimiento: '1980' },
    ocio: { titulos: [{ id: 'a' }, { id: 'b', nota: 5 }] },
  };
  const claves = ['tema', 'perfil', 'ocio', 'obj', 'gustos', 'suministros'];
  expect(F.fusionar(nuevo, nube, claves, nuevo)).toMatchObject({
    ...{ tema: 'oscuro', gustos: nube.gustos, ocio: nube.ocio },
    perfil: { alergias: ['gluten'], modulos: { ciclo: false, plantas: true }, nacimiento: '1980', dieta: '' },
  });
  const enUso = {
    ...{ tema: 'claro', gustos: { sopa: {} }, obj: { kcal: 2000 } },
    perfil: { alergias: ['soja'], modulos: { ciclo: false, papeles: true } },
    ocio: { titulos: [{ id: 'b', nota: 8 }] },
  };
  expect(F.fusionar(enUso, nube, claves, nuevo)).toMatchObject({
    perfil: { alergias: ['soja'], modulos: { ciclo: false, papeles: true, plantas: true } },
    ocio: { titulos: [{ id: 'a' }, { id: 'b', nota: 8 }] },
  });
  expect(F.fusionar(enUso, nube, claves, nuevo)).not.toHaveProperty('tema');
});

const HOY = '2026-10-06';
const CLAVES = DOMINIOS.flatMap(({ claves }) => claves);
const TODO = { dominios: Object.fromEntries(DOMINIOS.map(({ id }) => [id, true])) };

const linea = (p: string, mas: Partial<LineaCompra> = {}): LineaCompra => ({
  ...{ p, nombre: p, cant: 1, u: 'ud', hecho: false },
  ...mas,
});

/** A home's document, and the phones that write it by turns, each from what it has read. */
function casa(...telefonos: Partial<DeLaCasa>[]) {
  let nube: Record<string, unknown> = {};
  const estados = telefonos.map(S => ({ S, acordado: {} }));
  return {
    pasa(n: number) {
      const yo = estados[n]!;
      const { cambios, avisos, acordado } = F.fusionarHogar(yo.S, nube, CLAVES, {
        ...{ hoy: HOY, remotoGana: true, acordado: yo.acordado },
      });
      Object.assign(yo.S, cambios);
      yo.acordado = acordado;
      const { datos, huellas } = F.paraLaCasa(yo.S, nube, TODO, { hoy: HOY, acordado });
      nube = { ...nube, ...deCampos(aCampos(datos)) };
      Object.assign(yo.acordado, huellas);
      return { avisos, escribe: Object.keys(datos) };
    },
  };
}

it('lets nobody undo what another one did', () => {
  const [ana, luis]: Partial<DeLaCasa>[] = [
    {
      plan: { [HOY]: { cena: { r: 'sopa' }, comida: { r: 'arroz' } } },
      compra: [linea('pan'), linea('leche'), linea('ajo')],
      asignaciones: { bano: 'A' },
      mascotas: [{ id: 'm', nombre: 'Luna', sanidad: [], vet: '' } as never],
    },
    {},
  ];
  const { pasa } = casa(ana!, luis!);
  pasa(0);
  pasa(1);
  expect(luis).toMatchObject(ana!);

  ana!.plan![HOY]!.cena = { r: 'pizza' };
  ana!.mascotas![0]!.sanidad.push({ que: 'rabia', fecha: HOY });
  luis!.compra = luis!.compra!.filter(({ p }) => p !== 'pan');
  luis!.compra[0]!.hecho = true;
  luis!.asignaciones!.bano = 'B';
  luis!.mascotas![0]!.vet = 'Sol';
  pasa(0);
  expect(pasa(1).avisos).toEqual([{ que: 'menu', iso: HOY, hueco: 'cena' }]);
  pasa(0);
  for (const S of [ana!, luis!]) {
    expect(S.plan![HOY]).toEqual({ cena: { r: 'pizza' }, comida: { r: 'arroz' } });
    expect(S.compra!.map(l => [l.p, l.hecho])).toEqual([
      ['leche', true],
      ['ajo', false],
    ]);
    expect(S.asignaciones).toEqual({ bano: 'B' });
    expect(S.mascotas).toMatchObject([{ vet: 'Sol', sanidad: [{ que: 'rabia' }] }]);
  }
  expect([pasa(0), pasa(1)]).toEqual([
    { avisos: [], escribe: [] },
    { avisos: [], escribe: [] },
  ]);
});
