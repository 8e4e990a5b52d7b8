import { type FamiliaAvisos, S } from '../../cascara';
import { avisoDeRegalo, avisosDeCumples } from '../../nucleo/avisos/hogar';
import { resolver } from './acciones';
import { cumplesProximos, regalosPendientes } from './estado';

export const avisosCumples: FamiliaAvisos = {
  tipo: 'cumple',
  suenan: calendario => avisosDeCumples(cumplesProximos(), calendario, S.cumples?.avisoDias ?? 3),
};

export const avisosRegalo: FamiliaAvisos = {
  tipo: 'regalo',
  botones: 'REGALO',
  suenan: calendario => avisoDeRegalo(regalosPendientes(), calendario),
  alPulsar: ({ accion, extra }) => {
    const clave = String(extra.regalo ?? '');
    if (!clave || !['tengo', 'no'].includes(accion) || Object.hasOwn(S.cumples?.resueltos ?? {}, clave))
      return null;
    return {
      etiqueta: 'la idea de regalo',
      claves: ['cumples'],
      secciones: ['hoy', 'mod-cumples'],
      hace: () => resolver(clave, accion === 'tengo' ? 'si' : 'no'),
      texto: accion === 'tengo' ? 'Regalo: ya lo tienes' : 'Regalo: este año no',
    };
  },
};
