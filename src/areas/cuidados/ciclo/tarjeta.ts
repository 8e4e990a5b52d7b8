// The card of the cycle, and its place among the cares.

import {
  boton,
  botonGuardar,
  botonIcono,
  campoDia,
  fila,
  hoja,
  lista,
  pon,
  S,
  toque,
} from '../../../cascara';
import { ico } from '../../../iconos';
import { elCuando, fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import {
  type CicloApuntado,
  type EstadoCiclo,
  faseDe,
  reglasOrdenadas,
  sigueAbierta,
} from '../../../nucleo/salud/ciclo';
import { ciclo } from './estado';

const SIN_FASE = {
  nombre: 'Entre reglas',
  de: 'Con más de 40 días entre una y otra no sé en qué fase estás',
};

function prevision({ fase, confianza, atrasada, faltan, proximaRegla }: CicloApuntado): string {
  if (atrasada) return `Se te ha pasado la fecha en ${cuantos(-faltan, 'día', 'días')}`;
  if (!fase) return 'Si te falta alguna por apuntar, ponla con «Fue otro día»';
  if (confianza === 'baja') return 'Necesito un par de ciclos más para decirte cuándo toca la siguiente';
  return faltan <= 0 ? 'La siguiente tocaría hoy' : `La siguiente, ${elCuando(proximaRegla)}`;
}

const otroDia = boton('Fue otro día', toque('fecha-regla'), { clase: 'ghost' });

function conReglas(e: CicloApuntado): Html {
  const { dia, fase, confianza, sangrando, ventana, atrasada, empezo } = e;
  const { nombre, de } = fase ? faseDe(fase) : SIN_FASE;
  const hoy = hoyISO();
  const fertiles = confianza === 'alta' && !sangrando && hoy <= ventana.hasta;
  const regla = sigueAbierta(S.ciclo, e)
    ? boton('Ya se me ha ido', toque('acaba-regla'), { clase: 'suave' })
    : empezo !== hoy && boton('Hoy me ha venido', toque('empieza-regla'), { clase: 'suave' });
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ciclo', { tam: 20 })}Tu ciclo</h3>
        <span class="hint">día ${dia}</span>
      </div>
      ${fila(esc(nombre), {
        detalle: html`${esc(de)}<br><span class="${esc(atrasada ? 'pronto' : '')}">${esc(prevision(e))}</span>`,
      })}
      ${
        fertiles &&
        html`
          <p class="hint">
            Días más fértiles, por calendario: del ${esc(fechaClara(ventana.desde))} al ${esc(fechaClara(ventana.hasta))}. <b>Es una estimación, no un método anticonceptivo.</b>
          </p>
        `
      }
      <div class="acciones">${regla}${otroDia}</div>
    </section>
  `;
}

export const tarjetaCiclo = (e: EstadoCiclo | null): Html => {
  if (!e) return NADA;
  if (e.registrado) return conReglas(e);
  return html`
    <section class="card">
      <h3>${ico('ciclo', { tam: 20 })}Tu ciclo</h3>
      <p class="hint">
        Apunta el primer día de regla y a partir de ahí la app lleva la cuenta. Con tres ciclos ya puede decirte cuándo toca la siguiente; con menos, te dirá que todavía no lo sabe.
      </p>
      ${boton('Hoy me ha venido', toque('empieza-regla'), { clase: 'ancho' })}
      <div class="acciones">${otroDia}</div>
    </section>
  `;
};

/** The module is on from the start: Today does not ask whoever has not said to be a woman. */
export function tarjetaCicloHoy(iso: string): Html {
  const e = ciclo(iso);
  return e?.registrado || S.perfil.genero === 'mujer' ? tarjetaCiclo(e) : NADA;
}

export const renderCicloVista = () =>
  pon(
    'ciclo-cuerpo',
    html`
      ${tarjetaCiclo(ciclo())}
      <section class="card">
        <h3>Qué cambia con el ciclo</h3>
        <p class="hint">
          Los días de regla bajan un poco la carga de casa que se propone y el menú empuja hacia platos con hierro. Solo descarga, nunca carga de más. No es un método anticonceptivo ni predice nada con menos de tres ciclos.
        </p>
        <div class="acciones">
          ${boton('Lo apuntado', toque('fecha-regla'), { clase: 'mini suave' })}
          ${boton('Encender o apagar', toque('ir-modulo', { id: 'ciclo' }), { clase: 'mini ghost' })}
        </div>
      </section>
    `,
  );

const FECHAS = 8;

export function hojaFechaRegla() {
  const hoy = hoyISO();
  const reglas = reglasOrdenadas(S.ciclo).reverse().slice(0, FECHAS);
  hoja(
    '¿Qué día te vino?',
    'Se puede apuntar hacia atrás; la app recalcula todo.',
    html`
      ${campoDia('cr-fecha', 'Día')}
      ${
        reglas.length > 0 &&
        html`
          <section class="card">
            <h3>Lo apuntado</h3>
            ${lista(
              reglas.map(iso => {
                const dia = fechaClara(iso, hoy, { larga: true });
                return fila(esc(dia), {
                  mandos: botonIcono('cerrar', `Quitar ${dia}`, toque('quitar-regla', { id: iso }), 18),
                });
              }),
            )}
          </section>
        `
      }
      ${botonGuardar(toque('guardar-fecha-regla'))}
    `,
  );
}
