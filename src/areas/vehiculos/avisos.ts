import { type FamiliaAvisos, irAPapeles } from '../../cascara';
import { avisosDeVehiculos as suenan } from '../../nucleo/avisos/hogar';
import { venceDelCoche } from './estado';
import { hojaHecho } from './hojas';

export const avisosDeVehiculos: FamiliaAvisos = {
  tipo: 'coche',
  botones: 'HITO',
  suenan: calendario => suenan(venceDelCoche({ soloAvisables: false }), calendario),
  alPulsar: ({ accion, extra, diferida }) => {
    const cual = extra.coche as { v?: string; k?: string } | undefined;
    // Nothing is done yet: it asks when it was, and when the next one is due. Not by itself, long after the press.
    if (accion !== 'hecho' || !cual || diferida) return null;
    return {
      etiqueta: '',
      claves: [],
      secciones: [],
      texto: '',
      hace: () => {
        irAPapeles('coche');
        hojaHecho(cual.v, cual.k);
      },
    };
  },
};
