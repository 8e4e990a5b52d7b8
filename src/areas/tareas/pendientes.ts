// What the house asks today, what waits, what comes later, and the week ahead.

import { fila, lista as filas, plegable, ponPartes, rotulo } from '../../cascara';
import { ico } from '../../iconos';
import type { DelDia, DiaDeCasa, Ordenada } from '../../nucleo/casa/tareas';
import { fechaCorta, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import { chipPreguntar } from '../asistente/servicios';
import { tarjetaSesionCasa } from '../cocina/servicios';
import { fueraHoy } from '../viajes/servicios';
import { pintaTareas } from './fila';
import { filtroDeQuien, seVe } from './quien';
import {
  lineaPresupuesto,
  type PresupuestoCasa,
  presupuestoCasa,
  semanaDeCasa,
  tareasDeHoy,
  tareasOrdenadas,
} from './servicios/dia';

const enHoras = (minutos: number): string =>
  `${Math.floor(minutos / 60)} h ${String(minutos % 60).padStart(2, '0')}`;

function filaDia({ iso, fuera, tareas, usados, tope }: DiaDeCasa): Html {
  const guia = rotulo(fechaCorta(iso));
  if (!tareas.length) return fila(fuera ? html`Fuera de casa` : html`Libre`, { guia, clase: 'baja vacia' });
  return fila(
    une(
      tareas.map(({ t, colgada }) => (colgada ? html`<i>${esc(t.nombre)}</i>` : esc(t.nombre))),
      esc(' · '),
    ),
    { guia, detalle: esc(`${usados} de ${tope} min`) },
  );
}

/** Where each chore would fit in the seven days to come. Nothing of it is settled. */
export function tarjetaSemanaCasa(): Html {
  const dias = semanaDeCasa();
  const minutos = dias.flatMap(({ tareas }) => tareas).reduce((suma, { t }) => suma + t.minutos, 0);
  if (!dias.some(({ tareas }) => tareas.length)) return NADA;
  const semana = plegable({
    clave: 'casa-semana',
    etiqueta: 'Esta semana',
    icono: 'agenda',
    resumen: enHoras(minutos),
    seccion: 'casa',
    html: () => html`
      <p class="hint">
        Dónde cabe cada cosa en los siete días que vienen, con los huecos que te deja la agenda. <b>Es una propuesta</b>: lo de cada día se decide ese día, y hoy manda la lista de abajo.
      </p>
      ${filas(dias.map(filaDia))}
    `,
  });
  return html`<section class="card densa">${semana}</section>`;
}

const cabecera = (icono: string, titulo: string, cuantas: string | number): Html =>
  html`
    <div class="card-cab">
      <h3>${ico(icono, { tam: 20 })}${esc(titulo)}</h3>
      <span class="pill">${esc(cuantas)}</span>
    </div>
  `;

function tarjetaHoy(lista: readonly DelDia[], presupuesto: PresupuestoCasa, deViaje: boolean): Html {
  const hechas = lista.filter(({ hecha }) => hecha).length;
  return html`
    <section class="card${hechas < lista.length && esc(' toca')}">
      ${cabecera('reloj', 'Hoy', `${hechas}/${lista.length}`)}
      ${
        lista.length
          ? html`${!deViaje && lineaPresupuesto(presupuesto)}${pintaTareas(lista, { deHoy: true })}`
          : html`
            <p class="hint">
              ${esc(deViaje ? 'Estás fuera: hoy no hay nada de casa.' : 'Nada pendiente. La casa está al día.')}
            </p>
          `
      }
    </section>
  `;
}

const tarjetaAplazadas = (aplazadas: readonly Ordenada[]): Html =>
  html`
    <section class="card">
      ${cabecera('luna', 'Aplazadas a mañana', aplazadas.length)}
      <p class="hint">
        Las apartaste tú. Vuelven mañana, y cuantas más veces se aplaza algo, más arriba sale.
      </p>
      ${pintaTareas(aplazadas)}
    </section>
  `;

/** `lleno`: the day's list leaves no room for them. */
const tarjetaSinHueco = (
  esperan: readonly Ordenada[],
  { tope, usados }: PresupuestoCasa,
  lleno: boolean,
): Html =>
  html`
    <section class="card espera">
      ${cabecera('aviso', 'Esperando hueco', esperan.length)}
      ${
        lleno &&
        html`
          <p class="hint">
            Ya tocaban, pero hoy no cabían: caben ${esc(tope)} min y la lista ya lleva ${esc(usados)}. Se colocan solas en cuanto tengas un día con margen.
          </p>
        `
      }
      ${pintaTareas(esperan)}
    </section>
  `;

const tarjetaLuego = (luego: readonly Ordenada[]): Html =>
  html`
    <h3 class="grupo">Más adelante</h3>
    <section class="card">
      ${
        luego.length
          ? pintaTareas(luego)
          : html`<p class="hint">Nada más por ahora: todo lo que toca está arriba.</p>`
      }
    </section>
  `;

const PARTES = [
  'casa-dequien',
  'casa-sesion',
  'casa-semana',
  'casa-hoy',
  'casa-aplazadas',
  'casa-hueco',
  'casa-luego',
  'casa-duda',
];
const ENTERAS = ['casa-dequien', 'casa-semana'];
/** A tap changes one or two of them: the others stay in the page as they are. */
const MARCO = html`
  <div class="tablero">
    ${PARTES.map(id => html`<div id="${esc(id)}"${ENTERAS.includes(id) && html` class="entero"`}></div>`)}
  </div>
`;

export function renderPendientes() {
  const hoy = hoyISO();
  const todas = tareasDeHoy(hoy);
  const deHoy = todas.filter(seVe);
  const presupuesto = presupuestoCasa(hoy, deHoy);
  const deViaje = fueraHoy(hoy);
  // On a day away nothing waits for room, and one's own chores alone do not tell how full the day is.
  const lleno = !deViaje && deHoy.length === todas.length;

  const yaEstan = new Set(deHoy.map(({ t }) => t.id));
  const resto = tareasOrdenadas().filter(una => !yaEstan.has(una.t.id) && seVe(una));
  const aplazadas = resto.filter(({ e }) => e.esperando);
  const sinHueco = resto.filter(({ e }) => !e.esperando && e.dias <= 0);
  const luego = resto.filter(({ e }) => !e.esperando && e.dias > 0);

  const partes: Html[] = [
    filtroDeQuien(),
    tarjetaSesionCasa(),
    tarjetaSemanaCasa(),
    tarjetaHoy(deHoy, presupuesto, deViaje),
    aplazadas.length ? tarjetaAplazadas(aplazadas) : NADA,
    sinHueco.length ? tarjetaSinHueco(sinHueco, presupuesto, lleno) : NADA,
    tarjetaLuego(luego),
    chipPreguntar('¿Qué me queda por hacer en casa?'),
  ];
  ponPartes(
    'tareas',
    MARCO,
    partes.map((parte, i) => [PARTES[i]!, parte] as const),
  );
}
