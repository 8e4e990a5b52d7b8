// The subscriptions among the fixed costs: what each costs a month, and when the next ones renew.

import { boton, campo, chip, desplegable, fila, guardar, lista, S, toque } from '../../../cascara';
import {
  cadaCuanto,
  mensualDe,
  PERIODOS,
  proximaRenovacion,
  type Renovacion,
  renovaciones,
} from '../../../nucleo/dinero/suscripciones';
import { cuando, elCuando, fechaClara, hoyISO } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import type { Suscripcion } from '../../../nucleo/tipos/dinero';
import { fin } from '../../finanzas/servicios';
import { iconoSub, importe } from '../comun';

const DIAS_AVISO = [1, 3, 7];
export const diasDeAviso = (): number => Number(fin().avisoRenovDias) || 3;

export const deCadaCuanto = ({ periodo }: Suscripcion): string => cadaCuanto(periodo) || PERIODOS.mes;

function filaSuscripcion(s: Suscripcion): Html {
  const proxima = proximaRenovacion(s, hoyISO());
  return fila(esc(s.nombre), {
    guia: iconoSub(s.cat, 'repetir'),
    detalle: esc(`${deCadaCuanto(s)}${proxima ? ` · renueva ${elCuando(proxima)}` : ''}`),
    fin: importe(-mensualDe(s), '/mes'),
    bajo: chip(esc('Cambiar'), toque('su-ver', { id: s.id }), undefined, `Cambiar: ${s.nombre}`),
  });
}

const filaRenovacion = ({ s, iso, dias }: Renovacion): Html =>
  fila(esc(s.nombre), {
    detalle: esc(`${fechaClara(iso)} · ${dias < 2 ? cuando(iso) : `en ${dias} días`}`),
    fin: importe(-s.cents),
  });

export function bloqueSuscripciones(subs: readonly Suscripcion[]): Html {
  const activas = subs.filter(s => s.activa !== false);
  const paradas = subs.filter(s => s.activa === false);
  const proximas = renovaciones(subs, hoyISO(), { dias: 30 });
  return html`
    <section class="card">
      <h3>Suscripciones</h3>
      ${
        activas.length
          ? lista(activas.map(filaSuscripcion))
          : html`
            <p class="hint">
              Las que la app detecta salen abajo, en «Lo que se repite»: conviértelas o apunta una a mano.
            </p>
          `
      }
      ${
        paradas.length > 0 &&
        html`
          <div class="chips">
            <span class="hint">Paradas: </span>
            ${paradas.map(s => chip(esc(s.nombre), toque('su-ver', { id: s.id })))}
          </div>
        `
      }
      ${boton('Apuntar una suscripción', toque('su-nueva'), { clase: 'suave ancho' })}
      ${campo(
        'su-aviso-dias',
        'Avisarme antes de cada renovación',
        desplegable(
          html`id="su-aviso-dias"`,
          DIAS_AVISO.map(n => [n, n === 1 ? 'el día antes' : `${n} días antes`] as const),
          diasDeAviso(),
        ),
      )}
    </section>
    ${
      proximas.length > 0 &&
      html`
        <section class="card"><h3>Próximas renovaciones</h3>${lista(proximas.map(filaRenovacion))}</section>
      `
    }
  `;
}

/** Another window may announce again what was told under the old one. */
export function cambiarAviso({ value }: HTMLInputElement) {
  S.fin.avisoRenovDias = DIAS_AVISO.includes(Number(value)) ? Number(value) : 3;
  S.fin.vistoRenovacion = '';
  S.avisos.unaVez = Object.fromEntries(
    Object.entries(S.avisos.unaVez ?? {}).filter(([clave]) => !clave.startsWith('renov:')),
  );
  guardar();
}
