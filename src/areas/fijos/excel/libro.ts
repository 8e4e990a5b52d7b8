// The sheets that list what is stored, one record a row.

import {
  codigoDivisa,
  costeMedio,
  enEurosOTalCual,
  gananciaConocida,
  plusvalia,
  unidadesDe,
  valorDe,
} from '../../../nucleo/dinero/cartera';
import { estadoDeuda } from '../../../nucleo/dinero/deuda';
import { mesMenos, porFecha } from '../../../nucleo/dinero/finanzas';
import { ET_TIPO_NOMINA } from '../../../nucleo/dinero/nominas';
import { anualDe, cadaCuanto, mensualDe } from '../../../nucleo/dinero/suscripciones';
import { hoyISO } from '../../../nucleo/fechas';
import type { Centimos, Deuda, Movimiento, Nomina, Posicion } from '../../../nucleo/tipos/dinero';
import {
  clasesActivo,
  cuentasConocidas,
  esteMes,
  fin,
  movimientosTodos,
  nombreCuenta,
  origenDeMov,
  recurrentesDeHoy,
  subDe,
} from '../../finanzas/servicios';
import { dia, eurosDe, type Fila, fraccion, type HojaDinero } from './celdas';

function filaMovimiento(m: Movimiento): Fila {
  const sub = subDe(m.sub);
  return [
    ...[dia(m.fecha), m.concepto, eurosDe(m.cents), sub?.padreNombre, sub?.nombre ?? m.sub],
    ...[m.cuenta && nombreCuenta(m.cuenta), origenDeMov(m)],
    (sub?.traspaso && 'traspaso') || (m.provisional && 'sin confirmar') || '',
  ];
}
const hojaDe = (nombre: string, movs: readonly Movimiento[]): HojaDinero => ({
  nombre,
  anchos: [11, 40, 12, 18, 20, 18, 16, 14],
  filas: [
    ['Fecha', 'Concepto', 'Importe', 'Categoría', 'Subcategoría', 'Cuenta', 'De dónde viene', 'Nota'],
    ...[...movs].sort(porFecha).map(filaMovimiento),
  ],
});
export const hojaMovimientos = () => hojaDe('Movimientos', movimientosTodos());
export const hojaIngresos = () =>
  hojaDe(
    'Ingresos',
    movimientosTodos().filter(m => m.cents > 0),
  );

function filaNomina(n: Nomina): Fila {
  const { brutoCents: bruto, irpfCents: irpf, ssCents: ss, mutualidadCents: mutualidad } = n;
  const seguro = ss == null && mutualidad == null ? null : (ss ?? 0) + (mutualidad ?? 0);
  return [
    ...[n.mes, ET_TIPO_NOMINA[n.tipo ?? 'ordinaria'] ?? ET_TIPO_NOMINA.ordinaria, n.empresa],
    ...[
      eurosDe(bruto),
      eurosDe(irpf),
      bruto && irpf != null ? Math.round((irpf / bruto) * 1000) / 1000 : null,
    ],
    ...[seguro, n.otrasCents, n.netoCents].map(eurosDe),
    n.dudas?.join(' · '),
  ];
}
const porTexto = (a: string | null | undefined, b: string | null | undefined): number =>
  Number((a ?? '') > (b ?? '')) - Number((a ?? '') < (b ?? ''));

export const hojaNominas = (): HojaDinero => ({
  nombre: 'Nóminas',
  anchos: [10, 14, 22, 12, 12, 9, 16, 10, 12, 40],
  filas: [
    ['Mes', 'Tipo', 'Empresa', 'Bruto', 'IRPF', '% IRPF', 'Seguridad Social', 'Otras', 'Neto', 'Dudas'],
    ...[...(fin().nominas ?? [])].sort((a, b) => porTexto(a.mes, b.mes)).map(filaNomina),
  ],
});

const nombreClase = (id = 'otro'): string => clasesActivo().find(clase => clase.id === id)?.nombre ?? id;

