import {
  boton,
  botonGuardar,
  campoCuando,
  campoDia,
  campoLista,
  campoTexto,
  conActual,
  hoja,
  toque,
} from '../../cascara';
import { textoFrec } from '../../nucleo/casa/tareas';
import { cuando, elCuando, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import type { Recordatorio } from '../../nucleo/tipos/casa';
import { estadoRecordatorio, recordatorioDe } from './estado';
import { frecuenciaYNota } from './textos';

const FRECUENCIAS = [30, 60, 90, 120, 180, 365, 730, 1095, 3650];

/** Every frequency as one says it; the reminder's own in days, where it would read like another. */
const cadaCuanto = ({ frecuencia }: Recordatorio) =>
  conActual(FRECUENCIAS, frecuencia, n =>
    !FRECUENCIAS.includes(n) && FRECUENCIAS.some(otra => textoFrec(otra) === textoFrec(n))
      ? `cada ${n} días`
      : textoFrec(n),
  );

function cuandoToca(r: Recordatorio): string {
  const { vence, dias, ultima } = estadoRecordatorio(r);
  if (vence === null) return 'Sin fecha: marca cuándo fue la última vez o cuándo toca.';
  const toca = `${dias < 0 ? 'Tocaba' : 'Toca'} ${elCuando(vence)}.`;
  if (r.movida) return toca;
  const hace = ultima === hoyISO() ? '' : ` — ${cuando(ultima)}`;
  return `${toca} La última vez fue el ${fechaClara(ultima, undefined, { larga: true })}${hace}.`;
}

export function hojaRecordatorio(id: string | undefined) {
  const r = recordatorioDe(id);
  if (!r) return;
  hoja(
    r.nombre,
    frecuenciaYNota(r),
    html`
      <p>${esc(cuandoToca(r))}</p>
      ${boton('Ya está hecho', toque('hecho-rec', { id }), { clase: 'ancho' })}
      ${boton('Poner la fecha de la última vez', toque('fecha-rec', { id }), { clase: 'ancho suave' })}
      ${boton('Poner cuándo toca', toque('mover-rec', { id }), { clase: 'ancho suave' })}
      ${boton('Quitar este recordatorio', toque('quitar-rec', { id }), { clase: 'ancho ghost' })}
    `,
  );
}

export function hojaMoverRec(id: string | undefined) {
  const r = recordatorioDe(id);
  if (!r) return;
  const hoy = hoyISO();
  const { vence } = estadoRecordatorio(r);
  hoja(
    r.nombre,
    '¿Cuándo quieres que toque?',
    html`
      ${campoCuando('rc-fecha', 'Que toque el…', 'date', vence && vence > hoy ? vence : hoy, hoy)}
      ${campoLista('rc-frec', 'Y a partir de ahí, cada cuánto', cadaCuanto(r), r.frecuencia)}
      <p class="hint">
        Para eso está: cuando ya tienes la cita o sabes el día en que vence, en vez de acordarte de cuándo fue la última vez. No cuenta como hecho.
      </p>
      ${botonGuardar(toque('guardar-mover-rec', { id }), 'Que toque ese día')}
    `,
  );
}

export function hojaFechaRec(id: string | undefined) {
  const r = recordatorioDe(id);
  if (!r) return;
  hoja(
    r.nombre,
    '¿Cuándo fue la última vez?',
    html`
      ${campoDia('rc-fecha', 'Última vez', (!r.movida && r.ultima) || undefined)}
      ${campoLista('rc-frec', 'Cada cuánto', cadaCuanto(r), r.frecuencia)}
      ${boton('Poner cuándo toca', toque('mover-rec', { id }), { clase: 'ancho ghost' })}
      ${botonGuardar(toque('guardar-fecha-rec', { id }))}
    `,
  );
}

export const hojaNuevoRec = () =>
  hoja(
    'Un recordatorio nuevo',
    '',
    html`
      ${campoTexto('rc-que', 'Qué')}
      ${campoDia('rc-fecha', 'Última vez')}
      ${campoLista(
        'rc-frec',
        'Cada cuánto',
        [7, 14, 30, 60, 90, 180, 365, 730, 1095].map(n => [n, textoFrec(n)]),
        365,
      )}
      ${campoLista(
        'rc-aviso',
        'Avisar con',
        [0, 1, 3, 7, 14, 30, 60].map(n => [
          n,
          n ? `${cuantos(n, 'día', 'días')} de antelación` : 'el mismo día',
        ]),
        7,
      )}
      ${botonGuardar(toque('guardar-rec'))}
    `,
  );
