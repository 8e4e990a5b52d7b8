// The scenario typed in full, and the big expenses. A proposal is only ever the example of an empty field.

import {
  $,
  boton,
  botonGuardar,
  campoLista,
  campoMes,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  numeroDe,
  S,
  toast,
  toque,
} from '../../../cascara';
import { aEuros, mesCortoDe } from '../../../nucleo/dinero/finanzas';
import {
  ANIOS_DEFECTO,
  EDAD_DEFECTO,
  type Escenario,
  horizonteEn,
  IPC_REFERENCIA,
  mesMas,
  normalizaEscenario,
  type PlanAmortizar,
  VOL_REFERENCIA,
} from '../../../nucleo/dinero/proyeccion';
import { hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, enCampo, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import { cambiar, esteMes, fin } from '../../finanzas/servicios';
import { centsEscritos } from '../campos';
import { type ContextoProyeccion, contextoProyeccion, nacimiento, proyGuardada } from './contexto';
import { ponerEscenario } from './mandos';

const euros = (cents: number | null | undefined): number | null => (cents == null ? null : aEuros(cents));
const dinero = (id: string, etiqueta: string, cents: number | null, propuesto?: number | null): Html =>
  campoNumero({ id, etiqueta, valor: euros(cents), ejemplo: enCampo(euros(propuesto)) });
const parte = (id: string, etiqueta: string, valor: number | null, propuesto?: number): Html =>
  campoNumero({ id, etiqueta, valor, conSigno: true, ejemplo: enCampo(propuesto) });

/** Purchases count as a habit once they reach over a year, as in the projection itself. */
const comprasQueCuentan = ({ compras }: ContextoProyeccion) =>
  compras && compras.meses >= 12 ? compras : null;

function loPropuesto(c: ContextoProyeccion): string {
  const { ref, base, vol } = c;
  const compras = comprasQueCuentan(c);
  const origen =
    ref.origen === 'twr'
      ? '(lo que ha dado tu cartera)'
      : '(de referencia, hasta que la cartera lleve un año de fotos)';
  const aporte = compras
    ? `los ${ctsCorto(compras.cents)} al mes que has comprado de media desde ${mesCortoDe(compras.desde)}`
    : base
      ? `los ${ctsCorto(base.aporteVisto)} al mes que venías apartando`
      : 'nada de aporte';
  const banda = vol ? '(la de tu cartera)' : `(${VOL_REFERENCIA} % de referencia)`;
  return `Vacío es lo propuesto: un ${num(ref.pct, 1)} % de rentabilidad ${origen} y ${aporte}. La banda sombreada es una desviación típica de la rentabilidad ${banda}.`;
}

function siAmortizas({ partida, esc: { amortiza } }: ContextoProyeccion): Html {
  if (!partida.ok || !partida.deudas.length) return NADA;
  return html`
    <section class="pila" id="pr-amort-sec">
      <h3 class="grupo">Si amortizas</h3>
      <div class="campos">
        ${campoNumero({ id: 'pr-amort-cents', etiqueta: 'Cuánto (€)', valor: euros(amortiza?.cents), ejemplo: '3000' })}
        ${campoMes('pr-amort-desde', 'Desde', amortiza?.desde ?? mesMas(partida.mes, 1))}
      </div>
      <div class="campos">
        ${campoLista(
          'pr-amort-cada',
          'Cada cuánto',
          [
            ['anio', 'Cada año'],
            ['una', 'Una vez'],
          ],
          amortiza?.cada ?? 'anio',
        )}
        ${campoLista(
          'pr-amort-modo',
          'Y con eso',
          [
            ['plazo', 'Acortar el plazo'],
            ['cuota', 'Bajar la cuota'],
          ],
          amortiza?.modo ?? 'plazo',
        )}
      </div>
      ${
        partida.deudas.length > 1 &&
        campoLista(
          'pr-amort-deuda',
          'Cuál',
          partida.deudas.map(({ id, nombre }) => [id, nombre] as const),
          amortiza?.deudaId ?? undefined,
        )
      }
      <p class="hint">
        Acortar el plazo es lo que hace el banco si no dices nada y lo que más intereses ahorra; con la cuota igual, el gasto no cambia hasta que la deuda se acaba, que es el escalón que se ve en la curva. Vacío es no amortizar.
      </p>
    </section>
  `;
}

function hojaProyeccion({ foco = '' } = {}) {
  const c = contextoProyeccion();
  const { esc: escenario, base, ref, vol } = c;
  const conEdad = nacimiento() !== null;
  const anio = Number(hoyISO().slice(0, 4));
  hoja(
    'Ajustar el escenario',
    'Cambia lo que quieras; lo demás sale de tus datos',
    html`
      ${parte('pr-rent', 'Rinde lo invertido (% al año)', escenario.rentPct, ref.pct)}
      ${dinero('pr-aporte', 'Metes al mes a invertir (€)', escenario.aporteMes, comprasQueCuentan(c)?.cents ?? base?.aporteVisto ?? 0)}
      ${parte('pr-sueldo', 'Sube el sueldo cada año (%)', escenario.sueldoPct)}
      ${parte('pr-infl', 'Sube el gasto cada año (%)', escenario.inflPct)}
      ${campoNumero({
        id: 'pr-ipc',
        etiqueta: 'Inflación para «euros de hoy» (%)',
        valor: escenario.ipcPct,
        ejemplo: String(IPC_REFERENCIA),
      })}
      ${campoNumero({
        id: 'pr-vol',
        etiqueta: 'Lo que baila el mercado (% al año)',
        valor: escenario.volPct,
        ejemplo: enCampo(vol?.pct ?? VOL_REFERENCIA),
      })}
      <p class="hint">${esc(loPropuesto(c))}</p>
      <section class="pila">
        <h3 class="grupo">Cuánto entra y sale al mes</h3>
        <div class="campos">
          ${dinero('pr-ingreso', 'Entra (€)', escenario.ingresoMes, base?.ingreso)}
          ${dinero('pr-gasto', 'Sale, sin las cuotas (€)', escenario.gastoMes, base?.gasto)}
        </div>
        <p class="hint">
          ${esc(
            base
              ? `Vacío, uso la mediana de los ${base.mesesConDatos} meses entre ${mesCortoDe(base.desde)} y ${mesCortoDe(base.hasta)}.`
              : 'No tengo tres meses enteros de movimientos con ingresos: ponlos a mano.',
          )}
        </p>
      </section>
      <section class="pila">
        <h3 class="grupo">Hasta cuándo</h3>
        <div class="campos">
          ${
            conEdad &&
            campoNumero({
              id: 'pr-edad',
              etiqueta: 'Hasta los … años',
              entero: true,
              valor: escenario.hasta?.edad,
              ejemplo: String(EDAD_DEFECTO),
            })
          }
          ${campoNumero({
            id: 'pr-anio',
            etiqueta: conEdad ? 'O hasta el año' : 'Hasta el año',
            entero: true,
            valor: escenario.hasta?.anio,
            ejemplo: String(anio + ANIOS_DEFECTO),
          })}
        </div>
        <p class="hint">
          ${esc(
            conEdad
              ? 'Si pones edad, manda la edad.'
              : 'No consta tu año de nacimiento (está en Ajustes › Perfil), así que solo puedo ir por año.',
          )}
        </p>
      </section>
      ${siAmortizas(c)}
      ${boton('Volver a lo propuesto', toque('proy-reset'), { clase: 'ghost ancho' })}
      ${botonGuardar(toque('proy-guardar'))}
    `,
  );
  if (foco !== 'amortiza') return;
  $('#pr-amort-sec')?.scrollIntoView({ block: 'start' });
  $('#pr-amort-cents')?.focus({ preventScroll: true });
}

function leerHojaProyeccion(): Escenario {
  const cents = centsEscritos('pr-amort-cents') ?? 0;
  const amortiza = {
    cents,
    desde: escrito('pr-amort-desde') || null,
    deudaId: escrito('pr-amort-deuda') || null,
    cada: escrito('pr-amort-cada') || 'anio',
    modo: escrito('pr-amort-modo') || 'plazo',
  } as PlanAmortizar;
  const [edad, anio] = [numeroDe('pr-edad') ?? 0, numeroDe('pr-anio') ?? 0];
  return normalizaEscenario(
    {
      rentPct: numeroDe('pr-rent'),
      ipcPct: numeroDe('pr-ipc'),
      volPct: numeroDe('pr-vol'),
      sueldoPct: numeroDe('pr-sueldo'),
      inflPct: numeroDe('pr-infl'),
      aporteMes: centsEscritos('pr-aporte'),
      ingresoMes: centsEscritos('pr-ingreso'),
      gastoMes: centsEscritos('pr-gasto'),
      eventos: proyGuardada().eventos,
      amortiza: cents > 0 ? amortiza : null,
      hasta: edad > 0 ? { edad } : anio > 1900 ? { anio } : null,
    },
    fin().deudas,
  );
}

function guardarEscenario() {
  const leido = leerHojaProyeccion();
  const { meses, motivo } = horizonteEn(leido.hasta, hoyISO(), nacimiento());
  if (meses === null) return grave(`No puedo poner ese horizonte: ${motivo}`, 'pr-anio');
  cambiar('ajustar la proyección', () => ponerEscenario(leido));
  cerrarHoja();
  toast('Guardado', { conDeshacer: true });
}

function hojaEventoProyeccion() {
  const siguiente = mesMas(esteMes(), 1) ?? '';
  hoja(
    'Un gasto grande',
    'Se resta del efectivo ese mes',
    html`
      ${campoTexto('pr-ev-nombre', 'Qué es', '', 'Un coche')}
      <div class="campos">
        ${campoNumero({ id: 'pr-ev-cents', etiqueta: 'Cuánto (€)', ejemplo: '18000' })}
        ${campoMes('pr-ev-mes', 'Cuándo', siguiente, siguiente)}
      </div>
      <p class="hint">
        Varios valen: la entrada del piso en 2028 y el coche en 2030. Cada uno dirá después cuánto te cuesta al final, contando lo que habría rendido.
      </p>
      ${botonGuardar(toque('proy-guardar-evento'), 'Añadir')}
    `,
  );
}

function guardarEvento() {
  const [cents, mes] = [centsEscritos('pr-ev-cents'), escrito('pr-ev-mes')];
  if (!cents || cents < 0) return grave('Pon cuánto', 'pr-ev-cents');
  if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(mes) || mes <= esteMes())
    return grave('Pon un mes que esté por venir', 'pr-ev-mes');
  const evento = {
    id: idNuevo('pe'),
    nombre: escrito('pr-ev-nombre') || 'Un gasto grande',
    mes,
    cents,
  };
  cambiar('añadir un gasto grande', () => {
    const guardada = proyGuardada();
    ponerEscenario({ ...guardada, eventos: [...guardada.eventos, evento] });
  });
  cerrarHoja();
  toast('Añadido: mira cuánto cambia el final', { conDeshacer: true });
}

function volverALoPropuesto() {
  cambiar('volver a lo propuesto', () => {
    S.fin.proyeccion = { eventos: proyGuardada().eventos };
  });
  cerrarHoja();
  toast('Otra vez lo propuesto', { conDeshacer: true });
}

export const acciones = {
  'proy-ajustar': () => hojaProyeccion(),
  'proy-amortizar': () => hojaProyeccion({ foco: 'amortiza' }),
  'proy-evento': hojaEventoProyeccion,
  'proy-guardar': guardarEscenario,
  'proy-guardar-evento': guardarEvento,
  'proy-reset': volverALoPropuesto,
};
