// What the home changes here by itself: for how many one cooks, and the modules in which its things show.

import { comparte, guardar, miembros, modulo, rehacerDerivados, renderTodo, S } from '../../cascara';
import type { ModuloId } from '../../nucleo/modulos';
import { comensales, decirComensales } from '../comida/servicios';

const SE_VEN_EN: readonly [ModuloId, () => readonly unknown[]][] = [
  ['mascotas', () => S.mascotas],
  ['plantas', () => S.plantas],
  ['cumples', () => S.cumples.personas],
  ['coche', () => S.vehiculos],
];

/** Call it before a pass over the home, and what it returns after the pass: that settles in what came. */
export function prepararAcomodo(): () => void {
  const vacios = SE_VEN_EN.filter(([, registros]) => !registros().length);
  const [eramos, comiamos] = [miembros().length, comensales()];
  const conMenu = S.cuenta?.acordado?.mesa !== undefined;
  return () => {
    const apagados = vacios.filter(([id, registros]) => registros().length > 0 && !modulo(id));
    const somos = miembros().length;
    // Only when somebody comes or leaves: that one of them eats elsewhere is theirs to say.
    const faltaSitio = comparte('menu') && somos > comensales() && (!conMenu || somos > eramos);
    const sobraSitio = conMenu && somos > 0 && somos < eramos && comensales() === eramos;
    if (apagados.length || faltaSitio || sobraSitio) {
      const encendidos = Object.fromEntries(apagados.map(([id]) => [id, true]));
      S.perfil.modulos = { ...S.perfil.modulos, ...encendidos };
      if (faltaSitio || sobraSitio) S.perfil.comensales = somos;
      rehacerDerivados(['perfil']);
      guardar();
      renderTodo();
    }
    if (conMenu && comensales() !== comiamos) decirComensales();
  };
}
