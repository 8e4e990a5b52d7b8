import {
  $$,
  type Acciones,
  type Clave,
  type Ctx,
  cerrarHoja,
  escrito,
  grave,
  mutar,
  numeroDe,
  type Repintable,
  S,
  toast,
} from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import { deQuienEs, tipoDeMascota, ultimaVez } from '../../nucleo/hogar/mascotas';
import { idNuevo } from '../../nucleo/ids';
import type { Mascota } from '../../nucleo/tipos/modulos';
import { refrescarTareas } from '../tareas/servicios';
import { kilos, mascota, mascotas, tiposMascota } from './estado';
import { hojaMascota, hojaPesoMascota, hojaSanidad, hojaTareasMascota } from './hojas';

/** Its tasks carry an hour, a rhythm and adjustments of their own, which go and come back with it. */
const CLAVES: readonly Clave[] = ['mascotas', 'tareas', 'frec', 'horasTarea', 'tareasAjustes'];
const SECCIONES: readonly Repintable[] = ['hoy', 'casa', 'agenda', 'mod-seres', 'todo'];

const cambiaMascota = (id: string, nueva: (m: Mascota) => Mascota) => {
  S.mascotas = mascotas().map(m => (m.id === id ? nueva(m) : m));
};
const cambiar = (etiqueta: string, cambio: () => void) =>
  mutar(etiqueta, CLAVES, SECCIONES, () => {
    cambio();
    refrescarTareas();
  });

function guardarMascota() {
  const nombre = escrito('ma-nombre');
  if (!nombre) return grave('Ponle un nombre', 'ma-nombre');
  const datos = {
    nombre,
    tipo: escrito('ma-tipo') || 'otra',
    raza: escrito('ma-raza'),
    nacimiento: escrito('ma-nacimiento'),
    vet: escrito('ma-vet'),
    chip: escrito('ma-chip'),
    notas: escrito('ma-notas'),
  };
  const vieja = mascota(escrito('ma-id'));
  const id = vieja?.id ?? idNuevo('ma');
  const { tareas } = tipoDeMascota(datos.tipo, tiposMascota());
  cambiar(vieja ? 'editar el animal' : 'añadir un animal', () => {
    if (vieja)
      cambiaMascota(id, m => ({
        ...m,
        ...datos,
        // Only another kind leaves some of its tasks without meaning.
        tareas: m.tipo === datos.tipo ? m.tareas : m.tareas.filter(una => tareas.some(t => t.id === una)),
      }));
    else {
      const precisas = tareas.filter(({ importancia }) => importancia === 3).map(t => t.id);
      S.mascotas = [...mascotas(), { id, sanidad: [], peso: [], tareas: precisas, ...datos }];
    }
  });
  cerrarHoja();
  toast(vieja ? 'Guardado' : `${nombre}: en casa`, { conDeshacer: true });
  if (!vieja) hojaTareasMascota(id);
}

function quitar({ id }: Ctx) {
  const m = mascota(id);
  if (!m) return;
  cambiar('quitar el animal', () => {
    S.mascotas = mascotas().filter(otra => otra.id !== id);
    for (const registro of [S.tareas, S.frec, S.horasTarea, S.tareasAjustes] as Record<string, unknown>[])
      for (const tarea of Object.keys(registro ?? {}))
        if (deQuienEs(tarea)?.mascota === id) delete registro[tarea];
  });
  cerrarHoja();
  toast(`${m.nombre}: quitado`, { conDeshacer: true });
}

function guardarTareas() {
  const m = mascota(escrito('mt-id'));
  if (!m) return;
  const marcas = $$<HTMLInputElement>('.mt-check');
  const marcadas = marcas.filter(({ checked }) => checked).map(({ value }) => value);
  // What the list could not show stays as it was.
  const ocultas = m.tareas.filter(id => !marcas.some(({ value }) => value === id));
  cambiar('cambiar sus tareas', () =>
    cambiaMascota(m.id, una => ({ ...una, tareas: [...ocultas, ...marcadas] })),
  );
  cerrarHoja();
  const n = marcadas.length;
  toast(n ? `${cuantos(n, 'tarea', 'tareas')} en Casa` : 'Sin tareas en Casa', { conDeshacer: true });
}

export const apuntaSanidad = (id: string, que: string, fecha: string) =>
  cambiaMascota(id, m => ({ ...m, sanidad: [...m.sanidad, { que, fecha }] }));

function hechoSanidad({ id = '', k = '' }: Ctx) {
  const m = mascota(id);
  if (!m || !k) return;
  // What is not on record may have been done long ago, and the next time is counted from it.
  if (!ultimaVez(m, k)) {
    hojaSanidad(id, k);
    return;
  }
  mutar('apuntar en la cartilla', ['mascotas'], ['hoy', 'mod-seres', 'todo'], () =>
    apuntaSanidad(id, k, hoyISO()),
  );
  toast('Apuntado en la cartilla', { conDeshacer: true });
}

const PESOS_GUARDADOS = 40;
function guardarPeso() {
  const m = mascota(escrito('mp-id'));
  const kg = numeroDe('mp-kg', { puntoDecimal: true }) ?? 0;
  const iso = escrito('mp-fecha') || hoyISO();
  if (!m || kg <= 0) return grave('Pon los kilos', 'mp-kg');
  if (iso > hoyISO()) return grave('Esa fecha todavía no ha llegado', 'mp-fecha');
  mutar('apuntar el peso', ['mascotas'], ['mod-seres'], () =>
    cambiaMascota(m.id, una => ({
      ...una,
      peso: [...una.peso.filter(p => p.iso !== iso), { iso, kg }].slice(-PESOS_GUARDADOS),
    })),
  );
  cerrarHoja();
  toast(`${m.nombre}: ${kilos(kg)}`, { conDeshacer: true });
}

function guardarSanidad() {
  const [id, k, fecha] = [escrito('ms-id'), escrito('ms-que'), escrito('ms-fecha')];
  if (!mascota(id) || !fecha || fecha > hoyISO()) return grave('¿Qué día fue?', 'ms-fecha');
  mutar('apuntar en la cartilla', ['mascotas'], ['hoy', 'mod-seres', 'todo'], () =>
    apuntaSanidad(id, k, fecha),
  );
  cerrarHoja();
  toast('Apuntado en la cartilla', { conDeshacer: true });
}

export const acciones: Acciones = {
  'guardar-sanidad': guardarSanidad,
  'nueva-mascota': () => hojaMascota(),
  'editar-mascota': ({ id }) => hojaMascota(id),
  'tareas-mascota': ({ id }) => hojaTareasMascota(id),
  'pesar-mascota': ({ id }) => hojaPesoMascota(id),
  'guardar-mascota': guardarMascota,
  'quitar-mascota': quitar,
  'guardar-tareas-mascota': guardarTareas,
  'hecho-sanidad': hechoSanidad,
  'guardar-peso-mascota': guardarPeso,
};
