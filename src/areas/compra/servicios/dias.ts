import {
  type Clave,
  comparte,
  memoPintado,
  mutar,
  producto,
  type Repintable,
  receta,
  S,
  vaciarMemo,
} from '../../../cascara';
import { diaDeSesion, diasDeLaSesion, hacerBases } from '../../../nucleo/cocina/sesion';
import * as compra from '../../../nucleo/compra/compra';
import { difDias, hoyISO, minutosAhora, sumaDias } from '../../../nucleo/fechas';
import { esDeUno } from '../../../nucleo/nube/hogar/sale';
import type { AjusteCompra, Despensa } from '../../../nucleo/tipos/compra';
import {
  alergenosDeProducto,
  esTupper,
  LO_DE_UNA_COMIDA,
  lunesBase,
  paraLasBases,
  sinDejarHuecos,
  vetadosDelDia,
} from '../../comida/servicios';
import { despensaSupuesta, supuestaDe } from '../../despensa/servicios';

/** When this home shops, with what nobody has set yet. */
export const ajusteCompra = (): AjusteCompra => ({
  fresco: 'auto',
  dia: 'lista',
  proxima: '',
  ...S.perfil?.compra,
});

const calendario = (): compra.Calendario => ({
  ajuste: S.perfil?.compra,
  hoy: hoyISO(),
  sesionDesde: dia => diaDeSesion(S.sesion?.dia, dia),
});

/** The plan; once the bases of the next cooking session are to be bought, as it is with them. */
function planConBases(): Pick<compra.Hogar, 'plan' | 'bases'> {
  const iso = diaDeSesion(S.sesion?.dia, hoyISO());
  if (S.sesion?.enLista !== iso) return { plan: S.plan };
  const { lotes, plan } = hacerBases({ dias: diasDeLaSesion(iso), plan: S.plan, ...paraLasBases() });
  return { plan, bases: { iso, lotes } };
}

/** What the rules of the shopping read of the home. */
function hogar(): compra.Hogar {
  const hoy = hoyISO();
  const { hasta, porFresco } = compra.paraComidas(
    S.compra.filter(({ hecho }) => hecho),
    S.compras.filter(cierre => (cierre.hasta ?? '') >= hoy),
  );
  return {
    ...calendario(),
    minutos: minutosAhora(),
    esTupper,
    compras: comprasHasta(sumaDias(hoy, 20)),
    ...planConBases(),
    receta,
    producto,
    despensa: despensaParaLaLista(hasta),
    helados: porFresco,
    sirve: (p, iso) => !alergenosDeProducto(p).some(uno => vetadosDelDia(iso).has(uno)),
    ...(comparte('compra') && deLaCasa()),
  };
}

/** One list for all: what it holds for the meals of the others is not this phone's to take away. */
function deLaCasa(): Pick<compra.Hogar, 'deOtros' | 'pide'> {
  const yo = S.cuenta!.uid;
  if (!comparte('menu')) return { deOtros: ({ pide }) => !!pide && pide !== yo, pide: yo };
  const comenSinMi = (iso: string) => Object.values(S.plan[iso] ?? {}).some(esDeUno);
  return { deOtros: ({ para = [] }) => para.some(({ iso, r }) => receta(r)?.ajena || comenSinMi(iso)) };
}

/**
 * What the list may count on. Whoever buys all at once keeps what was bought this week until the last meal that
 * something was bought for, whatever the catalogue says of its shelf life.
 */
function despensaParaLaLista(ultimaComida = ''): Despensa {
  if (ajusteCompra().fresco !== 'no') return despensaSupuesta();
  const haceNada = sumaDias(hoyISO(), -6);
  const aguanta = Object.entries(S.despensa).map(([id, entrada]) => {
    const { desde = '', caduca, viejo } = entrada;
    if (desde < haceNada) return [id, entrada];
    const { dura = 0 } = producto(id);
    const seAcabaAntes = !caduca && dura && sumaDias(desde, dura) < ultimaComida;
    const deEstaSemana = viejo && sumaDias(viejo.vence, -dura) >= haceNada;
    return [
      id,
      {
        ...entrada,
        caduca: seAcabaAntes ? ultimaComida : caduca,
        viejo: deEstaSemana ? undefined : viejo,
      },
    ];
  });
  return supuestaDe(Object.fromEntries(aguanta));
}

const alcance = (semanas: number, desdeSemana: number): compra.Alcance => ({
  lunes: lunesBase(),
  semanas,
  desdeSemana,
});

