import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  cerrarPantallas,
  guardar,
  invalidar,
  irAComprar,
  mutar,
  producto,
  receta,
  recordar,
  S,
  seVeHoja,
  soltarFichero,
  toast,
  V,
} from '../../cascara';
import { esDivisible } from '../../nucleo/comida/raciones';
import { aplicarLineas, ingredientesDe, lineasDeCompra } from '../../nucleo/compra/compra';
import { cuantos } from '../../nucleo/formato';
import type { Gusto } from '../../nucleo/tipos/comida';
import { racDe } from '../comida/servicios';
import { despensaSupuesta } from '../despensa/servicios';
import {
  apuntar,
  congelarUna,
  hojaApuntar,
  ponerCongeladoManana,
  sacarUna,
  tirarPasadas,
} from './congelador';
import { hojaReceta, rehacerReceta } from './ficha';
import { CARPETA_RECETAS, fotoPropia } from './fotos';
import { fotoDelPlato } from './hacerFoto';
import { renderRecetario } from './libro';
import { borrarReceta, guardarRecetaNueva, hojaNuevaReceta } from './propia';
import { buscarIngrediente } from './temporada';

/* The recipe sheet */

function alternarGusto(id: string, cual: 'fav' | 'no'): boolean {
  const gusto: Gusto = { ...S.gustos[id], [cual]: !S.gustos[id]?.[cual] };
  S.gustos[id] = gusto;
  guardar();
  rehacerReceta(id);
  renderRecetario();
  invalidar('aj-comida');
  return !!gusto[cual];
}

function noRepetir({ id = '' }: Ctx) {
  toast(alternarGusto(id, 'no') ? 'No te la vuelvo a proponer' : 'Vuelve al sorteo');
}

const TOPE_RACIONES = 12;
const cambiaRaciones =
  (de: (ahora: number, paso: number, escritas: number) => number | null) =>
  ({ id = '' }: Ctx) => {
    const plato = receta(id);
    if (!plato) return;
    const [ahora, escritas] = [racDe(plato), plato.raciones || 1];
    // Nobody bakes half a lasagne.
    const paso = esDivisible(plato) ? 1 : escritas;
    const rac = de(ahora, paso, escritas);
    if (rac === null) delete V.rac[id];
    else if (rac >= paso && (rac <= TOPE_RACIONES || rac <= ahora)) V.rac[id] = rac;
    rehacerReceta(id);
  };

/** Puts on the list what the pantry lacks for the portions that the sheet shows. */
function ingredientesACompra({ id = '' }: Ctx) {
  const plato = receta(id);
  if (!plato) return;
  const suma = Object.fromEntries(
    Object.entries(ingredientesDe({ rac: racDe(plato) }, plato)).map(([p, cant]) => [
      p,
      { cant, u: producto(p).unidad },
    ]),
  );
  const lineas = lineasDeCompra(suma, { producto, despensa: despensaSupuesta(), compra: S.compra });
  cerrarHoja();
  if (!lineas.length) return toast('Ya lo tenías todo');
  const { nuevas, ampliadas } = mutar(
    'los ingredientes a la lista',
    ['compra'],
    ['compra', 'cabecera', 'hoy'],
    () => {
      const cambio = aplicarLineas(S.compra, lineas);
      // Asked for by hand: the menu, passed again, does not take it back.
      for (const { p } of lineas) {
        const enLista = S.compra.find(linea => linea.p === p && !linea.hecho);
        if (!enLista) continue;
        enLista.manual = true;
        delete enLista.tanda;
      }
      return cambio;
    },
  );
  const masGrandes = ampliadas ? ` y ${cuantos(ampliadas, 'ampliada', 'ampliadas')}` : '';
  toast(`${nuevas} a la lista${masGrandes}`, { conDeshacer: true });
}

function quitarFoto({ id = '' }: Ctx) {
  const fichero = fotoPropia(id);
  if (!fichero) return;
  const paso = recordar('quitar la foto del plato', ['fotosRecetas'], ['comida']);
  paso.alDeshacer = () => {
    if (seVeHoja(receta(id)?.nombre)) rehacerReceta(id);
  };
  const { [id]: _, ...quedan } = S.fotosRecetas;
  S.fotosRecetas = quedan;
  soltarFichero(`${CARPETA_RECETAS}/${fichero}`);
  guardar();
  invalidar('comida');
  rehacerReceta(id);
  toast('Foto quitada', { conDeshacer: paso });
}

export const acciones: Acciones = {
  'ver-receta': ({ id = '' }) => hojaReceta(id),
  'foto-receta': ({ id = '' }) => fotoDelPlato(id),
  'quitar-foto-receta': quitarFoto,
  fav: ({ id = '' }) => void alternarGusto(id, 'fav'),
  'no-repetir': noRepetir,
  'ingredientes-a-compra': ingredientesACompra,
  'rac-mas': cambiaRaciones((ahora, paso) => ahora + paso),
  'rac-menos': cambiaRaciones((ahora, paso) => ahora - paso),
  'rac-normal': cambiaRaciones(() => null),
  'rac-entera': cambiaRaciones((_, __, escritas) => escritas),

  'nueva-receta': () => hojaNuevaReceta(),
  'editar-receta': ({ id }) => hojaNuevaReceta(id),
  'guardar-receta': guardarRecetaNueva,
  'borrar-receta': borrarReceta,
  'buscar-ingrediente': buscarIngrediente,

  'ir-congelador': () => {
    cerrarPantallas();
    irAComprar('congelador');
  },
  'congelar-una': congelarUna,
  'congelar-apuntar': hojaApuntar,
  'congelar-n': apuntar,
  'congelado-manana': ({ id = '' }) => ponerCongeladoManana(id),
  'congelado-sacar': sacarUna,
  'congelado-tirar': tirarPasadas,
};
