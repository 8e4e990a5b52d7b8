import { expect, it } from 'vitest';
import { type Documento, S_VACIO } from '../../estado';
import { acomodar } from './llegada';

it('follows into the home that one has entered on another device, and says goodbye to none', () => {
  const con = (codigo: string, gasto: string): Documento => ({
    ...S_VACIO(),
    cuenta: {
      uid: 'ana',
      email: '',
      nombre: '',
      foto: '',
      hogar: { codigo: 'CASA22', nombre: '', miembros: 2 },
    },
    hogar: { ...S_VACIO().hogar, de: 'ana', codigo, dentro: true },
    bote: { apuntes: [{ id: gasto } as never] },
  });
  const [aqui, alli] = [con('CASA22', 'de antes'), con('OTRA33', 'de ahora')];
  const doc = acomodar({ ...alli, bote: aqui.bote }, aqui, alli);
  expect(doc).toMatchObject({ cuenta: { hogar: { codigo: 'OTRA33' } }, bote: alli.bote });
  // One may be back in the last one by now: whoever has left it has told so.
  expect(doc.hogar.deja).toBeUndefined();
  expect(acomodar({ ...aqui, tema: 'oscuro' }, aqui, aqui)).toEqual({ ...aqui, tema: 'oscuro' });
});
