// What was understood of the broker's documents.

import { campo, desplegable, fila, hoja, lista, pieFijo, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { deshacerSocietaria } from '../../../nucleo/dinero/cartera';
import { suma } from '../../../nucleo/dinero/finanzas';
import {
  type Cuadre,
  conLoGuardado,
  cuadrar,
  diasDe,
  type FilaCuadre,
  type FotoBroker,
  factorDeSplit,
  type LecturaCsv,
  type LecturaOperaciones,
  type PosicionFoto,
  type PosicionLeida,
  type SplitLeido,
} from '../../../nucleo/documentos/extracto_cartera';
import { fechaClara } from '../../../nucleo/fechas';
import { cts, ctsCorto, cuantos, esc, num } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Posicion, Societaria } from '../../../nucleo/tipos/dinero';
import { clasesActivo, cuentasConocidas, fin, nombreCuenta } from '../../finanzas/servicios';
import { BROKER, cuentaDe, cuentaDelBroker, deBanco, elegirCuenta } from '../cuentas';
import { aviso, largo, nota } from '../piezas';
import { nuevosDe } from '../remate';

export interface Cartera {
  /** As the operations tell them. */
  pos: PosicionLeida[];
  ops: LecturaOperaciones;
  foto: FotoBroker;
  /** The file of all transactions, when it is one: it tells of splits and of the cash account too. */
  csv: LecturaCsv | null;
}

export const guardadaDe = (isin: string): Posicion | undefined =>
  fin().posiciones?.find(p => p.isin === isin);

/** The positions as they would stand: what was read, joined to what is known of other days. */
export const posicionesDe = ({ pos, ops }: Cartera): PosicionLeida[] =>
  pos.map(una => conLoGuardado(una, guardadaDe(una.isin), fin().societarias, diasDe(ops)));

/** What the broker declared in an earlier snapshot counts for what this document does not show. */
function fotoConocida({ foto, csv }: Cartera, posiciones: readonly PosicionLeida[]): PosicionFoto[] {
  const enFoto = new Set(foto.posiciones.map(p => p.isin));
  const deAntes = (csv ? [] : posiciones).flatMap(({ isin, nombre, lotes, ventas }): PosicionFoto[] => {
    const { unidades, visto = '', cents = null } = guardadaDe(isin) ?? {};
    const posterior = [...lotes, ...ventas].some(o => o.iso > visto);
    return !unidades || enFoto.has(isin) || posterior
      ? []
      : [
          {
            isin,
            nombre,
            unidades,
            precioCents: 0 as PosicionFoto['precioCents'],
            valorCents: cents,
            fecha: visto,
          },
        ];
  });
  return [...foto.posiciones, ...deAntes];
}
export const cuadreDe = (cartera: Cartera, posiciones: readonly PosicionLeida[]): Cuadre =>
  cuadrar(posiciones, { posiciones: fotoConocida(cartera, posiciones) });

/** The same split as somebody noted it, on a day of their own: without it, the file has its factor. */
export function apuntadoAMano(split: SplitLeido): Societaria | undefined {
  const suya = guardadaDe(split.isin);
  return fin().societarias?.find(s => {
    const antes = suya && !s.deCsv && s.posId === suya.id && deshacerSocietaria(suya, s);
    return antes && Math.abs((factorDeSplit(antes, split) ?? 0) - s.factor) < 0.001;
  });
}

/** The splits of the file that are not noted yet. */
export const splitsNuevos = ({ csv }: Cartera): SplitLeido[] =>
  (csv?.splits ?? []).filter(split => {
    const suya = guardadaDe(split.isin);
    return (
      !fin().societarias?.some(s => s.posId === suya?.id && s.iso === split.fecha) && !apuntadoAMano(split)
    );
  });

/** The account of the broker's cash: by its name, or one that is just called "bróker". */
export const cuentaDelCsv = (): string => (cuentaDe('', BROKER) ?? cuentaDe('', 'broker'))?.id ?? BROKER;
export const movimientosNuevos = (csv: LecturaCsv) =>
  nuevosDe(csv.movimientos, cuentaDelCsv(), { otrasPalabras: true });

const titulos = (n: number): Html => html`${num(n, 6)} ${esc(n === 1 ? 'título' : 'títulos')}`;

