import type { EstadoRecordatorio } from '../../nucleo/agenda/recordatorios';
import { textoFrec } from '../../nucleo/casa/tareas';
import { elCuando, fechaClara } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import type { Recordatorio } from '../../nucleo/tipos/casa';

/** "toca viernes", "3 días de retraso". */
export const textoVence = ({ vence, dias }: EstadoRecordatorio): string => {
  if (vence === null) return 'sin fecha';
  return dias < 0 ? `${cuantos(-dias, 'día', 'días')} de retraso` : `toca ${elCuando(vence)}`;
};

/** When it was last done, where that is known. */
export const desdeCuando = ({ ultima, movida }: Recordatorio): string =>
  ultima && !movida ? ` · desde el ${fechaClara(ultima)}` : '';

export const frecuenciaYNota = ({ frecuencia, nota }: Recordatorio): string =>
  [textoFrec(frecuencia), nota].filter(Boolean).join(' · ');
