import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  conDestello,
  encendido,
  escrito,
  grave,
  mutar,
  numeroDe,
  type Repintable,
  S,
  toast,
} from '../../cascara';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import { gastosDe } from '../../nucleo/hogar/vehiculos';
import { idNuevo } from '../../nucleo/ids';
import type { Hito, Proximo, Vehiculo } from '../../nucleo/tipos/modulos';
import { movimientosTodos } from '../finanzas/servicios';
import { vehiculo, vehiculos } from './estado';
import { type HojaHito, hojaHecho, hojaHito, hojaProximo, hojaRepostaje, hojaVehiculo } from './hojas';
import { conservarLectura, ponerLectura } from './lectura';
import { accionesLitros, guardarRepostaje, quitarRepostaje } from './litros';

const SECCIONES: readonly Repintable[] = ['hoy', 'agenda', 'mod-papeles', 'cabecera'];
const kmDe = (id: string): number => Math.max(0, Math.round(numeroDe(id) ?? 0));

const cambiar = (etiqueta: string, cambio: () => void) => mutar(etiqueta, ['vehiculos'], SECCIONES, cambio);

function guardarVehiculo() {
  const nombre = escrito('ve-nombre');
  if (!nombre) return grave('Ponle un nombre', 've-nombre');
  // The next inspection is counted from it.
  const anio = escrito('ve-anio');
  if (anio && !(Number(anio) >= 1950 && Number(anio) <= 2100))
    return grave('Pon el año con sus cuatro cifras', 've-anio');
  const viejo = vehiculo(escrito('ve-id'));
  const km = kmDe('ve-km');
  const leidos = escrito('ve-kmfecha') || hoyISO();
  // A new figure under the old date was read now.
  const deHoy = viejo && km !== viejo.km && leidos === viejo.kmFecha;
  const datos = {
    nombre,
    marca: escrito('ve-marca'),
    modelo: escrito('ve-modelo'),
    anio,
    matricula: escrito('ve-matricula').toUpperCase(),
    km,
    kmFecha: deHoy ? hoyISO() : leidos,
    // Where vehicles are not shared there is no such switch, and nothing to change.
    ...($('#ve-compartido') && { compartido: encendido('ve-compartido') }),
  };
  const [unico, ...otros] = vehiculos();
  mutar(
    viejo ? 'editar el vehículo' : 'añadir un vehículo',
    ['vehiculos', 'fin'],
    [...SECCIONES, 'ajustes'],
    () => {
      if (viejo) {
        // One that is emptied takes back itself alone.
        if (km) {
          if (km !== viejo.km && datos.kmFecha > viejo.kmFecha) conservarLectura(viejo);
          // A figure above a later one was a slip.
          viejo.lecturas = viejo.lecturas?.filter(una => una.km <= km);
        }
        Object.assign(viejo, datos);
      } else {
        // With a second one, a charge that names none counts for nobody: those so far were the first one's.
        if (unico && !otros.length)
          for (const m of gastosDe(movimientosTodos(), unico.id, { unico: true })) m.vehiculo = unico.id;
        S.vehiculos = [...vehiculos(), { id: idNuevo('v'), ...datos, hitos: [], proximos: [] }];
      }
    },
  );
  cerrarHoja();
  toast(viejo ? 'Guardado' : `${nombre}: añadido`, { conDeshacer: true });
}

function quitarVehiculo({ id }: Ctx) {
  const v = vehiculo(id);
  if (!v) return;
  cambiar('quitar el vehículo', () => {
    S.vehiculos = vehiculos().filter(uno => uno !== v);
  });
  cerrarHoja();
  toast(`${v.nombre}: quitado`, { conDeshacer: true });
}

const hitoDeLaHoja = (de: HojaHito): Omit<Hito, 'id'> => ({
  fecha: escrito(`${de}-fecha`),
  tipo: escrito(`${de}-tipo`),
  km: kmDe(`${de}-km`),
  coste: Math.max(0, numeroDe(`${de}-coste`) ?? 0),
  taller: escrito(`${de}-taller`),
  nota: escrito(`${de}-nota`),
});
/** Nothing done lies in the future: the field's own limit does not stop a typed date. */
const faltaElDia = (de: HojaHito): boolean => {
  const fecha = escrito(`${de}-fecha`);
  const falta = !fecha || fecha > hoyISO();
  if (falta) grave('¿Qué día fue?', `${de}-fecha`);
  return falta;
};

