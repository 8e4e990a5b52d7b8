// One pass over the account's readable profile: a mirror of this device's settings, for the day that one has another. What
// is here wins, what is missing here comes back, and nothing is ever removed because of it.

import { S } from '../../../cascara';
import { type Documento, S_VACIO } from '../../../estado';
import { fusionar, huellaDe, mismo } from '../../../nucleo/nube/fusion';
import { clavesDe, paraSubirPerfil } from '../../../nucleo/nube/perfil';
import type { Cuenta, Espejo } from '../../../nucleo/tipos/hogar';
import { nube as suNube, YaNoVale } from '../firestore';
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

/** Brings in what the mirror has got since one last looked: what one has deleted here does not come back by itself. */
function baja(S: ConCuenta, nube: Registro, claves: string[]): Documento {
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

export async function pasarPorPerfil({ doc, fundir, nube, ahora }: Aparato): Promise<void> {
  const uid = doc().cuenta?.uid;
  if (!uid) return;
  const sigue = (S: Documento): S is ConCuenta => S.cuenta?.uid === uid;
  const notar = (espejo: Espejo) =>
    fundir(S =>
      sigue(S) && !mismo(S.cuenta.espejo, espejo) ? { ...S, cuenta: { ...S.cuenta, espejo } } : S,
    );

  for (let vez = 0; vez < INTENTOS; vez++) {
    const leido = await nube.leerDoc(perfilDe(uid));
    // On another device it was deleted, with the account or in favour of the encrypted copy: nobody wants it back.
    if (!leido && doc().cuenta?.espejo) return;
    const hay = leido?.datos ?? {};
    // What one has just switched on goes up only once it was read.
    const claves = clavesDe(doc());
    const bajado = fundir(S => (sigue(S) ? baja(S, hay, claves) : S));
    const S = doc();
    if (!bajado || !sigue(S)) return;

    const sale = paraSubirPerfil(S, claves);
    const espejo: Espejo = {};
    const subido: Espejo = {};
    for (const clave of claves) {
      const aqui = huellaDe(sale[clave]);
      const alli = huellaDe(hay[clave]);
      const cambia = aqui !== alli && aqui !== S.cuenta.espejo?.[clave]?.aqui;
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
      throw error;
    }
    notar({ ...espejo, ...subido });
    return;
  }
}
