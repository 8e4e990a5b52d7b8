// What the version being run brings. It shows by itself once, after an update.

import {
  type Area,
  boton,
  type Ctx,
  cuandoHojaLibre,
  D,
  empiezaLimpio,
  fila,
  guardar,
  hoja,
  lista,
  pieFijo,
  S,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { destinoDeTexto } from '../../nucleo/avisos/destinos';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { irADestino } from '../avisos/servicios';
import type { Version } from './vista';

const actual = (): Version | undefined => D.cambios.versiones[0];

function anotarVista({ version }: Version) {
  S.vistoCambios = version;
  guardar();
}

function hojaCambios() {
  const ultima = actual();
  if (!ultima) {
    toast('No hay nada apuntado de esta versión');
    return;
  }
  anotarVista(ultima);
  const { titulo, version, donde = '', lineas = [] } = ultima;
  hoja(
    titulo || 'Qué ha cambiado',
    `Versión ${version}`,
    html`
      <div class="card">
        ${lista(lineas.map(linea => fila(esc(linea), { guia: ico('check', { tam: 18 }) })))}
      </div>
      ${pieFijo(
        html`
          ${destinoDeTexto(donde) && boton('Verlo', toque('ver-cambio', { k: donde }))}
          ${boton('Entendido', html`data-cerrar-hoja`, { clase: 'suave' })}
        `,
      )}
    `,
  );
}

function mirarSiHayCambios() {
  const ultima = actual();
  if (!ultima || empiezaLimpio() || S.vistoCambios === ultima.version) return;
  // Who has just arrived is not told what changed since nothing.
  if (!S.vistoCambios) anotarVista(ultima);
  else setTimeout(() => cuandoHojaLibre(hojaCambios), 1200);
}

export const novedades: Area = {
  nombre: 'novedades',
  acciones: {
    'ver-cambios': hojaCambios,
    'ver-cambio': ({ k = '' }: Ctx) => irADestino(destinoDeTexto(k) ?? undefined),
  },
  alArrancar: mirarSiHayCambios,
};
