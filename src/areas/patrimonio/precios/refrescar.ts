// Brings prices into the stored quotes. Screens never wait for it: they paint what is stored.

import { type Ctx, guardar, pintaSeccion, recordar, S, toast, V } from '../../../cascara';
import { divisasQueFaltan, frescura, leerCotizacion, leerHistorico } from '../../../nucleo/dinero/cartera';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { anotar } from '../../../nucleo/registro';
import type { Cotizacion } from '../../../nucleo/tipos/dinero';
import { TABS_CON_PRECIO } from '../../finanzas/servicios';
import { abiertas, cotiz, posicionPorId } from '../comun';
import { fotoAutomatica } from '../fotos';
import { configurado, historico, precios, simbolosDe } from './cotizaciones';

const HORA = 3_600_000;
/** After a failure nobody asks again for this long, save by hand. */
const TREGUA = 300_000;
const SIN_PUENTE = 'Este despliegue no tiene el puente montado';
const DIAS_HISTORICO = 400;

let refrescando = false;
let ultimoFallo = 0;

/** Stores the quotes that came; false when none of those that matter did, though an index may have. */
async function trae(simbolos: readonly string[], importan = simbolos): Promise<boolean> {
  const vienen = await precios(simbolos);
  const hoy = hoyISO();
  const nuevas = [...vienen].flatMap(([simbolo, valor]): [string, Cotizacion][] => {
    const cotizacion = leerCotizacion(valor, hoy);
    return cotizacion ? [[simbolo, { ...cotiz()[simbolo], ...cotizacion }]] : [];
  });
  if (!nuevas.length) return false;
  S.fin.cotiz = { ...S.fin.cotiz, ...Object.fromEntries(nuevas) };
  return nuevas.some(([simbolo]) => importan.includes(simbolo));
}

async function refresca(dilo: boolean) {
  const pares = divisasQueFaltan(abiertas(), cotiz());
  const { simbolos } = frescura(abiertas(), cotiz(), hoyISO());
  if (!simbolos.length && !pares.length) return;
  const pedidos = [...simbolos, ...(pares.length ? pares : ['EURUSD=X'])];
  if (!(await trae(pedidos, simbolos.length ? simbolos : pares))) {
    ultimoFallo = Date.now();
    if (dilo) toast('No he podido traer los precios ahora mismo');
    return;
  }
  ultimoFallo = 0;
  S.fin.cotizVisto = Date.now();
  guardar();
  // Only now is it known in which currencies they are quoted.
  const faltan = divisasQueFaltan(abiertas(), cotiz());
  if (faltan.length && (await trae(faltan))) guardar();
  fotoAutomatica();
  if (TABS_CON_PRECIO.has(V.finTab ?? 'aldia')) pintaSeccion('mod-finanzas');
  if (!dilo) return;
  const sinPrecio = [...new Set(frescura(abiertas(), cotiz(), hoyISO()).faltan)];
  toast(sinPrecio.length ? `Precios al día · de ${sinPrecio.join(', ')} no hay` : 'Precios al día');
}

/** `aMano`: somebody asks for them, so it does not wait for its time, and tells how it went unless `callado`. */
export async function refrescarPrecios({
  aMano = false,
  callado = !aMano,
}: {
  aMano?: boolean;
  callado?: boolean;
} = {}): Promise<void> {
  if (refrescando) return;
  if (!configurado()) {
    if (!callado) toast(SIN_PUENTE);
    return;
  }
  const ahora = Date.now();
  if (!aMano && (ahora - (S.fin?.cotizVisto ?? 0) < HORA || ahora - ultimoFallo < TREGUA)) return;
  refrescando = true;
  try {
    await refresca(!callado);
  } catch (error) {
    anotar('precios', error);
  } finally {
    refrescando = false;
  }
}

export const sinSimbolo = () => abiertas().filter(pos => pos.isin && !pos.simbolo);

async function buscarSimbolos(): Promise<void> {
  if (!configurado()) return toast(SIN_PUENTE);
  const buscadas = sinSimbolo();
  if (!buscadas.length) return toast('Ya tienen todos su símbolo');
  toast(`Buscando ${cuantos(buscadas.length, 'símbolo', 'símbolos')}…`, { mientras: true });
  const hallados = await simbolosDe(buscadas.map(pos => pos.isin));
  if (!hallados.size) return toast('No he podido buscarlos ahora mismo');
  // Found again after the wait: what was closed or typed meanwhile stays so.
  const encontradas = sinSimbolo().flatMap(pos => {
    const { simbolo, mercado } = hallados.get(pos.isin ?? '') ?? {};
    return typeof simbolo === 'string' && simbolo ? [{ pos, simbolo, mercado }] : [];
  });
  if (!encontradas.length) return toast('No he encontrado ninguno');
  const paso = recordar('buscar los símbolos', ['fin'], ['mod-finanzas']);
  for (const { pos, simbolo, mercado } of encontradas) {
    pos.simbolo = simbolo;
    if (typeof mercado === 'string' && mercado) pos.mercado = mercado;
  }
  guardar();
  pintaSeccion('mod-finanzas');
  const sin = buscadas.filter(pos => !hallados.get(pos.isin ?? '')?.simbolo).length;
  const puestos = cuantos(encontradas.length, 'símbolo puesto', 'símbolos puestos');
  toast(`${puestos}${sin > 0 ? ` · de ${sin} no hay` : ''}`, { conDeshacer: paso });
  // Without a word of its own: it would take the way back from the screen.
  await refrescarPrecios({ aMano: true, callado: true });
}

async function traerHistorico({ id }: Ctx): Promise<void> {
  const simbolo = posicionPorId(id)?.simbolo;
  if (!simbolo) return;
  if (!configurado()) return toast(SIN_PUENTE);
  toast('Pidiendo el histórico…', { mientras: true });
  const serie = leerHistorico(await historico(simbolo, DIAS_HISTORICO));
  if (!serie.length) return toast('No he podido traerlo ahora mismo');
  S.fin.cotiz = { ...S.fin.cotiz, [simbolo]: { cents: null, ...cotiz()[simbolo], historico: serie } };
  guardar();
  pintaSeccion('mod-finanzas');
  toast(`${cuantos(serie.length, 'día', 'días')} de ${simbolo}`);
}

export const acciones = {
  'refrescar-precios': () => refrescarPrecios({ aMano: true }),
  'buscar-simbolos': buscarSimbolos,
  'traer-historico': traerHistorico,
};
