// The cloud in memory: Google's sign-in and the documents of the account and the home, with their access rules. Unit
// tests put its `fetch` in the place of the real one; a page of Chromium is answered by it after `enPagina`.

import type { Page } from 'playwright-core';
import { aCampos, deCampos, type ValorNube } from '../src/nucleo/nube/valores';

type Campos = Record<string, ValorNube>;
interface Guardado {
  fields: Campos;
  updateTime: string;
}
interface Persona {
  email?: string;
  nombre?: string;
}
export interface Pedido {
  metodo: string;
  /** "usuarios/ana", "signInWithIdp". */
  ruta: string;
  quien: string | null;
  /** The fields that a write names. */
  campos: string[];
  estado: number;
}
interface Recibido {
  url: string;
  metodo: string;
  permiso?: string;
  cuerpo?: string;
}
interface Respuesta {
  estado: number;
  cuerpo: object;
}

/**
 * How the network treats a request. "sorda": what it asks is done, and the answer gets lost. "tardia": the same, but it is
 * done when whoever asked has long given up.
 */
export type Red = 'bien' | 'muerta' | 'sorda' | 'tardia';

export const CONFIG_NUBE = { projectId: 'olva-prueba', apiKey: 'clave', clientIdWeb: 'cliente' };
const HOSTS = /^https:\/\/(accounts\.google\.com|(identitytoolkit|securetoken|firestore)\.googleapis\.com)\//;

const base64 = (dato: object) => Buffer.from(JSON.stringify(dato)).toString('base64url');
const bien = (cuerpo: object = {}): Respuesta => ({ estado: 200, cuerpo });
const mal = (estado: number, status: string): Respuesta => ({ estado, cuerpo: { error: { status } } });

/** Fields come back in an order of the cloud's own. */
const enSuOrden = (campos: Campos): Campos =>
  Object.fromEntries(
    Object.entries(campos)
      .sort(([a], [b]) => (a < b ? 1 : -1))
      .map(([nombre, v]) => [nombre, suOrden(v)]),
  );
function suOrden(v: ValorNube): ValorNube {
  // An empty record comes without its fields, and an empty list without its values.
  if ('mapValue' in v) {
    const { fields = {} } = v.mapValue;
    return { mapValue: Object.keys(fields).length ? { fields: enSuOrden(fields) } : {} };
  }
  if (!('arrayValue' in v)) return v;
  const { values = [] } = v.arrayValue;
  return { arrayValue: values.length ? { values: values.map(suOrden) } : {} };
}

/** No document may pass 1 MiB, and no whole number 64 bits. */
const noCabe = (campos: Campos): boolean => {
  const texto = JSON.stringify(campos);
  return texto.length > 2 ** 20 || /"integerValue":"-?\d{20}/.test(texto);
};

export class NubeFalsa {
  readonly documentos = new Map<string, Guardado>();
  readonly pedidos: Pedido[] = [];
  /** Who has an account: the id is what tells them apart. */
  readonly personas: Record<string, Persona> = {};
  /** How many accounts each has deleted: the next one has another id. */
  private readonly borradas: Record<string, number> = {};
  /** Whom Google's own page would sign in next, in the browser. */
  entra = '';
  /** Sessions of the browser that the cloud no longer takes. */
  readonly caducados = new Set<string>();
  /** What happens to the next requests: asked for each, before it is answered. */
  red: (pedido: { metodo: string; ruta: string; quien: string | null }) => Red | Promise<Red> = () => 'bien';
  private veces = 0;

  /** A document as plain values. */
  lee<T = Record<string, unknown>>(ruta: string): T | undefined {
    const hay = this.documentos.get(ruta);
    return hay && (deCampos(hay.fields) as T);
  }
  /** Writes as another device would, over what there is. */
  pon(ruta: string, datos: Record<string, unknown>) {
    this.guarda(ruta, { ...this.documentos.get(ruta)?.fields, ...aCampos(datos) });
  }
  escrituras = () => this.pedidos.filter(({ metodo, estado }) => metodo === 'PATCH' && estado === 200);

  /** In the place of the global one. */
  fetch = async (url: string | URL | Request, opciones: RequestInit = {}): Promise<Response> => {
    const { signal } = opciones;
    const respuesta = this.atiende({
      url: String(url),
      metodo: opciones.method ?? 'GET',
      permiso: new Headers(opciones.headers).get('authorization') ?? undefined,
      cuerpo: opciones.body?.toString(),
    });
    const corte = new Promise<never>((_, falla) => {
      if (signal?.aborted) falla(signal.reason);
      signal?.addEventListener('abort', () => falla(signal.reason));
    });
    const dicho = await Promise.race([respuesta, corte]);
    if (!dicho) throw new TypeError('Failed to fetch');
    return Response.json(dicho.cuerpo, { status: dicho.estado });
  };

  /** Answers whatever that page asks of Google, and has the app know where to ask. */
  async enPagina(page: Page) {
    await page.route('**/data/juntos-primero.json', async ruta => {
      const response = await ruta.fetch();
      await ruta.fulfill({ response, json: { ...(await response.json()), nube: CONFIG_NUBE } });
    });
    await page.route(HOSTS, async ruta => {
      const peticion = ruta.request();
      const url = peticion.url();
      const cabeceras = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' };
      if (url.startsWith('https://accounts.google.com/'))
        return ruta.fulfill({ status: 302, headers: { location: this.volver(new URL(url)) } });
      const dicho = await this.atiende({
        url,
        metodo: peticion.method(),
        permiso: peticion.headers().authorization,
        cuerpo: peticion.postData() ?? undefined,
      });
      // The page may be gone by now.
      const contesta = dicho
        ? ruta.fulfill({ status: dicho.estado, json: dicho.cuerpo, headers: cabeceras })
        : ruta.abort();
      return contesta.catch(() => {});
    });
  }

