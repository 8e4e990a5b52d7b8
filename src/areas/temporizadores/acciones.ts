import {
  $,
  type Ctx,
  cerrarHoja,
  grave,
  guardar,
  invalidar,
  numeroDe,
  receta,
  rehacerHoja,
  S,
  seVeHoja,
  toast,
  V,
} from '../../cascara';
import { ajustar, durar, totalMin, vencido } from '../../nucleo/cocina/temporizador';
import { num } from '../../nucleo/formato';
import type { Temporizador } from '../../nucleo/tipos/casa';
import { irADestino } from '../avisos/servicios';
import { hojaReceta } from '../recetario/servicios';
import { otraVezElChip } from './chip';
import {
  altoDeHoja,
  claveDe,
  hojaAjustarTemporizador,
  hojaTemporizador,
  hojaTemporizadores,
  rehacerAjuste,
} from './hojas';
import {
  cambiarTemporizador,
  IR_SESION,
  masUnoTemporizador,
  nombreDe,
  ponerTemporizador,
  quitarTemporizador,
  repetirTemporizador,
  temporizadorDe,
  temporizadores,
} from './servicios';

const enHoja = (el: Element): boolean => !!el.closest('#hoja');

/** Back to a recipe that another sheet covered, where one was reading it. */
function volverAReceta(id: string | null | undefined, alto = 0) {
  if (!id) {
    cerrarHoja();
    return;
  }
  hojaReceta(id);
  $('#hoja .hoja-caja')?.scrollTo(0, alto);
}

function volverDelAjuste() {
  const { volver, alto } = V.ajusteTemp ?? {};
  V.ajusteTemp = null;
  volverAReceta(volver, alto);
}

/** In a sheet one chip changes in its place: painted anew, the sheet would lose its own. */
function cambiarChip(b: HTMLElement, paso: string) {
  b.insertAdjacentHTML('afterend', otraVezElChip(paso));
  const nuevo = b.nextElementSibling as HTMLElement | null;
  const enfocado = b === document.activeElement;
  b.remove();
  if (enfocado) nuevo?.focus({ preventScroll: true });
}

function empezarPaso({ b, k }: Ctx) {
  const chip = k && V.chipsReloj?.[k];
  if (!chip) return;
  const t = ponerTemporizador({ ...chip, paso: k });
  if (!t) return;
  if (enHoja(b)) cambiarChip(b, k);
  invalidar('comida');
  toast(`${nombreDe(t)}: ${num(t.min, 2)} min`);
}

function parar(ctx: Ctx) {
  const { b, id, d, k } = ctx;
  const t = temporizadorDe(id);
  if (k && t && !vencido(t, Date.now())) {
    abrirAjuste(ctx);
    return;
  }
  if (!quitarTemporizador(Number(id))) return;
  invalidar('comida');
  if (d === 'ajuste') volverDelAjuste();
  else if (!enHoja(b)) return;
  else if (k) cambiarChip(b, k);
  else if (seVeHoja('Temporizadores'))
    temporizadores().length ? rehacerHoja(hojaTemporizadores) : cerrarHoja();
  else if (temporizadores().length) b.closest('.fila')?.remove();
  else (b.closest('section') ?? b.closest('.card'))?.remove();
}

function abrirAjuste(ctx: Ctx) {
  const { b, id, k } = ctx;
  const t = temporizadorDe(id);
  // It ended with its chip on screen.
  if (k && t && vencido(t, Date.now())) {
    parar(ctx);
    return;
  }
  const volver = enHoja(b) ? (t?.ir?.receta ?? null) : null;
  hojaAjustarTemporizador(Number(id), { volver, alto: altoDeHoja() });
}

function cambiar(id: string | undefined, cambio: (t: Temporizador, ahora: number) => Temporizador) {
  cambiarTemporizador(Number(id), cambio);
  rehacerAjuste(Number(id));
}

function ponerTotal({ id }: Ctx) {
  const total = numeroDe('temp-total');
  if (!total || total < 0) grave('Dime cuántos minutos en total', 'temp-total');
  else cambiar(id, (t, ahora) => durar(t, total, ahora));
}

/** What a step starts with from now on. */
const guardarTiempo =
  (aplica: (clave: string, t: Temporizador) => string) =>
  ({ id }: Ctx) => {
    const t = temporizadorDe(id);
    const clave = t && claveDe(t);
    if (!clave) return;
    const texto = aplica(clave, t);
    guardar();
    invalidar('comida');
    toast(texto);
    rehacerAjuste(t.id);
  };

const olvidarTiempo = guardarTiempo(clave => {
  delete S.tiemposPaso[clave];
  return 'Vuelve al tiempo de la receta';
});
const recordarTiempo = guardarTiempo((clave, t) => {
  S.tiemposPaso[clave] = totalMin(t);
  return `La próxima vez, ${num(totalMin(t), 2)} min`;
});

function otraVez({ b, id }: Ctx) {
  if (!repetirTemporizador(Number(id))) return;
  if (enHoja(b)) rehacerHoja(hojaTemporizadores);
  invalidar('comida');
}

function empezarLibre(tipo: Temporizador['tipo'], min: number | null) {
  if (tipo === 'cuenta' && !(min && min > 0)) return grave('Dime cuántos minutos', 'temp-min');
  const { ir = IR_SESION, plato = '', alto } = V.hojaTemp ?? {};
  const escrito = $<HTMLInputElement>('#temp-que')?.value.trim();
  const etiqueta = escrito || (tipo === 'crono' ? 'Cronómetro' : 'Temporizador');
  const t = ponerTemporizador({ tipo, min: min ?? 0, etiqueta, plato, ir });
  if (!t) return;
  volverAReceta(ir.receta, alto);
  invalidar('comida');
  toast(tipo === 'crono' ? 'Cronómetro en marcha' : `${t.etiqueta}: ${num(t.min, 2)} min`);
}

function abrirLibre({ b, id }: Ctx) {
  const una = receta(id);
  const alto = enHoja(b) ? altoDeHoja() : 0;
  hojaTemporizador(una ? { ir: { receta: una.id }, plato: una.nombre, alto } : {});
}

export const acciones = {
  'temp-paso': empezarPaso,
  'temp-parar': parar,
  'temp-mas': ({ id }: Ctx) => void masUnoTemporizador(Number(id)),
  'temp-ajustar': abrirAjuste,
  'temp-ajusta': ({ id, n }: Ctx) => cambiar(id, (t, ahora) => ajustar(t, Number(n), ahora)),
  'temp-durar': ponerTotal,
  'temp-recordar': recordarTiempo,
  'temp-olvidar': olvidarTiempo,
  'temp-volver': volverDelAjuste,
  'temp-otra': otraVez,
  'temp-ir': ({ id }: Ctx) => irADestino(temporizadorDe(id)?.ir ?? IR_SESION),
  'temp-todos': hojaTemporizadores,
  'temp-hoja': abrirLibre,
  'temp-libre': ({ n }: Ctx) => empezarLibre('cuenta', Number(n)),
  'temp-libre-ok': () => empezarLibre('cuenta', numeroDe('temp-min')),
  'crono-empezar': () => empezarLibre('crono', null),
};
