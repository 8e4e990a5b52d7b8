// What was understood of a bank statement, and how to read it otherwise.

import {
  $$,
  campo,
  cerrarHoja,
  desplegable,
  fila,
  hoja,
  lista,
  pieFijo,
  plegable,
  rehacerHoja,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import {
  categoriza,
  finalDeIban,
  huellaDe,
  mesDeISO,
  novedades,
  VENTANA_DUPLICADOS,
} from '../../nucleo/dinero/finanzas';
import { type Columnas, leer } from '../../nucleo/documentos/extracto';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import {
  catsGasto,
  cuentaPorId,
  cuentas,
  cuentasConocidas,
  fin,
  movimientos,
  nombreCuenta,
} from '../finanzas/servicios';
import { cuentaDeEtiqueta, elegirCuenta, NUEVA, sinDigitos } from './cuentas';
import { extremo, mesEnFrase, primeros } from './piezas';
import { anotarDocumento, apuntarMovimientos, fechado, nuevosDe, sinExtension, traer } from './remate';
import type { Extracto } from './vista';

type Leido = Extracto['leido'];

const suya = (leido: Leido) => cuentaPorId(cuentaDeEtiqueta(leido.cuenta));
const posibles = (leido: Leido) => (leido.cuenta ? sinDigitos() : cuentasConocidas());

/** Of those accounts, the one that holds most of its rows already; one or two may be chance. */
function dondeYaEsta(leido: Leido): string | undefined {
  let mejor = {
    id: undefined as string | undefined,
    n: Math.max(0, Math.min(2, leido.movimientos.length - 1)),
  };
  for (const { id } of posibles(leido)) {
    const suyos = movimientos().filter(m => m.cuenta === id);
    const n = novedades(suyos, leido.movimientos, { dias: VENTANA_DUPLICADOS }).repes.length;
    if (n > mejor.n) mejor = { id, n };
  }
  return mejor.id;
}

/** A statement as it was read, with the account that it speaks of. */
export const extractoDe = (leido: Leido, texto: string | null, fichero: File | null): Extracto => ({
  ...{ leido, texto, fichero },
  cuenta: suya(leido)?.id ?? dondeYaEsta(leido) ?? leido.cuenta ?? '',
});

/** Whether the user has to say whose movements these are: the document does not, or nobody has noted its digits. */
export const sinCuenta = ({ leido }: Extracto): boolean =>
  !suya(leido) && (!leido.cuenta || sinDigitos().length > 0);

export const elegirSuCuenta = (atributos: Html, { leido, cuenta }: Extracto): Html =>
  leido.cuenta
    ? elegirCuenta(
        atributos,
        `Crear una cuenta nueva (${leido.cuenta})`,
        cuenta === leido.cuenta ? '' : cuenta,
        posibles(leido),
      )
    : elegirCuenta(atributos, 'No lo sé', cuenta, [
        ...posibles(leido),
        { id: NUEVA, nombre: 'Crear una cuenta nueva' },
      ]);
export const ponSuCuenta = (extracto: Extracto, elegida: string) => {
  extracto.cuenta = elegida || (extracto.leido.cuenta ?? '');
};

/** The stored rows of this statement that have no account yet. */
function sueltos({ leido, cuenta }: Extracto) {
  if (!cuenta) return [];
  const libres = movimientos().filter(m => !m.cuenta && !m.provisional && !m.padre);
  return leido.movimientos.flatMap(fila => {
    const i = libres.findIndex(
      m =>
        m.fecha === fila.fecha && m.cents === fila.cents && huellaDe(m.concepto) === huellaDe(fila.concepto),
    );
    return i < 0 ? [] : libres.splice(i, 1);
  });
}

/** Whether there is something to note although no row is new: whose they are. */
const hayCuentaQueApuntar = (extracto: Extracto): boolean => {
  const elegida = cuentaPorId(extracto.cuenta);
  return sueltos(extracto).length > 0 || (!!extracto.leido.cuenta && !!elegida && !finalDeIban(elegida));
};

/** The chosen account, made or with the digits of the document from now on. */
function asegurar({ leido, cuenta }: Extracto): string {
  if (cuenta === NUEVA) {
    const nombres = new Set(cuentas().map(c => c.nombre));
    let [nombre, n] = ['Cuenta', 1];
    while (nombres.has(nombre)) nombre = `Cuenta ${++n}`;
    const nueva = { id: idNuevo('ct'), nombre };
    S.fin.cuentas = [...cuentas(), nueva];
    return nueva.id;
  }
  const elegida = cuentaPorId(cuenta);
  if (elegida && !finalDeIban(elegida) && /\d{4}$/.test(leido.cuenta ?? ''))
    elegida.iban = leido.cuenta!.slice(-4);
  return cuenta;
}

const COLUMNAS = [
  ['fecha', 'La fecha'],
  ['concepto', 'El concepto'],
  ['importe', 'El importe'],
  ['debe', 'Lo que sale (debe)'],
  ['haber', 'Lo que entra (haber)'],
] as const;

/** Which column of the table is what, as read and to be corrected. */
function columnas({ cabecera, cols }: Extracto['leido'], abierto: boolean): Html {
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
        <button type="button" class="btn suave ancho" ${toque('remapear-extracto')}>Volver a mirar</button>
      </div>
    `,
  });
}

function deDonde({ leido, cuenta }: Extracto): string {
  if (!leido.pdf) return '';
  const suya = cuenta ? nombreCuenta(cuenta) : '';
  return ` · ${[leido.banco, suya].filter(Boolean).join(' ') || 'extracto en PDF'}`;
}

function resumen(extracto: Extracto, entran: Extracto['leido']['movimientos'], repes: number): Html {
  const { desde, hasta, descartadas = [] } = extracto.leido;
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
        descartadas.length > 0 &&
          fila(
            esc(cuantos(descartadas.length, 'línea que no he sabido leer', 'líneas que no he sabido leer')),
            {
              detalle: esc(descartadas.slice(0, 2).join(' · ').slice(0, 90)),
            },
          ),
      ])}
    </section>
    <section><h3 class="grupo">Los primeros, para que los mires</h3>${primeros(entran)}</section>
  `;
}

function pinta(extracto: Extracto) {
  const { leido, cuenta } = extracto;
  const { entran, repes } = nuevosDe(leido.movimientos, cuenta);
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
          html`Así no se mezcla con otra, y lo que pasas de una cuenta a otra no cuenta como gasto.`,
        )
      }
      ${
        n
          ? resumen(extracto, entran, repes.length)
          : html`
            <p class="hint">
              No hay nada nuevo que importar.${repes.length > 0 && esc(' Todo lo del fichero ya estaba.')}
            </p>
          `
      }
      ${leido.cabecera.length > 0 && extracto.texto !== null ? columnas(leido, !n) : NADA}
      ${
        !n &&
        hayCuentaQueApuntar(extracto) &&
        pieFijo(html`
          <button type="button" class="btn" ${toque('confirmar-importe')}>Apuntarlos en esa cuenta</button>
        `)
      }
      ${
        n > 0 &&
        html`
          <p class="hint">Si las fechas o los importes no cuadran, no importes: dilo arriba y lo miramos.</p>
          ${pieFijo(html`
  <button type="button" class="btn" ${toque('confirmar-importe')}>
    ${esc(n === 1 ? 'Importar el movimiento' : `Importar los ${n}`)}
  </button>
`)}
        `
      }
    `,
  );
}

export function hojaPrevisualizar(extracto: Extracto, imponer?: Columnas) {
  V.finImport = imponer
    ? { ...extracto, leido: leer(extracto.texto, { columnas: imponer, sep: extracto.leido.sep }) }
    : extracto;
  pinta(V.finImport);
}

function remapear() {
  if (!V.finImport) return;
  const cols: Columnas = {};
  for (const { value, dataset } of $$<HTMLSelectElement>('#hoja [data-columna]'))
    if (value) cols[dataset.columna as keyof Columnas] = Number(value);
  if (cols.fecha === undefined) return toast('Dime al menos cuál es la fecha');
  if (cols.importe === undefined && cols.debe === undefined && cols.haber === undefined)
    return toast('Dime cuál es el importe, o el debe y el haber');
  hojaPrevisualizar(V.finImport, cols);
}

/** Adds a statement to the ledger and to the documents. */
export function apuntarExtracto(extracto: Extracto, entran: Extracto['leido']['movimientos']) {
  const { leido, fichero } = extracto;
  const deNadie = sueltos(extracto);
  const cuenta = asegurar(extracto);
  for (const m of deNadie) m.cuenta = cuenta;
  apuntarMovimientos(entran, cuenta);
  anotarDocumento(
    'extracto',
    { ...fechado(leido.hasta, entran), cuenta: cuenta || sinExtension(fichero), n: entran.length },
    fichero,
  );
  return cuenta;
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
  const { entran } = nuevosDe(extracto.leido.movimientos, extracto.cuenta);
  if (!entran.length && !hayCuentaQueApuntar(extracto)) {
    cerrarHoja();
    toast('No había nada nuevo');
    return;
  }
  const cerrados = enMesesCerrados(entran);
  traer('importar el extracto', () => apuntarExtracto(extracto, entran));
  V.finImport = null;
  cerrarHoja();
  const n = entran.length
    ? cuantos(entran.length, 'movimiento importado', 'movimientos importados')
    : 'Apuntado de qué cuenta es';
  toast(n + cerrados, { conDeshacer: true });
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
