// The recipe sheet: the page one cooks from, and every way out of a recipe.

import { $, boton, chip, contador, fila, hoja, producto, receta, rehacerHoja, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { enSuDia, nombreEquipo, pasosDe } from '../../nucleo/cocina/sesion';
import { raciones as racionesCongeladas } from '../../nucleo/comida/congelador';
import { esLibre, sinCatalogo } from '../../nucleo/comida/ingredientes';
import { enMedidas, enPiezas } from '../../nucleo/comida/medidas';
import { notaDeRaciones } from '../../nucleo/comida/notaRaciones';
import { ET_HUECO } from '../../nucleo/comida/planificador';
import { type PlanRaciones, planDeRaciones } from '../../nucleo/comida/raciones';
import { cantidad } from '../../nucleo/compra/compra';
import { esc, mayuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { porRacion } from '../../nucleo/similitud';
import type { Ingrediente, Receta } from '../../nucleo/tipos/comida';
import { enApp, movil } from '../../plataforma';
import {
  basesDe,
  chipTemporada,
  comensalesDeReceta,
  esHabitual,
  huecosDe,
  porQueNo,
  racDe,
} from '../comida/servicios';
import { cargarFotos } from '../fotos/servicios';
import { chipTemporizador } from '../temporizadores/servicios';
import { fotoPropia, fotoReceta } from './fotos';

/** The photograph, and on the phone the ways to take one. */
function foto(plato: Receta): Html {
  const { id } = plato;
  const propia = fotoPropia(id);
  const camara =
    enApp() &&
    movil.archivos &&
    html`
      <div class="acciones">
        ${boton(propia ? 'Otra foto' : 'Hazle una foto', toque('foto-receta', { id }), { clase: 'ghost' })}
        ${propia && boton('Quitar la foto', toque('quitar-foto-receta', { id }), { clase: 'ghost' })}
      </div>
    `;
  return html`${fotoReceta(plato, 'foto portada')}${camara}`;
}

function porciones(plato: Receta, rac: number, plan: PlanRaciones): Html {
  const { id } = plato;
  return fila(esc('Raciones'), {
    mandos: html`
      ${
        rac !== plan.rac &&
        boton(`Lo que toca (${num(plan.rac, 2)})`, toque('rac-normal', { id }), { clase: 'mini ghost' })
      }
      ${contador(
        num(rac, 2),
        { etiqueta: 'Una ración menos', tap: toque('rac-menos', { id }) },
        { etiqueta: 'Una ración más', tap: toque('rac-mas', { id }) },
      )}
    `,
  });
}

/** What becomes of the portions that the household does not eat at once. */
export function salidasDeRaciones(plato: Receta, com: number, rac: number, plan: PlanRaciones): Html {
  const nota = notaDeRaciones(plato, com, rac, plan);
  if (!nota) return NADA;
  const { texto, aviso, entera } = nota;
  if (!aviso) return html`<p class="hint">${esc(texto)}</p>`;
  return html`
    <div class="nota">
      ${ico('info', { tam: 20 })}
      <span>${esc(texto)}</span>
      ${
        entera &&
        boton(`Cocinarla entera (${num(plato.raciones || 1)})`, toque('rac-entera', { id: plato.id }), {
          clase: 'mini ghost',
        })
      }
    </div>
  `;
}

function macros(plato: Receta): Html {
  const { kcal, prot, carb, gras } = porRacion(plato);
  const datos = [
    [kcal, 'kcal'],
    [prot, 'g proteína'],
    [carb, 'g hidratos'],
    [gras, 'g grasa'],
  ] as const;
  return html`
    <div class="datos">
      ${datos.map(
        ([valor, que]) => html`<div class="dato"><b>${num(valor)}</b><small>${esc(que)}</small></div>`,
      )}
    </div>
  `;
}

const cuanto = ({ p, c, u }: Ingrediente, factor: number): string =>
  enMedidas(c * factor, producto(p)) ||
  (u === 'ud'
    ? enPiezas(c * factor, producto(p).nombre)
    : cantidad({ cant: c * factor, u }, { cocina: true }));

const ingrediente = (linea: Ingrediente, factor: number): Html => {
  const { p, libre } = linea;
  return esLibre(p)
    ? html`<li><span>${esc(libre ?? p.slice('libre:'.length))} ${sinCatalogo(linea) && html`<small>(sin catálogo)</small>`}</span></li>`
    : html`
      <li><b>${esc(cuanto(linea, factor))}</b><span>${esc(producto(p).nombre)} ${chipTemporada(p)}</span></li>
    `;
};

function pasos(plato: Receta): Html {
  const { id, nombre } = plato;
  const lista = pasosDe(plato);
  return html`
    ${
      lista.length > 0 &&
      html`
        <h3>Cómo se hace</h3>
        <ol class="pasos de-cocina">
          ${lista.map(
            ({ que, min, antes }, i) =>
              html`
                <li>
                  ${esc(que)}
                  ${!antes && chipTemporizador({ paso: `r:${id}#${i}`, min, etiqueta: que, plato: nombre, ir: id })}
                </li>
              `,
          )}
        </ol>
      `
    }
    ${boton('Un temporizador o el cronómetro', toque('temp-hoja', { id }), { clase: 'suave', icono: 'reloj' })}
  `;
}

/** The slots where the recipe may be what one usually has. */
export function chipsHabitual(plato: Receta): Html {
  const huecos = huecosDe(plato);
  if (!huecos.length) return NADA;
  return html`
    <h3>De siempre en</h3>
    <div class="chips">
      ${huecos.map(h => chip(esc(ET_HUECO[h]), toque('habitual', { id: plato.id, h }), esHabitual(plato.id, h)))}
    </div>
    <p class="hint">
      Con algo marcado, ese hueco se llena solo con lo de siempre, rotando entre lo que marques. Sin nada, con el recetario entero.
    </p>
  `;
}

function congelar({ id }: Receta): Html {
  const raciones = racionesCongeladas(S.congelador, id);
  return html`
    <p>${esc(raciones > 0 ? `Tienes ${num(raciones, 2)} en el congelador.` : 'Congela bien.')}</p>
    <div class="acciones">
      ${boton('Apuntar una ración congelada', toque('congelar-una', { id }), { clase: 'suave' })}
    </div>
  `;
}

/** What the household cannot eat of it, before anything else. */
function avisoVetados(plato: Receta): Html {
  const porque = porQueNo([plato]);
  return porque
    ? html`<div class="nota">${ico('aviso', { tam: 20 })}<span>${esc(mayuscula(porque))}.</span></div>`
    : NADA;
}

function avisoLibres({ ingredientes }: Receta): Html {
  const n = ingredientes.filter(sinCatalogo).length;
  if (!n) return NADA;
  const texto =
    n === 1
      ? '1 ingrediente sin catálogo: de alérgenos solo cuenta lo que dice su nombre, y no va a su pasillo en la compra.'
      : `${n} ingredientes sin catálogo: de alérgenos solo cuenta lo que dice su nombre, y no van a su pasillo en la compra.`;
  return html`
    <div class="nota">
      ${ico('aviso', { tam: 20 })}
      <span>
        ${esc(texto)} Escríbelo con la unidad del producto («200 g de pechuga de pollo») para engancharlo.
      </span>
    </div>
  `;
}

function salidas({ id, base, componente, mia }: Receta): Html {
  const { fav, no } = S.gustos[id] ?? {};
  return html`
    <div class="acciones">
      <button type="button" class="btn suave" ${toque('fav', { id })}>
        ${ico('estrella', { tam: 20, lleno: !!fav })}
        ${esc(fav ? 'Quitar de favoritas' : 'Me gusta')}
      </button>
      ${boton(no ? 'Volver a proponer' : 'No repetir', toque('no-repetir', { id }), { clase: 'suave' })}
    </div>
    ${
      componente &&
      html`
        <p class="hint">
          Acompaña a otro plato: el menú lo añade cuando el principal se queda corto, y también se pone a mano desde cualquier hueco.
        </p>
      `
    }
    <div class="acciones">
      ${!base && boton(componente ? 'Añadirlo a una comida' : 'Ponerla un día', toque('ponerla-dia', { id }), { clase: 'ancho' })}
      ${boton('Añadir los ingredientes a la compra', toque('ingredientes-a-compra', { id }), { clase: 'suave ancho' })}
      ${
        mia &&
        html`
          ${boton('Cambiar esta receta', toque('editar-receta', { id }), { clase: 'suave ancho' })}
          ${boton('Borrar esta receta', toque('borrar-receta', { id }), { clase: 'ghost' })}
        `
      }
    </div>
  `;
}

function pagina(plato: Receta): Html {
  const { ingredientes, raciones = 1, congela } = plato;
  const com = comensalesDeReceta(plato.id);
  const plan = planDeRaciones(plato, com);
  const rac = racDe(plato);
  const bases = basesDe(plato).map(({ nombre }) => nombre);
  return html`
    <div class="pila pagina-receta">
      ${avisoVetados(plato)}
      ${foto(plato)}
      ${porciones(plato, rac, plan)}
      <p class="hint">
        Por ración. Las cantidades de abajo son para ${rac === 1 ? esc('una') : num(rac, 2)}.
      </p>
      ${salidasDeRaciones(plato, com, rac, plan)}
      ${macros(plato)}
      <h3>Ingredientes</h3>
      <ul class="ingredientes">${ingredientes.map(uno => ingrediente(uno, rac / raciones))}</ul>
      ${pasos(plato)}
      ${
        bases.length > 0 &&
        html`
          <p class="hint">
            ${esc(enSuDia('Sale de la sesión del domingo', S.sesion?.dia))}: ${esc(bases.join(', '))}.
          </p>
        `
      }
      ${chipsHabitual(plato)}
      ${congela && congelar(plato)}
      ${avisoLibres(plato)}
      ${salidas(plato)}
    </div>
  `;
}

export function hojaReceta(id: string) {
  const plato = receta(id);
  if (!plato) return;
  if (plato.ajena) {
    const donde = 'La receta está en el móvil de quien la escribió: aquí solo se sabe cómo se llama.';
    hoja(plato.nombre, 'De otra persona de la casa', html`<p class="hint">${esc(donde)}</p>`);
    return;
  }
  const aparatos = plato.equipo.map(nombreEquipo).join(', ');
  hoja(plato.nombre, `${plato.minutos} min · ${aparatos}`, pagina(plato));
  void cargarFotos($('#hoja-cuerpo'));
}

/** The same sheet after a change in it, where the reader was. */
export const rehacerReceta = (id: string) => rehacerHoja(() => hojaReceta(id));
