// One pass over the shared home: reads its document, merges it into this one, and writes what the others do not know yet.

import type { Documento } from '../../../estado';
import { idNuevo } from '../../../nucleo/ids';
import { type AvisoMenu, fusionarHogar, mismo, paraElHogar } from '../../../nucleo/nube/fusion';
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
type Marcas = Record<string, string>;
/** In the home's document each device leaves the mark of its last write. */
const marcasDe = (leido: Leido | null): Marcas => ({ ...(leido?.datos.marcas as Marcas | null) });
/** So does whoever stands in the kitty their name: who moves in later may never meet them. */
const nombresDe = (leido: Leido | null): Record<string, string> =>
  Object.fromEntries(
    Object.entries({ ...(leido?.datos.nombres as Record<string, string> | null) }).filter(([, nombre]) =>
      texto(nombre),
    ),
  );
function nombresDelBote({ bote, hogar }: Documento) {
  const salen = new Set(bote.apuntes.flatMap(({ quien, entre, casa }) => [quien, entre, casa].flat()));
  return Object.fromEntries(Object.entries(hogar.nombres ?? {}).filter(([uid]) => salen.has(uid)));
}
const versionDe = (leido: Leido | null): string => leido?.version ?? '';

function baja(S: EnHogar, leido: Leido | null, miembros: Miembro[] | null, hoy: string) {
  const { enviados = [], ...cuenta } = S.cuenta;
  const datos = leido?.datos ?? {};
  const llegado = enviados.find(({ marca }) => marca === marcasDe(leido)[cuenta.aparato ?? '']);
  // Over another state of the document the others can never arrive.
  const enCamino = enviados.filter(({ sobre }) => sobre === versionDe(leido));

  const gente = miembros ?? S.hogar.miembros;
  const hogar = {
    ...S.hogar,
    miembros: gente,
    nombres: {
      ...nombresDe(leido),
      ...S.hogar.nombres,
      ...Object.fromEntries(gente.map(({ uid, nombre }) => [uid, nombre])),
    },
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
  const suya = {
    codigo: cuenta.hogar.codigo,
    nombre: texto(datos.nombre) || cuenta.hogar.nombre,
    miembros: hogar.miembros.length || 1,
  };
  const notas = {
    cuenta: { ...cuenta, acordado, hogar: suya, ...(enCamino.length && { enviados: enCamino }) },
    hogar: conLoConocido(hogar, yaNoVa),
  };
  const nada =
    Object.entries(cambios).every(([clave, valor]) => S[clave as keyof Documento] === valor) &&
    mismo(notas, { cuenta: S.cuenta, hogar: S.hogar });
  return { unido: nada ? S : { ...S, ...cambios, ...notas }, avisos };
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
        const bajada = baja(S, leido, miembros, hoy());
        avisos.push(...bajada.avisos);
        return bajada.unido;
      });
      const S = doc();
      if (!bajado || !sigue(S)) return { avisos: [] };
      const { acordado, aparato: yo = idNuevo('ap'), enviados = [] } = S.cuenta;
      const { datos, huellas } = paraElHogar(S, leido?.datos ?? {}, S.hogar, { hoy: hoy(), acordado });
      for (const clave of Object.keys(huellas) as (keyof typeof huellas)[])
        if (!cabe(clave, datos[clave])) {
          delete datos[clave];
          delete huellas[clave];
        }
      if (!Object.keys(datos).length) return { avisos };

      const cuando = ahora();
      // The answer may get lost after the write, and somebody may write after it: by its mark one knows that it arrived.
      const envio = { marca: idNuevo(''), cuando, sobre: versionDe(leido), huellas };
      const notados = [...enviados, envio].slice(-SIN_RESPUESTA);
      enHogar(S => ({ ...S, cuenta: { ...S.cuenta, aparato: yo, enviados: notados } }));
      try {
        const marcas = { ...marcasDe(leido), [yo]: envio.marca };
        const nombres = datos.bote ? { nombres: nombresDelBote(S) } : {};
        await nube.escribirDoc(rutaDelHogar(codigo), { ...datos, ...nombres, marcas, cuando }, leido);
      } catch (error) {
        if (error instanceof YaNoVale) continue;
        throw error;
      }
      enHogar(S => {
        const { enviados: _, ...cuenta } = S.cuenta;
        const acordadas = { ...cuenta.acordado, ...huellas };
        return { ...S, cuenta: { ...cuenta, acordado: acordadas }, hogar: { ...S.hogar, visto: cuando } };
      });
      return { avisos };
    }
  } catch (fallo) {
    if (!bajado) throw fallo;
    return { avisos, fallo };
  }
  return { avisos };
}
