import {
  boton,
  contador,
  fila,
  hoja,
  producto,
  productos,
  quitarToast,
  rehacerHoja,
  toque,
  V,
} from '../../cascara';
import { textoPaquete } from '../../nucleo/compra/compra';
import { textoQueda } from '../../nucleo/compra/despensa';
import { esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { tengoEnCasa } from '../despensa/servicios';

const MAXIMO = 99;

function pintar() {
  if (!V.escaneo) return;
  const { pid, n } = V.escaneo;
  const p = producto(pid);
  hoja(
    p.nombre,
    `A la despensa. Ahora hay ${textoQueda(tengoEnCasa(pid), p)}.`,
    html`
      ${fila(html`Paquetes de ${esc(textoPaquete(p, 'una unidad'))}`, {
        mandos: contador(
          n,
          { etiqueta: 'Un paquete menos', tap: toque('esc-menos'), tope: n === 1 },
          { etiqueta: 'Un paquete más', tap: toque('esc-mas') },
        ),
      })}
      ${boton('A la despensa', toque('esc-ok'), { clase: 'ancho' })}
      ${boton('A la despensa y escanear otro', toque('esc-otro'), { clase: 'suave ancho' })}
    `,
  );
}

/** Asks how many packages of a scanned product go to the pantry. */
export function hojaCantidadEscaneada(pid: string) {
  if (!productos().some(({ id }) => id === pid)) return;
  V.escaneo = { pid, n: 1 };
  // That of the scan before would lie over the buttons.
  quitarToast();
  pintar();
}

export const otroPaquete = (cuantos: 1 | -1) => () => {
  if (!V.escaneo) return;
  V.escaneo.n = Math.min(MAXIMO, Math.max(1, V.escaneo.n + cuantos));
  rehacerHoja(pintar);
};
