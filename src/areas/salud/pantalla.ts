// The sub-tab Datos of the body screen: what the phone has told, over some days, block by block.

import { fila, invalidar, lista, opcionesDeGrupo, S, subtabs, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { horaMadrid } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { bloqueActividad } from './bloques/actividad';
import { bloqueCorazon } from './bloques/corazon';
import { bloqueCuerpo } from './bloques/medidas';
import { bloqueResumen, cabeceraEnergia } from './bloques/resumen';
import { bloqueSueno } from './bloques/sueno';
import { saludDatos } from './datos';
import { rangoSalud } from './graficas';
import { tarjetaConectar } from './tarjetas';

const BLOQUES_SALUD: Readonly<Record<string, readonly [etiqueta: string, bloque: () => Html]>> = {
  resumen: ['Resumen', bloqueResumen],
  sueno: ['Sueño', bloqueSueno],
  actividad: ['Actividad', bloqueActividad],
  corazon: ['Corazón', bloqueCorazon],
  cuerpo: ['Medidas', bloqueCuerpo],
};
const SUBTABS_SALUD = Object.entries(BLOQUES_SALUD).map(([clave, [etiqueta]]) => [clave, etiqueta] as const);
const RANGOS = [
  [1, 'Hoy'],
  [7, '7 días'],
  [30, '30 días'],
] as const;

function bloque(clave: string): Html {
  try {
    return BLOQUES_SALUD[clave]![1]();
  } catch (error) {
    anotar(`salud:${clave}`, error);
    return html`
      <section class="card">
        <p class="hint">
          Este bloque no se ha podido pintar. Está apuntado en el registro, en Ajustes → Mis datos.
        </p>
      </section>
    `;
  }
}

export function vistaDatos(): Html {
  if (!saludDatos()) return tarjetaConectar();
  const elegido = V.salud?.tab ?? '';
  const clave = Object.hasOwn(BLOQUES_SALUD, elegido) ? elegido : 'resumen';
  const { dias } = rangoSalud();
  const leido = Date.parse(S.salud.cuando);
  return html`
    ${cabeceraEnergia()}
    <div class="juntos ancha">
      ${subtabs('salud-tabs', SUBTABS_SALUD, clave, { etiqueta: 'Bloques de salud', nivel: 2 })}
      <div class="seg" id="salud-rango" role="group" aria-label="Cuánto tiempo">
        ${opcionesDeGrupo('data-r', RANGOS, dias)}
      </div>
    </div>
    <div class="tablero" id="salud">${bloque(clave)}</div>
    <section class="card">
      ${lista([
        fila(esc('Abrir Samsung Health'), {
          tap: toque('abrir-shealth'),
          guia: ico('salud', { tam: 20 }),
          detalle: esc('Para el detalle que aquí no cabe: mapas, vueltas, gráficas por minuto.'),
          abre: true,
        }),
        fila(esc('Volver a leer'), {
          tap: toque('salud-sincronizar'),
          guia: ico('repetir', { tam: 20 }),
          detalle: esc(`Última lectura: ${leido ? horaMadrid(leido) : '—'}`),
        }),
      ])}
    </section>
  `;
}

const ver = (cambio: Partial<NonNullable<typeof V.salud>>) => {
  V.salud = { tab: 'resumen', rango: 7, ...V.salud, ...cambio };
  invalidar('mod-cuerpo');
};
export const elegirBloque = (tab: string) => ver({ tab });
export const elegirRango = (rango: string) => ver({ rango: Number(rango) });
