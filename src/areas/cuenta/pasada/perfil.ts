// One pass over the account's readable profile: a mirror of this device's settings, for the day that one has another. What
// is here wins, what is missing here comes back, and nothing is ever removed because of it.

import { S } from '../../../cascara';
import { type Documento, S_VACIO } from '../../../estado';
import { fusionar, huellaDe, mismo } from '../../../nucleo/nube/fusion';
import { clavesDe, paraSubirPerfil } from '../../../nucleo/nube/perfil';
import { anotarUnaVez } from '../../../nucleo/registro';
import type { Cuenta, Espejo } from '../../../nucleo/tipos/hogar';
import { CODIGO_VALIDO, casaDe } from '../casa';
import { type Documentos, NoCabe, Prohibido, nube as suNube, YaNoVale } from '../firestore';
import { conLoDeCasa } from '../hogar';
import { type Aparato, INTENTOS } from './aparato';

const perfilDe = (uid: string): string => `usuarios/${uid}`;
/** Deletes the mirror, for good; one that is not there counts as deleted. */
export async function borrarPerfil(uid: string): Promise<void> {
  await suNube.borrarDoc(perfilDe(uid));
  if (S.cuenta) S.cuenta.espejo = {};
}

type Registro = Record<string, unknown>;
type ConCuenta = Documento & { cuenta: Cuenta };

/** Beside the slices: in which house one lives, and what one shares there. */
const CASA = 'casa';
interface SuCasa {
  codigo: string;
  dominios: Record<string, boolean>;
}
function suCasa({ cuenta, hogar }: ConCuenta): SuCasa | null {
  const { de, dentro, codigo: ultimo, dominios } = hogar;
  const codigo = cuenta.hogar?.codigo ?? (dentro && de === cuenta.uid ? ultimo : '');
  return codigo ? { codigo, dominios } : null;
}
const enElEspejo = (casa: unknown): SuCasa => {
  const { codigo = '', dominios = {} } = Object(casa) as Partial<SuCasa>;
  return { codigo: CODIGO_VALIDO.test(codigo) ? codigo : '', dominios };
};
/** A phone that has never lived anywhere moves into one's house, and so does one that has not moved since the others did. */
function aSuCasa(S: ConCuenta, casa: unknown): ConCuenta {
  const { codigo, dominios } = enElEspejo(casa);
  const visto = S.cuenta.espejo?.[CASA];
  const noticia = visto?.aqui === huellaDe(suCasa(S)) && !visto.nube.includes(huellaDe(casa));
  if (S.cuenta.hogar || (S.hogar.codigo && !noticia) || !codigo) return S;
  return { ...S, hogar: { ...S.hogar, de: S.cuenta.uid, dentro: true, codigo, dominios } };
}

/** The house that one has left on another device: the mirror names it no more, and it no longer lets one in. */
async function casaDejada(
  { cuenta }: Documento,
  casa: unknown,
  nube: Documentos,
): Promise<string | undefined> {
  const aqui = cuenta?.hogar?.codigo;
  if (!aqui || enElEspejo(casa).codigo === aqui) return undefined;
  try {
    await nube.leerDoc(casaDe(aqui));
    return undefined;
  } catch (error) {
    return error instanceof Prohibido ? aqui : undefined;
  }
}
/** Out of it, and into the one where one lives now: the next pass goes there. */
function seMuda(S: ConCuenta, casa: unknown): ConCuenta {
  const { codigo, dominios } = enElEspejo(casa);
  const hogar = codigo ? { ...S.hogar, codigo, dominios } : S.hogar;
  return { ...S, hogar: { ...hogar, de: S.cuenta.uid, dentro: !!codigo } };
}

