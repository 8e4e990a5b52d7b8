// The usual week: how much time there is to cook, which days are free, and what repeats every week.

import {
  type Acciones,
  boton,
  botonGuardar,
  botonIcono,
  type Ctx,
  campoCuando,
  campoLista,
  campoTexto,
  cerrarHoja,
  chip,
  D,
  escrito,
  fila,
  grave,
  hoja,
  lista,
  modulo,
  mutar,
  pon,
  protegida,
  type Repintable,
  S,
  semanaTipo,
  toast,
  toque,
} from '../../cascara';
import { ET_HUECO, esPrincipal, HUECOS } from '../../nucleo/comida/huecos';
import { esc, mayuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Bloque, DiaTipo } from '../../nucleo/tipos/casa';
import { tarjetaSemanaReal } from '../calendario/servicios';
import { daPara, MINUTOS_COCINA, tarjetaTrabajo } from '../viajes/servicios';

function tarjetaDia({ d, nombre, libre, minutos_cocina, bloques }: DiaTipo): Html {
  const dia = { d: String(d) };
  const tupper = HUECOS.filter(esPrincipal).map(h =>
    chip(esc(ET_HUECO[h]), toque('tupper-dia', { h, n: dia.d }), !!S.perfil.tupper?.[h]?.includes(d)),
  );
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(mayuscula(nombre))}</h3>
        ${libre && html`<span class="pill verde">día libre</span>`}
      </div>
      ${lista([
        fila(html`Tiempo de cocina<span class="solo-lector">, ${esc(nombre)}</span>`, {
          tap: toque('minutos-cocina', dia),
          detalle: html`${num(minutos_cocina)} min de cocina`,
          abre: true,
        }),
        tupper.length > 0 &&
          fila(esc('Tupper'), {
            mandos: html`
              <span class="chips" role="group" aria-label="${esc(`Tupper, ${nombre}`)}">${tupper}</span>
            `,
          }),
        ...bloques.map(({ desde, hasta, que }, i) =>
          fila(esc(que), {
            detalle: esc(`${desde} – ${hasta}`),
            mandos: botonIcono(
              'cerrar',
              `Borrar ${que}, ${nombre}`,
              toque('borrar-bloque', { ...dia, n: String(i) }),
            ),
          }),
        ),
      ])}
      <div class="acciones">
        ${boton('Bloque fijo', toque('add-bloque', dia), { clase: 'mini suave', de: nombre })}
        ${boton(libre ? 'Ya no es libre' : 'Marcar libre', toque('toggle-libre', dia), { clase: 'mini suave', de: nombre })}
      </div>
    </section>
  `;
}

export function renderTipo() {
  const conAgenda = modulo('calendario') && S.cal.opciones.casa !== false;
  pon(
    'y-tipo',
    html`
      <p class="hint">
        Tu semana de siempre: el trabajo, los entrenos y los días que tienes libres. De aquí sale cuánto tiempo hay para cocinar y para las tareas de casa.
      </p>
      <div class="tablero">
        ${protegida('agenda', 'lo que dice tu agenda', tarjetaSemanaReal)}
        ${protegida('agenda', 'tu trabajo', tarjetaTrabajo)}
        ${
          conAgenda &&
          html`
            <p class="hint entero">
              Esto es lo que sueles tener. Los días que tengas la agenda cargada, <b>el tiempo de cocina baja solo</b> — nunca sube.
            </p>
          `
        }
      </div>
      <div class="por-filas ancha">${semanaTipo().map(tarjetaDia)}</div>
    `,
  );
}

const diaDe = (d: string | undefined) => semanaTipo().find(dia => dia.d === Number(d));

function hojaMinutos({ d }: Pick<Ctx, 'd'>) {
  const dia = diaDe(d);
  if (!dia) return;
  hoja(
    `Cocinar el ${dia.nombre}`,
    'El tiempo que hay de verdad, no el ideal.',
    lista(
      MINUTOS_COCINA.map(n =>
        fila(html`${num(n)} minutos`, {
          tap: toque('set-minutos', { d, n: String(n) }),
          detalle: esc(daPara(n)),
        }),
      ),
    ),
  );
}

const TIPOS: readonly (readonly [Bloque['tipo'], string])[] = [
  ['entreno', 'Entreno'],
  ['trabajo', 'Trabajo'],
  ['cocina', 'Cocina'],
  ['otro', 'Otro'],
];

function hojaBloque({ d }: Pick<Ctx, 'd'>) {
  const dia = diaDe(d);
  if (!dia) return;
  hoja(
    `Bloque fijo del ${dia.nombre}`,
    'Algo que se repite todas las semanas.',
    html`
      <div class="campos de-dos">
        ${campoCuando('bl-desde', 'Desde', 'time', '19:30')}
        ${campoCuando('bl-hasta', 'Hasta', 'time', '21:00')}
      </div>
      ${campoTexto('bl-que', 'Qué', '', 'Entreno')}
      ${campoLista('bl-tipo', 'Tipo', TIPOS, 'entreno')}
      ${botonGuardar(toque('guardar-bloque', { d }))}
    `,
  );
}

/** Changes one weekday of the user's own week, which begins as a copy of the usual one. */
function cambiarDia(
  d: string | undefined,
  etiqueta: string,
  secciones: readonly Repintable[],
  cambio: (dia: DiaTipo) => Partial<DiaTipo>,
) {
  mutar(etiqueta, ['tipo'], secciones, () => {
    S.tipo = structuredClone(S.tipo ?? D.disponibilidad.dias).map(dia =>
      dia.d === Number(d) ? { ...dia, ...cambio(dia) } : dia,
    );
  });
}

function guardarBloque({ d }: Ctx) {
  const bloque = {
    desde: escrito('bl-desde'),
    hasta: escrito('bl-hasta'),
    que: escrito('bl-que'),
    tipo: escrito('bl-tipo') as Bloque['tipo'],
  };
  if (!bloque.que) return grave('¿Qué es?', 'bl-que');
  cambiarDia(d, 'el bloque de la semana tipo', ['agenda', 'hoy'], ({ bloques }) => ({
    bloques: [...bloques, bloque],
  }));
  cerrarHoja();
  toast('Añadido a todas las semanas', { conDeshacer: true });
}

export const accionesSemana: Acciones = {
  'toggle-libre': ({ d }) =>
    cambiarDia(d, 'el día libre', ['cabecera', 'casa', 'hoy', 'agenda'], ({ libre }) => ({ libre: !libre })),
  'minutos-cocina': hojaMinutos,
  'set-minutos': ({ d, n }) => {
    cambiarDia(d, 'el tiempo de cocina', ['agenda', 'hoy', 'comida'], () => ({ minutos_cocina: Number(n) }));
    cerrarHoja();
    toast('Ajustado', { conDeshacer: true });
  },
  'add-bloque': hojaBloque,
  'guardar-bloque': guardarBloque,
  'borrar-bloque': ({ d, n }) => {
    cambiarDia(d, 'el bloque de la semana tipo', ['agenda', 'hoy'], ({ bloques }) => ({
      bloques: bloques.filter((_, i) => i !== Number(n)),
    }));
    toast('Quitado', { conDeshacer: true });
  },
};
