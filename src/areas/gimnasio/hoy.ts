// Sport on the screen Today: a few rows, and only when something is due or done.

import { fila, lista, modulo } from '../../cascara';
import { ico } from '../../iconos';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { sesionCarreraDe } from '../../nucleo/salud/carrera';
import { minutosDeSesion, resumenSesion } from '../../nucleo/salud/deporte';
import { nombreSesion } from '../../nucleo/salud/entrenos';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import type { SesionGim } from '../../nucleo/tipos/gimnasio';
import { carreraDe, evaluar, plan, textoVeredicto } from '../carrera/servicios';
import { depRegistro, sesionesDe, sesionesDeAgenda } from '../deporte/servicios';
import { iconoDeporte } from './cuerpoHoy';
import { sesionGimDe } from './sesion';

const filaDe = (icono: Html, nombre: string, hecho: string | false | undefined, detalle: string): Html =>
  fila(esc(hecho ? `${nombre} · ${hecho}` : nombre), { guia: icono, detalle: esc(detalle) });

function filaGim(iso: string, g: SesionGim, hecha: Sesion | undefined): Html {
  const { hechas, previstas } = resumenSesion(depRegistro(), iso, g);
  const detalle = hecha
    ? `${num(hecha.min)} min`
    : hechas
      ? `${hechas} de ${previstas} series apuntadas`
      : `${cuantos(g.ejercicios.length, 'ejercicio', 'ejercicios')} · unos ${num(minutosDeSesion(g))} min`;
  return filaDe(ico('entreno', { tam: 20 }), g.nombre, hecha && 'hecha', detalle);
}

/** A run against what the plan asked of its day. */
function comoFue(hecha: Sesion): string {
  const ev = evaluar(sesionCarreraDe(plan(), hecha.iso), hecha);
  return ev ? textoVeredicto(ev) : '';
}

export function tarjetaDeporteHoy(iso: string): Html {
  if (!modulo('deporte')) return NADA;
  const gim = sesionGimDe(iso);
  const carrera = carreraDe(iso);
  const hechas = sesionesDe(iso);
  const deAgenda = sesionesDeAgenda(iso);
  if (!gim && !carrera && !hechas.length && !deAgenda.length) return NADA;
  const gimHecho = hechas.find(({ tipo }) => tipo === 'gimnasio');
  const carreraHecha = hechas.find(({ tipo }) => tipo === 'correr');
  const porHacer = deAgenda.filter(({ id }) => !hechas.some(s => s.id === id));
  const pendiente = (gim && !gimHecho) || (carrera && !carreraHecha) || porHacer.length > 0;
  const otras = hechas.filter(({ tipo }) => tipo !== 'gimnasio' && tipo !== 'correr');
  return html`
    <section class="card${pendiente && html` toca`}">
      <div class="card-cab">
        <h3>${ico('entreno', { tam: 20 })}Deporte</h3>
        <span class="hint">${pendiente ? esc('toca hoy') : esc('hecho')}</span>
      </div>
      ${lista([
        gim && filaGim(iso, gim, gimHecho),
        carrera &&
          filaDe(
            ico('pasos', { tam: 20 }),
            `${carrera.nombre} · ${num(carrera.min)} min`,
            carreraHecha && 'hecha',
            (carreraHecha && comoFue(carreraHecha)) || carrera.tramos,
          ),
        ...porHacer.map(s =>
          filaDe(
            iconoDeporte(s.tipo),
            `${s.nombre}${s.hora && ` · ${s.hora}`}`,
            false,
            `${s.que} · unos ${num(s.min)} min, de la agenda`,
          ),
        ),
        ...otras.map(s =>
          filaDe(
            ico('entreno', { tam: 20 }),
            nombreSesion(s, 'Ejercicio'),
            s.deAgenda && 'hecho',
            `${num(s.min)} min${s.deAgenda ? ' · de la agenda' : ''}`,
          ),
        ),
      ])}
      <button type="button" class="btn mini suave" data-accion="abrir-cuerpo" data-t="hoy">
        ${pendiente ? esc('Empezar') : esc('Ver')}
      </button>
    </section>
  `;
}