export function bloqueEfectivoBroker({ efectivoCents, fecha }: FotoBroker): Html {
  if (efectivoCents === null || !fecha) return NADA;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}Y el efectivo</h3>
        <b class="importe">${cts(efectivoCents)}</b>
      </div>
      <p class="hint">
        El extracto dice que a ${esc(largo(fecha))} tenías eso en metálico en el bróker. Es el saldo que te pido para cerrar el mes: si lo apunto aquí, deja de hacer falta traerlo aparte.
      </p>
      ${
        cuentasConocidas().length
          ? campo(
              'ef-cuenta',
              '¿De qué cuenta?',
              elegirCuenta(
                html`id="ef-cuenta"`,
                'No apuntarlo',
                cuentaDelBroker()?.id ?? '',
                deBanco(cuentasConocidas()),
              ),
            )
          : html`
            <p class="hint">
              Todavía no tienes ninguna cuenta apuntada, así que la creo con el nombre del bróker.
            </p>
          `
      }
    </section>
  `;
}

function soloFoto({ foto }: Cartera) {
  hoja(
    'Esto es lo que entiendo',
    `${cuantos(foto.posiciones.length, 'posición', 'posiciones')} · solo precios`,
    html`
      <p class="hint">
        Esto es el extracto de patrimonio neto: dice lo que tienes y lo que vale hoy, pero no a qué precio lo compraste, así que por sí solo no da rentabilidad.
      </p>
      <p class="hint">
        Le pongo el precio de hoy a lo que ya tengas y creo lo que falte. Para la rentabilidad, trae también el certificado de saldo y movimientos.
      </p>
      ${lista(
        foto.posiciones.map(p =>
          fila(esc(p.nombre), {
            detalle: html`${titulos(p.unidades)}${p.valorCents !== null && html` · ${cts(p.valorCents)}`}`,
          }),
        ),
      )}
      ${bloqueEfectivoBroker(foto)}
      ${pieFijo(html`
  <button type="button" class="btn" ${toque('confirmar-cartera')}>
    Ponerles el precio${foto.efectivoCents !== null && esc(' y apuntar el saldo')}
  </button>
`)}
    `,
  );
}

const marcaDe = ({ vencida, split, cuadra }: FilaCuadre): string => {
  if (vencida) return 'Venció: se apunta como cerrada';
  if (split)
    return `Parece un split de ${Number(split.toFixed(4))} por 1. El extracto no los apunta, así que lo ajusto yo si me dices que sí`;
  return cuadra === false ? 'No cuadra: falta alguna operación anterior a este extracto' : '';
};

function filaPosicion(row: FilaCuadre, leida: PosicionLeida): Html {
  const { isin, nombre, calculadas, enFoto, cuadra } = row;
  const cobros = leida.rentas;
  const marca = marcaDe(row);
  return fila(esc(nombre), {
    guia: ico(cuadra === false ? 'aviso' : 'check', { tam: 20 }),
    detalle: html`
      ${titulos(calculadas)} de tus operaciones${enFoto !== null && html` · la foto dice ${num(enFoto, 6)}`}
      ${
        cobros.length > 0 &&
        html` · ${esc(cuantos(cobros.length, 'cobro', 'cobros'))} de ${ctsCorto(suma(cobros, r => r.cents))}`
      }
      ${marca && html`<br><span class="urge">${esc(marca)}</span>`}
    `,
    bajo: desplegable(
      html`class="ec-clase" data-isin="${esc(isin)}" aria-label="${esc(`Qué es ${nombre}`)}"`,
      clasesActivo().map(c => [c.id, c.nombre] as const),
      guardadaDe(isin)?.clase ?? leida.clase,
    ),
  });
}

/** What was bought is known, and not what it is worth. */
const faltaLaFoto = ({ csv }: Cartera): Html => html`
  <section class="card alerta">
    <h3>${ico('aviso', { tam: 20 })}Falta el otro documento</h3>
    <p class="hint">
      ${
        !csv &&
        esc(
          'Esto es el certificado de saldo y movimientos: trae lo que compraste y a qué precio, pero no lo que vale hoy. ',
        )
      }Sin el extracto de patrimonio neto las posiciones entran sin valor y el total sale a cero.
    </p>
    <p class="hint">
      Puedes elegir los dos a la vez, o traer este ahora y el otro después: volver a importar actualiza lo que ya hay, no lo duplica.
    </p>
  </section>
