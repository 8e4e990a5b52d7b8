// How much there really is: what one owns less what one owes, and how far the cash would go.

import { boton, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { aDivisa, codigoDivisa, type Reparto, reparto } from '../../../nucleo/dinero/cartera';
import { netoEntonces, type PatrimonioNeto, patrimonioNeto } from '../../../nucleo/dinero/deuda';
import { evolucionPatrimonio, mesCortoDe } from '../../../nucleo/dinero/finanzas';
import { diaDelId, difDias, hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, cuantos, esc, listar, pct } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { anotar } from '../../../nucleo/registro';
import { type Centimos, centimos, type Posicion } from '../../../nucleo/tipos/dinero';
import { colchonDeHoy } from './colchon';
import { saldosSinContar } from './cuentas';
import { clasesActivo, fin } from './libro';

interface PuntoDeTotal {
  iso: string;
  total: Centimos | null;
}

/** From this many days on, a change reads as a percentage; before, it mostly tells how much was newly noted. */
const PARA_PORCENTAJE = 60;

/** What was one's own that day, less what was owed by then. */
export const netoDe = ({ iso, total }: PuntoDeTotal) => netoEntonces(total, fin().deudas, iso, hoyISO());

/** How much what one has grew between two days, and with a debt how much of it is one's own. */
export function loGanado(antes: PuntoDeTotal, despues: PuntoDeTotal): Centimos | null {
  const [a, b] = [antes, despues].map(netoDe);
  return typeof a === 'number' && typeof b === 'number' ? centimos(b - a) : null;
}

/** Whether a position was noted by that day, or bought since: what was there and is noted later is no gain. */
const constaba = (dia: string, { id, lotes = [] }: Posicion): boolean =>
  diaDelId(id) <= dia || (lotes.length > 0 && lotes.every(({ iso }) => (iso ?? '') >= dia));

/**
 * Between the first and the last snapshot of the last year that tell of all that there is now. Today's was taken on opening
 * the app: what has come in since counts, too.
 */
function cambio(abiertas: readonly Posicion[], { total, completo }: Reparto): Html {
  const enteras = (fin().instantaneas ?? [])
    .filter(foto => abiertas.every(pos => constaba(foto.iso, pos)))
    .map(foto => (completo && foto.iso === hoyISO() ? { ...foto, total } : foto));
  const { fotos, parte } = evolucionPatrimonio(enteras);
  const [primera, ultima] = [fotos[0], fotos.at(-1)];
  const dif = primera && ultima && fotos.length > 1 ? loGanado(primera, ultima) : null;
  if (dif === null || !primera || !ultima) return NADA;
  const conDeuda = [primera, ultima].some(foto => netoDe(foto) !== foto.total);
  const enParte = parte !== null && !conDeuda && difDias(primera.iso, ultima.iso) >= PARA_PORCENTAJE;
  const tono = dif > 0 ? 'verde' : dif < 0 ? 'rojo' : '';
  return html`
    <span class="pill ${esc(tono)}">
      ${dif > 0 && esc('+')}
      ${enParte ? pct(parte) : ctsCorto(dif)} desde ${esc(mesCortoDe(primera.iso))}
    </span>
  `;
}

function loQueDebe({ total }: Reparto, { debe, neto, apalancamiento }: PatrimonioNeto): Html {
  if (!debe)
    return html`
      Es todo lo que tienes apuntado. Si tienes hipoteca o algún préstamo, apúntalo y te doy el neto, que es la mitad del dato que falta.
    `;
  if (neto === null)
    return html`
      Tienes ${ctsCorto(total)} y debes ${ctsCorto(debe)}, pero no puedo darte el neto mientras falte el precio de algo: restar de un total al que le falta un trozo da un número que no es de nadie.
    `;
  return html`
    Es el <b>neto</b>: tienes ${ctsCorto(total)} y debes ${ctsCorto(debe)}
    ${
      apalancamiento !== null &&
      apalancamiento <= 100 &&
      html` · un ${pct(apalancamiento)} de lo que tienes está financiado`
    }.
  `;
}

/** Where the prices come from, when some value moves with the market. */
function deDonde({ activos }: Reparto): Html {
  const cotizan = activos.filter(a => a.simbolo);
  if (!cotizan.length) return NADA;
  const cuando = cotizan.every(a => a.fresco) ? 'hoy' : 'los últimos que tengo';
  return html`
    <p class="hint">
      Lo que cotiza va a <b>precio de ${esc(cuando)}</b>, así que baila con el mercado: no tiene por qué cuadrar con el último extracto de tu bróker.
    </p>
  `;
}

function sinPrecio({ sinValor }: Reparto): Html {
  const n = sinValor.length;
  if (!n) return NADA;
  const nombres = sinValor
    .slice(0, 4)
    .map(p => p.nombre)
    .join(', ');
  return html`
    <p class="hint">
      De ${n} ${esc(n === 1 ? 'posición' : 'posiciones')} no tengo precio (${esc(nombres)}
      ${n > 4 && esc(' y más')}), así que a este total le falta eso. No las reparto entre las demás: eso movería todos los porcentajes.
    </p>
  `;
}

/** Without its rate, another currency is added as it stands. */
function sinCambio(abiertas: readonly Posicion[], { activos }: Reparto): Html {
  const sinConvertir = abiertas.filter(
    ({ id, divisa }) =>
      aDivisa(1, codigoDivisa(divisa), 'EUR', fin().cotiz) === null && activos.some(a => a.id === id),
  );
  if (!sinConvertir.length) return NADA;
  const divisas = listar([...new Set(sinConvertir.map(({ divisa }) => codigoDivisa(divisa)))]);
  return html`
    <p class="hint">
      No tengo el cambio de ${esc(divisas)}, así que lo de ${esc(listar(sinConvertir.map(p => p.nombre)))} <b>se suma como si fueran euros</b>: apúntalo en euros y el total cuadra.
    </p>
  `;
}

/** Balances that are left out until somebody says what they are. */
function saldosAparte(): Html {
  const cuentas = saldosSinContar();
  if (!cuentas.length) return NADA;
  return html`
    <p class="hint">
      De ${esc(listar(cuentas.map(({ id, nombre }) => nombre || id)))} sé el saldo y <b>no lo sumo</b>: puede ser el efectivo que ya tienes apuntado.
    </p>
    ${boton('Decir qué dinero es', toque('saldo-sin-contar', { id: cuentas[0]!.id }), { clase: 'mini suave' })}
  `;
}

function aguante(): Html {
  try {
    const { meses } = colchonDeHoy();
    if (meses === null) return NADA;
    return html`
      <p class="hint">
        El efectivo cubre <b>${esc(cuantos(meses, 'mes', 'meses'))}</b> de gastos fijos${
          meses < 3 && esc(': menos de los tres que se suelen recomendar')
        }.
      </p>
    `;
  } catch (error) {
    anotar('finanzas:colchón', error);
    return NADA;
  }
}

/** The net-worth card; with `conAtajo`, the ways to the portfolio and the rest. */
export function tarjetaNeto({ conAtajo = false } = {}): Html {
  const { posiciones, deudas, cotiz } = fin();
  const abiertas = (posiciones ?? []).filter(p => !p.cerrada);
  if (!abiertas.length && !deudas?.some(d => !d.cerrada)) return NADA;
  const hoy = hoyISO();
  const activos = reparto(abiertas, cotiz ?? {}, clasesActivo(), hoy);
  const neto = patrimonioNeto(activos.total, deudas, hoy, { completo: activos.completo });
  const ir = (t: string, texto: string) =>
    boton(texto, html`${toque('fin-ir')} data-t="${esc(t)}"`, { clase: 'mini suave' });
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>
          ${ico('despensa', { tam: 22 })}
          <span class="cifra media">${ctsCorto(neto.neto ?? activos.total)}</span>
        </h3>
        ${cambio(abiertas, activos)}
      </div>
      <p class="hint">${loQueDebe(activos, neto)}</p>
      ${deDonde(activos)}
      ${sinPrecio(activos)}
      ${sinCambio(abiertas, activos)}
      ${saldosAparte()}
      ${aguante()}
      ${
        conAtajo &&
        html`
          <div class="acciones">
            ${ir('cartera', 'Ver la cartera')}
            ${ir('patrimonio', 'Ver el patrimonio')}
          </div>
        `
      }
    </section>
  `;
}
