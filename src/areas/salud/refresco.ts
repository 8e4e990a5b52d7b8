// Keeps the stored readings up to date. Reading is slow, partial, and may never end.

import { guardar, invalidar, S, toast } from '../../cascara';
import { deUnaEnUna } from '../../nucleo/deUnaEnUna';
import { aISOMadrid, hoyISO, sumaDias, zonaActiva } from '../../nucleo/fechas';
import { anotar, mensajeDe } from '../../nucleo/registro';
import { conZona, fundirSamsung, type RespuestaSamsung, sinBorrados } from '../../nucleo/salud/lectura';
import { fundirHistorico } from '../../nucleo/salud/series';
import type { DatosSalud, EstadoPermisos, PorDia, Salud } from '../../nucleo/tipos/cuidados';
import { movil } from '../../plataforma';
import { cambiosDeViaje } from '../viajes/servicios';
import { esManana, miraSiTeHasDespertado, saludoDespertar } from './despertar';
import * as registros from './movil';

/** Each reading wakes the phone's records up, and nothing there changes faster. */
const CADA = 30 * 60_000;
const DIAS_GUARDADOS = 400;
const DIAS_SAMSUNG = 31;

let conexion = 0;
/** What an earlier connection still waits for must not come into this one. */
export const otraConexion = () => {
  conexion++;
};

const lectura = deUnaEnUna(leer);

/** Reads when it is due; forced, always, after the reading that may be on its way. It never fails: see `avisoLectura`. */
export async function refrescarSalud(forzar = false): Promise<void> {
  if (S.avisos.despertar) void leerAlarma();
  if (!S.salud?.on) return;
  anotarZona();
  const reciente = Date.now() - (Date.parse(S.salud.cuando) || 0) < CADA;
  // Readings brought from the phone may show in a browser, which has none of its own.
  if (forzar || !(reciente || !movil.salud || lectura.enMarcha())) await lectura(forzar);
}

/** The notice of the morning follows it, with readings or without. */
export async function leerAlarma() {
  const alarma = await registros.proximaAlarma();
  if (alarma === null || alarma === (S.avisos.alarma ?? 0)) return;
  S.avisos.alarma = alarma;
  guardar();
  invalidar('aj-presencia');
}

function anotarZona() {
  const { zonas = [], cuando } = S.salud;
  const nuevas = conZona(zonas, zonaActiva(), {
    ahora: Date.now(),
    ultimaLectura: Date.parse(cuando) || 0,
    viajes: cambiosDeViaje(),
  });
  if (nuevas.length === zonas.length) return;
  S.salud.zonas = nuevas;
  guardar();
}

async function leer(forzar: boolean) {
  // Switched off while it waited for the reading before it.
  if (!S.salud?.on) return;
  const esta = conexion;
  const sigue = () => esta === conexion && S.salud?.on;
  try {
    const [datos, permisos, samsung, alarma] = await Promise.all([
      registros.sincronizar(S.salud.zonas ?? [], S.salud.datos),
      registros.permisos(),
      leerSamsung(forzar),
      registros.proximaAlarma(),
    ]);
    if (!sigue()) return;
    if (datos) guardarLectura({ datos, permisos, samsung, alarma });
    else
      S.salud.avisoLectura =
        'Health Connect no ha contestado en veinte segundos; lo vuelvo a intentar más tarde';
  } catch (error) {
    anotar('salud', error);
    if (!sigue()) return;
    S.salud.avisoLectura = `No he podido leer de Health Connect: ${mensajeDe(error)}`;
  }
  const despierto = !S.salud.avisoLectura && miraSiTeHasDespertado();
  guardar();
  invalidar('hoy', 'comida', 'casa', 'agenda', 'cabecera', 'mod-cuerpo', 'aj-salud');
  if (despierto && esManana() && document.visibilityState === 'visible') toast(saludoDespertar());
}

interface LecturaSamsung {
  estado: NonNullable<Salud['samsung']>;
  permiso?: boolean;
  todo?: RespuestaSamsung | null;
}
/** The first time somebody must ask for it: its native code may bring the app down. Once it has worked it goes by itself. */
async function leerSamsung(forzar: boolean): Promise<LecturaSamsung> {
  const { samsungOk } = S.salud;
  const estado = await registros.samsungDisponible();
  if (!estado.ok) return { estado };
  const permiso = await registros.samsungPermisos();
  const toca = permiso && (samsungOk || forzar);
  return { estado, permiso, todo: toca ? await registros.samsungTodo() : null };
}

const desde = <T>(serie: PorDia<T> | undefined, corte: string): PorDia<T> =>
  Object.fromEntries(Object.entries(serie ?? {}).filter(([dia]) => dia >= corte));

interface Lectura {
  datos: DatosSalud;
  permisos: EstadoPermisos | null;
  samsung: LecturaSamsung;
  alarma: number | null;
}
function guardarLectura({ datos, permisos, samsung: { estado, permiso, todo }, alarma }: Lectura) {
  const { salud } = S;
  const corte = sumaDias(hoyISO(), -DIAS_GUARDADOS);
  salud.avisoLectura = '';
  const desdeUltima = aISOMadrid(Date.parse(salud.cuando) || 0);
  salud.cuando = datos.cuando;
  const { ejercicio } = datos;
  salud.datos = fundirHistorico(sinBorrados(salud.datos, salud.entrenos, ejercicio), datos, corte);
  if (ejercicio.length) salud.entrenos = ejercicio.flatMap(({ inicio }) => inicio ?? []);
  const bajos = desde(todo?.datos?.pulsoMin, desdeUltima);
  if (salud.datos) salud.datos.reposo = { ...salud.datos.reposo, ...bajos, ...datos.reposo };
  salud.energiaManual = desde(salud.energiaManual, corte);
  salud.escritura = permisos ? !!permisos.escritura?.length : !!salud.escritura;
  // Granted in the phone's own settings, too.
  if (salud.escritura) salud.escrituraNegada = false;
  if (permisos) salud.permisos = permisos;
  salud.samsung = estado;
  if (permiso !== undefined) salud.samsungPermiso = permiso;
  if (todo) guardarSamsung(todo);
  if (alarma !== null) S.avisos.alarma = alarma;
}

function guardarSamsung(todo: RespuestaSamsung) {
  const { salud } = S;
  const { cuentas = {}, fallos = {}, datos } = todo;
  salud.samsungCuentas = cuentas;
  salud.samsungFallos = fallos;
  // Never lowered: an empty answer may be a bad day of the layer.
  if (Object.values(cuentas).some(n => n > 0)) salud.samsungOk = true;
  if (datos?.energia)
    salud.energiaSamsung = desde(
      { ...salud.energiaSamsung, ...datos.energia },
      sumaDias(hoyISO(), -DIAS_SAMSUNG),
    );
  if (salud.datos) salud.datos = fundirSamsung(salud.datos, todo);
}
