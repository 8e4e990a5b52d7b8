// The quotes of the app's own bridge. Only symbols and ISINs leave the device, and no call ever fails: what goes wrong
// is an empty answer.

import { conPlazo } from '../../../nucleo/conPlazo';
import { propio } from '../../../nucleo/listas';
import { esMapa, type Mapa } from '../../../nucleo/mapa';
import { anotarUnaVez } from '../../../nucleo/registro';

/** Asked for each time, so that the list of symbols is never just what the home holds. */
const REFERENCIAS = ['^GSPC', '^IXIC', '^IBEX'] as const;

let base = '';
export const usarBase = (direccion: string) => {
  base = direccion.replace(/\/$/, '');
};
export const configurado = (): boolean => !!base;

async function pide(donde: string, ruta: string, ms: number, cuerpo?: object): Promise<Mapa> {
  const tarde = new Error('Las cotizaciones no han llegado a tiempo');
  try {
    return await conPlazo(
      ms,
      async signal => {
        const respuesta = await fetch(base + ruta, {
          signal,
          ...(cuerpo && {
            method: 'POST',
            headers: { 'content-type': 'application/json' },
            body: JSON.stringify(cuerpo),
          }),
        });
        const leido: unknown = respuesta.ok ? await respuesta.json() : {};
        return esMapa(leido) ? leido : {};
      },
      { tarde },
    );
  } catch (error) {
    // Being slow or without network is no incident: `fetch` says so with a TypeError.
    if (error !== tarde && !(error instanceof TypeError)) anotarUnaVez(donde, error);
    return {};
  }
}

const distintos = (textos: readonly (string | null | undefined)[]): string[] => [
  ...new Set(textos.filter((uno): uno is string => !!uno)),
];
/** What came for those that were asked, and for nothing else. */
const deLosPedidos = (respuesta: unknown, pedidos: readonly string[]): Map<string, unknown> =>
  new Map(esMapa(respuesta) ? pedidos.map(uno => [uno, propio(respuesta, uno)]) : []);

export async function precios(simbolos: readonly string[]): Promise<Map<string, unknown>> {
  if (!base) return new Map();
  const pedidos = distintos([...simbolos, ...REFERENCIAS]);
  const respuesta = await pide('cotizaciones', '/cotizaciones', 4000, { simbolos: pedidos });
  return deLosPedidos(respuesta.precios, pedidos);
}

export async function historico(simbolo: string, dias = 180): Promise<unknown> {
  if (!base || !simbolo) return null;
  const ruta = `/cotizaciones/historico?s=${encodeURIComponent(simbolo)}&dias=${dias}`;
  return (await pide('cotizaciones:historico', ruta, 8000)).serie ?? null;
}

/** Each ISIN with what the source calls it. An empty map: nobody answered. */
export async function simbolosDe(
  isins: readonly (string | null | undefined)[],
): Promise<Map<string, { simbolo?: unknown; mercado?: unknown } | null>> {
  const pedidos = distintos(isins);
  if (!base || !pedidos.length) return new Map();
  const { isins: hallados } = await pide('cotizaciones:isin', '/cotizaciones', 15_000, { isins: pedidos });
  if (esMapa(hallados) && !Object.keys(hallados).length) return new Map();
  return new Map([...deLosPedidos(hallados, pedidos)].map(([isin, uno]) => [isin, esMapa(uno) ? uno : null]));
}
