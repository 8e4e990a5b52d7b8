// One stored payslip: what it says, its year so far, and the ways to correct it or to take it away.

import {
  boton,
  type Ctx,
  campoInterruptor,
  cerrarHoja,
  encendido,
  fila,
  hoja,
  lista,
  pieFijo,
  S,
  soltarFichero,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { nombreMesLargo } from '../../nucleo/dinero/finanzas';
import { dudasDe, nombreTipoNomina, resumenAnual } from '../../nucleo/dinero/nominas';
import { fechaClara } from '../../nucleo/fechas';
import { cts, cuantos, esc, mayuscula, pct } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import type { Nomina } from '../../nucleo/tipos/dinero';
import { cambiar, movimientoPorId } from '../finanzas/servicios';
import { documentos, nominas, quitarIngresos } from './apuntar';
import { cuanto, listasDeConceptos } from './conceptos';
import { hojaPrevisualizarNomina } from './previa';

const nominaPorId = (id: string | undefined): Nomina | undefined =>
  id ? nominas().find(n => n.id === id) : undefined;
const docDe = (n: Nomina) => documentos().find(doc => n.docId && doc.id === n.docId);
const mesDe = (n: Nomina): string => (n.mes ? nombreMesLargo(n.mes) : '');
const junta = (trozos: readonly (string | false | null | undefined)[]): string =>
  trozos.filter(Boolean).join(' · ');

function cifras(n: Nomina): Html {
  const { brutoCents: bruto, netoCents, irpfCents, irpfPct, baseIrpfCents: base } = n;
  const neto = netoCents ?? 0;
  const tipo = irpfPct != null && html`tipo ${pct(irpfPct, 2)}${base && html` sobre ${cts(base)}`}`;
  const resta = (nombre: string, cents: number | null | undefined, detalle: Html | false = false) =>
    cents != null && fila(esc(nombre), { detalle, fin: cuanto(-cents) });
  return lista([
    bruto != null && fila(esc('Bruto'), { fin: cuanto(bruto) }),
    resta('IRPF', irpfCents, tipo),
    resta('Seguridad Social', n.ssCents),
    resta('Mutualidad', n.mutualidadCents || null),
    resta('Otras deducciones', n.otrasCents || null),
    fila(esc('Líquido'), {
      detalle: !!bruto && html`Se queda por el camino un ${pct(((bruto - neto) / bruto) * 100)} del bruto`,
      fin: html`<b class="importe entra">${cts(neto)}</b>`,
    }),
  ]);
}

function elAnio(n: Nomina): Html {
  const resumen = resumenAnual(nominas(), n.mes?.slice(0, 4) ?? '');
  if (!n.mes || !resumen) return NADA;
  const { anio, n: cuantas, extras, bruto, irpf, pctIrpf, ss, mutualidad, neto } = resumen;
  return html`
    <section>
      <h3 class="grupo">${esc(anio)}, hasta ahora</h3>
      ${lista([
        fila(html`${esc(cuantos(cuantas, 'nómina', 'nóminas'))}${extras > 0 && html` (${extras} extra)`}`, {
          // Nothing added up means that no payslip tells it.
          detalle: une(
            [
              bruto > 0 && html`Bruto ${cts(bruto)}`,
              irpf > 0 && html`IRPF ${cts(irpf)}${pctIrpf !== null && html` (${pct(pctIrpf)})`}`,
              ss + mutualidad > 0 && html`cotizaciones ${cts(ss + mutualidad)}`,
            ],
            esc(' · '),
          ),
          fin: cuanto(neto),
        }),
      ])}
    </section>
  `;
}

const dudas = (n: Nomina): Html | false =>
  dudasDe(n).length > 0 &&
  html`
    <section class="card alerta">
      <h3>${ico('aviso', { tam: 20 })}Esto no me cuadró</h3>
      ${dudasDe(n).map(duda => html`<p>${esc(mayuscula(duda))}</p>`)}
      <p class="hint">Si el recibo viene incompleto, puedes ponerlo a mano: lo que escribas manda.</p>
    </section>
  `;

export function hojaNomina(id: string | undefined) {
  const n = nominaPorId(id);
  if (!n) return;
  hoja(
    `${nombreTipoNomina(n.tipo)} de ${mesDe(n).toLowerCase()}`,
    junta([n.clase || n.empresa, n.pago && `cobrada el ${fechaClara(n.pago)}`]),
    html`
      ${cifras(n)}
      ${listasDeConceptos(n.conceptos)}
      ${elAnio(n)}
      ${dudas(n)}
      <div class="acciones">
        ${docDe(n)?.ruta && boton('Abrir el PDF', toque('abrir-doc', { id: n.docId }), { clase: 'mini suave' })}
        ${movimientoPorId(n.movId) && boton('Ver el ingreso', toque('ver-movimiento', { id: n.movId }), { clase: 'mini suave' })}
        ${boton('Corregir a mano', toque('corregir-nomina', { id }), { clase: 'mini suave' })}
        ${boton('Quitar', toque('quitar-nomina', { id }), { clase: 'mini ghost' })}
      </div>
    `,
  );
}

function corregir({ id }: Ctx) {
  const n = nominaPorId(id);
  if (!n) return;
  V.finFichero = null;
  hojaPrevisualizarNomina({ ...n, fecha: n.pago || n.fecha || '' });
}

export function hojaQuitarNomina(id: string | undefined) {
  const n = nominaPorId(id);
  if (!n) return;
  const mov = movimientoPorId(n.movId);
  hoja(
    `Quitar la ${nombreTipoNomina(n.tipo).toLowerCase()}`,
    junta([mesDe(n), cts(n.netoCents)]),
    html`
      <p class="hint">Se quita el desglose. Elige qué más se va con él.</p>
      ${lista([
        mov?.deNomina &&
          campoInterruptor(
            'qn-ingreso',
            true,
            `El ingreso de ${cts(mov.cents)}`,
            'Lo creó esta nómina, así que se puede quitar sin perder nada del banco.',
          ),
        mov &&
          !mov.deNomina &&
          fila(esc('El ingreso se queda'), {
            detalle: esc(
              'Ese apunte vino de tu extracto: es un hecho del banco, no algo que apuntáramos nosotros, y volvería en la siguiente importación.',
            ),
          }),
        !!docDe(n)?.ruta &&
          campoInterruptor(
            'qn-doc',
            true,
            'El PDF guardado',
            'Se borra del móvil y no se puede recuperar desde aquí.',
          ),
      ])}
      ${pieFijo(boton('Quitar', toque('quitar-nomina-hacer', { id }), { clase: 'peligro' }))}
    `,
  );
}

function quitar({ id }: Ctx) {
  const n = nominaPorId(id);
  if (!n) return;
  const conIngreso = encendido('qn-ingreso') && !!movimientoPorId(n.movId)?.deNomina;
  const doc = docDe(n);
  // A record without a file tells of nothing but the payslip.
  const conDoc = !!doc && (!doc.ruta || encendido('qn-doc'));
  const conPdf = conDoc && !!doc.ruta;
  cambiar('la nómina', () => {
    S.fin.nominas = nominas().filter(otra => otra !== n);
    if (conIngreso) quitarIngresos([n]);
    if (conDoc) S.fin.documentos = documentos().filter(otro => otro !== doc);
  });
  if (conPdf) soltarFichero(doc.ruta);
  cerrarHoja();
  toast(`Nómina quitada${conIngreso ? ' con su ingreso' : ''}${conPdf ? ' y el PDF' : ''}`, {
    conDeshacer: true,
  });
}

export const acciones = {
  'ver-nomina': ({ id }: Ctx) => hojaNomina(id),
  'corregir-nomina': corregir,
  'quitar-nomina': ({ id }: Ctx) => hojaQuitarNomina(id),
  'quitar-nomina-hacer': quitar,
};
