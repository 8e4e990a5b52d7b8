import { type Area, type Ctx, invalidar, pon, V } from '../../cascara';
import { html } from '../../nucleo/html';
import { tandaDeHoy, tarjetaAntesDeCompra, tarjetaFresco } from '../compra/servicios';
import { tarjetaComidas } from './comidas';

function renderHoy() {
  const tanda = tandaDeHoy();
  pon('hoy-cuerpo', html`${tarjetaComidas()}${tanda && tarjetaFresco(tanda)}${tarjetaAntesDeCompra()}`);
}

function abrirHueco({ h }: Ctx) {
  const clave = `hueco-${h}`;
  V.abierto[clave] = !V.abierto[clave];
  invalidar('hoy');
}

export const hoy: Area = {
  nombre: 'hoy',
  acciones: { 'abrir-hueco': abrirHueco },
  secciones: { hoy: renderHoy },
};
