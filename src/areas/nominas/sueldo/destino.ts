// What the month did with the net, as the bank tells it.

import { ico } from '../../../iconos';
import { mesDeISO } from '../../../nucleo/dinero/finanzas';
import type { Recorrido } from '../../../nucleo/dinero/salario';
import { cts, ctsCorto, esc, num } from '../../../nucleo/formato';
import { barrasHSVG } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { fin, movimientos, tartaCategorias } from '../../finanzas/servicios';

/** Whether the month brought a salary whose payslip is not there. */
function sueldoSinRecibo(mes: string): boolean {
  const conRecibo = new Set(fin().nominas?.map(n => n.movId));
  return movimientos().some(
    m => mesDeISO(m.fecha) === mes && m.sub === 'nomina' && m.cents > 0 && !conRecibo.has(m.id),
  );
}

export function bloqueDestino({ destino, mes }: Recorrido): Html {
  if (!destino) return NADA;
  const { fijo, variable, invertido, queda, referencia, deLaNomina, otrosIngresos, categorias } = destino;
  const entro = referencia + Math.max(0, otrosIngresos);
  const barras = [
    { nombre: 'Gastos fijos', cents: fijo, serie: 0 },
    { nombre: 'Gasto variable', cents: variable, serie: 1 },
    { nombre: 'Apartado a inversión', cents: invertido, serie: 2 },
    queda < 0
      ? { nombre: 'Lo que faltó', cents: -queda, serie: 1 }
      : { nombre: 'Lo que quedó', cents: queda, serie: 3 },
  ].filter(({ cents }) => cents > 0);
  if (!barras.length) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}A dónde fue</h3>
        ${entro > 0 && html`<span class="pill">${num((queda / entro) * 100)} % sin gastar</span>`}
      </div>
      <p>
        ${
          deLaNomina === null
            ? esc('De lo que entró este mes —no tengo la nómina, así que esto es lo que dice el banco—:')
            : html`
              De los ${cts(deLaNomina)} que te llegaron${
                otrosIngresos > 0 &&
                html`
                  , más ${cts(otrosIngresos)} de otros ingresos${!sueldoSinRecibo(mes) && esc(' que no son sueldo')}
                `
              }:
            `
        }
      </p>
      ${barrasHSVG(
        barras.map(({ nombre, cents, serie }) => ({
          etiqueta: esc(nombre),
          valor: cents,
          valorTexto: ctsCorto(cents),
          serie,
        })),
      )}
      ${
        queda < 0 &&
        html`<p class="hint">Este mes salió más de lo que entró: la diferencia sale de lo que ya tenías.</p>`
      }
    </section>
    ${tartaCategorias(categorias, 'En qué se fue')}
  `;
}
