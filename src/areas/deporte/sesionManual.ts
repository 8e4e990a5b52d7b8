// A session that no watch, file or event tells of.

import {
  botonGuardar,
  type Ctx,
  campoDia,
  campoNumero,
  campoSegmentos,
  campoTexto,
  cerrarHoja,
  escrito,
  grave,
  hoja,
  mutar,
  numeroDe,
  toast,
  toque,
  vecinos,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import { dep, sesionesDeporte } from './estado';

const TOPE = 200;
const UN_DIA = 1440;
const TIPOS = [
  ['gimnasio', 'Gimnasio'],
  ['correr', 'Correr'],
] as const;

export function hojaSesionManual(tipo = 'gimnasio') {
  const elegido = tipo === 'correr' ? 'correr' : 'gimnasio';
  hoja(
    'Apuntar una sesión',
    'Lo que hiciste, para que cuente en la comida y en la semana',
    html`
      ${campoSegmentos('dep-stipo', 'Qué hiciste', 'data-stipo', TIPOS, elegido)}
      ${campoDia('dep-siso', 'Cuándo')}
      ${campoNumero({ id: 'dep-smin', etiqueta: 'Minutos', valor: 45, entero: true })}
      ${campoNumero({
        id: 'dep-skm',
        etiqueta: 'Kilómetros (si corriste: con ellos sale el ritmo y la evaluación)',
        ejemplo: '0',
      })}
      ${campoTexto('dep-snombre', 'Nota', '', 'Torso A · me costó el press')}
      ${botonGuardar(toque('dep-sesion-guardar'))}
    `,
  );
}

export function guardarSesion() {
  const min = Math.round(numeroDe('dep-smin') ?? 0);
  const km = numeroDe('dep-skm', { puntoDecimal: true }) || null;
  const hoy = hoyISO();
  const iso = escrito('dep-siso') || hoy;
  if (min < 1) return grave('¿Cuántos minutos?', 'dep-smin');
  if (min > UN_DIA) return grave('Son más minutos de los que tiene un día', 'dep-smin');
  if (km !== null && km < 0) return grave('¿Cuántos kilómetros?', 'dep-skm');
  if (iso > hoy) return grave('Ese día aún no ha llegado', 'dep-siso');
  const tipo = escrito('dep-stipo');
  const nombre = escrito('dep-snombre') || (tipo === 'correr' && vecinos.carreraDe?.(iso)?.nombre) || '';
  apuntarSesion({ iso, tipo, min, km, nombre });
}

/** Stores a session, with undo, and says so. */
export function apuntarSesion(datos: Omit<Sesion, 'id'>) {
  mutar('la sesión', ['deporte'], ['hoy', 'comida', 'agenda', 'cabecera', 'mod-cuerpo', 'todo'], () => {
    const id = idNuevo('ds');
    dep().sesiones = [...sesionesDeporte(), { id, ...datos }].slice(-TOPE);
  });
  cerrarHoja();
  const nombre = datos.nombre || (datos.tipo === 'correr' ? 'Carrera' : 'Sesión');
  toast(`${nombre}: apuntada`, { conDeshacer: true });
}

export function borrarSesion({ id }: Ctx) {
  mutar('la sesión', ['deporte'], ['hoy', 'comida', 'cabecera', 'mod-cuerpo'], () => {
    dep().sesiones = sesionesDeporte().filter(s => s.id !== id);
  });
  cerrarHoja();
  toast('Quitada', { conDeshacer: true });
}
