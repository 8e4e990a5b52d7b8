// The goal of losing or gaining weight, and what it changes in the meals.

import {
  boton,
  campoLista,
  campoNumero,
  filaInterruptor,
  guardar,
  invalidar,
  modulo,
  mutar,
  S,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { completaMacros } from '../../nucleo/comida/objetivos';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, enCampo, esc, leerNumero, num } from '../../nucleo/formato';
import { edadEn } from '../../nucleo/hogar/cumples';
import { type Html, html, NADA } from '../../nucleo/html';
import { type AjustePeso, ajusteKcal } from '../../nucleo/salud/deporte';
import type { Objetivos } from '../../nucleo/tipos/comida';
import { objetivosBase } from '../comida/servicios';
import { tarjetaEvolucion } from '../salud/servicios';
import { depPeso } from './estado';
import { pesoConocido } from './sesiones';

/** With less than this a day one does not get all that a body needs. */
const MINIMO = 1200;
const NI_UNA_MENOS = `Con menos de ${num(MINIMO)} kcal al día cuesta comer todo lo que hace falta: no quito más.`;

const CRECIENDO =
  'Antes de los 18 no quito calorías: aún se crece. Si te preocupa el peso, háblalo con tu médico.';
/** Whoever still grows eats no less to lose weight; nothing is known without a year of birth. */
const quiereBajarCreciendo = (kg: number | null): boolean =>
  (edadEn({ anio: Number(S.perfil.nacimiento) }, hoyISO()) ?? 18) < 18 &&
  (depPeso().objetivoKg ?? 0) < (kg ?? 0);

/** What the goal changes today; null while it changes nothing. */
function ajustePesoDeHoy(): AjustePeso | null {
  const { ajusta, objetivoKg, ritmo } = depPeso();
  if (!modulo('deporte') || !ajusta || quiereBajarCreciendo(pesoConocido())) return null;
  const { kcal } = objetivosBase();
  return ajusteKcal({ kg: pesoConocido(), objetivoKg, ritmo, kcal, minimo: MINIMO });
}

/** The targets moved by the goal: the carbohydrates take the change, protein and fat stay. */
export function conObjetivoDePeso(o: Objetivos): Objetivos {
  const ajuste = ajustePesoDeHoy();
  if (!ajuste) return o;
  const { carb: _, ...resto } = o;
  return completaMacros({ ...resto, kcal: o.kcal + ajuste.delta, ajustePeso: ajuste.delta });
}

const RITMOS = [
  [0.25, 'suave · 0,25 %/sem'],
  [0.5, 'normal · 0,5 %/sem'],
  [0.75, 'rápido · 0,75 %/sem'],
  [1, 'muy rápido · 1 %/sem'],
] as const;

function elObjetivo(kg: number | null): Html {
  const { objetivoKg, ritmo, ajusta } = depPeso();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('balanza', { tam: 20 })}Peso objetivo</h3>
        ${kg !== null && html`<span>ahora <b class="importe">${num(kg, 1)} kg</b></span>`}
      </div>
      ${
        kg === null &&
        html`<p class="hint">Sin peso no hay ajuste: apúntalo en Salud o conecta Health Connect.</p>`
      }
      ${campoNumero({
        id: 'dep-obj-kg',
        etiqueta: 'Quiero pesar (kg)',
        valor: objetivoKg,
        ejemplo: kg === null ? '' : num(kg),
      })}
      ${campoLista('dep-obj-ritmo', 'Ritmo', RITMOS, ritmo)}
      ${filaInterruptor(
        toque('dep-peso-ajusta'),
        ajusta,
        'Ajustar las comidas',
        'Mueve las kcal del día; la proteína y la grasa no se tocan',
        ico('huevofrito', { tam: 20 }),
      )}
      ${boton('Apuntar el peso a mano', toque('apuntar-peso'), { clase: 'suave' })}
    </section>
  `;
}

function loQueCambia(kg: number | null): Html {
  const { objetivoKg, ajusta } = depPeso();
  if (!modulo('deporte') || !ajusta || !objetivoKg || kg === null) return NADA;
  const ajuste = ajustePesoDeHoy();
  const { kcal } = objetivosBase();
  const enElMinimo = objetivoKg < kg && kcal + (ajuste?.delta ?? 0) <= MINIMO;
  if (!ajuste) {
    const porque = enElMinimo ? NI_UNA_MENOS : 'Ya estás en el objetivo: no hay nada que ajustar.';
    return html`<section class="card"><p>${esc(quiereBajarCreciendo(kg) ? CRECIENDO : porque)}</p></section>`;
  }
  const { delta, semanas, kgSemana, porque } = ajuste;
  const plazo = cuantos(semanas, 'semana', 'semanas');
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(delta > 0 ? '+' : '−')}${num(Math.abs(delta))} kcal al día</h3>
        <b class="importe">${esc(plazo)}</b>
      </div>
      <p>
        De ${num(kcal)} a ${num(kcal + delta)} kcal: unos ${num(kgSemana, 2)} kg a la semana, así que llegarías en ${esc(plazo)}. ${esc(enElMinimo ? NI_UNA_MENOS : porque)}
        ${
          S.obj?.manual &&
          html` <b>Ahora mismo mandan los objetivos que pusiste a mano en Ajustes → Comida.</b>`
        }
      </p>
    </section>
  `;
}

export function vistaPeso(): Html {
  const kg = pesoConocido();
  return html`
    <div class="tablero">${elObjetivo(kg)}${loQueCambia(kg)}${tarjetaEvolucion({ grande: true })}</div>
    <p class="hint">
      Perder más de un 1 % del peso a la semana cuesta músculo, y para ganarlo basta un superávit pequeño: por eso el déficit no pasa del 25 % de las calorías ni de 750 al día, y el superávit del 15 % ni de 400. Garthe et al., Int J Sport Nutr Exerc Metab, 2011; Helms et al., J Int Soc Sports Nutr, 2014; Slater et al., Front Nutr, 2019.
    </p>
  `;
}

const KG = { min: 30, max: 250 };

function alCambiar() {
  guardar();
  invalidar('mod-cuerpo', 'hoy', 'comida', 'cabecera', 'aj-comida');
}
export function ponerObjetivo(campo: HTMLInputElement) {
  const kg = Math.round((leerNumero(campo.value, { puntoDecimal: true }) ?? 0) * 2) / 2;
  depPeso().objetivoKg = kg >= KG.min && kg <= KG.max ? kg : null;
  campo.value = enCampo(depPeso().objetivoKg);
  alCambiar();
}
export function ponerRitmo({ value }: HTMLInputElement) {
  depPeso().ritmo = Number(value) || 0.5;
  alCambiar();
}
export const alternarAjuste = () =>
  mutar('el ajuste', ['deporte'], ['hoy', 'comida', 'cabecera', 'aj-comida', 'mod-cuerpo'], () => {
    depPeso().ajusta = !depPeso().ajusta;
  });
