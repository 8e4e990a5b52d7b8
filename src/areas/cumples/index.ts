import type { Area } from '../../cascara';
import { acciones, cambiarAntelacion } from './acciones';
import { avisosCumples, avisosRegalo } from './avisos';
import { cumplesProximos, resumenCumples } from './estado';
import { renderCumples } from './pantalla';
import { vence } from './vence';

export const cumples: Area = {
  nombre: 'cumples',
  modulos: {
    cumples: {
      icono: 'campana',
      nombre: 'Cumpleaños',
      de: 'Los de tus contactos de Google, más los que apuntes, con idea de regalo.',
      palabras: 'cumple regalos felicitar santos aniversario',
      enMapa: () => {
        const [proximo] = cumplesProximos(1);
        return {
          destino: 'mod-cumples',
          familia: 'vida',
          resumen: resumenCumples(),
          punto: proximo?.dias === 0 ? 'ambar' : '',
          vacia: !proximo,
        };
      },
    },
  },
  acciones,
  vence,
  avisos: { cumples: avisosCumples, regalo: avisosRegalo },
  pantallas: { 'mod-cumples': renderCumples },
  grupos: [{ caja: 'cu-alergias', atributo: 'data-alergia', varios: true }],
  cambios: [{ campo: '#rg-dias', al: cambiarAntelacion }],
};
