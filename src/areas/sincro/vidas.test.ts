// Lives of three devices of one account: hasty, badly connected, switched off at any moment, put back to an earlier day
// or begun anew, over a bridge that loses answers and now and then a piece.

import { expect, test } from 'vitest';
import { PuenteFalso } from '../../../pruebas/puenteFalso';
import { type Documento, S_VACIO } from '../../estado';
import { azarDe } from '../../nucleo/azar';
import type { Mapa } from '../../nucleo/mapa';
import { aadDe, type Bytes, claveNueva, descifrarJSON } from '../../nucleo/nube/cifrado';
import { aplicar, type Bloques } from '../../nucleo/nube/sincro';
import { type Contexto, contexto } from './cliente/contexto';
import { sincronizar } from './cliente/pasada';

class Apagado extends Error {}
const CLAVE = claveNueva();

/** What one writes down has a name of its own, whatever the kind of its slice. */
const POR_NOMBRE: ((S: Documento, nombre: string) => unknown)[] = [
  ({ eventos }, id) => eventos.push({ id } as never),
  ({ compra }, nombre) => compra.push({ p: null, nombre } as never),
  ({ noRepongo }, nombre) => noRepongo.push(nombre),
  ({ despensa }, nombre) => Object.assign(despensa, { [nombre]: { n: 1 } }),
  ({ fin }, id) => fin.movimientos.push({ id, fecha: `202${id.length}-01-01`, cents: 1 } as never),
];
const quitar = (S: Documento, nombre: string) => {
  S.eventos = S.eventos.filter(({ id }) => id !== nombre);
  S.compra = S.compra.filter(linea => linea.nombre !== nombre);
  S.noRepongo = S.noRepongo.filter(suyo => suyo !== nombre);
  delete S.despensa[nombre];
  S.fin.movimientos = S.fin.movimientos.filter(({ id }) => id !== nombre);
};
const nombres = (S: Partial<Documento>): Set<string> =>
  new Set(
    [S.eventos ?? [], S.fin?.movimientos ?? []]
      .flat()
      .map(({ id }) => id)
      .concat(
        (S.compra ?? []).map(({ nombre }) => nombre),
        S.noRepongo ?? [],
        Object.keys(S.despensa ?? {}),
      ),
  );

let reloj = Date.UTC(2026, 0, 1);
const ahora = () => new Date((reloj += 1000)).toISOString();

class Aparato {
  S!: Documento;
  private textos = [JSON.stringify({ ...S_VACIO(), cuenta: { uid: 'ana' } })];
  private bases = new Map<string, string>();
  private ctx!: Contexto;
  private quedan = Number.POSITIVE_INFINITY;
  /** Others act while this one waits. */
  mientras: () => unknown = () => {};

  constructor(readonly puente: PuenteFalso) {
    this.enciende();
  }
  guarda() {
    this.textos.push(JSON.stringify(this.S));
  }
  /** With `atras`, the last texts never reached the disk. */
  enciende(atras = 0) {
    this.textos.splice(Math.max(1, this.textos.length - atras));
    this.S = JSON.parse(this.textos.at(-1)!);
    this.quedan = Number.POSITIVE_INFINITY;
    const paso = async <T>(hace: () => T): Promise<Awaited<T>> => {
      const vivo = () => {
        if (--this.quedan < 0) throw new Apagado();
      };
      vivo();
      await this.mientras();
      const hecho = await hace();
      vivo();
      return hecho;
    };
    this.ctx = contexto({
      puente: 'http://puente',
      uid: 'ana',
      token: async () => 'ana',
      version: 49,
      ahora,
      espera: async () => {},
      pide: (...que) => paso(() => this.puente.pide(...que)),
      almacen: {
        leer: (_, clave) => paso(() => JSON.parse(this.bases.get(clave) ?? 'null')),
        guardar: (_, clave, valor) => paso(() => void this.bases.set(clave, JSON.stringify(valor))),
        borrar: (_, clave) => paso(() => void this.bases.delete(clave)),
        claves: () => paso(() => [...this.bases.keys()]),
      },
      llavero: { leer: () => CLAVE, guardar: () => {}, olvidar: () => {} },
      estado: () => this.S,
      fundir: une => {
        if (this.quedan < 0) throw new Apagado();
        this.S = structuredClone(une(this.S));
        this.guarda();
        return true;
      },
      acomodar: doc => doc,
    });
  }
  async pasa(aguanta = Number.POSITIVE_INFINITY) {
    this.quedan = aguanta;
    await sincronizar(this.ctx).catch(error => {
      if (!(error instanceof Apagado) && error.message !== 'No hay conexión') throw error;
    });
  }
  restaura() {
    const { uid } = this.S.cuenta!;
    this.S = { ...JSON.parse(this.textos[Math.floor(this.textos.length / 2)]!), cuenta: { uid } };
    this.guarda();
  }
  empiezaDeCero() {
    this.textos.splice(1);
    this.enciende();
  }
}

