// The month at a glance: a dot for each thing that a day holds.

import {
  $$,
  botonAnadir,
  type Ctx,
  marcar,
  modulo,
  periodo,
  pon,
  ponPartes,
  S,
  toque,
  V,
} from '../../cascara';
import { HUECOS } from '../../nucleo/comida/huecos';
import { diaSemana, fechaLarga, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { diasDelMes, mesMenos, nombreMesLargo } from '../../nucleo/meses';
import { diasDelCiclo } from '../cuidados/servicios';
import { hayDeporte } from '../deporte/servicios';
import { tareasDeHoy } from '../tareas/servicios';
import { fueraHoy } from '../viajes/servicios';
import { detalleDia } from './detalle';
import { eventosDe } from './dia';

/** What a dot stands for; its colour goes by the same name. */
type Punto = 'comida' | 'casa' | 'agenda' | 'deporte' | 'ciclo' | 'ciclo prev';
const ET_PUNTO: Record<Punto, string> = {
  comida: 'menú',
  casa: 'casa',
  agenda: 'agenda',
  deporte: 'deporte',
  ciclo: 'regla',
  'ciclo prev': 'regla prevista',
};

const punto = (cual: Punto) => html`<span class="punto ${esc(cual)}"></span>`;

function puntosDe(iso: string, ciclo: ReadonlyMap<string, string> | undefined): Punto[] {
  const eventos = eventosDe(iso);
  const regla = ciclo?.get(iso);
  const hay: readonly (readonly [Punto, boolean])[] = [
    ['comida', HUECOS.some(hueco => !!S.plan[iso]?.[hueco]?.r)],
    ['casa', tareasDeHoy(iso).length > 0],
    ['agenda', eventos.some(ev => !ev.fijo && !ev.deporte)],
    ['deporte', hayDeporte(eventos)],
    [regla === 'previsto' ? 'ciclo prev' : 'ciclo', !!regla],
  ];
  return hay.flatMap(([cual, esta]) => (esta ? cual : []));
}

function celda(iso: string, puntos: readonly Punto[]): Html {
  const [hoy, fuera] = [iso === hoyISO(), fueraHoy(iso)];
  const clases = [hoy && 'hoy', fuera && 'viaje'].filter(Boolean).join(' ');
  const que = [...puntos.map(cual => ET_PUNTO[cual]), ...(fuera ? ['fuera de casa'] : [])].join(', ');
  const dia = Number(iso.slice(8));
  return html`
    <button
      type="button"
      class="${esc(clases)}"
      ${toque('mes-dia', { iso })}
      ${hoy && html`aria-current="date"`}
      aria-label="${esc(`${fechaLarga(iso)}${que && `: ${que}`}`)}"
    >
      ${dia}
      <span class="puntos">${puntos.map(punto)}</span>
    </button>
  `;
}

function rejilla(mes: string): Html {
  const ciclo = modulo('ciclo') ? diasDelCiclo(mes) : undefined;
  const dias = Array.from({ length: diasDelMes(mes) }, (_, i) => `${mes}-${String(i + 1).padStart(2, '0')}`);
  const antes = (diaSemana(dias[0]!) + 6) % 7;
  const leyenda: readonly (readonly [Punto, boolean])[] = [
    ['comida', true],
    ['casa', true],
    ['agenda', true],
    ['deporte', modulo('deporte')],
    ['ciclo', modulo('ciclo')],
  ];
  return html`
    ${periodo(esc(nombreMesLargo(mes)), {
      de: 'mes',
      antes: toque('mes-atras'),
      despues: toque('mes-adelante'),
    })}
    <div class="calendario">
      ${[...'LMXJVSD'].map(inicial => html`<small aria-hidden="true">${esc(inicial)}</small>`)}
      ${Array.from({ length: antes }, () => html`<span></span>`)}
      ${dias.map(iso => celda(iso, puntosDe(iso, ciclo)))}
    </div>
    <p class="leyenda" aria-hidden="true">
      ${leyenda.map(([cual, sale]) => sale && html`<span class="ley-chip">${punto(cual)}${esc(ET_PUNTO[cual])}</span>`)}
      <span class="ley-chip"><span class="punto viaje"></span>fuera de casa</span>
    </p>
  `;
}

const MARCO = html`
  ${botonAnadir('Añadir un evento', toque('nuevo-evento'))}
  <div class="tablero">
    <section class="card" id="mes-dias"></section>
    <section class="card" id="mes-detalle"></section>
  </div>
`;

/** Painted apart from the dots, so that a tap on a day answers at once. */
function pintarDia() {
  const elegido = V.diaSel || hoyISO();
  marcar($$('#mes .calendario > button'), celda => celda.dataset.iso === elegido);
  pon('mes-detalle', detalleDia(elegido))?.classList.toggle('toca', elegido === hoyISO());
}

export function renderMes() {
  V.mes ||= hoyISO().slice(0, 7);
  ponPartes('mes', MARCO, [['mes-dias', rejilla(V.mes)]]);
  pintarDia();
}

export const elegirDia = ({ iso = '' }: Ctx) => {
  V.diaSel = iso;
  pintarDia();
};
export const pasarMes = (meses: number) => () => {
  V.mes = mesMenos(V.mes, -meses);
  renderMes();
};
