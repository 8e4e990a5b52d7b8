import { beforeEach, expect, test } from 'vitest';
import { PuenteFalso } from '../../../pruebas/puenteFalso';
import { type Documento, documentoDe, S_VACIO } from '../../estado';
import { type Bytes, nombreDeFichero } from '../../nucleo/nube/cifrado';
import { type Contexto, contexto } from './cliente/contexto';
import { type Disco, sincronizarFicheros, traerFichero } from './cliente/ficheros';
import * as llaves from './cliente/llaves';
import { sincronizar } from './cliente/pasada';

const FRASE = 'mañana llueve';

/** A device of Ana's; `enciende` starts it again with what it had stored. */
class Aparato {
  S: Documento = { ...S_VACIO(), cuenta: { uid: 'ana' } as Documento['cuenta'] };
  clave: Bytes | null = null;
  ctx!: Contexto;
  readonly bases = new Map<string, unknown>();
  readonly ficheros = new Map<string, Bytes>();
  readonly disco: Disco = {
    leer: async ruta => this.ficheros.get(ruta) ?? null,
    escribir: async (ruta, bytes) => void this.ficheros.set(ruta, bytes),
    existe: async ruta => this.ficheros.has(ruta),
  };
  constructor(
    readonly puente: PuenteFalso,
    private version = 49,
  ) {
    this.enciende();
  }
  enciende() {
    this.ctx = contexto({
      puente: 'http://puente',
      uid: 'ana',
      token: async () => 'ana',
      version: this.version,
      pide: this.puente.pide,
      espera: async () => {},
      acomodar: doc => doc,
      estado: () => this.S,
      fundir: une => {
        this.S = structuredClone(une(this.S));
        return true;
      },
      llavero: {
        leer: () => this.clave,
        guardar: (_, clave) => {
          this.clave = clave;
        },
        olvidar: () => {
          this.clave = null;
        },
      },
      almacen: {
        leer: async (_, nombre) => this.bases.get(nombre),
        guardar: async (_, nombre, valor) => void this.bases.set(nombre, structuredClone(valor)),
        borrar: async (_, nombre) => void this.bases.delete(nombre),
        claves: async () => [...this.bases.keys()],
      },
    });
  }
  /** The app is brought up to date, and its document with it. */
  actualiza() {
    this.version = 49;
    this.S = documentoDe(this.S);
    this.enciende();
  }
  pasa = () => sincronizar(this.ctx);
  pasaFicheros = (opciones?: Parameters<typeof sincronizarFicheros>[2]) =>
    sincronizarFicheros(this.ctx, this.disco, opciones);
}

let puente: PuenteFalso;
let movil: Aparato;
beforeEach(() => {
  puente = new PuenteFalso();
  movil = new Aparato(puente);
});
/** Another device of the account, which has the key. */
async function otro(version?: number) {
  const suyo = new Aparato(puente, version);
  await llaves.recuperar(suyo.ctx, FRASE);
  return suyo;
}

test('keys whose answer got lost count as made, and the old code stops opening when there is a new one', async () => {
  // Whoever closes the app now has never seen the code.
  const notado: unknown[] = [];
  puente.percance = ({ metodo }) => {
    if (metodo === 'PUT') notado.push(movil.S.cuenta?.sincro?.codigoSinGuardar);
    return metodo === 'PUT' ? 'perdida' : undefined;
  };
  const codigo = await llaves.activar(movil.ctx, FRASE);
  expect(notado).toContain(true);
  const nuevo = await llaves.cambiarFrase(movil.ctx, 'otra frase', { rescate: true });
  const ordenador = new Aparato(puente);
  await expect(llaves.activar(ordenador.ctx, FRASE)).rejects.toMatchObject({ codigo: 'ya-activa' });
  for (const viejo of [codigo, FRASE])
    await expect(llaves.recuperar(ordenador.ctx, viejo)).rejects.toMatchObject({
      codigo: 'secreto-equivocado',
    });
  expect(ordenador.clave).toBeNull();
  await llaves.recuperar(ordenador.ctx, nuevo!.toLowerCase());
  expect(ordenador.clave).toEqual(movil.clave);
});

test('a network that fails twice goes unnoticed, and one that is gone tells so', async () => {
  let fallos = 2;
  puente.percance = () => (fallos-- > 0 ? 'muerto' : undefined);
  expect(await llaves.hayLlaves(movil.ctx)).toBe(false);
  fallos = 3;
  expect(await llaves.hayLlaves(movil.ctx)).toBeNull();
});