`;

function sinOperaciones({ sinOperaciones: suyas }: Cuadre): Html {
  if (!suyas.length) return NADA;
  const una = suyas.length === 1;
  return nota(html`
    ${suyas.length} ${esc(una ? 'posición está' : 'posiciones están')} en la foto y no en las operaciones (${esc(suyas.map(p => p.nombre).join(', '))}): las compraste antes de que empiece este extracto. Las meto con su valor de hoy, pero sin precio de compra no van a dar rentabilidad hasta que lo pongas.
  `);
}

function elDinero(cartera: Cartera, posiciones: readonly PosicionLeida[]): Html {
  const { csv } = cartera;
  if (!csv) return NADA;
  const { entran, repes } = movimientosNuevos(csv);
  const splits = splitsNuevos(cartera).flatMap(split => {
    const leida = posiciones.find(p => p.isin === split.isin);
    const factor = leida && factorDeSplit(leida, split);
    return factor && factor !== 1
      ? `${leida.nombre}: ${num(factor, 2)} por 1 el ${fechaClara(split.fecha)}`
      : [];
  });
  return html`
    <section class="card">
      <h3>${ico('ahorro', { tam: 20 })}Y el dinero de la cuenta</h3>
      <p class="hint">
        El CSV trae también lo que pasa por la cuenta de Trade Republic: ${esc(cuantos(entran.length, 'movimiento', 'movimientos'))}
        ${
          repes.length > 0 && esc(` (y ${repes.length} que ya tenías)`)
        } —lo que metiste, las compras, los dividendos, los intereses y los impuestos—. Entran como cuenta «${esc(nombreCuenta(cuentaDelCsv()))}», y las transferencias se emparejan solas con las de tu banco para no contar el dinero dos veces.
      </p>
      ${
        splits.length > 0 &&
        html`
          <p class="hint">
            ${esc(splits.length === 1 ? 'Y un split que el CSV sí apunta: ' : 'Y splits que el CSV sí apunta: ')}
            ${esc(splits.join(' · '))}. Lo aplico a los lotes de antes de esa fecha, sin tocar los euros.
          </p>
        `
      }
      ${
        csv.ignoradas > 0 &&
        html`
          <p class="hint">
            ${esc(cuantos(csv.ignoradas, 'fila', 'filas'))} de migración de custodia sin efecto: salen y entran el mismo día.
          </p>
        `
      }
    </section>
  `;
}

function laCaja({ ops, csv }: Cartera): Html {
  const { intereses, bonificaciones, impuestos } = ops.caja;
  const partes = [
    intereses && `${ctsCorto(intereses)} de intereses del efectivo`,
    bonificaciones && `${ctsCorto(bonificaciones)} en bonificaciones`,
    impuestos && `${ctsCorto(Math.abs(impuestos))} de impuestos`,
  ].filter(Boolean);
  if (csv || !partes.length) return NADA;
  return html`
    <p class="hint">
      En el extracto hay además ${esc(partes.join(', '))}. No son de ningún valor —son de la cuenta— así que no entran en la cartera. Si los quieres en tus ingresos, apúntalos desde la pestaña del mes.
    </p>
  `;
}

export function hojaPreviCartera() {
  const cartera = V.cartImport;
  if (!cartera) return;
  const { foto, ops, csv } = cartera;
  if (!cartera.pos.length && !csv) return soloFoto(cartera);
  const posiciones = posicionesDe(cartera);
  const cuadre = cuadreDe(cartera, posiciones);
  const hayFoto = foto.posiciones.length > 0;
  hoja(
    'Esto es lo que entiendo',
    `${cuantos(posiciones.length, 'posición', 'posiciones')} · ${cuantos(ops.operaciones.length, 'operación', 'operaciones')}`,
    html`
      ${!hayFoto && posiciones.some(p => !guardadaDe(p.isin)?.cents) && faltaLaFoto(cartera)}
      ${
        hayFoto &&
        (cuadre.todoCuadra
          ? nota(
              html`
                Cuadra todo: los títulos que salen de tus compras y ventas son exactamente los que dice la foto de tu cartera.
              `,
            )
          : aviso(
              'Casi todo cuadra. Lo que no, está marcado abajo con el porqué — puedes importar igual, pero mejor sabiéndolo.',
            ))
      }
      ${
        posiciones.length > 0 &&
        html`
          ${lista(cuadre.filas.map((row, i) => filaPosicion(row, posiciones[i]!)))}
          <p class="hint">
            La clase la propongo por el nombre y acierto casi siempre, pero un ETF puede ser de renta fija y el nombre no lo dice. Corrígela aquí si hace falta: es lo que decide el reparto de riesgo.
          </p>
        `
      }
      ${sinOperaciones(cuadre)}
      ${elDinero(cartera, posiciones)}
      ${
        cuadre.filas.some(row => row.split) &&
        html`<label><input type="checkbox" id="ec-splits" checked> Ajustar los splits que he detectado</label>`
      }
      ${laCaja(cartera)}
      ${bloqueEfectivoBroker(foto)}
      ${
        posiciones.length > 0 &&
        html`
          <p class="hint">
            Los precios en vivo no llegan solos: tu bróker identifica cada valor por ISIN y la fuente de precios usa símbolos. Cuando importes, abre cada posición y ponle el suyo — <code>IWDA.L</code>, <code>SAN.MC</code>, <code>AAPL</code>. Sin símbolo, la posición vale lo que diga la foto.
          </p>
        `
      }
      ${pieFijo(html`<button type="button" class="btn" ${toque('confirmar-cartera')}>Traerlo todo</button>`)}
    `,
  );
}
