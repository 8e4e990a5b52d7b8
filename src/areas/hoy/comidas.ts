// What to eat today: a row a meal, whole for the one that is due, folded for the others.

import { boton, botonIcono, fila, plegable, receta, rotulo, S, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import { nombreEquipo } from '../../nucleo/cocina/sesion';
import { barrasMacros, etiquetaPorcion, fraseMacros } from '../../nucleo/comida/macros';
import { ET_HUECO, elHueco, esPrincipal, HUECOS, macrosDe, yaPaso } from '../../nucleo/comida/planificador';
import { deCuando, fechaClara, hoyISO, minutosAhora } from '../../nucleo/fechas';
import { cts, esc, mayuscula, minuscula, num } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import {
  comensales,
  comensalesDelDia,
  conMas,
  esTupper,
  notaVetosDia,
  nutriDia,
  objetivosDia,
  porQueNoEse,
  sacarParaManana,
  tupperParaManana,
  visperaParaManana,
} from '../comida/servicios';
import { ejercicioDe } from '../deporte/servicios';

/** The meal due now; null once all are eaten. */
export function huecoQueToca(iso: string): HuecoId | null {
  const pendientes = HUECOS.filter(hueco => !S.plan[iso]?.[hueco]?.comido);
  const ahora = minutosAhora();
  return pendientes.find(hueco => !yaPaso(hueco, ahora)) ?? pendientes.at(-1) ?? null;
}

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
  if (celda.sobras) {
    const como = celda.congelada ? 'del congelador, sácalo la noche antes' : 'listo en 5 min';
    return `De lo que cocinaste el ${fechaClara(celda.de ?? iso)} · ${como}${tupper}`;
  }
  if (plato.ajena) return `${deOtro}${paraCuantos(celda, iso)}${tupper}`;
  if (celda.cocinado) return `Hecho en la sesión · solo calentar${paraCuantos(celda, iso)}${tupper}`;
  const equipo = plato.equipo.map(nombreEquipo).join(', ');
  return [
    `${plato.minutos} min · ${equipo}`,
    paraCuantos(celda, iso),
    celda.enSesion && ' · se hará en la sesión',
    (celda.porcion ?? 1) > 1 && ` · ${etiquetaPorcion(celda.porcion)}`,
    notaVetosDia(iso),
    (celda.congelar ?? 0) > 0 && ` · ${num(celda.congelar!, 2)} al congelador`,
    celda.fijo && ' · fijado',
    tupper,
  ]
    .filter(Boolean)
    .join('');
}

/** `abierta`: whole because of a tap on its folded line; another one folds it. */
export function filaHueco(iso: string, hueco: HuecoId, { compacta = false, abierta = false } = {}): Html {
  const celda = S.plan[iso]?.[hueco];
  const plato = receta(celda?.r);
  const aqui = { iso, h: hueco };
  const etiqueta = ET_HUECO[hueco];
  const hoy = iso === hoyISO();
  const hecha = hoy && !!celda?.comido;

  const icono = (accion: string, dibujo: string, texto: string, tap = toque(accion, aqui)) =>
    botonIcono(dibujo, texto, tap);
  const marca = esc(hecha ? `Quitar lo comido: ${etiqueta}` : `Lo comí: ${etiqueta}`);
  const casilla = (clase: string, texto = '') =>
    hoy &&
    html`
      <button
        type="button"
        class="${esc(clase)}"
        aria-pressed="${esc(hecha)}"
        ${toque('comido', aqui)}
        aria-label="${marca}"
      >
        <i class="casilla"></i>
        ${esc(texto)}
      </button>
    `;
  const comido = hecha ? casilla('btn-ico') : casilla('btn mini suave', 'Lo comí');
  const ver = plato && icono('ver-receta', 'info', 'Ver la receta', toque('ver-receta', { id: plato.id }));
  /** The one that is due stands whole, with its buttons below. */
  const entera = (nombre: string, detalle: Html | '', bajo: Html, clase = '') =>
    fila(esc(nombre), {
      guia: abierta ? cierra : rotulo(etiqueta),
      detalle,
      bajo,
      clase: `comida toca${clase}`,
    });
  const cierra = html`
    <button
      type="button"
      class="rotulo"
      ${toque('abrir-hueco', { h: hueco })}
      aria-expanded="true"
      aria-label="Cerrar ${esc(etiqueta)}"
    >
      ${esc(etiqueta)}
      ${ico('abajo', { tam: 18 })}
    </button>
  `;
  const no = porQueNoEse(iso, celda);
  const aviso = !!no && html`<em class="urge">${esc(mayuscula(no))}</em><br>`;
  const plegada = (nombre: string, detalle: Html | '' = '') =>
    fila(esc(nombre), {
      tap: html`${toque('abrir-hueco', { h: hueco })} aria-expanded="false"`,
      guia: rotulo(etiqueta),
      detalle,
      fin: ico('abajo', { tam: 18 }),
      clase: 'comida',
    });

  if (celda?.fuera && celda.porHabitual && plato) {
    const partes = [
      `En el trabajo${conMas(celda) && `, ${conMas(celda)}`}`,
      `${num(celda.nutricion?.kcal ?? 0)} kcal`,
      ...((celda.cents ?? 0) > 0 ? [cts(celda.cents!)] : []),
    ];
    return entera(
      plato.nombre,
      esc(partes.join(' · ')),
      html`
        ${comido}
        ${ver}
        ${icono('que-comi', 'lapiz', 'Cambiar lo que comí')}
        ${icono('dentro', 'casa', 'Hoy lo hago en casa')}
      `,
      hecha ? ' hecha' : '',
    );
  }
  if (celda?.porViaje && compacta) return plegada('Fuera de casa');
  if (celda?.fuera) {
    const { nutricion } = celda;
    return entera(
      celda.nombre || 'Fuera de casa',
      nutricion
        ? html`${num(nutricion.kcal ?? 0)} kcal · ${num(nutricion.prot ?? 0)} g prot.`
        : esc('Sin apuntar'),
      html`
        <div class="acciones">
          ${boton(nutricion ? 'Cambiar lo que comí' : '¿Qué comiste?', toque('que-comi', aqui), { clase: 'mini suave' })}
          ${boton('Al final como en casa', toque('dentro', aqui), { clase: 'mini suave' })}
        </div>
      `,
      ' vacia',
    );
  }
  if (!celda || !plato)
    return fila(esc('Sin plan'), {
      guia: rotulo(etiqueta),
      mandos: boton('Elegir algo', toque('elegir-plato', aqui), { clase: 'mini suave' }),
      clase: 'comida vacia',
    });
  if (hecha)
    return fila(esc(plato.nombre), {
      guia: rotulo(etiqueta),
      detalle: esc(conMas(celda)),
      mandos: comido,
      clase: 'comida hecha',
    });
  const con = conMas(celda);
  if (compacta) return plegada(plato.nombre, html`${aviso}${esc(con)}`);
  return entera(
    plato.nombre,
    html`
      ${aviso}
      ${con && html`${esc(con)} · ${num(macrosDe(celda, receta).kcal)} kcal en total<br>`}
      ${esc(detalle(iso, hueco, celda, plato))}
    `,
    html`
      ${comido}
      ${ver}
      ${icono('cambiar-plato', 'repetir', 'Cambiar de plato')}
      ${esPrincipal(hueco) && icono('fuera', 'fuera', 'Como fuera')}
    `,
  );
}

