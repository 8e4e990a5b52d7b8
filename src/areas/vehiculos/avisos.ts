import { type FamiliaAvisos, irAPapeles } from '../../cascara';
import { avisosDeVehiculos as suenan } from '../../nucleo/avisos/hogar';
import { venceDelCoche } from './estado';
import { hojaHecho } from './hojas';

export const avisosDeVehiculos: FamiliaAvisos = {
  tipo: 'coche',
  botones: 'HITO',
  suenan: calendario => suenan(venceDelCoche({ soloAvisables: false }), calendario),
  alPulsar: ({ accion, extra }) => {
    const cual = extra.coche as { v?: string; k?: string } | undefined;
    if (accion !== 'hecho' || !cual) return null;
    // Nothing is done yet: it asks when it was, and when the next one is due.
    return {
      ...{ etiqueta: '', claves: [], secciones: [], texto: '' },
      hace: () => {
        irAPapeles('coche');
        hojaHecho(cual.v, cual.k);
      },
    };
  },
};
