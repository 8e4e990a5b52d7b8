// Documents that say where an account stood: the monthly statement of a cash account, and the certificate of a balance.

import {
  botonGuardar,
  campo,
  cerrarHoja,
  fila,
  hoja,
  lista,
  rehacerHoja,
  toast,
  toque,
  V,
} from '../../cascara';
import { mesDeISO, nombreMesLargo } from '../../nucleo/dinero/finanzas';
import { cuentaDelCertificado } from '../../nucleo/documentos/certificado';
import { fechaClara } from '../../nucleo/fechas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { mesEnFrase } from '../../nucleo/meses';
import type { Cuenta, Movimiento } from '../../nucleo/tipos/dinero';
import { cuentasConocidas, nombreCuenta, ponerSaldo, registrarCuenta } from '../finanzas/servicios';
import {
  asegurarCuenta,
  BROKER,
  type CuentaNueva,
  cuentaDe,
  cuentaDelBroker,
  deBanco,
  digitosDe,
  elegirCuenta,
  nombreLibre,
  yaRegistrada,
} from './cuentas';
import { juntarDebito } from './debito';
import { apartarDeOtra } from './deQuien';
import { aviso, delAl, largo, primeros, yaEstaban } from './piezas';
import { anotarDocumento, apuntarMovimientos, nuevosDe, sinCuentaAun, traer } from './remate';
import type { DeCuenta, DeSaldo } from './vista';

type Estado = DeCuenta['c'];

export const nombreCuentaBanco = ({ banco = BROKER, cuenta }: Estado): string =>
  cuenta ? `${banco} ···${cuenta}` : banco;

/** A statement, with the account that it most likely speaks of. */
export function deCuenta(c: Estado, fichero: File | null): DeCuenta {
  const conocida = c.banco ? cuentaDe(c.cuenta, c.banco) : cuentaDelBroker(c.cuenta);
  return { c, fichero, cuenta: conocida?.id ?? '' };
}

/** What is new in it. The broker tells the same movements in other words in the file of its transactions. */
export const nuevosDeCuenta = ({ c, cuenta }: DeCuenta, yaEntran: readonly Movimiento[] = []) =>
  nuevosDe(c.movimientos, cuenta || nombreCuentaBanco(c), { yaEntran, otrasPalabras: !c.banco });

function periodo({ desde, hasta, mes }: Estado): string {
  if (!desde || !hasta) return '';
  return mes || mesDeISO(desde) === mesDeISO(hasta)
    ? delAl(desde, hasta)
    : `de ${mesEnFrase(mesDeISO(desde))} a ${mesEnFrase(mesDeISO(hasta))}`;
}

export function hojaCuentaBroker(extracto: DeCuenta) {
  V.finCuentaTR = extracto;
  const { c, cuenta } = extracto;
  const { entran, repes } = nuevosDeCuenta(extracto);
  const conSaldo = c.saldoFinal !== null;
  hoja(
    'Extracto de tu cuenta',
    c.mes ? nombreMesLargo(c.mes) : nombreCuentaBanco(c),
    html`
      <section class="card">
        ${lista([
          fila(esc(cuantos(entran.length, 'movimiento', 'movimientos')), {
            detalle: esc((periodo(c) + yaEstaban(repes.length)).replace(/^ · /, '')),
          }),
          c.saldoFinal !== null &&
            fila(esc(c.mes ? 'Saldo a fin de mes' : 'Saldo final'), {
              detalle: esc(`${largo(c.fechaSaldo)} · es el que te pido para cerrar el mes`),
              fin: html`<b class="importe">${cts(c.saldoFinal)}</b>`,
            }),
        ])}
      </section>
      ${c.dudas.map(duda => aviso(duda))}
      ${campo(
        'tr-cuenta',
        '¿De qué cuenta es?',
        elegirCuenta(
          html`id="tr-cuenta"`,
          `Crear una cuenta nueva${c.cuenta ? ` (···${c.cuenta})` : ''}`,
          cuenta,
          deBanco(cuentasConocidas()),
        ),
      )}
      ${entran.length > 0 && primeros(entran)}
      ${botonGuardar(toque('confirmar-cuenta-tr'), conSaldo ? 'Traerlo con el saldo' : 'Traerlo')}
    `,
  );
}

/** Brings its movements and its balance into its account; how many movements came in. */
export function traerDeCuenta({ c, cuenta: elegida, fichero }: DeCuenta): number {
  const { id: cuenta } = asegurarCuenta(elegida, { nombre: nombreCuentaBanco(c), digitos: c.cuenta });
  apartarDeOtra(c.movimientos, cuenta);
  for (const m of sinCuentaAun(c.movimientos, cuenta)) m.cuenta = cuenta;
  juntarDebito(c.movimientos, cuenta);
  const { entran } = nuevosDeCuenta({ c, cuenta, fichero });
  apuntarMovimientos(entran, cuenta);
  if (c.saldoFinal !== null && c.fechaSaldo) ponerSaldo(cuenta, c.fechaSaldo, c.saldoFinal);
  anotarDocumento('extracto', { mes: c.mes, fecha: c.hasta || null, cuenta, n: entran.length }, fichero);
  return entran.length;
}