const paraManana = (icono: string, que: string, para: string): Html =>
  fila(esc(que), { guia: ico(icono, { tam: 20 }), detalle: esc(para) });

/** The card "Qué comer". */
export function tarjetaComidas(): Html {
  const hoy = hoyISO();
  const celdas = HUECOS.map(hueco => S.plan[hoy]?.[hueco]);
  const porComer = celdas.some(celda => celda?.r && !celda.comido && !celda.fuera);
  // Of a meal out that nobody has told of, there is nothing to add up, and what the day lacks is not known.
  const sinContar = celdas.filter(celda => celda?.fuera && !celda.nutricion).length;
  const toca = huecoQueToca(hoy);
  const comidas = HUECOS.filter(hueco => S.plan[hoy]?.[hueco]?.comido).length;
  const nutri = nutriDia(hoy);
  const meta = objetivosDia(hoy);
  const de = (h: HuecoId) => `Para ${elHueco(h)} de mañana`;
  const entrenas = ejercicioDe(hoy).length ? 'Hoy has entrenado' : 'Hoy toca entrenar';
  const entreno = meta.extraKcal ? ` ${entrenas}: el objetivo sube a ${num(meta.kcal)} kcal.` : '';
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('huevofrito', { tam: 20 })} Qué comer</h3>
        <span class="hint">${comidas}/${HUECOS.length}</span>
      </div>
      <div class="lista platos">
        ${HUECOS.map(hueco => {
          const abierta = hueco !== toca && !!V.abierto[`hueco-${hueco}`];
          return filaHueco(hoy, hueco, { compacta: hueco !== toca && !abierta, abierta });
        })}
        ${sacarParaManana().map(({ h, r }) =>
          paraManana(
            'despensa',
            `Saca del congelador ${minuscula(r.nombre)}`,
            `${de(h)}: a la nevera esta noche.`,
          ),
        )}
        ${tupperParaManana().map(({ r }) =>
          paraManana(
            'tupper',
            `Esta noche: cocina ${minuscula(r.nombre)}`,
            'Para la comida de mañana, que va en tupper.',
          ),
        )}
        ${visperaParaManana().map(({ iso, h, r }) =>
          paraManana(
            'olla',
            `Esta noche: ${minuscula(r.vispera ?? '')}`,
            `Para ${elHueco(h)} ${deCuando(iso)}: ${minuscula(r.nombre)}.`,
          ),
        )}
      </div>
      ${
        sinContar < HUECOS.length &&
        plegable({
          clave: 'hoy-macros',
          etiqueta: 'Cómo vas',
          seccion: 'hoy',
          resumen: `${porComer ? 'Previsto: ' : ''}${num(nutri.kcal)} de ${num(meta.kcal)} kcal · ${num(nutri.prot)} g de proteína`,
          html: html`
            ${barrasMacros(nutri, meta)}
            ${!sinContar && html`<p class="hint">${esc(fraseMacros(nutri, meta) + entreno)}</p>`}
          `,
        })
      }
    </section>
  `;
}
