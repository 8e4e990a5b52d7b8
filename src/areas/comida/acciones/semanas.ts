// Taps that plan days and weeks, and those that say who eats.

import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  guardar,
  invalidar,
  recordar,
  S,
  toast,
  V,
} from '../../../cascara';
import { comensalesDe } from '../../../nucleo/comida/raciones';
import { DIAS, diaSemana, fechaCorta, hoyISO, lunesDe, sumaDias } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { comensales } from '../hogar';
import { hojaQuienCome } from '../hojaFuera';
import { ajustarFijados, planearDias, regenerarDia, regenerarSemana, soltarFijados } from '../plan';
import { diasDe7, fijadosDesde, lunesVista } from '../planeado';
import { renderSemana } from '../semana';
import { notaFaltan, notaVacios } from '../textos';
import { DIAS_DE_MARCAS, MENU } from './platos';

/** `k` "sigue": the sheet that asks for it has more to offer, and stays. */
const rehacerDia =
  (soloConDespensa: boolean) =>
  ({ iso = hoyISO(), k }: Ctx) => {
    recordar(`el plan del ${fechaCorta(iso)}`, ['plan'], MENU);
    const n = regenerarDia(iso, { soloConDespensa });
    if (k !== 'sigue') cerrarHoja();
    invalidar(...MENU);
    const conLoQueHay = n
      ? `Rehecho; ${cuantos(n, 'hueco necesita', 'huecos necesitan')} compra`
      : 'Rehecho con lo que hay en casa';
    const enLista = S.compra.some(({ hecho, para }) => !hecho && para?.some(uso => uso.iso === iso));
    toast(soloConDespensa ? conLoQueHay : 'Día rehecho', {
      conDeshacer: true,
      ...(enLista && { boton: { accion: 'traer-menu', texto: 'Pasar a la compra' } }),
    });
  };

function otraSemana() {
  const lunes = lunesVista();
  const hoy = hoyISO();
  const desde = hoy > lunes ? hoy : lunes;
  recordar('la semana anterior', ['plan', 'semana'], MENU);
  const { vacios, faltan } = regenerarSemana(lunes, { desde });
  invalidar(...MENU);
  const n = fijadosDesde(lunes, desde).length;
  const nueva = V.semana
    ? 'Semana que viene, nueva'
    : desde > lunes
      ? 'Semana nueva de hoy en adelante'
      : 'Semana nueva';
  const fijados = n ? ` · ${cuantos(n, 'plato fijado se ha', 'platos fijados se han')} quedado` : '';
  toast(nueva + notaVacios(vacios) + notaFaltan(faltan) + fijados, {
    conDeshacer: true,
    ...(n > 0 && { boton: { accion: 'soltar-y-rehacer', texto: 'Soltarlos', iso: desde } }),
  });
}

function planear() {
  recordar('antes de hacer el menú', ['plan'], MENU);
  const { vacios, faltan } = planearDias(diasDe7(lunesVista()));
  invalidar(...MENU);
  toast(`Menú hecho${notaVacios(vacios)}${notaFaltan(faltan)}`, { conDeshacer: true });
}

const soltar =
  (yRehacer: boolean) =>
  ({ iso = hoyISO() }: Ctx) => {
    const lunes = lunesDe(iso);
    recordar('lo fijado', ['plan', 'semana'], MENU);
    const n = soltarFijados(lunes, iso);
    const sueltos = cuantos(n, 'plato suelto', 'platos sueltos');
    let dice = n ? `${sueltos}: ya se mueven al rehacer` : 'No había nada fijado';
    if (yRehacer) {
      const { vacios } = regenerarSemana(lunes, { desde: iso });
      dice = `${sueltos} y semana nueva${notaVacios(vacios)}`;
    }
    guardar();
    invalidar(...MENU);
    toast(dice, { conDeshacer: true });
  };

const verSemana = (paso: number) => () => {
  V.semana = Math.min(1, Math.max(0, V.semana + paso));
  renderSemana();
};

function guardarQuienCome({ iso }: Ctx) {
  const n = comensalesDe($<HTMLInputElement>('#qc-n')?.value);
  const deSiempre = n === comensales();
  recordar('cuántos coméis ese día', ['perfil', 'plan'], MENU);
  const dias = { ...S.perfil.comensalesDia, [iso!]: n };
  if (deSiempre) delete dias[iso!];
  const limite = sumaDias(hoyISO(), -DIAS_DE_MARCAS);
  S.perfil.comensalesDia = Object.fromEntries(Object.entries(dias).filter(([dia]) => dia >= limite));
  ajustarFijados([iso!]);
  guardar();
  cerrarHoja();
  invalidar(...MENU);
  toast(deSiempre ? 'Vuelve a ser lo de siempre' : `El ${DIAS[diaSemana(iso!)]} coméis ${n}`, {
    conDeshacer: true,
    boton: { accion: 'rehacer-dia', texto: 'Rehacer ese día', iso },
  });
}

export const semanas: Acciones = {
  'rehacer-dia': rehacerDia(false),
  'rehacer-dia-despensa': rehacerDia(true),
  'regenerar-semana': otraSemana,
  'planear-semana': planear,
  'soltar-fijados': soltar(false),
  'soltar-y-rehacer': soltar(true),
  'semana-atras': verSemana(-1),
  'semana-adelante': verSemana(1),
  'quien-come': ({ iso }) => hojaQuienCome(iso!),
  'quien-come-ok': guardarQuienCome,
};
