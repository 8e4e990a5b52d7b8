// Many files at once: each is opened and recognised by itself.

import { anotar } from '../../../nucleo/registro';
import { conMesDelNombre } from '../../nominas/servicios';
import { deCuenta, deSaldo } from '../cuenta';
import { extractoDe } from '../deQuien';
import { abrirFichero } from '../fichero';
import { reconocer, tieneColumnas } from '../reconocer';
import type { Lote } from '../vista';
import { apartarCuentas } from './nuevas';

/** "Parece una nómina, pero no…" in the middle of a line. */
const enLinea = (queja: string): string =>
  queja.charAt(0).toLowerCase() + queja.slice(1).replace(', pero', ' pero');

/** Puts what a file holds where it belongs; why not, when it gave nothing. */
function clasifica(lote: Lote, fichero: File, texto: string): string | undefined {
  const doc = reconocer(texto);
  switch (doc.tipo) {
    case 'tarjeta':
      lote.tarjetas.push({ tj: doc.tj, fichero });
      break;
    case 'cuenta':
      lote.cuentas.push(deCuenta(doc.c, fichero));
      break;
    case 'extracto':
      lote.extractos.push(extractoDe(doc.leido, doc.texto, fichero));
      break;
    case 'saldo':
      lote.saldos.push(deSaldo(doc.cert, fichero));
      break;
    case 'nomina':
      lote.nominas.push({ nom: conMesDelNombre(doc.nom, fichero.name), fichero });
      break;
    case 'broker':
      if (lote.cartera)
        lote.fallos.push(`${lote.cartera.fichero.name}: los del bróker van de uno en uno; tráelo después`);
      lote.cartera = { fichero, texto: doc.texto };
      break;
    default:
      if (doc.queja) return enLinea(doc.queja);
      return `no he reconocido ningún movimiento${tieneColumnas(doc) ? '; tráelo solo y te pregunto las columnas' : ''}`;
  }
  return undefined;
}

export async function leerLote(lista: readonly File[]): Promise<Lote> {
  const lote: Lote = {
    extractos: [],
    cuentas: [],
    nominas: [],
    saldos: [],
    tarjetas: [],
    cartera: null,
    fallos: [],
  };
  for (const fichero of lista) {
    const { texto, tj, aviso } = await abrirFichero(fichero);
    let fallo = aviso;
    try {
      if (tj) lote.tarjetas.push({ tj, fichero });
      else if (texto) fallo = clasifica(lote, fichero, texto);
    } catch (error) {
      anotar('lote-fichero', error, fichero.name);
      fallo = 'no he podido abrirlo';
    }
    if (fallo) lote.fallos.push(`${fichero.name}: ${fallo}`);
  }
  apartarCuentas(lote.extractos);
  return lote;
}

export const documentosDe = (lote: Lote): number =>
  lote.extractos.length +
  lote.cuentas.length +
  lote.nominas.length +
  lote.saldos.length +
  lote.tarjetas.length;
