import {
  type Acciones,
  type Clave,
  type Ctx,
  cerrarHoja,
  escrito,
  grave,
  mutar,
  type Repintable,
  S,
  toast,
} from '../../cascara';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import { hacerRecordatorio, moverRecordatorio, recordatorioDe } from './estado';
import { hojaFechaRec, hojaMoverRec, hojaNuevoRec, hojaRecordatorio } from './hojas';

const CLAVES: readonly Clave[] = ['recProp', 'rec'];
/** The doctor and the documents have reminders of their own group. */
const SECCIONES: readonly Repintable[] = ['hoy', 'agenda', 'cuidados', 'mod-papeles'];

function cambiar(etiqueta: string, cambio: () => void, texto: string) {
  mutar(etiqueta, CLAVES, SECCIONES, cambio);
  cerrarHoja();
  toast(texto, { conDeshacer: true });
}

const frecuenciaElegida = () => Number(escrito('rc-frec')) || undefined;

/** The last time lies behind: whoever types the next one would not hear of it for years. */
function esPasado(dia: string): boolean {
  if (dia <= hoyISO()) return true;
  grave('Ese día todavía no ha llegado', 'rc-fecha');
  return false;
}

function hecho({ id = '' }: Ctx) {
  const r = recordatorioDe(id);
  if (r) cambiar(`«${r.nombre}» como estaba`, () => hacerRecordatorio(id), 'Anotado');
}

function guardarMover({ id = '' }: Ctx) {
  const r = recordatorioDe(id);
  const dia = escrito('rc-fecha');
  if (!r || !dia) return;
  if (dia < hoyISO()) return grave('Esa fecha ya ha pasado', 'rc-fecha');
  cambiar(
    `«${r.nombre}» donde estaba`,
    () => moverRecordatorio(id, dia, frecuenciaElegida()),
    `${r.nombre}: toca ${elCuando(dia)}`,
  );
}

function guardarFecha({ id = '' }: Ctx) {
  const r = recordatorioDe(id);
  const dia = escrito('rc-fecha');
  if (!dia) grave('¿Qué día?', 'rc-fecha');
  else if (r && esPasado(dia))
    cambiar(`«${r.nombre}» como estaba`, () => hacerRecordatorio(id, dia, frecuenciaElegida()), 'Anotado');
}

const quitar = ({ id = '' }: Ctx) =>
  cambiar(
    'el recordatorio',
    () => {
      const propios = S.recProp.filter(r => r.id !== id);
      if (propios.length === S.recProp.length) S.rec[id] = { ...S.rec[id], off: true };
      S.recProp = propios;
    },
    'Quitado',
  );

function guardarNuevo() {
  const nombre = escrito('rc-que');
  if (!nombre) return grave('¿Qué es?', 'rc-que');
  if (!esPasado(escrito('rc-fecha'))) return;
  const nuevo = {
    id: idNuevo('r'),
    nombre,
    icono: 'campana',
    nota: '',
    frecuencia: Number(escrito('rc-frec')),
    aviso: Number(escrito('rc-aviso')),
    ...(escrito('rc-fecha') && { ultima: escrito('rc-fecha') }),
  };
  cambiar(
    'el recordatorio nuevo',
    () => {
      S.recProp = [...S.recProp, nuevo];
    },
    'Añadido',
  );
}

export const acciones: Acciones = {
  'ver-recordatorio': ({ id }) => hojaRecordatorio(id),
  'hecho-rec': hecho,
  'fecha-rec': ({ id }) => hojaFechaRec(id),
  'guardar-fecha-rec': guardarFecha,
  'mover-rec': ({ id }) => hojaMoverRec(id),
  'guardar-mover-rec': guardarMover,
  'quitar-rec': quitar,
  'nuevo-recordatorio': hojaNuevoRec,
  'guardar-rec': guardarNuevo,
};
