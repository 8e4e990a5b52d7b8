// The plants, those that ask for water first.

import {
  boton,
  botonAnadir,
  botonIcono,
  claseVence,
  destelloDe,
  fila,
  icoSeguro,
  lista,
  pon,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { estadoAbono, type PlantaCon, porRegar } from '../../nucleo/hogar/plantas';
import { type Html, html } from '../../nucleo/html';
import { deDondeSale, plantas, textoRiego, tiposPlanta } from './estado';

type Vista = ReturnType<typeof porRegar>[number];
const pideAgua = ({ e }: Vista) => e.estado === 'urgente' || e.estado === 'pronto';

function filaPlanta({ p, e, tipo }: Vista): Html {
  const abono = estadoAbono(p, tipo, hoyISO());
  const que = [
    tipo.nombre,
    p.sitio,
    deDondeSale(e),
    (abono?.estado === 'urgente' || abono?.estado === 'pronto') && 'y toca abonar',
  ];
  return fila(esc(p.nombre), {
    guia: icoSeguro(tipo.icono === 'planta' ? 'hoja' : tipo.icono, { tam: 20 }),
    tap: toque('ver-planta', { id: p.id }),
    detalle: html`
      <span class="${claseVence(e)}">${esc(textoRiego(e))}</span>
      <br>
      ${esc(que.filter(Boolean).join(' · '))}
    `,
    mandos: botonIcono('gota', `Apuntar que he regado ${p.nombre}`, toque('regar', { id: p.id })),
    clase: destelloDe(`p:${p.id}`),
  });
}

const ningunaPide = ({ p, e }: PlantaCon<Vista['e']>): Html =>
  html`
    <section class="card">
      <h3>${ico('check', { tam: 20 })}Ninguna pide agua</h3>
      <p class="hint">La próxima es ${esc(p.nombre)}, ${esc(textoRiego(e).toLowerCase())}.</p>
    </section>
  `;

export function renderPlantas() {
  const todas = porRegar(plantas(), tiposPlanta(), hoyISO(), { soloAvisables: false });
  const [primera] = todas;
  if (!primera) {
    pon(
      'plantas-cuerpo',
      vacio(
        'hoja',
        'Todavía no hay ninguna',
        html`
          Apunta tus plantas y ve marcando cada riego. Al principio la app usa el ritmo del catálogo; en cuanto tenga tres riegos tuyos de la misma estación se fía de los tuyos, que son los que valen para tu casa.
        `,
        boton('Añadir una planta', toque('nueva-planta')),
      ),
    );
    return;
  }
  const piden = todas.filter(pideAgua).length;
  pon(
    'plantas-cuerpo',
    html`
      ${botonAnadir('Añadir otra planta', toque('nueva-planta'))}
      ${!piden && ningunaPide(primera)}
      <section class="pila">
        <h3 class="grupo">Tus plantas${todas.length > 1 && html` (${todas.length})`}</h3>
        <div class="card">
          ${
            piden > 0 &&
            html`
              <p class="hint">
                ${esc(piden === 1 ? 'Una pide agua y va la primera.' : `${piden} piden agua y van las primeras.`)}
              </p>
            `
          }
          ${lista(todas.map(filaPlanta))}
          ${piden > 1 && boton('Las he regado todas', toque('regar-todas'), { clase: 'suave' })}
        </div>
      </section>
    `,
  );
}
