// A cash expense in two taps: how much, and where.

import {
  boton,
  type Ctx,
  campoNumero,
  cerrarHoja,
  grave,
  hoja,
  icoSeguro,
  numeroDe,
  S,
  toast,
  toque,
} from '../../../cascara';
import { aCents, masUsadas, porFecha } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import { cts, esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import { centimos } from '../../../nucleo/tipos/dinero';
import { cambiar, movimientos, subDe } from '../servicios';

const DE_PARTIDA = ['super', 'restaurante', 'gasolina', 'salir'];

export function hojaGastoRapido() {
  const usadas = masUsadas(movimientos(), hoyISO());
  const subs = (usadas.length ? usadas : DE_PARTIDA).flatMap(id => subDe(id) ?? []);
  hoja(
    'Apuntar un gasto',
    'El importe y dónde. La fecha es hoy.',
    html`
      ${campoNumero({ id: 'gr-importe', etiqueta: 'Cuánto (€)', ejemplo: '0,00' })}
      <h3 class="grupo">En qué</h3>
      <div class="acciones">
        ${subs.map(
          ({ id, nombre, icono }) =>
            html`
              <button type="button" class="btn suave" ${toque('gasto-rapido', { k: id })}>
                ${icoSeguro(icono, { tam: 20 })}
                ${esc(nombre)}
              </button>
            `,
        )}
      </div>
      <p class="hint">
        ${esc(
          usadas.length
            ? 'Estas son las que más usas. Para cualquier otra, o para poner concepto y fecha, usa la hoja completa.'
            : 'Estas son de partida; en cuanto apuntes unas cuantas, aquí saldrán las tuyas.',
        )}
      </p>
      ${boton('Apuntarlo con todo el detalle', toque('nuevo-movimiento', { k: 'gasto' }), { clase: 'ghost ancho' })}
    `,
  );
}

function apuntar({ k }: Ctx) {
  const cents = aCents(numeroDe('gr-importe'));
  if (cents <= 0) return grave('Pon el importe primero', 'gr-importe');
  const sub = subDe(k);
  if (!sub) return grave('Esa categoría ya no existe');
  cambiar('apuntar el gasto', () => {
    S.fin.movimientos.push({
      id: idNuevo('mv'),
      fecha: hoyISO(),
      concepto: sub.nombre,
      cents: centimos(-cents),
      sub: sub.id,
      aMano: true,
      subManual: true,
    });
    S.fin.movimientos.sort(porFecha);
  });
  cerrarHoja();
  toast(`${cts(-cents)} en ${sub.nombre}`, { conDeshacer: true });
}

export const acciones = { 'gasto-rapido-abrir': hojaGastoRapido, 'gasto-rapido': apuntar };
