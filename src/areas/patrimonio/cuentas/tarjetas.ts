// The bank accounts, and how the balance of each went.

import { boton, chip, fila, lista, toque } from '../../../cascara';
import { ico } from '../../../iconos';
import { nombreMesCorto, serieSaldo, variacionSaldo } from '../../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { cts, ctsCorto, esc } from '../../../nucleo/formato';
import { barrasSVG } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { porIso, propio } from '../../../nucleo/listas';
import type { Cuenta, FotoSaldo } from '../../../nucleo/tipos/dinero';
import { cuentasConocidas, fin, nombreCuenta } from '../../finanzas/servicios';
import { mas, tono } from '../comun';

const MESES = 6;
const saldosDe = (id: string): FotoSaldo[] => propio(fin().saldos, id) ?? [];

function filaCuenta({ id, nombre = id, tipo, suelta }: Cuenta): Html {
  const ultimo = [...saldosDe(id)].sort(porIso).at(-1);
  const credito = tipo === 'credito';
  const mando = (accion: string, texto: string, on?: boolean) =>
    chip(esc(texto), toque(accion, { id }), on, `${texto}: ${nombre}`);
  return fila(esc(nombre), {
    detalle: html`
      ${ultimo ? html`${cts(ultimo.cents)} el ${esc(fechaClara(ultimo.iso))}` : esc('sin ningún saldo apuntado')}
      ${credito && esc(' · tarjeta de crédito')}
      ${suelta && esc(' · sale de un extracto')}
    `,
    bajo: html`
      <div class="chips">
        ${mando('apuntar-saldo', 'Apuntar el saldo')}
        ${mando('cuenta-tipo', credito ? 'Tarjeta de crédito' : 'Cuenta corriente', credito)}
        ${mando('editar-cuenta', 'Nombre')}
        ${mando('quitar-cuenta-abrir', 'Quitar')}
      </div>
    `,
  });
}

export function tarjetaCuentas(): Html {
  const todas = cuentasConocidas();
  const nueva = (texto: string) => boton(texto, toque('nueva-cuenta'), { clase: 'suave ancho' });
  if (!todas.length)
    return html`
      <section class="card">
        <h3>${ico('ahorro', { tam: 20 })}Tus cuentas</h3>
        <p class="hint">
          Ponles nombre y podrás apuntar su saldo, que es lo que permite comprobar que a un mes no le falta ningún movimiento. Se crean solas al importar un extracto, o desde aquí.
        </p>
        ${nueva('Añadir una cuenta')}
      </section>
    `;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}${esc(todas.length === 1 ? 'Tu cuenta' : 'Tus cuentas')}</h3>
        <span class="pill">${todas.length}</span>
      </div>
      ${lista(todas.map(filaCuenta))}
      <p class="hint">
        Apunta el saldo cada vez que traigas un extracto: con dos fotos ya se ve cómo va la cuenta, y el cierre de mes puede cuadrar.
      </p>
      ${nueva('Añadir otra cuenta')}
    </section>
  `;
}

function tarjetaSaldo(id: string, fotos: readonly FotoSaldo[]): Html {
  const { dif } = variacionSaldo(fotos);
  const serie = serieSaldo(fotos, hoyISO(), MESES);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('ahorro', { tam: 20 })}${esc(nombreCuenta(id))}</h3>
        ${dif !== null && html`<b class="importe ${tono(dif)}">${mas(dif)}${ctsCorto(dif)}</b>`}
      </div>
      ${barrasSVG(
        serie.map(({ mes, cents }) => ({ etiqueta: esc(nombreMesCorto(mes)), valores: [cents] })),
        { negativo: true, valorTxt: cts, titulo: html`El saldo de ${esc(nombreCuenta(id))}, mes a mes` },
      )}
      <p class="hint">Un mes con un guion es un mes del que no apuntaste el saldo, no un mes sin dinero.</p>
    </section>
  `;
}

export function bloqueSaldos(): Html {
  const conSaldo = Object.entries(fin().saldos ?? {}).filter(([, fotos]) => fotos?.length);
  if (!conSaldo.length) return NADA;
  const varias = conSaldo.filter(([, fotos]) => fotos.length > 1);
  return html`
    <section class="pila ancha">
      <h3 class="grupo">Cómo va cada cuenta</h3>
      ${
        varias.length
          ? html`<div class="tablero">${varias.map(([id, fotos]) => tarjetaSaldo(id, fotos))}</div>`
          : html`
            <section class="card">
              <p class="hint">
                Todavía solo hay una foto de saldo. Apunta el saldo de la cuenta cada vez que traigas un extracto y con dos ya se puede ver por dónde va.
              </p>
            </section>
          `
      }
      <section class="card">
        <h3>${ico('info', { tam: 20 })}Si tienes un bróker</h3>
        <p class="hint">
          El saldo de una cuenta de bróker es <b>el efectivo</b>, no lo que tengas invertido: en Trade Republic o Scalable verás el metálico y no la cartera. La cartera entra por el extracto del propio bróker, y para una foto al mes basta.
        </p>
        ${boton('Apuntar lo que tengo invertido', toque('nueva-posicion'), { clase: 'suave ancho' })}
      </section>
    </section>
  `;
}
