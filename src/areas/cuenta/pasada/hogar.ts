// One pass over the shared home: reads its document, merges it into this one, and writes what the others do not know yet.

import type { Documento } from '../../../estado';
import { idNuevo } from '../../../nucleo/ids';
import { type AvisoMenu, fusionarHogar, mismo, paraElHogar, type Subida } from '../../../nucleo/nube/fusion';
import { clavesDeHogar } from '../../../nucleo/nube/hogar';
import { anotarUnaVez } from '../../../nucleo/registro';
import type { Cuenta, Miembro } from '../../../nucleo/tipos/hogar';
import { cabe, type Leido, YaNoVale } from '../firestore';
import { decirQuienSoy, miembrosDe, rutaDelHogar } from '../miembros';
import { conLoConocido } from '../mudanza';
import { type Aparato, INTENTOS } from './aparato';

type EnHogar = Documento & { cuenta: Cuenta & { hogar: NonNullable<Cuenta['hogar']> } };

const nombreDePila = ({ nombre, email }: Cuenta): string => nombre.split(' ')[0] || email;

/** Who lives there, oneself by name; null when that could not be read. */
async function quienesSomos(cuenta: Cuenta, codigo: string, { nube }: Aparato): Promise<Miembro[] | null> {
  const lista = await miembrosDe(codigo, nube);
  const nombre = nombreDePila(cuenta);
  const yo = lista?.find(({ uid }) => uid === cuenta.uid);
  if (!lista || !nombre || yo?.nombre === nombre) return lista;
  // The next pass tells it again if this one could not.
  await decirQuienSoy(codigo, cuenta.uid, nombre, nube).catch(error => anotarUnaVez('nube:nombre', error));
  if (yo) return lista.map(uno => (uno === yo ? { ...yo, nombre } : uno));
  return [...lista, { uid: cuenta.uid, nombre, desde: '' }];
}

/** Writes without an answer that are remembered: a cloud that takes none must not fill the device. */
const SIN_RESPUESTA = 20;

const texto = (x: unknown): string => (typeof x === 'string' ? x : '');
/**
 * Two records that stand in the home's document beside the slices: by device, the mark of its last write; and what those
 * who stand in the kitty are called, for who moves in later may never meet them.
 */
const delDocumento = (leido: Leido | null, campo: 'marcas' | 'nombres'): Record<string, string> =>
  Object.fromEntries(
    Object.entries(Object(leido?.datos[campo])).filter((par): par is [string, string] => !!texto(par[1])),
  );

function nombresDelBote({ bote, hogar }: Documento) {
  const salen = new Set(bote.apuntes.flatMap(({ quien, entre, casa }) => [quien, entre, casa].flat()));
  return Object.fromEntries(Object.entries(hogar.nombres ?? {}).filter(([uid]) => salen.has(uid)));
}

const versionDe = (leido: Leido | null): string => leido?.version ?? '';

/** This device's document with what was read of the home; the same one when there is nothing new in it. */
function bajar(S: EnHogar, leido: Leido | null, miembros: Miembro[], hoy: string) {
  const { enviados = [], ...cuenta } = S.cuenta;
  const datos = leido?.datos ?? {};
  // A write whose answer got lost may have arrived. Over another state of the document the others can never arrive.
  const marca = delDocumento(leido, 'marcas')[cuenta.aparato ?? ''];
  const llegado = enviados.find(envio => envio.marca === marca);
  const enCamino = enviados.filter(({ sobre }) => sobre === versionDe(leido));

  const deMiembros = Object.fromEntries(miembros.map(({ uid, nombre }) => [uid, nombre]));
  const hogar = {
    ...S.hogar,
    miembros,
    nombres: { ...delDocumento(leido, 'nombres'), ...S.hogar.nombres, ...deMiembros },
    visto: texto(datos.cuando),
  };
  const claves = clavesDeHogar(hogar);
  const { cambios, avisos, acordado } = fusionarHogar(S, datos, claves, {
    hoy,
    remotoGana: hogar.visto !== (llegado?.cuando ?? S.hogar.visto),
    acordado: { ...cuenta.acordado, ...llegado?.huellas },
    conocido: hogar.conocido,
  });

  const yaNoVa = { ...cuenta.acordado };
  for (const clave of claves) delete yaNoVa[clave];
  const dondeVive = {
    codigo: cuenta.hogar.codigo,
    nombre: texto(datos.nombre) || cuenta.hogar.nombre,
    miembros: miembros.length || 1,
  };
  const notas = {
    cuenta: { ...cuenta, acordado, hogar: dondeVive, ...(enCamino.length && { enviados: enCamino }) },
    hogar: conLoConocido(hogar, yaNoVa),
  };
  const nadaNuevo =
    Object.entries(cambios).every(([clave, valor]) => S[clave as keyof Documento] === valor) &&
    mismo(notas, { cuenta: S.cuenta, hogar: S.hogar });
  return { doc: nadaNuevo ? S : { ...S, ...cambios, ...notas }, avisos };
}

