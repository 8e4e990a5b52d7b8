import { type Acciones, abrirPantalla, type Ctx, guardar, invalidar, toast } from '../../cascara';
import { callar } from '../voz/servicios';
import { accionesAjustes } from './ajustar';
import { guardarCharla } from './almacen';
import { campoPregunta, empezarAEscribir, escribirPregunta, seguirEscribiendo } from './compositor';
import { guardarImagen } from './dibujos';
import { asist, proveedorAsist } from './estado';
import { dictarAsistente, leerEnVozAlta } from './hablado';
import { accionesPropuestas } from './hacer';
import { _asistente } from './momento';
import { renderAsistente } from './pantalla';
import { preguntarAlAsistente } from './preguntar';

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
  _asistente.sugerido = null;
  volverAIntentarlo();
  toast(`Modelo: ${id}`);
}

export const acciones: Acciones = {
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
};