/** Brings in what the mirror has got since one last looked: what one has deleted here does not come back by itself. */
function baja(antes: ConCuenta, nube: Registro, claves: string[]): Documento {
  const S = aSuCasa(antes, nube[CASA]);
  const { espejo = {}, intimoAqui } = S.cuenta;
  const nuevas = claves.filter(clave => !espejo[clave]?.nube.includes(huellaDe(nube[clave])));
  // Another device of one's own may still say that the diary goes up.
  const dicho = intimoAqui
    ? { ...nube, perfil: { ...(nube.perfil as Registro), nubeSensible: false } }
    : nube;
  const cambios = fusionar(S, dicho, nuevas, S_VACIO());
  // What a house carries comes through the house alone: there it may have been removed.
  return Object.keys(cambios).length ? conLoDeCasa({ ...S, ...cambios }, S) : S;
}

const laMayor = (datos: Registro): string => {
  const largo = (clave: string) => JSON.stringify(datos[clave])?.length ?? 0;
  return Object.keys(datos).reduce((una, otra) => (largo(otra) > largo(una) ? otra : una));
};

export async function pasarPorPerfil({ doc, fundir, nube, ahora }: Aparato): Promise<void> {
  const uid = doc().cuenta?.uid;
  if (!uid) return;
  const sigue = (S: Documento): S is ConCuenta => S.cuenta?.uid === uid;
  const notar = (espejo: Espejo) =>
    fundir(S =>
      sigue(S) && !mismo(S.cuenta.espejo, espejo) ? { ...S, cuenta: { ...S.cuenta, espejo } } : S,
    );

  // A document has its limit, and a diary of many years passes it: the rest goes up without it.
  const sobran: string[] = [];
  for (let vez = 0; vez < INTENTOS; vez++) {
    const leido = await nube.leerDoc(perfilDe(uid));
    // On another device it was deleted, with the account or in favour of the encrypted copy: nobody wants it back.
    if (!leido && doc().cuenta?.espejo) return;
    const hay = leido?.datos ?? {};
    const dejada = leido && (await casaDejada(doc(), hay[CASA], nube));
    if (dejada) {
      fundir(S => (sigue(S) && S.cuenta.hogar?.codigo === dejada ? seMuda(S, hay[CASA]) : S));
      return;
    }
    // What one has just switched on goes up only once it was read.
    const claves = clavesDe(doc());
    const bajado = fundir(S => (sigue(S) ? baja(S, hay, claves) : S));
    const S = doc();
    if (!bajado || !sigue(S)) return;

    const sale: Registro = { ...paraSubirPerfil(S, claves), [CASA]: suCasa(S) };
    // Only who has told it before can say that one lives there no more.
    const callaCasa = !sale[CASA] && !S.cuenta.espejo?.[CASA];
    const espejo: Espejo = {};
    const subido: Espejo = {};
    for (const clave of [...claves, CASA]) {
      const aqui = huellaDe(sale[clave]);
      const alli = huellaDe(hay[clave]);
      const calla = clave === CASA && callaCasa;
      const cambia =
        !calla && !sobran.includes(clave) && aqui !== alli && aqui !== S.cuenta.espejo?.[clave]?.aqui;
      if (cambia) subido[clave] = { aqui, nube: [aqui] };
      // The answer may get lost after the write: until it comes the mirror may hold either.
      espejo[clave] = cambia ? { aqui: '', nube: [alli, aqui] } : { aqui, nube: [alli] };
    }
    if (leido) notar(espejo);
    const nuevas = Object.keys(subido);
    if (!nuevas.length) return;
    const datos = Object.fromEntries(nuevas.map(clave => [clave, sale[clave]]));
    try {
      await nube.escribirDoc(perfilDe(uid), { ...datos, cuando: ahora() }, leido);
    } catch (error) {
      if (error instanceof YaNoVale) continue;
      if (!(error instanceof NoCabe)) throw error;
      anotarUnaVez('nube:perfil', error);
      sobran.push(laMayor(datos));
      continue;
    }
    notar({ ...espejo, ...subido });
    return;
  }
}
