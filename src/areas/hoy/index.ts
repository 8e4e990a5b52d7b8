import { type Area, type Ctx, invalidar, pon, V } from '../../cascara';
import { html } from '../../nucleo/html';
import { tandaDeHoy, tarjetaAntesDeCompra, tarjetaFresco } from '../compra/servicios';
import { caduquean, tarjetaCaducan } from '../despensa/servicios';
import { tarjetaComidas } from './comidas';

function renderHoy() {
  const caducan = caduquean();
  const tanda = tandaDeHoy();
  pon(
    'hoy-cuerpo',
    html`
      ${tarjetaComidas()}
      ${caducan.length > 0 && tarjetaCaducan(caducan)}
      ${tanda && tarjetaFresco(tanda)}
      ${tarjetaAntesDeCompra()}
    `,
  );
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
