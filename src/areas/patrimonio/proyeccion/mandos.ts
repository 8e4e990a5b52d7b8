// The controls of the projection: each step takes the figure in view, and makes it the user's own.

import {
  type Ctx,
  contador,
  fila,
  guardar,
  invalidar,
  lista,
  pintaSeccion,
  S,
  toast,
  toque,
  V,
} from '../../../cascara';
import { mesCortoDe } from '../../../nucleo/dinero/finanzas';
import {
  ANIOS_DEFECTO,
  type Escenario,
  horizonteEn,
  medioPunto,
  normalizaEscenario,
} from '../../../nucleo/dinero/proyeccion';
import { hoyISO } from '../../../nucleo/fechas';
import { ctsCorto, cuantos, esc, pct } from '../../../nucleo/formato';
import type { Html } from '../../../nucleo/html';
import { centimos } from '../../../nucleo/tipos/dinero';
import { fin } from '../../finanzas/servicios';
import { type ContextoProyeccion, contextoProyeccion, finalDe, nacimiento, proyGuardada } from './contexto';

/** Stores a scenario, with every figure inside its bounds. */
export function ponerEscenario(escenario: Partial<Escenario>) {
  S.fin.proyeccion = { ...normalizaEscenario(escenario, fin().deudas) };
}

const alMenosNada = (cents: number) => centimos(Math.max(0, cents));
const LO_HAS_PUESTO = 'lo has puesto tú';

interface Mando {
  etiqueta: string;
  valor: (c: ContextoProyeccion) => string;
  detalle: (c: ContextoProyeccion) => string;
  paso: number;
  cambio: (c: ContextoProyeccion, d: number) => Partial<Escenario>;
}

function delAporte({ origen, compras }: ContextoProyeccion): string {
  if (origen.aporte === 'compras' && compras)
    return `${cuantos(compras.compras, 'compra', 'compras')}, ${ctsCorto(compras.total)} desde ${mesCortoDe(origen.comprasDesde)} (${compras.meses} meses)`;
  if (origen.aporte === 'manual') return LO_HAS_PUESTO;
  return origen.aporte === 'visto' ? 'lo que apartabas según el banco' : 'nada';
}

function otroHorizonte({ horizonte }: ContextoProyeccion, d: number): Partial<Escenario> {
  const { anio, edad } = finalDe(horizonte) ?? {
    anio: Number(hoyISO().slice(0, 4)) + ANIOS_DEFECTO,
    edad: null,
  };
  return { hasta: edad === null ? { anio: anio + d } : { edad: edad + d } };
}

const MANDOS: Readonly<Record<string, Mando>> = {
  ingreso: {
    etiqueta: 'Entra al mes',
    valor: c => ctsCorto(c.resuelto.ingresoMes ?? 0),
    detalle: ({ origen, base }) =>
      origen.flujo === 'observado' && base ? `la mediana de ${base.mesesConDatos} meses` : LO_HAS_PUESTO,
    paso: 10_000,
    cambio: (c, d) => ({ ingresoMes: alMenosNada((c.resuelto.ingresoMes ?? 0) + d) }),
  },
  gasto: {
    etiqueta: 'Sale al mes',
    valor: c => ctsCorto(c.resuelto.gastoMes ?? 0),
    detalle: ({ origen, base }) =>
      origen.flujo === 'observado' && base
        ? `sin las cuotas${base.cuotasEnGasto > 0 ? ` (${ctsCorto(base.cuotasEnGasto)} aparte)` : ''}`
        : LO_HAS_PUESTO,
    paso: 10_000,
    cambio: (c, d) => ({ gastoMes: alMenosNada((c.resuelto.gastoMes ?? 0) + d) }),
  },
  aporte: {
    etiqueta: 'Metes al mes a invertir',
    valor: c => ctsCorto(c.resuelto.aporteMes),
    detalle: delAporte,
    paso: 5000,
    cambio: (c, d) => ({ aporteMes: alMenosNada(c.resuelto.aporteMes + d) }),
  },
  rent: {
    etiqueta: 'Rinde lo invertido',
    valor: c => pct(c.resuelto.rentPct),
    detalle: ({ origen }) =>
      `al año · ${{ twr: 'lo que ha dado tu cartera', manual: LO_HAS_PUESTO, referencia: 'de referencia' }[origen.rent]}`,
    paso: 0.5,
    cambio: (c, d) => ({ rentPct: medioPunto(c.resuelto.rentPct + d) }),
  },
  vol: {
    etiqueta: 'Baila el mercado',
    valor: c => pct(c.resuelto.volPct),
    detalle: ({ origen }) =>
      `al año · ${{ cartera: 'la desviación de tu cartera', manual: LO_HAS_PUESTO, referencia: 'de referencia' }[origen.vol]}`,
    paso: 1,
    cambio: (c, d) => ({ volPct: Math.round(c.resuelto.volPct + d) }),
  },
  sueldo: {
    etiqueta: 'Sube el sueldo',
    valor: c => pct(c.resuelto.sueldoPct),
    detalle: () => 'cada año',
    paso: 1,
    cambio: (c, d) => ({ sueldoPct: Math.round(c.resuelto.sueldoPct + d) }),
  },
  infl: {
    etiqueta: 'Sube el gasto',
    valor: c => pct(c.resuelto.inflPct),
    detalle: () => 'cada año',
    paso: 1,
    cambio: (c, d) => ({ inflPct: Math.round(c.resuelto.inflPct + d) }),
  },
  ipc: {
    etiqueta: 'Inflación',
    valor: c => pct(c.resuelto.ipcPct),
    detalle: () => (V.proyEurosDeHoy ? 'para pasar a euros de hoy' : 'solo cuenta en «euros de hoy»'),
    paso: 0.5,
    cambio: (c, d) => ({ ipcPct: medioPunto(c.resuelto.ipcPct + d) }),
  },
  hasta: {
    etiqueta: 'Hasta',
    valor: ({ horizonte }) => {
      const fin = finalDe(horizonte);
      return fin?.edad != null ? `${fin.edad} años` : String(fin?.anio ?? '');
    },
    detalle: ({ horizonte }) => {
      const fin = finalDe(horizonte);
      return fin?.edad != null ? `diciembre de ${fin.anio}` : 'el año';
    },
    paso: 1,
    cambio: otroHorizonte,
  },
};

export const losMandos = (c: ContextoProyeccion): Html =>
  lista(
    Object.entries(MANDOS).map(([k, { etiqueta, valor, detalle, paso }]) => {
      const lado = (texto: string, d: number) => ({
        etiqueta: `${texto}: ${etiqueta}`,
        tap: toque('proy-ajuste', { k, d: String(d) }),
      });
      return fila(esc(etiqueta), {
        detalle: esc(detalle(c)),
        mandos: contador(esc(valor(c)), lado('Menos', -paso), lado('Más', paso)),
      });
    }),
  );

function ajustar({ k = '', d }: Ctx) {
  const mando = Object.hasOwn(MANDOS, k) && MANDOS[k];
  if (!mando) return;
  const cambio = mando.cambio(contextoProyeccion(), Number(d) || 0);
  if (cambio.hasta && horizonteEn(cambio.hasta, hoyISO(), nacimiento()).meses === null)
    return toast('Ese horizonte queda a menos de un año');
  ponerEscenario({ ...proyGuardada(), ...cambio });
  guardar();
  invalidar('mod-finanzas');
}

export const acciones = {
  'proy-ajuste': ajustar,
  'proy-euros': ({ k }: Ctx) => {
    V.proyEurosDeHoy = k === 'hoy';
    pintaSeccion('mod-finanzas');
  },
};
