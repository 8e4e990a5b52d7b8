// The sheet that changes what a catalogue or a pet's task costs, or stops proposing it.

import {
  type Acciones,
  boton,
  type Ctx,
  campoInterruptor,
  campoLista,
  campoNumero,
  D,
  encendido,
  hoja,
  S,
  toque,
} from '../../cascara';
import { CARGAS, IMPORTANCIAS } from '../../nucleo/casa/tareas';
import { esc } from '../../nucleo/formato';
import { esDeMascota } from '../../nucleo/hogar/mascotas';
import { html } from '../../nucleo/html';
import type { AjusteTarea, Nivel, Tarea } from '../../nucleo/tipos/casa';
import { tareasDeMascotas } from '../mascotas/servicios';
import { cambiarLista } from './acciones/comun';
import { elegido, minutosDe } from './campos';
import { tareaDe } from './servicios/estado';

/** The task before the user adjusted it. */
const deFabrica = (id: string): Tarea | undefined =>
  (esDeMascota(id) ? tareasDeMascotas() : D.tareasBase)?.find(t => t.id === id);

export function hojaAjustarTarea({ id = '' }: Ctx) {
  const t = tareaDe(id);
  if (!t) return;
  hoja(
    `Ajustar ${t.nombre}`,
    'Manda sobre el catálogo y viaja con tu cuenta. Lo que dejes como viene no se guarda.',
    html`
      ${campoNumero({
        id: 'aj-minutos',
        etiqueta: 'Cuánto cuesta',
        valor: t.minutos,
        entero: true,
        ayuda: esc(`minutos · de fábrica, ${deFabrica(id)?.minutos ?? t.minutos}`),
      })}
      <div class="campos">
        ${campoLista('aj-carga', 'Esfuerzo', CARGAS, t.carga)}
        ${campoLista('aj-importancia', 'Si no se hace', IMPORTANCIAS, t.importancia ?? 2)}
      </div>
      <p class="hint">
        El esfuerzo decide que no te caigan dos gordas el mismo día; lo otro ordena la lista cuando no cabe todo. Los minutos gastan el tope del día.
      </p>
      ${
        !esDeMascota(id) &&
        campoInterruptor(
          'aj-off',
          false,
          'No la propongas',
          'Desaparece de Casa y de Frecuencias. Vuelve desde «Apagadas», en Frecuencias.',
        )
      }
      ${boton('Guardar', toque('guardar-ajustes-tarea', { id }), { clase: 'ancho' })}
      ${
        S.tareasAjustes[id] &&
        boton('Volver a como viene', toque('quitar-ajustes-tarea', { id }), { clase: 'ghost ancho' })
      }
    `,
  );
}

function guardarAjuste({ id = '' }: Ctx) {
  const [t, base] = [tareaDe(id), deFabrica(id)];
  if (!t || !base) return;
  const minutos = minutosDe('aj-minutos') ?? base.minutos;
  const [carga, importancia] = ['aj-carga', 'aj-importancia'].map(campo => Number(elegido(campo)) as Nivel);
  const ajuste: AjusteTarea = {
    ...(minutos !== base.minutos && { minutos }),
    ...(carga !== base.carga && { carga }),
    ...(importancia !== (base.importancia ?? 2) && { importancia }),
    ...(encendido('aj-off') && { off: true }),
  };
  const cambiaAlgo = Object.keys(ajuste).length > 0;
  cambiarLista(
    `los ajustes de «${t.nombre}»`,
    ['tareasAjustes', 'cadenas', 'pospuestas'],
    () => {
      if (ajuste.off) {
        delete S.cadenas[id];
        delete S.pospuestas[id];
      }
      const { [id]: _, ...otros } = S.tareasAjustes;
      S.tareasAjustes = cambiaAlgo ? { ...otros, [id]: ajuste } : otros;
    },
    `${t.nombre}: ${ajuste.off ? 'no se propone más' : cambiaAlgo ? 'ajustada' : 'como viene'}`,
  );
}

/** Also brings back what was switched off. */
function quitar({ id = '' }: Ctx) {
  if (!S.tareasAjustes[id]) return;
  const nombre = (tareaDe(id) ?? deFabrica(id))?.nombre ?? 'La tarea';
  cambiarLista(
    `los ajustes de «${nombre}»`,
    ['tareasAjustes'],
    () => {
      const { [id]: _, ...otros } = S.tareasAjustes;
      S.tareasAjustes = otros;
    },
    `${nombre}: como viene`,
  );
}

export const accionesAjustar: Acciones = {
  'ajustar-tarea': hojaAjustarTarea,
  'guardar-ajustes-tarea': guardarAjuste,
  'quitar-ajustes-tarea': quitar,
  'encender-tarea': quitar,
};