function guardarHito() {
  const v = vehiculo(escrito('hi-v'));
  const datos = hitoDeLaHoja('hi');
  if (!v || faltaElDia('hi')) return;
  const viejo = v.hitos.find(h => h.id === escrito('hi-id'));
  const antes = viejo && { ...viejo };
  const id = viejo?.id ?? idNuevo('h');
  conDestello(`hi:${id}`);
  cambiar(viejo ? 'corregir algo del coche' : 'apuntar algo del coche', () => {
    if (viejo) Object.assign(viejo, datos);
    else v.hitos.push({ id, ...datos });
    ponerLectura(v, datos, antes);
  });
  cerrarHoja();
  toast(viejo ? 'Corregido' : 'Apuntado', { conDeshacer: true });
}

function quitarHito({ id, k }: Ctx) {
  const v = vehiculo(id);
  const h = v?.hitos.find(uno => uno.id === k);
  if (!v || !h) return;
  cambiar('quitar del historial', () => {
    v.hitos = v.hitos.filter(uno => uno !== h);
    ponerLectura(v, undefined, h);
  });
  cerrarHoja();
  toast('Quitado del historial', { conDeshacer: true });
}

const ponerProximo = (v: Vehiculo, tipo: string, p?: Proximo) => {
  v.proximos = [...v.proximos.filter(otro => otro.tipo !== tipo), ...(p ? [p] : [])];
};
const avisoDe = (id: string): number => Math.max(1, Math.round(numeroDe(id) || 30));

function guardarProximo() {
  const v = vehiculo(escrito('px-v'));
  if (!v) return;
  const [tipo, fecha, km] = [escrito('px-tipo'), escrito('px-fecha'), kmDe('px-km')];
  if (!fecha && !km) return grave('Pon una fecha o unos kilómetros', 'px-fecha');
  conDestello(`px:${v.id}:${tipo}`);
  cambiar('apuntar lo que toca', () =>
    ponerProximo(v, tipo, { tipo, fecha, km, aviso: avisoDe('px-aviso') }),
  );
  cerrarHoja();
  toast('Apuntado', { conDeshacer: true });
}

function quitarProximo({ id, k = '' }: Ctx) {
  const v = vehiculo(id);
  if (!v) return;
  cambiar('quitar lo que tocaba', () => ponerProximo(v, k));
  cerrarHoja();
  toast('Quitado', { conDeshacer: true });
}

function guardarHecho() {
  const v = vehiculo(escrito('hh-v'));
  const datos = hitoDeLaHoja('hh');
  if (!v || faltaElDia('hh')) return;
  const [fecha, km, aviso] = [escrito('hh-sig-fecha'), kmDe('hh-sig-km'), avisoDe('hh-aviso')];
  cambiar('apuntar lo del coche', () => {
    v.hitos.push({ id: idNuevo('h'), ...datos });
    ponerLectura(v, datos);
    ponerProximo(v, datos.tipo, fecha || km ? { tipo: datos.tipo, fecha, km, aviso } : undefined);
  });
  cerrarHoja();
  const proxima = fecha
    ? `Apuntado. La próxima, el ${fechaClara(fecha)}`
    : km
      ? `Apuntado. La próxima, a los ${num(km)} km`
      : 'Apuntado, y quitado de lo que toca';
  toast(proxima, { conDeshacer: true });
}

export const acciones: Acciones = {
  ...accionesLitros,
  'nuevo-vehiculo': () => hojaVehiculo(),
  'editar-vehiculo': ({ id }) => hojaVehiculo(id),
  'guardar-vehiculo': guardarVehiculo,
  'quitar-vehiculo': quitarVehiculo,
  'nuevo-hito': ({ id }) => hojaHito(id),
  'ver-hito': ({ id, k }) => hojaHito(id, k),
  'guardar-hito': guardarHito,
  'quitar-hito': quitarHito,
  'nuevo-proximo': ({ id }) => hojaProximo(id),
  'ver-proximo': ({ id, k }) => hojaProximo(id, k),
  'guardar-proximo': guardarProximo,
  'quitar-proximo': quitarProximo,
  'hecho-proximo': ({ id, k }) => hojaHecho(id, k),
  'guardar-hecho': guardarHecho,
  'nuevo-repostaje': ({ id }) => hojaRepostaje(id),
  'ver-repostaje': ({ id, k }) => hojaRepostaje(id, { rid: k }),
  'guardar-repostaje': guardarRepostaje,
  'quitar-repostaje': quitarRepostaje,
};
