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
import { difDias, hoyISO } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { reglasOrdenadas, sangradoHasta } from '../../../nucleo/salud/ciclo';
import { hojaFechaRegla } from './tarjeta';

/** The menu and the house lean on it too. */
const SECCIONES: readonly Repintable[] = ['hoy', 'comida', 'casa', 'agenda', 'cuidados', 'cabecera'];

const ponerReglas = (etiqueta: string, reglas: readonly string[]) =>
  mutar(etiqueta, ['ciclo'], SECCIONES, () => {
    S.ciclo.reglas = reglasOrdenadas({ reglas: [...reglas] });
  });

function apuntar(dia: string) {
  const otras = reglasOrdenadas(S.ciclo).filter(otra => Math.abs(difDias(otra, dia)) > 10);
  ponerReglas('apuntar la regla', [...otras, dia]);
  toast('Apuntado', { conDeshacer: true });
}

function acaba() {
  const hoy = hoyISO();
  const empezo = reglasOrdenadas(S.ciclo).findLast(dia => dia <= hoy);
  if (!empezo) return;
  const dias = sangradoHasta(empezo, hoy);
  mutar('cerrar la regla', ['ciclo'], SECCIONES, () =>
    Object.assign(S.ciclo, { sangrado: dias, cerrada: empezo }),
  );
  toast(`${cuantos(dias, 'día', 'días')}, apuntado`, { conDeshacer: true });
}

function guardarFecha() {
  const dia = $<HTMLInputElement>('#cr-fecha')?.value;
  if (!dia || dia > hoyISO()) return grave(dia ? 'Ese día todavía no ha llegado' : '¿Qué día?', 'cr-fecha');
  cerrarHoja();
  apuntar(dia);
}

function quitar({ id }: Ctx) {
  ponerReglas(
    'quitar una fecha',
    reglasOrdenadas(S.ciclo).filter(dia => dia !== id),
  );
  cerrarHoja();
  toast('Quitado', { conDeshacer: true });
}

export const accionesCiclo: Acciones = {
  'empieza-regla': () => apuntar(hoyISO()),
  'acaba-regla': acaba,
  'fecha-regla': hojaFechaRegla,
  'guardar-fecha-regla': guardarFecha,
  'quitar-regla': quitar,
  'ir-ciclo': () => irACuidados('ciclo'),
};
