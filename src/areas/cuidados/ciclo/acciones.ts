import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  grave,
  irACuidados,
  mutar,
  type Repintable,
  S,
  toast,
} from '../../../cascara';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { conFecha, reglasOrdenadas, sangradoHasta } from '../../../nucleo/salud/ciclo';
import type { Ciclo } from '../../../nucleo/tipos/cuidados';
import { hojaFechaRegla } from './tarjeta';

/** The menu and the house lean on it too. */
const SECCIONES: readonly Repintable[] = ['hoy', 'comida', 'casa', 'agenda', 'cuidados', 'cabecera'];

function poner(etiqueta: string, cambio: Partial<Ciclo>, dicho = 'Apuntado') {
  mutar(etiqueta, ['ciclo'], SECCIONES, () => Object.assign(S.ciclo, cambio));
  toast(dicho, { conDeshacer: true });
}

const empieza = () =>
  poner('apuntar la regla', { reglas: reglasOrdenadas({ reglas: [...reglasOrdenadas(S.ciclo), hoyISO()] }) });

function acaba() {
  const hoy = hoyISO();
  const empezo = reglasOrdenadas(S.ciclo).findLast(dia => dia <= hoy);
  if (!empezo) return;
  const dias = sangradoHasta(empezo, hoy);
  poner('cerrar la regla', { sangrado: dias, cerrada: empezo }, `${cuantos(dias, 'día', 'días')}, apuntado`);
}

function guardarFecha() {
  const dia = $<HTMLInputElement>('#cr-fecha')?.value;
  if (!dia || dia > hoyISO()) return grave(dia ? 'Ese día todavía no ha llegado' : '¿Qué día?', 'cr-fecha');
  cerrarHoja();
  poner('apuntar la regla', conFecha(S.ciclo, dia));
}

function quitar({ id }: Ctx) {
  cerrarHoja();
  poner('quitar una fecha', { reglas: reglasOrdenadas(S.ciclo).filter(dia => dia !== id) }, 'Quitado');
}

export const accionesCiclo: Acciones = {
  'empieza-regla': empieza,
  'acaba-regla': acaba,
  'fecha-regla': hojaFechaRegla,
  'guardar-fecha-regla': guardarFecha,
  'quitar-regla': quitar,
  'ir-ciclo': () => irACuidados('ciclo'),
};