export function hojaPatrimonio(): HojaDinero {
  const fotos = [...(fin().instantaneas ?? [])];
  const clases = [...new Set(fotos.flatMap(f => Object.keys(f.clases ?? {})))];
  return {
    nombre: 'Patrimonio',
    filas: [
      ['Fecha', 'Total', ...clases.map(nombreClase), 'De eso, invertido'],
      ...fotos
        .sort((a, b) => porTexto(a.iso, b.iso))
        .map((f): Fila => {
          const desglosada = Object.keys(f.clases ?? {}).length > 0;
          const valores = clases.map(id => (desglosada ? eurosDe(f.clases?.[id] ?? 0) : null));
          return [dia(f.iso), eurosDe(f.total), ...valores, eurosDe(f.invertido)];
        }),
    ],
  };
}

function filaPosicion(pos: Posicion): Fila {
  const hoy = hoyISO();
  const cotiz = fin().cotiz ?? {};
  const { cents, cuando } = valorDe(pos, cotiz, hoy);
  const { parte } = plusvalia(pos, cotiz, hoy);
  const { latenteCents } = gananciaConocida(pos, cotiz, hoy);
  const { costeCents } = costeMedio(pos);
  const enEuros = (importe: Centimos | null) =>
    eurosDe(importe === null ? null : enEurosOTalCual(importe, codigoDivisa(pos.divisa), cotiz));
  return [
    ...[pos.nombre, nombreClase(pos.clase), pos.isin, pos.simbolo, unidadesDe(pos) || null],
    ...[enEuros(costeCents || null), enEuros(cents), enEuros(latenteCents)],
    ...[costeCents ? fraccion(parte) : null, dia(cuando)],
  ];
}
export const hojaCartera = (): HojaDinero => ({
  nombre: 'Cartera',
  anchos: [28, 16, 14, 10, 10, 12, 12, 12, 12, 12],
  filas: [
    [
      'Nombre',
      'Clase',
      'ISIN',
      'Símbolo',
      'Títulos',
      'Coste',
      'Valor hoy',
      'Plusvalía',
      'Plusvalía %',
      'Precio de',
    ],
    ...(fin().posiciones ?? [])
      .filter(p => !p.cerrada && (p.lotes?.length || p.isin || p.simbolo))
      .map(filaPosicion),
  ],
});

export const hojaCuentas = (): HojaDinero => ({
  nombre: 'Cuentas',
  anchos: [24, 12, 16, 14, 14],
  filas: [
    ['Cuenta', 'Tipo', 'Últimos dígitos', 'Fecha del saldo', 'Saldo'],
    ...cuentasConocidas().flatMap(({ id, nombre, tipo, iban }): Fila[] => {
      const cuenta = [nombre || id, tipo, iban];
      const saldos = fin().saldos?.[id] ?? [];
      return saldos.length ? saldos.map(s => [...cuenta, dia(s.iso), eurosDe(s.cents)]) : [cuenta];
    }),
  ],
});

export const hojaFijos = (): HojaDinero => ({
  nombre: 'Fijos',
  anchos: [34, 12, 14, 12, 12, 12, 9],
  filas: [
    ['Concepto', 'Importe', 'Cada', 'Al mes', 'Al año', 'Última vez', 'Vigente'],
    ...recurrentesDeHoy().map(
      (r): Fila => [
        ...[r.concepto, eurosDe(r.cents), cadaCuanto(r.periodo), eurosDe(mensualDe(r)), eurosDe(anualDe(r))],
        ...[dia(r.ultimo), r.vigente ? 'sí' : 'no'],
      ],
    ),
  ],
});

function filaDeuda(deuda: Deuda): Fila {
  const estado = estadoDeuda(deuda, hoyISO());
  return [
    ...[deuda.nombre, eurosDe(deuda.principalCents || null), fraccion(deuda.tasaAnual)],
    ...[eurosDe(estado?.cuota ?? deuda.cuotaCents), estado?.pagadas ?? deuda.pagadas, deuda.meses],
    ...[eurosDe(estado?.pendiente), estado && mesMenos(esteMes(), -estado.quedan)],
  ];
}
export const hojaDeudas = (): HojaDinero => ({
  nombre: 'Deudas',
  anchos: [24, 14, 12, 12, 10, 8, 14, 12],
  filas: [
    ['Nombre', 'Principal', 'Interés anual', 'Cuota', 'Pagadas', 'De', 'Pendiente', 'Acaba'],
    ...(fin().deudas ?? []).filter(d => !d.cerrada).map(filaDeuda),
  ],
});
