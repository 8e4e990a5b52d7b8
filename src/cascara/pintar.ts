// The repaint scheduler: handlers say what changed, and each named part is painted once in the next pass.

import { ico } from '../iconos';
import { recordarFoco } from '../nucleo/foco';
import { esc } from '../nucleo/formato';
import { type Html, html, type Trozo } from '../nucleo/html';
import { anotar, intenta } from '../nucleo/registro';
import { respiro } from '../nucleo/respiro';
import type { Pantalla, Pintor, PintorPropio, Repintable, Seccion, SeccionPintada } from './area';
import { enPasada, vaciarMemo } from './memo';
import { hayDatos, V } from './mundo';
import { pon } from './pagina';
import { PANTALLAS } from './pantallas';
import { subActual } from './subtabs';
import { acomodar } from './tiras';

export const enSalud = (mitad: string): boolean => V.panel === 'salud' && subActual('salud') === mitad;
export const enFinanzas = (mitad: string): boolean =>
  V.panel === 'finanzas' && subActual('finanzas') === mitad;

interface Fila {
  clave: Seccion;
  /** Takes the retry card. */
  ancla?: string;
  nombre: string;
  /** Whose painter to run now; none while its place is not in view. */
  pintor: () => SeccionPintada | null;
}
const cuidados = () => (enSalud('cuidados') ? 'cuidados' : null);
const papeles = () => (enFinanzas('papeles') ? 'mod-papeles' : null);

/** In the order in which they are painted. */
export const SECCIONES: readonly Fila[] = [
  { clave: 'cabecera', nombre: 'la cabecera', pintor: () => 'cabecera' },
  { clave: 'hoy', ancla: 'hoy-cuerpo', nombre: 'lo de hoy', pintor: () => 'hoy' },
  { clave: 'comida', ancla: 'semana', nombre: 'la comida', pintor: () => 'comida' },
  { clave: 'casa', ancla: 'tareas', nombre: 'las tareas', pintor: () => 'casa' },
  { clave: 'compra', ancla: 'lista', nombre: 'la compra', pintor: () => 'compra' },
  { clave: 'agenda', ancla: 'mes', nombre: 'la agenda', pintor: () => 'agenda' },
  { clave: 'todo', ancla: 'todo-modulos', nombre: 'el mapa', pintor: () => 'todo' },
  {
    clave: 'mod-finanzas',
    ancla: 'finanzas-cuerpo',
    nombre: 'el dinero',
    pintor: () => (enFinanzas('dinero') ? 'mod-finanzas' : null),
  },
  {
    clave: 'mod-cuerpo',
    ancla: 'cuerpo-cuerpo',
    nombre: 'el cuerpo',
    pintor: () => (enSalud('cuerpo') ? 'mod-cuerpo' : cuidados()),
  },
  { clave: 'cuidados', ancla: 'cuidados-tabs', nombre: 'los cuidados', pintor: cuidados },
  { clave: 'mod-botiquin', ancla: 'botiquin-cuerpo', nombre: 'el botiquín', pintor: cuidados },
  { clave: 'mod-papeles', ancla: 'papeles-tabs', nombre: 'los papeles', pintor: papeles },
  { clave: 'mod-suministros', ancla: 'suministros-cuerpo', nombre: 'los suministros', pintor: papeles },
  { clave: 'mod-coche', ancla: 'coche-cuerpo', nombre: 'los vehículos', pintor: papeles },
];
const FILA = new Map(SECCIONES.map(fila => [fila.clave, fila]));

/** The painters that the areas handed over: several areas may paint parts of one section. */
export const PINTORES = new Map<string, (Pintor | PintorPropio)[]>();
export const PINTAR_PANTALLA = new Map<Pantalla, Pintor>();

const sucias = new Set<Repintable | PintorPropio>();
let pedida = false;

/** Marks parts of the page as out of date. They are painted on the next frame, never before this returns. */
export const invalidar = (...claves: Repintable[]) => marcar(claves);

/** Marks what waits for its place to come into view, in a panel or block that has just been shown. */
export function invalidarLoQueAparece(sitio: Element | null) {
  const esperan = [...PINTORES.values()]
    .flat()
    .filter(
      pintor =>
        typeof pintor !== 'function' &&
        pintor.soloALaVista &&
        sitio?.contains(document.getElementById(pintor.ancla)),
    );
  if (esperan.length) marcar(esperan as PintorPropio[]);
}

function marcar(claves: readonly (Repintable | PintorPropio)[]) {
  for (const clave of claves) sucias.add(clave);
  if (pedida) return;
  pedida = true;
  let hecha = false;
  const pasada = () => {
    if (hecha) return;
    hecha = true;
    pedida = false;
    const copia = new Set(sucias);
    sucias.clear();
    // The header counts the chores that are left.
    if (copia.has('casa')) copia.add('cabecera');
    vaciarMemo();
    pintar(copia);
    V.destello = null;
    for (const paso of trasEsta.splice(0)) paso();
  };
  const cuandoSuelte = () => (apretado ? sueltan.push(pasada) : pasada());
  // Frames do not come while the page is hidden: the timer makes sure that the pass does.
  requestAnimationFrame(cuandoSuelte);
  setTimeout(cuandoSuelte, 120);
}

const trasEsta: (() => void)[] = [];
/** Runs a step once all that is marked stands on the page: at once when nothing is. */
export const trasRepintar = (paso: () => void) => void (pedida ? trasEsta.push(paso) : paso());

