// The close of a month: what it still lacks, what does not add up, and the way to where each is put right.

import { boton, type Ctx, fila, lista, S, toast, toque } from '../../cascara';
import { ico } from '../../iconos';
import {
  type Cierre,
  type ContextoCierre,
  cierreDeMes,
  esDelBanco,
  esperadosDe,
  type PuntoCierre,
} from '../../nucleo/dinero/cierre';
import { aliasDeCuentas, idDeCuenta, mesDeISO, mesMenos, nombreMesLargo } from '../../nucleo/dinero/finanzas';
import { aISOMadrid, fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { presentes } from '../../nucleo/listas';
import { mesEnFrase } from '../../nucleo/meses';
import type { Documento, Esperado, Saldos } from '../../nucleo/tipos/dinero';
import {
  botonPuerta,
  cambiar,
  cuentasConocidas,
  esteMes,
  fin,
  mesActual,
  movimientosTodos,
  nombreCuenta,
  tiraMeses,
  ultimosDelBanco,
} from '../finanzas/servicios';

/**
 * A balance of a month that the bank has not told of yet lacks what explains it, as the rent of the 1st; those of an
 * account that it tells nothing of lack it always.
 */
function saldosExplicados(): Saldos {
  const alias = aliasDeCuentas(cuentasConocidas());
  const ultimos = ultimosDelBanco(
    movimientosTodos().map(m => ({ ...m, cuenta: idDeCuenta(m.cuenta, alias) })),
  );
  const seSabe = (cuenta: string, iso: string) =>
    mesDeISO(iso) <= mesDeISO(ultimos.get(idDeCuenta(cuenta, alias)));
  return Object.fromEntries(
    Object.entries(fin().saldos ?? {}).map(([cuenta, fotos]) => [
      cuenta,
      presentes(fotos).filter(({ iso }) => seSabe(cuenta, iso)),
    ]),
  );
}

const contextoCierre = (): ContextoCierre => {
  const { documentos, instantaneas, cuentasEsperadas, posiciones, cierres, ignorados } = fin();
  return {
    documentos,
    instantaneas,
    cuentasEsperadas,
    posiciones,
    cierres,
    saldos: saldosExplicados(),
    ignorados,
    movimientos: movimientosTodos(),
    misCuentas: cuentasConocidas(),
    hoy: hoyISO(),
    euros: cts,
  };
};

export const cierreDe = (mes: string): Cierre => cierreDeMes(mes, contextoCierre());

const silenciar = (k: string | undefined, texto: string, de: string): Html =>
  k ? boton(texto, toque('aviso-ignorar', { k }), { clase: 'mini ghost', de }) : NADA;

const filaFalta = ({ tipo, texto, ir, k }: PuntoCierre): Html =>
  fila(esc(texto), {
    guia: ico('descargar', { tam: 20 }),
    bajo: html`
      <div class="acciones">
        ${botonPuerta(ir, tipo === 'nomina' ? 'Traer la nómina' : undefined)}
        ${silenciar(k, 'No lo voy a tener', texto)}
      </div>
    `,
  });

const filaNoCuadra = ({ tipo, texto, ir, k }: PuntoCierre, mes: string): Html =>
  fila(esc(texto), {
    guia: ico('aviso', { tam: 20 }),
    bajo: html`
      <div class="acciones">
        ${botonPuerta(ir)}
        ${
          tipo === 'capturas' &&
          boton('Darlas por no bajadas', html`${toque('caducar-capturas')} data-mes="${esc(mes)}"`, {
            clase: 'mini suave',
          })
        }
        ${silenciar(k, 'Ya lo he mirado', texto)}
      </div>
    `,
  });

function estadoEnPalabras({ mes, vacio, listo, cerrado }: Cierre, abiertas: number): Html {
  if (vacio)
    return html`
      <p class="hint">
        De este mes no hay nada: ni extracto, ni nómina, ni pagos. Empieza por traer el extracto.
      </p>
    `;
  if (cerrado) {
    const dia = fechaClara(aISOMadrid(Date.parse(cerrado)));
    return html`
      <p class="hint">
        ${esc(`Dado por cerrado el ${dia}.${abiertas ? ' Aun así, esto sigue abierto:' : ''}`)}
      </p>
    `;
  }
  if (!listo) return NADA;
  const cuando = mes < esteMes() ? 'Puedes darlo por cerrado.' : 'Se cierra cuando acabe.';
  return html`<p class="hint">No falta nada y nada descuadra. ${esc(cuando)}</p>`;
}

/** A month that still runs is not closed by hand: from it one goes to the last one that is over. */
function mandoCierre({ mes, cerrado, vacio }: Cierre): Html {
  if (cerrado || mes < esteMes()) {
    const texto = cerrado ? 'Reabrir el mes' : 'Dar el mes por cerrado';
    const clase = `ancho${cerrado ? ' ghost' : ''}`;
    return vacio ? NADA : boton(texto, html`${toque('cerrar-mes')} data-mes="${esc(mes)}"`, { clase });
  }
  const ultimo = cierreDe(mesMenos(esteMes(), 1));
  if (ultimo.vacio || ultimo.cerrado) return NADA;
  return boton(
    `Cerrar ${mesEnFrase(ultimo.mes)}`,
    html`${toque('fin-ir')} data-t="cierre" data-mes="${esc(ultimo.mes)}"`,
    { clase: 'suave ancho' },
  );
}

function tarjetaEstado(cierre: Cierre): Html {
  const { mes, falta, noCuadra, callados, listo, cerrado, vacio } = cierre;
  const n = falta.length + noCuadra.length;
  const pastilla =
    (cerrado && 'cerrado') || (listo && 'cuadra') || (vacio && 'sin datos') || cuantos(n, 'cosa', 'cosas');
  const bien = listo || !!cerrado;
  return html`
    <section class="card${!bien && !vacio && esc(' alerta')}">
      <div class="card-cab">
        <h3>${ico(bien ? 'check' : 'aviso', { tam: 20 })}${esc(nombreMesLargo(mes))}</h3>
        <span class="pill${bien && esc(' verde')}">${esc(pastilla)}</span>
      </div>
      ${estadoEnPalabras(cierre, n)}
      ${falta.length > 0 && html`<section><h3 class="grupo">Lo que falta</h3>${lista(falta.map(filaFalta))}</section>`}
      ${
        noCuadra.length > 0 &&
        html`
          <section>
            <h3 class="grupo">Lo que no cuadra</h3>
            ${lista(noCuadra.map(punto => filaNoCuadra(punto, mes)))}
          </section>
        `
      }
      ${
        callados > 0 &&
        html`
          <p class="hint">
            ${esc(
              callados === 1 ? 'Y 1 cosa que diste por buena.' : `Y ${callados} cosas que diste por buenas.`,
            )}
          </p>
        `
      }
      ${mandoCierre(cierre)}
    </section>
  `;
}

const TIPOS: Readonly<Record<string, string>> = {
  nomina: 'Nómina',
  extracto: 'Extracto',
  broker: 'Bróker',
};

function filaDocumento(doc: Documento): Html {
  const { id, tipo, cuenta, importeCents, nombre, fecha, ruta, nominaId } = doc;
  const que = [TIPOS[tipo] ?? tipo, cuenta && nombreCuenta(cuenta), importeCents && cts(importeCents)];
  const de = [
    nombre,
    fecha && fechaClara(fecha),
    !ruta && 'solo la ficha: el fichero no se guardó en este dispositivo',
  ];
  const mando = (accion: string, texto: string, aQue = id) =>
    boton(texto, toque(accion, { id: aQue }), { clase: 'mini ghost', de: nombre ?? tipo });
  return fila(esc(que.filter(Boolean).join(' · ')), {
    guia: ico('copiar', { tam: 20 }),
    detalle: esc(de.filter(Boolean).join(' · ')),
    bajo: html`
      <div class="acciones">
        ${nominaId && fin().nominas?.some(n => n.id === nominaId) && mando('ver-nomina', 'Ver el desglose', nominaId)}
        ${ruta && mando('abrir-doc', 'Abrir')}
        ${mando('quitar-doc', 'Quitar')}
      </div>
    `,
  });
}

function documentosDe(mes: string): Html {
  const docs = (fin().documentos ?? []).filter(doc => doc.mes === mes);
  return html`
    <section class="card">
      <h3>Documentos de ${esc(mesEnFrase(mes))}</h3>
      ${
        docs.length
          ? lista(docs.map(filaDocumento))
          : html`
            <p class="hint">
              Nada guardado de este mes. Al traer un extracto o una nómina en PDF, el fichero se queda en el móvil y sale aquí.
            </p>
          `
      }
      ${boton('Traer un extracto o una nómina', toque('importar-extracto'), { clase: 'suave ancho' })}
    </section>
  `;
}

function queEspera({ tipo, cuenta, nombre }: Esperado): string {
  if (tipo === 'nomina') return 'la nómina';
  if (tipo === 'foto') return 'la foto del patrimonio';
  return cuenta ? `el extracto de ${nombre || nombreCuenta(cuenta)}` : 'el extracto';
}

export function vistaCierre(): Html {
  const mes = mesActual();
  const espera = esperadosDe(contextoCierre()).map(queEspera).join(', ') || 'nada todavía';
  return html`
    ${tiraMeses()}
    ${tarjetaEstado(cierreDe(mes))}
    ${documentosDe(mes)}
    <p class="hint">
      ${esc(`Qué espera cada mes: ${espera}. Se aprende de lo que ya has traído. El día 3 de cada mes te recuerdo el cierre si falta algo.`)}
    </p>
  `;
}

function cerrarMes({ b }: Ctx) {
  const { mes } = b.dataset;
  if (!mes) return;
  const cerrado = Object.hasOwn(S.fin.cierres ?? {}, mes);
  cambiar(cerrado ? 'reabrir el mes' : 'cerrar el mes', () => {
    const { [mes]: _, ...otros } = S.fin.cierres ?? {};
    S.fin.cierres = cerrado ? otros : { ...otros, [mes]: { cerrado: new Date().toISOString() } };
    // Whoever closes last month is not asked any more for what it lacks.
    if (mes === mesMenos(esteMes(), 1)) S.fin.vistoFalta = cerrado ? '' : mes;
  });
  toast(`${nombreMesLargo(mes)}: ${cerrado ? 'reabierto' : 'cerrado'}`, { conDeshacer: true });
}

function caducarCapturas({ b }: Ctx) {
  const { mes } = b.dataset;
  cambiar('las capturas', () => {
    for (const m of S.fin.movimientos)
      if (m.provisional && !m.caducada && esDelBanco(m) && mesDeISO(m.fecha) === mes) m.caducada = true;
  });
  toast('Ya no suman; siguen en el cierre', { conDeshacer: true });
}

export const acciones = { 'cerrar-mes': cerrarMes, 'caducar-capturas': caducarCapturas };
