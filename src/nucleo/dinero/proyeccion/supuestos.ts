// Every assumption behind a projection, as a sentence.

import { pct } from '../../formato';
import type { EscenarioResuelto, Origenes } from './escenario';
import type { BaseMensual, Horizonte, Partida } from './partida';
import type { Proyeccion } from './proyectar';

export interface DatosSupuestos {
  partida: Partida | null;
  base: BaseMensual | null;
  origen: Origenes;
  esc: EscenarioResuelto;
  horizonte: Horizonte;
  res: Proyeccion;
  eurosDeHoy?: boolean;
  euros?: (cents: number) => string;
  nombreMes?: (mes: string) => string;
}

export function supuestosDe({
  partida,
  base,
  origen,
  esc,
  horizonte,
  res,
  eurosDeHoy = false,
  euros = cents => `${Math.round(cents / 100)} €`,
  nombreMes = mes => mes,
}: DatosSupuestos): string[] {
  const frases: string[] = [];
  const di = (cuando: unknown, frase: () => string) => {
    if (cuando) frases.push(frase());
  };
  const { ingresoMes, gastoMes, aporteMes, amortiza } = esc;
  const entraYSale = `Entran ${euros(ingresoMes ?? 0)} y salen ${euros(gastoMes ?? 0)} al mes`;
  const eventos = esc.eventos.filter(evento => !res.ignorados.includes(evento));

  frases.push(
    {
      twr: `Lo invertido rinde un ${pct(esc.rentPct)} anual, que es lo que ha dado tu cartera hasta ahora (TWR).`,
      manual: `Lo invertido rinde el ${pct(esc.rentPct)} anual que has puesto.`,
      referencia: `Lo invertido rinde un ${pct(esc.rentPct)} anual de referencia: no hay un año de cartera con fotos para calcular el tuyo.`,
    }[origen.rent],
  );
  di(
    partida && partida.inmueble + partida.otro > 0,
    () => 'El piso y lo apuntado como «otro» se quedan como están: no invento tasaciones.',
  );
  frases.push(
    origen.flujo === 'observado' && base
      ? `${entraYSale}, la mediana de los ${base.mesesConDatos} meses entre ${nombreMes(base.desde)} y ${nombreMes(base.hasta)}${base.cuotasEnGasto > 0 ? `, sin contar los ${euros(base.cuotasEnGasto)} de cuotas, que van aparte` : ''}.`
      : `${entraYSale}, que es lo que has puesto.`,
    esc.sueldoPct || esc.inflPct
      ? `El sueldo sube un ${pct(esc.sueldoPct)} cada año y el gasto un ${pct(esc.inflPct)}.`
      : 'El sueldo y el gasto no cambian.',
  );
  const deDonde = {
    compras: `, que es lo que has comprado de media al mes desde ${nombreMes(origen.comprasDesde ?? '')}`,
    visto: ', lo que venías apartando según el banco',
    manual: ', lo que has puesto',
    cero: '',
  }[origen.aporte];
  frases.push(
    aporteMes > 0
      ? `Metes ${euros(aporteMes)} al mes a invertir${deDonde}.`
      : 'No metes nada nuevo a invertir.',
    `La zona sombreada es una desviación típica de la rentabilidad anual (${pct(esc.volPct)}${{ cartera: ', la de tu cartera', manual: ', la que has puesto', referencia: ', de referencia' }[origen.vol]}), que se estrecha con los años: no es una garantía de nada.`,
  );
  const fin = horizonte.meses === null ? null : horizonte;
  // What was asked may lie beyond what is projected.
  const edad =
    fin && fin.edadFin !== null ? fin.edadFin - (fin.anioFin - Number(fin.finMes.slice(0, 4))) : null;
  for (const { nombre, acaba } of res.deudas)
    frases.push(
      acaba
        ? `${nombre} se acaba en ${nombreMes(acaba)} y desde ahí ese dinero se queda en casa.`
        : `${nombre} no se acaba antes de ${nombreMes(fin?.finMes ?? res.final.mes)}.`,
    );
  di(
    amortiza,
    () =>
      `Amortizas ${euros(amortiza!.cents)} ${amortiza!.cada === 'una' ? 'una vez' : 'cada año'} desde ${nombreMes(amortiza!.desde ?? '')}, ${amortiza!.modo === 'cuota' ? 'bajando la cuota' : 'acortando el plazo'}.`,
  );
  di(
    eventos.length,
    () =>
      `Descuentas del efectivo ${eventos.length === 1 ? 'un gasto grande' : `${eventos.length} gastos grandes`}: ${eventos.map(({ nombre, mes }) => `${nombre} en ${nombreMes(mes)}`).join(', ')}.`,
  );
  di(
    res.seAcaba,
    () =>
      `En ${nombreMes(res.seAcaba!)} el efectivo llega a cero: se recorta la aportación${res.serie.some(({ avisos }) => avisos.includes('rescate')) ? ' y tiras de lo invertido' : ''}.`,
  );
  di(
    res.descubierto,
    () =>
      `En ${nombreMes(res.descubierto!)} no llega ni con eso: a partir de ahí el número es lo que faltaría.`,
  );
  di(
    res.ignorados.length,
    () => `${res.ignorados.map(({ nombre }) => nombre).join(', ')} queda fuera del horizonte y no se cuenta.`,
  );
  di(
    fin,
    () =>
      `Hasta ${nombreMes(fin!.finMes)}${edad === null ? '' : `, cuando tendrías ${edad} años`}${fin!.porDefecto ? ': es el horizonte por defecto, cámbialo si quieres' : ''}.`,
  );
  frases.push(
    eurosDeHoy
      ? `Las cifras van en euros de hoy, descontando un ${pct(esc.ipcPct)} anual de inflación.`
      : 'Las cifras van en euros de cada año, sin descontar la inflación.',
    'Es una proyección con estos supuestos, no una previsión: nada de esto sabe lo que va a hacer el mercado.',
  );
  return frases;
}
