import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeVehiculos } from './avisos';
import { resumenCoche } from './estado';
import { seguirPropuesta } from './hojas';

export const vehiculos: Area = {
  nombre: 'vehiculos',
  acciones,
  grupos: [
    { caja: 're-lleno', varios: true },
    { caja: 've-compartido', varios: true },
  ],
  cambios: [
    { campo: '#hi-fecha', al: seguirPropuesta },
    { campo: '#hi-km', al: seguirPropuesta },
  ],
  avisos: { coche: avisosDeVehiculos },
  vecinos: { resumenCoche },
};
