// Naming an account, its balance on a day, and taking it away or joining it to another.

import {
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoDia,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  toast,
  toque,
} from '../../../cascara';
import { loQueCuelga } from '../../../nucleo/dinero/finanzas';
import { fechaClara } from '../../../nucleo/fechas';
import { cts, cuantos, esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import type { Cuenta } from '../../../nucleo/tipos/dinero';
import {
  apartarLiquidaciones,
  CON_MOVIMIENTOS,
  cambiar,
  contarSaldo,
  cuentasConocidas,
  eraTarjeta,
  fin,
  movimientosTodos,
  noEraTarjeta,
  ponerSaldo,
  quitarCuenta,
  registrarCuenta,
} from '../../finanzas/servicios';
import { centsEscritos, diaEscrito, esFuturo } from '../campos';

const conocida = (id: string | undefined): Cuenta | undefined => cuentasConocidas().find(c => c.id === id);
const nombreDe = (cuenta: Cuenta): string => cuenta.nombre || cuenta.id;

function hojaCuenta(titulo: string, sub: string, cuenta?: Cuenta) {
  hoja(
    titulo,
    sub,
    html`
      ${campoTexto('cu-nombre', 'Cómo se llama', cuenta?.nombre, 'Corriente, Ahorro, Tarjeta…')}
      ${campoTexto('cu-iban', 'IBAN o los cuatro últimos (opcional)', cuenta?.iban, '···3456')}
      <p class="hint">
        Los cuatro últimos son lo único que sabe el lector del extracto en PDF: con ellos, lo que importes se ata solo a esta cuenta.
      </p>
      ${
        cuenta &&
        !cuenta.suelta &&
        botonQuitar('Quitarla de la lista', toque('quitar-cuenta-abrir', { id: cuenta.id }))
      }
      ${botonGuardar(toque('guardar-cuenta', { id: cuenta?.id }))}
    `,
  );
}

function guardarCuenta({ id }: Ctx) {
  const [nombre, iban] = [escrito('cu-nombre'), escrito('cu-iban')];
  if (!nombre) return grave('Ponle un nombre', 'cu-nombre');
  cambiar(
    'la cuenta',
    () => registrarCuenta(id ?? idNuevo('cu'), { nombre, iban: iban || undefined }),
    CON_MOVIMIENTOS,
  );
  cerrarHoja();
  toast('Guardada', { conDeshacer: true });
}

function cambiarTipo({ id }: Ctx) {
  const cuenta = conocida(id);
  if (!cuenta) return;
  if (cuenta.suelta) return grave('Ponle antes un nombre');
  const credito = cuenta.tipo !== 'credito';
  const noCuadran = cambiar('cambiar el tipo de cuenta', () => {
    registrarCuenta(cuenta.id, { nombre: nombreDe(cuenta), tipo: credito ? 'credito' : undefined });
    contarSaldo(cuenta.id);
    if (!credito) return noEraTarjeta(cuenta.id);
    eraTarjeta(cuenta.id);
    return apartarLiquidaciones();
  });
  toast(
    credito
      ? noCuadran?.has(cuenta.id)
        ? 'Sus cargos son los gastos de verdad. Mira en Flujo la liquidación: no suma lo mismo'
        : 'Sus cargos son los gastos de verdad; la liquidación deja de contar'
      : 'Vuelve a contar como una cuenta corriente',
    { conDeshacer: true },
  );
}

function hojaSaldo({ id }: Ctx) {
  hoja(
    'Apuntar el saldo',
    conocida(id)?.nombre || id || 'Una cuenta',
    html`
      ${campoNumero({ id: 'sa-cents', etiqueta: 'Cuánto hay', unidad: '€', conSigno: true })}
      ${campoDia('sa-dia', 'A qué día')}
      <p class="hint">
        El saldo del día que cierra el extracto es el que sirve para cuadrar el mes. Si ya hay uno de ese día, se sustituye.
      </p>
      ${botonGuardar(toque('guardar-saldo', { id }))}
    `,
  );
}

function guardarSaldo({ id }: Ctx) {
  const [cents, dia] = [centsEscritos('sa-cents'), diaEscrito('sa-dia')];
  if (cents === null || !dia || !id)
    return grave('Falta el importe o el día', cents === null ? 'sa-cents' : 'sa-dia');
  if (esFuturo('sa-dia')) return;
  cambiar('el saldo', () => ponerSaldo(id, dia, cents));
  cerrarHoja();
  toast(`${cts(cents)} el ${fechaClara(dia)}`, { conDeshacer: true });
}

type Cuelga = ReturnType<typeof loQueCuelga>;
const enMovimientos = (n: number) => cuantos(n, 'movimiento', 'movimientos');

function loQueSeVa({ movimientos, saldos }: Cuelga): Html {
  if (movimientos)
    return html`
      <section class="pila">
        <h3 class="grupo">O quitarla y ya está</h3>
        <p class="hint">
          <b>${esc(movimientos === 1 ? 'El movimiento se queda' : `Los ${movimientos} movimientos se quedan`)}</b>: son hechos de tu banco y no dejan de haber pasado porque quites la cuenta. Lo que pierden es el nombre — seguirán contando igual en todos los totales.${
            saldos > 0 &&
            esc(
              saldos === 1
                ? ' El saldo apuntado sí se va con ella.'
                : ` Los ${saldos} saldos apuntados sí se van con ella.`,
            )
          }
        </p>
      </section>
    `;
  return saldos
    ? html`
      <p class="hint">
        ${esc(saldos === 1 ? 'Su saldo apuntado se va con ella.' : `Sus ${saldos} saldos apuntados se van con ella.`)}
      </p>
    `
    : NADA;
}

function hojaQuitarCuenta({ id }: Ctx) {
  const cuenta = conocida(id);
  if (!cuenta) return;
  const cuelga = loQueCuelga({ ...fin(), movimientos: movimientosTodos() }, cuenta.id);
  const { movimientos, saldos, documentos } = cuelga;
  const otras = cuentasConocidas().filter(c => c.id !== cuenta.id);
  const cuelgan = [
    movimientos > 0 && enMovimientos(movimientos),
    saldos > 0 && cuantos(saldos, 'saldo apuntado', 'saldos apuntados'),
    documentos > 0 && cuantos(documentos, 'documento', 'documentos'),
  ].filter(Boolean);
  const solo = movimientos ? 'btn suave ancho' : 'btn ancho';
  hoja(
    'Quitar la cuenta',
    nombreDe(cuenta),
    html`
      ${
        cuelgan.length
          ? html`
            <section class="card">
              <p>De esta cuenta cuelgan:</p>
              <ul>${cuelgan.map(uno => html`<li>${esc(uno)}</li>`)}</ul>
            </section>
          `
          : html`<p class="hint">De esta cuenta no cuelga nada: se puede quitar sin más.</p>`
      }
      ${
        movimientos > 0 &&
        otras.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">Pasarlo todo a otra cuenta</h3>
            <p class="hint">
              Es lo que hace falta si acabaste con <b>dos fichas para la misma cuenta</b>: los movimientos, los saldos y los documentos se van a la que elijas y esta desaparece.
            </p>
            ${campoLista(
              'cu-destino',
              '¿A cuál?',
              otras.map(otra => [otra.id, nombreDe(otra)] as const),
            )}
            ${boton('Pasarlo todo y quitar esta', toque('fusionar-cuenta', { id: cuenta.id }), { clase: 'ancho' })}
          </section>
        `
      }
      ${loQueSeVa(cuelga)}
      <button type="button" class="${esc(solo)}" ${toque('quitar-cuenta', { id: cuenta.id })}>
        Quitar la cuenta${movimientos > 0 && esc(' y dejar los movimientos')}
      </button>
    `,
  );
}

function quita(id: string | undefined, idDestino?: string) {
  const cuenta = conocida(id);
  if (!cuenta) return;
  const destino = conocida(idDestino);
  const { n, repetidos } = cambiar('quitar la cuenta', () => quitarCuenta(cuenta, destino), CON_MOVIMIENTOS);
  cerrarHoja();
  const mudan = [
    n && `${enMovimientos(n)} ${n === 1 ? 'cambia' : 'cambian'} de cuenta`,
    repetidos && cuantos(repetidos, 'estaba dos veces', 'estaban dos veces'),
  ].filter(Boolean);
  const siguen = n && `. Sus ${cuantos(n, 'movimiento sigue', 'movimientos siguen')} contando`;
  toast(
    destino
      ? `${nombreDe(cuenta)} se ha juntado con ${nombreDe(destino)}${mudan.length ? `: ${mudan.join(' y ')}` : ''}`
      : `Cuenta quitada${siguen || ''}`,
    { conDeshacer: true },
  );
}

export const acciones = {
  'nueva-cuenta': () => hojaCuenta('Añadir una cuenta', 'Para poder apuntar su saldo'),
  'editar-cuenta': ({ id }: Ctx) => {
    const cuenta = conocida(id);
    if (cuenta) hojaCuenta('Esta cuenta', nombreDe(cuenta), cuenta);
  },
  'guardar-cuenta': guardarCuenta,
  'cuenta-tipo': cambiarTipo,
  'apuntar-saldo': hojaSaldo,
  'guardar-saldo': guardarSaldo,
  'quitar-cuenta-abrir': hojaQuitarCuenta,
  'quitar-cuenta': ({ id }: Ctx) => quita(id),
  'fusionar-cuenta': ({ id }: Ctx) => {
    const destino = escrito('cu-destino');
    if (destino) quita(id, destino);
  },
};
