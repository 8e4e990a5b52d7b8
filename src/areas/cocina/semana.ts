// The cooking week: what each of the coming days asks of the kitchen beyond its meals.

import { boton, fila, icoSeguro, lista, pon, rotulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { necesariasDe } from '../../nucleo/cocina/bases';
import { elHueco } from '../../nucleo/comida/planificador';
import {
  cuando,
  DIAS3,
  deCuando,
  diaSemana,
  diasSeguidos,
  elCuando,
  fechaCorta,
  hoyISO,
  lunesDe,
  sumaDias,
} from '../../nucleo/fechas';
import { cuantos, esc, listar, minuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { compara } from '../../nucleo/orden';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { sacarPara, semanaPlaneada, visperaDe } from '../comida/servicios';
import { compraProxima, comprasHasta, diaDeCompraFijo, proximaCompra, tandaDeHoy } from '../compra/servicios';
import {
  basesSesion,
  coreografiaSesion,
  deAhora,
  diasSesion,
  diasSinMenu,
  fueraEnSesion,
  hechaHacePoco,
} from './sesion';

interface Hito {
  iso: string;
  icono: string;
  titulo: string;
  detalle: string;
  botones?: readonly (readonly [texto: string, accion: string])[];
  hecho?: boolean;
}

const pendientes = (es: (linea: LineaCompra) => boolean): number =>
  S.compra.filter(linea => !linea.hecho && es(linea)).length;
const cosas = (n: number): string => cuantos(n, 'cosa', 'cosas');

/** The day of the big shop; for whoever shops when the list is made, before the session. */
function diaDeLaGrande(): string {
  if (diaDeCompraFijo() !== 'lista' || compraProxima()) return proximaCompra();
  const [hoy, { iso }] = [hoyISO(), deAhora()];
  return iso > hoy ? sumaDias(iso, -1) : hoy;
}

function compraGrande(iso: string): Hito {
  const enLista = pendientes(() => true);
  const hayMenu = semanaPlaneada(lunesDe(diasSesion()[0]!)) || necesariasDe(basesSesion()).size > 0;
  const sinLista = hayMenu
    ? 'Pasa el menú a la lista cuando lo tengas cerrado'
    : 'Primero el menú de esos días';
  return {
    iso,
    icono: 'compra',
    titulo: 'La compra grande',
    detalle: enLista ? `${cosas(enLista)} en la lista` : sinLista,
    botones: [
      enLista ? ['Ver la lista', 'ir-compra'] : ['Pasar a la compra', 'compra-desde-plan'],
      ['Cambiar el día', 'compra-dia-hoja'],
    ],
  };
}

function sesion(): Hito {
  const hecho = hechaHacePoco();
  const { platos, minutos } = coreografiaSesion();
  const libre = basesSesion().size
    ? 'Ya está en el congelador: libre'
    : diasSinMenu()
      ? 'Todavía no hay menú para esos días'
      : 'Esos días no usan ninguna base: libre';
  return {
    iso: deAhora().iso,
    icono: 'olla',
    hecho,
    titulo: hecho ? 'Sesión de cocina, hecha' : 'Sesión de cocina',
    detalle: platos.length
      ? `${num(minutos)}′ · ${platos.map(({ nombre }) => minuscula(nombre)).join(', ')}`
      : libre,
    botones: hecho ? [] : [['Ver la coreografía', 'ir-sesion']],
  };
}

/** What has to be done the evening before the session. */
function visperaDeLaSesion(): Hito[] {
  const { sesionIso, vispera } = coreografiaSesion();
  if (hechaHacePoco() || sesionIso === hoyISO()) return [];
  return vispera.map(({ plato, que }) => ({
    iso: sumaDias(sesionIso, -1),
    icono: 'olla',
    detalle: que,
    titulo: `La víspera de la sesión: ${minuscula(plato)}`,
  }));
}

/** The shops after it, or before: for what would spoil if it were bought then, or for another week. */
function otrasCompras(grande: string): Hito[] {
  const hoy = hoyISO();
  const desde = tandaDeHoy() ? hoy : sumaDias(hoy, 1);
  const dias = new Set(
    S.compra.flatMap(({ tanda = '' }) => (tanda >= desde && tanda !== grande ? tanda : [])),
  );
  const grandes = comprasHasta(sumaDias(hoy, 20));
  return [...dias].flatMap(iso => {
    const suyas = pendientes(({ tanda }) => tanda === iso);
    if (!suyas) return [];
    const titulo = grandes.includes(iso) ? 'La compra grande' : 'La compra de fresco';
    return {
      iso,
      icono: 'compra',
      titulo,
      detalle: cosas(suyas),
      botones: [['Ver la lista', 'ir-compra']] as const,
    };
  });
}

/** What has to be done the evening before a day. */
function laVispera(dia: string): Hito[] {
  const iso = sumaDias(dia, -1);
  const sacar = [...new Set(sacarPara(dia).map(({ r }) => r.nombre))];
  const titulo = `Sacar del congelador ${listar(sacar).toLowerCase()}`;
  return [
    ...(sacar.length ? [{ iso, icono: 'despensa', titulo, detalle: `Para ${elCuando(dia)}` }] : []),
    ...visperaDe(dia).map(({ iso: delDia, h, r }) => ({
      iso,
      icono: 'olla',
      titulo: r.vispera ?? '',
      detalle: `Para ${elHueco(h)} ${deCuando(delDia)}: ${minuscula(r.nombre)}`,
    })),
  ];
}

export function hitosDeComida(): Hito[] {
  const grande = diaDeLaGrande();
  const proximos = diasSeguidos(sumaDias(hoyISO(), 1), 8);
  return [
    ...[compraGrande(grande), ...(fueraEnSesion() ? [] : [sesion(), ...visperaDeLaSesion()])],
    ...[...otrasCompras(grande), ...proximos.flatMap(laVispera)],
  ].sort((a, b) => compara(a.iso, b.iso));
}

function dia(iso: string): string {
  const dicho = cuando(iso);
  return dicho === 'hoy' || dicho === 'mañana' ? dicho : DIAS3[diaSemana(iso)]!;
}

const filaHito = ({ iso, icono, titulo, detalle, botones = [], hecho }: Hito): Html =>
  fila(esc(titulo), {
    guia: rotulo(dia(iso)),
    detalle: esc(`${fechaCorta(iso)} · ${detalle}`),
    fin: icoSeguro(icono, { tam: 20 }),
    clase: hecho ? 'hecha' : iso === hoyISO() ? 'principal' : '',
    bajo:
      botones.length > 0 &&
      html`
        <div class="acciones">
          ${botones.map(([texto, accion], i) => boton(texto, toque(accion), { clase: i ? 'mini ghost' : 'mini suave' }))}
        </div>
      `,
  });

export const renderSemanaCocina = () =>
  pon(
    'hitos-comida',
    html`
      <section class="card">
        <h3>${ico('agenda', { tam: 20 })}La semana de cocina</h3>
        ${lista(hitosDeComida().map(filaHito))}
      </section>
    `,
  );
