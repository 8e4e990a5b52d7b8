// The rooms of the home: what is up to date in each, and which ones there are.

import {
  type Acciones,
  type Ctx,
  chip,
  D,
  fila,
  icoSeguro,
  lista,
  mutar,
  plegable,
  pon,
  S,
  toast,
  toque,
} from '../../cascara';
import { type GrupoEstancia, porEstancia, tareasDeEstancia } from '../../nucleo/casa/estancias';
import type { EstadoViva, Ordenada } from '../../nucleo/casa/tareas';
import { elCuando } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Estancia, Tarea } from '../../nucleo/tipos/casa';
import { alDia, SECCIONES } from './acciones/comun';
import { tareasOrdenadas } from './servicios/dia';
import { refrescarTareas } from './servicios/lista';

export const estanciasCatalogo = (): Estancia[] => D.tareas.estancias ?? [];
/** The rooms that this home does not have. */
export const estanciasFuera = (): string[] =>
  Array.isArray(S.perfil.estanciasFuera) ? S.perfil.estanciasFuera : [];

const nota = ({ nunca, dias, vence }: EstadoViva): string => {
  if (nunca) return 'sin hacer todavía';
  return dias < 0 ? `tocaba ${elCuando(vence)}` : `toca ${elCuando(vence)}`;
};

function tarjeta({
  estancia: { id, nombre, icono },
  tareas,
  cuentan,
  alDia: bien,
}: GrupoEstancia<Ordenada>): Html {
  const parte = cuentan ? Math.round((bien / cuentan) * 100) : 0;
  return html`
    <section class="card">
      <div class="card-cab cabe">
        <h3>${icoSeguro(icono, { tam: 20 })}${esc(nombre)}</h3>
        <span class="hint">${bien} de ${cuentan} al día</span>
      </div>
      <div class="barra" role="img" aria-label="${parte} % al día"><i style="width:${parte}%"></i></div>
      ${plegable({
        clave: `est-${id}`,
        etiqueta: 'Sus tareas',
        resumen: cuantos(tareas.length, 'tarea', 'tareas'),
        seccion: 'casa',
        html: () =>
          lista(
            tareas.map(({ t, e }) =>
              fila(esc(t.nombre), {
                tap: toque('ver-tarea', { id: t.id }),
                guia: icoSeguro(t.icono, { tam: 20 }),
                detalle: esc(nota(e)),
                abre: true,
              }),
            ),
          ),
      })}
    </section>
  `;
}

export function renderEstancias() {
  const quitadas = new Set(estanciasFuera());
  pon(
    'k-estancias',
    html`
      <p class="hint">
        Cada sitio de la casa, con lo que está al día. Al día es contra el ritmo de cada tarea: tres días son mucho para la basura y nada para las ventanas.
      </p>
      <div class="tablero">
        ${porEstancia(tareasOrdenadas(), estanciasCatalogo(), { fuera: quitadas }).map(tarjeta)}
      </div>
      <h3 class="grupo">Lo que hay en tu casa</h3>
      <div class="chips">
        ${estanciasCatalogo().map(({ id, nombre, icono }) =>
          chip(
            html`${icoSeguro(icono, { tam: 16 })}${esc(nombre)}`,
            toque('estancia-sitio', { id }),
            !quitadas.has(id),
          ),
        )}
      </div>
      <p class="hint">Quitar una la esconde de aquí. Si tiene tareas, te ofrezco apagarlas.</p>
    `,
  );
}

const tareasDeSerie = (id: string): Tarea[] => tareasDeEstancia(D.tareasBase, id, estanciasCatalogo());

function alternarEstancia({ id = '' }: Ctx) {
  const nombre = estanciasCatalogo().find(una => una.id === id)?.nombre ?? id;
  const fuera = new Set(estanciasFuera());
  const vuelve = fuera.delete(id);
  if (!vuelve) fuera.add(id);
  mutar(vuelve ? 'volver a poner la estancia' : 'quitar la estancia', ['perfil'], ['casa'], () => {
    S.perfil.estanciasFuera = [...fuera];
  });
  const quedan = vuelve ? 0 : tareasDeSerie(id).filter(t => !S.tareasAjustes[t.id]?.off).length;
  const texto = `${nombre}: ${vuelve ? 'de vuelta' : 'fuera de la lista'}`;
  if (quedan)
    toast(texto, {
      boton: { accion: 'estancia-apagar', id, texto: `Apagar sus ${cuantos(quedan, 'tarea', 'tareas')}` },
    });
  else toast(texto, { conDeshacer: true });
}

/** Nothing is deleted: each comes back from "Apagadas". */
function apagarEstancia({ id = '' }: Ctx) {
  const tareas = tareasDeSerie(id);
  if (!tareas.length) return;
  mutar('apagar las tareas', ['tareasAjustes', 'cadenas', 'pospuestas'], SECCIONES, () => {
    for (const { id } of tareas) {
      S.tareasAjustes[id] = { ...S.tareasAjustes[id], off: true };
      delete S.cadenas[id];
      delete S.pospuestas[id];
    }
    refrescarTareas();
  });
  alDia();
  toast(`${cuantos(tareas.length, 'tarea apagada', 'tareas apagadas')}. Están en Frecuencias → Apagadas`, {
    conDeshacer: true,
  });
}

export const accionesEstancias: Acciones = {
  'estancia-sitio': alternarEstancia,
  'estancia-apagar': apagarEstancia,
};
