// Into a home and out of it, and what it carries.

import { comparte, elHogar, olvidarPasos, S } from '../../cascara';
import { type Documento, loDeSuGente, S_VACIO } from '../../estado';
import { presentes } from '../../nucleo/listas';
import { fusionarHogar, fusionarPorId, paraElHogar } from '../../nucleo/nube/fusion';
import { clavesDeHogar, paraSubir } from '../../nucleo/nube/hogar';
import type { Cuenta, Hogar, Huellas, HuellasDelHogar } from '../../nucleo/tipos/hogar';
import type { Persona } from '../../nucleo/tipos/modulos';
import { comensales } from '../comida/servicios';

const apuntesDe = (huellas: Huellas | undefined): object => Object(Object(huellas).apuntes);

/**
 * Remembers what the home has known of kitty and twigs, once they are no longer shared: whoever shares them again, on
 * whichever device, brings nothing back that the others have removed meanwhile.
 */
export function conLoConocido(hogar: Hogar, acordado: HuellasDelHogar = {}): Hogar {
  const conocido = { ...hogar.conocido };
  for (const clave of ['bote', 'ramitas'] as const)
    if (acordado[clave])
      conocido[clave] = { apuntes: { ...apuntesDe(conocido[clave]), ...apuntesDe(acordado[clave]) } };
  return Object.keys(conocido).length ? { ...hogar, conocido } : hogar;
}

/** What was done in the last home cannot be taken back from the next. */
export const olvidarPasosDelHogar = () => olvidarPasos(['hogar', ...Object.keys(loDeSuGente(S_VACIO()))]);

/**
 * The one way into a home, and out of it with null. The last home is found as one left it; another one begins with
 * nothing of the last. Whoever calls saves.
 */
export function ponHogar(hogar: Cuenta['hogar']) {
  if (!S.cuenta) return;
  const { acordado, enviados: _, ...cuenta } = S.cuenta;
  const antes = conLoConocido(elHogar(), acordado);
  const yo = antes.miembros.find(({ uid }) => uid === cuenta.uid);
  const { deja, dejaDesde } = cuenta.hogar ? { deja: cuenta.hogar.codigo, dejaDesde: yo?.desde } : antes;
  const ultimo = cuenta.hogar?.codigo ?? antes.codigo;
  const codigo = hogar?.codigo ?? ultimo;
  // It was the home that had one cook for all of them.
  if (!hogar && comparte('menu') && comensales() === antes.miembros.length) S.perfil.comensales = 1;
  S.cuenta = { ...cuenta, hogar };
  // All of it goes into the copy again: what a home carries may never have got there, and one's other devices move with it.
  if (cuenta.sincro) S.cuenta.sincro = { ...cuenta.sincro, huellas: {} };
  S.hogar = { ...antes, miembros: [], visto: '', de: cuenta.uid, codigo, dentro: !!hogar, deja, dejaDesde };
  S.asignaciones = {};
  olvidarPasosDelHogar();

  const esOtro = !!ultimo && ultimo !== codigo;
  if (!esOtro) return;
  Object.assign(S, loDeSuGente(S_VACIO()));
  delete S.hogar.conocido;
  // Who follows another device of their own has heard from it what one shares there.
  if (antes.codigo !== codigo) S.hogar.dominios = {};
}

/** Whether one lives elsewhere by now, or nowhere, as another device has told `hogar`. */
export function viveEnOtra(cuenta: Cuenta, { de, codigo, dentro }: Hogar): boolean {
  const aqui = cuenta.hogar?.codigo;
  return de === cuenta.uid && (dentro ? aqui !== codigo : !!aqui);
}
/** `seguirAlHogar` then goes there. */
export const hayQueSeguir = (): boolean => !!S.cuenta && viveEnOtra(S.cuenta, elHogar());

/**
 * All devices of an account live in its home. Who signs in again, or hears through one of the account's copies that one
 * has moved on another device, follows. True when there is something to save.
 */
export function seguirAlHogar(): boolean {
  if (!hayQueSeguir()) return false;
  const { codigo = '', dentro, deja, dejaDesde } = elHogar();
  ponHogar(dentro ? { codigo, nombre: '', miembros: 1 } : null);
  // Whoever has left says goodbye: one may be back there by now.
  Object.assign(S.hogar, { deja, dejaDesde });
  return true;
}

