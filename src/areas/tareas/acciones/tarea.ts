// What happens to one task: done, put off, moved, skipped.

import { $, type Acciones, type Ctx, conDestello, grave, recordar, toast } from '../../../cascara';
import { mesesTexto } from '../../../nucleo/casa/tareas';
import { elCuando, hoyISO, mesDe } from '../../../nucleo/fechas';
import { cuantos, minuscula } from '../../../nucleo/formato';
import type { Tarea } from '../../../nucleo/tipos/casa';
import {
  CLAVES_HECHA,
  hacerTarea,
  moverTarea,
  posponerTarea,
  saltarTarea,
  sugerenciaYaQueEstoy,
  textoHecha,
} from '../servicios/cambios';
import { estadoTarea, hechaEl, tareaDe } from '../servicios/estado';
import { alDia, cambiar, SECCIONES } from './comun';

/** The handler of an action on a task that still exists. */
const conTarea =
  (al: (t: Tarea) => void) =>
  ({ id = '' }: Ctx) => {
    const t = tareaDe(id);
    if (t) al(t);
  };

function hacer({ id, nombre }: Tarea) {
  recordar(`«${nombre}»`, CLAVES_HECHA, SECCIONES);
  hacerTarea(id);
  conDestello(`t:${id}`);
  alDia();
  const sugerida = hechaEl(id) && sugerenciaYaQueEstoy(id)?.t;
  toast(textoHecha(id), {
    conDeshacer: true,
    ...(sugerida && {
      boton: { accion: 'hacer-tarea', id: sugerida.id, texto: `Ya que estoy: ${minuscula(sugerida.nombre)}` },
    }),
  });
}

const hacerDesdeHoja = ({ id, nombre }: Tarea) =>
  cambiar(
    `«${nombre}»`,
    CLAVES_HECHA,
    () => hacerTarea(id),
    () => textoHecha(id),
  );

const posponer = ({ id, nombre }: Tarea) =>
  cambiar(
    `«${nombre}» sin posponer`,
    ['pospuestas'],
    () => posponerTarea(id),
    ({ res, veces }) => {
      if (res === 'poca') return 'A mañana';
      const lleva = ` Lleva ${cuantos(veces, 'vez', 'veces')} esquivada y mañana sale la primera.`;
      return `${nombre}, a mañana${res === 'mucha' ? `.${lleva}` : ''}`;
    },
  );

function mover(t: Tarea) {
  const dia = $<HTMLInputElement>('#tarea-dia')?.value;
  if (!dia) return;
  const fueraDeMes = !!t.meses?.length && !t.meses.includes(mesDe(dia));
  if (dia < hoyISO() || fueraDeMes)
    return grave(fueraDeMes ? `Solo toca en ${mesesTexto(t.meses!)}` : 'Esa fecha ya ha pasado', 'tarea-dia');
  cambiar(
    `«${t.nombre}» donde estaba`,
    ['tareas', 'cadenas', 'pospuestas', 'hechasPor'],
    () => moverTarea(t.id, dia),
    () => `${t.nombre}: toca ${elCuando(estadoTarea(t).vence ?? dia)}`,
  );
}

const saltar = (t: Tarea) =>
  cambiar(
    `«${t.nombre}» sin saltar`,
    CLAVES_HECHA,
    () => saltarTarea(t.id),
    () => {
      const { vence } = estadoTarea(t);
      return `${t.nombre}: esta vez no${vence ? ` · la próxima ${elCuando(vence)}` : ''}`;
    },
  );

export const accionesTarea: Acciones = {
  'hacer-tarea': conTarea(hacer),
  'hacer-tarea-hoja': conTarea(hacerDesdeHoja),
  'posponer-tarea': conTarea(posponer),
  'mover-tarea': conTarea(mover),
  'saltar-tarea': conTarea(saltar),
};
