// The head of the page, as far as it needs neither data nor any area.

import { fechaLarga, hoyISO, minutosAhora } from '../nucleo/fechas';
import { mayuscula } from '../nucleo/formato';
import type { Panel } from './area';
import { V } from './mundo';
import { subActual } from './subtabs';

export const NOMBRE_SECCION: Partial<Record<Panel, string>> = {
  salud: 'Salud',
  casa: 'Casa',
  finanzas: 'Finanzas',
  todo: 'Todo',
};

function saludo(): string {
  const minutos = minutosAhora();
  if (minutos >= 300 && minutos < 780) return 'Buenos días';
  return minutos >= 780 && minutos < 1200 ? 'Buenas tardes' : 'Buenas noches';
}

export const escribe = (id: string, texto: string) => {
  const el = document.getElementById(id);
  if (el && el.textContent !== texto) el.textContent = texto;
};

/** The day, and the greeting or the name of the section. */
export function renderSaludo() {
  const panel = V.panel ?? 'hoy';
  document.body.dataset.seccion = panel;
  document.body.dataset.sub = subActual(panel) ?? '';
  escribe('h-fecha', mayuscula(fechaLarga(hoyISO())));
  escribe('h-titulo', NOMBRE_SECCION[panel] ?? saludo());
}
