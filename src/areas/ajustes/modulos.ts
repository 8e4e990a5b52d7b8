// The switches of the optional modules.

import {
  type Ctx,
  guardar,
  invalidar,
  modulo,
  modulosVisibles,
  rehacerDerivados,
  S,
  toast,
} from '../../cascara';
import { cuantos } from '../../nucleo/formato';

export function resumenModulos(): string {
  const n = modulosVisibles().filter(({ id }) => modulo(id)).length;
  return n ? cuantos(n, 'módulo encendido', 'módulos encendidos') : 'Sin módulos encendidos';
}

/** The switches to write into: old documents may lack them. */
export const modulos = () => (S.perfil.modulos ??= {});

/** The switch of a module. Nothing it holds is deleted: switched on again, it is all there. */
export function alternarModulo({ id }: Pick<Ctx, 'id'>) {
  const cual = modulosVisibles().find(suyo => suyo.id === id);
  if (!cual) return;
  const enciende = !modulo(cual.id);
  modulos()[cual.id] = enciende;
  rehacerDerivados(['perfil']);
  guardar();
  void cual.alCambiar?.();
  invalidar('aj-perfil', 'ajustes', 'aj-salud');
  invalidar('hoy', 'comida', 'agenda', 'casa', 'cabecera', 'todo');
  invalidar('mod-cuerpo', 'cuidados', 'mod-papeles', 'mod-finanzas');
  toast(`${cual.nombre}: ${enciende ? 'encendido' : 'apagado'}`);
}
