import {
  $,
  $$,
  boton,
  botonGuardar,
  botonIcono,
  escrito,
  hoja,
  marcados,
  marcar,
  opcionesDeGrupo,
  S,
  toque,
  V,
} from '../../cascara';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { ANIMOS, tituloDia } from '../../nucleo/hogar/cuaderno';
import { type Html, html, NADA } from '../../nucleo/html';
import { cargarFotos, hayFotos } from '../fotos/servicios';
import { esqueletoDe } from './hechos';
import './vista';

/** What the sheet of a day shows: what was typed and not saved yet goes first. */
const paginaDe = (iso: string): { texto: string; animo: string } => {
  const { texto = '', animo = '' } = V.diario?.[iso] ?? S.diario[iso] ?? {};
  return { texto, animo };
};

/** Yesterday's page goes first while it holds what nobody saved: at midnight it would be out of reach. */
export function diaPorEscribir(): string {
  const [hoy, ayer] = [hoyISO(), sumaDias(hoyISO(), -1)];
  const borrador = V.diario?.[ayer]?.texto.trim();
  return borrador && borrador !== S.diario[ayer]?.texto?.trim() ? ayer : hoy;
}

export function pintaFotos(iso: string): Html {
  const fotos = (S.diario[iso]?.fotos ?? []).filter(ficheroDeFoto);
  if (!fotos.length || !hayFotos()) return NADA;
  return html`
    <h3>Fotos</h3>
    <div class="fotos">
      ${fotos.map(
        (nombre, i) => html`
          <figure class="con-quitar">
            <img class="foto" alt="" data-foto="${esc(nombre)}">
            ${botonIcono('cerrar', `Quitar la foto ${i + 1}`, toque('quitar-foto', { id: iso, k: nombre }), 18)}
          </figure>
        `,
      )}
    </div>
  `;
}

export const diaDeLaHoja = (): string => escrito('di-fecha');
export const campoTexto = () => $<HTMLTextAreaElement>('#di-texto');
export const animoElegido = (): string => marcados('seg-animo', 'animo')[0] ?? '';

/** A tap on the chosen one takes it back. */
export function elegirAnimo(boton: HTMLElement) {
  const elegido = boton.getAttribute('aria-pressed') === 'true' ? null : boton;
  marcar($$('#seg-animo [data-animo]'), otro => otro === elegido);
}

const ofreceHechos = (iso: string): Html => html`
  <div id="di-hechos">
    ${boton('Empezar con lo que pasó hoy', toque('esqueleto-diario', { id: iso }), { clase: 'suave' })}
    <p class="hint">
      Cuatro líneas de hechos, sin adjetivos, para no mirar un folio en blanco. Bórralas si no te sirven: lo que importa es lo que escribas tú.
    </p>
  </div>
`;

export function hojaDiario(iso = hoyISO()) {
  const { texto, animo } = paginaDe(iso);
  hoja(
    tituloDia(iso),
    'Lo que quieras. Nadie más lo va a leer.',
    html`
      <input type="hidden" id="di-fecha" value="${esc(iso)}">
      <textarea
        id="di-texto"
        class="pagina"
        rows="9"
        aria-label="Cómo ha ido el día"
        placeholder="Cómo ha ido el día…"
      >
        ${esc(texto)}
      </textarea>
      ${!texto.trim() && esqueletoDe(iso) && ofreceHechos(iso)}
      <div class="campo">
        <span class="et" id="di-animo-et">Cómo te has encontrado</span>
        <div class="seg" id="seg-animo" role="group" aria-labelledby="di-animo-et">
          ${opcionesDeGrupo(
            'data-animo',
            ANIMOS.map(({ id, nombre }) => [id, nombre] as const),
            animo,
          )}
        </div>
      </div>
      <div id="di-fotos">${pintaFotos(iso)}</div>
      ${boton('Añadir una foto', toque('foto-diario', { id: iso }), { clase: 'suave' })}
      ${botonGuardar(toque('guardar-diario'))}
    `,
  );
  void cargarFotos($('#di-fotos'));
}
