import type { Area } from '../../cascara';
import { movil } from '../../plataforma';
import { cargarFotos } from './cargar';
import { borrarFotoFuera, fotoDeFuera, olvidarFotoFuera, pintaFotoFuera, quitarFotoFuera } from './fuera';
import { fotoDelPlato } from './plato';
import { fotoDePrenda } from './prenda';

export const fotos: Area = {
  nombre: 'fotos',
  acciones: {
    'quitar-foto-fuera': quitarFotoFuera,
    'foto-prenda': ({ id }) => fotoDePrenda(id),
  },
  // A browser keeps no photographs: there a dish shows the catalogue's, and a garment its icon.
  vecinos: movil.archivos
    ? { cargarFotos, fotoDelPlato, fotoDeFuera, pintaFotoFuera, olvidarFotoFuera, borrarFotoFuera }
    : {},
};
