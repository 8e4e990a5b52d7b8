// One loan: its figures, the next instalments, and what paying some of it early would change.

import {
  boton,
  type Ctx,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  fila,
  grave,
  hoja,
  lista,
  numeroDe,
  pon,
  S,
  toast,
  toque,
} from '../../../cascara';
import {
  amortizar,
  conOtrasCifras,
  cuadro,
  cuotaSeQuedaCorta,
  estadoDeuda,
  PLAZO_MAXIMO,
} from '../../../nucleo/dinero/deuda';
import { aEuros } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import type { Centimos, Deuda } from '../../../nucleo/tipos/dinero';
import { cambiar, fin } from '../../finanzas/servicios';
import { centsEscritos } from '../campos';

const deudaPorId = (id: string | undefined): Deuda | undefined => fin().deudas?.find(d => d.id === id);
const euros = (id: string, etiqueta: string, cents: Centimos | undefined, ejemplo?: string): Html =>
  campoNumero({ id, etiqueta, ejemplo, valor: cents ? aEuros(cents) : null });
const entero = (id: string, etiqueta: string, valor: number | undefined, ejemplo?: string): Html =>
  campoNumero({ id, etiqueta, valor, ejemplo, entero: true });

function loQueViene(deuda: Deuda): Html {
  const estado = estadoDeuda(deuda, hoyISO());
  if (!estado) return NADA;
  const proximas = cuadro(deuda, { desde: estado.pagadas, tope: 6 });
  return html`
    ${
      proximas.length > 0 &&
      html`
        <section>
          <h3 class="grupo">Las próximas cuotas</h3>
          ${lista(
            proximas.map(({ mes, capital, interes, saldo }) =>
              fila(html`Cuota ${mes}`, {
                detalle: html`${cts(capital)} de capital · ${cts(interes)} de intereses`,
                fin: html`<b class="importe">${cts(saldo)}</b><small>por pagar</small>`,
              }),
            ),
          )}
        </section>
        <section class="pila">
          <h3 class="grupo">Si amortizas</h3>
          ${euros('de-amortiza', 'Cuánto meterías (€)', undefined, '10000')}
          ${boton('Ver qué pasa', toque('simular-amortizar', { id: deuda.id }), { clase: 'suave ancho' })}
          <div id="de-resultado" role="status"></div>
        </section>
      `
    }
    ${boton('Ya la he terminado de pagar', toque('cerrar-deuda', { id: deuda.id }), { clase: 'ghost ancho' })}
  `;
}

function hojaDeuda({ id }: Ctx) {
  const deuda = deudaPorId(id);
  const estado = estadoDeuda(deuda, hoyISO());
  hoja(
    deuda ? deuda.nombre || 'Deuda' : 'Apuntar una deuda',
    estado
      ? `Quedan ${ctsCorto(estado.pendiente)} · ${cuantos(estado.quedan, 'cuota', 'cuotas')}`
      : 'Hipoteca, préstamo, plazos',
    html`
      ${campoTexto('de-nombre', 'Cómo la llamas', deuda?.nombre, 'Hipoteca')}
      <div class="campos">
        ${euros('de-principal', 'Cuánto pediste (€)', deuda?.principalCents)}
        ${campoNumero({ id: 'de-tasa', etiqueta: 'Interés anual (%)', valor: deuda?.tasaAnual })}
      </div>
      <div class="campos">
        ${entero('de-meses', 'Plazo (meses)', deuda?.meses)}
        ${entero('de-pagadas', 'Cuotas ya pagadas', estado?.pagadas ?? deuda?.pagadas ?? 0)}
      </div>
      <p class="hint">
        Las cuotas pagadas se ponen a mano y no se calculan por la fecha: una carencia, un mes saltado o una amortización parcial rompen cualquier cuenta hecha por calendario, y aquí no se adivina.
      </p>
      <div class="campos">
        ${euros('de-cuota', 'Cuota real (€), opcional', deuda?.cuotaCents, estado ? String(aEuros(estado.cuota)).replace('.', ',') : '')}
        ${entero('de-dia', 'Día de pago, opcional', deuda?.diaPago, '1')}
      </div>
      <p class="hint">Con las dos, la cuota sale en lo que viene del mes.</p>
      ${boton('Guardar', toque('guardar-deuda', { id: deuda?.id }), { clase: 'ancho' })}
      ${deuda && loQueViene(deuda)}
    `,
  );
}

