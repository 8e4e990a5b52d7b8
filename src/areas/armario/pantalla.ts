import { $, boton, pon, subtabs, toque, V, vacio } from '../../cascara';
import { html } from '../../nucleo/html';
import { cargarFotos } from '../fotos/servicios';
import { vistaConjuntos } from './conjuntos';
import { prendas } from './estado';
import { vistaHuecos } from './huecos';
import { vistaPrendas } from './ropa';

export const SUBTABS_ARMARIO = [
  ['conjuntos', 'Qué me pongo', vistaConjuntos],
  ['prendas', 'La ropa', vistaPrendas],
  ['huecos', 'Qué falta', vistaHuecos],
] as const;

export function renderArmario() {
  const [clave, , vista] = SUBTABS_ARMARIO.find(([id]) => id === V.armTab) ?? SUBTABS_ARMARIO[0];
  pon(
    'armario-cuerpo',
    prendas().length
      ? html`
        ${subtabs(
          'arm-tabs',
          SUBTABS_ARMARIO.map(([id, nombre]) => [id, nombre]),
          clave,
          { etiqueta: 'Armario', nivel: 2 },
        )}
        ${vista()}
      `
      : vacio(
          'armario',
          'El armario está vacío',
          html`
            Ve metiendo lo que tienes. Con la ficha basta —tipo, color y poco más—; la foto se puede añadir después, prenda a prenda. En cuanto haya algo de arriba, algo de abajo y calzado, la app ya puede proponerte conjuntos.
          `,
          boton('Añadir una prenda', toque('nueva-prenda')),
        ),
  );
  void cargarFotos($('#armario-cuerpo'));
}
