// The card that tells how the listener stands, and the sheet that chooses whom it listens to.

import {
  boton,
  botonGuardar,
  type Ctx,
  cerrarHoja,
  filaInterruptor,
  grave,
  hoja,
  lista,
  modulo,
  pintaSeccion,
  rehacerHoja,
  toast,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { nombreDePaquete, PAQUETES } from '../../nucleo/dinero/pagos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { enApp } from '../../plataforma';
import { movimientos } from '../finanzas/servicios';
import { configurar, disponible, estado, pedirPermiso } from './puente';
import './vista';

/** The answer paints the card again. */
function preguntaEstado() {
  V._pagosEstado = {
    hay: disponible(),
    permiso: false,
    activo: false,
    paquetes: [],
    pendientes: 0,
    cargando: true,
  };
  void estado().then(dicho => {
    V._pagosEstado = dicho;
    pintaSeccion('mod-finanzas');
  });
}

const tarjeta = (titulo: string, cuerpo: Html, insignia: Html | '' = ''): Html => html`
  <section class="card">
    <div class="card-cab"><h3>${ico('tienda', { tam: 20 })}${esc(titulo)}</h3>${insignia}</div>
    ${cuerpo}
  </section>
`;
const ELEGIR = boton('Elegir qué apps', toque('hoja-pagos'), { clase: 'suave' });

const sinPermiso = (): Html =>
  tarjeta(
    'Cazar el pago al vuelo',
    html`
      <p class="hint">
        Cada vez que pagues con el móvil o con la tarjeta, puedo preguntarte en el momento en qué va ese gasto — que es el único momento en que uno se acuerda. Lo demás llega a fin de mes hecho un bloque.
      </p>
      <p class="hint">
        <b>Lee las notificaciones de las apps que le digas, y solo de esas.</b> Es el permiso más gordo que pide esta app y se concede a mano en los ajustes de Android; lo que lea solo sale del móvil cifrado, si sincronizas todo.
      </p>
      <div class="acciones">${boton('Dar el permiso', toque('pagos-permiso'))}${ELEGIR}</div>
    `,
  );

export function bloquePagos(): Html {
  if (!enApp()) return NADA;
  if (!V._pagosEstado) preguntaEstado();
  const { hay, permiso, activo, paquetes, cargando } = V._pagosEstado!;
  if (!hay)
    return tarjeta(
      'Pagos con tarjeta',
      html`
        <p class="hint">
          Esta versión de la app no trae el lector de pagos. Llegará con la próxima actualización del APK: los cambios nativos no viajan por OTA.
        </p>
      `,
    );
  if (cargando) return NADA;
  if (!permiso) return sinPermiso();
  const n = movimientos().filter(m => m.provisional).length;
  const escucha = activo && paquetes.length > 0;
  return tarjeta(
    'Pagos con tarjeta',
    html`
      <p class="hint">
        ${esc(
          escucha
            ? `Escuchando ${paquetes.map(nombreDePaquete).join(', ')}.`
            : 'El permiso está dado pero no hay ninguna app elegida, así que no escucho nada. Con la lista vacía no se lee ni una notificación.',
        )}
      </p>
      ${
        n > 0 &&
        html`
          <p class="hint">
            Los pagos sin confirmar están en la lista del mes con su marca: cuando importes el extracto se funden solos con el movimiento de verdad y dejan de contar dos veces.
          </p>
        `
      }
      <div class="acciones">${ELEGIR}</div>
    `,
    n > 0 ? html`<span class="pill ambar">${n} sin confirmar</span>` : '',
  );
}

/** For the diagnosis of the phone. */
export function estadoPagos(): { texto: string; bien: boolean } {
  const mal = (texto: string) => ({ texto, bien: false });
  const dicho = V._pagosEstado;
  if (!dicho?.hay) return mal('el plugin no está');
  // Nobody listens then.
  if (!modulo('finanzas')) return mal('módulo apagado');
  if (!dicho.permiso) return mal('sin permiso de notificaciones');
  const n = dicho.activo ? dicho.paquetes.length : 0;
  if (!n) return mal('permiso dado, ninguna app elegida');
  return { texto: `escuchando ${cuantos(n, 'app', 'apps')}`, bien: true };
}

const NO_CONTESTA = 'El lector de pagos no contesta: prueba dentro de un momento';

function pintaHoja() {
  const elegidos = V.pagosElegidos ?? [];
  hoja(
    'Qué apps escucho',
    'Solo estas, y solo para sacar el importe y el comercio',
    html`
      ${lista(
        PAQUETES.map(({ id, nombre }) =>
          filaInterruptor(toque('pagos-app', { id }), elegidos.includes(id), nombre, ''),
        ),
      )}
      <p class="hint">
        Sin ninguna marcada no se lee absolutamente nada, que es lo que tiene que pasar: un lector que se traga las notificaciones de todo el móvil sin que nadie lo haya pedido es lo que este permiso no debe hacer.
      </p>
      ${botonGuardar(toque('guardar-pagos'))}
    `,
  );
}

/** Opens once the present choice is known: saved without it, the sheet would drop them all. */
export async function hojaPagos() {
  const { hay, mudo, paquetes } = await estado();
  if (!hay || mudo) return grave(NO_CONTESTA);
  V.pagosElegidos = paquetes;
  pintaHoja();
}

function elegirApp({ id = '' }: Ctx) {
  const antes = V.pagosElegidos ?? [];
  V.pagosElegidos = antes.includes(id) ? antes.filter(uno => uno !== id) : [...antes, id];
  rehacerHoja(pintaHoja);
}

async function guardarPagos() {
  // Apps that this list does not know are not listened to any more.
  const elegidos = PAQUETES.map(p => p.id).filter(id => V.pagosElegidos?.includes(id));
  cerrarHoja();
  await configurar(elegidos, elegidos.length > 0);
  const dicho = await estado();
  V._pagosEstado = dicho;
  pintaSeccion('mod-finanzas');
  const n = dicho.activo ? dicho.paquetes.length : 0;
  if (dicho.mudo) grave(NO_CONTESTA);
  else if (n && !dicho.permiso) toast('Falta darme el permiso');
  else toast(n ? `Escuchando ${cuantos(n, 'app', 'apps')}` : 'No escucho ninguna');
}

async function darPermiso() {
  await pedirPermiso();
  V._pagosEstado = null;
  toast('Busca «Olva» en la lista y enciéndelo');
}

export const acciones = {
  'hoja-pagos': hojaPagos,
  'pagos-app': elegirApp,
  'guardar-pagos': guardarPagos,
  'pagos-permiso': darPermiso,
};
