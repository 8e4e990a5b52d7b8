import { $, guardar, invalidar, pon, S, tirarFichero, toast } from '../../cascara';
import { cargarFotos, hazFoto } from '../fotos/servicios';
import { CARPETA_ROPA, prenda } from './estado';
import { fotoDeLaHoja } from './piezas';

export async function fotoDePrenda(id = '') {
  if (!prenda(id)) return;
  const foto = await hazFoto(CARPETA_ROPA, id, 'foto-prenda');
  const antes = prenda(id);
  if (!foto || !antes) return;
  S.armario = { ...S.armario, prendas: S.armario.prendas.map(p => (p.id === id ? { ...p, foto } : p)) };
  guardar();
  if (antes.foto) tirarFichero(`${CARPETA_ROPA}/${antes.foto}`);
  invalidar('mod-armario', 'hoy');
  // What was typed in the open sheet stays.
  if ($<HTMLInputElement>('#pr-id')?.value === id) {
    pon('pr-foto', fotoDeLaHoja({ ...antes, foto }));
    void cargarFotos($('#pr-foto'));
  }
  toast('Foto guardada');
}
