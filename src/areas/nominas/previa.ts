// What was understood of a payslip, to be put right before it is stored.

import {
  $,
  boton,
  botonGuardar,
  type Ctx,
  campoCuando,
  campoLista,
  campoMes,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  numeroDe,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { aCents, aEuros } from '../../nucleo/dinero/finanzas';
import {
  ET_TIPO_NOMINA,
  irpfDeLaAnterior,
  nominaQueCorrige,
  pagoDeLaNomina,
  puedeSerElPago,
} from '../../nucleo/dinero/nominas';
import { fechaClara } from '../../nucleo/fechas';
import { cts, enCampo, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import { type Centimos, centimos, type Nomina, type TipoNomina } from '../../nucleo/tipos/dinero';
import { cambiar, movimientos } from '../finanzas/servicios';
import { apuntarNomina, ingresosDeNominas, nominaLeida, nominas } from './apuntar';
import { listasDeConceptos } from './conceptos';

const nota = (texto: Html, icono = 'aviso'): Html =>
  html`<div class="nota">${ico(icono, { tam: 20 })}<span>${texto}</span></div>`;

/** A payslip without its withholding takes the rate of the one before, and says so. */
function conIrpf(nomina: Nomina): { nomina: Nomina; propuesta: ReturnType<typeof irpfDeLaAnterior> } {
  const tiene = nomina.irpfCents != null || Number(nomina.irpfPct) > 0;
  const propuesta = tiene ? null : irpfDeLaAnterior(nomina, nominas());
  if (!propuesta) return { nomina, propuesta };
  const bruto = nomina.brutoCents ?? 0;
  const irpfCents = bruto > 0 ? centimos(Math.round((bruto * propuesta.pct) / 100)) : nomina.irpfCents;
  return { nomina: { ...nomina, irpfCents, irpfPct: propuesta.pct }, propuesta };
}

const euros = (id: string, etiqueta: string, cents: Centimos | null | undefined): Html =>
  campoNumero({ id, etiqueta, valor: cents == null ? null : aEuros(cents) });

const campos = (n: Nomina): Html => html`
  <div class="campos">
    ${campoMes('no-mes', 'Mes', n.mes)}
    ${campoLista('no-tipo', 'Tipo', Object.entries(ET_TIPO_NOMINA), n.tipo || 'ordinaria')}
  </div>
  ${campoCuando('no-fecha', 'Fecha de cobro', 'date', n.pago || n.fecha || '')}
  <div class="campos">
    ${euros('no-neto', 'Líquido (€)', n.netoCents)}
    ${euros('no-bruto', 'Bruto (€)', n.brutoCents)}
  </div>
  <div class="campos">
    ${euros('no-irpf', 'IRPF (€)', n.irpfCents)}
    ${campoNumero({ id: 'no-irpf-pct', etiqueta: 'IRPF (%)', valor: n.irpfPct })}
  </div>
  <div class="campos">
    ${euros('no-ss', 'Seg. Social (€)', n.ssCents)}
    ${euros('no-mut', 'Mutualidad (€)', n.mutualidadCents)}
  </div>
  ${campoTexto('no-empresa', 'Empresa', n.empresa)}
`;

/** What the bank says of it. */
function delBanco(nomina: Nomina): Html {
  const deOtras = ingresosDeNominas(nominaQueCorrige(nominas(), nominaLeida(nomina)));
  const pago = pagoDeLaNomina(
    nomina,
    movimientos().filter(m => !deOtras.has(m.id) && puedeSerElPago(nomina, m)),
  );
  if (!pago)
    return nota(
      esc(
        'No veo este ingreso en el extracto: se creará el movimiento y, cuando importes el extracto, se fundirán por importe y fecha.',
      ),
      'info',
    );
  const { mov, cuadra } = pago;
  const dia = esc(fechaClara(mov.fecha));
  if (cuadra)
    return nota(
      html`
        Casa con el ingreso del ${dia} de ${cts(mov.cents)}
        ${
          mov.cents !== nomina.netoCents && esc(' (casi el mismo importe)')
        }: se enlaza con él y no se crea otro.
      `,
      'check',
    );
  const recibo = nomina.netoCents
    ? html`que no es lo que dice este recibo (${cts(nomina.netoCents)})`
    : esc('y en este recibo no encuentro el líquido');
  return html`
    ${nota(
      html`El ${dia} te ingresaron <b>${cts(mov.cents)}</b>, ${recibo}. El banco sabe lo que entró de verdad.`,
    )}
    ${boton(`Poner ${cts(mov.cents)} como líquido`, toque('nomina-usar-banco', { k: String(mov.cents) }), { clase: 'suave ancho' })}
  `;
}

export function hojaPrevisualizarNomina(leida: Nomina) {
  const { nomina, propuesta } = conIrpf(leida);
  V.finNomina = nomina;
  const { dudas = [], empresa, conceptos } = nomina;
  hoja(
    'Esto es lo que he entendido de la nómina',
    empresa || 'Corrige lo que no cuadre antes de guardar',
    html`
      ${campos(nomina)}
      ${listasDeConceptos(conceptos, true)}
      ${dudas.length > 0 && nota(html`${esc(dudas.join('. '))}. Rellénalo a mano si lo ves en el PDF.`)}
      ${
        propuesta &&
        nota(html`
          El recibo no trae la retención, así que he puesto el <b>${num(propuesta.pct, 2)} %</b> de la nómina de ${esc(mesEnFrase(propuesta.mes))}. Es una estimación: corrígela si sabes la buena.
        `)
      }
      ${delBanco(nomina)}
      <p class="hint">
        Se guarda todo el desglose —cada concepto, el IRPF con su tipo, las cotizaciones— y el PDF, en la carpeta privada de la app. Del móvil solo sale cifrado, si sincronizas todo.
      </p>
      ${botonGuardar(toque('confirmar-nomina'), 'Guardar la nómina')}
    `,
  );
}

const pon = (id: string, valor: number) => {
  const destino = $<HTMLInputElement>(`#${id}`);
  if (destino) destino.value = enCampo(valor);
};
/** An amount of the form; nothing, and what is not above 0, is not known. */
function centsDe(id: string): Centimos | null {
  const cents = aCents(numeroDe(id) ?? 0);
  return cents > 0 ? cents : null;
}
const tipoIrpf = () => numeroDe('no-irpf-pct', { puntoDecimal: true });

/** The withholding and its rate follow each other; the one that is being typed is left alone. */
export function cuadrarIrpf(id: string) {
  const bruto = centsDe('no-bruto');
  if (!bruto) return;
  if (id === 'no-irpf-pct') {
    const tipo = tipoIrpf();
    if (tipo !== null && tipo >= 0) pon('no-irpf', aEuros((bruto * tipo) / 100));
    return;
  }
  const irpf = centsDe('no-irpf');
  if (irpf) pon('no-irpf-pct', Math.round((irpf / bruto) * 10_000) / 100);
}

function usarBanco({ k }: Ctx) {
  if (!V.finNomina) return;
  pon('no-neto', aEuros(k));
  cuadrarIrpf('no-bruto');
  toast('Puesto el importe del banco; revisa el bruto antes de guardar');
}

/** The doubts that a filled field does away with. */
const RESUELTAS: readonly (readonly [duda: RegExp, campos: readonly string[]])[] = [
  [/i\.?r\.?p\.?f/i, ['no-irpf']],
  [/seguridad social|mutualidad|cotizaci/i, ['no-ss', 'no-mut']],
  [/devengado/i, ['no-bruto']],
];

function deLaHoja(leida: Nomina, netoCents: Centimos): Nomina {
  // Some browsers take any text for a month.
  const mes = /^\d{4}-(0[1-9]|1[0-2])$/.test(escrito('no-mes')) ? escrito('no-mes') : '';
  const resuelta = (duda: string) =>
    (mes && /el mes/i.test(duda)) ||
    RESUELTAS.some(([patron, campos]) => patron.test(duda) && campos.some(id => centsDe(id)));
  return {
    ...nominaLeida({ ...leida, mes, pago: escrito('no-fecha'), fecha: '' }),
    id: leida.id,
    tipo: escrito('no-tipo') as TipoNomina,
    empresa: escrito('no-empresa') || null,
    dudas: (leida.dudas ?? []).filter(duda => !resuelta(duda)),
    netoCents,
    brutoCents: centsDe('no-bruto'),
    irpfCents: centsDe('no-irpf'),
    irpfPct: tipoIrpf(),
    ssCents: centsDe('no-ss'),
    mutualidadCents: centsDe('no-mut'),
  };
}

function confirmar() {
  const leida = V.finNomina;
  if (!leida) return;
  const neto = centsDe('no-neto');
  if (!neto) return grave('Sin el líquido no hay nómina que apuntar', 'no-neto');
  const { corrige } = cambiar('la nómina', () => apuntarNomina(deLaHoja(leida, neto), V.finFichero));
  V.finNomina = null;
  V.finFichero = null;
  V.finTab = 'flujo';
  cerrarHoja();
  toast(corrige ? 'Nómina corregida' : 'Nómina guardada con su desglose, y su ingreso', {
    conDeshacer: true,
  });
}

export const acciones = {
  'nomina-usar-banco': usarBanco,
  'confirmar-nomina': confirmar,
};
