// The documents of a shared home: its own, named by its code, and one for each member, which only that member writes.

import { elHogar, S } from '../../cascara';
import { letrasAlAzar } from '../../nucleo/nube/cifrado';
import { deCampos } from '../../nucleo/nube/valores';
import type { Cuenta, Miembro } from '../../nucleo/tipos/hogar';
import { type Documentos, nube, Prohibido } from './firestore';
import { conNube } from './sesion';
import { SinSesion } from './sesion/config';

/** Older codes are shorter. */
export const CODIGO_VALIDO = /^[A-Z0-9]{6,12}$/;

export const codigoNuevo = (largo = 10): string => letrasAlAzar(largo);

const noExiste = () => new Error('Ese código no existe');

/** The path of its document. A code may come from a copy, or from whoever typed it. */
export function rutaDelHogar(codigo: string): string {
  if (!CODIGO_VALIDO.test(codigo)) throw noExiste();
  return `hogares/${codigo}`;
}
const miembro = (codigo: string, uid: string) => `${rutaDelHogar(codigo)}/miembros/${uid}`;
const yo = (): string => S.cuenta?.uid ?? '';

/** Who lives there; null when that could not be read, which is not the same as nobody. */
export async function miembrosDe(codigo: string, { pedir }: Documentos = nube): Promise<Miembro[] | null> {
  const lista = await pedir(`${rutaDelHogar(codigo)}/miembros`).catch(() => null);
  if (!lista) return null;
  const documentos = Array.isArray(lista.documents) ? lista.documents : [];
  return documentos.map(({ name, fields }) => {
    const { nombre, desde } = deCampos(fields);
    return { uid: String(name).split('/').at(-1)!, nombre: String(nombre ?? ''), desde: String(desde ?? '') };
  });
}

export const decirQuienSoy = (
  codigo: string,
  uid: string,
  nombre: string,
  { escribirDoc }: Documentos = nube,
) => escribirDoc(miembro(codigo, uid), { nombre });

const entrar = (codigo: string) =>
  nube.escribirDoc(miembro(codigo, yo()), { desde: new Date().toISOString() });

/** Founds a home with oneself in it, and gives its code; nothing when it failed. One does not live there yet: `ponHogar`. */
export const crearHogar = (nombre: string): Promise<string | undefined> =>
  conNube('crear-hogar', async () => {
    const codigo = codigoNuevo();
    await nube.escribirDoc(rutaDelHogar(codigo), {
      nombre: nombre || 'Nuestra casa',
      tareas: {},
      asignaciones: {},
    });
    await entrar(codigo);
    return codigo;
  });

/** Becomes a member of a home, and gives what `ponHogar` takes. Fails with words for the user. */
export async function unirseAHogar(escrito: string): Promise<NonNullable<Cuenta['hogar']>> {
  const codigo = escrito.trim().toUpperCase();
  const ruta = rutaDelHogar(codigo);
  try {
    await entrar(codigo);
  } catch (error) {
    if (error instanceof SinSesion) throw error;
    // Whoever gets no answer has typed no wrong code.
    throw error instanceof Prohibido
      ? noExiste()
      : new Error('No se ha podido entrar: prueba otra vez con conexión');
  }
  // From here on one stands on its list: what cannot be read now comes with the next pass.
  const [hogar, miembros] = await Promise.all([nube.leerDoc(ruta).catch(() => null), miembrosDe(codigo)]);
  return { codigo, nombre: String(hogar?.datos.nombre ?? ''), miembros: miembros?.length || 1 };
}

/** Takes oneself off the list of a home; what one wrote down there stays for the others. */
export const dejarHogar = async (codigo = S.cuenta?.hogar?.codigo): Promise<void> => {
  if (codigo) await nube.borrarDoc(miembro(codigo, yo()));
};

/**
 * Whether one has entered it again since, on another device: its list then tells another moment. Fails when nobody can
 * tell.
 */
async function haVuelto(codigo: string, desde: string | undefined): Promise<boolean> {
  if (!desde) return false;
  const aqui = await nube.leerDoc(miembro(codigo, yo())).catch(error => {
    // Only who lives there may read it.
    if (error instanceof Prohibido) return null;
    throw error;
  });
  return !!aqui && aqui.datos.desde !== desde;
}

/** The home that one has left no longer counts on one: nobody else can take one off its list. True when it has heard. */
export async function despedirse(): Promise<boolean> {
  const { de, deja, dejaDesde } = elHogar();
  if (!deja || de !== yo()) return false;
  if (deja !== S.cuenta?.hogar?.codigo && !(await haVuelto(deja, dejaDesde))) await dejarHogar(deja);
  if (elHogar().deja === deja) delete elHogar().deja;
  return true;
}
