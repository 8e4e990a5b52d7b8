// "El bote": what each has paid for the home, who owes whom, and the entries.

import {
  $$,
  type Acciones,
  boton,
  botonAnadir,
  botonGuardar,
  botonIcono,
  type Ctx,
  campoDia,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  comparte,
  escrito,
  fila,
  filaCasilla,
  grave,
  hayCasa,
  hoja,
  lista,
  marcados,
  mutar,
  nombreMiembro,
  numeroDe,
  pon,
  S,
  toast,
  toque,
  uids,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { aCents } from '../../nucleo/dinero/finanzas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import * as bote from '../../nucleo/nube/bote';
import { compara } from '../../nucleo/orden';
import { centimos } from '../../nucleo/tipos/dinero';
import type { ApunteBote } from '../../nucleo/tipos/hogar';
import { persona, personas, yo } from './personas';

const apuntes = (): ApunteBote[] => S.bote?.apuntes ?? [];
const loQueSeDebe = (): bote.Pago[] => bote.deudas(bote.saldos(apuntes(), uids())) ?? [];

/** The kitty is for two or more who share it, and for who is left alone until all is settled. */
export const hayBote = (): boolean => comparte('bote') && (hayCasa() || loQueSeDebe().length > 0);

function comoEsta(uid: string, saldo: number): string {
  if (!saldo) return 'en paz';
  const cuanto = cts(centimos(Math.abs(saldo)));
  const soyYo = uid === yo();
  if (saldo > 0) return `${soyYo ? 'te' : 'le'} deben ${cuanto}`;
  return `${soyYo ? 'debes' : 'debe'} ${cuanto}`;
}

function tarjetaBote({ n, total, desde, puesto, saldos }: bote.ResumenBote): Html {
  const porImporte = Object.entries(puesto).sort(([, a], [, b]) => b - a);
  return html`
    <section class="card">
      <div class="card-cab"><h3>El bote</h3><span class="pill">${n}</span></div>
      <p class="hint">${cts(total)} en total${desde && html`, desde el ${esc(fechaClara(desde))}`}.</p>
      ${lista(
        porImporte.map(([uid, cents]) =>
          fila(esc(persona(uid)), {
            detalle: esc(comoEsta(uid, saldos[uid] ?? 0)),
            fin: html`<b class="importe">${cts(cents)}</b><small>puesto</small>`,
          }),
        ),
      )}
    </section>
  `;
}

const aQuien = (uid: string) => (uid === yo() ? 'Tú' : nombreMiembro(uid));

const tarjetaPagos = (deudas: readonly bote.Pago[]): Html =>
  html`
    <section class="pila">
      <h3 class="grupo">Quién le paga a quién</h3>
      <div class="card">
        ${
          deudas.length
            ? lista(
                deudas.map(({ de, a, cents }) =>
                  fila(html`${esc(persona(de))} → ${esc(aQuien(a))}`, {
                    detalle: cts(cents),
                    mandos: boton('Saldar', toque('saldar', { id: de, d: a, n: String(cents) }), {
                      clase: 'mini suave',
                    }),
                  }),
                ),
              )
            : html`<p>Estáis en paz.</p>`
        }
        <p class="hint">
          Saldar no borra nada: apunta el pago como un gasto más, y los de antes se quedan como están porque ya pasaron.
        </p>
      </div>
    </section>
  `;

const APUNTES_VISTOS = 40;

function entreQuienes({ entre }: ApunteBote): string {
  if (!entre?.length) return 'entre todos';
  return `para ${entre.map(uid => (uid === yo() ? 'ti' : nombreMiembro(uid))).join(', ')}`;
}

function filaApunte(apunte: ApunteBote): Html {
  const { id, iso, cents, quien, que } = apunte;
  const puso = quien === yo() ? 'lo pusiste tú' : `lo puso ${nombreMiembro(quien)}`;
  return fila(esc(que || 'Gasto de la casa'), {
    guia: ico(bote.esLiquidacion(apunte) ? 'check' : 'compra', { tam: 20 }),
    detalle: esc([iso && fechaClara(iso), puso, entreQuienes(apunte)].filter(Boolean).join(' · ')),
    fin: html`<b class="importe">${cts(centimos(Number(cents) || 0))}</b>`,
    mandos: botonIcono('cerrar', 'Quitar', toque('quitar-apunte', { id }), 18),
  });
}

const tarjetaApuntes = (): Html | false =>
  apuntes().length > 0 &&
  html`
    <section class="pila">
      <h3 class="grupo">Lo apuntado</h3>
      <div class="card">
        ${lista(
          apuntes()
            .toSorted((a, b) => compara(b.iso ?? '', a.iso ?? ''))
            .slice(0, APUNTES_VISTOS)
            .map(filaApunte),
        )}
      </div>
    </section>
  `;

export function renderBote() {
  const resumen = bote.resumen(apuntes(), uids());
  pon(
    'bote-cuerpo',
    resumen
      ? html`
        ${hayCasa() && botonAnadir('Apuntar un gasto', toque('nuevo-apunte'))}
        <div class="tablero">${tarjetaBote(resumen)}${tarjetaPagos(resumen.deudas)}${tarjetaApuntes()}</div>
      `
      : html`
        ${vacio(
          'ahorro',
          'Todavía no hay nada en el bote',
          html`
            Apunta lo que pagas para la casa —la compra, la luz, el papel higiénico— y la app dice quién le debe cuánto a quién. Se reparte entre todos salvo que digas otra cosa.
          `,
          boton('Apuntar un gasto', toque('nuevo-apunte')),
        )}
        ${tarjetaApuntes()}
      `,
  );
}

export const hojaApunte = () =>
  hoja(
    'Apuntar un gasto de la casa',
    'Se reparte entre todos salvo que marques a alguien.',
    html`
      ${campoNumero({ id: 'bo-cuanto', etiqueta: 'Cuánto (€)', decimales: 2, ejemplo: '0,00' })}
      ${campoTexto('bo-que', 'Qué', '', 'La compra del súper')}
      <div class="campos">
        ${campoDia('bo-dia', 'Cuándo')}
        ${campoLista('bo-quien', 'Quién lo puso', personas(), yo())}
      </div>
      <section>
        <h3 class="grupo">Entre quién se reparte</h3>
        <div id="bo-entre">
          ${lista(personas().map(([uid, nombre]) => filaCasilla(html`data-uid="${esc(uid)}"`, true, nombre)))}
        </div>
      </section>
      <p class="hint">
        Con todos marcados se reparte entre toda la casa, que es el caso normal. Desmarcar a alguien deja el gasto fuera de su parte.
      </p>
      ${botonGuardar(toque('guardar-apunte'), 'Apuntarlo')}
    `,
  );

const cambiar = (etiqueta: string, nuevos: ApunteBote[]) =>
  mutar(etiqueta, ['bote'], ['mod-hogar', 'todo'], () => {
    S.bote = { ...S.bote, apuntes: nuevos };
  });
const apuntar = (etiqueta: string, apunte: ApunteBote) =>
  cambiar(etiqueta, [...apuntes(), { ...apunte, casa: uids() }]);

function guardarApunte() {
  const marcadas = marcados('bo-entre', 'uid');
  if (!marcadas.length) return grave('Marca al menos a una persona', 'bo-entre');
  const apunte = bote.apunteNuevo({
    iso: escrito('bo-dia') || hoyISO(),
    cents: aCents(numeroDe('bo-cuanto')),
    quien: escrito('bo-quien') || yo(),
    entre: marcadas.length === $$('#bo-entre [data-uid]').length ? [] : marcadas,
    que: escrito('bo-que'),
  });
  if (!apunte) return grave('Falta el importe', 'bo-cuanto');
  apuntar('el gasto', apunte);
  cerrarHoja();
  toast(`Apuntado: ${cts(apunte.cents)}`, { conDeshacer: true });
}

/** The row may be older than what the others have written since: only a payment that still stands is noted. */
function saldar({ id: de = '', d: a = '', n }: Ctx) {
  const cents = Number(n);
  const sigue = loQueSeDebe().some(pago => pago.de === de && pago.a === a && pago.cents === cents);
  const apunte = sigue && bote.apunteLiquidacion(de, a, cents, hoyISO(), apuntes());
  if (!apunte) return;
  apuntar('la liquidación', apunte);
  toast(`Apuntado el pago de ${cts(apunte.cents)}`, { conDeshacer: true });
}

function quitar({ id }: Ctx) {
  cambiar(
    'el gasto',
    apuntes().filter(apunte => apunte.id !== id),
  );
  toast('Quitado', { conDeshacer: true });
}

export const accionesBote: Acciones = {
  'nuevo-apunte': hojaApunte,
  'guardar-apunte': guardarApunte,
  saldar,
  'quitar-apunte': quitar,
};
