// The first block: how things stand, and what only an app that also knows the kitchen and the house can tell.

import { fila, lista, S } from '../../../cascara';
import { ico } from '../../../iconos';
import { nombreMesCorto } from '../../../nucleo/dinero/finanzas';
import { hoyISO, sumaDias } from '../../../nucleo/fechas';
import { cuantos, esc, num } from '../../../nucleo/formato';
import { despejadas, lineaConEjes } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { type Par, porTipo, resumen, soloConDato, tendencia } from '../../../nucleo/salud/series';
import { horasMin } from '../../../nucleo/salud/sueno';
import { kcalComidasHechas, objetivos, objetivosBase } from '../../comida/servicios';
import { entrenosHC, pesoActual, saludDatos } from '../datos';
import { anilloEnergia, energia, factorEnergiaDe } from '../energia';
import { linea, rangoSalud, serieSalud } from '../graficas';
import { minutosDormidos } from './sueno';

const signo = (n: number): Html => esc(n > 0 ? '+' : '−');

/** The day's score, over whichever block one looks at. */
export function cabeceraEnergia(): Html {
  const hoy = energia();
  if (!hoy) return NADA;
  return html`
    <section class="card">
      ${fila(esc(['Energía', hoy.banda].filter(Boolean).join(' · ')), {
        detalle: esc(hoy.razon),
        fin: anilloEnergia(hoy),
      })}
    </section>
  `;
}

/** All that speaks for and against it. */
function porQueEsaEnergia(): Html {
  const razones = energia()?.razones ?? [];
  if (!razones.length) return NADA;
  return html`
    <section class="card">
      <h3>Por qué esa Energía</h3>
      <ul>${razones.map(una => html`<li>${esc(una)}</li>`)}</ul>
      <p class="hint">Todo comparado con tu media de los últimos treinta días, no con una tabla.</p>
    </section>
  `;
}

