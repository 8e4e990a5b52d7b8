// Starting Money over. The only way back is the copy taken before: without one, nothing goes.

import {
  $,
  boton,
  type Ctx,
  campoTexto,
  cerrarHoja,
  comparte,
  grave,
  guardar,
  hoja,
  invalidar,
  olvidarPasos,
  S,
  seguro,
  toast,
  toque,
} from '../../cascara';
import { hacerCopia, S_VACIO } from '../../estado';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { anotar } from '../../nucleo/registro';
import { fin } from '../finanzas/servicios';
import { sincroActiva } from '../sincro/servicios';

/** Shared, the kitty belongs to the whole home: what is removed here would be gone everywhere. */
const boteAparte = () => comparte('bote');

/** All that goes, as far as there is any. */
function loQueHay(): string {
  const { movimientos, reglas, posiciones, deudas, nominas, documentos, instantaneas } = fin();
  const { suscripciones, objetivos, cuentas, presupuesto } = fin();
  const cosas: [n: number | undefined, uno: string, varios: string][] = [
    [movimientos?.length, 'movimiento', 'movimientos'],
    [Object.keys(reglas ?? {}).length, 'categoría aprendida', 'categorías aprendidas'],
    [posiciones?.length, 'cosa en «Lo que tengo»', 'cosas en «Lo que tengo»'],
    [deudas?.length, 'deuda', 'deudas'],
    [nominas?.length, 'nómina', 'nóminas'],
    [documentos?.length, 'documento', 'documentos'],
    [instantaneas?.length, 'foto del patrimonio', 'fotos del patrimonio'],
    [suscripciones?.length, 'suscripción', 'suscripciones'],
    [objetivos?.length, 'meta', 'metas'],
    [cuentas?.length, 'cuenta', 'cuentas'],
    [Object.keys(presupuesto ?? {}).length, 'tope de gasto', 'topes de gasto'],
    [boteAparte() ? 0 : S.bote?.apuntes?.length, 'apunte del bote común', 'apuntes del bote común'],
  ];
  const hay = cosas.flatMap(([n, uno, varios]) => (n ? cuantos(n, uno, varios) : []));
  return hay.length ? `${hay.join(', ')}.` : 'Todavía no hay nada guardado.';
}

const tarjeta = (icono: string, titulo: string, texto: string): Html =>
  html`
    <section class="card">
      <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
      <p class="hint">${esc(texto)}</p>
    </section>
  `;

const hojaBorrarDinero = () =>
  hoja(
    'Empezar de cero en Dinero',
    'Lo que se va y lo que no',
    html`
      ${tarjeta('aviso', 'Se va todo esto', loQueHay())}
      ${tarjeta('check', 'No se toca', 'Las tareas, la compra, el menú, la despensa, la salud y todo lo demás. Esto solo borra el módulo de dinero.')}
      ${
        sincroActiva() &&
        html`<p class="hint">Como sincronizas todo, se borra también en tus otros dispositivos.</p>`
      }
      <p class="hint">
        Antes de borrar se guarda una copia de todo, y desde «Copias» se puede volver a ella. <b>La pila de deshacer no llega aquí</b>: la copia es la única vuelta atrás.
      </p>
      ${boton('Guardar una copia y seguir', toque('borrar-dinero-copia'), { clase: 'ancho' })}
      <p class="hint">
        ¿Solo quieres volver a importar los extractos? Eso es lo de abajo: se van los movimientos y los saldos, y se quedan la cartera, el patrimonio, los fijos y todo lo que la app ha aprendido de tus categorías.
      </p>
      ${boton('Borrar solo los movimientos', toque('borrar-dinero-copia', { k: 'movimientos' }), { clase: 'suave ancho' })}
    `,
  );

async function conCopia({ k }: Ctx) {
  toast('Guardando una copia…');
  let copia: string | null = null;
  try {
    copia = await hacerCopia(S);
  } catch (error) {
    anotar('fin:copia-antes-de-borrar', error);
  }
  if (copia) hojaBorrarDineroConfirmar(k === 'movimientos');
  else grave('No he podido guardar la copia, así que no borro nada');
}

const hojaBorrarDineroConfirmar = (soloMovs: boolean) =>
  hoja(
    soloMovs ? 'Borrar los movimientos' : 'Empezar de cero en Dinero',
    'La copia ya está guardada',
    html`
      <p class="hint">
        Escribe <b>BORRAR</b> para habilitar el botón. Después hay que tocarlo dos veces: no queremos que esto pase por un roce.
      </p>
      ${campoTexto('bd-palabra', 'Escríbelo', '', 'BORRAR')}
      <button
        type="button"
        class="btn peligro ancho"
        id="bd-borrar"
        disabled
        ${toque('borrar-dinero', { k: soloMovs ? 'movimientos' : undefined })}
      >
        ${esc(soloMovs ? 'Borrar los movimientos' : 'Borrarlo todo')}
      </button>
      <p class="hint">Si te arrepientes después: Ajustes → Mis datos → Copias.</p>
    `,
  );

export function alEscribir({ value }: HTMLInputElement) {
  const boton = $<HTMLButtonElement>('#bd-borrar');
  if (boton) boton.disabled = value.trim().toUpperCase() !== 'BORRAR';
}

function borrar({ b, k }: Ctx) {
  if (!seguro(b, 'Toca otra vez para borrar')) return;
  const { fin: vacio, bote } = S_VACIO();
  const soloMovs = k === 'movimientos';
  const conBote = !soloMovs && !boteAparte();
  if (soloMovs) {
    const { movimientos, saldos, cierres, cuentasEsperadas, vistoCierre, vistoNomina } = vacio;
    Object.assign(S.fin, { movimientos, saldos, cierres, cuentasEsperadas, vistoCierre, vistoNomina });
  } else Object.assign(S, { fin: vacio, ...(conBote && { bote }) });
  // An earlier step would bring the old money back over the new.
  olvidarPasos(conBote ? ['fin', 'bote'] : ['fin']);
  guardar();
  cerrarHoja();
  invalidar('hoy', 'mod-finanzas', 'mod-hogar', 'todo', 'cabecera');
  toast(`${soloMovs ? 'Movimientos borrados' : 'Dinero vacío'}. La copia está en Ajustes → Mis datos`);
}

export const acciones = {
  'borrar-dinero-abrir': hojaBorrarDinero,
  'borrar-dinero-copia': conCopia,
  'borrar-dinero': borrar,
};
