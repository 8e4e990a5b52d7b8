// The sheet that takes the bank's documents, and the preview that each of them opens.

import { $, botonGuardar, campoFichero, grave, hoja, quitarToast, toast, toque, V } from '../../cascara';
import { html } from '../../nucleo/html';
import { hojaPrevisualizarNomina } from '../nominas/servicios';
import { abrirCartera, prepararCsvTR } from './cartera/leer';
import { deCuenta, deSaldo, hojaCuentaBroker, hojaSaldoDeCertificado } from './cuenta';
import { extractoDe } from './deQuien';
import { ACEPTA_DOCS, leerFicheros } from './fichero';
import { documentosDe, leerLote } from './lote/leer';
import { hojaPrevisualizarLote } from './lote/previa';
import { pegarTexto } from './piezas';
import { hojaPrevisualizar } from './previa';
import { reconocer, tieneColumnas } from './reconocer';
import { hojaTarjeta } from './tarjeta';

export function hojaImportar() {
  hoja(
    'Traer un extracto',
    'Lo que te dé tu banco: PDF, Excel o CSV',
    html`
      ${campoFichero({
        id: 'ex-fichero',
        texto: 'Los ficheros de tu banco',
        acepta: ACEPTA_DOCS,
        varios: true,
        ayuda: html`
          Vale el PDF, el Excel y el CSV: los abro yo. Puedes elegir varios de una vez: miro uno por uno qué es cada cosa —un extracto, una nómina, el recibo de la tarjeta— y te digo qué he entendido antes de guardar nada.
        `,
      })}
      ${pegarTexto('ex', 'El texto del extracto', 'Fecha;Concepto;Importe\n02/08/2026;COMPRA MERCADONA;-85,40')}
      <p class="hint">
        Para leerlo no sale nada del móvil: se hace aquí mismo. Antes de guardar nada verás exactamente qué ha entendido.
      </p>
      ${botonGuardar(toque('leer-extracto'), 'Ver qué entiendo')}
    `,
  );
}

/** Opens the preview of whatever the text is. */
function abrir(texto: string, fichero: File | null) {
  const doc = reconocer(texto);
  switch (doc.tipo) {
    case 'tarjeta':
      return hojaTarjeta({ tj: doc.tj, fichero });
    case 'cuenta':
      return hojaCuentaBroker(deCuenta(doc.c, fichero));
    case 'extracto':
      return hojaPrevisualizar(extractoDe(doc.leido, doc.texto, fichero));
    case 'saldo':
      return hojaSaldoDeCertificado(deSaldo(doc.cert, fichero));
    case 'broker':
      return prepararCsvTR(doc.texto);
    case 'nomina':
      V.finFichero = fichero;
      return hojaPrevisualizarNomina(doc.nom);
  }
  if (abrirCartera(texto)) return toast('Esto es del bróker: te lo abro por su importador');
  if (doc.nom) {
    // What it does not say can be typed.
    V.finFichero = fichero;
    return hojaPrevisualizarNomina(doc.nom);
  }
  if (tieneColumnas(doc)) return hojaPrevisualizar(extractoDe(doc.leido, texto, fichero));
  const noEsTabla = /\.(?!csv|xls)\w+$/i.test(fichero?.name ?? '');
  const consejo = noEsTabla ? '. Prueba con el Excel o el CSV de tu banco' : '';
  return grave(doc.queja ?? `Eso no parece un extracto: no veo ni columnas ni fechas${consejo}`);
}

async function leerVarios(ficheros: readonly File[], sigue: () => boolean) {
  toast('Leyendo los ficheros…', { mientras: true });
  const lote = await leerLote(ficheros);
  quitarToast();
  if (!sigue()) return;
  if (documentosDe(lote)) return hojaPrevisualizarLote(lote);
  const [fallo] = lote.fallos;
  if (lote.cartera) prepararCsvTR(lote.cartera.texto);
  if (fallo || !lote.cartera) grave(fallo ?? 'No he entendido ninguno');
}

async function leer() {
  const campo = $<HTMLInputElement>('#ex-fichero');
  const pegado = $<HTMLTextAreaElement>('#ex-texto')?.value ?? '';
  const [fichero = null, ...mas] = campo?.files ?? [];
  // Closed meanwhile, it was given up.
  const sigue = () => !!campo?.isConnected;
  if (fichero && mas.length) return leerVarios([fichero, ...mas], sigue);
  let texto = pegado;
  if (fichero) {
    toast('Leyendo el fichero…', { mientras: true });
    const leido = await leerFicheros([fichero]);
    quitarToast();
    if (!sigue()) return;
    if (leido.tarjetas[0]) return hojaTarjeta(leido.tarjetas[0]);
    if (leido.fallos[0]) return grave(leido.fallos[0]);
    texto = [leido.texto, pegado].filter(trozo => trozo.trim()).join('\n');
  }
  if (!texto.trim()) return grave('Elige el fichero o pega el extracto', 'ex-fichero');
  return abrir(texto, fichero);
}

export const acciones = { 'importar-extracto': hojaImportar, 'leer-extracto': leer };
