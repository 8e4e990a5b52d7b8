// One pass over the account's readable profile: a mirror of this device's settings, for the day that one has another. What
// is here wins, what is missing here comes back, and nothing is ever removed because of it.

import { S } from '../../../cascara';
import { type Documento, S_VACIO } from '../../../estado';
import { presentes } from '../../../nucleo/listas';
import { fusionar, huellaDe, mismo } from '../../../nucleo/nube/fusion';
import { clavesDe, paraSubirPerfil } from '../../../nucleo/nube/perfil';
import type { Espejo } from '../../../nucleo/tipos/hogar';
import type { Vehiculo } from '../../../nucleo/tipos/modulos';
import { cabe, nube as suNube, YaNoVale } from '../firestore';
import { conLoDelHogar } from '../mudanza';
import { type Aparato, INTENTOS } from './aparato';
import { CLAVE_HOGAR, type ConCuenta, hogarDeAqui, seHaIdo, seMuda, sigueAlPerfil } from './hogarDelPerfil';

const perfilDe = (uid: string): string => `usuarios/${uid}`;
/** Deletes the mirror, for good; one that is not there counts as deleted. */
export async function borrarPerfil(uid: string): Promise<void> {
  await suNube.borrarDoc(perfilDe(uid));
  if (S.cuenta) S.cuenta.espejo = {};
}

type Registro = Record<string, unknown>;

/**
 * Whether a vehicle is the home's, one's devices tell each other: who has noted nothing of any since follows the mirror, and
 * else it is once one of them has given it.
 */
function conLosDeCasa(unidos: Vehiculo[], { vehiculos, cuenta }: ConCuenta, nube: unknown): Vehiculo[] {
  const sinTocar = cuenta.espejo?.vehiculos?.aqui === huellaDe(vehiculos);
  const suyos = Array.isArray(nube) ? presentes(nube as Vehiculo[]) : [];
  return unidos.map(v => {
    const [aqui, alli] = [vehiculos, suyos].map(lista => lista.find(({ id }) => id === v.id));
    const compartido = !!alli?.compartido || (!sinTocar && !!aqui?.compartido);
    return !aqui || !alli || !!v.compartido === compartido ? v : { ...v, compartido };
  });
}

/** Brings in what the mirror has got since one last looked: what one has deleted here does not come back by itself. */
function bajar(antes: ConCuenta, nube: Registro, claves: string[]): Documento {
  const S = sigueAlPerfil(antes, nube[CLAVE_HOGAR]);
  const { espejo = {}, intimoAqui } = S.cuenta;
  const nuevas = claves.filter(clave => !espejo[clave]?.nube.includes(huellaDe(nube[clave])));
  // Another device of one's own may still say that the diary goes up.
  const dicho = intimoAqui
    ? { ...nube, perfil: { ...(nube.perfil as Registro), nubeSensible: false } }
    : nube;
  const cambios = fusionar(S, dicho, nuevas, S_VACIO());
  if (nuevas.includes('vehiculos')) {
    const unidos = (cambios.vehiculos ?? S.vehiculos) as Vehiculo[];
    const vehiculos = conLosDeCasa(unidos, S, nube.vehiculos);
    if (!mismo(vehiculos, S.vehiculos)) cambios.vehiculos = vehiculos;
  }
  // What a home carries comes through the home alone: there it may have been removed.
  return Object.keys(cambios).length ? conLoDelHogar({ ...S, ...cambios }, S) : S;
}

/** What the mirror lacks, and what to note of it before that is written and after. */
function loQueFalta(S: ConCuenta, nube: Registro, claves: readonly string[]) {
  const sale: Registro = { ...paraSubirPerfil(S, claves), [CLAVE_HOGAR]: hogarDeAqui(S) };
  const { espejo = {} } = S.cuenta;
  // Only who has told it before can say that one lives there no more.
  const callaHogar = !sale[CLAVE_HOGAR] && !espejo[CLAVE_HOGAR];
  const datos: Registro = {};
  const antes: Espejo = {};
  const despues: Espejo = {};
  for (const clave of Object.keys(sale)) {
    const [aqui, alli] = [huellaDe(sale[clave]), huellaDe(nube[clave])];
    antes[clave] = despues[clave] = { aqui, nube: [alli] };
    if ((clave === CLAVE_HOGAR && callaHogar) || aqui === alli || aqui === espejo[clave]?.aqui) continue;
    if (!cabe(clave, sale[clave], { ...nube, ...datos })) continue;
    datos[clave] = sale[clave];
    // The answer may get lost after the write: until it comes the mirror may hold either.
    antes[clave] = { aqui: '', nube: [alli, aqui] };
    despues[clave] = { aqui, nube: [aqui] };
  }
  return { datos, antes, despues };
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
    const codigo = doc().cuenta?.hogar?.codigo;
    if (leido && codigo && (await seHaIdo(codigo, hay[CLAVE_HOGAR], nube))) {
      fundir(S => (sigue(S) && S.cuenta.hogar?.codigo === codigo ? seMuda(S, hay[CLAVE_HOGAR]) : S));
      return;
    }
    // What one has just switched on goes up only once it was read.
    const claves = clavesDe(doc());
    const bajado = fundir(S => (sigue(S) ? bajar(S, hay, claves) : S));
    const S = doc();
    if (!bajado || !sigue(S)) return;

    const { datos, antes, despues } = loQueFalta(S, hay, claves);
    if (leido) notar(antes);
    if (!Object.keys(datos).length) return;
    try {
      await nube.escribirDoc(perfilDe(uid), { ...datos, cuando: ahora() }, leido);
      notar(despues);
      return;
    } catch (error) {
      if (!(error instanceof YaNoVale)) throw error;
    }
  }
}
