// The identity papers that expire: reminders of the agenda, with their file beside them.

import { boton, claseVence, fila, icoSeguro, lista, pon, toque } from '../../cascara';
import { ico } from '../../iconos';
import { elCuando } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Recordatorio } from '../../nucleo/tipos/casa';
import { estadoRecordatorio, recordatorios } from '../recordatorios/servicios';
import { filaDocumento } from './adjuntos';
import { documentosDe } from './estado';

type Estado = ReturnType<typeof estadoRecordatorio>;
const lejos = ({ vence, dias }: Estado): number => (vence === null ? Number.POSITIVE_INFINITY : dias);
function cuandoCaduca({ vence, dias }: Estado): string {
  if (vence === null) return 'sin fecha: pon cuándo caduca';
  return `${dias < 0 ? 'caducó' : 'caduca'} ${elCuando(vence)}`;
}

function filaPapel({ id, nombre, icono }: Recordatorio, e: Estado): Html {
  const adjuntos = documentosDe(id);
  return fila(esc(nombre), {
    guia: icoSeguro(icono, { tam: 20 }),
    detalle: html`<span class="${claseVence(e)}">${esc(cuandoCaduca(e))}</span>`,
    bajo: html`
      ${adjuntos.length > 0 && lista(adjuntos.map(filaDocumento))}
      <div class="acciones">
        ${boton('Cuándo caduca', toque('mover-rec', { id }), { clase: 'mini suave', de: nombre })}
        <div class="acciones">
          ${boton('Renovado', toque('hecho-rec', { id }), { clase: 'mini ghost', de: nombre })}
          ${boton('Adjuntar', toque('adjuntar-doc', { id, k: nombre }), { clase: 'mini ghost', de: nombre })}
        </div>
      </div>
    `,
  });
}

export function renderDocumentosPapeles() {
  const papeles = recordatorios()
    .filter(({ grupo }) => grupo === 'papeles')
    .map(r => ({ r, e: estadoRecordatorio(r) }))
    .sort((a, b) => lejos(a.e) - lejos(b.e));
  pon(
    'documentos-cuerpo',
    html`
      <section class="card">
        <h3>${ico('papeles', { tam: 20 })}Lo que caduca</h3>
        ${
          papeles.length
            ? lista(papeles.map(({ r, e }) => filaPapel(r, e)))
            : html`<p class="hint">Ninguno: los del catálogo están apagados.</p>`
        }
      </section>
      <p class="hint">
        Son los mismos recordatorios de Hoy → Mes, con el aviso que allí tengan. Lo adjuntado se guarda en el móvil y solo sale de él cifrado, si sincronizas todo.
      </p>
    `,
  );
}
