// The files that go with a contract, a purchase, an identity paper or the medicine cabinet.

import {
  $,
  type Acciones,
  alDeshacer,
  botonGuardar,
  botonIcono,
  type Ctx,
  campoFichero,
  cerrarHoja,
  escrito,
  fila,
  grave,
  guardar,
  hoja,
  invalidar,
  lista,
  mutar,
  pon,
  type Repintable,
  recordar,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { DocumentoGuardado } from '../../nucleo/tipos/modulos';
import { enApp } from '../../plataforma';
import { abrirDocumento, documentoDe, guardarDocumento, quitarDocumentoPapeles } from '../finanzas/servicios';
import { documentosDe } from './estado';

type Dueno = 'papeles' | 'botiquin';
const SECCIONES: readonly Repintable[] = ['mod-papeles', 'cuidados'];

export const filaDocumento = ({ id, nombre }: DocumentoGuardado): Html =>
  fila(esc(nombre), {
    tap: toque('abrir-doc-pap', { id }),
    guia: ico('papeles', { tam: 20 }),
    mandos: botonIcono('cerrar', `Quitar ${nombre}`, toque('quitar-doc-pap', { id }), 18),
  });

const filas = (ref: string | undefined, en: Dueno): Html => lista(documentosDe(ref, en).map(filaDocumento));

export const bloqueAdjuntos = (ref = '', en: Dueno = 'papeles'): Html =>
  html`
    <div id="pp-adjuntos" data-ref="${esc(ref)}" data-en="${esc(en)}">${filas(ref, en)}</div>
    ${campoFichero({
      id: 'pp-doc',
      texto: 'Adjuntar el PDF o una foto',
      acepta: 'application/pdf,image/*',
      ayuda: html`Se guarda en el móvil y solo sale de él cifrado, si sincronizas todo; a la casa, nunca.`,
    })}
  `;

export const ficheroElegido = (): File | null => $<HTMLInputElement>('#pp-doc')?.files?.[0] ?? null;

export function hojaAdjunto(ref: string, titulo: string, en: Dueno = 'papeles') {
  hoja(
    `Adjuntar a ${titulo}`,
    'Un PDF o una foto, que se guarda en el móvil.',
    html`
      <input type="hidden" id="ad-ref" value="${esc(ref)}">
      <input type="hidden" id="ad-en" value="${esc(en)}">
      ${bloqueAdjuntos(ref, en)}
      ${botonGuardar(toque('guardar-adjunto'))}
    `,
  );
}

/** What became of the file, said once the phone has answered. */
export async function adjuntar(tipo: string, ref: string, mes: string, fichero: File, en: Dueno = 'papeles') {
  const id = await guardarDocumento(tipo, { ref, mes }, fichero, { en });
  guardar();
  invalidar(...SECCIONES);
  return !!documentoDe(id)?.ruta;
}
const queFue = (nombre: string, guardado: boolean): string =>
  guardado
    ? `${nombre}: guardado en el móvil`
    : enApp()
      ? `${nombre}: el móvil no ha podido guardarlo; queda solo su nombre`
      : `${nombre}: apuntado (el fichero solo se guarda en la app instalada)`;
export const notaDelFichero = (nombre: string, guardado: boolean): string =>
  guardado ? '' : ` · ${queFue(nombre, false)}`;

async function guardarAdjunto() {
  const fichero = ficheroElegido();
  if (!fichero) {
    grave('Elige el fichero', 'pp-doc');
    return;
  }
  const [ref, en] = [escrito('ad-ref'), escrito('ad-en') === 'botiquin' ? 'botiquin' : 'papeles'] as const;
  cerrarHoja();
  const paso = recordar('el adjunto', [en], SECCIONES);
  const guardado = await adjuntar(
    en === 'botiquin' ? 'informe' : 'papel',
    ref,
    hoyISO().slice(0, 7),
    fichero,
    en,
  );
  toast(queFue(fichero.name, guardado), { conDeshacer: paso });
}

function quitar({ id }: Ctx) {
  mutar('quitar el adjunto', ['papeles', 'botiquin'], SECCIONES, () => quitarDocumentoPapeles(id));
  // What was typed in the open sheet stays.
  const repinta = () => {
    const chips = $('#pp-adjuntos');
    if (chips) pon(chips, filas(chips.dataset.ref, chips.dataset.en as Dueno));
  };
  repinta();
  alDeshacer(repinta);
  toast('Quitado', { conDeshacer: true });
}

export const acciones: Acciones = {
  'adjuntar-doc': ({ id = '', k }) => hojaAdjunto(id, k || 'este documento'),
  'guardar-adjunto': guardarAdjunto,
  'abrir-doc-pap': ({ id }) => abrirDocumento(id),
  'quitar-doc-pap': quitar,
};
