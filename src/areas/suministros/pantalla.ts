// Each supply: what the bank says it cost, and what the meter says was used.

import { boton, icoSeguro, modulo, pon, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { nombreMesCorto } from '../../nucleo/dinero/finanzas';
import { fechaClara } from '../../nucleo/fechas';
import { cts, ctsCorto, enEuros, esc, num } from '../../nucleo/formato';
import { barrasSVG, despejadas, lineaConEjes } from '../../nucleo/graficos/graficos';
import * as nucleo from '../../nucleo/hogar/suministros';
import { type Html, html } from '../../nucleo/html';
import { esteMes, mesActual } from '../finanzas/servicios';
import {
  consumoDicho,
  lecturasDe,
  mesCerrado,
  mesMedido,
  recibosDe,
  textoSuministro,
  veredictosSuministros,
} from './estado';

const NADA_AUN = `El recibo dice los euros; el contador dice los kWh y los metros cúbicos. Con los dos, esta app te dice si la luz ha subido porque gastas más o porque te han subido la tarifa, y compara este mes con el mismo del año pasado. Apunta la primera lectura y, cada mes, la siguiente: el recordatorio ya está puesto.`;

/** Where both halves stand, in one line. */
function estadoDe(tipo: nucleo.TipoSuministro): string {
  const [lecturas, recibos, mes] = [lecturasDe(tipo.id), recibosDe(tipo), mesMedido()];
  const consumo = tipo.contador ? nucleo.consumoMes(lecturas, mes) : null;
  const dicho = consumo === null ? '' : `${nombreMesCorto(mes)}: ${consumoDicho(consumo, tipo)}`;
  const recibo = nucleo.ultimoRecibo(recibos);
  if (recibo) {
    const unidad = nucleo.costeUnitario(consumo, nucleo.recibosPorMes(recibos).get(mes) ?? null);
    const coste = unidad === null ? '' : ` a ${num(unidad / 100, 3)} €/${tipo.unidad}`;
    return `Último recibo: ${cts(recibo.cents)} el ${fechaClara(recibo.fecha)}${dicho && ` · ${dicho}${coste}`}.`;
  }
  if (dicho) return `${dicho}.${modulo('finanzas') ? ' Sin recibo en el banco ese mes.' : ''}`;
  if (!tipo.contador)
    return modulo('finanzas')
      ? 'Ningún recibo clasificado como internet o móvil todavía.'
      : 'El recibo llega con Dinero encendido.';
  const [primera, segunda] = lecturas;
  if (!primera) return 'Sin lecturas. La primera no dice nada; la segunda, ya.';
  return segunda
    ? 'Hace falta que dos lecturas abarquen un mes entero para decir su consumo.'
    : `Una lectura, del ${fechaClara(primera.fecha)}: con la siguiente habrá consumo.`;
}

const conSigno = (pct: number): string => `${pct < 0 ? '' : '+'}${pct} %`;
function cambioAnual(tipo: nucleo.TipoSuministro): string {
  const recibos = recibosDe(tipo);
  const comp = nucleo.comparaAnual(lecturasDe(tipo.id), recibos, mesCerrado());
  if (!comp || comp.eurosPct === null || !nucleo.mismosRecibos(recibos, comp)) return '';
  const consumo =
    comp.consPct === null
      ? tipo.contador
        ? ' · sin contador de entonces'
        : ''
      : ` · consumo ${conSigno(comp.consPct)}`;
  return `Recibo: ${conSigno(comp.eurosPct)} contra los mismos tres meses del año pasado${consumo}.`;
}

function loQuePagas(tipo: nucleo.TipoSuministro): Html | false {
  const serie = nucleo.serieEuros(recibosDe(tipo), mesActual());
  return (
    serie.some(({ cents }) => cents !== null) &&
    html`
      <h4>Lo que pagas al mes</h4>
      ${barrasSVG(
        serie.map(({ mes, cents }) => ({
          etiqueta: esc(nombreMesCorto(mes)),
          valores: [cents === null ? null : cents / 100],
          ...(cents !== null && { valorTexto: num(cents / 100) }),
        })),
        { valorTxt: euros => enEuros(euros), titulo: esc(`${tipo.nombre}: euros al mes`) },
      )}
    `
  );
}

function loQueGastas(tipo: nucleo.TipoSuministro): Html | false {
  const puntos = nucleo
    .serieConsumo(lecturasDe(tipo.id), V.finMes || esteMes())
    .filter(({ consumo }) => consumo !== null);
  const cadaX = Math.max(1, Math.ceil(puntos.length / 6));
  return (
    puntos.length > 1 &&
    html`
      <h4>Lo que gastas al mes</h4>
      ${lineaConEjes([{ puntos: puntos.map(({ mes, consumo }) => [mes, consumo]) }], {
        alto: 56,
        relleno: true,
        cadaX,
        titulo: esc(`${tipo.nombre}: ${tipo.unidad} al mes`),
        etiquetas: despejadas(
          puntos.map(({ mes }) => esc(nombreMesCorto(mes))),
          cadaX,
        ),
      })}
      <p class="hint">Los meses sin dos lecturas alrededor no se pintan: un hueco no es un cero.</p>
    `
  );
}

function tarjeta(tipo: nucleo.TipoSuministro): Html {
  const recibo = nucleo.ultimoRecibo(recibosDe(tipo));
  const veredicto = veredictosSuministros().find(uno => uno.tipo === tipo.id);
  const lecturas = lecturasDe(tipo.id).length;
  return html`
    <section class="card${veredicto && veredicto.v !== 'baja' && esc(' alerta')}">
      <div class="card-cab">
        <h3>${icoSeguro(tipo.icono, { tam: 20 })}${esc(tipo.nombre)}</h3>
        ${recibo && html`<b class="importe">${ctsCorto(recibo.cents)}</b>`}
      </div>
      ${
        veredicto &&
        html`
          <p>
            <b>${esc(textoSuministro(veredicto))}</b>
            ${esc(
              ` — de ${nombreMesCorto(veredicto.comp.desde)} a ${nombreMesCorto(veredicto.comp.hasta)}, contra los mismos meses del año pasado.`,
            )}
          </p>
        `
      }
      <p class="hint">${esc(estadoDe(tipo))}</p>
      ${!veredicto && html`<p class="hint">${esc(cambioAnual(tipo))}</p>`}
      ${loQuePagas(tipo)}
      ${tipo.contador && loQueGastas(tipo)}
      ${
        tipo.contador &&
        html`
          <div class="acciones">
            ${boton('Apuntar lectura', toque('nueva-lectura', { id: tipo.id }), { clase: 'mini suave', de: tipo.nombre })}
            ${
              lecturas > 0 &&
              boton(`Las lecturas (${lecturas})`, toque('ver-lecturas', { id: tipo.id }), {
                clase: 'mini ghost',
                de: tipo.nombre,
              })
            }
          </div>
        `
      }
    </section>
  `;
}

export function renderSuministros() {
  const vacios = nucleo.TIPOS.every(tipo => !lecturasDe(tipo.id).length && !recibosDe(tipo).length);
  pon(
    'suministros-cuerpo',
    html`
      ${
        vacios &&
        html`
          <section class="card">
            <h3>${ico('rayo', { tam: 20 })}Lo que el banco no sabe</h3>
            <p class="hint">
              ${esc(NADA_AUN)}
              ${!modulo('finanzas') && esc(' Los recibos llegan solos con Dinero encendido y el extracto importado.')}
            </p>
          </section>
        `
      }
      <div class="tablero">${nucleo.TIPOS.map(tarjeta)}</div>
      <p class="hint">
        El recibo y el contador se comparan por meses, no recibo a recibo: la factura del agua cae un mes sí y otro no. Los días fuera de casa no se descuentan del consumo.
      </p>
    `,
  );
}