function deUnVistazo(): Html {
  const { dias } = rangoSalud();
  const unDia = dias === 1;
  const sueno = resumen(minutosDormidos());
  const pasos = resumen(serieSalud('pasos'));
  const reposo = resumen(serieSalud('reposo')).ultimo;
  const peso = pesoActual();
  const noches = unDia ? '' : ` · ${cuantos(sueno.n, 'noche', 'noches')}`;
  const cifras: [valor: string, que: string][] = [];
  if (sueno.n)
    cifras.push([
      horasMin((unDia ? sueno.ultimo : sueno.media)!),
      unDia ? 'Anoche' : `Sueño de media${noches}`,
    ]);
  if (pasos.n)
    cifras.push([num((unDia ? pasos.ultimo : pasos.media)!), unDia ? 'Pasos de hoy' : 'Pasos al día']);
  if (reposo !== null) cifras.push([`${num(reposo)} ppm`, 'Pulso en reposo']);
  if (peso !== null) cifras.push([`${num(peso, 2)} kg`, 'Peso']);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>De un vistazo</h3>
        <small class="hint">${esc(unDia ? 'hoy' : `${dias} días`)}</small>
      </div>
      ${
        cifras.length
          ? html`
            <dl class="pares">
              ${cifras.map(([valor, que]) => html`<dt>${esc(que)}</dt><dd>${esc(valor)}</dd>`)}
            </dl>
          `
          : html`
            <p class="hint">
              Nada en este rango. Prueba con 30 días, o mira en Ajustes si Samsung Health está volcando a Health Connect.
            </p>
          `
      }
    </section>
  `;
}

/** What one burns by only living, as a share of the day's target. */
const BASAL = 0.7;

function comidoContraGastado(): Html {
  const hoy = hoyISO();
  const comido = kcalComidasHechas(hoy);
  const activas = saludDatos()?.activas?.[hoy];
  if (!(comido > 0) || activas === undefined) return NADA;
  // Eating less makes it no smaller.
  const basal = BASAL * Math.max(objetivos().kcal, objetivosBase().kcal);
  const balance = Math.round(comido - (basal + activas));
  return fila(html`${signo(balance)}${num(Math.abs(balance))} kcal`, {
    detalle: html`Hoy: ${num(comido)} comidas contra ${num(activas)} activas`,
  });
}

function loQuePideLaCasa(): Html {
  const hoy = energia();
  if (!hoy || !S.salud.ajustaCasa) return NADA;
  const factor = factorEnergiaDe(hoyISO());
  const cambio = `${signo(factor - 1)}${num(Math.abs(factor - 1) * 100)} %`;
  return fila(esc(factor === 1 ? 'Carga normal' : cambio), {
    detalle: html`Lo que hoy te pide la casa, por tu Energía de ${num(hoy.valor)}`,
  });
}

function ejercicioYProteina(): Html {
  const { dias, desde, hasta } = rangoSalud();
  const min = porTipo(entrenosHC(), desde, hasta).reduce((suma, grupo) => suma + grupo.min, 0);
  if (!min) return NADA;
  return fila(html`${num(min)} min de ejercicio${dias > 1 && html` en ${dias} días`}`, {
    detalle: html`
      Con esto encima, los ${num(objetivos().proteina)} g de proteína al día cuentan más que de costumbre
    `,
  });
}

export function tarjetaCruces(): Html {
  const filas = [comidoContraGastado(), loQuePideLaCasa(), ejercicioYProteina()].filter(Boolean);
  if (!filas.length) return NADA;
  return html`
    <section class="card">
      <h3>Cruzando con lo de casa</h3>
      ${lista(filas)}
      <p class="hint">
        Esto no sale en ninguna app de salud: hace falta saber a la vez lo que has comido, lo que te pide la casa y lo que gastas.
      </p>
    </section>
  `;
}

const DIAS_EVOLUCION = 84;
const MEDIDAS = [
  { clave: 'peso', et: 'Peso', unidad: 'kg', dec: 2, quieto: 0.05 },
  { clave: 'grasa', et: 'Grasa corporal', unidad: '%', dec: 1, quieto: 0.1 },
] as const;

function comoVa(pares: readonly Par<number>[], unidad: string, quieto: number): string {
  const porSemana = tendencia(pares);
  if (porSemana === null) return 'aún no hay para una tendencia';
  if (Math.abs(porSemana) < quieto) return 'estable';
  return `${signo(porSemana)}${num(Math.abs(porSemana), 2)} ${unidad} por semana`;
}

/** Drawn across the card, with its days below. */
function curva(pares: readonly Par<number>[], titulo: string): Html {
  const cadaX = Math.ceil(pares.length / 4);
  const dias = pares.map(([dia]) => esc(`${Number(dia.slice(8))} ${nombreMesCorto(dia)}`));
  return lineaConEjes([{ puntos: pares }], {
    alto: 110,
    relleno: true,
    titulo: esc(titulo),
    cadaX,
    etiquetas: despejadas(dias, cadaX),
  });
}

/** Weight and body fat over twelve weeks, whatever the range in view. */
export function tarjetaEvolucion({ grande = false } = {}): Html {
  const desde = sumaDias(hoyISO(), -DIAS_EVOLUCION);
  const medidas = MEDIDAS.map(medida => ({
    ...medida,
    pares: soloConDato(Object.entries(saludDatos()?.[medida.clave] ?? {}).sort()).filter(
      ([dia]) => dia >= desde,
    ),
  }));
  const vivas = medidas.filter(({ pares }) => pares.length >= 2);
  if (!vivas.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('balanza', { tam: 20 })}Cómo va</h3>
        <small class="hint">12 semanas</small>
      </div>
      ${lista(
        vivas.map(({ et, unidad, dec, quieto, pares }, i) =>
          fila(html`${num(pares.at(-1)![1], dec)} ${esc(unidad)}`, {
            detalle: esc(`${et} · ${comoVa(pares, unidad, quieto)}`),
            fin: !(grande && i === 0) && linea(pares),
          }),
        ),
      )}
      ${grande && vivas[0] && curva(vivas[0].pares, vivas[0].et)}
      ${
        !vivas.some(({ clave }) => clave === 'grasa') &&
        html`
          <p class="hint">
            La grasa corporal solo llega por el SDK de Samsung, que no está en todos los APK. Health Connect no la guarda.
          </p>
        `
      }
    </section>
  `;
}

export const bloqueResumen = (): Html =>
  html`${porQueEsaEnergia()}${deUnVistazo()}${tarjetaCruces()}${tarjetaEvolucion()}`;
