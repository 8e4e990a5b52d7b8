// The sheet of one thing in the drawer, and what changes the drawer.

import {
  type Acciones,
  abrirPantalla,
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoContador,
  campoCuando,
  campoInterruptor,
  campoLista,
  campoTexto,
  cerrarHoja,
  delCatalogo,
  encendido,
  escrito,
  grave,
  hoja,
  mutar,
  numeroDe,
  type Repintable,
  S,
  toast,
  toque,
  V,
} from '../../../cascara';
import { fechaClara, hoyISO } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import type { ItemBotiquin } from '../../../nucleo/tipos/cuidados';
import { lineaAMano } from '../../compra/servicios';
import { hacerRecordatorio } from '../../recordatorios/servicios';
import { botiquin, tipoBotiquin, tiposBotiquin } from './estado';

export const SECCIONES: readonly Repintable[] = ['hoy', 'cuidados', 'cabecera', 'todo'];
const itemDe = (id: string | undefined) => botiquin().items.find(item => item.id === id);

export function hojaItemBotiquin(id?: string) {
  const item = itemDe(id);
  const tipo = item?.tipo || 'otro';
  hoja(
    item?.nombre ?? 'Algo del botiquín',
    item ? tipoBotiquin(item.tipo).nombre : 'Qué es y cuándo caduca. Sin dosis: eso lo dice el prospecto.',
    html`
      <input type="hidden" id="bi-id" value="${esc(item?.id)}">
      ${campoTexto('bi-nombre', 'Qué es', item?.nombre, 'Lo que pone la caja')}
      <div class="campos de-dos">
        ${campoLista('bi-tipo', 'Tipo', delCatalogo(tiposBotiquin(), tipo, 'Otra cosa'), tipo)}
        ${campoCuando('bi-caduca', 'Caduca', 'date', item?.caduca)}
      </div>
      ${campoContador({ id: 'bi-n', etiqueta: 'Unidades', valor: item?.n ?? 1, min: 0 })}
      ${campoInterruptor(
        'bi-viaje',
        !!item?.viaje,
        'Va en la bolsa del viaje',
        'Sale en «Antes de irte» para no dejarlo en casa.',
      )}
      ${campoTexto('bi-notas', 'Nota', item?.notas, 'Dónde está, para quién es…')}
      ${
        item &&
        html`
          ${boton('A la compra', toque('reponer-botiquin', { id: item.tipo || 'otro', k: item.nombre }), { clase: 'mini suave' })}
          ${botonQuitar('Quitarlo', toque('quitar-item-botiquin', { id: item.id }))}
        `
      }
      ${botonGuardar(toque('guardar-item-botiquin'))}
    `,
  );
}

const cambiar = (etiqueta: string, items: (antes: ItemBotiquin[]) => ItemBotiquin[]) =>
  mutar(etiqueta, ['botiquin'], SECCIONES, () => {
    S.botiquin = { ...botiquin(), items: items(botiquin().items) };
  });

function guardarItem() {
  const datos = {
    nombre: escrito('bi-nombre'),
    tipo: escrito('bi-tipo') || 'otro',
    caduca: escrito('bi-caduca'),
    n: Math.min(99, Math.max(0, Math.round(numeroDe('bi-n') ?? 0))),
    viaje: encendido('bi-viaje'),
    notas: escrito('bi-notas'),
  };
  const { nombre, caduca } = datos;
  if (!nombre) return grave('¿Qué es?', 'bi-nombre');
  const viejo = itemDe(escrito('bi-id'));
  cambiar(viejo ? 'lo del botiquín' : 'apuntar en el botiquín', items =>
    viejo
      ? items.map(item => (item === viejo ? { ...item, ...datos } : item))
      : [...items, { id: idNuevo('bi'), ...datos }],
  );
  cerrarHoja();
  const dicho = !caduca
    ? 'apuntado'
    : caduca < hoyISO()
      ? 'ya está caducado'
      : `caduca el ${fechaClara(caduca)}`;
  toast(`${nombre}: ${dicho}`, { conDeshacer: true });
}

function quitarItem({ id }: Ctx) {
  const item = itemDe(id);
  if (!item) return;
  cambiar('quitar del botiquín', items => items.filter(otro => otro !== item));
  cerrarHoja();
  toast(`${item.nombre}: quitado`, { conDeshacer: true });
}

/** It is there, and nobody has looked when it expires. */
function loTengo({ id }: Ctx) {
  const { id: tipo, nombre, viaje } = tipoBotiquin(id);
  cambiar('apuntar en el botiquín', items => [
    ...items,
    { id: idNuevo('bi'), nombre, tipo, viaje, caduca: '', n: 1, notas: '' },
  ]);
  toast(`${nombre}: apuntado sin fecha. Ponle la caducidad desde su ficha`, { conDeshacer: true });
}

function reponer({ id, k }: Ctx) {
  const nombre = k || tipoBotiquin(id).nombre;
  if (S.compra.some(linea => !linea.hecho && !linea.p && linea.nombre === nombre)) {
    toast(`${nombre} ya está en la lista`);
    return;
  }
  mutar('reponer del botiquín', ['compra'], ['compra', 'cabecera', 'cuidados'], () => {
    S.compra = [...S.compra, { ...lineaAMano(nombre), pasillo: 'higiene', tienda: 'farmacia' }];
  });
  toast(`${nombre}: en la lista, en farmacia`, { conDeshacer: true });
}

function revisar() {
  mutar('revisar el botiquín', ['rec'], ['hoy', 'agenda', 'cuidados'], () => hacerRecordatorio('botiquin'));
  toast('Revisado. Te lo vuelvo a recordar en seis meses', { conDeshacer: true });
}

export const accionesBotiquin: Acciones = {
  'abrir-botiquin': ({ b }) => {
    V.botiquinTab = b.dataset.t ?? V.botiquinTab;
    abrirPantalla('mod-botiquin');
  },
  'nuevo-item-botiquin': () => hojaItemBotiquin(),
  'ver-item-botiquin': ({ id }) => hojaItemBotiquin(id),
  'guardar-item-botiquin': guardarItem,
  'quitar-item-botiquin': quitarItem,
  'botiquin-tengo': loTengo,
  'reponer-botiquin': reponer,
  'revisar-botiquin': revisar,
};
