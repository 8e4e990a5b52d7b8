// The first thing a new user sees: four short steps, and then their first week.

import {
  $,
  type Area,
  abrirCapa,
  boton,
  type Ctx,
  cerrarCapa,
  D,
  equipoDe,
  escrito,
  grave,
  guardar,
  irACocinar,
  marcar,
  numeroDe,
  pon,
  renderTodo,
  S,
  semanaTipo,
  sembrarDespensa,
  toast,
  todasLasAreas,
  toque,
  V,
  vecinos,
} from '../../cascara';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { PASOS } from './pasos';
import type { Respuestas } from './vista';

const caja = () => $('#bienvenida > div');

function abrirBienvenida() {
  V.bien = {
    n: 0,
    peso: S.pesoManual,
    libres: new Set(
      semanaTipo()
        .filter(dia => dia.libre)
        .map(dia => dia.d),
    ),
    equipo: new Map(D.disponibilidad.equipo.map(({ id }) => [id, equipoDe(id)])),
    fuera: new Set(),
  };
  const capa = $('#bienvenida');
  if (capa) capa.hidden = false;
  renderBienvenida(V.bien);
}

function renderBienvenida(bien: Respuestas) {
  const { n } = bien;
  const paso = PASOS[n];
  if (!paso) return;
  const ultimo = n === PASOS.length - 1;
  pon(
    'bien-cuerpo',
    html`
      <div class="bien-nido" data-n="${n}"></div>
      <p class="bien-cuenta">${n + 1} de ${PASOS.length}</p>
      <h2 id="bien-titulo" tabindex="-1">${esc(paso.titulo)}</h2>
      <p class="bien-texto">${esc(paso.texto)}</p>
      ${n === 0 && html`<div class="pila" id="bien-vuelta"></div>`}
      ${paso.controles(bien)}
      <div class="bien-pie">
        ${boton(ultimo ? 'Hacer mi primera semana' : 'Seguir', toque('bien-siguiente'), { clase: 'ancho' })}
        ${boton(n ? 'Saltar el resto' : 'Saltar y dejarlo como viene', toque('bien-saltar'), { clase: 'ghost ancho' })}
      </div>
    `,
  );
  // The house's own nest: every step puts an egg in it.
  const nido = $('.marca-agua svg')?.cloneNode(true);
  if (nido) $('.bien-nido')?.append(nido);
  const capa = caja();
  capa?.scrollTo(0, 0);
  if (capa) abrirCapa(capa);
  // What had the focus went with the step before: one goes on from what the new one is about.
  if (n) $('#bien-titulo')?.focus({ preventScroll: true });
}

/** Flips one answer; the chip changes where it stands, so that a long list keeps its place. */
const alterna = (cambia: (bien: Respuestas, ctx: Ctx) => boolean) => (ctx: Ctx) => {
  if (!V.bien) return;
  const on = cambia(V.bien, ctx);
  marcar([ctx.b], () => on);
};
function conmuta<T>(conjunto: Set<T>, valor: T): boolean {
  if (conjunto.delete(valor)) return false;
  conjunto.add(valor);
  return true;
}

function siguiente() {
  const { bien } = V;
  if (!bien) return;
  const peso = numeroDe('bien-peso', { puntoDecimal: true });
  if (peso === null ? escrito('bien-peso') : peso && (peso <= 20 || peso >= 300))
    return grave('Ese peso no vale', 'bien-peso');
  if (peso) bien.peso = peso;
  if (bien.n === PASOS.length - 1) return cerrarBienvenida();
  bien.n++;
  renderBienvenida(bien);
}

/** Writes the answers of the steps that were reached, and nothing of the others. */
function aplicar({ n, peso, libres, equipo }: Respuestas) {
  if (peso) S.pesoManual = peso;
  if (n >= 1)
    S.tipo = structuredClone(semanaTipo()).map(dia => {
      const libre = libres.has(dia.d);
      // It was promised to be a day with time to cook.
      const { minutos_cocina } = libre && !dia.libre ? { ...dia, ...D.disponibilidad.modos.libre } : dia;
      return { ...dia, libre, minutos_cocina };
    });
  if (n >= 2) S.equipo = { ...S.equipo, ...Object.fromEntries(equipo) };
  S.presentado = true;
}

/** Safe to repeat: what was sown once is not sown again. */
async function cerrarBienvenida() {
  // Who skips it at once is faster than the areas that plan the week.
  await todasLasAreas();
  const { bien } = V;
  if (!bien) return;
  aplicar(bien);
  vecinos.sembrarTareas?.();
  sembrarDespensa(bien.n === PASOS.length - 1 ? bien.fuera : undefined);
  vecinos.aseguraSemana?.();
  guardar();
  const capa = $('#bienvenida');
  if (capa) capa.hidden = true;
  const dentro = caja();
  if (dentro) cerrarCapa(dentro);
  V.bien = null;
  renderTodo();
  irACocinar();
  toast('Esta es tu semana. Cámbiala tocando cualquier plato.');
}

export const bienvenida: Area = {
  nombre: 'bienvenida',
  acciones: {
    'bien-dia': alterna(({ libres }, { n }) => conmuta(libres, Number(n))),
    'bien-equipo': alterna(({ equipo }, { id = '' }) => !!equipo.set(id, !equipo.get(id)).get(id)),
    'bien-basico': alterna(({ fuera }, { id = '' }) => !conmuta(fuera, id)),
    'bien-siguiente': siguiente,
    'bien-saltar': cerrarBienvenida,
  },
  intros: [{ campo: '#bien-peso', al: siguiente }],
  vecinos: { abrirBienvenida },
};
