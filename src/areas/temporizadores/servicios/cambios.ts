import { guardar, invalidar, S, toast, V } from '../../../cascara';
import { masMinutos, nuevo, vencido } from '../../../nucleo/cocina/temporizador';
import type { Destino, Temporizador } from '../../../nucleo/tipos/casa';
import { cancelarTemporizador, programarTemporizador } from './alarma';
import { IR_SESION, temporizadorDe, temporizadores } from './lista';
import { arrancarTictac, pararTictac } from './tictac';
import { pintarTira } from './tira';

export interface Puesto {
  min?: number;
  etiqueta?: string;
  plato?: string;
  paso?: string | null;
  ir?: Destino | null;
  tipo?: Temporizador['tipo'];
  /** What the recipe or the plan says of the step. */
  minReceta?: number;
  /** Milliseconds until it starts to count. */
  espera?: number;
}

/** Null when there are already as many as fit, which it says. */
export function ponerTemporizador({ minReceta, espera = 0, ...datos }: Puesto): Temporizador | null {
  const ahora = Date.now() + espera;
  const t = nuevo({ ...datos, ir: datos.ir ?? IR_SESION, lista: temporizadores(), ahora });
  if (!t) {
    toast('Veinte a la vez ya es demasiado: para alguno');
    return null;
  }
  if (minReceta !== undefined) t.minReceta = minReceta;
  temporizadores().push(t);
  guardar();
  if (t.tipo === 'cuenta') void programarTemporizador(t);
  arrancarTictac();
  pintarTira();
  return t;
}

/** `sinCancelar`: its notice is gone already. */
export function quitarTemporizador(
  id: number,
  { sinCancelar = false }: { sinCancelar?: boolean } = {},
): Temporizador | null {
  const t = temporizadorDe(id);
  if (!t) return null;
  S.temporizadores = temporizadores().filter(otro => otro !== t);
  guardar();
  if (!sinCancelar && t.tipo === 'cuenta') void cancelarTemporizador(t);
  pintarTira();
  if (!S.temporizadores.length && !S.sesion?.enCurso) pararTictac();
  return t;
}

function poner(id: number, cambio: (t: Temporizador) => Temporizador): Temporizador | null {
  const lista = temporizadores();
  const i = lista.findIndex(t => t.id === id);
  const t = lista[i];
  if (!t) return null;
  const cambiado = cambio(t);
  lista[i] = cambiado;
  guardar();
  return cambiado;
}

/** `sinProgramar`: whoever took the press has set the alarm again. */
export function masUnoTemporizador(
  id: number,
  ahora = Date.now(),
  { sinProgramar = false }: { sinProgramar?: boolean } = {},
): Temporizador | null {
  const t = poner(id, viejo => masMinutos(viejo, 1, ahora));
  if (!t) return null;
  if (!sinProgramar) void programarTemporizador(t);
  else if (vencido(t, Date.now())) t.avisado = true;
  arrancarTictac();
  pintarTira();
  return t;
}

export function cambiarTemporizador(
  id: number,
  cambio: (t: Temporizador, ahora: number) => Temporizador,
): Temporizador | null {
  const t = poner(id, viejo => cambio(viejo, Date.now()));
  if (!t) return null;
  void programarTemporizador(t);
  V.tiraDe = '';
  arrancarTictac();
  pintarTira();
  invalidar('comida');
  return t;
}

/** Once more, with the minutes that it was first started with. */
export function repetirTemporizador(id: number): Temporizador | null {
  const viejo = quitarTemporizador(id);
  if (!viejo) return null;
  const { min, etiqueta, plato, paso, ir } = viejo;
  return ponerTemporizador({ min, etiqueta, plato, paso, ir });
}
