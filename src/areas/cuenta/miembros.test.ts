import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { CONFIG_NUBE, NubeFalsa } from '../../../pruebas/nubeFalsa';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { ponMovilFalso, quitaMovilFalso } from '../../plataforma/movilFalso';
import { codigoNuevo, crearHogar, dejarHogar, despedirse, miembrosDe, unirseAHogar } from './miembros';
import { ponHogar } from './mudanza';
import { usarConfig } from './sesion';

let nube: NubeFalsa;
beforeEach(() => {
  nube = new NubeFalsa();
  vi.stubGlobal('fetch', nube.fetch);
  usarConfig(CONFIG_NUBE);
  const movil = ponMovilFalso();
  movil.responde('google', 'getIdToken', () => ({ token: `de:${S.cuenta?.uid}` }));
  entra('ana');
});
afterEach(() => {
  quitaMovilFalso();
  vi.unstubAllGlobals();
});
const entra = (uid: string) =>
  ponerS({ ...S_VACIO(), cuenta: { uid, email: '', nombre: uid, foto: '', hogar: null } });

it('opens a home to whoever has its code, and sends nothing for what is no code', async () => {
  const codigo = await crearHogar('');
  expect(codigo).toMatch(/^[BCDFGHJKLMNPQRSTVWXYZ2-9]{10}$/);
  entra('luis');
  const hogar = await unirseAHogar(` ${codigo?.toLowerCase()} `);
  expect(hogar).toEqual({ codigo, nombre: 'Nuestra casa', miembros: 2 });
  ponHogar(hogar);
  await dejarHogar();
  expect(nube.documentos.has(`hogares/${codigo}/miembros/luis`)).toBe(false);

  const antes = nube.pedidos.length;
  for (const malo of ['ABCDE', 'ABCDEFGHIJKLM', 'ABC/DEF', '../usuarios'])
    await expect(unirseAHogar(malo)).rejects.toThrow('Ese código no existe');
  expect(nube.pedidos).toHaveLength(antes);
  await expect(unirseAHogar('BCDFGHJKLM')).rejects.toThrow('Ese código no existe');
  // On its list, and unable to read it yet: who were told that it failed would stay there as one more to share with.
  nube.red = ({ metodo }) => (metodo === 'GET' ? 'muerta' : 'bien');
  expect(await unirseAHogar(codigo!)).toEqual({ codigo, nombre: '', miembros: 1 });
  nube.red = () => 'muerta';
  await expect(unirseAHogar('BCDFGHJKLM')).rejects.toThrow('prueba otra vez con conexión');
});

it('takes off the list who has left, once there is a network, and nobody who is back by then', async () => {
  const codigo = (await crearHogar(''))!;
  const enLista = `hogares/${codigo}/miembros/ana`;
  for (const vuelve of ['here', 'on another device', '']) {
    ponHogar({ codigo, nombre: '', miembros: 1 });
    S.hogar.miembros = (await miembrosDe(codigo))!;
    ponHogar(null);
    if (vuelve === 'on another device') nube.pon(enLista, { desde: '2126-10-05' });
    // The network comes and goes: nobody can tell yet whether one is back.
    nube.red = ({ metodo }) => (metodo === 'GET' ? 'muerta' : 'bien');
    await expect(despedirse()).rejects.toThrow();
    nube.red = () => 'bien';
    if (vuelve === 'here') ponHogar({ codigo, nombre: '', miembros: 1 });
    await despedirse();
    expect(nube.documentos.has(enLista)).toBe(!!vuelve);
    expect(await despedirse()).toBe(false);
  }
});

it('gives every sign of a code the same chance', () => {
  const bytes = [...Array(256).keys()].reverse();
  vi.spyOn(crypto, 'getRandomValues').mockImplementation(tabla => {
    (tabla as Uint8Array).set(bytes);
    return tabla;
  });
  const veces = new Map<string, number>();
  for (const signo of codigoNuevo(232)) veces.set(signo, (veces.get(signo) ?? 0) + 1);
  expect([...veces.values()]).toEqual(Array(29).fill(8));
  vi.restoreAllMocks();
});
