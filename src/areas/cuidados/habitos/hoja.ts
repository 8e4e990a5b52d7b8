// The sheet of a habit, and what changes one.

import {
  type Acciones,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoCuando,
  campoLista,
  campoNumero,
  campoTexto,
  cerrarHoja,
  chip,
  conDestello,
  D,
  escrito,
  grave,
  hoja,
  marcar,
  modulo,
  mutar,
  numeroDe,
  type Repintable,
  toast,
  toque,
  V,
} from '../../../cascara';
import { hoyISO } from '../../../nucleo/fechas';
import { esc } from '../../../nucleo/formato';
import { TIPOS } from '../../../nucleo/hogar/ocio';
import { html } from '../../../nucleo/html';
import { alternar, hechoEl, LETRAS, normaliza, nuevo } from '../../../nucleo/salud/habitos';
import type { Habito } from '../../../nucleo/tipos/cuidados';
import { habitos, ocioDeHabito, sugerenciasHabito } from './estado';

const SECCIONES: readonly Repintable[] = ['cuidados', 'hoy', 'mod-ocio', 'cabecera'];
const habitoDe = (id: string | undefined) => habitos().lista.find(h => h.id === id);

const NUEVO: Habito = normaliza({ meta: { n: 10, u: 'min' } });

export function hojaHabito(id?: string) {
  const guardado = habitoDe(id);
  if (id && !guardado) return;
  const { nombre, meta, hora, dias, ocio } = guardado ?? NUEVO;
  V.habito = { id: guardado?.id ?? '', dias: new Set(dias) };
  const unidades = new Set([...(D.habitos?.unidades ?? ['min']), ...(meta ? [meta.u] : [])]);
  hoja(
    guardado ? 'Cambiar el hábito' : 'Un hábito',
    'Sin rachas: cuenta la semana y cada lunes empieza de cero.',
    html`
      ${campoTexto('hab-nombre', 'Qué', nombre === NUEVO.nombre ? '' : nombre, 'Leer', 50)}
      <div class="campos de-dos">
        ${campoNumero({ id: 'hab-n', etiqueta: 'Cada vez', valor: meta?.n ?? null })}
        ${campoLista(
          'hab-u',
          'Unidad',
          [...unidades].map(u => [u, u] as const),
          meta?.u ?? 'min',
        )}
      </div>
      ${campoCuando('hab-hora', 'Hacia qué hora (opcional)', 'time', hora)}
      <section class="pila">
        <h3 class="grupo">Qué días</h3>
        <div class="chips semana" role="group" aria-label="Qué días">
          ${LETRAS.map((letra, n) => chip(esc(letra), toque('hab-dia-sem', { n: String(n) }), dias.includes(n)))}
        </div>
        <p class="hint">Sin ninguno marcado, todos los días.</p>
      </section>
      ${
        modulo('ocio') &&
        campoLista(
          'hab-ocio',
          'Va con Entretenimiento',
          [['', 'No'], ...TIPOS.map(({ id: tipo, nombre: uno }) => [tipo, `${uno}s a medias`] as const)],
          ocio ?? '',
        )
      }
      ${guardado && botonQuitar('Dejarlo', toque('hab-dejar', { id: guardado.id }))}
      ${botonGuardar(toque('hab-guardar'), guardado ? 'Guardar' : 'Apuntarlo')}
    `,
  );
}

function elegirDia({ b, n }: Ctx) {
  const dias = V.habito?.dias;
  const dia = Number(n);
  if (!dias) return;
  if (!dias.delete(dia)) dias.add(dia);
  marcar([b], () => dias.has(dia));
}

function guardarHabito() {
  const nombre = escrito('hab-nombre');
  if (!nombre) return grave('Dime qué hábito', 'hab-nombre');
  const datos = {
    nombre,
    meta: { n: numeroDe('hab-n') ?? 0, u: escrito('hab-u') || 'min' },
    hora: escrito('hab-hora'),
    dias: [...(V.habito?.dias ?? [])],
    ...(modulo('ocio') && { ocio: (escrito('hab-ocio') || null) as Habito['ocio'] }),
  };
  const viejo = habitoDe(V.habito?.id);
  mutar(viejo ? 'el cambio' : `«${nombre}»`, ['habitos'], SECCIONES, () => {
    const todos = habitos();
    if (viejo) {
      todos.lista = todos.lista.map(h => (h === viejo ? normaliza({ ...viejo, ...datos }) : h));
      return;
    }
    const idea = sugerenciasHabito().find(una => una.nombre.toLowerCase() === nombre.toLowerCase());
    todos.lista = [...todos.lista, nuevo({ ...datos, icono: idea?.icono }, hoyISO(), Date.now())];
  });
  cerrarHoja();
  toast(viejo ? 'Cambiado' : `${nombre}: apuntado`, { conDeshacer: true });
}

function apuntarIdea({ id }: Ctx) {
  const idea = sugerenciasHabito().find(una => una.id === id);
  if (!idea) return;
  mutar(`«${idea.nombre}»`, ['habitos'], SECCIONES, () => {
    habitos().lista = [...habitos().lista, nuevo(idea, hoyISO(), Date.now())];
  });
  toast(`${idea.nombre}: apuntado. Márcalo aquí o en Hoy cuando lo hagas`, { conDeshacer: true });
}

function dejarHabito({ id }: Ctx) {
  const h = habitoDe(id);
  if (!h) return;
  mutar(`dejar «${h.nombre}»`, ['habitos'], SECCIONES, () => {
    h.archivado = true;
  });
  cerrarHoja();
  toast(`${h.nombre}: dejado. Lo que hiciste se queda`, { conDeshacer: true });
}

function marcarDia({ id, iso }: Ctx) {
  const h = habitoDe(id);
  if (!h || !iso || iso > hoyISO()) return;
  const estaba = hechoEl(habitos().hechos, h.id, iso);
  conDestello(`h:${h.id}`);
  mutar(`«${h.nombre}»`, ['habitos'], SECCIONES, () => {
    habitos().hechos = alternar(habitos().hechos, h.id, iso, hoyISO());
  });
  const [titulo, otro] = estaba ? [] : ocioDeHabito(h);
  toast(`${h.nombre}: ${estaba ? 'desmarcado' : 'hecho'}`, {
    ...(titulo && !otro
      ? { boton: { accion: 'oc-ver', texto: 'Apuntar por dónde vas', id: titulo.id } }
      : { conDeshacer: true }),
  });
}

export const accionesHabitos: Acciones = {
  'hab-sugerencia': apuntarIdea,
  'hab-nuevo': () => hojaHabito(),
  'hab-editar': ({ id }) => hojaHabito(id),
  'hab-dia-sem': elegirDia,
  'hab-guardar': guardarHabito,
  'hab-dejar': dejarHabito,
  'hab-dia': marcarDia,
};
