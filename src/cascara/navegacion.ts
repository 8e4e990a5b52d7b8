// Tabs, sub-tabs and stacked screens.

import { ico } from '../iconos';
import { pestanaALaVista } from '../nucleo/foco';
import { html } from '../nucleo/html';
import { anotar } from '../nucleo/registro';
import type { Embebida, Panel, Pantalla, Seccion, Tira } from './area';
import { abrirCapa, cerrarCapa } from './capas';
import { vaciarMemo } from './memo';
import { hayDatos, V } from './mundo';
import { $, $$, clonarMarcaEn, marcar, pintarIconos, pon } from './pagina';
import { AL_TAPARSE, PANTALLAS } from './pantallas';
import { invalidar, invalidarLoQueAparece, PINTAR_PANTALLA, trasRepintar } from './pintar';
import { renderSaludo } from './saludo';
import { subActual } from './subtabs';
import { acomodar } from './tiras';
import { vecinos } from './vecinos';

export type PanelRetirado = 'comida' | 'compra' | 'dinero' | 'agenda';
/** Names that stored notices and widgets still carry. */
const ALIAS_PANEL: Readonly<Record<PanelRetirado, readonly [Panel, string]>> = {
  comida: ['casa', 'cocina'],
  compra: ['casa', 'compra'],
  dinero: ['finanzas', 'dinero'],
  agenda: ['hoy', 'mes'],
};

const PREFIJO_SUB: Readonly<Record<Tira, string>> = {
  hoy: 'y',
  salud: 'cx',
  casa: 'cx',
  finanzas: 'cx',
  cocina: 'c',
  compra: 'q',
  tareas: 'k',
};

/** Sections that paint only in their half, or show what is changed elsewhere: painted on entering it. */
const SECCIONES_DE_SUB: Readonly<Record<string, Seccion>> = {
  'salud/cuerpo': 'mod-cuerpo',
  'salud/cuidados': 'cuidados',
  'finanzas/dinero': 'mod-finanzas',
  'finanzas/papeles': 'mod-papeles',
  'casa/cocina': 'comida',
};

/** The header tells of the half in view: the strips inside a half leave it as it is. */
function marcarMitad(grupo: Tira | Panel, sub: string | undefined) {
  if (grupo === V.panel) {
    // The colours hang from it: set with the repaint, they would have the new half laid out twice.
    renderSaludo();
    invalidar('cabecera');
  }
  const seccion = SECCIONES_DE_SUB[`${grupo}/${sub}`];
  if (seccion) invalidar(seccion);
}

/** What a button that leads elsewhere leaves behind: the place it stood in, and what opened that. */
const DEJADO = '.panel:not(.on), .sub:not(.on), .pantalla:not(.abierto), .cabecera, [hidden]';

/** The keyboard goes on from the tab that now shows. */
function llevarFoco() {
  const dejado = document.activeElement;
  if (!dejado?.closest(DEJADO)) return;
  trasRepintar(() => {
    const activo = document.activeElement;
    // Whatever has opened meanwhile keeps it.
    if (activo !== dejado && activo !== document.body && activo?.getClientRects().length) return;
    const pestana = pestanaALaVista($('.panel.on') ?? document) ?? $('#nav [aria-selected="true"]');
    pestana?.focus({ preventScroll: true });
  });
}

export function irA(panel: Panel | PanelRetirado) {
  if (Object.hasOwn(ALIAS_PANEL, panel)) {
    const [destino, mitad] = ALIAS_PANEL[panel as PanelRetirado];
    irA(destino);
    irASub(destino as Tira, mitad);
    return;
  }
  // A notice may have been set by another version of the app.
  const vivo = document.getElementById(`p-${panel}`) ? (panel as Panel) : 'hoy';
  // Before anything changes: afterwards it would lay the new panel out as it was, for nothing.
  scrollTo({ top: 0, behavior: 'instant' });
  V.panel = vivo;
  if (vivo === 'todo') prepararTodo();
  for (const caja of $$('.panel')) caja.classList.toggle('on', caja.id === `p-${vivo}`);
  marcar($$('#nav [data-p]'), boton => boton.dataset.p === vivo);
  marcarMitad(vivo, subActual(vivo));
  invalidarLoQueAparece(document.getElementById(`p-${vivo}`));
  llevarFoco();
}

export function irASub(grupo: Tira, s: string) {
  if (!document.getElementById(`${PREFIJO_SUB[grupo]}-${s}`)) return;
  V.sub[grupo] = s;
  const tira = document.getElementById(`sub-${grupo}`);
  if (!tira) return;
  marcar($$('[data-s]', tira), boton => boton.dataset.s === s);
  // Only the strip's siblings: the blocks nested inside them belong to strips of their own.
  for (const bloque of tira.parentElement?.children ?? [])
    if (bloque.matches('.sub')) bloque.classList.toggle('on', bloque.id === `${PREFIJO_SUB[grupo]}-${s}`);
  marcarMitad(grupo, s);
  invalidarLoQueAparece(document.getElementById(`${PREFIJO_SUB[grupo]}-${s}`));
  // Strips have no width until they are in view.
  trasRepintar(() => acomodar(tira.parentElement ?? undefined));
  llevarFoco();
}

function prepararTodo() {
  vaciarMemo();
  V.buscaDest = '';
  const campo = $<HTMLInputElement>('#busca-dest');
  if (campo) campo.value = '';
  vecinos.prepararMapa?.();
}

