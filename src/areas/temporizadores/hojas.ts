import {
  $,
  boton,
  campoNumero,
  campoTexto,
  cerrarHoja,
  chip,
  fila,
  hoja,
  lista,
  pieFijo,
  rehacerHoja,
  S,
  toque,
  V,
} from '../../cascara';
import { claveDeTiempo, ordenados, totalMin, vencido } from '../../nucleo/cocina/temporizador';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Destino, Temporizador } from '../../nucleo/tipos/casa';
import {
  cifraViva,
  detalleDe,
  IR_SESION,
  nombreDe,
  temporizadorDe,
  temporizadores,
  textoParar,
} from './servicios';

const minutos = (n: number): string => `${num(n, 2)} min`;

/** How far down one was reading the sheet in front. */
export const altoDeHoja = (): number => $('#hoja .hoja-caja')?.scrollTop ?? 0;

export const claveDe = ({ paso }: Temporizador): string | null => claveDeTiempo(paso, S.plan);

/** Whether the step should keep this time; a button that would change nothing is not offered. */
function recordarTiempo(t: Temporizador): Html {
  const clave = claveDe(t);
  const total = totalMin(t);
  if (!total || !clave) return NADA;
  const id = String(t.id);
  const [mio, receta] = [Number(S.tiemposPaso[clave]) || 0, t.minReceta];
  if (!mio && receta !== undefined && total === receta)
    return html`
      <p class="hint">
        Si tu pasta o tu horno piden otro tiempo, cámbialo aquí y podrás guardarlo para la próxima vez.
      </p>
    `;
  if (mio && mio === total)
    return html`
      <p class="hint">
        Guardado: este paso arranca con ${minutos(mio) as Html}
        ${receta !== undefined && html`; la receta dice ${num(receta, 2)}`}.
      </p>
      ${
        receta !== undefined &&
        boton(`Volver a los ${minutos(receta)} de la receta`, toque('temp-olvidar', { id }), {
          clase: 'ghost',
        })
      }
    `;
  return html`
    ${boton(`Usar siempre ${minutos(total)} en este paso`, toque('temp-recordar', { id }), { clase: 'suave' })}
    <p class="hint">
      ${receta !== undefined && receta !== total && html`La receta dice ${num(receta, 2)}. `}
      ${
        mio
          ? html`Ahora tienes guardados ${num(mio, 2)}.`
          : html`La próxima vez el temporizador ya saldrá con ese tiempo.`
      }
    </p>
  `;
}

const cambiarFin = (t: Temporizador): Html => {
  const id = String(t.id);
  return html`
    <div class="acciones">
      ${[-5, -1, 1, 5].map(n =>
        boton(`${n < 0 ? '−' : '+'}${Math.abs(n)} min`, toque('temp-ajusta', { id, n: String(n) }), {
          clase: 'suave',
        }),
      )}
    </div>
    <div class="campos">
      ${campoNumero({ id: 'temp-total', etiqueta: 'Que dure en total (min)', valor: totalMin(t) })}
      ${boton('Poner ese tiempo', toque('temp-durar', { id }), { clase: 'suave' })}
    </div>
  `;
};

/** `volver`: the recipe that it covers; absent, the one from before stays. */
export function hojaAjustarTemporizador(
  id: number,
  { volver, alto = 0 }: { volver?: string | null; alto?: number } = {},
) {
  const t = temporizadorDe(id);
  if (!t) {
    cerrarHoja();
    return;
  }
  const antes = V.ajusteTemp;
  V.ajusteTemp =
    volver === undefined
      ? { id, volver: antes?.volver ?? null, alto: antes?.alto ?? 0 }
      : { id, volver, alto };
  const datos = { id: String(id) };
  const salida = V.ajusteTemp.volver
    ? boton('Volver a la receta', toque('temp-volver'), { clase: 'suave' })
    : t.ir &&
      boton(`Ir ${t.ir.receta ? 'a la receta' : 'a la sesión'}`, toque('temp-ir', datos), { clase: 'suave' });
  hoja(
    nombreDe(t),
    detalleDe(t),
    html`
      <p class="cifra">${cifraViva(t)}</p>
      ${t.tipo === 'cuenta' && cambiarFin(t)}
      ${recordarTiempo(t)}
      ${pieFijo(html`${salida}${boton(textoParar(t), toque('temp-parar', { ...datos, d: 'ajuste' }))}`)}
    `,
  );
}
export const rehacerAjuste = (id: number) => rehacerHoja(() => hojaAjustarTemporizador(id));

export function listaTemporizadores(): Html {
  const ahora = Date.now();
  const filas = ordenados(temporizadores(), ahora).map(t => {
    const id = String(t.id);
    const mas = vencido(t, ahora)
      ? chip(esc('Otra vez'), toque('temp-otra', { id }))
      : chip(esc('+1'), toque('temp-mas', { id }), undefined, '+1 min');
    return fila(esc(nombreDe(t)), {
      detalle: esc(detalleDe(t)),
      fin: cifraViva(t, ahora),
      mandos: html`
        ${t.tipo === 'cuenta' && mas}
        ${chip(esc(textoParar(t, ahora)), toque('temp-parar', { id }))}
      `,
    });
  });
  return html`<div class="card">${lista(filas)}</div>`;
}

export const hojaTemporizadores = () =>
  hoja(
    'Temporizadores',
    `${temporizadores().length} en marcha`,
    html`${listaTemporizadores()}${boton('Otro tiempo', toque('temp-hoja'), { clase: 'suave' })}`,
  );

const LIBRES = [1, 3, 5, 10, 15, 20, 30];

export function hojaTemporizador({
  ir = IR_SESION,
  plato = '',
  alto = 0,
}: {
  ir?: Destino;
  plato?: string;
  alto?: number;
} = {}) {
  V.hojaTemp = { ir, plato, alto };
  hoja(
    'Temporizador',
    plato,
    html`
      <p class="hint">Un tiempo que no está en la receta: el arroz de otra olla, el té, lo que sea.</p>
      <div class="chips">
        ${LIBRES.map(n => chip(esc(`${n} min`), toque('temp-libre', { n: String(n) })))}
      </div>
      <div class="campos">
        ${campoNumero({ id: 'temp-min', etiqueta: 'Otros minutos', ejemplo: '45' })}
        ${campoTexto('temp-que', 'Qué es', '', 'El arroz', 40)}
      </div>
      <div class="acciones">
        ${boton('Empezar la cuenta', toque('temp-libre-ok'))}
        ${boton('Cronómetro', toque('crono-empezar'), { clase: 'suave' })}
      </div>
      ${
        temporizadores().length > 0 &&
        html`<section><h3 class="grupo">En marcha</h3>${listaTemporizadores()}</section>`
      }
    `,
  );
}
