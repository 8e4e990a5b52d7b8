// The broker's documents: the snapshot, the certificate of operations, and the file of all its transactions.

import {
  $,
  botonGuardar,
  campoFichero,
  cerrarHoja,
  grave,
  hoja,
  quitarToast,
  toast,
  toque,
  V,
} from '../../../cascara';
import {
  aPosiciones,
  esCsvTradeRepublic,
  leerCartera,
  leerCsvTradeRepublic,
  leerOperaciones,
} from '../../../nucleo/documentos/extracto_cartera';
import { sePuede } from '../../../nucleo/ficheros/pdf';
import { cuantos, esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { ACEPTA_DOCS, leerFicheros } from '../fichero';
import { pegarTexto } from '../piezas';
import { hojaTarjeta } from '../tarjeta';
import { hojaPreviCartera } from './previa';

export function hojaImportarCartera() {
  hoja(
    'Traer tu cartera',
    'Del PDF de tu bróker: abre, selecciona todo y pega',
    html`
      <p class="hint">
        Hacen falta los dos documentos y cada uno trae una mitad: el certificado de saldo y movimientos dice qué compraste, cuándo y a qué precio —de ahí sale la rentabilidad— y el extracto de patrimonio neto dice lo que vale hoy.
      </p>
      <p class="hint">
        Puedes elegir los dos a la vez —en el selector de Android hay que mantener pulsado el primero— o traerlos en dos veces: volver a importar actualiza lo que ya hay, no lo duplica.
      </p>
      <p class="hint">
        De Trade Republic vale también el CSV de «Exportación de transacción»: trae la cartera, los splits y el dinero de la cuenta, todo en uno.
      </p>
      ${campoFichero({
        id: 'ec-fichero',
        texto: 'Los PDF, el Excel o el CSV de tu bróker',
        acepta: ACEPTA_DOCS,
        varios: true,
        ayuda: html`
          Puedes elegir los dos a la vez. ${esc(
            sePuede()
              ? 'Los abro yo: no hace falta que copies nada.'
              : 'Este navegador no sabe abrir PDF, así que aquí abajo tendrás que pegar el texto.',
          )}
        `,
      })}
      ${pegarTexto('ec', 'El texto del PDF', 'Pega aquí el texto del PDF', !sePuede())}
      <p class="hint">
        Para leerlo no sale nada del móvil: se hace aquí mismo. Antes de guardar nada verás exactamente qué he entendido.
      </p>
      ${botonGuardar(toque('leer-cartera'), 'Ver qué entiendo')}
    `,
  );
}

export function prepararCsvTR(texto: string) {
  const ops = leerCsvTradeRepublic(texto);
  if (![ops.operaciones, ops.movimientos, ops.splits].some(lista => lista.length))
    return grave('Eso parece el CSV de Trade Republic pero no he entendido ninguna fila');
  const pos = aPosiciones(ops.operaciones, { vencidos: ops.vencidos, rentas: ops.rentas });
  V.cartImport = { pos, ops, foto: leerCartera(''), csv: ops };
  hojaPreviCartera();
}

/** Opens the preview of a text of the broker; false for any other text. */
export function abrirCartera(texto: string): boolean {
  if (esCsvTradeRepublic(texto)) {
    prepararCsvTR(texto);
    return true;
  }
  const foto = leerCartera(texto);
  const ops = leerOperaciones(texto);
  if (!foto.posiciones.length && !ops.operaciones.length) return false;
  const pos = aPosiciones(ops.operaciones, { vencidos: ops.vencidos, rentas: ops.rentas });
  V.cartImport = { pos, ops, foto, csv: null };
  hojaPreviCartera();
  return true;
}

async function leer() {
  const campo = $<HTMLInputElement>('#ec-fichero');
  const ficheros = [...(campo?.files ?? [])];
  const pegado = $<HTMLTextAreaElement>('#ec-texto')?.value ?? '';
  let texto = pegado;
  if (ficheros.length) {
    toast(`Leyendo ${cuantos(ficheros.length, 'fichero', 'ficheros')}…`, { mientras: true });
    const leidos = await leerFicheros(ficheros);
    quitarToast();
    // Closed meanwhile: it was given up.
    if (!campo?.isConnected) return;
    const [tarjeta] = leidos.tarjetas;
    if (tarjeta) {
      cerrarHoja();
      hojaTarjeta(tarjeta);
      return;
    }
    const [fallo] = leidos.fallos;
    if (fallo) grave(fallo);
    if (fallo && !leidos.texto) return;
    texto = [leidos.texto, pegado].filter(Boolean).join('\n');
  }
  if (!texto.trim()) grave('Elige el PDF o pega el extracto', 'ec-fichero');
  else if (!abrirCartera(texto)) grave('No reconozco ese documento: ¿es el PDF de tu bróker?');
}

export const acciones = { 'importar-cartera': hojaImportarCartera, 'leer-cartera': leer };
