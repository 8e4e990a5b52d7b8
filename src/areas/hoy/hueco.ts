// One meal of a day as a row: whole with its buttons, folded to a line, or ticked.

import { boton, botonIcono, fila, receta, rotulo, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { nombreEquipo } from '../../nucleo/cocina/sesion';
import { etiquetaPorcion } from '../../nucleo/comida/macros';
import { ET_HUECO, esPrincipal, macrosDe } from '../../nucleo/comida/planificador';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cts, esc, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import {
  avisoDe,
  comensales,
  comensalesDelDia,
  conMas,
  esTupper,
  mesasCortas,
  notaVetosDia,
} from '../comida/servicios';

/** " · para 4 y otra comida": the diners, and what the pot still gives. */
export function paraCuantos({ restantes = 0 }: HuecoPlan, iso?: string): string {
  const n = iso ? comensalesDelDia(iso) : comensales();
  const comidas = restantes > 0 ? Math.floor(restantes / n) : 0;
  const frase = comidas === 1 ? 'otra comida' : `${comidas} comidas más`;
  if (n > 1) return ` · para ${n}${comidas ? ` y ${frase}` : ''}`;
  return comidas ? ` · da para ${frase}` : '';
}

const deOtro = 'Receta de otra persona de la casa';

function detalle(iso: string, hueco: HuecoId, celda: HuecoPlan, plato: Receta): string {
  const tupper = esTupper(iso, hueco) ? ' · de tupper' : '';
  const para = mesasCortas(iso).includes(hueco) ? '' : paraCuantos(celda, iso);
  if (celda.sobras) {
    const como = celda.congelada ? 'del congelador, sácalo la noche antes' : 'listo en 5 min';
    return `De lo que cocinaste el ${fechaClara(celda.de ?? iso)} · ${como}${tupper}`;
  }
  if (plato.ajena) return `${deOtro}${para}${tupper}`;
  if (celda.cocinado) return `Hecho en la sesión · solo calentar${para}${tupper}`;
  const equipo = plato.equipo.map(nombreEquipo).join(', ');
  return [
    `${plato.minutos} min · ${equipo}`,
    para,
    (celda.porcion ?? 1) > 1 && ` · ${etiquetaPorcion(celda.porcion)}`,
    notaVetosDia(iso),
    (celda.congelar ?? 0) > 0 && ` · ${num(celda.congelar!, 2)} al congelador`,
    celda.fijo && ' · fijado',
    tupper,
  ]
    .filter(Boolean)
    .join('');
}

interface Comida {
  iso: string;
  hueco: HuecoId;
  celda: HuecoPlan;
  plato: Receta;
  /** The name of the meal, which folds a row that was opened by hand. */
  guia: Html;
}

const icono = (
  { iso, hueco }: Pick<Comida, 'iso' | 'hueco'>,
  accion: string,
  dibujo: string,
  texto: string,
): Html => botonIcono(dibujo, `${texto}: ${ET_HUECO[hueco]}`, toque(accion, { iso, h: hueco }));
const verReceta = ({ id, nombre }: Receta): Html =>
  botonIcono('info', `Ver la receta de ${nombre}`, toque('ver-receta', { id }));

/** Only today's can be ticked. */
function casillaComido(iso: string, hueco: HuecoId, hecha: boolean): Html | false {
  if (iso !== hoyISO()) return false;
  const etiqueta = ET_HUECO[hueco];
  return html`
    <button
      type="button"
      class="${esc(hecha ? 'btn-ico' : 'btn mini suave')}"
      aria-pressed="${esc(hecha)}"
      ${toque('comido', { iso, h: hueco })}
      aria-label="Lo comí: ${esc(etiqueta)}"
    >
      <i class="casilla"></i>
      ${esc(hecha ? '' : 'Lo comí')}
    </button>
  `;
}

const rotuloQueCierra = (hueco: HuecoId): Html =>
  html`
    <button
      type="button"
      class="rotulo"
      ${toque('abrir-hueco', { h: hueco })}
      aria-expanded="true"
      aria-label="Cerrar ${esc(ET_HUECO[hueco])}"
    >
      ${esc(ET_HUECO[hueco])}
      ${ico('abajo', { tam: 18 })}
    </button>
  `;

const plegada = (hueco: HuecoId, nombre: string, detalle: Html | '' = ''): Html =>
  fila(esc(nombre), {
    tap: html`${toque('abrir-hueco', { h: hueco })} aria-expanded="false"`,
    guia: rotulo(ET_HUECO[hueco]),
    detalle,
    fin: ico('abajo', { tam: 18 }),
    clase: 'comida',
  });

function enElTrabajo(comida: Comida, hecha: boolean): Html {
  const { iso, hueco, celda, plato, guia } = comida;
  const partes = [
    `En el trabajo${conMas(celda) && `, ${conMas(celda)}`}`,
    `${num(celda.nutricion?.kcal ?? 0)} kcal`,
    ...((celda.cents ?? 0) > 0 ? [cts(celda.cents!)] : []),
  ];
  return fila(esc(plato.nombre), {
    guia,
    detalle: html`${avisoDe(iso, hueco)}${esc(partes.join(' · '))}`,
    bajo: html`
      ${casillaComido(iso, hueco, hecha)}
      ${verReceta(plato)}
      ${icono(comida, 'que-comi', 'lapiz', 'Cambiar lo que comí')}
      ${icono(comida, 'dentro', 'casa', 'Hoy lo hago en casa')}
    `,
    clase: `comida toca${hecha ? ' hecha' : ''}`,
  });
}

function fueraDeCasa({ iso, hueco, celda, guia }: Omit<Comida, 'plato'>): Html {
  const { nombre, nutricion } = celda;
  const aqui = { iso, h: hueco };
  return fila(esc(nombre || 'Fuera de casa'), {
    guia,
    detalle: nutricion
      ? html`${num(nutricion.kcal ?? 0)} kcal · ${num(nutricion.prot ?? 0)} g prot.`
      : esc('Sin apuntar'),
    bajo: html`
      <div class="acciones">
        ${boton(nutricion ? 'Cambiar lo que comí' : '¿Qué comiste?', toque('que-comi', aqui), { clase: 'mini suave' })}
        ${boton('Al final como en casa', toque('dentro', aqui), { clase: 'mini suave' })}
      </div>
    `,
    clase: 'comida toca vacia',
  });
}

function enCasa(comida: Comida, aviso: Html | false): Html {
  const { iso, hueco, celda, plato, guia } = comida;
  const con = conMas(celda);
  return fila(esc(plato.nombre), {
    guia,
    detalle: html`
      ${aviso}
      ${con && html`${esc(con)} · ${num(macrosDe(celda, receta).kcal)} kcal en total<br>`}
      ${esc(detalle(iso, hueco, celda, plato))}
    `,
    bajo: html`
      ${casillaComido(iso, hueco, false)}
      ${verReceta(plato)}
      ${icono(comida, 'cambiar-plato', 'repetir', 'Cambiar de plato')}
      ${esPrincipal(hueco) && icono(comida, 'fuera', 'fuera', 'Como fuera')}
    `,
    clase: 'comida toca',
  });
}

/** `abierta`: whole because of a tap on its folded line; another one folds it. */
export function filaHueco(iso: string, hueco: HuecoId, { compacta = false, abierta = false } = {}): Html {
  const celda = S.plan[iso]?.[hueco];
  const plato = receta(celda?.r);
  const hecha = iso === hoyISO() && !!celda?.comido;
  const guia = abierta ? rotuloQueCierra(hueco) : rotulo(ET_HUECO[hueco]);

  if (celda?.fuera && celda.porHabitual && plato)
    return enElTrabajo({ iso, hueco, celda, plato, guia }, hecha);
  if (celda?.porViaje && compacta) return plegada(hueco, 'Fuera de casa');
  if (celda?.fuera) return fueraDeCasa({ iso, hueco, celda, guia });
  if (!celda || !plato)
    return fila(esc('Sin plan'), {
      guia: rotulo(ET_HUECO[hueco]),
      mandos: boton('Elegir algo', toque('elegir-plato', { iso, h: hueco }), { clase: 'mini suave' }),
      clase: 'comida vacia',
    });
  if (hecha)
    return fila(esc(plato.nombre), {
      guia: rotulo(ET_HUECO[hueco]),
      detalle: esc(conMas(celda)),
      mandos: casillaComido(iso, hueco, true),
      clase: 'comida hecha',
    });
  const aviso = avisoDe(iso, hueco);
  return compacta
    ? plegada(hueco, plato.nombre, html`${aviso}${esc(conMas(celda))}`)
    : enCasa({ iso, hueco, celda, plato, guia }, aviso);
}