let apretado = false;
let sueltan: (() => void)[] = [];

/**
 * A press leaves the field one was in, which may change something: painted before the release, the button would
 * move from under the pointer and lose its click.
 */
export function esperarPulsaciones() {
  const soltar = () => {
    apretado = false;
    const pasadas = sueltan;
    sueltan = [];
    for (const pasada of pasadas) pasada();
  };
  let tope: ReturnType<typeof setTimeout> | undefined;
  document.addEventListener('pointerdown', () => {
    apretado = true;
    clearTimeout(tope);
    // Whoever holds it down, or drags, sees the change all the same.
    tope = setTimeout(soltar, 400);
  });
  // The click comes right after the release: what it changes shows in the very next frame.
  for (const fin of ['pointerup', 'pointercancel']) document.addEventListener(fin, () => setTimeout(soltar));
  document.addEventListener('click', () => void (apretado = false), true);
}

const pintoresDe = ({ pintor }: Fila) => {
  const de = pintor();
  return (de && PINTORES.get(de)) ?? [];
};

function pintar(claves: ReadonlySet<unknown>) {
  // Start-up paints everything once it is there.
  if (!hayDatos()) return;
  const secciones = SECCIONES.filter(
    fila => claves.has(fila.clave) || pintoresDe(fila).some(uno => claves.has(uno)),
  );
  const pantallas = [...claves].filter(clave => PANTALLAS.includes(clave as Pantalla)) as Pantalla[];
  const raices = new Set<HTMLElement>();
  for (const { ancla } of secciones) raices.add(panelDe(ancla) ?? document.body);
  for (const id of pantallas) {
    const el = document.getElementById(id);
    if (el) raices.add(el);
  }
  conservando([...raices], () => {
    const hechos = new Set<Pintor>();
    for (const fila of secciones) pintarFila(fila, hechos, claves);
    for (const id of pantallas) intenta(`pintar:${id}`, () => PINTAR_PANTALLA.get(id)?.());
  });
}

const panelDe = (ancla: string | undefined): HTMLElement | null =>
  (ancla && document.getElementById(ancla)?.closest<HTMLElement>('.panel')) || null;

const aLaVista = (ancla: string) =>
  !document.getElementById(ancla)?.closest('.panel:not(.on), .sub:not(.on)');

/** Some sections share a painter, which runs once a pass. */
function pintarFila(fila: Fila, hechos: Set<Pintor>, claves: ReadonlySet<unknown>) {
  const { clave, ancla, nombre } = fila;
  for (const pintor of pintoresDe(fila)) {
    if (!claves.has(clave) && !claves.has(pintor)) continue;
    const propio: Partial<PintorPropio> & { pinta: Pintor } =
      typeof pintor === 'function' ? { pinta: pintor } : pintor;
    if (propio.soloALaVista && !aLaVista(propio.ancla ?? '')) continue;
    if (hechos.has(propio.pinta)) continue;
    try {
      propio.pinta();
      hechos.add(propio.pinta);
    } catch (error) {
      anotar(`pintar:${clave}`, error);
      const sitio = propio.ancla ?? ancla;
      if (sitio) pon(sitio, tarjetaRota(clave, propio.nombre ?? nombre));
    }
  }
}

/** Paints some sections now. */
export const pintaSeccion = (...claves: Seccion[]) => pintar(new Set(claves));

/** Paints every section and every open screen now. */
export const renderTodo = () => pintar(new Set([...FILA.keys(), ...PANTALLAS]));

/** The same, one section at a time: taps are answered in between. */
export async function renderTodoPocoAPoco() {
  for (const clave of [...FILA.keys(), ...PANTALLAS]) {
    pintar(new Set([clave]));
    await respiro();
  }
}

export const tarjetaRota = (clave: Seccion, nombre = FILA.get(clave)?.nombre ?? ''): Html =>
  html`
    <div class="card alerta">
      <h3>${ico('aviso', { tam: 20 })}No he podido pintar ${esc(nombre)}</h3>
      <p class="hint">
        El resto de la app sigue funcionando. Si se repite, en Ajustes puedes ver y compartir el registro de incidencias.
      </p>
      <button type="button" class="btn mini ghost" data-accion="repintar" data-id="${esc(clave)}">
        Reintentar
      </button>
    </div>
  `;

/** Builds one block of a screen: if it fails, the others still show. `donde` is its place in the log. */
export function bloqueProtegido(donde: string, construye: () => Html): Html {
  try {
    return construye();
  } catch (error) {
    anotar(donde, error);
    return html`
      <div class="card">
        <p class="hint">Esta parte no se ha podido calcular. El fallo está en el registro; lo demás sigue.</p>
      </div>
    `;
  }
}

/** A card of a painter that may fail without taking the others along: the retry card stands in for it. */
export function protegida(clave: Seccion, nombre: string, tarjeta: () => Trozo): Html {
  try {
    return html`${tarjeta()}`;
  } catch (error) {
    anotar(`pintar:${clave}`, error);
    return tarjetaRota(clave, nombre);
  }
}

/**
 * Runs a paint step and leaves the focus as it was. The page stays where it was scrolled to by itself, for as long as
 * no painter asks for a size halfway: it is laid out once, at the end.
 */
function conservando(raices: readonly HTMLElement[], paso: () => void) {
  const volver = recordarFoco();
  enPasada(paso);
  volver();
  for (const raiz of raices) acomodar(raiz);
}