function confirmarCuenta() {
  const extracto = V.finCuentaTR;
  if (!extracto) return;
  V.finCuentaTR = null;
  const n = traer('traer el extracto de la cuenta', () => traerDeCuenta(extracto));
  cerrarHoja();
  const saldo = extracto.c.saldoFinal === null ? '' : ' y el saldo del mes';
  toast(cuantos(n, 'movimiento', 'movimientos') + saldo, { conDeshacer: true });
}

const nuevaDelSaldo = ({ iban }: DeSaldo['cert']): CuentaNueva => ({
  nombre: iban ? `Cuenta ···${iban}` : nombreLibre(),
  digitos: iban,
});

/** Digits that fit one account by its name and one by its IBAN are the latter's: a third would count its money twice. */
const cuentaDelSaldo = (cert: DeSaldo['cert']): Cuenta | undefined =>
  cuentaDelCertificado(cert, deBanco(cuentasConocidas())) ?? yaRegistrada(nuevaDelSaldo(cert));

export const deSaldo = (cert: DeSaldo['cert'], fichero: File | null): DeSaldo => ({
  cert,
  fichero,
  cuenta: cuentaDelSaldo(cert)?.id ?? '',
});

export const nombreDelSaldo = ({ cert, cuenta }: DeSaldo): string =>
  cuenta ? nombreCuenta(cuenta) : `Cuenta ···${cert.iban || '?'}`;

/** Asked when nothing tells whose it is, and it may be that of a known account. */
export function elegirCuentaDelSaldo(atributos: Html, { cert, cuenta }: DeSaldo): Html | false {
  if (cuentaDelSaldo(cert)) return false;
  const { iban } = cert;
  const posibles = deBanco(cuentasConocidas()).filter(c => !iban || !digitosDe(c) || digitosDe(c) === iban);
  return (
    posibles.length > 0 &&
    elegirCuenta(atributos, `Crear una cuenta nueva${iban ? ` (···${iban})` : ''}`, cuenta, posibles)
  );
}

export function hojaSaldoDeCertificado(saldo: DeSaldo) {
  V.finCert = saldo;
  const { fecha, cents } = saldo.cert;
  const eleccion = elegirCuentaDelSaldo(html`id="cert-cuenta"`, saldo);
  hoja(
    'Certificado de saldo',
    fechaClara(fecha),
    html`
      <section class="card">
        ${lista([
          fila(esc(nombreDelSaldo(saldo)), {
            detalle: esc(
              saldo.cuenta ? 'la tengo apuntada' : 'no sé de qué cuenta es: la apunto como cuenta nueva',
            ),
            fin: html`<b class="importe">${cts(cents)}</b>`,
          }),
        ])}
      </section>
      ${eleccion && campo('cert-cuenta', '¿De qué cuenta es?', eleccion)}
      <p class="hint">
        El saldo a fin de mes es lo que permite cuadrar: si los movimientos explican la diferencia con el mes anterior, no falta ninguno.
      </p>
      ${botonGuardar(toque('guardar-cert-saldo'), 'Apuntar este saldo')}
    `,
  );
}

/** Notes the balance in its account, which has the digits of the document from now on. */
export function traerSaldo({ cert, cuenta, fichero }: DeSaldo): Cuenta {
  const { fecha, cents, iban } = cert;
  const destino = asegurarCuenta(cuenta, nuevaDelSaldo(cert));
  if (iban && !digitosDe(destino)) registrarCuenta(destino.id, { iban });
  ponerSaldo(destino.id, fecha, cents);
  anotarDocumento('saldo', { mes: mesDeISO(fecha), fecha, importeCents: cents, cuenta: destino.id }, fichero);
  return destino;
}

function confirmarSaldo() {
  const saldo = V.finCert;
  if (!saldo) return;
  V.finCert = null;
  const { nombre, id } = traer('apuntar el saldo', () => traerSaldo(saldo));
  cerrarHoja();
  toast(`Saldo de ${cts(saldo.cert.cents)} apuntado en ${nombre || id}`, { conDeshacer: true });
}

export const acciones = { 'confirmar-cuenta-tr': confirmarCuenta, 'guardar-cert-saldo': confirmarSaldo };

export const cambios = [
  {
    campo: '#tr-cuenta',
    al: ({ value: cuenta }: HTMLInputElement) => {
      const extracto = V.finCuentaTR;
      if (extracto) rehacerHoja(() => hojaCuentaBroker({ ...extracto, cuenta }));
    },
  },
  {
    campo: '#cert-cuenta',
    al: ({ value: cuenta }: HTMLInputElement) => {
      const saldo = V.finCert;
      if (saldo) rehacerHoja(() => hojaSaldoDeCertificado({ ...saldo, cuenta }));
    },
  },
];
