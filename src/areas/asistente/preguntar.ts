// One question, from the tap to the stored answer.

import { grave, guardar, invalidar } from '../../cascara';
import {
  apuntaUso,
  clasificaError,
  historialPara,
  llamada,
  type Mensaje,
  modeloSugerido,
  type Pregunta,
} from '../../nucleo/asistente/asistente';
import { anotar } from '../../nucleo/registro';
import { charlaAsistente, guardarCharla } from './almacen';
import { crecer, irAlFinal, pintarCharla } from './charla';
import { campoPregunta, escribirPregunta, pintarCompositor, seguirEscribiendo } from './compositor';
import { contextoAsistente } from './datos';
import { pedirImagenesDe } from './dibujos';
import {
  asist,
  casillasPuestas,
  claveAsistente,
  claveMesAsist,
  imagenesListas,
  modeloAsist,
  porQueNoAsistente,
  proponeCosas,
  proveedorAsist,
} from './estado';
import { _asistente } from './momento';
import { renderAsistente } from './pantalla';
import { tareasNombradas } from './propuestas';
import { type Contestacion, contesta } from './red';

const encargo = (pregunta: string): Pregunta => ({
  proveedor: proveedorAsist(),
  clave: claveAsistente(),
  modelo: modeloAsist(),
  url: asist().url,
  pregunta,
  contexto: contextoAsistente(),
  historial: historialPara(charlaAsistente(), asist()),
  conImagenes: imagenesListas(),
  conAcciones: proponeCosas(),
});

/** Some repeat the key that they refuse. */
const sinClave = (error: string, clave = ''): string =>
  clave ? error.replaceAll(clave, '«la clave»') : error;

/** What a failure means for the next questions; gives its reason, as the user reads it. */
function anotaFallo({ status, json, retryAfter }: Contestacion, error: string, proveedor = ''): string {
  const parada = status ? clasificaError(status, json, { retryAfter, proveedor }) : null;
  if (parada) {
    // Whoever has changed the provider meanwhile may ask the new one.
    if (proveedor === proveedorAsist()) asist().parada = parada;
    anotar('asistente:parada', `${parada.motivo} (${status})`);
  }
  const sugerido = modeloSugerido(error);
  _asistente.sugerido = sugerido === modeloAsist() ? null : sugerido;
  return parada?.texto ?? error;
}

async function respuestaA(datos: Pregunta, peticion: Parameters<typeof contesta>[1]): Promise<Mensaje> {
  const sabia = casillasPuestas();
  const contestacion = await contesta(datos, peticion, texto => {
    _asistente.parcial = texto;
    crecer();
  });
  // The home may have been replaced meanwhile: the settings are taken again.
  const { texto, cortada, tokens, error } = contestacion.respuesta;
  const cuando = Date.now();
  if (error !== undefined) {
    const motivo = anotaFallo(contestacion, sinClave(error, datos.clave), datos.proveedor);
    // Some send a whole page.
    const breve = motivo.slice(0, 400).replace(/[\s.]+$/, '');
    return { rol: 'asistente', texto: `No ha salido: ${breve}.`, error: true, cuando };
  }
  _asistente.sugerido = null;
  if (tokens) asist().uso = apuntaUso(asist().uso, claveMesAsist(), tokens);
  return { rol: 'asistente', texto, cortada, cuando, sabia, tareas: tareasNombradas(texto) };
}

/** Asks what stands in the field. Gives the answer's place in the conversation, or null when there is none. */
export async function preguntarAlAsistente(): Promise<number | null> {
  if (_asistente.enviando) return null;
  const pregunta = campoPregunta()?.value.trim() ?? '';
  const porQueNo = pregunta ? porQueNoAsistente() : '¿Qué quieres preguntar?';
  if (porQueNo) {
    grave(porQueNo, 'as-pregunta');
    return null;
  }
  const datos = encargo(pregunta);
  const peticion = llamada({ ...datos, stream: true });
  if (!peticion) {
    const falta =
      datos.proveedor === 'openai_compat' ? 'Falta la URL o el modelo del servicio' : 'Falta el modelo';
    grave(falta);
    return null;
  }
  guardarCharla([...charlaAsistente(), { rol: 'user', texto: pregunta, cuando: Date.now() }]);
  escribirPregunta('');
  Object.assign(_asistente, { enviando: true, parcial: '' });
  let respuesta: Mensaje | undefined;
  try {
    renderAsistente();
    irAlFinal();
    respuesta = await respuestaA(datos, peticion);
    guardar();
    guardarCharla([...charlaAsistente(), respuesta]);
  } finally {
    Object.assign(_asistente, { enviando: false, parcial: '' });
    // The field has its focus back before the answer is written: what a screen reader says of it would cut that short.
    pintarCompositor();
    seguirEscribiendo();
    renderAsistente();
    invalidar('cabecera');
  }
  if (respuesta.error) return null;
  void pedirImagenesDe(respuesta.texto, pintarCharla);
  return charlaAsistente().length - 1;
}