test('an account wiped from one device stays so, whatever the others still hold', async () => {
  await llaves.activar(movil.ctx, FRASE);
  await movil.pasa();
  const [tableta, ordenador, viejo] = [await otro(), await otro(), await otro()];
  await tableta.pasa();
  await llaves.borrarCuenta(movil.ctx);
  await expect(tableta.pasa()).rejects.toMatchObject({ codigo: 'sin-sincro' });
  await expect(llaves.recuperar(tableta.ctx, FRASE)).rejects.toMatchObject({ codigo: 'sin-sincro' });
  expect([movil.clave, tableta.clave]).toEqual([null, null]);
  expect(puente.cuenta('ana').estado.size).toBe(0);

  // What somebody was still sending under the old keys does not stand in the way of the new ones.
  puente.cuenta('ana').estado.set('casa', { etag: 'x', bytes: new Uint8Array(40) });
  await llaves.activar(movil.ctx, FRASE);
  movil.S.compra = [{ p: null, nombre: 'Pan', cant: 1, u: 'ud', hecho: false }];
  await movil.pasa();
  await expect(ordenador.pasa()).rejects.toMatchObject({ codigo: 'sin-sincro' });
  await expect(llaves.cambiarFrase(viejo.ctx, 'otra frase')).rejects.toMatchObject({ codigo: 'sin-sincro' });
  const nuevo = await otro();
  await nuevo.pasa();
  expect(nuevo.S.compra).toEqual(movil.S.compra);
});

test('what a newer app has written is left alone until this one catches up', async () => {
  await llaves.activar(movil.ctx, FRASE);
  await movil.pasa();
  const nuevo = await otro(50);
  nuevo.S.eventos = [{ id: 'e1' } as never];
  await nuevo.pasa();
  movil.S.eventos = [{ id: 'e2' } as never];
  movil.S.noRepongo = ['pan'];
  expect((await movil.pasa()).nuevos).toEqual(['agenda']);
  expect(movil.S.eventos).toEqual([{ id: 'e2' }]);
  await nuevo.pasa();
  expect([nuevo.S.eventos, nuevo.S.noRepongo]).toEqual([[{ id: 'e1' }], ['pan']]);
});

test('what an older app still writes comes in the shape of today', async () => {
  const merienda = (r: string) => ({ '2026-03-04': { extra: { r } } }) as never;
  movil = new Aparato(puente, 28);
  Object.assign(movil.S, { v: 28, plan: merienda('fruta') });
  await llaves.activar(movil.ctx, FRASE);
  await movil.pasa();
  const viejo = await otro(28);
  await viejo.pasa();
  viejo.S.plan = merienda('yogur');
  await viejo.pasa();
  movil.actualiza();
  const nuevo = await otro();
  for (const uno of [movil, nuevo, movil]) await uno.pasa();
  for (const { S } of [movil, nuevo]) expect(S.plan['2026-03-04']).toEqual({ merienda: { r: 'yogur' } });
});

test('a new device never writes over what it cannot read, unless nobody ever will', async () => {
  await llaves.activar(movil.ctx, FRASE);
  movil.S.eventos = [{ id: 'e1' } as never];
  await movil.pasa();
  const { estado } = puente.cuenta('ana');
  const agenda = estado.get('agenda')!;
  estado.set('agenda', { ...agenda, bytes: new Uint8Array(40) });
  const nuevo = await otro();
  nuevo.S.eventos = [{ id: 'e2' } as never];
  expect(await nuevo.pasa()).toMatchObject({ ilegibles: ['agenda'], fallo: { codigo: 'no-descifra' } });
  const enferma = estado.get('agenda')!;
  expect(enferma.etag).toBe(agenda.etag);
  estado.set('agenda', agenda);
  await nuevo.pasa();
  expect(nuevo.S.eventos).toEqual([{ id: 'e2' }, { id: 'e1' }]);

  estado.set('agenda', { ...enferma, etag: 'rota' });
  await nuevo.pasa();
  nuevo.ctx.ahora = () => new Date(Date.now() + 4 * 86_400_000).toISOString();
  expect((await nuevo.pasa()).ilegibles).toEqual([]);
  await movil.pasa();
  expect(movil.S.eventos).toHaveLength(2);
});

