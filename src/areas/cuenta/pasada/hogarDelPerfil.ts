// The mirror also names the home where one lives: who moves on one device moves on all of them.

import type { Documento } from '../../../estado';
import { huellaDe } from '../../../nucleo/nube/fusion';
import type { Cuenta } from '../../../nucleo/tipos/hogar';
import { type Documentos, Prohibido } from '../firestore';
import { CODIGO_VALIDO, rutaDelHogar } from '../miembros';

export type ConCuenta = Documento & { cuenta: Cuenta };

/** Where it stands there, beside the slices. */
export const CLAVE_HOGAR = 'casa';
interface HogarDelPerfil {
  codigo: string;
  /** What one shares there. */
  dominios: Record<string, boolean>;
}

/** The home that this device would name. */
export function hogarDeAqui({ cuenta, hogar }: ConCuenta): HogarDelPerfil | null {
  const { de, dentro, codigo: ultimo, dominios } = hogar;
  const codigo = cuenta.hogar?.codigo ?? (dentro && de === cuenta.uid ? ultimo : '');
  return codigo ? { codigo, dominios } : null;
}

/** The one that the mirror names; without a code there is none. */
function hogarDelPerfil(dicho: unknown): HogarDelPerfil {
  const { codigo = '', dominios = {} } = Object(dicho) as Partial<HogarDelPerfil>;
  return { codigo: CODIGO_VALIDO.test(codigo) ? codigo : '', dominios };
}

/** Into the home that the mirror names, or out of one's own: the next pass goes there. It is no news of this device's. */
export function seMuda(S: ConCuenta, dicho: unknown): ConCuenta {
  const { codigo, dominios } = hogarDelPerfil(dicho);
  const hogar = codigo ? { ...S.hogar, codigo, dominios } : S.hogar;
  const oido = { aqui: huellaDe(codigo ? { codigo, dominios } : null), nube: [huellaDe(dicho)] };
  const espejo = { ...S.cuenta.espejo, [CLAVE_HOGAR]: oido };
  return {
    ...S,
    hogar: { ...hogar, de: S.cuenta.uid, dentro: !!codigo },
    cuenta: { ...S.cuenta, espejo },
  };
}

/** A phone that has never lived anywhere moves into one's home, and so does one that has not moved since the others did. */
export function sigueAlPerfil(S: ConCuenta, dicho: unknown): ConCuenta {
  if (S.cuenta.hogar || !hogarDelPerfil(dicho).codigo) return S;
  const visto = S.cuenta.espejo?.[CLAVE_HOGAR];
  const sigueDondeEstaba = visto?.aqui === huellaDe(hogarDeAqui(S));
  const esNoticia = sigueDondeEstaba && !visto.nube.includes(huellaDe(dicho));
  return !S.hogar.codigo || esNoticia ? seMuda(S, dicho) : S;
}

/**
 * Whether one has left that home on another device: the mirror names it no more, and it no longer lets one in. Fails where
 * that cannot be known: whoever went on would name it there again.
 */
export async function seHaIdo(codigo: string, dicho: unknown, nube: Documentos): Promise<boolean> {
  if (hogarDelPerfil(dicho).codigo === codigo) return false;
  try {
    await nube.leerDoc(rutaDelHogar(codigo));
    return false;
  } catch (error) {
    if (error instanceof Prohibido) return true;
    throw error;
  }
}
