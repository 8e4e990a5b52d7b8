// A corrected date may take a movement to another year, and so to another piece. Taken for one that is gone here and one
// that is new there, it would be counted twice by whoever had touched it meanwhile.

import { esMapa, type Mapa } from '../../mapa';
import { bloqueDelAnio, esDeAnio, type Llegada, PARTICIONES } from './bloques';
import { fusionar3 } from './fusion';
import { AUSENTE, leerRuta, ponerRuta } from './valores';

type Llegan = Readonly<Record<string, Llegada>>;
const [MOVIMIENTOS] = PARTICIONES;
const anioDe = (mov: Mapa): string => bloqueDelAnio(MOVIMIENTOS, mov);

const lista = (x: unknown): Mapa[] => (Array.isArray(x) ? x.filter(esMapa) : []);

/** Both sides, with each movement that they keep under different years joined and put under one. */
export function enElMismoAnio(S: Mapa, llegan: Llegan): [Mapa, Llegan] {
  const anios = Object.entries(llegan).filter(([bloque]) => esDeAnio(bloque));
  if (!anios.length) return [S, llegan];
  const movimientos = lista(leerRuta(S, MOVIMIENTOS.ruta));
  const porId = new Map(movimientos.filter(({ id }) => id).map(mov => [mov.id, mov]));
  const juntos = new Map<unknown, Mapa>();
  for (const [bloque, { valor, posterior }] of anios)
    for (const alli of lista(valor.lista)) {
      const aqui = porId.get(alli.id);
      if (!aqui || anioDe(aqui) === bloque) continue;
      const antes = anios.flatMap(([, { base }]) => lista(base?.lista)).find(({ id }) => id === alli.id);
      const gana = !antes || posterior ? 'remoto' : 'local';
      juntos.set(alli.id, fusionar3(antes ?? AUSENTE, aqui, alli, [], { gana, conflictos: [] }) as Mapa);
    }
  if (!juntos.size) return [S, llegan];

  const losDemas = (movs: readonly Mapa[]) => movs.filter(({ id }) => !juntos.has(id));
  const enSuAnio = anios.map(([bloque, llega]): [string, Llegada] => {
    const deEste = [...juntos.values()].filter(mov => anioDe(mov) === bloque);
    return [bloque, { ...llega, valor: { lista: [...losDemas(lista(llega.valor.lista)), ...deEste] } }];
  });
  return [
    ponerRuta(S, MOVIMIENTOS.ruta, [...losDemas(movimientos), ...juntos.values()]) as Mapa,
    { ...llegan, ...Object.fromEntries(enSuAnio) },
  ];
}
