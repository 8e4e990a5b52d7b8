import { hoyISO } from '../nucleo/fechas';
import { cuantos, enEuros, num } from '../nucleo/formato';
import { intenta } from '../nucleo/registro';
import type { Panel } from './area';
import { porMarcar } from './avance';
import { modulo } from './modulos';
import { D, S, V } from './mundo';
import { irASub } from './navegacion';
import { $ } from './pagina';
import { escribe, NOMBRE_SECCION, renderSaludo } from './saludo';
import { SUB_POR_DEFECTO, subActual } from './subtabs';
import { marcarSiEstasFuera } from './tema';
import { vecinos } from './vecinos';

/** Chips that show only while one of their modules is on; with a single chip left the strip hides too. */
const OPCIONALES = [
  { chip: 'tab-cuidados', grupo: 'salud', modulos: ['habitos', 'suplementos', 'botiquin', 'ciclo'] },
  { chip: 'tab-papeles', grupo: 'finanzas', modulos: ['papeles', 'suministros', 'coche'] },
] as const;

export function ajustarTirasOpcionales() {
  for (const { chip, grupo, modulos } of OPCIONALES) {
    const boton = document.getElementById(chip);
    if (!boton) continue;
    const oculto = !modulos.some(modulo);
    boton.hidden = oculto;
    const tira = document.getElementById(`sub-${grupo}`);
    if (tira) tira.hidden = oculto;
    const siempre = SUB_POR_DEFECTO[grupo]!;
    if (oculto && subActual(grupo) !== siempre) irASub(grupo, siempre);
  }
}

const abiertas = () => (S.compra ?? []).filter(linea => !linea.hecho);

/** The one figure under the name of a tab. */
const FIGURAS: Readonly<Record<string, (iso: string) => string | undefined>> = {
  'casa/cocina': () => {
    const { kcal, proteina } = vecinos.objetivos?.() ?? D.disponibilidad.objetivos;
    return `${num(kcal)} kcal · ${num(proteina)} g de proteína al día`;
  },
  'casa/compra': () => {
    const n = abiertas().length;
    if (!n) return 'Nada pendiente';
    const euros = vecinos.costeLista?.().euros ?? 0;
    return cuantos(n, 'cosa', 'cosas') + (euros ? ` · ${enEuros(euros)}` : '');
  },
  'casa/tareas': iso => {
    const tareas = vecinos.tareasDeHoy?.(iso) ?? [];
    return tareas.length
      ? `${tareas.filter(t => t.hecha).length} de ${tareas.length} hechas hoy`
      : 'Hoy no toca nada';
  },
  'finanzas/dinero': () => (modulo('finanzas') ? vecinos.resumenFinanzas?.() : 'Sin encender'),
  'finanzas/papeles': () => vecinos.resumenPapeles?.(),
  'salud/cuerpo': () => vecinos.resumenCuerpo?.(),
  'salud/cuidados': () => vecinos.resumenCuidados?.(),
  'todo/': () => (vecinos.cuantosDestinos ? `${vecinos.cuantosDestinos()} sitios, y el buscador` : ''),
};

export const subDeSeccion = (panel: Panel, iso: string): string =>
  intenta('cabecera:sub', () => FIGURAS[`${panel}/${subActual(panel) ?? ''}`]?.(iso)) ?? '';

/** Nothing until the tasks are there, a moment after the first paint: half of it would be untrue. */
function loDeHoy(iso: string): string {
  if (!vecinos.tareasDeHoy) return '';
  const tareas = vecinos.tareasDeHoy(iso).filter(t => !t.hecha).length;
  const compra = abiertas().length;
  const piezas = [
    tareas > 0 && cuantos(tareas, 'tarea de casa', 'tareas de casa'),
    compra > 0 && `${compra} en la compra`,
  ];
  return piezas.filter(Boolean).join(' · ') || (porMarcar(iso) ? '' : 'Hoy no hay nada pendiente.');
}

export function renderCabecera() {
  const asistente = $('#abrir-asistente');
  if (asistente) {
    asistente.hidden = !vecinos.asistenteListo?.();
    asistente.classList.toggle('parado', !!vecinos.paradaAsistente?.());
  }
  ajustarTirasOpcionales();
  renderSaludo();
  marcarSiEstasFuera();
  const iso = hoyISO();
  const panel = V.panel ?? 'hoy';
  escribe('h-sub', NOMBRE_SECCION[panel] ? subDeSeccion(panel, iso) : loDeHoy(iso));
  marcarCompra(abiertas().length);
}

/** The shopping list is reached through Casa: its count hangs there. */
function marcarCompra(n: number) {
  const icono = $('#nav [data-p="casa"] .ic');
  if (!icono) return;
  $('.badge', icono)?.remove();
  if (!n) return;
  const marca = document.createElement('span');
  marca.className = 'badge';
  // Read out, it would be part of the tab's name. The line under the title says it in words.
  marca.ariaHidden = 'true';
  marca.textContent = n > 9 ? '9+' : String(n);
  icono.append(marca);
}
