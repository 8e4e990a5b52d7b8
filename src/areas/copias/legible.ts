// A copy to read without the app: a PDF of the chosen parts of what the home has written down.

import { botonGuardar, cerrarHoja, filaCasilla, grave, hoja, lista, marcados, toque } from '../../cascara';
import { ico } from '../../iconos';
import { fechaEntera, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { montarPDF } from '../diario/servicios';
import { SECCIONES, type SeccionPdf } from './secciones';

interface Dominio {
  id: SeccionPdf;
  nombre: string;
  de: string;
  /** Not ticked beforehand. */
  intimo?: true;
}
export const DOMINIOS_PDF: readonly Dominio[] = [
  {
    id: 'recetas',
    nombre: 'Tus recetas',
    de: 'Las que has escrito tú, con sus ingredientes y sus pasos',
  },
  {
    id: 'casa',
    nombre: 'La casa',
    de: 'Las tareas con su frecuencia y cuándo se hicieron por última vez',
  },
  { id: 'coche', nombre: 'Vehículos', de: 'Los hitos, los repostajes y los kilómetros' },
  { id: 'cuidados', nombre: 'Plantas y animales', de: 'Los riegos, la cartilla y los pesos' },
  {
    id: 'cumples',
    nombre: 'Cumpleaños',
    de: 'Los que has apuntado a mano, con sus ideas de regalo',
  },
  {
    id: 'salud',
    nombre: 'Salud',
    de: 'Peso, sueño y lo que lee Health Connect',
    intimo: true,
  },
  { id: 'diario', nombre: 'El diario', de: 'El texto de cada día', intimo: true },
  { id: 'dinero', nombre: 'Dinero', de: 'Movimientos, patrimonio y cartera', intimo: true },
];

export const hojaCopiaLegible = () =>
  hoja(
    'Una copia para leer',
    'Un PDF que se entiende sin esta app.',
    html`
      <p class="hint">
        La copia de siempre es un JSON: sirve para volver a meterlo en Olva. Esto es lo otro — para leerlo dentro de diez años, o para enseñárselo a alguien.
      </p>
      <div id="copia-dominios">
        ${lista(
          DOMINIOS_PDF.map(({ id, nombre, de, intimo }) =>
            filaCasilla(
              html`data-dominio="${esc(id)}"`,
              !intimo,
              nombre,
              intimo ? `${de} · un PDF no va cifrado` : de,
              ico(intimo ? 'escudo' : 'check', { tam: 20 }),
            ),
          ),
        )}
      </div>
      ${botonGuardar(toque('copia-legible-ok'), 'Hacer el PDF')}
    `,
  );

export async function copiaLegiblePDF() {
  const elegidos = marcados('copia-dominios', 'dominio');
  const dominios = DOMINIOS_PDF.filter(({ id }) => elegidos.includes(id));
  if (!dominios.length) return grave('Marca al menos una cosa', 'copia-dominios');
  cerrarHoja();
  const hoy = hoyISO();
  await montarPDF('Montando la copia…', `olva-${hoy}.pdf`, 'Tus datos', doc => {
    // A name stays on one line.
    const nombres = dominios.map(({ nombre }) => nombre.replaceAll(' ', '\u00a0')).join(' · ');
    doc.portada('Tus datos', 34, [fechaEntera(hoy, { larga: true })], nombres);
    for (const { id } of dominios) SECCIONES[id](doc);
  });
}