async function enNube(puente: PuenteFalso): Promise<Set<string>> {
  const bloques: Bloques = {};
  for (const [bloque, { bytes }] of puente.cuenta('ana').estado) {
    const contenido = await descifrarJSON(CLAVE, bytes as Bytes, aadDe('ana', bloque));
    bloques[bloque] = (contenido as { valor: Mapa }).valor;
  }
  return nombres(aplicar({}, bloques));
}

async function vive(semilla: number): Promise<string[]> {
  const azar = azarDe(semilla);
  const n = (hasta: number) => Math.floor(azar() * hasta);
  const puente = new PuenteFalso();
  const cuenta = puente.cuenta('ana');
  cuenta.llaves = { etag: 'llaves', bytes: new TextEncoder().encode('{}') };
  puente.percance = () => ([undefined, 'muerto', 'perdida'] as const)[n(30)];
  const aparatos = [0, 1, 2].map(() => new Aparato(puente));

  const [puestos, idos] = [new Set<string>(), new Set<string>()];
  const apunta = ({ S }: Aparato) => {
    const hay = [...nombres(S)];
    if (n(4) || !hay.length) {
      const nuevo = `x${puestos.size}`;
      puestos.add(nuevo);
      POR_NOMBRE[n(POR_NOMBRE.length)]!(S, nuevo);
    } else {
      const viejo = hay[n(hay.length)]!;
      idos.add(viejo);
      quitar(S, viejo);
    }
  };
  /** What stands nowhere any more after a loss was lost with it. */
  const pierde = async (hace: () => void) => {
    const donde = async () => [await enNube(puente), ...aparatos.map(({ S }) => nombres(S))];
    const antes = await donde();
    hace();
    const quedan = await donde();
    for (const suyo of antes.flatMap(unos => [...unos]))
      if (!quedan.some(unos => unos.has(suyo))) idos.add(suyo);
  };
  let dentro = false;
  for (const aparato of aparatos)
    aparato.mientras = async () => {
      if (dentro || n(25)) return;
      dentro = true;
      apunta(aparato);
      aparato.guarda();
      if (!n(4)) await pierde(() => aparato.restaura());
      const otro = aparatos[n(3)]!;
      if (otro !== aparato) await otro.pasa();
      dentro = false;
    };

  for (let rato = 0; rato < 45; rato++) {
    const aparato = aparatos[n(3)]!;
    for (let cosas = n(4); cosas > 0; cosas--) apunta(aparato);
    aparato.guarda();
    await aparato.pasa(n(3) ? undefined : n(60));
    const que = n(12);
    if (que < 4) await pierde(() => aparato.enciende(n(3) * n(4)));
    if (que === 4) await pierde(() => aparato.restaura());
    if (que === 5) await pierde(() => aparato.empiezaDeCero());
    if (que === 6) await pierde(() => cuenta.estado.delete([...cuenta.estado.keys()][n(5)] ?? ''));
  }
  puente.percance = () => undefined;
  for (const aparato of aparatos) {
    aparato.mientras = () => {};
    aparato.enciende();
  }
  for (let vuelta = 0; vuelta < 3; vuelta++) for (const aparato of aparatos) await aparato.pasa();
  const antes = puente.pedidos.length;
  for (const aparato of aparatos) await aparato.pasa();

  const mal = puente.pedidos.slice(antes).filter(pedido => pedido.startsWith('PUT'));
  for (const hay of [await enNube(puente), ...aparatos.map(({ S }) => nombres(S))])
    for (const suyo of puestos) if (!hay.has(suyo) && !idos.has(suyo)) mal.push(`falta ${suyo}`);
  const distintos = new Set(aparatos.map(({ S }) => JSON.stringify([...nombres(S)].sort())));
  if (distintos.size > 1) mal.push('no acaban iguales');
  return mal;
}

test('nothing that stands somewhere is lost, and all devices end alike', async () => {
  const malas: Record<number, string[]> = {};
  for (const vida of [1, 2, 3, 4, 5, 6, 33, 59, 3038]) {
    const mal = await vive(vida);
    if (mal.length) malas[vida] = mal;
  }
  expect(malas).toEqual({});
}, 120_000);
