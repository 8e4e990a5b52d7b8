// Refuels as they are noted, and the charges that wait for their litres.

import {
  type Acciones,
  boton,
  type Ctx,
  cerrarHoja,
  conDestello,
  encendido,
  escrito,
  fila,
  grave,
  hoja,
  lista,
  modulo,
  mutar,
  numeroDe,
  type Repintable,
  toast,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, cuantos, esc, num } from '../../nucleo/formato';
import { precioLitro } from '../../nucleo/hogar/repostajes';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Repostaje } from '../../nucleo/tipos/modulos';
import { movimientoPorId } from '../finanzas/servicios';
import { coserRepostajes, repostajesSinLitros } from './cargos';
import { vehiculo } from './estado';
import { hojaRepostaje } from './hojas';
import { ponerLectura } from './lectura';

const SECCIONES: readonly Repintable[] = ['hoy', 'mod-papeles', 'mod-finanzas', 'cabecera'];

export function guardarRepostaje() {
  const v = vehiculo(escrito('re-v'));
  if (!v) return;
  const datos = {
    fecha: escrito('re-fecha') || hoyISO(),
    litros: Math.max(0, numeroDe('re-litros', { puntoDecimal: true }) ?? 0),
    cents: Math.max(0, Math.round((numeroDe('re-eur') ?? 0) * 100)),
    km: Math.max(0, Math.round(numeroDe('re-km') ?? 0)),
    lleno: encendido('re-lleno'),
    donde: escrito('re-donde'),
    movId: escrito('re-mov') || null,
  };
  if (!datos.litros && !datos.cents) return grave('Pon al menos los litros o los euros', 're-litros');
  if (datos.fecha > hoyISO()) return grave('Ese día aún no ha llegado', 're-fecha');
  const viejo = v.repostajes?.find(r => r.id === escrito('re-id'));
  const antes = viejo && { ...viejo };
  const r: Repostaje = viejo ?? { id: idNuevo('re'), ...datos };
  conDestello(`re:${r.id}`);
  const cosidos = mutar('apuntar un repostaje', ['vehiculos', 'fin'], SECCIONES, () => {
    Object.assign(r, datos);
    if (!viejo) v.repostajes = [...(v.repostajes ?? []), r];
    ponerLectura(v, datos, antes);
    const m = movimientoPorId(datos.movId ?? undefined);
    if (m) {
      m.repostaje = r.id;
      m.vehiculo ||= v.id;
    }
    return coserRepostajes();
  });
  cerrarHoja();
  const precio = precioLitro(r);
  const cuadrado = cosidos ? ' · cuadrado con el cargo del extracto' : '';
  toast(
    (viejo ? 'Corregido' : 'Apuntado') +
      (precio === null ? '' : ` · ${num(precio / 100, 3)} €/litro${cuadrado}`),
    { conDeshacer: true },
  );
}

export function quitarRepostaje({ id, k }: Ctx) {
  const v = vehiculo(id);
  const r = v?.repostajes?.find(uno => uno.id === k);
  if (!v || !r) return;
  mutar('quitar un repostaje', ['vehiculos', 'fin'], SECCIONES, () => {
    v.repostajes = v.repostajes?.filter(uno => uno !== r);
    // The money was spent: its charge waits for its litres again.
    const m = movimientoPorId(r.movId ?? undefined);
    if (m) delete m.repostaje;
    ponerLectura(v, undefined, r);
  });
  cerrarHoja();
  toast('Quitado', { conDeshacer: true });
}

function colaLitros({ id }: Ctx) {
  const v = vehiculo(id);
  const cola = v && modulo('finanzas') ? repostajesSinLitros(v) : [];
  if (!v || !cola.length) {
    toast('Nada pendiente');
    return;
  }
  hoja(
    'Cargos de gasolinera sin litros',
    `${cuantos(cola.length, 'cargo', 'cargos')} de tu extracto`,
    html`
      <p class="hint">
        El extracto sabe lo que pagaste y no sabe cuántos litros fueron. Con los litros y el cuentakilómetros salen el precio del litro, el consumo y el coste por kilómetro. Si de alguno no te acuerdas, mejor descartarlo que inventárselo: un litraje a ojo estropea el consumo de todo el tramo.
      </p>
      ${lista(
        cola.map(m => {
          const dia = fechaClara(m.fecha);
          return fila(esc(m.concepto), {
            guia: ico('gota', { tam: 20 }),
            detalle: esc(dia),
            fin: html`<b class="importe">${cts(m.cents)}</b>`,
            bajo: html`
              <div class="acciones">
                ${boton('Poner los litros', toque('litros-de', { id: v.id, k: m.id }), { clase: 'mini suave', de: `${m.concepto}, ${dia}` })}
                ${boton('No me acuerdo', toque('litros-no', { id: v.id, k: m.id }), { clase: 'mini ghost', de: `${m.concepto}, ${dia}` })}
              </div>
            `,
          });
        }),
      )}
    `,
  );
}

export const accionesLitros: Acciones = {
  'cola-litros': colaLitros,
  'litros-de': ({ id, k }) => {
    const m = movimientoPorId(k);
    if (m) hojaRepostaje(id, { movId: m.id, cents: -m.cents, fecha: m.fecha });
  },
  'litros-no': ({ k }) => {
    const m = movimientoPorId(k);
    if (!m) return;
    mutar('dejar un repostaje sin litros', ['fin'], SECCIONES, () => {
      m.sinLitros = true;
    });
    cerrarHoja();
    toast('Sigue contando como gasto del coche, sin litros', { conDeshacer: true });
  },
};