  /** Where the page of Google sends who signs in there. */
  volver(url: URL): string {
    const { redirect_uri, nonce } = Object.fromEntries(url.searchParams);
    const identidad = ['x', base64({ sub: this.entra, nonce }), 'x'].join('.');
    return `${redirect_uri}#${this.entra ? `id_token=${identidad}` : 'error=access_denied'}`;
  }

  /** Null when no answer comes. */
  private async atiende({ url, metodo, permiso, cuerpo = '' }: Recibido): Promise<Respuesta | null> {
    const { host, pathname, searchParams } = new URL(url);
    const pedido = {
      metodo,
      ruta: pathname.split(/\/documents\/|:/).at(-1) ?? '',
      quien: permiso?.replace('Bearer de:', '') ?? null,
    };
    const hace = () => {
      const dicho = host.startsWith('firestore')
        ? this.documento(pedido, searchParams, cuerpo)
        : this.identidad(pathname, cuerpo);
      const campos = searchParams.getAll('updateMask.fieldPaths');
      this.pedidos.push({ ...pedido, campos, estado: dicho.estado });
      return dicho;
    };
    const red = await this.red(pedido);
    if (red === 'tardia') setTimeout(hace, 1);
    if (red === 'bien') return hace();
    if (red === 'sorda') hace();
    return null;
  }

  private identidad(que: string, cuerpo: string): Respuesta {
    if (que.endsWith('/token')) {
      const uid = new URLSearchParams(cuerpo).get('refresh_token')?.replace('sigue:', '') ?? '';
      if (this.caducados.has(uid) || !this.personas[uid]) return mal(400, 'TOKEN_EXPIRED');
      return bien({ id_token: `de:${uid}`, expires_in: '3600', refresh_token: `sigue:${uid}` });
    }
    if (que.endsWith(':delete')) {
      const uid = JSON.parse(cuerpo).idToken.replace('de:', '');
      delete this.personas[uid];
      this.borradas[uid] = (this.borradas[uid] ?? 0) + 1;
      return bien();
    }
    const identidad = new URLSearchParams(JSON.parse(cuerpo).postBody).get('id_token') ?? '';
    const { sub } = JSON.parse(Buffer.from(identidad.split('.')[1] ?? '', 'base64url').toString());
    const uid = `${sub}${this.borradas[sub] ?? ''}`;
    const { email = `${sub}@x.es`, nombre = sub } = (this.personas[uid] ??= {});
    this.caducados.delete(uid);
    return bien({
      localId: uid,
      idToken: `de:${uid}`,
      expiresIn: '3600',
      refreshToken: `sigue:${uid}`,
      email,
      displayName: nombre,
    });
  }

  private guarda(ruta: string, fields: Campos): Respuesta {
    const updateTime = new Date(Date.UTC(2026, 0, 1) + ++this.veces).toISOString();
    this.documentos.set(ruta, { fields, updateTime });
    return bien({ name: `x/${ruta}`, updateTime });
  }

  /**
   * As `docs/firestore.rules` has it: only their own user reads or writes a profile, and writes a member, who needs a home.
   * Whether there is a home, only who lives there can see.
   */
  private prohibido({ metodo, ruta, quien }: Pick<Pedido, 'metodo' | 'ruta' | 'quien'>): boolean {
    const [caja, id = '', , miembro] = ruta.split('/');
    if (caja === 'usuarios') return id !== quien;
    if (miembro) return metodo !== 'GET' && (miembro !== quien || !this.documentos.has(`hogares/${id}`));
    if (metodo === 'DELETE') return true;
    const esMiembro = this.documentos.has(`hogares/${id}/miembros/${quien}`);
    return !esMiembro && (metodo === 'GET' || this.documentos.has(`hogares/${id}`));
  }

  private documento(pedido: Omit<Pedido, 'campos' | 'estado'>, pregunta: URLSearchParams, cuerpo: string) {
    const { metodo, ruta } = pedido;
    if (!pedido.quien) return mal(401, 'UNAUTHENTICATED');
    if (this.prohibido(pedido)) return mal(403, 'PERMISSION_DENIED');
    const hay = this.documentos.get(ruta);
    if (metodo === 'DELETE') {
      this.documentos.delete(ruta);
      return bien();
    }
    if (metodo === 'GET' && ruta.endsWith('/miembros')) {
      const suyos = [...this.documentos].filter(([otra]) => otra.startsWith(`${ruta}/`));
      return bien(
        suyos.length
          ? {
              documents: suyos.map(([otra, { fields }]) => ({
                name: `x/${otra}`,
                fields: enSuOrden(fields),
              })),
            }
          : {},
      );
    }
    if (metodo === 'GET')
      return hay
        ? bien({ name: `x/${ruta}`, fields: enSuOrden(hay.fields), updateTime: hay.updateTime })
        : mal(404, 'NOT_FOUND');

    const conocida = pregunta.get('currentDocument.updateTime');
    if (conocida && !hay) return mal(404, 'NOT_FOUND');
    if (conocida && conocida !== hay?.updateTime) return mal(400, 'FAILED_PRECONDITION');
    if (pregunta.get('currentDocument.exists') === 'false' && hay) return mal(409, 'ALREADY_EXISTS');
    const nuevos: Campos = JSON.parse(cuerpo).fields ?? {};
    const fields = { ...hay?.fields };
    for (const nombre of pregunta.getAll('updateMask.fieldPaths')) {
      delete fields[nombre];
      if (nuevos[nombre]) fields[nombre] = nuevos[nombre];
    }
    return noCabe(fields) ? mal(400, 'INVALID_ARGUMENT') : this.guarda(ruta, fields);
  }
}
