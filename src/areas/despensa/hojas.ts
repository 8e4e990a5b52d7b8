// The sheets of the pantry: until when something keeps, how much of it is left, what to cook with it.

import {
  boton,
  botonGuardar,
  campoCuando,
  campoNumero,
  fila,
  hoja,
  lista,
  producto,
  S,
  toque,
} from '../../cascara';
import { ET_HUECO, HUECOS } from '../../nucleo/comida/huecos';
import { caducidad, quedaria, textoQueda } from '../../nucleo/compra/despensa';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { candidatas } from '../comida/servicios';
import { toqueCantidad } from './estado';
import { despensaSupuesta, tengoEnCasa } from './supuesta';

const ATAJOS = [
  ['Mañana', 1],
  ['En 3 días', 3],
  ['En una semana', 7],
  ['En 15 días', 15],
] as const;

export function hojaFechar(id: string) {
  const prod = producto(id);
  const entrada = S.despensa[id];
  const cad = caducidad(despensaSupuesta()[id], prod, hoyISO());
  hoja(
    `Caducidad de ${prod.nombre}`,
    cad && !cad.manual
      ? `Ahora la app calcula ${cuantos(cad.dias, 'día', 'días')} con el catálogo. Si el envase dice otra cosa, manda el envase.`
      : 'La fecha del envase. La app avisará y colará en el menú las recetas que lo gasten.',
    html`
      <div class="chips">
        ${ATAJOS.map(
          ([texto, dias]) =>
            html`
              <button type="button" class="chip ancho" ${toque('fechar-en', { id, n: String(dias) })}>
                ${esc(texto)}
              </button>
            `,
        )}
      </div>
      ${campoCuando('cad-fecha', 'O la del envase', 'date', entrada?.caduca)}
      ${
        entrada?.caduca &&
        boton('Quitar la fecha y volver a la del catálogo', toque('fechar-quitar', { id }), {
          clase: 'ghost ancho',
        })
      }
      ${botonGuardar(toque('fechar-ok', { id }))}
    `,
  );
}

export function hojaCuantoQueda(id: string) {
  const prod = producto(id);
  const queda = tengoEnCasa(id);
  const { cerrados, opciones } = quedaria(queda, prod);
  const paquete = textoQueda(prod.formato || 1, prod);
  const porUnidad = prod.unidad === 'ud';
  const otros =
    cerrados === 1
      ? 'El otro sigue cerrado y se queda como está.'
      : `Los otros ${cerrados} siguen cerrados y se quedan como están.`;
  hoja(
    `¿Cuánto queda de ${prod.nombre.toLowerCase()}?`,
    `Ahora mismo tengo apuntado ${textoQueda(queda, prod)}`,
    html`
      ${lista(
        opciones.map(({ texto, total }) =>
          fila(esc(total > 0 ? `${texto} · ${textoQueda(total, prod)}` : texto), {
            tap: toqueCantidad(id, total),
          }),
        ),
      )}
      <p class="hint">
        ${esc(
          cerrados
            ? `Las fracciones son del paquete abierto: ${paquete}. ${otros}`
            : `Las fracciones son de un paquete: ${paquete}.`,
        )}
      </p>
      ${campoNumero({ id: 'cq-cant', etiqueta: 'O la cantidad exacta', valor: queda, unidad: porUnidad ? undefined : prod.unidad, entero: porUnidad })}
      ${botonGuardar(toque('guardar-cantidad', { id }))}
    `,
  );
}

/** The recipes of the household that use a product, the quickest first. */
function platosCon(id: string) {
  const posibles = new Map(HUECOS.flatMap(hueco => candidatas(hueco, 999)).map(plato => [plato.id, plato]));
  return [...posibles.values()]
    .filter(({ ingredientes }) => ingredientes.some(({ p }) => p === id))
    .sort((a, b) => a.minutos - b.minutos);
}

export function hojaGastar(id: string) {
  const { nombre } = producto(id);
  const quitar = boton('Quitarlo de la despensa', toqueCantidad(id, 0), { clase: 'ancho' });
  const { dias = 0 } = caducidad(despensaSupuesta()[id], producto(id), hoyISO()) ?? {};
  if (dias < 0)
    return hoja(
      nombre,
      `Caducó hace ${cuantos(-dias, 'día', 'días')}. Cuando lo tires o lo gastes, quítalo de aquí.`,
      quitar,
    );
  const platos = platosCon(id);
  const cuerpo: Html = platos.length
    ? html`
      <div class="lista platos">
        ${platos.map(({ id: r, nombre, minutos, momento: [momento = ''] }) => {
          const para = ET_HUECO[momento as HuecoId] ?? momento;
          return fila(esc(nombre), {
            tap: toque('ver-receta', { id: r }),
            detalle: esc(`${minutos} min · ${para}`),
            abre: true,
          });
        })}
      </div>
    `
    : quitar;
  hoja(
    `Gastar ${nombre}`,
    platos.length
      ? 'Lo que puedes cocinar con eso, empezando por lo más rápido.'
      : 'No hay ninguna receta del recetario que lo use.',
    cuerpo,
  );
}
