// Whether a charge is a cost of the car: asked where it may be, and read back when the sheet is saved.

import { $, campoLista, modulo, S } from '../../../cascara';
import { esc, tras } from '../../../nucleo/formato';
import { SUBS_COCHE, SUBS_QUIZA } from '../../../nucleo/hogar/vehiculos';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Movimiento } from '../../../nucleo/tipos/dinero';

export function selectorVehiculo(m: Movimiento | undefined): Html {
  const vehiculos = S.vehiculos ?? [];
  const [primero, ...otros] = vehiculos;
  if (!modulo('coche') || !m || m.cents >= 0 || !primero) return NADA;
  const { sub = '', vehiculo, noEsDelCoche } = m;
  if (!SUBS_COCHE.has(sub) && !SUBS_QUIZA.has(sub) && !vehiculo) return NADA;
  if (!otros.length) {
    const es = !noEsDelCoche && (vehiculo === primero.id || SUBS_COCHE.has(sub));
    return html`
      <label>
        <input type="checkbox" id="mo-v-uno"${es && html` checked`}>
        <span>Es un gasto ${esc(tras('de', primero.nombre))}</span>
      </label>
      <p class="hint">
        Cuenta en el coste del coche y en su €/km. Un parking del centro o un seguro que no es del coche se desmarca aquí.
      </p>
    `;
  }
  const suyos = vehiculos.map(({ id, nombre }) => [id, nombre] as const);
  return campoLista('mo-v', '¿De qué vehículo es?', [['', '— de ninguno —'], ...suyos], vehiculo);
}

/** What the sheet says about the car; nothing when it did not ask, or nobody touched a vehicle that it proposed. */
export function vehiculoElegido(sub: string): string | undefined {
  const casilla = $<HTMLInputElement>('#mo-v-uno');
  // Who only files an insurance among the car's costs has not said that it is none.
  if (casilla && !casilla.checked) return casilla.defaultChecked || !SUBS_COCHE.has(sub) ? '' : undefined;
  if (casilla && !casilla.defaultChecked) return S.vehiculos[0]?.id;
  const lista = $<HTMLSelectElement>('#mo-v');
  const antes = [...(lista?.options ?? [])].find(o => o.defaultSelected)?.value ?? '';
  return lista?.value === antes ? undefined : lista?.value;
}

export function apuntaVehiculo(m: Movimiento, vehiculo: string | undefined) {
  if (vehiculo === undefined) return;
  if (vehiculo) {
    m.vehiculo = vehiculo;
    delete m.noEsDelCoche;
  } else {
    delete m.vehiculo;
    m.noEsDelCoche = true;
  }
}
