// Files of the private storage that a change let go, or that were taken and never noted. "Deshacer" must still find
// them, so they wait in a list beside the document, and a later start deletes those that no record names.
// A photograph that another one replaces goes at once.

import { hayIlegible, MODO_DEMO } from '../estado';
import { anotar } from '../nucleo/registro';
import { movil } from '../plataforma';
import { S } from './mundo';

const CLAVE_SUELTOS = 'olva-sueltos';
/** A path may come from a restored copy: nothing outside these folders is ever touched. */
const NUESTRA = /^(?:fin-docs|papeles-docs|salud-docs|recetas|fuera|armario|diario)\/[^/\\]+$/;
export const esRutaNuestra = (ruta: string | null | undefined): ruta is string =>
  !!ruta && NUESTRA.test(ruta) && !ruta.includes('..');

function sueltos(): string[] {
  try {
    const lista: unknown = JSON.parse(localStorage.getItem(CLAVE_SUELTOS) ?? '[]');
    return Array.isArray(lista) ? lista.filter(esRutaNuestra) : [];
  } catch {
    return [];
  }
}

function apuntar(rutas: Iterable<string>) {
  try {
    const lista = [...new Set(rutas)];
    if (lista.length) localStorage.setItem(CLAVE_SUELTOS, JSON.stringify(lista));
    else localStorage.removeItem(CLAVE_SUELTOS);
  } catch (error) {
    anotar('sueltos', error);
  }
}

/** What was let go before this run: what goes now may still be undone. */
const deAntes = sueltos();

/** "armario/pr1.jpg": its file may go once no record names it. */
export function soltarFichero(ruta: string | null | undefined) {
  if (esRutaNuestra(ruta) && !MODO_DEMO) apuntar([...sueltos(), ruta]);
}

const nombre = (ruta: string): string => ruta.slice(ruta.indexOf('/') + 1);

/** Before another document takes the place of this one: a copy of it may come back, and names these. */
export function quedarseFicheros() {
  const dicho = JSON.stringify(S);
  apuntar(sueltos().filter(ruta => !dicho.includes(nombre(ruta))));
}

/** What an earlier run let go, at each start. While a text that could not be read waits, nothing goes: it may name them. */
export async function barrerSueltos(lista: readonly string[] = deAntes): Promise<void> {
  const { archivos } = movil;
  if (!lista.length || !archivos || MODO_DEMO || hayIlegible()) return;
  const quedan: string[] = [];
  for (const path of lista) {
    // Asked for each: while one was deleted, a copy or another device may have brought the next one back.
    if (JSON.stringify(S).includes(nombre(path))) continue;
    try {
      await archivos.deleteFile({ path, directory: 'DATA' });
    } catch (error) {
      // Gone already is as good as deleted; a phone that is busy is asked again.
      const sigue = await archivos.stat({ path, directory: 'DATA' }).then(
        () => true,
        () => false,
      );
      if (sigue) {
        anotar('sueltos', error);
        quedan.push(path);
      }
    }
  }
  apuntar([...quedan, ...sueltos().filter(ruta => !lista.includes(ruta))]);
}

/** Lets go of what no undo can ask for: it goes at once, or at a later start if it cannot. */
export function tirarFichero(ruta: string) {
  soltarFichero(ruta);
  void barrerSueltos(sueltos().filter(una => una === ruta));
}