/** How the day of the big shop is chosen: whenever the list is made, the eve of the session, or a weekday. */
export const diaDeCompraFijo = () => compra.diaDeCompraFijo(S.perfil?.compra);
/** The one-off day of the next big shop, or the empty text. */
export const compraProxima = () => compra.compraProxima(S.perfil?.compra, hoyISO());

/** The next big shop when no week is different; none when one shops whenever the list is made. */
export const compraDeSiempre = (): string =>
  diaDeCompraFijo() === 'lista' ? '' : compra.compraDeSiempre(hoyISO(), calendario());
/** The next big shop from a day on. */
export const proximaCompra = (dia = hoyISO()): string => compra.proximaCompra(dia, calendario());
/** The big shops from today to a day; none when one shops whenever the list is made. */
export const comprasHasta = (hasta: string): string[] => compra.comprasHasta(hasta, calendario());
/** What the menu needs before the next big shop, if that is not today. */
export const faltanAntesDeCompra = () =>
  memoPintado('faltan-antes-de-compra', () => compra.faltanAntesDeCompra(hogar()));
/** Whether the list has all of it, to be bought before that shop. */
export function estanEnLista(): boolean {
  const { compra: dia, faltan } = faltanAntesDeCompra();
  return faltan.every(({ p }) =>
    S.compra.some(l => compra.productoPedido(l) === p && !l.hecho && (l.tanda ?? '') < dia),
  );
}

/** The shopping days of some weeks of the plan, today first. */
export const diasDeCompra = (semanas = 1, desdeSemana = 0): string[] =>
  compra.diasDeCompra(alcance(semanas, desdeSemana), hogar());

/** Puts what some weeks of the plan ask for in the list: one undoable change. */
export const compraDesdePlan = (semanas = 1, desdeSemana = 0): compra.CambioLista =>
  mutar('pasar el menú a la lista', ['compra'], ['compra', 'cabecera', 'hoy', 'comida'], () =>
    compra.compraDesdePlan(S.compra, alcance(semanas, desdeSemana), hogar()),
  );

const semanaDe = (iso: string): number => Math.floor(difDias(lunesBase(), iso) / 7);

/**
 * Changes the menu, the meals that were to be left over from it, and the list made for those weeks, cleared since or
 * not. The caller saves.
 */
export function conLaLista<T>(cambio: () => T): T {
  const casa = hogar();
  const mias = S.compra.filter(linea => !casa.deOtros?.(linea));
  const dias = [
    ...mias.flatMap(({ para = [] }) => para.map(({ iso }) => iso)),
    ...S.compras.flatMap(({ hasta = '' }) => (hasta >= casa.hoy ? [casa.hoy, hasta] : [])),
  ];
  const semanas = dias.map(semanaDe);
  const [primera, ultima] = [Math.max(0, Math.min(...semanas)), Math.max(...semanas)];
  if (ultima < primera) return sinDejarHuecos(cambio);
  const tramo = alcance(ultima - primera + 1, primera);
  const antes = compra.encargoDe(tramo, casa);
  const hecho = sinDejarHuecos(cambio);
  vaciarMemo();
  compra.ponerAlDia(S.compra, antes, tramo, hogar());
  return hecho;
}

/** A change of the menu, with what else it touches: one undo gives back menu and list. */
export const cambiarMenu = <T>(
  etiqueta: string,
  cambio: () => T,
  { claves = [], secciones = [] }: { claves?: readonly Clave[]; secciones?: readonly Repintable[] } = {},
): T =>
  mutar(
    etiqueta,
    [...LO_DE_UNA_COMIDA, ...claves],
    ['hoy', 'comida', 'agenda', 'compra', 'cabecera', ...secciones],
    () => conLaLista(cambio),
  );

/**
 * Puts what the bases of the next cooking session take in the list, on top of what other dishes do. What was only
 * for their own dishes, and a base stands for, leaves it: one undoable change.
 */
export const basesALaCompra = (): compra.CambioLista =>
  mutar('la compra de las bases', ['compra', 'sesion'], ['compra', 'cabecera', 'hoy', 'comida'], () => {
    const iso = diaDeSesion(S.sesion.dia, hoyISO());
    S.sesion.enLista = iso;
    const casa = hogar();
    const deLasBases = new Set(
      casa.bases?.lotes.flatMap(({ r }) => [...r.ingredientes.map(({ p }) => p), ...(r.vale_por ?? [])]),
    );
    return compra.compraDesdePlan(S.compra, alcance(1, semanaDe(iso)), casa, p => deLasBases.has(p));
  });
