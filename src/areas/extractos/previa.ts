// What was understood of a bank statement, and how to read it otherwise.

import {
  $$,
  boton,
  botonGuardar,
  campo,
  cerrarHoja,
  desplegable,
  fila,
  grave,
  hoja,
  lista,
  pieFijo,
  plegable,
  rehacerHoja,
  toast,
  toque,
  V,
} from '../../cascara';
import { categoriza, mesDeISO } from '../../nucleo/dinero/finanzas';
import { type Columnas, leer, saldoFinal } from '../../nucleo/documentos/extracto';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import { catsGasto, cuentaPorId, fin, nombreCuenta, ponerSaldo } from '../finanzas/servicios';
import { juntarDebito } from './debito';
import {
  apartarLosDeOtra,
  asegurar,
  elegirSuCuenta,
  extractoDe,
  hayCuentaQueApuntar,
  parecenCompras,
  ponSuCuenta,
  sinCuenta,
} from './deQuien';
import { esNueva, filasDe } from './parecida';
import { extremo, filaIlegibles, primeros } from './piezas';
import { anotarDocumento, apuntarMovimientos, fechado, nuevosDe, sinExtension, traer } from './remate';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

/** What was done when no row was new. */
export const DE_QUIEN_ES = 'Cuenta apuntada; no había movimientos nuevos';

const COLUMNAS = [
  ['fecha', 'La fecha'],
  ['concepto', 'El concepto'],
  ['importe', 'El importe'],
  ['debe', 'Lo que sale (debe)'],
  ['haber', 'Lo que entra (haber)'],
] as const;

/** Which column of the table is what, as read and to be corrected. */
function columnas({ cabecera, cols }: Leido, abierto: boolean): Html {
  const opciones = [
    ['', '— ninguna —'] as const,
    ...cabecera.map((celda, i) => [i, celda.trim() || `columna ${i + 1}`] as const),
  ];
  const [fecha, concepto, entero, debe, haber] = COLUMNAS.map(([clave, nombre]) =>
    campo(
      `ex-col-${clave}`,
      nombre,
      desplegable(
        html`id="${esc(`ex-col-${clave}`)}" data-columna="${esc(clave)}"`,
        opciones,
        cols[clave] ?? '',
      ),
    ),
  );
  return plegable({
    clave: abierto ? 'ex-columnas-nada' : 'ex-columnas',
    etiqueta: abierto ? 'Dime tú qué columna es cada cosa' : '¿No cuadran las fechas o los importes?',
    abierto,
    html: html`
      <div class="pila">
        <p class="hint">
          Cada banco exporta a su manera. Si lo ha entendido mal, dile cuál es cuál y vuelve a mirar.
        </p>
        ${[fecha, concepto, entero]}
        <p class="hint">
          Si tu banco separa el dinero que entra y el que sale en dos columnas, deja el importe en «ninguna» y rellena estas dos:
        </p>
        ${[debe, haber]}
        ${boton('Volver a mirar', toque('remapear-extracto'), { clase: 'suave ancho' })}
      </div>
    `,
  });
}

function deDonde({ leido, cuenta }: Extracto): string {
  const nombre = cuenta && !esNueva(cuenta) ? nombreCuenta(cuenta) : '';
  const texto = [leido.banco, nombre].filter(Boolean).join(' ') || (leido.pdf ? 'extracto en PDF' : '');
  return texto && ` · ${texto}`;
}

function resumen(extracto: Extracto, entran: Extracto['leido']['movimientos'], repes: number): Html {
  const { desde, hasta, descartadas } = extracto.leido;
  const cats = catsGasto();
  const sinClasificar = entran.filter(m => categoriza(m, fin().reglas, cats).de === 'nada').length;
  const dias = [...new Set([desde, hasta])].flatMap(dia => (dia ? extremo(dia) : [])).join(' a ');
  return html`
    <section class="card">
      ${lista([
        fila(esc(cuantos(entran.length, 'movimiento', 'movimientos')), {
          detalle: esc(dias + deDonde(extracto)),
        }),
        repes > 0 &&
          fila(esc(cuantos(repes, 'repetido', 'repetidos')), {
            detalle: esc('Ya los tenías: no se vuelven a meter'),
          }),
        sinClasificar > 0 &&
          fila(html`${sinClasificar} sin clasificar`, {
            detalle: esc('Los podrás colocar de uno en uno después'),
          }),
        filaIlegibles(descartadas),
      ])}
    </section>
    <section><h3 class="grupo">Los primeros, para que los mires</h3>${primeros(entran)}</section>
  `;
}

/** Why nothing would come in: it was all there, or it could not be read. */
function nadaNuevo({ movimientos, descartadas }: Leido): Html {
  const n = descartadas.length;
  if (movimientos.length || !n)
    return html`
      <p class="hint">
        No hay nada nuevo que importar.${movimientos.length > 0 && esc(' Todo lo del fichero ya estaba.')}
      </p>
      ${n > 0 && lista([filaIlegibles(descartadas)])}
    `;
  return html`
    <section class="card alerta">
      <h3>
        ${esc(n === 1 ? 'No he sabido leer su única línea' : `No he sabido leer ninguna de las ${n} líneas`)}
      </h3>
      ${lista(descartadas.slice(0, 2).map(linea => fila(esc(linea.slice(0, 90)))))}
      <p class="hint">Necesito la fecha y el importe, en euros.</p>
    </section>
  `;
}

