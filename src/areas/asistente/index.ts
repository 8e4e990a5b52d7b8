import { type Area, abrirPantalla, type Ctx, guardar, invalidar, toast } from '../../cascara';
import { callar, silencio } from '../voz/servicios';
import { accionesAjustes, cambiosAjustes } from './ajustar';
import { renderAjustesAsistente } from './ajustes';
import { guardarCharla } from './almacen';
import {
  ajustarAlto,
  campoPregunta,
  empezarAEscribir,
  escribirPregunta,
  seguirAlTeclado,
  seguirEscribiendo,
} from './compositor';
import { guardarImagen } from './dibujos';
import { asist, asistenteListo, paradaAsistente, proveedorAsist, quienAsiste } from './estado';
import { dictarAsistente, leerEnVozAlta, mirarLaVoz } from './hablado';
import { accionesPropuestas } from './hacer';
import { momento } from './momento';
import { bloquesAsistente, renderAsistente } from './pantalla';
import { preguntarAlAsistente } from './preguntar';
import './vista';

/** Every question is paid for: a chip only writes it. */
function escribir({ id = '' }: Ctx) {
  escribirPregunta(id);
  campoPregunta()?.focus();
}

function volverAIntentarlo() {
  delete asist().parada;
  guardar();
  invalidar('mod-asistente', 'aj-asistente', 'cabecera');
}

function ponerModelo({ id = '' }: Ctx) {
  asist().modelos = { ...asist().modelos, [proveedorAsist()]: id };
  momento.sugerido = null;
  volverAIntentarlo();
  toast(`Modelo: ${id}`);
}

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
  acciones: {
    ...accionesAjustes,
    ...accionesPropuestas,
    'abrir-asistente': () => {
      abrirPantalla('mod-asistente');
      empezarAEscribir();
    },
    'as-preguntar': () => preguntarAlAsistente(),
    'as-nueva': () => {
      void callar();
      guardarCharla([]);
      renderAsistente();
      seguirEscribiendo();
      toast('Conversación nueva');
    },
    'as-modelo-sugerido': ponerModelo,
    'as-reintentar': volverAIntentarlo,
    'as-micro': dictarAsistente,
    'as-leer': leerEnVozAlta,
    'as-sugerencia': escribir,
    'as-desde-hoy': ctx => {
      abrirPantalla('mod-asistente');
      escribir(ctx);
    },
    'as-guardar-imagen': guardarImagen,
  },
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
};
