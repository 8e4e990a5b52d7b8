// The settings of the body: where the readings come from and what is done with them.

import {
  boton,
  fila,
  filaInterruptor,
  guardar,
  invalidar,
  lista,
  opcionesDeGrupo,
  ponCampos,
  S,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { horasTexto, mediaSueno } from '../../nucleo/salud/sueno';
import { tarjetaAjustesDeporte } from '../deporte/servicios';
import { estadoSaludCorto, saludDatos } from './datos';
import { objetivoSueno } from './dormir';
import { cabeceraSalud, tarjetaConectar, tarjetaEnergia } from './tarjetas';

const HORAS = [6, 6.5, 7, 7.5, 8, 8.5, 9];

function tarjetaDormirAjustes(): Html {
  const media = horasTexto(mediaSueno(saludDatos()?.sueno));
  return html`
    <section class="card">
      <h3>${ico('luna', { tam: 20 })}Dormir</h3>
      <div class="campo">
        <label for="horas-sueno">Cuánto quieres dormir</label>
        <select id="horas-sueno">
          ${HORAS.map(
            horas =>
              html`
                <option value="${horas}"${horas * 60 === objetivoSueno() && html` selected`}>
                  ${esc(horasTexto(horas * 60))}
                </option>
              `,
          )}
        </select>
        <p class="hint">
          Con esto, la hora habitual a la que te levantas y lo primero que tengas mañana, Hoy dice por la noche a qué hora conviene acostarte. Para adultos la evidencia está entre siete y nueve horas.${
            media && html` Tu media de las últimas noches: ${esc(media)}.`
          }
        </p>
      </div>
      ${filaInterruptor(
        toque('aviso-dormir'),
        !!S.salud.avisoDormir,
        'Avisarme media hora antes de acostarme',
        'Una notificación, en el canal del cuerpo. Apagado de fábrica.',
      )}
    </section>
  `;
}

const AJUSTAR = [
  ['no', 'Desactivado'],
  ['si', 'Activado'],
] as const;

const tarjetaCasa = (): Html =>
  html`
    <section class="card">
      <h3>Que ajuste también la casa</h3>
      <p class="hint">
        Si lo enciendes, un día de Energía baja descarga la lista de tareas y uno de Energía alta la carga un poco más. Va en los dos sentidos a propósito. Las tareas urgentes entran igual.
      </p>
      <div class="seg" id="seg-casa-salud" role="group" aria-label="Que ajuste también la casa">
        ${opcionesDeGrupo('data-casasalud', AJUSTAR, S.salud.ajustaCasa ? 'si' : 'no')}
      </div>
    </section>
  `;

const botones = (): Html =>
  html`
    <section class="card">
      ${lista([
        S.salud.escritura === false &&
          fila(esc('Dejar que apunte en Health Connect'), {
            tap: toque('permitir-apuntar'),
            detalle: esc('Las calorías de lo que comes, el agua y el peso. Lo pide una vez.'),
            abre: true,
          }),
        fila(esc('Volver a leer'), { tap: toque('salud-sincronizar'), detalle: esc(estadoSaludCorto()) }),
        fila(esc('Qué hago con estos datos'), { tap: toque('salud-privacidad'), abre: true }),
      ])}
    </section>
    ${boton('Desconectar y borrar', toque('salud-desconectar'), { clase: 'peligro' })}
  `;

export function renderAjustesSalud() {
  const tarjetas = S.salud?.on
    ? [
        tarjetaAjustesDeporte(),
        tarjetaDormirAjustes(),
        cabeceraSalud(saludDatos()),
        tarjetaEnergia(),
        tarjetaCasa(),
        botones(),
      ]
    : [tarjetaConectar(), tarjetaAjustesDeporte(), tarjetaDormirAjustes()];
  ponCampos(
    'salud-ajustes',
    html`
      <p class="hint">
        De dónde salen los datos y qué se hace con ellos. Los datos en sí están en Salud → Cuerpo.
      </p>
      ${tarjetas}
    `,
  );
}

export function ponerHorasSueno({ value }: HTMLInputElement) {
  S.salud.horasSueno = Number(value) || 8;
  guardar();
  invalidar('aj-salud', 'hoy');
}

export function alternarAvisoDormir() {
  S.salud.avisoDormir = !S.salud.avisoDormir;
  guardar();
  invalidar('aj-salud');
  toast(S.salud.avisoDormir ? 'Te avisaré media hora antes' : 'Sin aviso');
}

export function ponerAjustaCasa(si: boolean) {
  S.salud.ajustaCasa = si;
  guardar();
  invalidar('aj-salud', 'casa', 'hoy');
  toast(si ? 'El sueño ajustará las tareas de casa' : 'Las tareas de casa vuelven a ir por su cuenta');
}
