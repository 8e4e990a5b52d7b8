// The buttons that were pressed while the app was closed: the phone kept them, and hands them over once.

import { guardarYa, toast, V, vecinos } from '../../cascara';
import { limpiarAccion, resumenDeAcciones } from '../../nucleo/avisos/botones';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import { type Botones, movil } from '../../plataforma';
import { responderPago } from './pagos';
import { atenderAccionAviso, type Lote } from './pulsar';
import './vista';

type Pulsadas = Awaited<ReturnType<Botones['recoger']>>['acciones'];

const ESPERA = 3000;

let recogiendo: Promise<boolean> | undefined;
/** Resolves once what was pressed is in the document; nothing until the start has asked for it. */
export const pulsacionesAplicadas = (): Promise<boolean> | undefined => recogiendo;

/** Applies what the phone kept; true when there was something. It never fails. */
export function recogerAcciones(): Promise<boolean> {
  recogiendo = recoger();
  return recogiendo;
}

async function recoger(): Promise<boolean> {
  if (!movil.botones?.recoger) return false;
  try {
    const respuesta = movil.botones.recoger({ vaciar: true });
    const dicho = await conTiempo(respuesta, ESPERA);
    if (dicho) return aplicarTodas(dicho.acciones);
    // It has emptied its list by then: what comes late comes only once.
    respuesta
      .then(({ acciones }) => (aplicarTodas(acciones) ? vecinos.programarAvisos?.() : undefined))
      .catch(error => anotar('recoger-acciones', error));
  } catch (error) {
    anotar('recoger-acciones', error);
  }
  return false;
}

/** In the order in which they were pressed, as one change that one undo takes back. */
function aplicarTodas(pulsadas: Pulsadas | undefined): boolean {
  if (!pulsadas?.length) return false;
  const lote: Lote = {};
  const hechas: { que: string }[] = [];
  for (const { accion: pulsada, extra = {}, titulo, cuando } of pulsadas) {
    const accion = limpiarAccion(pulsada);
    try {
      if (extra.pago) {
        responderPago(accion, extra);
        continue;
      }
      const instante = Number(cuando) || Date.now();
      const hecha = atenderAccionAviso({ accion, extra, titulo, cuando: instante, diferida: true }, lote);
      if (hecha) hechas.push(hecha);
    } catch (error) {
      anotar('accion-diferida', error);
    }
  }
  V.accionesRecogidas = hechas.length;
  const resumen = resumenDeAcciones(hechas);
  if (resumen) toast(resumen, { conDeshacer: lote.paso });
  guardarYa();
  return true;
}
