import { type Area, type Ctx, invalidar, pon, protegida, S, V, vecinos } from '../../cascara';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { html, type Trozo } from '../../nucleo/html';
import { tarjetaComesFuera } from '../calendario/servicios';
import { tandaDeHoy, tarjetaAntesDeCompra, tarjetaFresco } from '../compra/servicios';
import { caduquean, tarjetaCaducan } from '../despensa/servicios';
import { lineaModoHoy, tarjetaViaje } from '../viajes/servicios';
import { tarjetaComidas } from './comidas';

const [MEDIODIA, NOCHE] = [12 * 60, 20 * 60];
const esManana = () => S.salud?.despertado === hoyISO() && minutosAhora() < MEDIODIA;

/** Each by itself: one bad record takes one card away, not the day. */
const TARJETAS: readonly (readonly [nombre: string, tarjeta: () => Trozo])[] = [
  ['cómo te has levantado', () => esManana() && vecinos.tarjetaDespertar?.(hoyISO())],
  ['cuándo acostarte', () => minutosAhora() >= NOCHE && vecinos.tarjetaDormir?.(hoyISO())],
  ['el viaje', tarjetaViaje],
  ['qué día es', () => lineaModoHoy(hoyISO())],
  ['qué comer', tarjetaComidas],
  ['el tratamiento', () => vecinos.tarjetaTratamientosHoy?.(hoyISO())],
  [
    'lo que caduca',
    () => {
      const filas = caduquean();
      return filas.length > 0 && tarjetaCaducan(filas);
    },
  ],
  [
    'la compra de hoy',
    () => {
      const tanda = tandaDeHoy();
      return tanda && tarjetaFresco(tanda);
    },
  ],
  ['lo que falta antes de la compra', tarjetaAntesDeCompra],
  ['los suplementos', () => vecinos.tarjetaSuplHoy?.(hoyISO())],
  ['los hábitos', () => vecinos.tarjetaHabitosHoy?.(hoyISO())],
  ['el ciclo', () => vecinos.tarjetaCicloHoy?.(hoyISO())],
  ['cómo estás', () => vecinos.tarjetaSaludHoy?.(hoyISO())],
  ['si comes fuera', tarjetaComesFuera],
];

const renderHoy = () =>
  pon(
    'hoy-cuerpo',
    html`<div class="tablero">${TARJETAS.map(([nombre, tarjeta]) => protegida('hoy', nombre, tarjeta))}</div>`,
  );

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
