import { type FamiliaAvisos, modulo } from '../../cascara';
import { avisosDeCartilla } from '../../nucleo/avisos/hogar';
import { sanidadPendiente } from '../../nucleo/hogar/mascotas';
import { apuntaSanidad } from './acciones';
import { mascota, mascotas, tiposMascota } from './estado';

export const avisosDeMascotas: FamiliaAvisos = {
  tipo: 'cartilla',
  botones: 'CARTILLA',
  suenan: calendario =>
    modulo('mascotas')
      ? avisosDeCartilla(
          sanidadPendiente(mascotas(), tiposMascota(), calendario.hoy, { soloAvisables: false }),
          calendario,
        )
      : [],
  alPulsar: ({ accion, extra, pulsado }) => {
    const { id = '', k = '' } = (extra.mascota ?? {}) as { id?: string; k?: string };
    const m = mascota(id);
    if (accion !== 'hecho' || !m || m.sanidad.some(({ que, fecha }) => que === k && fecha >= pulsado))
      return null;
    return {
      etiqueta: 'apuntar en la cartilla',
      claves: ['mascotas'],
      secciones: ['hoy', 'mod-seres', 'todo'],
      hace: () => apuntaSanidad(id, k, pulsado),
      texto: `${m.nombre}: apuntado en la cartilla`,
    };
  },
};
