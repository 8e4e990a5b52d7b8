import type { Lista } from '../../listas';
import type { Categoria, Movimiento, Nomina } from '../../tipos/dinero';
import type { Modo, Punto } from '../finanzas/evolucion';
import { type EstadoFlujo, migasDe } from './estado';
import { type Agregados, agregados, type SerieFlujo, totalDe, type VistaFlujo } from './series';
import { serieFlujo, serieGastos, serieIngresos } from './vistas';

export interface ContextoFlujo {
  movimientos: Lista<Movimiento>;
  nominas: Lista<Nomina>;
  cats: Lista<Categoria>;
  hasta: string;
  meses: number;
}

export interface SuperVista extends VistaFlujo {
  encendidas: SerieFlujo[];
  migas: ReturnType<typeof migasDe>;
  total: Punto[];
  /** All that came in and went out in the same months: shares are measured against it. */
  referencia: { entra: Punto[]; sale: Punto[] };
  cabecera: Agregados;
  /** The same view with single months: sums and means of rolling figures would count each month twelve times. */
  porMeses: VistaFlujo;
}

/** All that the card draws, for a state that was checked. */
export function superSerie(ctx: ContextoFlujo, estado: EstadoFlujo): SuperVista {
  const { movimientos, nominas, cats, hasta, meses } = ctx;
  const { vista: tipo, nivel } = estado;
  const en = (modo: Modo): VistaFlujo => {
    if (tipo === 'ingresos')
      return serieIngresos(movimientos, nominas, hasta, meses, cats, { modo, abierta: nivel });
    if (tipo === 'gastos') return serieGastos(movimientos, hasta, meses, cats, { modo, padre: nivel });
    return serieFlujo(movimientos, hasta, meses, cats, { modo });
  };
  const vista = en(estado.modo);
  const todo = tipo === 'total' ? vista : serieFlujo(movimientos, hasta, meses, cats, { modo: estado.modo });
  const encendidas = vista.series.filter(s => !estado.apagadas.includes(s.clave));
  const total = totalDe(encendidas);
  return {
    ...vista,
    encendidas,
    migas: migasDe(estado, cats),
    total,
    referencia: { entra: todo.series[0]!.puntos, sale: todo.series[1]!.puntos },
    cabecera: agregados(vista.linea?.puntos ?? total),
    porMeses: estado.modo === 'mes' ? vista : en('mes'),
  };
}