function pinta(extracto: Extracto) {
  const { leido, cuenta, supuesta } = extracto;
  const { entran, repes } = nuevosDe(filasDe(extracto), cuenta, { supuesta });
  const n = entran.length;
  hoja(
    'Esto es lo que he entendido',
    `${n} para importar${repes.length ? ` · ${repes.length} ya los tenías` : ''}`,
    html`
      ${
        sinCuenta(extracto) &&
        campo(
          'ex-cuenta',
          '¿De qué cuenta es?',
          elegirSuCuenta(html`id="ex-cuenta"`, extracto),
          parecenCompras(extracto) ||
            html`Así no se mezcla con otra, y lo que pasas de una cuenta a otra no cuenta como gasto.`,
        )
      }
      ${n ? resumen(extracto, entran, repes.length) : nadaNuevo(leido)}
      ${leido.cabecera.length > 0 && extracto.texto !== null ? columnas(leido, !n) : NADA}
      ${
        !n &&
        hayCuentaQueApuntar(extracto) &&
        botonGuardar(toque('confirmar-importe'), 'Apuntarlos en esa cuenta')
      }
      ${
        n > 0 &&
        html`
          <p class="hint">Si las fechas o los importes no cuadran, no importes: dilo arriba y lo miramos.</p>
          ${pieFijo(boton(n === 1 ? 'Importar el movimiento' : `Importar los ${n}`, toque('confirmar-importe')))}
        `
      }
    `,
  );
}

/** Read by other columns it may be of another account, unless it was given one that is there. */
function releido({ texto, fichero, leido, cuenta, supuesta }: Extracto, columnas: Columnas): Extracto {
  const otro = extractoDe(leer(texto, { columnas, sep: leido.sep }), texto, fichero);
  return cuentaPorId(cuenta) ? { ...otro, cuenta, supuesta } : otro;
}

export function hojaPrevisualizar(extracto: Extracto, imponer?: Columnas) {
  V.finImport = imponer ? releido(extracto, imponer) : extracto;
  pinta(V.finImport);
}

function remapear() {
  if (!V.finImport) return;
  const cols: Columnas = {};
  for (const { value, dataset } of $$<HTMLSelectElement>('#hoja [data-columna]'))
    if (value) cols[dataset.columna as keyof Columnas] = Number(value);
  if (cols.fecha === undefined) return grave('Dime al menos cuál es la fecha', 'ex-col-fecha');
  if (cols.importe === undefined && cols.debe === undefined && cols.haber === undefined)
    return grave('Dime cuál es el importe, o el debe y el haber', 'ex-col-importe');
  hojaPrevisualizar(V.finImport, cols);
}

/** Adds a statement to the ledger and to the documents: how many movements were new, and whose they are. */
export function apuntarExtracto(extracto: Extracto): { n: number; cuenta: string } {
  const { leido, texto, fichero, supuesta } = extracto;
  const cuenta = asegurar(extracto);
  const filas = filasDe({ leido, cuenta });
  juntarDebito(filas, cuenta);
  // Its digits may have brought the account more of what the statement tells.
  const { entran } = nuevosDe(filas, cuenta, { supuesta });
  apuntarMovimientos(entran, cuenta);
  // Where an account is among what one has, each statement that tells its balance keeps it up to date.
  const seTiene = fin().posiciones?.some(pos => pos.cuenta === cuenta && !pos.cerrada);
  const saldo = seTiene && texto ? saldoFinal(texto, leido, hoyISO()) : null;
  if (saldo) ponerSaldo(cuenta, saldo.iso, saldo.cents);
  anotarDocumento(
    'extracto',
    { ...fechado(leido.hasta, entran), cuenta: cuenta || sinExtension(fichero), n: entran.length },
    fichero,
  );
  return { n: entran.length, cuenta };
}

/** The closed months that new movements fall in: they come in all the same. */
function enMesesCerrados(entran: readonly { fecha: string }[]): string {
  const meses = new Set(entran.map(m => mesDeISO(m.fecha)).filter(mes => fin().cierres?.[mes]?.cerrado));
  if (!meses.size) return '';
  const [mes = ''] = meses;
  return meses.size === 1
    ? `; uno o más caen en ${mesEnFrase(mes)}, que ya habías dado por cerrado`
    : '; algunos caen en meses que ya habías dado por cerrados';
}

function confirmar() {
  const extracto = V.finImport;
  if (!extracto) return;
  const { entran } = nuevosDe(filasDe(extracto), extracto.cuenta, extracto);
  if (!entran.length && !hayCuentaQueApuntar(extracto)) {
    cerrarHoja();
    toast('No había nada nuevo');
    return;
  }
  const cerrados = enMesesCerrados(entran);
  const { n } = traer('importar el extracto', () => {
    apartarLosDeOtra(extracto);
    return apuntarExtracto(extracto);
  });
  V.finImport = null;
  cerrarHoja();
  const hecho = n ? cuantos(n, 'movimiento importado', 'movimientos importados') : DE_QUIEN_ES;
  toast(hecho + cerrados, { conDeshacer: true });
}

export const acciones = { 'remapear-extracto': remapear, 'confirmar-importe': confirmar };

export const cambios = [
  {
    campo: '#ex-cuenta',
    al: ({ value }: HTMLInputElement) => {
      const extracto = V.finImport;
      if (!extracto) return;
      ponSuCuenta(extracto, value);
      rehacerHoja(() => pinta(extracto));
    },
  },
];
