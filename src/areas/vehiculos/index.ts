import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeVehiculos } from './avisos';
import { coserRepostajes } from './cargos';
import { seguirPropuesta } from './hojas';
import { vence } from './vence';

export const vehiculos: Area = {
  nombre: 'vehiculos',
  modulos: {
    coche: {
      icono: 'coche',
      nombre: 'Vehículos',
      de: 'ITV, revisiones y reparaciones, con aviso antes de que venzan.',
      palabras: 'coche moto itv seguro gasolina repostar repostaje aceite taller averia',
    },
  },
  acciones,
  cambios: [
    { campo: '#hh-fecha', al: seguirPropuesta },
    { campo: '#hh-km', al: seguirPropuesta },
  ],
  vence: [vence],
  // Otherwise the litres of a refuel that is noted already would be asked for.
  alRehacer: coserRepostajes,
  avisos: { coche: avisosDeVehiculos },
};
