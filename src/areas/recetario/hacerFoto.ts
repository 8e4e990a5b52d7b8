import { guardar, invalidar, receta, rehacerHoja, S, seVeHoja, tirarFichero, toast } from '../../cascara';
import { hazFoto } from '../fotos/servicios';
import { hojaReceta } from './ficha';
import { CARPETA_RECETAS } from './fotos';

export async function fotoDelPlato(id: string) {
  if (!receta(id)) return;
  const nombre = await hazFoto(CARPETA_RECETAS, id, 'foto-receta');
  const plato = receta(id);
  if (!nombre || !plato) return;
  const vieja = Object.hasOwn(S.fotosRecetas ?? {}, id) && S.fotosRecetas[id];
  S.fotosRecetas = { ...S.fotosRecetas, [id]: nombre };
  if (vieja) tirarFichero(`${CARPETA_RECETAS}/${vieja}`);
  guardar();
  invalidar('comida');
  if (seVeHoja(plato.nombre)) rehacerHoja(() => hojaReceta(id));
  toast(`${plato.nombre}: con tu foto`);
}
