// The last twelve months of payslips, and where the year is heading.

import { fila, lista, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { type Modo, modoDe, nombreMesCorto, type Punto } from '../../../nucleo/dinero/finanzas';
import { conBruto, resumenVentana, serieNominas, sumaMovil } from '../../../nucleo/dinero/nominas';
import { cascadaVentana, proyeccionAnual } from '../../../nucleo/dinero/salario';
import { cts, cuantos, esc, pct } from '../../../nucleo/formato';
import { leyenda, lineaConEjes } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import type { CifrasNomina, Nomina } from '../../../nucleo/tipos/dinero';
import { chipsModo, fin, puntosEnEuros } from '../../finanzas/servicios';

interface Linea {
  nombre: string;
  /** Several fields are added up. */
  campos: readonly (keyof CifrasNomina)[];
  delMes: 'bruto' | 'neto' | 'irpf' | 'ss';
}
const LINEAS: readonly Linea[] = [
  { nombre: 'bruto', campos: ['brutoCents'], delMes: 'bruto' },
  { nombre: 'neto', campos: ['netoCents'], delMes: 'neto' },
  { nombre: 'IRPF', campos: ['irpfCents'], delMes: 'irpf' },
  { nombre: 'cotizaciones', campos: ['ssCents', 'mutualidadCents'], delMes: 'ss' },
];

function puntosDe({ campos, delMes }: Linea, nominas: readonly Nomina[], mes: string, modo: Modo): Punto[] {
  if (modo === 'mes') return serieNominas(nominas, mes).map((fila): Punto => [fila.mes, fila[delMes]]);
  const cuentan = delMes === 'bruto' ? conBruto(nominas) : nominas;
  const sumas = campos.map(clave => sumaMovil(cuentan, mes, { clave }));
  return sumas[0]!.map(({ mes: delPunto, cents }, i): Punto => {
    const total = sumas.reduce((suma, serie) => suma + (serie[i]?.cents ?? 0), 0);
    return [delPunto, cents === null ? null : modo === 'media12' ? total / 12 : total];
  });
}

const COLA: Readonly<Record<Modo, string>> = {
  mes: 'mes a mes',
  suma12: 'suma de doce meses',
  media12: 'media de doce meses',
};

function proyeccion(nominas: readonly Nomina[], mes: string): Html {
  const hacia = proyeccionAnual(nominas, `${mes}-28`);
  if (!hacia) return NADA;
  return html`
    <p class="hint">
      A este ritmo el año cerraría en <strong>${cts(hacia.brutoProyectado)}</strong> de bruto${
        hacia.conExtras && esc(', sin contar las extras que falten')
      }. Es una estimación con ${esc(cuantos(hacia.mesesVistos, 'mes', 'meses'))}: el tipo de IRPF que te aplican puede cambiar, y lo que salga en la declaración depende de cosas que esta app no sabe.
    </p>
  `;
}

export function bloqueAnioSueldo(mes: string): Html {
  const nominas = fin().nominas ?? [];
  const ventana = cascadaVentana(nominas, mes);
  if (!ventana) return NADA;
  const modo = modoDe(V.finSueldoModo);
  // In a rolling mode a point also counts the eleven months before the first one shown.
  const consta = serieNominas(nominas, mes, modo === 'mes' ? 12 : 23).some(f => (f.irpf ?? 0) >= 50);
  const lineas = LINEAS.filter(({ delMes }) => consta || delMes !== 'irpf');
  const series = lineas.map(linea => ({ puntos: puntosEnEuros(puntosDe(linea, nominas, mes, modo)) }));
  const puntos = series[0]!.puntos;
  const conocidos = puntos.filter(([, v]) => v !== null).length;
  const pocos = modo !== 'mes' && conocidos < 2;
  const { desde, hasta, bruto, tramos, pctIrpf, pctDeducido } = ventana;
  const { n, extras, neto } = resumenVentana(nominas, mes) ?? ventana;
  const irpf = tramos.find(t => t.clave === 'irpf')?.cents;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('trabajo', { tam: 20 })}Los últimos doce meses</h3>
        ${pctDeducido !== null && html`<span class="pill">${pct(pctDeducido)} de retención</span>`}
      </div>
      ${chipsModo('sueldo-modo', modo, 'seg-sueldo-modo')}
      ${
        pocos &&
        html`
          <p class="hint">
            Cada punto ${esc(modo === 'media12' ? 'promedia' : 'suma')} los doce meses anteriores, así que hacen falta veinticuatro meses de nóminas para ver la línea entera. De momento ${esc(conocidos ? 'solo hay un punto' : 'no hay ninguno')}.
          </p>
        `
      }
      ${lineaConEjes(series, {
        alto: 76,
        ceroVisible: true,
        clase: 'graf-euros',
        etiquetas: puntos.map(([m]) => esc(nombreMesCorto(m))),
        titulo: esc(
          `${consta ? 'Bruto, neto, IRPF y cotizaciones' : 'Bruto, neto y cotizaciones'}, ${COLA[modo]}`,
        ),
      })}
      ${leyenda(lineas.map(({ nombre }) => esc(nombre)))}
      ${
        !consta &&
        html`
          <p class="hint">
            De tus nóminas no consta la retención de IRPF, así que no la pinto: no es que no te retengan, es que no la he sabido leer. Se corrige desde la ficha de cada una, y de ahí sale también el porcentaje.
          </p>
        `
      }
      ${lista([
        fila(
          html`
            ${esc(cuantos(n, 'nómina', 'nóminas'))}
            ${extras > 0 && esc(` · ${extras} que no ${extras === 1 ? 'es' : 'son'} la del mes`)}
          `,
          {
            detalle: html`
              De ${esc(mesEnFrase(desde))} a ${esc(mesEnFrase(hasta))} · bruto ${cts(bruto)}
              ${n > ventana.n && html` en ${ventana.n} de ellas`}
              ${irpf && html` · IRPF ${cts(irpf)}${pctIrpf !== null && html` (${pct(pctIrpf)})`}`}
            `,
            fin: html`<b class="importe">${cts(neto)}</b>`,
          },
        ),
      ])}
      ${proyeccion(nominas, mes)}
    </section>
  `;
}
