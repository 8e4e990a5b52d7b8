import { type GrupoVence, toque } from '../../cascara';
import { elCuando } from '../../nucleo/fechas';
import { recordatoriosActivos } from './estado';

export const vence: GrupoVence = {
  grupo: 'Recordatorios',
  icono: 'campana',
  cosas: () =>
    recordatoriosActivos().map(({ r: { id, nombre, icono, nota }, e: { dias, estado, vence } }) => {
      const plazo = `${dias < 0 ? 'Tocaba' : 'Toca'} ${elCuando(vence)}`;
      return {
        nombre,
        icono,
        nota,
        dias,
        estado,
        plazo,
        botones: [['Ya está hecho', toque('hecho-rec', { id })]],
        urge: `${nombre}: ${plazo.toLowerCase()}`,
      };
    }),
};
