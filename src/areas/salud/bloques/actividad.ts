import { cabeceraDato, dato, fila, lista } from '../../../cascara';
import { ico } from '../../../iconos';
import { fechaClara } from '../../../nucleo/fechas';
import { cuantos, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { nombreEntreno } from '../../../nucleo/salud/entrenos';
import { type GrupoEntrenos, porTipo, type Resumen, racha, resumen } from '../../../nucleo/salud/series';
import type { EntrenoHC } from '../../../nucleo/tipos/cuidados';
import { entrenosHC } from '../datos';
import { barrasDias, rangoSalud, serieSalud } from '../graficas';

const OBJ_PASOS = 8000;
const ENTRENOS = 8;

const enMiles = (pasos: number) => (pasos < 1000 ? num(pasos) : `${Math.round(pasos / 1000)}k`);

function pasos(): Html {
  const pares = serieSalud('pasos');
  const { n, ultimo, media, max, suma } = resumen(pares);
  if (!n) return NADA;
  const varios = rangoSalud().dias > 1;
  const faltan = OBJ_PASOS - ultimo!;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('pasos', { tam: 20 })}Pasos</h3>
        ${cabeceraDato({ ultimo, media: varios ? media : null, fmt: valor => num(valor) })}
      </div>
      ${
        varios
          ? html`
            ${barrasDias(pares, { max: OBJ_PASOS, fmt: enMiles })}
            <div class="datos">
              ${dato(num(suma), 'en total')}
              ${dato(num(max!), 'el mejor día')}
              ${dato(num(racha(pares, OBJ_PASOS)), 'días seguidos >8k')}
            </div>
          `
          : html`
            <p class="hint">
              ${faltan > 0 ? html`Te faltan ${num(faltan)} para los 8.000.` : html`Ya has pasado de los 8.000 de hoy.`}
            </p>
          `
      }
    </section>
  `;
}

/** A name with its figure at the end, so that figures line up. */
const conCifra = (nombre: string, cifra: string, detalle: readonly unknown[]): Html =>
  fila(esc(nombre), {
    detalle: esc(detalle.filter(Boolean).join(' · ')),
    fin: html`<b class="importe">${esc(cifra)}</b>`,
  });

function calorias(): Html {
  const [activas, totales] = [resumen(serieSalud('activas')), resumen(serieSalud('totales'))];
  if (!activas.n) return NADA;
  const varios = rangoSalud().dias > 1;
  const filaDe = (nombre: string, que: string, { ultimo, media }: Resumen) =>
    conCifra(nombre, `${num(ultimo!)} kcal`, [que, varios && `${num(media!)} al día de media`]);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('fuego', { tam: 20 })}Calorías</h3>
        ${cabeceraDato({
          ultimo: activas.ultimo,
          media: varios ? activas.media : null,
          fmt: valor => `${num(valor)} kcal`,
        })}
      </div>
      ${lista([
        filaDe('Activas', varios ? 'el último día con datos' : 'hoy', activas),
        totales.n > 0 && filaDe('Totales', 'con el metabolismo basal dentro', totales),
      ])}
    </section>
  `;
}

const medidas = ({ kcal, km }: Pick<EntrenoHC, 'kcal' | 'km'>) => [
  kcal && `${num(kcal)} kcal`,
  km && `${num(km, 1)} km`,
];

const ejercicio = (grupos: readonly GrupoEntrenos[]): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('entreno', { tam: 20 })}Ejercicio</h3>
        <b class="importe">${num(grupos.reduce((suma, grupo) => suma + grupo.min, 0))} min</b>
      </div>
      ${lista(
        grupos.map(grupo =>
          conCifra(nombreEntreno(grupo.tipo), `${num(grupo.min)} min`, [
            cuantos(grupo.veces, 'vez', 'veces'),
            ...medidas(grupo),
          ]),
        ),
      )}
    </section>
  `;

const filaEntreno = (entreno: EntrenoHC): Html =>
  conCifra(nombreEntreno(entreno.tipo), `${num(entreno.min)} min`, [
    fechaClara(entreno.dia),
    entreno.hora,
    ...medidas(entreno),
  ]);

export function bloqueActividad(): Html {
  const { desde, hasta } = rangoSalud();
  const grupos = porTipo(entrenosHC(), desde, hasta);
  const partes = [pasos(), calorias(), grupos.length > 0 && ejercicio(grupos)];
  if (!partes.some(Boolean))
    return html`<section class="card"><p class="hint">Nada de actividad en este rango.</p></section>`;
  const ultimos = entrenosHC().slice(-ENTRENOS).reverse();
  return html`
    ${partes}
    <section class="card">
      <h3>Los últimos</h3>
      ${ultimos.length ? lista(ultimos.map(filaEntreno)) : html`<p class="hint">Ningún entreno registrado.</p>`}
    </section>
  `;
}
