import { expect, it, vi } from 'vitest';
import { PILA, ponerS, recordar, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { ponAlmacenFalso } from '../../plataforma/almacenFalso';
import { fundirYSoltar } from './contexto';

it('what was done in the last home is not taken back from the one that the copy has brought this device to', () => {
  ponAlmacenFalso();
  vi.stubGlobal('document', { getElementById: () => null, querySelector: () => null });
  const en = (codigo: string) => ({
    ...{ uid: 'ana', email: '', nombre: '', foto: '' },
    hogar: { codigo, nombre: '', miembros: 2 },
  });
  ponerS({ ...S_VACIO(), cuenta: en('CASA22') });
  recordar('el menú', ['plan'], []);
  recordar('quitar un gasto', ['bote'], []);
  fundirYSoltar(aqui => ({ ...aqui, cuenta: { ...en('CASA22'), nombre: 'Ana' } }));
  expect(PILA).toHaveLength(2);
  fundirYSoltar(aqui => ({ ...aqui, cuenta: en('OTRA33') }));
  expect(S.cuenta?.hogar?.codigo).toBe('OTRA33');
  expect(PILA.some(({ claves }) => claves.includes('bote'))).toBe(false);
});
