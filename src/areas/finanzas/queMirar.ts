// What in the money should change a decision today.

import { claveDeDescuadres, descuadreSinFoto, descuadres, frescura } from '../../nucleo/dinero/cartera';
import { tocaRecordar } from '../../nucleo/dinero/cierre';
import {
  firmaCorta,
  mesesAnomalos,
  nombreMesLargo,
  presupuesto,
  type Recurrente,
  subidasDe,
} from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { cts, ctsCorto, cuantos } from '../../nucleo/formato';
import { mesEnFrase } from '../../nucleo/meses';
import { cierreDe } from '../fijos/servicios';
import { textoSuministro, tipoDe, veredictosSuministros } from '../suministros/servicios';
import { loQueDescuadra } from './cuadrar/descuadres';
import { catsGasto, fin, mesActual, movimientos, sinBajas } from './servicios';

export interface Aviso {
  ico: string;
  urg?: boolean;
  /** What it is given up by. It signs the cause, so the alert comes back when that changes. */
  k?: string;
  n: string;
  d: string;
  accion?: string;
  ir?: string;
  mes?: string;
}

const junta = (trozos: readonly (string | false)[]): string => trozos.filter(Boolean).join(' · ');
const abiertas = () => (fin().posiciones ?? []).filter(p => !p.cerrada);

function deSubidas(recs: readonly Recurrente[]): Aviso[] {
  const subidas = subidasDe(sinBajas(recs), movimientos());
  const [mayor] = subidas;
  if (!mayor) return [];
  const n = subidas.length;
  return [
    {
      ico: 'subir',
      k: `subida:${firmaCorta(subidas.map(s => `${s.huella}:${s.ahora}`))}`,
      n: `${cuantos(n, 'recibo ha subido', 'recibos han subido')} de precio`,
      d: `${mayor.concepto} de ${cts(mayor.antes)} a ${cts(mayor.ahora)}${n > 1 ? ` y ${n - 1} más` : ''}`,
      ir: 'fijos',
    },
  ];
}

function deTopes(): Aviso[] {
  const mes = mesActual();
  const pasados = presupuesto(fin().presupuesto, movimientos(), mes, catsGasto()).filter(t => t.pasado);
  if (!pasados.length) return [];
  return [
    {
      ico: 'aviso',
      urg: true,
      k: `tope:${mes}:${firmaCorta(pasados.map(t => t.id || t.nombre))}`,
      n: `Te has pasado del tope en ${cuantos(pasados.length, 'categoría', 'categorías')}`,
      d: junta(pasados.map(t => `${t.nombre} ${cts(t.usado - t.tope)}`)),
      ir: 'fijos',
    },
  ];
}

function deBroker(): Aviso[] {
  const mal = descuadres(abiertas());
  if (!mal.length) return [];
  return [
    {
      ico: 'aviso',
      urg: mal.some(d => !d.split),
      k: claveDeDescuadres(mal),
      n: `${cuantos(mal.length, 'posición no cuadra', 'posiciones no cuadran')} con tu bróker`,
      d: mal.some(d => d.split)
        ? 'Parece un split: se ajusta en un toque'
        : 'Falta apuntar alguna compra o venta',
      ir: 'cartera',
    },
  ];
}

function deDistorsiones(): Aviso[] {
  const { pares, valores, dobles, tandas, sobranTanda, propios, anulados, n } = loQueDescuadra();
  if (!n) return [];
  const causas = [
    ...pares.map(({ sale }) => sale),
    ...valores,
    ...dobles.flatMap(({ quedar, sobrar }) => [quedar, sobrar]),
    ...tandas.flatMap(({ sobran }) => sobran),
    ...propios.map(({ mov }) => mov),
    ...anulados.map(({ cargo }) => cargo),
  ];
  const hay = (cuantas: number, uno: string, varios: string) => cuantas > 0 && cuantos(cuantas, uno, varios);
  const que = junta([
    hay(pares.length, 'traspaso entre tus cuentas', 'traspasos entre tus cuentas'),
    hay(valores.length, 'de valores', 'de valores'),
    hay(dobles.length, 'repetido', 'repetidos'),
    hay(sobranTanda, 'de un extracto importado dos veces', 'de un extracto importado dos veces'),
    hay(propios.length, 'que va a una cuenta tuya', 'que van a una cuenta tuya'),
    hay(anulados.length, 'cargo anulado', 'cargos anulados'),
  ]);
  return [
    {
      ico: 'repetir',
      urg: true,
      k: `distorsiona:${firmaCorta(causas.map(m => m.id))}`,
      n: `${cuantos(n, 'movimiento distorsiona', 'movimientos distorsionan')} las cuentas`,
      d: `${que} contando como gasto o ingreso`,
      accion: 'hoja-cuadrar',
    },
  ];
}

