// What is about to be missed, of every area in one order: the three most urgent in view, the rest folded and named.

import {
  boton,
  claseVence,
  fila,
  type GrupoVence,
  icoSeguro,
  lista,
  plegable,
  VENCE,
  type Vence,
} from '../../cascara';
import { ico } from '../../iconos';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { tarjeta } from './tarjeta';

type DeGrupo = Vence & { de: GrupoVence };

function filaVence({ nombre, icono, lleno, plazo, estado = '', nota, botones = [] }: Vence): Html {
  const pintados = botones.map(([texto, tap], i) =>
    boton(texto, tap, { clase: i ? 'mini ghost' : 'mini suave', de: nombre }),
  );
  return fila(esc(nombre), {
    guia: icoSeguro(icono, { tam: 20, lleno }),
    detalle: html`
      <span class="${claseVence({ estado })}">${esc(plazo)}</span>
      ${nota && html`<br>${esc(nota)}`}
    `,
    mandos: pintados.length === 1 && pintados[0],
    bajo: pintados.length > 1 && html`<div class="acciones">${pintados}</div>`,
  });
}

/** Those that follow each other with the same name stand under it. */
function porGrupos(filas: readonly DeGrupo[]): Html {
  const tramos: DeGrupo[][] = [];
  for (const una of filas) {
    const ultimo = tramos.at(-1);
    if (ultimo?.[0]?.de === una.de) ultimo.push(una);
    else tramos.push([una]);
  }
  return html`
    <div class="pila">
      ${tramos.map(tramo => {
        const { grupo, icono } = tramo[0]!.de;
        return html`
          <section>
            <h4 class="grupo">${ico(icono, { tam: 15 })}${esc(grupo)}</h4>
            ${lista(tramo.map(filaVence))}
          </section>
        `;
      })}
    </div>
  `;
}

const EN_VISTA = 3;
export function tarjetaVence(): Html {
  const orden = ({ dias }: Vence) => dias ?? 999;
  // A vaccine can wait until tomorrow, whoever has their birthday cannot.
  const esAnimal = ({ de }: DeGrupo) => Number(de.grupo === 'Animales');
  const todo: DeGrupo[] = VENCE.flatMap(de => de.cosas().map(una => ({ ...una, de }))).sort(
    (a, b) => orden(a) - orden(b) || esAnimal(a) - esAnimal(b),
  );
  const resto = todo.slice(EN_VISTA);
  if (!todo.length) return NADA;
  const grupos = [...new Set(resto.map(({ de }) => de.grupo))].join(', ').toLowerCase();
  return tarjeta('campana', 'Vence', todo.length, [
    lista(todo.slice(0, EN_VISTA).map(filaVence)),
    plegable({
      clave: 'hoy-vence',
      etiqueta: 'Todo lo que vence',
      seccion: 'hoy',
      resumen: `${cuantos(resto.length, 'cosa', 'cosas')} más: ${grupos}`,
      html: resto.length ? () => porGrupos(resto) : '',
    }),
  ]);
}
