// One month of the long chart: its figures, and the very movements behind them.

import { boton, dato, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { ET_MODO, nombreMesCorto, nombreMesLargo, TASA_MINIMA } from '../../../nucleo/dinero/finanzas';
import {
  type ContextoFlujo,
  type EstadoFlujo,
  operacionesDe,
  type PanelMes,
  panelMes,
  type SuperVista,
} from '../../../nucleo/dinero/flujo';
import { cts, ctsCorto, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { filaMovimiento, filaPorPoner } from '../../finanzas/servicios';
import { verNominas } from './cruce';
import { cuantasOps } from './estado';
import { conSigno, dosPesos, type PesoEn } from './series';
import { hace } from './textos';

function cifras(
  { partes, entra, sale, linea, tasa }: PanelMes,
  conTotal: boolean,
  pinta: (parte: PanelMes['partes'][number]) => Html,
): Html {
  if (!conTotal || entra === null)
    return partes.length ? html`<dl class="pares">${partes.map(pinta)}</dl>` : NADA;
  const ahorro = tasa === null || tasa < TASA_MINIMA ? 'ahorras' : `ahorras · ${tasa} %`;
  return html`
    <div class="datos">
      ${dato(ctsCorto(entra), 'entra')}
      ${dato(ctsCorto(sale ?? 0), 'sale')}
      ${dato(ctsCorto(linea ?? 0), ahorro)}
    </div>
  `;
}

/** The payslips of the month against what reached the bank. */
function contraElRecibo(mes: string, vista: SuperVista): Html {
  const en = (puntos: SuperVista['total'] | undefined) => puntos?.find(([uno]) => uno === mes)?.[1];
  const recibo = en(vista.extras.netoRecibo);
  const banco = en(vista.series.find(s => s.clave === 'sueldo')?.puntos);
  if (!recibo || !banco || Math.abs(banco - recibo) <= 100) return NADA;
  return html`
    <p class="hint">
      Tu recibo dice <strong>${cts(recibo)}</strong> de neto y al banco llegaron ${cts(banco)}: ${esc(banco > recibo ? 'hay' : 'faltan')} ${cts(Math.abs(banco - recibo))} de diferencia. Puede ser una nómina sin casar con su ingreso, un atraso o un descuento que no está en el recibo.
    </p>
    ${verNominas()}
  `;
}

function losApuntes(estado: EstadoFlujo, vista: SuperVista, ctx: ContextoFlujo): Html {
  const { modo, mes } = estado;
  const { movs, meses, sinCat } = operacionesDe(ctx.movimientos, ctx.cats, {
    vista: estado.vista,
    claves: vista.encendidas.map(s => s.clave),
    dibujadas: vista.series.map(s => s.clave),
    padre: estado.nivel,
    nominas: ctx.nominas,
    mes,
    modo,
  });
  if (!movs.length)
    return html`
      <h4 class="grupo">Los apuntes de detrás</h4>
      <p class="hint">De este mes no hay ningún apunte en lo que estás mirando.</p>
    `;
  const quedan = movs.length - cuantasOps();
  return html`
    <h4 class="grupo">Los apuntes de detrás · ${movs.length}</h4>
    ${
      modo !== 'mes' &&
      html`
        <p class="hint">
          Este punto ${hace(modo)} doce meses, así que aquí están los de los doce: de ${esc(nombreMesCorto(meses[0]!))} a ${esc(nombreMesCorto(meses.at(-1)!))}.
        </p>
      `
    }
    ${lista(movs.slice(0, cuantasOps()).map(m => (m.sinCat ? filaPorPoner(m, 'sin categoría') : filaMovimiento(m))))}
    ${quedan > 0 && boton(`Ver más (quedan ${quedan})`, toque('super-ops-mas'), { clase: 'suave ancho' })}
    <p class="hint">
      Toca uno para cambiarle la categoría o quitarlo.${sinCat > 0 && html` <strong>${sinCat} sin clasificar</strong> aquí dentro.`}
    </p>
  `;
}

export interface Detalle {
  estado: EstadoFlujo;
  vista: SuperVista;
  ctx: ContextoFlujo;
  /** The tapped month's place among the columns drawn; negative when it is not there. */
  columna: number;
  pesoEn: PesoEn | null;
  ambas: boolean;
}
export function detalleSuper({ estado, vista, ctx, columna, pesoEn, ambas }: Detalle): Html {
  const { mes, modo } = estado;
  const panel = columna >= 0 && vista.encendidas.length > 0 && panelMes(vista, mes);
  if (!panel) return NADA;
  const { antes, linea, invertido } = panel;
  // Both sides added up would call a month of more spending a better one: there the line tells how it went.
  const dif = ambas && antes && linea !== null ? linea - (panelMes(vista, antes.mes)?.linea ?? 0) : panel.dif;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('lupa', { tam: 20 })}${esc(nombreMesLargo(mes))}</h3>
        ${modo !== 'mes' && html`<span class="pill">${esc(ET_MODO[modo].toLowerCase())}</span>`}
      </div>
      ${cifras(panel, estado.vista === 'total', ({ nombre, familia, cents }) => {
        const peso = pesoEn ? dosPesos(pesoEn(cents, columna)) : NADA;
        return html`
          <dt>${esc(nombre)}${peso && html` <small>${peso}</small>`}</dt>
          <dd>${cts(conSigno(cents, familia, ambas))}</dd>
        `;
      })}
      ${
        !!dif &&
        antes &&
        html`
          <p class="hint">
            ${esc(dif > 0 ? 'Sube' : 'Baja')} ${ctsCorto(Math.abs(dif))} respecto a ${esc(nombreMesCorto(antes.mes))}.
          </p>
        `
      }
      ${estado.vista === 'ingresos' && !estado.nivel && modo === 'mes' && contraElRecibo(mes, vista)}
      ${
        !!invertido &&
        html`
          <p class="hint">
            De eso, ${cts(invertido)} ${esc(modo === 'mes' ? 'fueron' : 'van')} a inversión: sigue siendo tuyo, con otra forma, así que no resta de lo que ahorras.
          </p>
        `
      }
      ${
        vista.extras.deBruto
          ? html`
            <p class="hint">
              Esta cifra sale de tu nómina en PDF, no de movimientos del banco: por eso aquí no hay apuntes que listar.
            </p>
            ${verNominas()}
          `
          : losApuntes(estado, vista, ctx)
      }
      ${
        modo === 'mes' &&
        boton('Ver este mes entero', html`${toque('fin-ir-mes')} data-mes="${esc(mes)}"`, {
          clase: 'suave ancho',
        })
      }
    </section>
  `;
}
