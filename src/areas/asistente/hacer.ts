// Carrying out what the assistant proposed, once somebody has tapped it.

import {
  type Acciones,
  boton,
  type Ctx,
  cerrarHoja,
  cerrarPantallas,
  conDestello,
  fila,
  grave,
  hoja,
  invalidar,
  irA,
  lista,
  mutar,
  pieFijo,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import type { Cambio } from '../../nucleo/asistente/asistente';
import { fechaCorta } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { ponerPlato, regenerarDia } from '../comida/servicios';
import { cambiarMenu, lineaEscrita } from '../compra/servicios';
import { hacerTarea, textoHecha } from '../tareas/servicios';
import {
  accionEjecutable,
  type CambioEjecutable,
  cambiosEjecutables,
  destinoDe,
  type Ejecutable,
  esFuera,
  type Nombrada,
  yaEnLista,
} from './propuestas';

const yaNo = () => grave('Eso ya no se puede hacer');
const conDeshacer = { conDeshacer: true };

function asRehacerDia(dia: string) {
  cambiarMenu(`el plan del ${fechaCorta(dia)}`, () => regenerarDia(dia));
  toast('Día rehecho', conDeshacer);
}

function asHacerTarea(id: string) {
  hacerTarea(id);
  conDestello(`t:${id}`);
  invalidar('hoy', 'casa', 'agenda', 'cabecera');
  toast(textoHecha(id));
}

function asALaCompra(nombre: string) {
  const linea = lineaEscrita(nombre);
  if (yaEnLista(linea)) {
    toast(`Ya en la lista: ${linea.nombre}`);
    return;
  }
  mutar(`«${linea.nombre}» a la lista`, ['compra'], ['compra', 'cabecera', 'hoy'], () =>
    S.compra.push(linea),
  );
  toast(`${linea.nombre}, a la lista`, conDeshacer);
}

const enVezDe = (cambio: CambioEjecutable): string =>
  cambio.que === 'poner' && cambio.sale ? `en vez de ${cambio.sale}` : '';

function hojaCambiosMenu(cambios: CambioEjecutable[]) {
  V.cambiosMenu = cambios;
  hoja(
    cambios.length === 1 ? 'Un cambio en el menú' : `${cambios.length} cambios en el menú`,
    'Míralos antes: no he tocado nada todavía.',
    html`
      ${lista(cambios.map(cambio => fila(esc(cambio.et), { detalle: esc(enVezDe(cambio)) })))}
      ${pieFijo(
        html`
          ${boton('Aplicarlos', toque('as-plan-ok'), { clase: 'ancho' })}
          ${boton('Déjalo como está', html`data-cerrar-hoja`, { clase: 'ghost' })}
        `,
      )}
    `,
  );
}

function aplica(cambio: CambioEjecutable) {
  if (cambio.que === 'poner') {
    const celda = S.plan[cambio.dia]?.[cambio.hueco];
    // What is there already stays as it is, with the leftovers that it gives.
    if (celda?.r === cambio.id && (!celda.sobras || celda.congelada)) celda.fijo = true;
    else ponerPlato(cambio.dia, cambio.hueco, cambio.id);
  }
  // What one buys at work stays as it was.
  else if (cambio.que === 'siempre')
    S.habituales[cambio.hueco] = [...(S.habituales[cambio.hueco] ?? []).filter(esFuera), ...cambio.ids];
}

/** All at once, so that one undo gives the whole menu back. */
function asPlanComida() {
  // The sheet may have been open past midnight, or while somebody ate.
  const cambios = cambiosEjecutables((V.cambiosMenu ?? []) satisfies Cambio[]);
  V.cambiosMenu = null;
  cerrarHoja();
  if (!cambios.length) {
    yaNo();
    return;
  }
  const uno = cambios.length === 1;
  cambiarMenu(
    uno ? 'el cambio del asistente' : 'los cambios del asistente',
    () => {
      cambios.forEach(aplica);
      // A day made anew keeps the dishes that were just put in it.
      for (const cambio of cambios) if (cambio.que === 'rehacer') regenerarDia(cambio.dia);
    },
    { claves: ['habituales', 'gustos'] },
  );
  toast(uno ? 'Hecho' : `${cuantos(cambios.length, 'cambio hecho', 'cambios hechos')}`, conDeshacer);
}

function leida(texto = ''): Nombrada | null {
  try {
    return JSON.parse(texto);
  } catch {
    return null;
  }
}

function haz(p: Ejecutable) {
  switch (p.accion) {
    case 'abrir':
      cerrarPantallas();
      return irA(destinoDe(p.destino)!);
    case 'rehacer-dia':
      return asRehacerDia(p.dia);
    case 'hacer-tarea':
      return asHacerTarea(p.id!);
    case 'a-la-compra':
      return asALaCompra(p.nombre);
    case 'plan-comida':
      return hojaCambiosMenu(cambiosEjecutables(p.cambios));
  }
}

/** The home may have changed since the button was drawn. */
function hacerAccionAsistente({ k }: Ctx) {
  const propuesta = leida(k);
  const viva = propuesta && accionEjecutable(propuesta);
  if (viva) haz(viva);
  else yaNo();
}

export const accionesPropuestas: Acciones = { 'as-hacer': hacerAccionAsistente, 'as-plan-ok': asPlanComida };
