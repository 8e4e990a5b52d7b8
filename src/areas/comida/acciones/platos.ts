// Taps that change one meal of the plan.

import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  grave,
  receta,
  rehacerHoja,
  S,
  type Seccion,
  toast,
  V,
} from '../../../cascara';
import { viajaBien } from '../../../nucleo/cocina/cocina';
import { ET_HUECO, esPrincipal, intercambiar } from '../../../nucleo/comida/planificador';
import { fechaCorta, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { cuantos, mayuscula, minuscula } from '../../../nucleo/formato';
import type { HuecoId, RefHueco } from '../../../nucleo/tipos/comida';
import { cambiarMenu } from '../../compra/servicios';
import { delCongelador } from '../contexto';
import { comensalesDelDia } from '../hogar';
import { hojaElegirPlato } from '../hojaHueco';
import { hojaAnadirMas } from '../hojaMas';
import { hojaCambiarSitio, hojaPonerlaDia } from '../hojaSitio';
import { ajustarFijados, ponerEnHueco, ponerPlato } from '../hueco';
import { esTupper, tupperPorDefecto } from '../jornada';
import { mesasCortas } from '../mesaCorta';
import { regenerarHueco } from '../plan';
import { esFijado } from '../planeado';
import { notaPorQueNo } from '../textos';

/** What a change of the menu repaints; the freezer tells which portions are in it. */
export const MENU: readonly Seccion[] = ['hoy', 'comida', 'agenda', 'compra'];
/** Marks of single dates are forgotten after so many days. */
export const DIAS_DE_MARCAS = 31;

/** A tap on a meal: its date and slot, which every such button carries. */
export const aqui = ({ iso, h }: Ctx): { iso: string; h: HuecoId } => ({ iso: iso!, h: h as HuecoId });
const nombreDe = (id: string | undefined): string => receta(id)?.nombre ?? id ?? '';

function poner(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const plato = receta(ctx.id);
  if (!plato) return;
  const fijar = ctx.b.dataset.fijar !== '0';
  const { congelar, sueltas } = cambiarMenu(
    `poner ${minuscula(plato.nombre)}`,
    () => ponerPlato(iso, h, plato.id, { fijar }),
    { claves: ['gustos'] },
  );
  cerrarHoja();
  const resto =
    congelar > 0
      ? ` · ${cuantos(congelar, 'ración', 'raciones')} al congelador`
      : sueltas > 0
        ? ` · ${cuantos(sueltas, 'ración sobra', 'raciones sobran')} y no aguantan: cómetelas aparte`
        : '';
  toast(`Puesto${notaPorQueNo(iso, h)}${resto}`, {
    conDeshacer: true,
    ...(!fijar && { boton: { accion: 'fijar-plato', texto: 'Fijarlo', iso, h } }),
  });
}

function ponerCongelado(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = delCongelador(iso, ctx.id!);
  if (!celda) return;
  cambiarMenu('poner del congelador', () => ponerEnHueco(iso, h, celda));
  cerrarHoja();
  toast('Puesto del congelador: sácalo la víspera', { conDeshacer: true });
}

function ponerMas(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = S.plan[iso]?.[h];
  const plato = receta(ctx.id);
  if (!celda?.r || !plato) return;
  cambiarMenu(`añadir ${plato.nombre}`, () => {
    const rac = comensalesDelDia(iso);
    const entera = rac === 1 && (plato.raciones || 1) === 1;
    celda.mas = [...(celda.mas ?? []), { r: plato.id, ...(!entera && { rac }) }];
  });
  hojaElegirPlato(iso, h);
  toast(`${plato.nombre}, añadido${notaPorQueNo(iso, h)}`, { conDeshacer: true });
}

function quitarMas(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = S.plan[iso]?.[h];
  const quitado = celda?.mas?.[Number(ctx.n)];
  if (!celda?.mas || !quitado) return;
  const nombre = receta(quitado.r)?.nombre ?? '';
  cambiarMenu(`quitar ${nombre}`, () => {
    celda.mas = celda.mas?.filter(uno => uno !== quitado);
    if (!celda.mas?.length) delete celda.mas;
  });
  rehacerHoja(() => hojaElegirPlato(iso, h));
  toast(`${nombre}, quitado`, { conDeshacer: true });
}

function fijar(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const celda = S.plan[iso]?.[h];
  if (!celda?.r || (celda.sobras && !celda.congelada)) return;
  const fija = !celda.fijo;
  const corta = fija && mesasCortas(iso).includes(h);
  cambiarMenu(fija ? 'fijar el plato' : 'soltar el plato', () => {
    if (fija) celda.fijo = true;
    else delete celda.fijo;
    // Whoever keeps it although more come wants it for all of them.
    if (corta) ajustarFijados([iso]);
  });
  cerrarHoja();
  toast(fija ? 'Fijado: se queda aunque rehagas el día o la semana' : 'Ya no está fijado', {
    conDeshacer: true,
  });
}

function vaciar(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  cambiarMenu('dejarlo en blanco', () => ponerEnHueco(iso, h, null));
  cerrarHoja();
  toast(`${ET_HUECO[h]} del ${fechaCorta(iso)}, en blanco`, { conDeshacer: true });
}

function cambiarSitio(ctx: Ctx) {
  const origen = V.swap;
  if (!origen) return;
  const { iso, h } = aqui(ctx);
  const plan = structuredClone(S.plan);
  const cambio = intercambiar(plan, origen, { iso, hueco: h }, { hoy: hoyISO(), receta });
  if (!cambio.ok) return grave(mayuscula(cambio.motivo));
  cambiarMenu('cambiar el plato de sitio', () => {
    S.plan = plan;
    ajustarFijados([origen.iso, iso]);
  });
  V.swap = null;
  cerrarHoja();
  const sitio = (ref: RefHueco) => `${ET_HUECO[ref.hueco].toLowerCase()} del ${fechaCorta(ref.iso)}`;
  const porque = notaPorQueNo(iso, h) || notaPorQueNo(origen.iso, origen.hueco);
  toast(`Cambiado: ${sitio(origen)} ↔ ${sitio({ iso, hueco: h })}${porque}`, { conDeshacer: true });
}

function otraCosa(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  const antes = S.plan[iso]?.[h]?.r;
  cambiarMenu('otra cosa en ese hueco', () => regenerarHueco(iso, h));
  const ahora = S.plan[iso]?.[h]?.r;
  cerrarHoja();
  const dice = !ahora
    ? 'Nada encaja en ese hueco'
    : ahora === antes
      ? 'No había otra cosa que encajara ahí'
      : `Ahora, ${minuscula(nombreDe(ahora))}`;
  toast(dice, { conDeshacer: true });
}

/** Notes that a meal of a date travels, or does not, where that is not as always. */
function apuntarTupper(iso: string, h: HuecoId, va: boolean) {
  const marcas = { ...S.perfil.tupperDia?.[iso] };
  if (va === tupperPorDefecto(iso, h)) delete marcas[h];
  else marcas[h] = va;
  const limite = sumaDias(hoyISO(), -DIAS_DE_MARCAS);
  S.perfil.tupperDia = Object.fromEntries(
    Object.entries({ ...S.perfil.tupperDia, [iso]: marcas }).filter(
      ([dia, delDia]) => dia >= limite && Object.keys(delDia).length > 0,
    ),
  );
}

/** Whether a dish that nobody has settled yet is none to take along. */
function noViaja(iso: string, h: HuecoId): boolean {
  const celda = S.plan[iso]?.[h];
  const plato = receta(celda?.r);
  const seMueve =
    iso >= hoyISO() && celda && !esFijado(celda) && !celda.comido && !celda.sobras && !celda.fuera;
  return !!seMueve && !!plato && !viajaBien(plato);
}

function marcarTupper(ctx: Ctx) {
  const { iso, h } = aqui(ctx);
  if (!esPrincipal(h)) return;
  const va = !esTupper(iso, h);
  const antes = S.plan[iso]?.[h]?.r;
  const cambio = () => {
    apuntarTupper(iso, h, va);
    if (va && noViaja(iso, h)) regenerarHueco(iso, h);
  };
  cambiarMenu('marcar de tupper', cambio, { claves: ['perfil'] });
  cerrarHoja();
  const ahora = S.plan[iso]?.[h]?.r;
  const nota = ahora && ahora !== antes ? ` · ahora ${minuscula(nombreDe(ahora))}` : '';
  toast(`${ET_HUECO[h]} del ${fechaCorta(iso)}: ${va ? 'de tupper' : 'ya no es de tupper'}${nota}`, {
    conDeshacer: true,
  });
}

const abreHueco = (ctx: Ctx) => hojaElegirPlato(ctx.iso!, ctx.h as HuecoId);

export const platos: Acciones = {
  'ir-hueco': abreHueco,
  'elegir-plato': abreHueco,
  'cambiar-plato': abreHueco,
  'ponerla-dia': ({ id }) => hojaPonerlaDia(id!),
  'cambiar-sitio': ctx => hojaCambiarSitio(ctx.iso!, ctx.h as HuecoId),
  'intercambiar-ok': cambiarSitio,
  'anadir-mas': ctx => hojaAnadirMas(ctx.iso!, ctx.h as HuecoId),
  'poner-mas': ponerMas,
  'quitar-mas': quitarMas,
  'poner-plato': poner,
  'poner-congelado': ponerCongelado,
  'fijar-plato': fijar,
  'vaciar-hueco': vaciar,
  'rehacer-hueco': otraCosa,
  'tupper-hueco': marcarTupper,
};