function deMeses(): Aviso[] {
  const raros = mesesAnomalos(movimientos(), hoyISO(), catsGasto());
  const [primero] = raros;
  if (!primero) return [];
  return [
    {
      ico: 'aviso',
      k: `anomalos:${firmaCorta(raros.map(r => r.mes))}`,
      n:
        raros.length === 1
          ? 'Un mes con cifras fuera de lo normal'
          : `${raros.length} meses con cifras fuera de lo normal`,
      d: junta(
        raros
          .slice(0, 2)
          .map(r => `${nombreMesLargo(r.mes)}: entra ${ctsCorto(r.ingresos)}, sale ${ctsCorto(r.gastos)}`),
      ),
      accion: 'explicar-mes',
      mes: primero.mes,
    },
  ];
}

function deSplits(): Aviso[] {
  const sospechas = abiertas().flatMap(p => {
    const split = descuadreSinFoto(p, fin().cotiz ?? {}, { euros: cts });
    return split ? [{ p, factor: split.factor }] : [];
  });
  const [primera] = sospechas;
  if (!primera) return [];
  const n = sospechas.length;
  return [
    {
      ico: 'aviso',
      k: `splitsinfoto:${firmaCorta(sospechas.map(({ p, factor }) => `${p.id}:${factor}`))}`,
      n: `${primera.p.nombre}: parece un split de ${primera.factor}${n > 1 ? ` (y ${n - 1} más)` : ''}`,
      d: 'Compraste a un precio que es un múltiplo redondo del de hoy. Se apunta con su fecha desde la ficha',
      ir: 'cartera',
    },
  ];
}

const deSuministros = (): Aviso[] =>
  veredictosSuministros()
    .filter(({ v }) => v !== 'baja')
    .map(veredicto => {
      const { tipo, v, comp } = veredicto;
      return {
        ico: tipoDe(tipo)?.icono ?? 'suministros',
        k: `suministro:${tipo}:${comp.hasta}:${comp.eurosPct}:${comp.consPct}`,
        n: textoSuministro(veredicto),
        d:
          v === 'tarifa'
            ? 'Es el momento de comparar tarifas, no de apagar luces'
            : 'Los recibos suben porque gastas más',
        accion: 'abrir-suministros',
      };
    });

function deCierre(): Aviso[] {
  const mes = tocaRecordar(hoyISO(), { dia: 1 });
  const cierre = mes && cierreDe(mes);
  if (!cierre || cierre.listo || cierre.cerrado || cierre.vacio) return [];
  const cosas = [...cierre.falta, ...cierre.noCuadra];
  return [
    {
      ico: 'reloj',
      n: `Cierre de ${mesEnFrase(mes)}: ${cuantos(cosas.length, 'cosa', 'cosas')}`,
      d: junta(cosas.slice(0, 2).map(c => c.texto)),
      ir: 'cierre',
      mes,
    },
  ];
}

function dePrecios(): Aviso[] {
  const dias = frescura(abiertas(), fin().cotiz ?? {}, hoyISO()).dias ?? 0;
  if (dias <= 7) return [];
  return [
    {
      ico: 'reloj',
      k: `precios:${Math.floor(dias / 7)}`,
      n: `Los precios son de hace ${dias} días`,
      d: 'Lo que vale la cartera sale de ellos, así que ese total es el de entonces',
      ir: 'cartera',
    },
  ];
}

/** In the order in which the card shows them; `recs` are today's recurring charges. */
export const queMirar = (recs: readonly Recurrente[]): Aviso[] => [
  ...deSubidas(recs),
  ...deTopes(),
  ...deBroker(),
  ...deDistorsiones(),
  ...deMeses(),
  ...deSplits(),
  ...deSuministros(),
  ...deCierre(),
  ...dePrecios(),
];
