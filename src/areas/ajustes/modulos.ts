// The optional modules: the table, which of them this user is offered, and the switch.

import { type Ctx, guardar, invalidar, modulo, S, toast, vecinos } from '../../cascara';
import { cuantos } from '../../nucleo/formato';
import type { ModuloId } from '../../nucleo/modulos';

export interface Modulo {
  /** Its key in `perfil.modulos`. */
  id: ModuloId;
  icono: string;
  nombre: string;
  de: string;
  /** Whether it is offered, by the profile's gender. */
  solo?: (genero: string) => boolean;
}

/** In the order in which they are offered. */
export const MODULOS: readonly Modulo[] = [
  {
    id: 'diario',
    icono: 'diario',
    nombre: 'Diario',
    de: 'Escribe cómo ha ido el día en Hoy y luego imprímelo como cuaderno.',
  },
  {
    id: 'suplementos',
    icono: 'suplementos',
    nombre: 'Suplementación',
    de: 'Qué suplementos encajan con tus objetivos, con sus pegas y sin vender nada.',
  },
  {
    id: 'coche',
    icono: 'coche',
    nombre: 'Vehículos',
    de: 'ITV, revisiones y reparaciones, con aviso antes de que venzan.',
  },
  {
    id: 'presencia',
    icono: 'casa',
    nombre: 'Avisos al llegar a casa',
    de: 'Te dice qué toca al conectarte al wifi de casa. Necesita permisos aparte.',
  },
  {
    id: 'calendario',
    icono: 'agenda',
    nombre: 'Google Calendar',
    de: 'Trae tus eventos a la agenda. Solo lee: no cambia nada en tu calendario.',
  },
  {
    id: 'finanzas',
    icono: 'ahorro',
    nombre: 'Finanzas',
    de: 'En qué se va el mes y cuánto tienes. No sale del móvil: ni a la nube ni al hogar.',
  },
  {
    id: 'armario',
    icono: 'armario',
    nombre: 'Armario',
    de: 'Qué ponerte según el plan y el tiempo, qué falta y qué llevas sin usar un año.',
  },
  {
    id: 'cumples',
    icono: 'campana',
    nombre: 'Cumpleaños',
    de: 'Los de tus contactos de Google, más los que apuntes, con idea de regalo.',
  },
  {
    id: 'mascotas',
    icono: 'pata',
    nombre: 'Animales',
    de: 'Sus tareas entran en Casa con las demás, y su cartilla avisa como la ITV.',
  },
  {
    id: 'plantas',
    icono: 'hoja',
    nombre: 'Plantas',
    de: 'Cuándo toca regar cada una. Aprende tu ritmo en vez de creerse el del catálogo.',
  },
  {
    id: 'deporte',
    icono: 'entreno',
    nombre: 'Deporte',
    de: 'Gimnasio y carrera: una rutina para tu material y tus días, un plan para tu objetivo, y lo que eso cambia en la comida.',
  },
  {
    id: 'asistente',
    icono: 'info',
    nombre: 'Asistente',
    de: 'Un chat sobre tu menú y tu casa. Con tu clave —hay proveedores gratuitos—, y eliges en Ajustes qué sale del móvil.',
  },
  {
    id: 'botiquin',
    icono: 'botiquin',
    nombre: 'Botiquín y médico',
    de: 'Lo que hay en el cajón y cuándo caduca, los tratamientos que te han mandado con sus tomas, y las citas y vacunas. No recomienda nada.',
  },
  {
    id: 'papeles',
    icono: 'papeles',
    nombre: 'Papeles y contratos',
    de: 'Qué tienes firmado y hasta cuándo te ata: permanencias, renovaciones, garantías y los documentos que caducan.',
  },
  {
    id: 'suministros',
    icono: 'suministros',
    nombre: 'Suministros',
    de: 'Luz, gas y agua: tus lecturas del contador junto al recibo del banco, para saber si sube la tarifa o el consumo.',
  },
  {
    id: 'habitos',
    icono: 'repetir',
    nombre: 'Hábitos',
    de: 'Lo que quieres hacer a menudo —meditar, leer, salir a correr—, marcado día a día en Salud → Cuidados. Sin rachas ni marcador.',
  },
  {
    id: 'ocio',
    icono: 'luna',
    nombre: 'Entretenimiento',
    de: 'Series, películas y libros: qué tienes a medias y qué ver esta noche, según la agenda.',
  },
  {
    id: 'cafe',
    icono: 'cafe',
    nombre: 'Café',
    de: 'El tueste, el molino y los segundos de cada espresso, para clavar el de por la mañana sin otra app. En Casa → Cocina.',
  },
  {
    id: 'ciclo',
    icono: 'ciclo',
    nombre: 'Ciclo menstrual',
    de: 'Registro del ciclo, con lo que eso cambia en la comida y en la carga de casa.',
    solo: genero => genero !== 'hombre',
  },
];

export const modulosVisibles = (): Modulo[] =>
  MODULOS.filter(({ solo }) => solo?.(S.perfil?.genero ?? '') ?? true);

export function resumenModulos(): string {
  const n = modulosVisibles().filter(({ id }) => modulo(id)).length;
  return n ? cuantos(n, 'módulo encendido', 'módulos encendidos') : 'Sin módulos encendidos';
}

/** The switches to write into: old documents may lack them. */
export const modulos = () => (S.perfil.modulos ??= {});

/** The switch of a module. Nothing it holds is deleted: switched on again, it is all there. */
export function alternarModulo({ id }: Pick<Ctx, 'id'>) {
  const cual = MODULOS.find(m => m.id === id);
  if (!cual) return;
  const enciende = !modulo(cual.id);
  modulos()[cual.id] = enciende;
  guardar();
  // The animals' tasks stand in the list only while their module is on.
  if (cual.id === 'mascotas') vecinos.refrescarTareas?.();
  if (cual.id === 'presencia') void vecinos.sincronizarPresencia?.();
  if (cual.id === 'finanzas') void vecinos.sincronizarPagos?.();
  invalidar('aj-perfil', 'ajustes', 'aj-salud');
  invalidar('hoy', 'comida', 'agenda', 'casa', 'cabecera', 'todo');
  invalidar('mod-cuerpo', 'cuidados', 'mod-papeles', 'mod-finanzas');
  toast(`${cual.nombre}: ${enciende ? 'encendido' : 'apagado'}`);
}
