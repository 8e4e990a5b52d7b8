// The usual week against what the agenda of the last weeks says.

import { type Ctx, chip, D, fila, lista, modulo, mutar, S, semanaTipo, toast, toque } from '../../cascara';
import { ico } from '../../iconos';
import { type PropuestaSemana, semanaReal } from '../../nucleo/agenda/calendario/semanaReal';
import { hoyISO } from '../../nucleo/fechas';
import { esc, mayuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { eventosPasados } from './eventos';

function filaPropuesta(propuesta: PropuestaSemana): Html {
  const { d, nombre, que, ocupado } = propuesta;
  const libre = que === 'libre';
  return fila(esc(mayuscula(nombre)), {
    guia: ico('reloj', { tam: 20 }),
    detalle: libre
      ? html`Lo tienes marcado como libre y llevas cuatro semanas con ${num(ocupado / 60)}\u00a0h ocupadas`
      : html`Dices ${num(propuesta.ahora)} min de cocina y la agenda deja para ${num(propuesta.propuesto)}`,
    mandos: chip(
      esc('Cambiar'),
      toque('semana-real-ok', { d: String(d), n: String(libre ? 0 : propuesta.propuesto), k: que }),
      undefined,
      `Cambiar ${nombre}`,
    ),
  });
}

/** Proposes changes of the usual week; nothing changes until one is taken. */
export function tarjetaSemanaReal(): Html {
  if (!modulo('calendario') || S.cal.opciones.casa === false) return NADA;
  const propuestas = semanaReal(eventosPasados(), semanaTipo(), { hoy: hoyISO() });
  if (!propuestas.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('agenda', { tam: 20 })}Tu semana ha cambiado</h3>
        <span class="pill gris">${num(propuestas.length)}</span>
      </div>
      <p class="hint">
        Esto es lo que dice tu agenda de las últimas cuatro semanas. Lo de abajo es lo que declaraste; se cambia si quieres.
      </p>
      ${lista(propuestas.map(filaPropuesta))}
    </section>
  `;
}

export function aceptarSemanaReal({ d, n, k }: Ctx) {
  const dia = semanaTipo().find(tipo => tipo.d === Number(d));
  if (!dia) return;
  const cambio = k === 'libre' ? { libre: false } : { minutos_cocina: Number(n) };
  mutar('la semana tipo', ['tipo'], ['agenda', 'comida'], () => {
    S.tipo = structuredClone(S.tipo ?? D.disponibilidad.dias).map(tipo =>
      tipo.d === dia.d ? { ...tipo, ...cambio } : tipo,
    );
  });
  const que = k === 'libre' ? 'ya no es libre' : `${n} min de cocina`;
  toast(`${dia.nombre}: ${que}`, { conDeshacer: true });
}
