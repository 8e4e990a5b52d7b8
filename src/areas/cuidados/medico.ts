// The doctor's page: appointments, check-ups and reports, gathered from where they are kept.

import {
  type Acciones,
  boton,
  botonIcono,
  fila,
  icoSeguro,
  lista,
  modulo,
  pon,
  S,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { proximaVez } from '../../nucleo/agenda/eventos';
import { elCuando, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { compara } from '../../nucleo/orden';
import { gastoDelMes } from '../../nucleo/salud/botiquin';
import type { Evento } from '../../nucleo/tipos/casa';
import { esteMes, movimientos } from '../finanzas/servicios';
import { hojaEvento } from '../mes/servicios';
import { filaDocumento, hojaAdjunto } from '../papeles/servicios';
import { botonesRecordatorio, estadoRecordatorio, recordatorios } from '../recordatorios/servicios';
import { botiquin } from './botiquin/estado';

interface Cita {
  ev: Evento;
  /** A series shows on its next date. */
  dia: string;
}

const filaCita = ({ ev: { id, que, hora, nota }, dia }: Cita): Html =>
  fila(esc(que), {
    detalle: esc([fechaClara(dia, undefined, { larga: true }), hora, nota].filter(Boolean).join(' · ')),
    mandos: botonIcono('lapiz', `Cambiar ${que}`, toque('editar-evento', { id }), 18),
  });

const PASADAS = 4;

function tarjetaCitas(hoy: string): Html {
  const citas = S.eventos
    .filter(({ tipo }) => tipo === 'salud')
    .map((ev): Cita => ({ ev, dia: proximaVez(ev, hoy) }))
    .sort((a, b) => compara(a.dia + (a.ev.hora ?? ''), b.dia + (b.ev.hora ?? '')));
  const vienen = citas.filter(({ dia }) => dia >= hoy);
  const pasadas = citas
    .filter(({ dia }) => dia < hoy)
    .slice(-PASADAS)
    .reverse();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('agenda', { tam: 20 })}Citas</h3>
        ${vienen.length > 0 && html`<span class="hint">${vienen.length}</span>`}
      </div>
      ${vienen.length ? lista(vienen.map(filaCita)) : html`<p class="hint">Ninguna pendiente.</p>`}
      ${pasadas.length > 0 && html`<h4 class="grupo">Pasadas</h4>${lista(pasadas.map(filaCita))}`}
      <button type="button" class="btn suave" data-accion="nueva-cita-medica">
        ${ico('mas', { tam: 18 })}Apuntar una cita
      </button>
      <p class="hint">
        Son eventos de la agenda con el tipo «Médico»: salen en Hoy y en el Mes, con su aviso.
      </p>
    </section>
  `;
}

const TONOS: Readonly<Record<string, string>> = { urgente: 'urge', pronto: 'pronto' };

function tarjetaRevisiones(hoy: string): Html {
  const deSalud = recordatorios()
    .filter(({ grupo }) => grupo === 'salud')
    .map(r => ({ r, e: estadoRecordatorio(r) }))
    .sort((a, b) => (a.e.dias ?? Infinity) - (b.e.dias ?? Infinity) || 0);
  return html`
    <section class="card">
      <h3>${ico('campana', { tam: 20 })}Revisiones y vacunas</h3>
      ${
        deSalud.length
          ? lista(
              deSalud.map(({ r, e }) => {
                const { vence, dias, estado, ultima } = e;
                const toca =
                  vence === null ? 'sin fecha' : `${dias < 0 ? 'tocaba' : 'toca'} ${elCuando(vence, hoy)}`;
                return fila(esc(r.nombre), {
                  guia: icoSeguro(r.icono, { tam: 20 }),
                  detalle: html`
                    <span class="${esc(TONOS[estado])}">${esc(toca)}</span>
                    ${ultima && !r.movida && esc(` · la última, el ${fechaClara(ultima)}`)}
                  `,
                  bajo: botonesRecordatorio({ r, e }),
                });
              }),
            )
          : html`<p class="hint">Los del catálogo están apagados.</p>`
      }
    </section>
  `;
}

/** Files are attached, opened and removed by the area of papers. */
function tarjetaInformes(): Html {
  const informes = botiquin().documentos.filter(({ ref }) => ref === 'informes');
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('descargar', { tam: 20 })}Informes y analíticas</h3>
        ${informes.length > 0 && html`<span class="hint">${informes.length}</span>`}
      </div>
      ${lista(informes.map(filaDocumento))}
      ${boton('Adjuntar un PDF o una foto', toque('adjuntar-informe'), { clase: 'suave' })}
      <p class="hint">
        Se guardan en el móvil y solo salen de él cifrados, si sincronizas todo; al asistente, nunca.
      </p>
    </section>
  `;
}

function lineaFarmacia(): Html {
  const gasto = modulo('finanzas')
    ? gastoDelMes(
        movimientos().filter(({ sub }) => sub === 'farmacia'),
        esteMes(),
      )
    : null;
  return gasto === null
    ? NADA
    : html`<p class="hint">En farmacia este mes: ${cts(gasto)}, según el banco. Es un dato, no un juicio.</p>`;
}

export function renderMedico() {
  const hoy = hoyISO();
  pon(
    'medico-cuerpo',
    html`
      <div class="tablero">
        ${tarjetaCitas(hoy)}
        ${tarjetaRevisiones(hoy)}
        ${tarjetaInformes()}
        ${lineaFarmacia()}
      </div>
    `,
  );
}

function nuevaCita() {
  hojaEvento(undefined, { tipo: 'salud', fecha: hoyISO() });
  const que = document.getElementById('ne-que') as HTMLInputElement | null;
  if (que && !que.value) que.placeholder = 'Médico de cabecera, dentista…';
}

export const accionesMedico: Acciones = {
  'nueva-cita-medica': nuevaCita,
  'adjuntar-informe': () => hojaAdjunto('informes', 'tus informes', 'botiquin'),
};