/** The fields that the home's document lacks, as far as they have room in it. */
function loQueFalta(S: EnHogar, leido: Leido | null, hoy: string): Subida {
  const documento = { ...leido?.datos };
  const { datos, huellas } = paraElHogar(S, documento, S.hogar, {
    hoy,
    acordado: S.cuenta.acordado,
    escrito: versionDe(leido).slice(0, 10),
  });
  for (const clave of Object.keys(huellas) as (keyof typeof huellas)[])
    if (cabe(clave, datos[clave], documento)) documento[clave] = datos[clave];
    else {
      delete datos[clave];
      delete huellas[clave];
    }
  if (datos.bote) datos.nombres = nombresDelBote(S);
  return { datos, huellas };
}

interface PasadaHogar {
  /** The meals that others have changed. */
  avisos: AvisoMenu[];
  /** Why what waits here could not go up. What came down is here all the same. */
  fallo?: unknown;
}

/** Fails when nothing could be read. */
export async function pasarPorHogar(aparato: Aparato): Promise<PasadaHogar> {
  const { doc, fundir, nube, hoy, ahora } = aparato;
  const { cuenta } = doc();
  const codigo = cuenta?.hogar?.codigo;
  if (!cuenta || !codigo) return { avisos: [] };
  const sigue = (S: Documento): S is EnHogar =>
    S.cuenta?.uid === cuenta.uid && S.cuenta.hogar?.codigo === codigo;
  const enHogar = (une: (S: EnHogar) => Documento) => fundir(S => (sigue(S) ? une(S) : S));

  const gente = quienesSomos(cuenta, codigo, aparato);
  const avisos: AvisoMenu[] = [];
  let bajado = false;
  try {
    for (let vez = 0; vez < INTENTOS; vez++) {
      const [leido, miembros] = await Promise.all([nube.leerDoc(rutaDelHogar(codigo)), gente]);
      bajado = enHogar(S => {
        const bajada = bajar(S, leido, miembros ?? S.hogar.miembros, hoy());
        avisos.push(...bajada.avisos);
        return bajada.doc;
      });
      const S = doc();
      if (!bajado || !sigue(S)) return { avisos: [] };
      const { datos, huellas } = loQueFalta(S, leido, hoy());
      if (!Object.keys(datos).length) return { avisos };

      // The answer may get lost after the write, and somebody may write after it: by its mark one knows that it arrived.
      const { aparato: esteAparato = idNuevo('ap'), enviados = [] } = S.cuenta;
      const envio = { marca: idNuevo(''), cuando: ahora(), sobre: versionDe(leido), huellas };
      const notados = [...enviados, envio].slice(-SIN_RESPUESTA);
      enHogar(S => ({ ...S, cuenta: { ...S.cuenta, aparato: esteAparato, enviados: notados } }));
      const { marca, cuando } = envio;
      const marcas = { ...delDocumento(leido, 'marcas'), [esteAparato]: marca };
      try {
        await nube.escribirDoc(rutaDelHogar(codigo), { ...datos, marcas, cuando }, leido);
      } catch (error) {
        if (error instanceof YaNoVale) continue;
        throw error;
      }
      enHogar(S => {
        const { enviados: _, ...cuenta } = S.cuenta;
        const acordado = { ...cuenta.acordado, ...huellas };
        return { ...S, cuenta: { ...cuenta, acordado }, hogar: { ...S.hogar, visto: cuando } };
      });
      return { avisos };
    }
  } catch (fallo) {
    if (!bajado) throw fallo;
    return { avisos, fallo };
  }
  return { avisos };
}
