// The mirror also names the house where one lives: who moves on one device moves on all of them.

import type { Documento } from '../../../estado';
import { huellaDe } from '../../../nucleo/nube/fusion';
import type { Cuenta } from '../../../nucleo/tipos/hogar';
import { CODIGO_VALIDO, casaDe } from '../casa';
import { type Documentos, Prohibido } from '../firestore';

export type ConCuenta = Documento & { cuenta: Cuenta };

/** Where it stands there, beside the slices. */
export const CASA = 'casa';
interface SuCasa {
  codigo: string;
  /** What one shares there. */
  dominios: Record<string, boolean>;
}

/** The house that this device would name. */
export function suCasa({ cuenta, hogar }: ConCuenta): SuCasa | null {
  const { de, dentro, codigo: ultimo, dominios } = hogar;
  const codigo = cuenta.hogar?.codigo ?? (dentro && de === cuenta.uid ? ultimo : '');
  return codigo ? { codigo, dominios } : null;
}

/** The one that the mirror names; without a code there is none. */
function laDelEspejo(casa: unknown): SuCasa {
  const { codigo = '', dominios = {} } = Object(casa) as Partial<SuCasa>;
  return { codigo: CODIGO_VALIDO.test(codigo) ? codigo : '', dominios };
}

/** Into the house that the mirror names, or out of one's own: the next pass goes there. */
export function seMuda(S: ConCuenta, casa: unknown): ConCuenta {
  const { codigo, dominios } = laDelEspejo(casa);
  const hogar = codigo ? { ...S.hogar, codigo, dominios } : S.hogar;
  return { ...S, hogar: { ...hogar, de: S.cuenta.uid, dentro: !!codigo } };
}

/** A phone that has never lived anywhere moves into one's house, and so does one that has not moved since the others did. */
export function conSuCasa(S: ConCuenta, casa: unknown): ConCuenta {
  const visto = S.cuenta.espejo?.[CASA];
  const esNoticia = visto?.aqui === huellaDe(suCasa(S)) && !visto.nube.includes(huellaDe(casa));
  const seQueda = S.cuenta.hogar || (S.hogar.codigo && !esNoticia) || !laDelEspejo(casa).codigo;
  return seQueda ? S : seMuda(S, casa);
}

/** Whether one has left that house on another device: the mirror names it no more, and it no longer lets one in. */
export async function seHaIdo(codigo: string, casa: unknown, nube: Documentos): Promise<boolean> {
  if (laDelEspejo(casa).codigo === codigo) return false;
  try {
    await nube.leerDoc(casaDe(codigo));
    return false;
  } catch (error) {
    return error instanceof Prohibido;
  }
}
