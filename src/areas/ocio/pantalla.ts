// What to watch tonight, and the titles it is chosen from.

import {
  boton,
  botonAnadir,
  destelloDe,
  fila,
  hayCasa,
  icoSeguro,
  lista,
  modulo,
  nombreMiembro,
  pon,
  S,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { horaAhora } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import {
  enCurso,
  librePorLaTardeCon,
  minutosDe,
  pendientes,
  TIPOS,
  terminados,
} from '../../nucleo/hogar/ocio';
import { type Html, html } from '../../nucleo/html';
import { compara } from '../../nucleo/orden';
import type { TituloOcio } from '../../nucleo/tipos/modulos';
import { habitosVivos, semanaHabito, textoSemana } from '../cuidados/servicios';
import { canjePeliDeHoy } from '../hogar/servicios';
import { librePorLaTarde, queVerHoy, titulosOcio } from './estado';

const ICONOS: Record<TituloOcio['tipo'], string> = { libro: 'info', serie: 'repetir', peli: 'luna' };

function filaTitulo(titulo: TituloOcio): Html {
  const { id, tipo, nombre, progreso, nota, quien } = titulo;
  const deOtro = hayCasa() && quien && quien !== S.cuenta?.uid && `de ${nombreMiembro(quien)}`;
  const que = [TIPOS.find(uno => uno.id === tipo)?.nombre, progreso, nota && '★'.repeat(nota), deOtro];
  return fila(esc(nombre), {
    tap: toque('oc-ver', { id }),
    guia: ico(ICONOS[tipo], { tam: 20 }),
    detalle: esc(que.filter(Boolean).join(' · ')),
    fin: html`<span class="pill">${esc(minutosDe(titulo))} min</span>`,
    clase: destelloDe(`oc:${id}`),
  });
}

function textoLibre(minutos: number): string {
  const horas = Math.round(minutos / 30) / 2;
  return minutos < 60 ? `${minutos} min` : cuantos(horas, 'h libre', 'h libres');
}

function quienElige(): Html | false {
  const uid = canjePeliDeHoy()?.uid;
  const texto =
    uid === S.cuenta?.uid
      ? 'Hoy eliges tú: has canjeado tus ramitas.'
      : `Hoy elige ${nombreMiembro(uid)}: ha canjeado sus ramitas.`;
  return !!uid && html`<p>${esc(texto)}</p>`;
}

function tarjetaEstaNoche(): Html {
  const libres = librePorLaTarde();
  const { lista: elegidos, porque } = queVerHoy(libres);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('luna', { tam: 20 })}Qué ver esta noche</h3>
        <span class="hint">${esc(textoLibre(libres))}</span>
      </div>
      ${quienElige()}
      ${
        elegidos.length
          ? lista(elegidos.map(filaTitulo))
          : html`
            <p class="hint">
              ${esc(
                porque === 'no cabe'
                  ? librePorLaTardeCon([], horaAhora()) > libres
                    ? 'Con lo que tienes en la agenda esta noche no cabe nada de la lista.'
                    : 'En lo que queda de noche no cabe nada de la lista.'
                  : 'Nada pendiente que proponer: apunta algo.',
              )}
            </p>
          `
      }
      <p class="hint">
        Cuenta lo que llevas a medias, lo que más tiempo lleva esperando y el hueco que deja la agenda desde las ocho.
      </p>
    </section>
  `;
}

/** The habits of reading or watching, to tick where one comes to choose. */
const tarjetasHabitos = (): Html[] =>
  modulo('habitos')
    ? habitosVivos()
        .filter(({ ocio }) => ocio)
        .map(
          h => html`
            <section class="card">
              <div class="card-cab">
                <h3>${icoSeguro(h.icono, { tam: 20 })}${esc(h.nombre)}</h3>
                <span class="hint">${esc(textoSemana(h))}</span>
              </div>
              ${semanaHabito(h)}
            </section>
          `,
        )
    : [];

const grupo = (nombre: string, titulos: readonly TituloOcio[]): Html | false =>
  titulos.length > 0 &&
  html`
    <section class="pila">
      <h3 class="grupo">${esc(nombre)}</h3>
      <div class="card">${lista(titulos.map(filaTitulo))}</div>
    </section>
  `;

const TERMINADOS_VISTOS = 12;
export function renderOcio() {
  const todos = titulosOcio();
  const apuntar = boton('Apuntar algo', toque('oc-nuevo'));
  const ultimos = terminados(todos)
    .sort((a, b) => compara(b.hasta, a.hasta))
    .slice(0, TERMINADOS_VISTOS);
  pon(
    'ocio-cuerpo',
    todos.length
      ? html`
        ${botonAnadir('Apuntar algo', toque('oc-nuevo'))}
        <div class="tablero">
          ${tarjetaEstaNoche()}
          ${tarjetasHabitos()}
          ${grupo('A medias', enCurso(todos))}
          ${grupo('Por ver o leer', pendientes(todos))}
          ${grupo('Terminados', ultimos)}
        </div>
      `
      : vacio(
          'luna',
          'Todavía nada',
          html`
            Apunta lo que quieres ver o leer y lo que llevas a medias. Cada noche la app propone qué ver según el rato que te deja la agenda.
          `,
          apuntar,
        ),
  );
}
