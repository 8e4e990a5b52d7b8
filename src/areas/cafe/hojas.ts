import {
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoInterruptor,
  campoLista,
  campoNumero,
  campoTexto,
  chip,
  hoja,
  toque,
} from '../../cascara';
import { siguiente } from '../../nucleo/cocina/cafe';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { cafeCfg, cafeS, estaAbierto, granoCafe, granosAbiertos } from './diario';

/** A new shot starts from what the last one asks for. */
export function hojaTiro(id?: string) {
  const tiro = cafeS().tiros.find(uno => uno.id === id);
  const delTiro = granoCafe(tiro?.grano);
  const granos = [...(delTiro && !estaAbierto(delTiro) ? [delTiro] : []), ...granosAbiertos()];
  const grano = delTiro ?? granos[0];
  const datos = tiro ?? (grano && siguiente(cafeS().tiros, grano, cafeCfg(), hoyISO()));
  const valores = cafeCfg().valores ?? [];
  hoja(
    tiro ? 'Este tiro' : 'Un tiro',
    tiro ? 'Corrige lo que leíste mal.' : 'Apunta lo que toques y cómo sale. Lo que dejes vacío no cuenta.',
    html`
      ${campoLista(
        'ct-grano',
        'Grano',
        granos.map(uno => [uno.id, uno.nombre]),
        grano?.id,
      )}
      <div class="campos de-dos">
        ${campoNumero({ id: 'ct-molienda', etiqueta: 'Molino', valor: datos?.molienda, ejemplo: '12' })}
        ${campoNumero({ id: 'ct-tiempo', etiqueta: 'Segundos', valor: datos?.tiempo, ejemplo: '28' })}
        ${campoNumero({ id: 'ct-dosis', etiqueta: 'Entra (g)', valor: datos?.dosis, ejemplo: '18' })}
        ${campoNumero({ id: 'ct-salida', etiqueta: 'Sale (g)', valor: datos?.salida, ejemplo: '36' })}
      </div>
      ${
        valores.length > 0 &&
        html`
          <p class="hint">¿Cómo salió?</p>
          <div class="chips" id="seg-cafe-valor" role="group" aria-label="¿Cómo salió?">
            ${valores.map(({ id: valor, nombre, de }) =>
              chip(esc(nombre), html`data-valor="${esc(valor)}" title="${esc(de)}"`, tiro?.valor === valor),
            )}
          </div>
        `
      }
      <input type="hidden" id="cf-valor" value="${esc(tiro?.valor)}">
      ${campoTexto('ct-nota', 'Nota', tiro?.nota, 'Ha salido con crema fina')}
      ${botonGuardar(toque('cafe-guardar-tiro', { id: tiro?.id }))}
    `,
  );
}

export function hojaGrano(id?: string) {
  const grano = granoCafe(id);
  hoja(
    grano?.nombre ?? 'Un grano nuevo',
    'La fecha del tueste está en el paquete, si la trae. De ahí sale cuándo el grano pide más fino.',
    html`
      ${campoTexto('cg-nombre', 'Nombre', grano?.nombre, 'Etiopía Yirgacheffe')}
      ${campoTexto('cg-tostador', 'Tostador', grano?.tostador, 'El del mercado')}
      ${campoCuando('cg-tueste', 'Tueste', 'date', grano?.tueste)}
      <div class="card">
        ${campoInterruptor(
          'cg-abierto',
          grano ? estaAbierto(grano) : true,
          'Ya está abierto',
          'Los tiros se apuntan con los granos abiertos',
        )}
      </div>
      ${grano && botonQuitar('Quitar este grano', toque('cafe-quitar-grano', { id: grano.id }))}
      ${botonGuardar(toque('cafe-guardar-grano', { id: grano?.id }))}
    `,
  );
}
