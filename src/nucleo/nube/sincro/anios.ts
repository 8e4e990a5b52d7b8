// A corrected date may take a movement to another year, and so to another piece. Taken for one that is gone here and one
// that is new there, it would be counted twice by whoever had touched it meanwhile.

import { esMapa, type Mapa } from '../../mapa';
import { bloqueDelAnio, esDeAnio, PARTICIONES } from './bloques';
import { fusionar3 } from './fusion';
import type { Llegada } from './unir';
import { AUSENTE, leerRuta, ponerRuta } from './valores';

type Llegan = Readonly<Record<string, Llegada>>;
const [PARTICION] = PARTICIONES;

const lista = (x: unknown): Mapa[] => (Array.isArray(x) ? x.filter(esMapa) : []);

/** Both sides with what one of them has moved in the same year. */
export function sinMudanzas(S: Mapa, llegan: Llegan): [Mapa, Llegan] {
  const anios = Object.entries(llegan).filter(([bloque]) => esDeAnio(bloque));
  const aqui = lista(anios.length && leerRuta(S, PARTICION.ruta));
  const suyos = new Map(aqui.filter(({ id }) => id).map(uno => [uno.id, uno]));
  const mudados = new Map<unknown, Mapa>();
  for (const [bloque, { valor, posterior }] of anios)
    for (const alli of lista(valor.lista)) {
      const suyo = suyos.get(alli.id);
      if (!suyo || bloqueDelAnio(PARTICION, suyo) === bloque) continue;
      const antes = anios.flatMap(([, { base }]) => lista(base?.lista)).find(({ id }) => id === alli.id);
      const gana = !antes || posterior ? 'remoto' : 'local';
      mudados.set(alli.id, fusionar3(antes ?? AUSENTE, suyo, alli, [], { gana, conflictos: [] }) as Mapa);
    }
  if (!mudados.size) return [S, llegan];

  const sinEllos = (unos: readonly Mapa[]) => unos.filter(({ id }) => !mudados.has(id));
  const deAnio = (bloque: string) =>
    [...mudados.values()].filter(uno => bloqueDelAnio(PARTICION, uno) === bloque);
  const nuevos = anios.map(([bloque, llega]) => [
    bloque,
    { ...llega, valor: { lista: [...sinEllos(lista(llega.valor.lista)), ...deAnio(bloque)] } },
  ]);
  return [
    ponerRuta(S, PARTICION.ruta, [...sinEllos(aqui), ...mudados.values()]) as Mapa,
    { ...llegan, ...Object.fromEntries(nuevos) },
  ];
}
