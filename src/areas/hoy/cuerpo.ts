// The whole of Today: what matters at this hour first, the rest folded and named.

import { type Ctx, costura, invalidar, lineaAvance, protegida, S, V } from '../../cascara';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import { esc, listar, mayuscula } from '../../nucleo/formato';
import { type Html, html, NADA, type Trozo } from '../../nucleo/html';
import { intenta } from '../../nucleo/registro';
import { tarjetaArmario } from '../armario/servicios';
import { tarjetaAsistenteHoy } from '../asistente/servicios';
import { tarjetaComesFuera } from '../calendario/servicios';
import { tarjetaSesionCasa } from '../cocina/servicios';
import { tandaDeHoy, tarjetaAntesDeCompra, tarjetaFresco } from '../compra/servicios';
import {
  tarjetaCicloHoy,
  tarjetaHabitosHoy,
  tarjetaSuplHoy,
  tarjetaTratamientosHoy,
} from '../cuidados/servicios';
import { caduquean, tarjetaCaducan } from '../despensa/servicios';
import { tarjetaDiario } from '../diario/servicios';
import { tarjetaDeporteHoy } from '../gimnasio/servicios';
import { tarjetaDespertar, tarjetaDormir, tarjetaSaludHoy } from '../salud/servicios';
import { tareasDeHoy } from '../tareas/servicios';
import { tarjetaViaje, viajeDe } from '../viajes/servicios';
import { tarjetaAgenda, tarjetaCasa } from './casa';
import { tarjetaComidas } from './comidas';
import { tarjetaDineroHoy } from './dinero';
import { tarjetaVence } from './vence';
import { tarjetaAlVolver, tarjetaAntesDeIrte } from './viaje';

const [MEDIODIA, NOCHE] = [12 * 60, 20 * 60];

/** How each is called, should it fail, and the card; nothing when it has nothing to say. */
type Tarjeta = readonly [nombre: string, pinta: (hoy: string) => Trozo];

const PRINCIPAL: readonly Tarjeta[] = [
  [
    'cómo te has levantado',
    hoy => S.salud?.despertado === hoy && minutosAhora() < MEDIODIA && tarjetaDespertar(hoy),
  ],
  ['cuándo acostarte', hoy => minutosAhora() >= NOCHE && tarjetaDormir(hoy)],
  ['lo de antes de irte', tarjetaAntesDeIrte],
  ['la vuelta del viaje', tarjetaAlVolver],
  ['el viaje', tarjetaViaje],
  ['qué comer', tarjetaComidas],
  ['las tareas de casa', tarjetaCasa],
  ['el deporte', tarjetaDeporteHoy],
  ['el tratamiento', tarjetaTratamientosHoy],
  [
    'lo que caduca',
    () => {
      const filas = viajeDe() ? [] : caduquean();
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
  ['la sesión de cocina', tarjetaSesionCasa],
  ['el dinero', tarjetaDineroHoy],
  ['si comes fuera', tarjetaComesFuera],
  ['la agenda de hoy', tarjetaAgenda],
  ['lo que vence', tarjetaVence],
];

/** Named on the seam that folds them. */
const TAMBIEN: readonly Tarjeta[] = [
  ['Salud', tarjetaSaludHoy],
  ['Armario', tarjetaArmario],
  ['Ciclo', tarjetaCicloHoy],
  ['Suplementos', tarjetaSuplHoy],
  ['Hábitos', tarjetaHabitosHoy],
  ['Asistente', tarjetaAsistenteHoy],
  ['Diario', tarjetaDiario],
];

/** Each by itself: one bad record takes one card away, not the day. */
const pintadas = (tarjetas: readonly Tarjeta[], hoy: string) =>
  tarjetas
    .map(([nombre, pinta]) => ({ nombre, tarjeta: protegida('hoy', nombre.toLowerCase(), () => pinta(hoy)) }))
    .filter(({ tarjeta }) => tarjeta);

/** "Salud, armario y diario" */
const enumera = (nombres: readonly string[]): string => mayuscula(listar(nombres).toLowerCase());

function tambienHoy(hoy: string): Html {
  const hay = pintadas(TAMBIEN, hoy);
  if (!hay.length) return NADA;
  return html`
    ${costura({
      tap: html`data-accion="tambien-hoy"`,
      abre: V.tambien,
      id: 'hoy-tambien',
      etiqueta: esc('También hoy'),
      resumen: enumera(hay.map(({ nombre }) => nombre)),
    })}
    <div id="hoy-tambien" class="tablero"${!V.tambien && esc(' hidden')}>
      ${V.tambien && hay.map(({ tarjeta }) => tarjeta)}
    </div>
  `;
}

const avance = (hoy: string): Html =>
  intenta('hoy:avance', () => lineaAvance(hoy, tareasDeHoy(hoy), viajeDe(hoy)), NADA);

export function cuerpoDeHoy(): Html {
  const hoy = hoyISO();
  return html`
    ${avance(hoy)}
    <div class="tablero">${pintadas(PRINCIPAL, hoy).map(({ tarjeta }) => tarjeta)}</div>
    ${tambienHoy(hoy)}
  `;
}

export function alternarTambien(_: Ctx) {
  V.tambien = !V.tambien;
  invalidar('hoy');
}
