// Every request of the account: bounded in time, and cut short when the account goes.

import { conPlazo } from '../../nucleo/conPlazo';
import { esObjeto } from '../../nucleo/mapa';

const TOPE = 20_000;
let corte = new AbortController();

/** Cut short on purpose: nothing went wrong. */
export class SeHaIdo extends Error {}

/** Ends what is on its way: the account is about to go. */
export function cortar() {
  corte.abort(new SeHaIdo('La cuenta se ha ido'));
  corte = new AbortController();
}

export interface Contestado {
  ok: boolean;
  estado: number;
  texto: string;
}

/** The whole answer. It fails without a network, and after 20 s without one. */
export const pide = (url: string, opciones: RequestInit = {}): Promise<Contestado> =>
  conPlazo(
    TOPE,
    async signal => {
      const respuesta = await fetch(url, { ...opciones, signal });
      return { ok: respuesta.ok, estado: respuesta.status, texto: await respuesta.text() };
    },
    { corte: corte.signal, tarde: new Error('La nube no ha contestado a tiempo') },
  );

/** What an answer says; an empty record when that is no record. */
export function leido(texto: string): Record<string, unknown> {
  try {
    const dicho: unknown = JSON.parse(texto);
    return esObjeto(dicho) ? dicho : {};
  } catch {
    return {};
  }
}
