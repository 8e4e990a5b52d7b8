// Taps that plan days and weeks, and those that say who eats.

import {
  $,
  type Acciones,
  abrirPantalla,
  type Ctx,
  cerrarHoja,
  guardar,
  invalidar,
  recordar,
  S,
  toast,
  V,
} from '../../../cascara';
import type { Cuentas } from '../../../nucleo/comida/planificador';
import { comensalesDe } from '../../../nucleo/comida/raciones';
import { DIAS, diaSemana, fechaCorta, hoyISO, lunesDe, sumaDias } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { cambiarMenu, conLaLista } from '../../compra/servicios';
import { comensales } from '../hogar';
import { hojaQuienCome } from '../hojaFuera';
import { ajustarFijados } from '../hueco';
import {
  planearDias,
  porRehacer,
  regenerarDia,
  regenerarSemana,
  regenerarSemanas,
  semanasConMenu,
  soltarFijados,
} from '../plan';
import { diasDe7, fijadosDesde, lunesVista } from '../planeado';
import { notaFaltan, notaVacios } from '../textos';
import { DIAS_DE_MARCAS, MENU } from './platos';

/** `k` "sigue": the sheet that asks for it has more to offer, and stays without this offer. */
const rehacerDia =
  (soloConDespensa: boolean) =>
  ({ iso = hoyISO(), k, b }: Ctx) => {
    const n = cambiarMenu(`el plan del ${fechaCorta(iso)}`, () => regenerarDia(iso, { soloConDespensa }));
    if (k === 'sigue') b.closest('section')?.remove();
    else cerrarHoja();
    const conLoQueHay = n
      ? `Rehecho; ${cuantos(n, 'hueco necesita', 'huecos necesitan')} compra`
      : 'Rehecho con lo que hay en casa';
    toast(soloConDespensa ? conLoQueHay : 'Día rehecho', { conDeshacer: true });
  };

/** What a new menu says of itself; `suelta` is what letting go of its pinned dishes takes. */
function toastNuevo(
  dice: string,
  { vacios, faltan }: Cuentas,
  n: number,
  suelta: { id?: string; iso?: string },
) {
  const fijados = n ? ` · ${cuantos(n, 'plato fijado se ha', 'platos fijados se han')} quedado` : '';
  toast(dice + notaVacios(vacios) + notaFaltan(faltan) + fijados, {
    conDeshacer: true,
    ...(n > 0 && { boton: { accion: 'soltar-y-rehacer', texto: 'Soltarlos', ...suelta } }),
  });
}

function otraSemana() {
  const lunes = lunesVista();
  const hoy = hoyISO();
  const desde = hoy > lunes ? hoy : lunes;
  const cuentas = cambiarMenu('la semana anterior', () => regenerarSemana(lunes, { desde }));
  const nueva = V.semana
    ? 'Semana que viene, nueva'
    : desde > lunes
      ? 'Semana nueva de hoy en adelante'
      : 'Semana nueva';
  toastNuevo(nueva, cuentas, fijadosDesde(lunes, desde).length, { iso: desde });
}

function otroMenu() {
  const cuentas = cambiarMenu('el menú anterior', () => regenerarSemanas(semanasConMenu()));
  const fijados = semanasConMenu().flatMap(({ lunes, desde }) => fijadosDesde(lunes, desde));
  toastNuevo('Menú nuevo de hoy en adelante', cuentas, fijados.length, { id: TODO_EL_MENU });
}

function planear() {
  const { vacios, faltan } = cambiarMenu('antes de hacer el menú', () => planearDias(diasDe7(lunesVista())));
  toast(`Menú hecho${notaVacios(vacios)}${notaFaltan(faltan)}`, { conDeshacer: true });
}

const TODO_EL_MENU = 'menu';
const soltar =
  (yRehacer: boolean) =>
  ({ id, iso = hoyISO() }: Ctx) => {
    const todo = id === TODO_EL_MENU;
    const semanas = todo ? semanasConMenu() : [{ lunes: lunesDe(iso), desde: iso }];
    recordar('lo fijado', ['plan', 'semana', 'compra'], MENU);
    const n = semanas.reduce((suma, { lunes, desde }) => suma + soltarFijados(lunes, desde), 0);
    const sueltos = cuantos(n, 'plato suelto', 'platos sueltos');
    let dice = n ? `${sueltos}: ya se mueven al rehacer` : 'No había nada fijado';
    if (yRehacer) {
      const { vacios } = conLaLista(() => regenerarSemanas(semanas));
      dice = `${sueltos} y ${todo ? 'menú nuevo' : 'semana nueva'}${notaVacios(vacios)}`;
    }
    guardar();
    invalidar(...MENU);
    toast(dice, { conDeshacer: true });
  };

const verSemana = (paso: number) => () => {
  V.semana = Math.min(1, Math.max(0, V.semana + paso));
  invalidar('comida');
};

function guardarQuienCome({ iso }: Ctx) {
  const n = comensalesDe($<HTMLInputElement>('#qc-n')?.value);
  const deSiempre = n === comensales();
  recordar('cuántos coméis ese día', ['perfil', 'plan', 'compra'], MENU);
  const dias = { ...S.perfil.comensalesDia, [iso!]: n };
  if (deSiempre) delete dias[iso!];
  const limite = sumaDias(hoyISO(), -DIAS_DE_MARCAS);
  S.perfil.comensalesDia = Object.fromEntries(Object.entries(dias).filter(([dia]) => dia >= limite));
  conLaLista(() => ajustarFijados([iso!]));
  guardar();
  cerrarHoja();
  invalidar(...MENU);
  toast(deSiempre ? 'Vuelve a ser lo de siempre' : `El ${DIAS[diaSemana(iso!)]} coméis ${n}`, {
    conDeshacer: true,
    ...(porRehacer(iso!).length > 0 && {
      boton: { accion: 'rehacer-dia', texto: 'Rehacer ese día', iso },
    }),
  });
}

function mirarAlergias() {
  S.perfil.alergiasVistas = true;
  guardar();
  invalidar('comida');
  abrirPantalla('aj-perfil');
  $('#perfil-alergias')?.scrollIntoView();
}

export const semanas: Acciones = {
  'mirar-alergias': mirarAlergias,
  'rehacer-dia': rehacerDia(false),
  'rehacer-dia-despensa': rehacerDia(true),
  'regenerar-semana': otraSemana,
  'rehacer-menu': otroMenu,
  'planear-semana': planear,
  'soltar-fijados': soltar(false),
  'soltar-y-rehacer': soltar(true),
  'semana-atras': verSemana(-1),
  'semana-adelante': verSemana(1),
  'quien-come': ({ iso }) => hojaQuienCome(iso!),
  'quien-come-ok': guardarQuienCome,
};
