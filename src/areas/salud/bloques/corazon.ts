import { ico } from '../../../iconos';
import { cuando } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { saludDatos } from '../datos';
import { type Metrica, tarjetaMetrica } from '../graficas';

const METRICAS: readonly Metrica[] = [
  {
    clave: 'reposo',
    et: 'Pulso en reposo',
    icono: 'salud',
    unidad: 'ppm',
    ayuda:
      'Es el que mejor dice cómo vas, y se compara con tu media, no con una tabla: 58 ppm es estupendo para uno y alto para otro.',
  },
  { clave: 'pulso', et: 'Pulso', icono: 'salud', unidad: 'ppm' },
  {
    clave: 'hrv',
    et: 'Variabilidad',
    icono: 'salud',
    unidad: 'ms',
    ayuda:
      'La variabilidad entre latidos. Cuando baja de lo tuyo suele ser cansancio o algo incubándose. Si esto está vacío, en Ajustes hay un botón para volver a pedir los permisos: se añadió después y no se pidió a quien ya tenía la salud enchufada.',
  },
  { clave: 'spo2', et: 'Oxígeno en sangre', icono: 'info', unidad: '%', dec: 1 },
];

/** The latest one, whatever the range. */
function tension(): Html {
  const serie = saludDatos()?.tension ?? {};
  const dia = Object.keys(serie).sort().at(-1);
  if (!dia) return NADA;
  const { sis, dia: diastolica } = serie[dia]!;
  return html`
    <section class="card">
      <h3>${ico('salud', { tam: 20 })}Tensión</h3>
      <p class="cifra media">${esc(`${sis}/${diastolica}`)}<small>mmHg</small></p>
      <p class="hint">${esc(cuando(dia))}</p>
    </section>
  `;
}

export const bloqueCorazon = (): Html => html`${METRICAS.map(tarjetaMetrica)}${tension()}`;
