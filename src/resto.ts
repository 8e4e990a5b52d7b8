import { ajustes } from './areas/ajustes';
import { ajustesComida } from './areas/ajustesComida';
import { antojos } from './areas/antojos';
import { armario } from './areas/armario';
import { asistente } from './areas/asistente';
import { avisosDelMovil } from './areas/avisos/resto';
import { cafe } from './areas/cafe';
import { calendario } from './areas/calendario';
import { carrera } from './areas/carrera';
import { cocina } from './areas/cocina';
import { codigos } from './areas/codigos';
import { comida } from './areas/comida';
import { compra } from './areas/compra';
import { copias } from './areas/copias';
import { cuenta } from './areas/cuenta';
import { cuidados } from './areas/cuidados';
import { cumples } from './areas/cumples';
import { deporte } from './areas/deporte';
import { despensa } from './areas/despensa';
import { diario } from './areas/diario';
import { extractos } from './areas/extractos';
import { fijos } from './areas/fijos';
import { finanzas } from './areas/finanzas';
import { flujo } from './areas/flujo';
import { fotos } from './areas/fotos';
import { gimnasio } from './areas/gimnasio';
import { hogar } from './areas/hogar';
import { restoDeHoy } from './areas/hoy/resto';
import { mapa } from './areas/mapa';
import { mascotas } from './areas/mascotas';
import { mes } from './areas/mes';
import { nominas } from './areas/nominas';
import { novedades } from './areas/novedades';
import { ocio } from './areas/ocio';
import { pagos } from './areas/pagos';
import { papeles } from './areas/papeles';
import { patrimonio } from './areas/patrimonio';
import { plantas } from './areas/plantas';
import { presencia } from './areas/presencia';
import { recetario } from './areas/recetario';
import { recordatorios } from './areas/recordatorios';
import { salud } from './areas/salud';
import { sincro } from './areas/sincro';
import { suministros } from './areas/suministros';
import { tareas } from './areas/tareas';
import { temporizadores } from './areas/temporizadores';
import { tickets } from './areas/tickets';
import { vehiculos } from './areas/vehiculos';
import { pantallasDeViajes } from './areas/viajes/resto';
import { voz } from './areas/voz';
import { widget } from './areas/widget';
import type { Area } from './cascara';
import { formularios } from './cascara/formularios';

/**
 * The areas that come right after the first screen, in the order in which they paint where several share a section and
 * in which their modules stand on the map. Of what is due on one day, the first is told first.
 */
export const RESTO: readonly Area[] = [
  formularios,
  cuenta,
  sincro,
  comida,
  recetario,
  compra,
  despensa,
  novedades,
  ajustesComida,
  voz,
  temporizadores,
  cocina,
  cafe,
  antojos,
  tickets,
  codigos,
  salud,
  deporte,
  carrera,
  gimnasio,
  cuidados,
  finanzas,
  flujo,
  nominas,
  patrimonio,
  extractos,
  pagos,
  fijos,
  tareas,
  mes,
  recordatorios,
  vehiculos,
  papeles,
  suministros,
  plantas,
  mascotas,
  cumples,
  armario,
  fotos,
  hogar,
  mapa,
  ajustes,
  copias,
  calendario,
  diario,
  pantallasDeViajes,
  avisosDelMovil,
  presencia,
  restoDeHoy,
  asistente,
  ocio,
  widget,
];
