import {
  $,
  $$,
  boton,
  campoCuando,
  cerrarHoja,
  chip,
  hoja,
  marcar,
  pieFijo,
  pon,
  S,
  toast,
  toque,
} from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { fechaEntera, hoyISO } from '../../nucleo/fechas';
import { type DocumentoA5, TERRA } from '../../nucleo/ficheros/pdf';
import { cuantos, esc, num } from '../../nucleo/formato';
import {
  animoDe,
  type DiaCuaderno,
  diasDelCuaderno,
  fechasDelCuaderno,
  porMeses,
  rangosSugeridos,
  resumen,
  tituloDia,
} from '../../nucleo/hogar/cuaderno';
import { type Html, html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { enApp } from '../../plataforma';
import { hayFotos, leerFoto } from '../fotos/servicios';
import { montarPDF } from './pdf';

const campo = (id: 'desde' | 'hasta') => $<HTMLInputElement>(`#cu-${id}`);
/** The two dates of the sheet, in the order in which they stand there. */
export const fechasDeLaHoja = (): [desde: string, hasta: string] =>
  fechasDelCuaderno(S.diario, campo('desde')?.value ?? '', campo('hasta')?.value ?? '', hoyISO());

/** What the notebook can hold: a browser may have none of the photographs. */
export const paraElCuaderno = (): typeof S.diario =>
  hayFotos()
    ? S.diario
    : Object.fromEntries(Object.entries(S.diario).map(([dia, entrada]) => [dia, { ...entrada, fotos: [] }]));

const cuantoHay = ({ dias, fotos }: { dias: number; fotos: number }): string =>
  cuantos(dias, 'día', 'días') + (fotos ? ` · ${cuantos(fotos, 'foto', 'fotos')}` : '');

function textoResumen(): Html {
  const { dias, fotos, palabras, meses, vacios } = resumen(paraElCuaderno(), ...fechasDeLaHoja());
  if (!dias) return html`<p>No hay nada escrito en esas fechas.</p>`;
  const blancos =
    vacios === 1
      ? ' El otro día del rango está en blanco y no sale.'
      : vacios > 0 && ` Los otros ${num(vacios)} días del rango están en blanco y no salen.`;
  return html`
    <p>
      <b>${esc(cuantoHay({ dias, fotos }))}</b>
      <br>
      <span class="hint">
        ${esc(`${cuantos(palabras, 'palabra', 'palabras')}, en ${cuantos(meses, 'mes', 'meses')}.${blancos || ''}`)}
      </span>
    </p>
  `;
}
export const pintaResumenCuaderno = () => pon('cu-resumen', textoResumen());

export function hojaCuaderno() {
  const rangos = rangosSugeridos(hoyISO(), S.diario);
  const { desde, hasta } = rangos[0]!;
  hoja(
    'Hacer el cuaderno',
    'Elige las fechas y mira lo que va a salir.',
    html`
      <div class="chips" id="seg-rango" role="group" aria-label="Fechas">
        ${rangos.map((rango, i) =>
          chip(
            esc(rango.nombre),
            html`
              data-rango="${esc(rango.id)}" data-desde="${esc(rango.desde)}" data-hasta="${esc(rango.hasta)}"
            `,
            i === 0,
          ),
        )}
      </div>
      <div class="campos">
        ${campoCuando('cu-desde', 'Desde', 'date', desde)}
        ${campoCuando('cu-hasta', 'Hasta', 'date', hasta)}
      </div>
      <div id="cu-resumen" role="status"></div>
      ${pieFijo(html`
  ${!enApp() && boton('Imprimir', toque('cuaderno-html'), { clase: 'ghost' })}
  ${boton('Guardar como PDF', toque('cuaderno-pdf'))}
`)}
    `,
  );
  pintaResumenCuaderno();
}

export function elegirRango(_: string, elegido: HTMLElement) {
  marcar($$('#seg-rango [data-rango]'), boton => boton === elegido);
  for (const lado of ['desde', 'hasta'] as const) {
    const suyo = campo(lado);
    if (suyo) suyo.value = elegido.dataset[lado] ?? '';
  }
  pintaResumenCuaderno();
}

/** A date of one's own is none of the ranges. */
export function alCambiarFecha() {
  marcar($$('#seg-rango [data-rango]'), () => false);
  pintaResumenCuaderno();
}

export async function fotoParaPDF(nombre: string): Promise<Uint8Array | null> {
  if (!hayFotos()) return null;
  try {
    const datos = await conTiempo(leerFoto(nombre), 4000);
    return datos ? Uint8Array.from(atob(datos), letra => letra.charCodeAt(0)) : null;
  } catch (error) {
    anotar('foto-pdf', error);
    return null;
  }
}

async function ponDia(doc: DocumentoA5, { fecha, animo, texto, fotos = [] }: DiaCuaderno) {
  doc.sitio(24);
  doc.parrafo(tituloDia(fecha), { fuente: 'media', cuerpo: 12, antes: 4, paso: 6 });
  const estado = animoDe(animo);
  if (estado) doc.parrafo(estado.nombre, { cuerpo: 9, color: TERRA, paso: 4.4 });
  if (texto?.trim()) doc.parrafo(texto.trim(), { antes: 1.5 });
  for (const nombre of fotos) {
    const foto = await fotoParaPDF(nombre);
    if (foto) doc.foto(foto);
  }
  doc.y += 3;
}

export async function cuadernoPDF(desde: string, hasta: string) {
  // Taken now: the document may be another before the last photograph is read.
  const diario = paraElCuaderno();
  const meses = porMeses(diasDelCuaderno(diario, desde, hasta));
  if (!meses.length) {
    toast('No hay nada que imprimir');
    return;
  }
  cerrarHoja();
  await montarPDF('Montando el cuaderno…', `diario-${desde}-a-${hasta}.pdf`, 'Diario', async doc => {
    const [del, al] = [desde, hasta].map(dia => fechaEntera(dia, { larga: true }));
    doc.portada('Diario', 38, [`Del ${del}`, `al ${al}`], cuantoHay(resumen(diario, desde, hasta)));
    for (const { etiqueta, dias } of meses) {
      doc.mes(etiqueta);
      for (const dia of dias) await ponDia(doc, dia);
    }
  });
}
