// Reading a barcode with the phone's own scanner, and what a code then does.

import {
  boton,
  cuandoHojaLibre,
  grave,
  hoja,
  invalidar,
  mutar,
  producto,
  productos,
  quitarToast,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import { conocido, type FichaOFF, marcaLegible, nombreDeOFF, parecidos } from '../../nucleo/compra/codigos';
import { textoQueda } from '../../nucleo/compra/despensa';
import { conTiempo } from '../../nucleo/conTiempo';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import type { Producto } from '../../nucleo/tipos/comida';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { type Escaner, movil } from '../../plataforma';
import { CLAVES_COMPRA, marcarLinea } from '../compra/servicios';
import { listaProductos, llegaACasa, tengoEnCasa } from '../despensa/servicios';
import { hojaCantidadEscaneada } from './cantidad';

export const SECCIONES = ['compra', 'cabecera', 'hoy'] as const;

const NO_RESPONDE = 'El escáner no responde';

/** The phone answers when the download begins. It is over when the scanner is there: false after a minute without it. */
async function traerEscaner(escaner: Escaner): Promise<boolean> {
  const hasta = Date.now() + 60_000;
  const aTiempo = <T>(operacion?: Promise<T>) => operacion && conTiempo(operacion, hasta - Date.now());
  await aTiempo(escaner.installGoogleBarcodeScannerModule?.());
  while (Date.now() < hasta) {
    if ((await aTiempo(escaner.isGoogleBarcodeScannerModuleAvailable?.()))?.available) return true;
    await new Promise(sigue => setTimeout(sigue, 1000));
  }
  return false;
}

/** The code in front of the camera; nothing when there is none, which the user has been told or has chosen. */
async function leerCodigo(): Promise<string | undefined> {
  const escaner = movil.escaner!;
  if (escaner.isSupported) {
    const puede = await conTiempo(escaner.isSupported(), 10_000);
    if (!puede?.supported) {
      grave(puede ? 'Este móvil no puede escanear códigos' : NO_RESPONDE);
      return undefined;
    }
  }
  if (escaner.isGoogleBarcodeScannerModuleAvailable) {
    const modulo = await conTiempo(escaner.isGoogleBarcodeScannerModuleAvailable(), 10_000);
    if (!modulo) {
      grave(NO_RESPONDE);
      return undefined;
    }
    if (!modulo.available) {
      // The phone fetches it on first use. Scanning waits for another tap.
      toast('Preparando el escáner por primera vez…');
      if (await traerEscaner(escaner)) toast('Ya está. Vuelve a tocar para escanear.');
      else grave(NO_RESPONDE);
      return undefined;
    }
  }
  const leido = await conTiempo(escaner.scan(), 120_000);
  if (!leido) grave('El escáner no ha contestado');
  return leido?.barcodes[0]?.rawValue;
}

export async function escanear() {
  if (!movil.escaner) {
    anotar('escaner', new Error('falta el lector de códigos de barras'));
    grave('El escáner no está en esta versión de la app');
    return;
  }
  try {
    const codigo = await leerCodigo();
    if (codigo) await resolverCodigo(codigo);
  } catch (error) {
    const mensaje = String((error as Error | undefined)?.message ?? error);
    // Some phones report a closed scanner as a failure.
    if (/cancel/i.test(mensaje)) return;
    anotar('escaner', error);
    grave(`El escáner ha fallado: ${mensaje.slice(0, 60)}`);
  }
}

/** The line that a scan ticks. */
const pendienteDe = (id: string): LineaCompra | undefined => S.compra.find(l => l.p === id && !l.hecho);

/** What to do with a code: a known one acts at once, for a new one the user says what it is. */
export async function resolverCodigo(codigo: string) {
  const id = conocido((S.codigos ??= {}), codigo)?.p;
  if (id && productos().some(p => p.id === id)) {
    if (!pendienteDe(id)) {
      hojaCantidadEscaneada(id);
      return;
    }
    const hecho = mutar('lo escaneado', CLAVES_COMPRA, SECCIONES, () => meterCodigo(id));
    toast(avisoDeCodigo(hecho), { conDeshacer: true });
    return;
  }
  toast('Buscando qué es…');
  const ficha = await nombreDeOFF(codigo);
  quitarToast();
  cuandoHojaLibre(() => hojaQueEs(codigo, ficha));
}

function hojaQueEs(codigo: string, ficha: FichaOFF | null) {
  V.escaneado = ficha ? { codigo, ...ficha } : { codigo };
  const detalle = ficha && marcaLegible(ficha);
  hoja(
    '¿Qué es esto?',
    ficha
      ? `${ficha.nombre}${detalle && ` — ${detalle}`}. Dime a qué producto de tu lista corresponde y no te lo vuelvo a preguntar.`
      : `Código ${codigo}. No lo conozco y no he podido averiguarlo, así que dime qué es: la próxima vez entrará solo.`,
    html`
      ${
        ficha &&
        html`
          ${boton(`Meterlo tal cual: ${ficha.nombre}`, toque('producto-de-codigo'), { clase: 'ancho' })}
          <p class="hint">
            Entra como producto tuyo con lo que sabe Open Food Facts${
              ficha.nutrientes && esc(', nutrientes incluidos')
            }. Podrás corregirlo luego.
          </p>
        `
      }
      ${listaProductos(ficha ? parecidos(ficha.nombre, productos()) : [], id => toque('es-esto', { id, n: codigo }))}
    `,
  );
}

export type Metido =
  { que: 'tachado'; p: Producto; linea: LineaCompra } | { que: 'despensa'; p: Producto; cuanto: number };

/** Ticks the product's pending line, or adds an amount to the pantry: one package unless told otherwise. */
export function meterCodigo(id: string, { cuanto }: { cuanto?: number } = {}): Metido {
  const p = producto(id);
  const linea = pendienteDe(id);
  if (linea) {
    marcarLinea(linea);
    invalidar(...SECCIONES);
    return { que: 'tachado', p, linea };
  }
  const entra = cuanto ?? (p.formato || 1);
  llegaACasa(id, entra);
  invalidar('compra', 'cabecera');
  return { que: 'despensa', p, cuanto: entra };
}

export const avisoDeCodigo = ({ que, p }: Metido): string =>
  que === 'tachado'
    ? `${p.nombre}: tachado de la lista`
    : `${p.nombre}, a la despensa · ${textoQueda(tengoEnCasa(p.id), p)}`;