test('a piece that the bridge refuses holds up no other, and does not pile up here', async () => {
  await llaves.activar(movil.ctx, FRASE);
  movil.S.noRepongo = ['pan'];
  const contesta = puente.contesta.bind(puente);
  let mala = 'estado/comida';
  puente.contesta = pedido =>
    pedido.ruta === mala ? { estado: 507, cuerpo: '{"mensaje":"No queda sitio"}' } : contesta(pedido);
  for (let vez = 0; vez < 5; vez++)
    expect(await movil.pasa()).toMatchObject({ fallo: { message: 'No queda sitio' } });
  expect(puente.cuenta('ana').estado.has('vida')).toBe(true);
  expect([...movil.bases.keys()].filter(nombre => nombre.includes(':comida:')).length).toBeLessThan(3);

  mala = 'estado/ajustes';
  const nuevo = await otro();
  expect(await nuevo.pasa()).toMatchObject({ ilegibles: ['ajustes'], fallo: { message: 'No queda sitio' } });
  expect(nuevo.S.noRepongo).toEqual(['pan']);
});

test('a bridge that is put back to yesterday takes nothing of today back', async () => {
  await llaves.activar(movil.ctx, FRASE);
  movil.S.plan = { '2026-03-04': { cena: { r: 'arroz' } } };
  movil.S.noRepongo = ['pan'];
  await movil.pasa();
  const ordenador = await otro();
  await ordenador.pasa();
  const { estado } = puente.cuenta('ana');
  const ayer = [...estado];
  ordenador.S.plan = { '2026-03-04': { cena: { r: 'pizza' } } };
  ordenador.S.noRepongo = ['sal'];
  for (const uno of [ordenador, movil]) await uno.pasa();
  for (const [bloque, guardado] of ayer) estado.set(bloque, guardado);
  for (const uno of [movil, ordenador, movil]) await uno.pasa();
  for (const { S } of [movil, ordenador])
    expect([S.plan['2026-03-04']?.cena?.r, S.noRepongo]).toEqual(['pizza', ['sal']]);
});

const foto = (n: number) => new Uint8Array([n]);

test('files go up little by little, past one that never gets through, and come down when asked for', async () => {
  await llaves.activar(movil.ctx, FRASE);
  const fotos = Array.from({ length: 30 }, (_, i) => `f${i}.jpg`);
  movil.S.diario = { '2026-01-01': { fotos } };
  for (const [i, nombre] of fotos.entries()) movil.ficheros.set(`diario/${nombre}`, foto(i));
  const atascado = await nombreDeFichero(movil.clave!, 'diario/f0.jpg');
  puente.percance = ({ ruta }) => (ruta.endsWith(atascado) ? 'muerto' : undefined);
  expect(await movil.pasaFicheros()).toMatchObject({
    faltan: 6,
    porSubir: 6,
    fallo: { message: 'No hay conexión' },
  });
  expect(await movil.pasaFicheros()).toMatchObject({ faltan: 1 });
  puente.percance = () => undefined;
  expect(await movil.pasaFicheros()).toEqual({ bajados: 0, faltan: 0, porSubir: 0 });

  const ordenador = await otro();
  ordenador.S.diario = movil.S.diario;
  expect(await ordenador.pasaFicheros()).toEqual({ bajados: 0, faltan: 30, porSubir: 0 });
  expect(await traerFichero(ordenador.ctx, 'diario/f7.jpg', ordenador.disco)).toEqual(foto(7));
  expect(await traerFichero(ordenador.ctx, 'diario/nadie.jpg', ordenador.disco)).toBeNull();
  expect(await ordenador.pasaFicheros({ bajar: true, tope: 100 })).toMatchObject({ bajados: 29, faltan: 0 });
});

test('a file goes from the bridge at a later start, and never because a document began anew', async () => {
  await llaves.activar(movil.ctx, FRASE);
  const dia = { fotos: ['a.jpg'] };
  movil.S.diario = { '2026-01-01': dia };
  movil.ficheros.set('diario/a.jpg', foto(1));
  await movil.pasaFicheros();
  const guardados = () => puente.cuenta('ana').ficheros.size;
  movil.S.diario = {};
  await movil.pasaFicheros();
  movil.S.diario = { '2026-01-01': dia };
  await movil.pasaFicheros();
  expect(guardados()).toBe(1);

  movil.S = { ...S_VACIO(), cuenta: { uid: 'ana' } as Documento['cuenta'] };
  movil.enciende();
  await movil.pasaFicheros();
  expect(guardados()).toBe(1);

  movil.S.diario = { '2026-01-01': dia };
  await movil.pasaFicheros();
  movil.S.diario = {};
  movil.enciende();
  await movil.pasaFicheros();
  expect(guardados()).toBe(0);
});
