import type { Area } from '../../cascara';
import { movil } from '../../plataforma';
import { cargarFotos, hayFotos } from './cargar';
import { borrarFotoFuera, fotoDeFuera, olvidarFotoFuera, pintaFotoFuera, quitarFotoFuera } from './fuera';
import { fotoDelPlato } from './plato';
import { fotoDePrenda } from './prenda';

export const fotos: Area = {
  nombre: 'fotos',
  acciones: {
    'quitar-foto-fuera': quitarFotoFuera,
    'foto-prenda': ({ id }) => fotoDePrenda(id),
  },
  // A browser takes none, and without the encrypted copy it has none to show.
  vecinos: {
    ...{ hayFotos, cargarFotos, pintaFotoFuera },
    ...(movil.archivos && { fotoDelPlato, fotoDeFuera, olvidarFotoFuera, borrarFotoFuera }),
  },
};
