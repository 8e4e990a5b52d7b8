// What a touch on a notice does: its body leads somewhere, its buttons change something.

import {
  AVISOS,
  type CambioDeAviso,
  conDestello,
  guardar,
  invalidar,
  type PasoDeshacer,
  type Pulsacion,
  recordar,
  recordarJunto,
  S,
  toast,
} from '../../cascara';
import type { ExtraAviso } from '../../nucleo/avisos/cola';
import { aISOMadrid, horaMadrid, hoyISO } from '../../nucleo/fechas';
import { diaDeLaNoche } from '../../nucleo/salud/tomas';
import { irADestino } from './destino';

export interface ToqueDeAviso {
  /** Without the mark of the background buttons; "tap" or nothing for the notice itself. */
  accion?: string;
  extra?: Readonly<Record<string, unknown>>;
  titulo?: string;
  cuando?: number;
  /** Pressed while the app was closed. */
  diferida?: boolean;
}

/** What a notice of an earlier version carries, as this one reads it. */
export function compatExtra(extra: Readonly<Record<string, unknown>> = {}): ExtraAviso {
  const { tipo, tarea, abrirCuerpo, abrirMes, abrirFin, ir } = extra;
  if (tipo) return extra as ExtraAviso;
  if (tarea) return { ...extra, tipo: 'tarea', iso: hoyISO(), ir: { panel: 'casa', destello: `t:${tarea}` } };
  if (abrirCuerpo) return { ...extra, tipo: 'deporte', ir: { pantalla: 'mod-cuerpo', tab: 'hoy' } };
  if (abrirMes) return { ...extra, tipo: 'mirado', ir: { pantalla: 'mod-hogar', tab: 'mes' } };
  if (abrirFin) return { ...extra, tipo: 'mirado', ir: { fin: String(abrirFin) } };
  return { ...extra, tipo: '', ir: ir ?? { panel: 'hoy' } };
}

/** "En 1 hora", for any notice that can be put off. One of a day that is over would put off that of today. */
function posponer({ extra, titulo, cuando, iso, pulsado }: Pulsacion): CambioDeAviso | null {
  const { clave, luegoMin } = extra;
  if (!clave || iso < diaDeLaNoche(pulsado, horaMadrid(cuando))) return null;
  const min = Number(luegoMin) || 60;
  return {
    etiqueta: 'posponer el aviso',
    claves: ['avisos'],
    secciones: ['hoy'],
    hace: () => {
      S.avisos.luego = { ...S.avisos.luego, [clave]: cuando + min * 60_000 };
    },
    texto: `${titulo || 'El aviso'}: en ${min === 60 ? 'una hora' : `${min} min`}`,
  };
}

const TOQUES: readonly string[] = ['', 'tap', 'abrir'];

/** What several presses did, to be taken back as one. */
export interface Lote {
  paso?: PasoDeshacer;
}

/** Applies one touch; gives what changed in words, null for nothing. */
export function atenderAccionAviso(
  { accion = '', extra: recibido, titulo = '', cuando = Date.now(), diferida = false }: ToqueDeAviso,
  lote?: Lote,
): { que: string } | null {
  const extra = compatExtra(recibido);
  const pulsado = aISOMadrid(cuando);
  const pulsacion = { accion, extra, titulo, cuando, iso: extra.iso ?? pulsado, pulsado, diferida };
  const familia = [...AVISOS.values()].find(({ tipo, alPulsar }) => alPulsar && tipo === extra.tipo);
  const cambio = familia?.alPulsar?.(pulsacion) ?? (accion === 'luego' ? posponer(pulsacion) : null);
  if (cambio) return aplicar(cambio, diferida, lote);
  const lleva = TOQUES.includes(accion) || (!familia && accion !== 'luego');
  if (lleva && !diferida) irADestino(extra.ir);
  return null;
}

function aplicar(cambio: CambioDeAviso, diferida: boolean, lote?: Lote): { que: string } | null {
  const { etiqueta, claves, secciones, hace, texto, destello } = cambio;
  if (claves.length && lote)
    lote.paso = recordarJunto(lote.paso, 'lo marcado desde los avisos', claves, secciones);
  else if (claves.length) recordar(etiqueta, claves, secciones);
  hace();
  if (destello) conDestello(destello);
  guardar();
  invalidar(...secciones);
  if (!texto) return null;
  if (!diferida) toast(texto, { conDeshacer: claves.length > 0 });
  return { que: texto };
}
