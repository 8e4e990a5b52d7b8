// From the notices that the phone kept to movements, before the statement tells of them.

import {
  guardar,
  guardarYa,
  invalidar,
  modulo,
  pintaSeccion,
  rehacerDerivados,
  S,
  toast,
  V,
} from '../../cascara';
import { candidatasPara, porFecha } from '../../nucleo/dinero/finanzas';
import { type Captura, conceptoDe, interpretar, type PagoLeido, yaVisto } from '../../nucleo/dinero/pagos';
import { aISOMadrid, hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import { anotar } from '../../nucleo/registro';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { catsGasto, movimientos, movimientosTodos, subDe } from '../finanzas/servicios';
import { fundirPagos } from './fundir';
import {
  abrirCapturaPendiente,
  comercioDe,
  importeDe,
  notificarPago,
  notificarPagosEnCola,
  TOPE_PREGUNTAS,
} from './preguntar';
import { configurar, disponible, estado, intencion, recoger } from './puente';
import './vista';

/** Merges what was noted before the bank knew of it with the bank's own movements. */
export function conciliarPagos() {
  fundirPagos();
  rehacerDerivados(['fin']);
  guardar();
}

interface Pregunta {
  m: Movimiento;
  subs: string[];
}

/** Where a payment goes; asked for when nobody knows. */
function coloca(m: Movimiento): Pregunta | null {
  const { subs, directa } = candidatasPara(m, S.fin.reglas, catsGasto(), movimientos(), { hoy: hoyISO() });
  m.sub = subs[0] ?? 'otros';
  m.sinCat = !directa;
  if (directa) return null;
  m.preguntado = hoyISO();
  return { m, subs };
}

const movimientoDe = (pago: PagoLeido): Movimiento => ({
  id: idNuevo('cp'),
  fecha: pago.cuando ? aISOMadrid(pago.cuando) : hoyISO(),
  concepto: conceptoDe(pago),
  cents: pago.cents,
  provisional: true,
  deCaptura: true,
  origen: 'captura',
  paquete: pago.paquete,
  comercio: pago.comercio,
  cuando: pago.cuando,
});

/** The payments that are new. What a second app tells of one is added to it: often only one of them names the shop. */
function apunta(capturas: readonly Captura[]): Movimiento[] {
  const nuevos: Movimiento[] = [];
  for (const captura of capturas) {
    const pago = interpretar(captura);
    if (!pago) continue;
    const visto = yaVisto(pago, [...movimientosTodos(), ...nuevos]);
    if (!visto) {
      nuevos.push(movimientoDe(pago));
      continue;
    }
    visto.otrasApps = [...(visto.otrasApps ?? []), pago.paquete!];
    if (visto.comercio || !pago.comercio || !visto.provisional) continue;
    visto.comercio = pago.comercio;
    if (!visto.renombrado) visto.concepto = conceptoDe(pago);
  }
  return nuevos;
}

function anuncia(colocados: readonly Movimiento[]) {
  const [m] = colocados;
  if (!m) return;
  toast(
    colocados.length === 1
      ? `${importeDe(m)} en ${comercioDe(m)} → ${subDe(m.sub)?.nombre ?? ''}`
      : `${colocados.length} pagos nuevos, colocados solos`,
  );
}

function pregunta(preguntas: readonly Pregunta[], tocado: boolean) {
  if (tocado || document.visibilityState === 'visible') {
    abrirCapturaPendiente(preguntas.at(-1)!.m.id);
    if (preguntas.length > 1) toast(`${preguntas.length} pagos sin categoría: están en Al día`);
  } else if (preguntas.length <= TOPE_PREGUNTAS) {
    for (const { m, subs } of preguntas) void notificarPago(m, subs);
  } else void notificarPagosEnCola(preguntas.length);
}

/** Stores what was captured, and asks for what nobody can tell. The phone has forgotten it: it is written at once. */
function atiende(capturas: readonly Captura[], tocado: unknown = null) {
  const nuevos = apunta(capturas);
  const preguntas = nuevos.flatMap(m => coloca(m) ?? []);
  if (nuevos.length) S.fin.movimientos = [...movimientosTodos(), ...nuevos].sort(porFecha);
  const fundidos = fundirPagos();
  if (capturas.length || fundidos) {
    rehacerDerivados(['fin']);
    guardar();
    guardarYa();
    pintaSeccion('mod-finanzas');
    invalidar('hoy', 'cabecera');
  }
  const quedan = new Set(movimientosTodos());
  anuncia(nuevos.filter(m => quedan.has(m) && !m.sinCat));
  const porPreguntar = preguntas.filter(({ m }) => quedan.has(m));
  if (porPreguntar.length) pregunta(porPreguntar, !!tocado);
  else if (tocado) abrirCapturaPendiente(String((tocado as { id?: unknown }).id ?? ''));
  guardarYa();
}

/** The listener reads only while Money is on; which apps it listens to stays as it was. */
export async function sincronizarPagos() {
  if (!disponible()) return;
  let dicho = await estado();
  const debe = modulo('finanzas') && dicho.paquetes.length > 0;
  if (!dicho.mudo && dicho.activo !== debe) {
    await configurar(dicho.paquetes, debe);
    dicho = await estado();
  }
  // One may come back from granting the permission.
  if (JSON.stringify(dicho) === JSON.stringify(V._pagosEstado)) return;
  V._pagosEstado = dicho;
  pintaSeccion('mod-finanzas');
}

export async function recogerPagos() {
  if (!disponible()) return;
  await sincronizarPagos();
  if (!modulo('finanzas')) return;
  try {
    // Asked first: once it hands them over, the phone has forgotten the payments, and nothing may wait.
    const tocado = await intencion();
    atiende(await recoger(tarde => atiende(tarde)), tocado);
  } catch (error) {
    anotar('recoger-pagos', error);
  }
}