export function irACocinar(s = 'semana') {
  irA('casa');
  irASub('casa', 'cocina');
  irASub('cocina', s);
}
export function irAComprar(s = 'lista') {
  irA('casa');
  irASub('casa', 'compra');
  irASub('compra', s);
}
export function irATareas(s = 'tareas') {
  irA('casa');
  irASub('casa', 'tareas');
  irASub('tareas', s);
}
export function irACuerpo(chip = 'hoy') {
  V.cuerpoTab = chip;
  irA('salud');
  irASub('salud', 'cuerpo');
}
export function irACuidados(chip?: string) {
  if (chip) V.cuidadosTab = chip;
  irA('salud');
  irASub('salud', 'cuidados');
}
export function irAPapeles(chip?: string) {
  if (chip) V.papelesTab = chip;
  irA('finanzas');
  irASub('finanzas', 'papeles');
}

const EMBEBIDAS: Readonly<
  Record<Exclude<Embebida, 'mod-cuerpo'>, { defecto: string; propios: readonly string[] }>
> = {
  'mod-botiquin': { defecto: 'botiquin', propios: ['botiquin', 'tratamientos', 'medico'] },
  'mod-papeles': { defecto: 'contratos', propios: ['contratos', 'garantias', 'documentos'] },
  'mod-suministros': { defecto: 'suministros', propios: [] },
  'mod-coche': { defecto: 'coche', propios: [] },
};
export const esEmbebida = (id: string): id is Embebida => id === 'mod-cuerpo' || Object.hasOwn(EMBEBIDAS, id);

/** Goes to the tab, half and chip that took the place of an old stacked screen. */
export function irAEmbebida(id: Embebida, tab?: string) {
  cerrarPantallas();
  if (id === 'mod-cuerpo') {
    const chip = tab || V.cuerpoTab;
    if (chip === 'suplementos') {
      V.cuerpoTab = 'hoy';
      irACuidados('suplementos');
    } else irACuerpo(chip);
    return;
  }
  const { defecto, propios } = EMBEBIDAS[id];
  const enCuidados = id === 'mod-botiquin';
  const pedido = tab || (enCuidados ? V.botiquinTab : '') || '';
  if (enCuidados) V.botiquinTab = '';
  const actual = (enCuidados ? V.cuidadosTab : V.papelesTab) ?? '';
  const chip = [pedido, actual].find(uno => propios.includes(uno)) ?? defecto;
  if (enCuidados) irACuidados(chip);
  else irAPapeles(chip);
}

/** What a screen held before the card of a failure: its painter needs it the next time. */
const apartado = new WeakMap<Element, Node[]>();

function pintarAlAbrir(id: Pantalla, cuerpo: HTMLElement | null) {
  // The end of the start paints what is open.
  if (!hayDatos()) return;
  const antes = cuerpo && apartado.get(cuerpo);
  if (antes) {
    cuerpo.replaceChildren(...antes);
    apartado.delete(cuerpo);
  }
  try {
    PINTAR_PANTALLA.get(id)?.();
  } catch (error) {
    anotar(`pantalla:${id}`, error);
    if (!cuerpo) return;
    apartado.set(cuerpo, [...cuerpo.childNodes]);
    pon(
      cuerpo,
      html`
        <div class="card alerta">
          ${ico('aviso', { tam: 20 })}
          <h3>No he podido pintar esta pantalla</h3>
          <p class="hint">
            El resto de la app sigue funcionando. En Ajustes → Mis datos puedes ver y compartir el registro de incidencias.
          </p>
        </div>
      `,
    );
  }
}

export function abrirPantalla(id: Pantalla | Embebida) {
  if (esEmbebida(id)) {
    irAEmbebida(id);
    return;
  }
  const tapada = PANTALLAS.at(-1);
  if (tapada && tapada !== id) AL_TAPARSE.get(tapada)?.();
  vaciarMemo();
  const pantalla = document.getElementById(id);
  const caja = pantalla && $('.pantalla-caja', pantalla);
  pintarAlAbrir(id, pantalla && $('.pantalla-cuerpo', pantalla));
  if (!pantalla || !caja) return;
  const yaAbierta = PANTALLAS.indexOf(id);
  if (yaAbierta >= 0) PANTALLAS.splice(yaAbierta, 1);
  PANTALLAS.push(id);
  PANTALLAS.forEach((abierta, i) => {
    const el = document.getElementById(abierta);
    if (el) el.style.zIndex = String(360 + i);
  });
  clonarMarcaEn(caja);
  pantalla.hidden = false;
  // A layout read, so that the slide starts off-screen without waiting for a frame that may not come.
  void pantalla.offsetWidth;
  pantalla.classList.add('abierto');
  document.body.style.overflow = 'hidden';
  pintarIconos(pantalla);
  acomodar(pantalla);
  abrirCapa(caja);
}

export function cerrarPantalla() {
  const id = PANTALLAS.pop();
  if (!id) return;
  AL_TAPARSE.get(id)?.();
  const pantalla = document.getElementById(id);
  pantalla?.classList.remove('abierto');
  setTimeout(() => {
    if (pantalla && !pantalla.classList.contains('abierto')) pantalla.hidden = true;
  }, 240);
  if (!PANTALLAS.length) document.body.style.overflow = '';
  const caja = pantalla && $('.pantalla-caja', pantalla);
  if (caja) cerrarCapa(caja);
}

export function cerrarPantallas() {
  while (PANTALLAS.length) cerrarPantalla();
}