function guardarDeuda({ id }: Ctx) {
  const nombre = escrito('de-nombre');
  if (!nombre) return grave('Ponle un nombre', 'de-nombre');
  const principalCents = centsEscritos('de-principal');
  const meses = Math.round(numeroDe('de-meses') ?? 0);
  if (!principalCents || principalCents < 0 || meses <= 0)
    return grave(
      'Hacen falta el importe y el plazo',
      principalCents && principalCents > 0 ? 'de-meses' : 'de-principal',
    );
  if (meses > PLAZO_MAXIMO) return grave('El plazo va en meses, y eso son más de cien años', 'de-meses');
  const cuotaCents = centsEscritos('de-cuota');
  const dia = Math.round(numeroDe('de-dia') ?? 0);
  const datos = {
    nombre,
    principalCents,
    meses,
    tasaAnual: Math.max(0, numeroDe('de-tasa', { puntoDecimal: true }) ?? 0),
    pagadas: Math.max(0, Math.round(numeroDe('de-pagadas') ?? 0)),
    cuotaCents: cuotaCents && cuotaCents > 0 ? cuotaCents : undefined,
    diaPago: dia > 0 ? Math.min(31, dia) : undefined,
  };
  if (datos.pagadas > meses)
    return grave('El plazo va en meses, y hay más cuotas pagadas que plazo', 'de-meses');
  if (cuotaSeQuedaCorta(datos)) return grave('Esa cuota no paga ni los intereses del primer mes', 'de-cuota');
  const deuda = deudaPorId(id);
  const hoy = hoyISO();
  if (datos.pagadas !== deuda?.pagadas || principalCents !== deuda.principalCents)
    Object.assign(datos, { pagadasEl: hoy });
  cambiar(deuda ? 'editar la deuda' : 'apuntar una deuda', () => {
    if (deuda) Object.assign(deuda, conOtrasCifras(deuda, datos, hoy));
    else S.fin.deudas = [...(S.fin.deudas ?? []), { id: idNuevo('de'), apuntada: hoy, ...datos }];
  });
  cerrarHoja();
  toast('Guardada', { conDeshacer: true });
}

function simular({ id }: Ctx) {
  const deuda = deudaPorId(id);
  const hoy = hoyISO();
  const hecho = deuda && amortizar(deuda, centsEscritos('de-amortiza') ?? 0, hoy);
  if (!hecho) return grave('Pon cuánto meterías', 'de-amortiza');
  const { importe, interesAntes } = hecho;
  const ahorras = (cents: number) => html`<b class="importe entra">ahorras ${ctsCorto(cents)}</b>`;
  const { cuota: actual = 0, pendiente = 0 } = estadoDeuda(deuda, hoy) ?? {};
  // Where the last instalment is by far the largest, sharing it out among the others would raise them.
  const bajarCuota = hecho.bajarCuota && hecho.bajarCuota.cuota < actual && hecho.bajarCuota;
  const acortarPlazo = hecho.acortarPlazo && hecho.acortarPlazo.mesesMenos >= 0 && hecho.acortarPlazo;
  pon(
    'de-resultado',
    html`
      <section class="card">
        ${lista([
          !!bajarCuota &&
            fila(esc('Bajando la cuota'), {
              detalle: html`${cts(bajarCuota.cuota)} al mes en vez de ${cts(actual)}, el mismo plazo`,
              fin: ahorras(bajarCuota.ahorro),
            }),
          !!acortarPlazo &&
            fila(esc('Acortando el plazo'), {
              detalle: html`La misma cuota y ${esc(cuantos(acortarPlazo.mesesMenos, 'mes', 'meses'))} menos`,
              fin: ahorras(acortarPlazo.ahorro),
            }),
        ])}
        <p class="hint">
          ${
            bajarCuota || acortarPlazo
              ? html`
                Los dos números son intereses que dejas de pagar. <b>Cuál te conviene no te lo digo</b>: depende de qué rentabilidad le saques a ese dinero en otro sitio y de qué desgraves, y eso esta app no lo sabe.
              `
              : importe < pendiente
                ? esc(
                    'Con la cuota que has puesto, la última es mucho mayor que las demás: en cuánto se quedan te lo dice el banco.',
                  )
                : html`Con eso la terminas de pagar y te ahorras ${ctsCorto(interesAntes)} de intereses.`
          }
        </p>
      </section>
    `,
  );
}

function cerrarDeuda({ id }: Ctx) {
  const deuda = deudaPorId(id);
  if (!deuda) return;
  cambiar('cerrar la deuda', () => {
    deuda.cerrada = hoyISO();
  });
  cerrarHoja();
  toast('Cerrada', { conDeshacer: true });
}

export const acciones = {
  'hoja-deuda': hojaDeuda,
  'guardar-deuda': guardarDeuda,
  'simular-amortizar': simular,
  'cerrar-deuda': cerrarDeuda,
};