const deLaCasa = ({ vehiculos }: Documento): Set<string> =>
  new Set(presentes(vehiculos).flatMap(({ id, compartido }) => (compartido ? [id] : [])));

/**
 * Of a vehicle that another device of one's own has given to the home, the home knows what came from that one: the rest was
 * noted or removed here meanwhile.
 */
function conLosDados(doc: Documento, aqui: Documento, nube: Documento): Documento {
  const { cuenta } = doc;
  const yaLoEran = deLaCasa(aqui);
  const dados = [...deLaCasa(doc)].filter(id => !yaLoEran.has(id));
  if (!cuenta?.acordado?.vehiculos || !dados.length) return doc;
  const sabidos = Object(paraElHogar(nube, {}, aqui.hogar).huellas.vehiculos);
  const suyos = Object.fromEntries(dados.map(id => [id, sabidos[id] ?? {}]));
  const vehiculos = { ...Object(cuenta.acordado.vehiculos), ...suyos };
  return { ...doc, cuenta: { ...cuenta, acordado: { ...cuenta.acordado, vehiculos } } };
}

const deCumples = (huellas: HuellasDelHogar | undefined): Record<string, Huellas> =>
  Object(Object(huellas?.cumples).personas);

/**
 * Whom another device of one's own has noted, and the home has not told of here. They come from there, with what one will give
 * them: that no home tells. From then on the home counts as knowing them.
 */
function cumplesNuevos(doc: Documento, { cuenta, cumples }: Documento, nube: Documento): Persona[] {
  const alli = new Set(nube.cumples.personas.map(({ id }) => id));
  const aqui = new Set([
    ...Object.keys(deCumples(cuenta?.acordado)),
    ...cumples.personas.map(({ id }) => id),
  ]);
  return doc.cumples.personas.filter(({ id }) => alli.has(id) && !aqui.has(id));
}

function conSabidos(doc: Documento, nuevos: readonly Persona[], huellas: HuellasDelHogar): Documento {
  const { cuenta } = doc;
  if (!cuenta?.acordado?.cumples || !nuevos.length) return doc;
  const suyas = Object.fromEntries(nuevos.map(({ id }) => [id, deCumples(huellas)[id]!]));
  const cumples = { personas: { ...deCumples(cuenta.acordado), ...suyas } };
  return { ...doc, cuenta: { ...cuenta, acordado: { ...cuenta.acordado, cumples } } };
}

/**
 * `doc`, which holds what came from `nube`, with all that the home carries as it stands in `aqui`: between the devices of
 * one person that goes through the home alone. Two ways for one thing would each take the other's news for a change made
 * here. Kitty and twigs of its people take no other way even where they are not shared: they would come along into the next
 * home.
 */
export function conLoDelHogar(doc: Documento, aqui: Documento, nube = aqui): Documento {
  const { cuenta, hogar } = aqui;
  if (!cuenta?.hogar?.codigo) return doc;
  const nuevos = cumplesNuevos(doc, aqui, nube);
  const cumples = { ...aqui.cumples, personas: [...aqui.cumples.personas, ...nuevos] };
  // Whom that device has not heard of loses nothing here.
  const personas = fusionarPorId(doc.cumples.personas, cumples.personas);
  const conTodos = { ...doc, cumples: { ...doc.cumples, personas } };
  // As if only the home had touched anything since.
  const acordado = paraElHogar(conTodos, {}, hogar).huellas;
  // Whether a vehicle is the home's, one's devices tell each other. Until both know that it is, so they do with the rest.
  const dichos = new Map(presentes(doc.vehiculos).map(uno => [uno.id, uno]));
  const alli = deLaCasa(nube);
  const vehiculos = presentes(aqui.vehiculos).map(
    uno => (!(uno.compartido && alli.has(uno.id)) && dichos.get(uno.id)) || uno,
  );
  const delHogar = paraSubir({ ...aqui, vehiculos, cumples }, hogar);
  const { cambios } = fusionarHogar(conTodos, delHogar, clavesDeHogar(hogar), { acordado });
  const unido = conLosDados({ ...doc, ...cambios, bote: aqui.bote, ramitas: aqui.ramitas }, aqui, nube);
  return conSabidos(unido, nuevos, acordado);
}
