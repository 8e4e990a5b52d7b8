// The click loop: one listener takes every tap of the app, and what a tap does stands in its markup.

import { anotar } from '../nucleo/registro';
import type { Ctx, Grupo, Panel, Pantalla, Tira } from './area';
import { ACCIONES, GRUPOS, todasLasAreas } from './areas';
import { hayFallo } from './fallo';
import { cerrarHoja, soltarHoja } from './hoja';
import { aMano } from './mano';
import { siguienteTema } from './marco';
import { hayDatos } from './mundo';
import { abrirPantalla, cerrarPantalla, cerrarPantallas, irA, irASub } from './navegacion';
import { $, $$, conmutar, marcar } from './pagina';
import { cifraIlegible } from './piezas';
import { esperarPulsaciones, trasRepintar } from './pintar';
import { grave, toast } from './toast';

type Rama = readonly [selector: string, al: (el: HTMLElement) => unknown];

/** Closing goes first, so that a close button inside any layer closes it. */
const MARCO: readonly Rama[] = [
  ['[data-cerrar-hoja]', soltarHoja],
  ['[data-cerrar-pantalla]', cerrarPantalla],
  ['#abrir-ajustes', () => abrirPantalla('ajustes')],
  [
    '[data-pantalla]',
    el => {
      // The sheet lies above the screens, and would hide the one it opens.
      if (el.closest('#hoja')) cerrarHoja();
      abrirPantalla(el.dataset.pantalla as Pantalla);
    },
  ],
];
const NAVEGACION: readonly Rama[] = [
  [
    '#nav [data-p]',
    el => {
      // Beside a stacked screen the tabs stay in view where there is room.
      cerrarPantallas();
      irA(el.dataset.p as Panel);
    },
  ],
  [
    '.subtabs [data-s]',
    el => {
      const tira = el.closest('.subtabs')?.id ?? '';
      if (tira.startsWith('sub-')) irASub(tira.slice(4) as Tira, el.dataset.s ?? '');
    },
  ],
  ['#tema', siguienteTema],
];

function elegir({ atributo, campo, varios, al }: Grupo, caja: HTMLElement, boton: HTMLElement) {
  const valor = boton.getAttribute(atributo) ?? '';
  if (varios) conmutar(boton);
  else if (campo) {
    const destino = document.getElementById(campo) as HTMLInputElement | null;
    if (!destino) throw new Error(`no está el campo ${campo}`);
    destino.value = valor;
    marcar($$(`[${atributo}]`, caja), otro => otro === boton);
  }
  return al?.(valor, boton);
}

/**
 * Matches by container and attribute together: the root of the page itself carries `data-tema`, and a bare
 * attribute would take every tap.
 */
function grupoDe(t: Element): (() => unknown) | undefined {
  for (const grupo of GRUPOS) {
    const caja = t.closest<HTMLElement>(`#${grupo.caja}`);
    const boton = caja && t.closest<HTMLElement>(`[${grupo.atributo}]`);
    if (caja && boton && boton !== caja && caja.contains(boton)) return () => elegir(grupo, caja, boton);
  }
  return undefined;
}

/** After a tap on "more" or "less" the figure is said, too: its buttons keep their names. */
function decirCuantos() {
  const contador = document.activeElement?.closest<HTMLElement>('.contador');
  const cuantos = contador && $('b, input', contador);
  const dicho = $('#cuantos');
  if (cuantos && dicho)
    dicho.textContent = cuantos instanceof HTMLInputElement ? cuantos.value : cuantos.textContent;
}

export async function alClic(e: Event) {
  const t = e.target;
  if (!(t instanceof Element)) return;
  // Once said, the figure is no part of the page.
  $('#cuantos')?.replaceChildren();
  const prueba = (ramas: readonly Rama[]) => {
    for (const [selector, al] of ramas) {
      const el = t.closest<HTMLElement>(selector);
      if (el) return () => al(el);
    }
    return undefined;
  };
  const toma = prueba(MARCO) ?? grupoDe(t) ?? prueba(NAVEGACION);
  if (toma) {
    await toma();
    return;
  }
  const b = t.closest<HTMLElement>('[data-accion]');
  const accion = b?.dataset.accion;
  // Until the app is there, or says why it is not, only the way around in it works.
  if (!b || !accion || !(hayDatos() || hayFallo())) return;
  // A form that is saved over it would drop it without a word.
  const ilegible = /guardar|^confirmar-|-ok$/.test(accion) && b.closest('#hoja') && cifraIlegible();
  if (ilegible) return grave(`No entiendo «${ilegible.value.trim()}»: pon solo la cifra`, ilegible.id);
  const { id, iso, h, d, n, k } = b.dataset;
  const cuenta = b.matches('.contador > *');
  await accionar(accion, { e, t, b, accion, id, iso, h, d, n, k });
  if (cuenta) trasRepintar(decirCuantos);
  // A choice is made with one tap; an action that has opened another sheet keeps it.
  if (b.closest('.eleccion')?.isConnected) cerrarHoja();
}

/** Runs the one handler of that name; false when nobody has one. */
export async function accionar(accion: string, ctx: Ctx): Promise<boolean> {
  if (!ACCIONES.has(accion)) await todasLasAreas();
  const manejador = ACCIONES.get(accion);
  if (!manejador) return false;
  await manejador(ctx);
  return true;
}

export function escucharClics() {
  esperarPulsaciones();
  document.addEventListener('click', e => {
    aMano(() => alClic(e)).catch(error => {
      const accion = (e.target as Element).closest?.<HTMLElement>('[data-accion]')?.dataset.accion;
      anotar(`clic:${accion ?? '?'}`, error);
      toast('No he podido hacer eso', { grave: true });
    });
  });
}
