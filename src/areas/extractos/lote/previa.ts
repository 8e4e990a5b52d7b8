// What was understood of many files, and bringing it all in.

import {
  boton,
  campo,
  cerrarHoja,
  cuandoHojaLibre,
  fila,
  hoja,
  lista,
  pieFijo,
  rehacerHoja,
  toast,
  toque,
  V,
} from '../../../cascara';
import { ico } from '../../../iconos';
import { mesDeISO, nombreMesLargo, suma } from '../../../nucleo/dinero/finanzas';
import { nombreTipoNomina } from '../../../nucleo/dinero/nominas';
import { fechaClara } from '../../../nucleo/fechas';
import { cts, cuantos, esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { nombreCuenta } from '../../finanzas/servicios';
import { apuntarNominaLeida } from '../../nominas/servicios';
import { prepararCsvTR } from '../cartera/leer';
import {
  elegirCuentaDelSaldo,
  nombreCuentaBanco,
  nombreDelSaldo,
  nuevosDeCuenta,
  traerDeCuenta,
  traerSaldo,
} from '../cuenta';
import {
  apartarLosDeOtra,
  elegirSuCuenta,
  hayCuentaQueApuntar,
  parecenCompras,
  ponSuCuenta,
  sinCuenta,
} from '../deQuien';
import { fichaPorVenir } from '../fichas';
import { filasDe } from '../parecida';
import { delAl, largo, yaEstaban } from '../piezas';
import { apuntarExtracto, DE_QUIEN_ES } from '../previa';
import { nuevosDe, type Reparto, traer } from '../remate';
import { type PrevioTarjeta, previoTarjeta, traerTarjeta } from '../tarjeta';
import type { DeSaldo, DeTarjeta, Lote } from '../vista';
import { documentosDe } from './leer';
import { cuentasNuevas } from './nuevas';

type Nuevo = Pick<Movimiento, 'fecha' | 'concepto' | 'cents'>;

interface Previo {
  extractos: Reparto<Nuevo>[];
  cuentas: Reparto<Nuevo>[];
  tarjetas: PrevioTarjeta[];
  entran: readonly Movimiento[];
}

/** What each document would bring once those before it are in. */
function previoDe(lote: Lote): Previo {
  const yaEntran: Movimiento[] = [];
  const cuenta = <R extends Reparto<Nuevo>>(reparto: R, cuenta: string): R => {
    for (const m of reparto.entran)
      yaEntran.push({ ...m, id: '', origen: 'extracto', ...(cuenta && { cuenta }) });
    return reparto;
  };
  const nuevas = cuentasNuevas(lote.extractos);
  const extractos = lote.extractos.map(e => {
    const suya = nuevas.get(e) ?? e.cuenta;
    return cuenta(
      nuevosDe<Nuevo & { concepto: string }>(filasDe(e), suya, { yaEntran, supuesta: e.supuesta }),
      suya,
    );
  });
  const cuentas = lote.cuentas.map(c =>
    cuenta(nuevosDeCuenta(c, yaEntran), c.cuenta || nombreCuentaBanco(c.c)),
  );
  const tarjetas = lote.tarjetas.map(t => cuenta(previoTarjeta(t.tj, yaEntran), fichaPorVenir(t.tj)));
  return { extractos, cuentas, tarjetas, entran: yaEntran };
}

const meses = (movs: readonly Nuevo[]): string => {
  const ordenados = movs.map(m => mesDeISO(m.fecha)).sort();
  const [primero, ultimo] = [ordenados[0], ordenados.at(-1)];
  if (!primero || !ultimo) return '';
  return ` · ${primero === ultimo ? mesEnFrase(primero) : `${mesEnFrase(primero)} a ${mesEnFrase(ultimo)}`}`;
};

const grupo = (titulo: string, filas: readonly (Html | false)[]): Html | false =>
  filas.some(Boolean) &&
  html`
    <section class="card"><h3>${esc(titulo)} (${filas.filter(Boolean).length})</h3>${lista(filas)}</section>
  `;

const filaNomina = ({ nom, fichero }: Lote['nominas'][number]): Html => {
  const [duda, ...mas] = nom.dudas ?? [];
  const titulo = [nombreTipoNomina(nom.tipo), nom.mes && nombreMesLargo(nom.mes)].filter(Boolean);
  return fila(esc(titulo.join(' · ')), {
    guia: ico('trabajo', { tam: 20 }),
    detalle: html`
      ${esc(nom.clase || nom.empresa || fichero.name)}
      ${
        duda &&
        html`
          <br>
          <span class="urge">${esc(mayuscula(duda) + (mas.length ? ` · y ${mas.length} más` : ''))}</span>
        `
      }
    `,
    fin: html`<b class="importe entra">${cts(nom.netoCents)}</b>`,
  });
};

const filaExtracto = (
  nombre: string,
  { entran, repes }: Reparto<Nuevo>,
  { sinLeer = 0, bajo }: { sinLeer?: number; bajo?: Html | false } = {},
): Html => {
  const que = [
    cuantos(entran.length, 'movimiento nuevo', 'movimientos nuevos'),
    repes.length && cuantos(repes.length, 'repetido que no entra', 'repetidos que no entran'),
    sinLeer && cuantos(sinLeer, 'línea que no he sabido leer', 'líneas que no he sabido leer'),
  ];
  return fila(esc(nombre), {
    guia: ico('buzon', { tam: 20 }),
    detalle: esc(que.filter(Boolean).join(' · ') + meses(entran)),
    bajo,
  });
};

interface SaldoLeido {
  nombre: string;
  detalle: string;
  saldo: DeSaldo['cert'];
  /** Whose it is, when the user has to say it. */
  eleccion?: Html | false;
}
/** The balances of the certificates, and those that statements close with. */
function saldosDe({ saldos, cuentas }: Lote): SaldoLeido[] {
  const nuevas = new Map(cuentas.filter(c => !c.cuenta).map(({ c }) => [c.cuenta, nombreCuentaBanco(c)]));
  return [
    ...saldos.map((s, i): SaldoLeido => {
      const nueva = s.cuenta ? undefined : s.cert.iban && nuevas.get(s.cert.iban);
      if (nueva)
        return { nombre: nueva, detalle: ' · la cuenta es nueva: la creo con el extracto', saldo: s.cert };
      return {
        nombre: nombreDelSaldo(s),
        detalle: s.cuenta ? '' : ' · no sé de qué cuenta es: la apuntaré como cuenta nueva',
        saldo: s.cert,
        eleccion: elegirCuentaDelSaldo(
          html`id="lote-saldo-${i}" data-saldo="${i}" aria-label="¿De qué cuenta es?"`,
          s,
        ),
      };
    }),
    ...cuentas.flatMap(({ c, cuenta }): SaldoLeido[] =>
      c.saldoFinal === null || !c.fechaSaldo
        ? []
        : [
            {
              nombre: cuenta ? nombreCuenta(cuenta) : nombreCuentaBanco(c),
              detalle: cuenta ? '' : ' · la cuenta es nueva: la creo con el extracto',
              saldo: { tipo: 'saldo', iban: c.cuenta, fecha: c.fechaSaldo, cents: c.saldoFinal },
            },
          ],
    ),
  ];
}

const filaSaldo = ({ nombre, detalle, saldo, eleccion }: SaldoLeido): Html =>
  fila(esc(nombre), {
    bajo: eleccion,
    guia: ico('ahorro', { tam: 20 }),
    detalle: esc(fechaClara(saldo.fecha) + detalle),
    fin: html`<b class="importe">${cts(saldo.cents)}</b>`,
  });

/** What becomes of the bank's charge for the purchases of a card. */
function sobreElRecibo({ tj }: DeTarjeta, { cargo, apartado, consolidable, debito }: PrevioTarjeta): string {
  if (debito) return 'Es de débito: van a la cuenta que las paga, y no cuentan dos veces';
  if (cargo && consolidable)
    return `Y el recibo del ${largo(cargo.fecha)} dejará de contar como gasto: son estas compras`;
  if (cargo)
    return `El recibo del ${largo(cargo.fecha)} lo dejo como está: las compras no suman lo que te cargaron`;
  if (apartado) return `El recibo del ${largo(apartado.fecha)} ya no cuenta como gasto: son estas compras`;
  return tj.dif
    ? 'Cuando llegue el recibo del banco, márcalo desde su ficha para que no cuente dos veces'
    : 'Cuando traigas el recibo del banco lo reconoceré solo';
}

function filaTarjeta(tarjeta: DeTarjeta, previo: PrevioTarjeta): Html {
  const { tj, fichero } = tarjeta;
  const { entran, repes, cargo, consolidable } = previo;
  const recibo = sobreElRecibo(tarjeta, previo);
  return fila(esc(tj.mes ? nombreMesLargo(tj.mes) : fichero?.name), {
    guia: ico('tienda', { tam: 20 }),
    detalle: html`
      ${esc(
        cuantos(entran.length, 'compra nueva', 'compras nuevas') +
          yaEstaban(repes.length).replace('ya estaba', 'que ya estaba') +
          (tj.desde && tj.hasta ? ` · ${delAl(tj.desde, tj.hasta)}` : ''),
      )}
      <br>
      ${cargo && !consolidable ? html`<span class="urge">${esc(recibo)}</span>` : esc(recibo)}
      ${tj.dudas.map(duda => html`<br><span class="urge">${esc(duda)}</span>`)}
    `,
    fin: html`<b class="importe">${cts(tj.importeCents ?? tj.suma)}</b>`,
  });
}

function pinta(lote: Lote) {
  const previo = previoDe(lote);
  const saldos = saldosDe(lote);
  const { nominas, cartera, fallos } = lote;
  const n = previo.entran.length;
  const hayNuevo = n + nominas.length + saldos.length > 0 || lote.extractos.some(hayCuentaQueApuntar);
  const partes = [
    n && ` · ${cuantos(n, 'movimiento', 'movimientos')}`,
    nominas.length && ` y ${cuantos(nominas.length, 'nómina', 'nóminas')}`,
    saldos.length && ` y ${cuantos(saldos.length, 'saldo', 'saldos')}`,
  ].filter(Boolean);
  hoja(
    'Qué he entendido',
    cuantos(documentosDe(lote), 'fichero leído', 'ficheros leídos'),
    html`
      ${grupo('Nóminas', nominas.map(filaNomina))}
      ${grupo('Extractos', [
        ...lote.extractos.map((e, i) =>
          filaExtracto(e.fichero?.name ?? '', previo.extractos[i]!, {
            sinLeer: e.leido.descartadas.length,
            bajo:
              sinCuenta(e) &&
              campo(
                `lote-cuenta-${i}`,
                '¿De qué cuenta es?',
                elegirSuCuenta(html`id="lote-cuenta-${i}" data-extracto="${i}"`, e),
                parecenCompras(e),
              ),
          }),
        ),
        ...lote.cuentas.map((c, i) => filaExtracto(c.fichero?.name ?? '', previo.cuentas[i]!)),
      ])}
      ${grupo('Certificados de saldo', saldos.map(filaSaldo))}
      ${grupo(
        'Tarjeta de crédito',
        lote.tarjetas.map((t, i) => filaTarjeta(t, previo.tarjetas[i]!)),
      )}
      ${
        cartera &&
        html`
          <p class="hint">
            Y ${esc(cartera.fichero.name)} es del bróker: ese va por su propio importador, que sabe de compras y de ventas. Lo abro después.
          </p>
        `
      }
      ${
        fallos.length > 0 &&
        html`
          <section class="card alerta">
            <h3>No he podido con estos</h3>
            ${lista(fallos.map(fallo => fila(esc(fallo))))}
          </section>
        `
      }
      ${
        hayNuevo
          ? html`
            <p class="hint">
              Las nóminas se apuntan con lo que he leído del PDF; después puedes corregir cualquiera desde su ficha. Nada de esto ha salido del móvil.
            </p>
          `
          : html`<p class="hint">No hay nada nuevo que traer.</p>`
      }
      ${(hayNuevo || cartera) && pieFijo(boton(`Traerlo todo${partes.join('')}`, toque('confirmar-lote')))}
    `,
  );
}

export function hojaPrevisualizarLote(lote: Lote) {
  V.finLote = lote;
  pinta(lote);
}

interface Traido {
  movs: number;
  /** Statements without anything new, of which it is now known whose they are. */
  atados: number;
  nominas: number;
  saldos: number;
  compras: number;
  recibos: number;
}

/** In this order: each kind finds what those before it brought, such as a salary or the charge of a card. */
function traeTodo(lote: Lote): Traido {
  const antes = saldosDe(lote).length;
  let movs = 0;
  let atados = 0;
  const nuevas = cuentasNuevas(lote.extractos);
  const creadas = new Map<string, string>();
  for (const extracto of lote.extractos) {
    const nueva = nuevas.get(extracto);
    if (nueva) extracto.cuenta = creadas.get(nueva) ?? extracto.cuenta;
    if (
      !nuevosDe(filasDe(extracto), extracto.cuenta, extracto).entran.length &&
      !hayCuentaQueApuntar(extracto)
    )
      continue;
    const { n, cuenta } = apuntarExtracto(extracto);
    if (nueva) creadas.set(nueva, cuenta);
    movs += n;
    if (!n) atados++;
  }
  lote.extractos.forEach(apartarLosDeOtra);
  for (const cuenta of lote.cuentas) movs += traerDeCuenta(cuenta);
  for (const { nom, fichero } of lote.nominas) apuntarNominaLeida(nom, fichero);
  lote.saldos.forEach(traerSaldo);
  const tarjetas = lote.tarjetas.map(traerTarjeta);
  return {
    movs,
    atados,
    nominas: lote.nominas.length,
    saldos: antes,
    compras: suma(tarjetas, t => t.n),
    recibos: tarjetas.filter(t => t.consolidado).length,
  };
}

function textoDe({ movs, atados, nominas, saldos, compras, recibos }: Traido): string {
  const partes = [
    movs && cuantos(movs, 'movimiento', 'movimientos'),
    nominas && cuantos(nominas, 'nómina', 'nóminas'),
    saldos && cuantos(saldos, 'saldo', 'saldos'),
    compras && cuantos(compras, 'compra de la tarjeta', 'compras de la tarjeta'),
  ].filter(Boolean);
  if (!partes.length && !recibos) return atados ? DE_QUIEN_ES : 'No había nada nuevo';
  const genero = movs || saldos ? 'o' : 'a';
  const numero = movs + nominas + saldos + compras > 1 ? 's' : '';
  const recibo =
    recibos === 1
      ? '. Y el recibo de la tarjeta ya no cuenta como gasto'
      : recibos
        ? `. Y ${recibos} recibos de la tarjeta ya no cuentan como gasto`
        : '';
  return `${partes.join(' y ')} importad${genero}${numero}${recibo}`;
}

function confirmar() {
  const lote = V.finLote;
  if (!lote) return;
  V.finLote = null;
  const traido = traer('traer los ficheros', () => traeTodo(lote));
  cerrarHoja();
  toast(textoDe(traido), { conDeshacer: true });
  const { cartera } = lote;
  // At once, a second tap would fall on the button of the sheet that opens.
  if (cartera) setTimeout(() => cuandoHojaLibre(() => prepararCsvTR(cartera.texto)), 400);
}

export const acciones = { 'confirmar-lote': confirmar };

export const cambios = [
  {
    campo: 'select[data-saldo]',
    al: ({ value, dataset }: HTMLInputElement) => {
      const lote = V.finLote;
      const saldo = lote?.saldos[Number(dataset.saldo)];
      if (!lote || !saldo) return;
      saldo.cuenta = value;
      rehacerHoja(() => pinta(lote));
    },
  },
  {
    campo: 'select[data-extracto]',
    al: ({ value, dataset }: HTMLInputElement) => {
      const lote = V.finLote;
      const extracto = lote?.extractos[Number(dataset.extracto)];
      if (!lote || !extracto) return;
      ponSuCuenta(extracto, value);
      rehacerHoja(() => pinta(lote));
    },
  },
];
