import { type GrupoVence, toque } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { textoVencePapel, venceDePapeles } from './estado';

export const vence: GrupoVence = {
  grupo: 'Papeles',
  icono: 'escudo',
  cosas: () =>
    venceDePapeles().map(papel => {
      const { clase, dias, nombre } = papel;
      const garantia = clase === 'garantia';
      return {
        nombre,
        dias,
        icono: garantia ? 'escudo' : 'lapiz',
        plazo: textoVencePapel(papel),
        estado: dias <= 7 ? 'urgente' : 'pronto',
        nota: clase === 'permanencia' ? 'Es cuando se puede comparar sin penalización.' : '',
        botones: [
          ['Ver', html`${toque('abrir-papeles')} data-t="${esc(garantia ? 'garantias' : 'contratos')}"`],
        ],
      };
    }),
};
