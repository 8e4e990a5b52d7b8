// Days in the life of a home: Ana with two phones, Luis with one, all of them hasty, badly connected, with clocks that
// disagree, and killed at any moment.

import { beforeEach, expect, test, vi } from 'vitest';
import { CONFIG_NUBE, NubeFalsa, type Red } from '../../../pruebas/nubeFalsa';
import { HOY, Telefono } from '../../../pruebas/telefono';
import { ponerS } from '../../cascara';
import type { Documento } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import { estable } from '../../nucleo/nube/huella';
import { ponHogar } from './mudanza';
import { usarConfig } from './sesion';

const DIAS = [HOY, '2026-10-06', '2026-10-07'];

beforeEach(() => usarConfig(CONFIG_NUBE));

/** What was lost in that life, and what came back from the dead. */
async function vive(semilla: number): Promise<string[]> {
  const azar = azarDe(semilla);
  const n = (hasta: number) => Math.floor(azar() * hasta);
  const rato = async (hasta: number) => {
    for (let i = n(hasta); i > 0; i--) await Promise.resolve();
  };
  const nube = new NubeFalsa();
  vi.stubGlobal('fetch', nube.fetch);
  nube.pon('hogares/CASA22', { nombre: 'Casa' });
  for (const uid of ['ana', 'luis']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  let fallos: (Red | undefined)[] = ['muerta', 'sorda', 'tardia'];
  nube.red = async () => {
    await rato(12);
    return fallos[n(12)] ?? 'bien';
  };
  const HORA = 3_600_000;
  const telefonos = [0, HORA / 2, -HORA / 2].map(
    (reloj, i) => new Telefono(i < 2 ? 'ana' : 'luis', nube, reloj),
  );

  /** Everything written has a name of its own: what someone has put in, and what someone who saw it took away. */
  const puestos = new Map<string, string>();
  const idos = new Set<string>();
  const cambios: ((S: Documento, nuevo: string, uid: string) => void)[] = [
    ({ plan }, nuevo) => {
      const dia = (plan[DIAS[n(3)]!] ??= {});
      if (dia.cena?.r) idos.add(dia.cena.r);
      dia.cena = { r: nuevo };
    },
    ({ asignaciones }, nuevo) => {
      const tarea = ['bano', 'cocina'][n(2)]!;
      if (asignaciones[tarea]) idos.add(asignaciones[tarea]);
      asignaciones[tarea] = nuevo;
    },
    ({ compra }, nuevo) => {
      compra.push({ p: nuevo, nombre: nuevo, cant: 1, u: 'ud', hecho: false });
      puestos.set(nuevo, '');
    },
    ({ compra }) => {
      for (const { p } of compra.splice(n(compra.length), 1)) idos.add(String(p));
    },
    ({ bote }, id) => {
      bote.apuntes.push({
        id,
        iso: HOY,
        cents: 100 as never,
        quien: 'ana',
        entre: [],
        que: '',
        cat: '',
      });
      puestos.set(id, '');
    },
    ({ bote }) => {
      for (const { id } of bote.apuntes.splice(n(bote.apuntes.length), 1)) idos.add(id);
    },
    ({ plantas }, id) => {
      plantas.push({ id, nombre: id, riegos: [], abonos: [] } as never);
      puestos.set(id, '');
    },
    ({ plantas }) => {
      for (const { id } of plantas.splice(n(plantas.length), 1)) idos.add(id);
    },
    ({ recetas }, id, uid) => {
      recetas.push({ id, nombre: id } as never);
      puestos.set(id, uid);
    },
  ];
  const enCamino: Promise<unknown>[] = [];
  for (let paso = 0; paso < 60; paso++) {
    const telefono = telefonos[n(3)]!;
    const que = n(10);
    if (que < 5) {
      cambios[n(cambios.length)]!(telefono.S, `x${paso}`, telefono.uid);
      telefono.guarda();
    } else if (que === 5) telefono.muere();
    // One of Ana's phones spends most of the time in a drawer.
    else if (telefono !== telefonos[1] || paso > 40) enCamino.push(telefono.pasa());
    await rato(30);
    if (!n(3)) await Promise.all(enCamino.splice(0));
  }
  await Promise.all(enCamino);
  await new Promise(ya => setTimeout(ya, 3));
  fallos = [];
  for (let vuelta = 0; vuelta < 3; vuelta++) for (const telefono of telefonos) await telefono.pasa();
  const escrito = nube.escrituras().length;
  for (const telefono of telefonos) await telefono.pasa();

  const mal = nube.escrituras().length > escrito ? ['sigue escribiendo'] : [];
  const [uno] = telefonos;
  for (const { S, uid } of telefonos) {
    const cenas = DIAS.map(dia => S.plan[dia]?.cena?.r);
    const hay = new Set(
      [...cenas, ...Object.values(S.asignaciones), ...S.compra.map(({ p }) => p)].concat(
        [...S.bote.apuntes, ...S.plantas, ...S.recetas].map(({ id }) => id),
      ),
    );
    for (const id of idos) if (hay.has(id)) mal.push(`vuelve ${id}`);
    for (const [id, de] of puestos)
      if (!hay.has(id) && !idos.has(id) && (!de || de === uid)) mal.push(`falta ${id}`);
    if (estable(S.plan) !== estable(uno!.S.plan)) mal.push('menús distintos');
  }
  return mal;
}

test('what was announced as saved gives way only to somebody who has seen it', async () => {
  const vidas = Array.from({ length: 40 }, (_, i) => i + 1);
  const malas: Record<number, string[]> = {};
  for (const vida of vidas) {
    const mal = await vive(vida);
    if (mal.length) malas[vida] = mal;
  }
  expect(malas).toEqual({});
}, 300_000);

test('who moves in later reads by name whoever left with an open account', async () => {
  const nube = new NubeFalsa();
  vi.stubGlobal('fetch', nube.fetch);
  nube.pon('hogares/CASA22', { nombre: 'Casa' });
  const llega = (uid: string) => nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  llega('luis');
  const luis = new Telefono('luis', nube);
  luis.S.bote.apuntes = [{ id: 'g', iso: HOY, cents: 900, quien: 'luis', entre: [], que: '' } as never];
  await luis.pasa();
  nube.documentos.delete('hogares/CASA22/miembros/luis');
  llega('eva');
  const eva = new Telefono('eva', nube);
  await eva.pasa();
  expect(eva.S.hogar.nombres).toEqual({ luis: 'luis', eva: 'eva' });
});

test('a kitty of many years keeps nothing else from the others', async () => {
  const nube = new NubeFalsa();
  vi.stubGlobal('fetch', nube.fetch);
  nube.pon('hogares/CASA22', { nombre: 'Casa' });
  for (const uid of ['ana', 'luis']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
  const [ana, luis] = [new Telefono('ana', nube), new Telefono('luis', nube)];
  ana.S.bote.apuntes = [{ id: 'g', iso: HOY, cents: 900, quien: 'ana', que: 'x'.repeat(2 ** 20) } as never];
  ana.S.compra = [{ p: 'pan', nombre: 'Pan', cant: 1, u: 'ud', hecho: false }];
  for (const telefono of [ana, luis]) await telefono.pasa();
  expect(luis.S.compra).toEqual(ana.S.compra);
  expect([ana, luis].map(({ S }) => S.bote.apuntes.length)).toEqual([1, 0]);
});

test.each<[string, string[], (S: Documento, dentro: boolean) => void]>([
  [
    'switches the kitty off for a while',
    ['bien', 'suyo'],
    ({ hogar }, dentro) => Object.assign(hogar.dominios, { bote: dentro }),
  ],
  [
    'moves out and in again',
    ['bien', 'suyo'],
    (_, dentro) => ponHogar(dentro ? { codigo: 'CASA22', nombre: '', miembros: 2 } : null),
  ],
  [
    'empties it here meanwhile',
    ['bien'],
    (S, dentro) => {
      S.hogar.dominios = { ...S.hogar.dominios, bote: dentro };
      S.bote = { apuntes: [] };
    },
  ],
])(
  'who %s brings no expense back that the others removed, and takes none from them',
  async (_, quedan, pon) => {
    const nube = new NubeFalsa();
    vi.stubGlobal('fetch', nube.fetch);
    nube.pon('hogares/CASA22', { nombre: 'Casa' });
    for (const uid of ['ana', 'luis']) nube.pon(`hogares/CASA22/miembros/${uid}`, { nombre: uid });
    const [ana, luis] = [new Telefono('ana', nube), new Telefono('luis', nube)];
    const pasan = async () => {
      for (const telefono of [ana, luis, ana]) await telefono.pasa();
    };
    const gasto = (id: string) =>
      ({ id, iso: HOY, cents: 900, quien: 'ana', entre: [], que: '', cat: '' }) as never;
    const gastos = () => [ana, luis].map(({ S }) => S.bote.apuntes.map(({ id }) => id));
    ana.S.bote.apuntes = [gasto('mal')];
    await pasan();
    luis.S.bote.apuntes.push(gasto('suyo'));
    ponerS(luis.S);
    pon(luis.S, false);
    await pasan();
    ana.S.bote.apuntes = [gasto('bien')];
    await pasan();
    ponerS(luis.S);
    pon(luis.S, true);
    await pasan();
    expect(gastos()).toEqual([quedan, quedan]);
  },
);
