// How each slice of the shared home is taken apart, and what becomes of what both sides have touched.

import type { Despensa } from '../../tipos/compra';
import type { DelHogar, Reparto } from '../../tipos/hogar';
import type { ClaveHogar } from '../hogar';
import type { Corte } from './entradas';
import { fusionarPlan, sinSobrasHuerfanas } from './plan';
import * as reglas from './reglas';

export interface Trato<T> extends Corte {
  /** What becomes of what both sides have touched. */
  junta: (local: T, remoto: T, opciones: { hoy: string; remotoGana: boolean }) => unknown;
  /** The first time, where that is not the same with the home in the place of this device. */
  estrena?: (hogar: T, local: T) => unknown;
}

const elMasReciente = (local: Reparto, remoto: Reparto): Reparto =>
  (remoto.cuando ?? '') > (local.cuando ?? '') ? remoto : local;

/** One package, and nothing else known of it: nobody has bought it nor counted it. */
const sinSupuesto = (despensa: Despensa): Despensa =>
  Object.fromEntries(
    Object.entries(despensa).filter(([, { n, desde: _, ...mas }]) => n !== 1 || Object.keys(mas).length),
  );

export const TRATOS: { [K in ClaveHogar]: Trato<DelHogar[K]> } = {
  tareas: {
    hondo: 1,
    nadieQuita: true,
    junta: reglas.fusionarTareasHogar,
    // The home has its own first dates.
    estrena: (hogar, local) => {
      const hechas = Object.entries(local).filter(([id, tarea]) => tarea.hechas || !hogar[id]);
      return reglas.fusionarTareasHogar(hogar, Object.fromEntries(hechas));
    },
  },
  asignaciones: { hondo: 1, nadieQuita: true, junta: (local, remoto) => ({ ...remoto, ...local }) },
  hechasPor: { hondo: 2, junta: reglas.fusionarHechasPor },
  reparto: { hondo: 0, junta: elMasReciente },
  compra: { hondo: 2, juntos: 'compra', junta: reglas.fusionarCompra },
  despensa: {
    hondo: 1,
    junta: reglas.fusionarDespensa,
    // What a new phone supposes to be at home is dated today, and may have run out.
    estrena: (hogar, local) => ({ ...(Object.keys(hogar).length ? sinSupuesto(local) : local), ...hogar }),
  },
  congelador: { hondo: 1, junta: reglas.fusionarCongelador },
  plan: {
    hondo: 2,
    conNulos: true,
    // What stood in days gone by the home does not tell.
    junta: (local, remoto, o) =>
      sinSobrasHuerfanas(fusionarPlan(local, remoto, o).plan, ({ de = '' }) => de >= o.hoy),
  },
  mesa: {
    hondo: 2,
    junta: reglas.fusionarMesa,
    // How many were coming to another table says nothing of this one.
    estrena: (hogar, local) => ({
      ...reglas.fusionarMesa(hogar, local),
      comensalesDia: { ...local.comensalesDia, ...hogar.comensalesDia },
    }),
  },
  // An old week never comes back.
  semana: { hondo: 0, junta: (local, remota) => (remota > local ? remota : local) },
  plantas: { hondo: 3, junta: reglas.fusionarPlantas },
  mascotas: { hondo: 3, junta: reglas.fusionarPorId },
  cumples: { hondo: 4, junta: reglas.fusionarCumples },
  bote: { hondo: 2, junta: reglas.fusionarBote },
  ramitas: { hondo: 2, junta: reglas.fusionarBote },
  vehiculos: { hondo: 3, nadieQuita: true, junta: reglas.fusionarVehiculos },
};
