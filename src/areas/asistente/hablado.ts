// Asking and hearing the assistant by voice.

import { type Ctx, grave, PANTALLAS } from '../../cascara';
import { bloquesDe, sinBloqueAMedias } from '../../nucleo/asistente/asistente';
import { anotar } from '../../nucleo/registro';
import * as voz from '../voz/servicios';
import { charlaAsistente } from './almacen';
import { pintarCharla } from './charla';
import { campoPregunta, escribirPregunta, pintarCompositor } from './compositor';
import { manosLibres } from './estado';
import { _asistente } from './momento';
import { preguntarAlAsistente } from './preguntar';

let preguntado = false;

/** What the voice can do here, asked for once a run. */
export async function mirarLaVoz() {
  if (preguntado) return;
  preguntado = true;
  try {
    _asistente.voz = await voz.disponible();
  } catch (error) {
    anotar('voz', error);
    _asistente.voz = { dictado: false, permiso: false, hablar: false, motivo: '' };
  }
  pintarCompositor();
  pintarCharla();
}

/* Hearing */

/** Charts, pictures and proposals are looked at. */
const leible = (texto: string): string =>
  bloquesDe(sinBloqueAMedias(texto))
    .flatMap(bloque => (bloque.tipo === 'texto' ? bloque.texto : []))
    .join(' ')
    .replace(/\*\*|__|`/g, '');

function leer(i: number) {
  const texto = leible(charlaAsistente()[i]?.texto ?? '').trim();
  if (!texto) return;
  void voz.hablar(texto, {
    alFinal: sola => {
      _asistente.leyendo = false;
      pintarCharla();
      // A reading that was stopped, by a timer or by leaving, opens no microphone.
      if (sola && manosLibres() && !_asistente.enviando) void dictarAsistente();
    },
  });
  _asistente.leyendo = true;
  pintarCharla();
}

export function leerEnVozAlta({ id }: Ctx) {
  if (_asistente.leyendo) void voz.callar();
  else leer(Number(id));
}

/* Speaking */

function ponDictando(dictando: boolean) {
  _asistente.dictando = dictando;
  pintarCompositor();
}

async function conPermiso(): Promise<boolean> {
  _asistente.voz ??= await voz.disponible();
  if (!_asistente.voz.dictado) {
    grave(_asistente.voz.motivo || 'Aquí no hay dictado');
    return false;
  }
  if (_asistente.voz.permiso) return true;
  if (await voz.pedirPermiso()) {
    _asistente.voz.permiso = true;
    return true;
  }
  _asistente.voz = await voz.disponible();
  pintarCompositor();
  grave('Sin permiso de micrófono no puedo escuchar');
  return false;
}

/** Whoever has left the chat, or the app, is neither read to nor listened to. */
const enLaCharla = (): boolean => !document.hidden && PANTALLAS.at(-1) === 'mod-asistente';

async function alAcabar(oido: string) {
  ponDictando(false);
  // Nobody has asked what was only typed.
  if (!manosLibres() || !oido.trim()) return;
  const respuesta = await preguntarAlAsistente();
  if (respuesta !== null && enLaCharla()) leer(respuesta);
}

export async function dictarAsistente() {
  if (_asistente.dictando) {
    await voz.parar();
    return;
  }
  if (!(await conPermiso())) return;
  // The microphone would hear it.
  await voz.callar();
  if (!enLaCharla()) return;
  const antes = campoPregunta()?.value.trim() ?? '';
  const oye = (texto: string) => escribirPregunta([antes, texto].filter(Boolean).join(' '));
  const escuchando = await voz.escuchar(
    oye,
    texto => {
      oye(texto);
      void alAcabar(texto);
    },
    motivo => {
      ponDictando(false);
      grave(motivo);
    },
    () => ponDictando(false),
  );
  if (escuchando) ponDictando(true);
}
