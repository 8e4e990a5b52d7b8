// Everything in the money that should change a decision today, each with the way to where it is put right.

import { type Ctx, chip, fila, icoSeguro, lista, S, toast, toque, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import { descuadreSinFoto, descuadres } from '../../nucleo/dinero/cartera';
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
import { cts, ctsCorto, cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { loQueDescuadra } from './cuadrar/descuadres';
import { cambiar, catsGasto, estaIgnorado, fin, ignora, mesActual, movimientos } from './servicios';

interface Aviso {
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
  const fuera = new Set(fin().bajas);
  const subidas = subidasDe(
    recs.filter(r => r.vigente && !fuera.has(r.huella)),
    movimientos(),
  );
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
      k: `descuadre:${firmaCorta(mal.map(d => `${d.id || d.nombre}:${d.dif ?? ''}`))}`,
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
  (vecinos.veredictosSuministros?.() ?? [])
    .filter(({ v }) => v !== 'baja')
    .map(veredicto => {
      const { tipo, v, comp, icono = 'suministros' } = veredicto;
      return {
        ico: icono,
        k: `suministro:${tipo}:${comp.hasta}:${comp.eurosPct}:${comp.consPct}`,
        n: vecinos.textoSuministro?.(veredicto) ?? '',
        d:
          v === 'tarifa'
            ? 'Es el momento de comparar tarifas, no de apagar luces'
            : 'Los recibos suben porque gastas más',
        accion: 'abrir-suministros',
      };
    });

function deCierre(): Aviso[] {
  const mes = tocaRecordar(hoyISO(), { dia: 1 });
  const cierre = mes && vecinos.cierreDe?.(mes);
  if (!cierre || cierre.listo || cierre.cerrado || cierre.vacio) return [];
  const cosas = [...cierre.falta, ...cierre.noCuadra];
  return [
    {
      ico: 'reloj',
      n: `Cierre de ${nombreMesLargo(mes).toLowerCase()}: ${cuantos(cosas.length, 'cosa', 'cosas')}`,
      d: junta(cosas.slice(0, 2).map(c => c.texto)),
      ir: 'cierre',
    },
  ];
}

function dePrecios(): Aviso[] {
  const dias = vecinos.frescura?.(abiertas(), fin().cotiz ?? {}, hoyISO()).dias ?? 0;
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

const filaAviso = ({ ico: icono, k, n, d, accion = 'fin-ir', ir, mes }: Aviso): Html =>
  fila(esc(n), {
    tap: html`${toque(accion)}${ir && html` data-t="${esc(ir)}"`}${mes && html` data-mes="${esc(mes)}"`}`,
    guia: icoSeguro(icono, { tam: 20 }),
    detalle: esc(d),
    abre: true,
    bajo:
      k && chip(esc('Ya lo he mirado'), toque('aviso-ignorar', { k }), undefined, `Ya lo he mirado: ${n}`),
  });

const pie = (callados: number): Html =>
  callados
    ? html`
      <p class="hint">
        ${esc(
          callados === 1
            ? 'Y 1 aviso que diste por bueno. Volverá a salir si cambia lo que lo provoca.'
            : `Y ${callados} avisos que diste por buenos. Volverán a salir si cambia lo que los provoca.`,
        )}
      </p>
      <button type="button" class="btn mini ghost" data-accion="avisos-devolver">
        ${esc(callados === 1 ? 'Volver a enseñarlo' : 'Volver a enseñarlos')}
      </button>
    `
    : NADA;

export function bloqueAlertas(recs: readonly Recurrente[]): Html {
  const todos = [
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
  const vivos = todos.filter(({ k }) => !estaIgnorado(k));
  const callados = todos.length - vivos.length;
  if (!vivos.length)
    return html`
      <section class="card">
        <h3>${ico('check', { tam: 20 })}Nada que mirar</h3>
        <p class="hint">
          Ni recibos que hayan subido, ni topes pasados, ni títulos que no cuadren. Es una respuesta, y es la buena.
        </p>
        ${pie(callados)}
      </section>
    `;
  return html`
    <section class="card${vivos.some(a => a.urg) && esc(' alerta')}">
      <div class="card-cab">
        <h3>${ico('aviso', { tam: 20 })}Qué mirar</h3>
        <span class="pill">${vivos.length}</span>
      </div>
      ${lista(vivos.map(filaAviso))}
      ${pie(callados)}
    </section>
  `;
}

function darPorBueno({ k }: Ctx) {
  if (!k) return;
  cambiar('dar el aviso por bueno', () => ignora(k));
  toast('No vuelvo a sacarlo. Si cambia lo que lo provoca, volverá', { conDeshacer: true });
}

function devolver() {
  cambiar('volver a enseñar los avisos', () => {
    S.fin.ignorados = {};
  });
  toast('Vuelven a salir todos', { conDeshacer: true });
}

export const acciones = { 'aviso-ignorar': darPorBueno, 'avisos-devolver': devolver };
