import type { Area } from '../../cascara';
import { silencio } from '../voz/servicios';
import { acciones } from './acciones';
import { cambiosAjustes } from './ajustar';
import { renderAjustesAsistente } from './ajustes';
import { ajustarAlto, seguirAlTeclado } from './compositor';
import { contextoAsistente, datosParaAsistente } from './datos';
import { asistenteListo, paradaAsistente, quienAsiste } from './estado';
import { mirarLaVoz } from './hablado';
import { bloquesAsistente, renderAsistente } from './pantalla';
import { preguntarAlAsistente } from './preguntar';
import { accionEjecutable, cambiosEjecutables, recetaPorNombre } from './propuestas';
import './vista';

export const asistente: Area = {
  nombre: 'asistente',
  modulos: {
    asistente: {
      icono: 'info',
      nombre: 'Asistente',
      de: 'Un chat sobre tu menú y tu casa. Con tu clave —hay proveedores gratuitos—, y eliges en Ajustes qué sale del móvil.',
      enMapa: () => {
        const quien = quienAsiste();
        return {
          destino: 'mod-asistente',
          familia: 'vida',
          resumen: quien ? `Chat con ${quien.proveedor}` : 'Falta la clave: en Ajustes',
          vacia: !quien,
        };
      },
    },
  },
  acciones,
  pantallas: {
    'mod-asistente': () => {
      void mirarLaVoz();
      renderAsistente();
    },
    'aj-asistente': renderAjustesAsistente,
  },
  // Nobody would see that the microphone is open.
  alTaparse: { 'mod-asistente': silencio },
  bloques: bloquesAsistente,
  cambios: cambiosAjustes,
  entradas: [{ campo: '#as-pregunta', al: ajustarAlto }],
  intros: [{ campo: '#as-pregunta', al: () => void preguntarAlAsistente() }],
  trasPintar: seguirAlTeclado,
  vecinos: { asistenteListo, paradaAsistente },
  inspeccion: {
    accionEjecutable,
    cambiosEjecutables,
    contextoAsistente,
    datosParaAsistente,
    recetaPorNombre,
  },
};
