import { memoPintado, modulo, S, V } from '../../cascara';
import { nombreMesCorto } from '../../nucleo/dinero/finanzas';
import { cuantos, mayuscula, num } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/hogar/suministros';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { esteMes, mesActual, movimientos } from '../finanzas/servicios';

export const tipoDe = (id: string | undefined): nucleo.TipoSuministro | undefined =>
  nucleo.TIPOS.find(tipo => tipo.id === id);
export const contadorDe = (tipo: string | undefined) =>
  (S.suministros?.contadores ?? []).find(contador => contador.tipo === tipo) ?? null;
export const lecturasDe = (tipo: string | undefined): nucleo.LecturaContador[] =>
  nucleo.ordenadas(contadorDe(tipo)?.lecturas);
export const recibosDe = ({ sub }: nucleo.TipoSuministro): Movimiento[] =>
  modulo('finanzas') ? movimientos().filter(m => m.sub === sub) : [];

/** The last month that is over, seen from the month that the money screens show. */
export const mesCerrado = (): string => nucleo.mesAnterior(mesActual());

/** Meters need no statement: unless a month was chosen, the calendar's last one that is over. */
export const mesMedido = (): string => (V.finMes ? mesCerrado() : nucleo.mesAnterior(esteMes()));

export interface Veredicto {
  tipo: string;
  v: 'consumo' | 'tarifa' | 'baja';
  comp: nucleo.Comparacion;
}
export const veredictosSuministros = (): Veredicto[] =>
  modulo('suministros')
    ? memoPintado('suministros:veredictos', () =>
        nucleo.TIPOS.filter(({ contador }) => contador).flatMap(tipo => {
          const recibos = recibosDe(tipo);
          const comp = nucleo.comparaAnual(lecturasDe(tipo.id), recibos, mesCerrado());
          const v = nucleo.veredicto(comp);
          return comp && v && (v === 'consumo' || nucleo.mismosRecibos(recibos, comp))
            ? [{ tipo: tipo.id, v, comp }]
            : [];
        }),
      )
    : [];

export function textoSuministro({
  tipo,
  v,
  comp,
}: {
  tipo: string;
  v: string;
  comp: Pick<nucleo.Comparacion, 'eurosPct' | 'consPct'>;
}): string {
  const t = tipoDe(tipo);
  if (!t) return '';
  const [e, c] = [comp.eurosPct ?? 0, comp.consPct ?? 0];
  if (v === 'consumo') return `Gastas un ${c} % más de ${t.nombre.toLowerCase()} que hace un año`;
  if (v === 'baja')
    return `${mayuscula(t.dicho)} ha bajado: un ${Math.abs(e)} % menos de recibo y un ${Math.abs(c)} % menos de consumo`;
  return `El recibo ${t.suyo} ha subido un ${e} % y el consumo un ${Math.abs(c)} %${c < 0 ? ' menos' : ''}: es la tarifa`;
}

export const consumoDicho = (consumo: number, { unidad = '' }: nucleo.TipoSuministro): string =>
  `${num(consumo)} ${unidad}`;

export function resumenSuministros(): string {
  const [primero] = veredictosSuministros();
  if (primero) return textoSuministro(primero);
  const conLecturas = nucleo.TIPOS.filter(({ id }) => lecturasDe(id).length);
  if (!conLecturas.length) return 'Sin lecturas todavía';
  const mes = mesMedido();
  const partes = conLecturas.flatMap(tipo => {
    const consumo = nucleo.consumoMes(lecturasDe(tipo.id), mes);
    return consumo === null ? [] : [`${tipo.nombre}: ${consumoDicho(consumo, tipo)}`];
  });
  return partes.length
    ? `${nombreMesCorto(mes)}: ${partes.join(' · ')}`
    : `${cuantos(conLecturas.length, 'contador', 'contadores')} · falta la siguiente lectura`;
}
