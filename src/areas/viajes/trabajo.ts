// The card "Tu trabajo": what each kind of day changes, the year's holidays and what the calendar proposes.

import {
  boton,
  botonIcono,
  campoNumero,
  D,
  fila,
  hoja,
  lista,
  opcionesUnicas,
  S,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { MODOS, type SugerenciaModo, saldoVacaciones } from '../../nucleo/agenda/jornada';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { ModoId } from '../../nucleo/tipos/casa';
import { etModo, modosVivos } from '../comida/servicios';
import { descModo } from './modos';
import { sugerenciasModo } from './propuestas';

function filaModo(modo: ModoId): Html {
  const nombre = etModo(modo);
  return fila(esc(nombre), {
    detalle: esc(descModo(modo)),
    mandos:
      modosVivos()[modo]?.minutos_cocina !== undefined &&
      botonIcono('sarten', `Tiempo de cocina: ${nombre}`, toque('modo-minutos', { id: modo })),
  });
}

function saldo(): Html {
  const hoy = hoyISO();
  const balance = saldoVacaciones(S.tipoDia, hoy.slice(0, 4), S.trabajo.diasAnuales, {
    festivos: D.festivos,
    hoy,
  });
  if (!balance)
    return html`
      <p class="hint">
        Sin el número no digo ningún saldo. Los que gastan son los días laborables marcados como vacaciones.
      </p>
    `;
  const { apuntados, total, proximos, quedan } = balance;
  const porDisfrutar = proximos.length ? ` (${proximos.length} por disfrutar)` : '';
  return html`
    <p>
      Este año llevas ${num(apuntados)} de ${num(total)} apuntados${esc(porDisfrutar)} y te quedan <b>${num(quedan)}</b>.
    </p>
    <p class="hint">Solo cuentan los laborables: un sábado de vacaciones no gasta.</p>
  `;
}

function filaPropuesta({ clave, que, modo, desde, hasta, dias }: SugerenciaModo): Html {
  const cuando =
    dias > 1
      ? `${fechaClara(desde)} — ${fechaClara(hasta)} · ${cuantos(dias, 'día', 'días')}`
      : fechaClara(desde);
  return fila(esc(que), {
    guia: ico('agenda', { tam: 20 }),
    detalle: esc(`${cuando} · parece ${etModo(modo).toLowerCase()}`),
    mandos: html`
      ${boton('Sí', toque('modo-aceptar', { id: clave }), { clase: 'mini suave' })}
      ${boton('No', toque('modo-ignorar', { id: clave }), { clase: 'mini ghost' })}
    `,
  });
}

export function tarjetaTrabajo(): Html {
  const propuestas = sugerenciasModo();
  return html`
    <section class="card">
      <h3>Tu trabajo</h3>
      <p class="hint">
        Un día de teletrabajo, un puente o las vacaciones no son como su día de la semana. Se marcan desde el propio día —en el Mes, o en Hoy— y esto es qué cambia cada uno.
      </p>
      ${lista(MODOS.map(filaModo))}
      ${campoNumero({
        id: 'tr-dias',
        etiqueta: 'Días de vacaciones al año',
        valor: S.trabajo.diasAnuales,
        entero: true,
        ejemplo: '—',
      })}
      ${saldo()}
      <p class="hint">
        Los ${num(D.festivos.fijos.length)} festivos nacionales de fecha fija cuentan como día libre solos; los de tu comunidad y el Viernes Santo los marcas tú desde el día.
      </p>
      ${propuestas.length > 0 && html`<h4>De tu calendario</h4>${lista(propuestas.map(filaPropuesta))}`}
    </section>
  `;
}

/** What a day may give to the kitchen, and what each is enough for. */
export const MINUTOS_COCINA = [10, 15, 20, 25, 30, 45, 60, 90, 120];
export const daPara = (minutos: number): string => {
  if (minutos < 20) return 'solo montar o recalentar';
  if (minutos < 35) return 'una receta rápida';
  return minutos < 60 ? 'cocinar con calma' : 'sesión larga';
};

export function hojaMinutosModo(modo: ModoId) {
  const datos = modosVivos()[modo];
  if (!datos) return;
  hoja(
    `Cocinar en ${etModo(modo).toLowerCase()}`,
    'El tiempo que hay de verdad ese tipo de día.',
    opcionesUnicas(
      'Tiempo de cocina',
      MINUTOS_COCINA.map(n => [
        `${n} minutos`,
        n === datos.minutos_cocina,
        toque('set-minutos-modo', { id: modo, n: String(n) }),
        daPara(n),
      ]),
    ),
  );
}
