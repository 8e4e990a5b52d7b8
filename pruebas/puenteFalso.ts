// The bridge's copy of everything, in memory: it stores and compares, and reads nothing of what it keeps. It can be
// slow or dead, and it can lose an answer after having stored.

import type { Page } from 'playwright-core';

/** Where pages find it. */
export const PUENTE = 'https://puente.example';

export interface Pedido {
  metodo: string;
  /** What follows "/sync/". */
  ruta: string;
  cabeceras: Headers;
  cuerpo: Uint8Array;
}
interface Contestado {
  estado: number;
  cabeceras?: Record<string, string>;
  cuerpo?: Uint8Array | string;
}
interface Guardado {
  etag: string;
  bytes: Uint8Array;
}
class Cuenta {
  llaves?: Guardado;
  estado = new Map<string, Guardado>();
  ficheros = new Map<string, Uint8Array>();
}

export type Percance = 'muerto' | 'perdida' | undefined;

export class PuenteFalso {
  readonly cuentas = new Map<string, Cuenta>();
  readonly pedidos: string[] = [];
  /** What befalls a request: "muerto" never arrives; "perdida" is done, and its answer gets lost. */
  percance: (pedido: Pedido) => Percance = () => undefined;
  /** No answer leaves before it. */
  espera: Promise<unknown> | undefined;
  private version = 0;

  cuenta(uid: string): Cuenta {
    const suya = this.cuentas.get(uid) ?? new Cuenta();
    this.cuentas.set(uid, suya);
    return suya;
  }

  /** Answers whatever that page asks of the bridge. */
  enPagina = (page: Page) =>
    page.route(`${PUENTE}/**`, async ruta => {
      const peticion = ruta.request();
      const pedido = {
        metodo: peticion.method(),
        ruta: new URL(peticion.url()).pathname.replace(/^.*\/sync\//, ''),
        cabeceras: new Headers(peticion.headers()),
        cuerpo: new Uint8Array(peticion.postDataBuffer() ?? []),
      };
      const percance = this.percance(pedido);
      await this.espera;
      const dicho = percance === 'muerto' ? undefined : this.contesta(pedido);
      // The page may be gone by now.
      const contesta =
        !dicho || percance
          ? ruta.abort()
          : ruta.fulfill({
              status: dicho.estado,
              headers: {
                'access-control-allow-origin': '*',
                'access-control-expose-headers': 'etag',
                ...dicho.cabeceras,
              },
              body: Buffer.from(dicho.cuerpo ?? ''),
            });
      await contesta.catch(() => {});
    });

  /** In the place of `fetch`. A token is the user's own id. */
  readonly pide = async (donde: string | URL | Request, opciones: RequestInit = {}): Promise<Response> => {
    const peticion = new Request(donde, opciones);
    const pedido: Pedido = {
      metodo: peticion.method,
      ruta: new URL(peticion.url).pathname.replace(/^.*\/sync\//, ''),
      cabeceras: peticion.headers,
      cuerpo: new Uint8Array(await peticion.arrayBuffer()),
    };
    const percance = this.percance(pedido);
    if (percance === 'muerto') throw new TypeError('fetch failed');
    opciones.signal?.throwIfAborted();
    const { estado, cabeceras, cuerpo } = this.contesta(pedido);
    if (percance === 'perdida') throw new TypeError('fetch failed');
    return new Response((cuerpo as BodyInit) ?? null, { status: estado, headers: cabeceras });
  };

  contesta(pedido: Pedido): Contestado {
    const { metodo, ruta, cabeceras, cuerpo } = pedido;
    this.pedidos.push(`${metodo} ${ruta}`);
    const uid = /^Bearer (?:de:)?(.+)$/.exec(cabeceras.get('authorization') ?? '')?.[1];
    if (!uid) return { estado: 401, cuerpo: JSON.stringify({ mensaje: 'Falta la sesión' }) };
    const suya = this.cuenta(uid);
    const [que, nombre = ''] = ruta.split('/');
    if (que === 'indice') return this.indice(suya);
    if (que === 'cuenta' && metodo === 'DELETE') {
      this.cuentas.delete(uid);
      return { estado: 204 };
    }
    if (que === 'ficheros') return this.fichero(suya, metodo, nombre, cuerpo);
    const viejo = que === 'llaves' ? suya.llaves : suya.estado.get(nombre);
    if (metodo === 'GET')
      return viejo
        ? { estado: 200, cabeceras: { etag: `"${viejo.etag}"` }, cuerpo: viejo.bytes }
        : { estado: 404 };
    const [si, siNo] = [cabeceras.get('if-match'), cabeceras.get('if-none-match')];
    if (si ? si !== `"${viejo?.etag}"` : siNo === '*' && viejo) return { estado: 412 };
    const nuevo = { etag: `v${++this.version}`, bytes: cuerpo };
    if (que === 'llaves') suya.llaves = nuevo;
    else suya.estado.set(nombre, nuevo);
    return {
      estado: 200,
      cabeceras: { etag: `"${nuevo.etag}"` },
      cuerpo: JSON.stringify({ etag: nuevo.etag }),
    };
  }

  private indice({ estado, ficheros }: Cuenta): Contestado {
    const cuerpo = {
      estado: Object.fromEntries([...estado].map(([nombre, { etag }]) => [nombre, { etag }])),
      ficheros: Object.fromEntries([...ficheros].map(([id, { length }]) => [id, { bytes: length }])),
    };
    return { estado: 200, cuerpo: JSON.stringify(cuerpo) };
  }

  private fichero({ ficheros }: Cuenta, metodo: string, id: string, cuerpo: Uint8Array): Contestado {
    if (metodo === 'PUT') ficheros.set(id, cuerpo);
    if (metodo === 'DELETE') return { estado: ficheros.delete(id) ? 204 : 404 };
    const suyo = ficheros.get(id);
    return suyo ? { estado: 200, cuerpo: metodo === 'GET' ? suyo : undefined } : { estado: 404 };
  }
}
