// The notebook as a page for the browser's print dialog. It has none of the app's styles.

import { cerrarHoja, toast } from '../../cascara';
import { fechaEntera } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { animoDe, type DiaCuaderno, diasDelCuaderno, porMeses, tituloDia } from '../../nucleo/hogar/cuaderno';
import { type Html, html, marcado } from '../../nucleo/html';
import { cargarFotos } from '../fotos/servicios';
import { paraElCuaderno } from './cuaderno';

const ESTILO = marcado(`
@page { size: A5; margin: 16mm 14mm; }
body { margin: 0 auto; max-width: 120mm; padding: 4mm; font: 11pt/1.6 system-ui, sans-serif; color: #1f1d1b; }
.aviso { padding: 8pt 12pt; border-radius: 6pt; background: #f4f0e8; font-size: 10pt; color: #7a746c; }
h1 { margin: 0; font-size: 26pt; line-height: 1.2; }
.fechas { margin: 0 0 24pt; font-size: 10pt; color: #7a746c; }
h2 { margin: 0; padding-bottom: 4pt; border-bottom: 0.3mm solid #dcd6cc; font-size: 13pt; color: #6a7f63; }
section + section { break-before: page; margin-top: 24pt; }
article { break-inside: avoid; margin-top: 16pt; }
h3 { margin: 0; font-size: 11.5pt; }
.animo { margin: 0; font-size: 9.5pt; color: #b56a4a; }
.texto { margin: 0; white-space: pre-wrap; overflow-wrap: anywhere; }
.fotos { display: flex; flex-wrap: wrap; gap: 4mm; margin-top: 4mm; }
img { max-width: 100%; max-height: 70mm; border-radius: 2mm; }
@media print {
  .aviso { display: none; }
  body { max-width: none; padding: 0; }
  section + section { margin-top: 0; }
}
`);

function bloque({ fecha, animo, texto, fotos = [] }: DiaCuaderno): Html {
  const estado = animoDe(animo);
  return html`
    <article>
      <h3>${esc(tituloDia(fecha))}</h3>
      ${estado && html`<p class="animo">${esc(estado.nombre)}</p>`}
      ${texto?.trim() && html`<p class="texto">${esc(texto.trim())}</p>`}
      ${
        fotos.length > 0 &&
        html`<div class="fotos">${fotos.map(nombre => html`<img alt="" data-foto="${esc(nombre)}">`)}</div>`
      }
    </article>
  `;
}

export function cuadernoHTML(desde: string, hasta: string) {
  const meses = porMeses(diasDelCuaderno(paraElCuaderno(), desde, hasta));
  if (!meses.length) {
    toast('No hay nada que imprimir');
    return;
  }
  const ventana = window.open('', '_blank');
  if (!ventana) {
    toast('El navegador ha bloqueado la ventana');
    return;
  }
  const [del, al] = [desde, hasta].map(dia => fechaEntera(dia, { larga: true }));
  ventana.document.write(html`
    <!doctype html><html lang="es"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Diario ${esc(desde)} — ${esc(hasta)}</title><style>${ESTILO}</style></head><body><p class="aviso">Usa «Imprimir» del navegador; desde ahí puedes guardarlo como PDF.</p><h1>Diario</h1><p class="fechas">Del ${esc(del)} al ${esc(al)}</p>${meses.map(
      ({ etiqueta, dias }) => html`<section><h2>${esc(etiqueta)}</h2>${dias.map(bloque)}</section>`,
    )}</body></html>
  `);
  ventana.document.close();
  void cargarFotos(ventana.document).then(() => setTimeout(() => ventana.focus(), 300));
  cerrarHoja();
}
