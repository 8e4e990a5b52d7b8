// What a week adds up to, and what in it needs a look.

import { chip, producto, receta, S, toque } from '../../cascara';
import { ico } from '../../iconos';
import { porReceta, total } from '../../nucleo/comida/congelador';
import { barrasMacros, fraseMacros, MACROS } from '../../nucleo/comida/macros';
import { HUECOS } from '../../nucleo/comida/planificador';
import { cantidad, desperdicioDe, necesarioDeLaSemana } from '../../nucleo/compra/compra';
import { conAcierto } from '../../nucleo/compra/precios';
import { DIAS3, diaSemana, hoyISO, lunesDe, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import { porClave } from '../../nucleo/listas';
import type { HuecoId, Macros } from '../../nucleo/tipos/comida';
import {
  aciertoPrecios,
  costeSemana,
  estanEnLista,
  eur,
  faltanAntesDeCompra,
  nombreCorto,
  precioPara,
} from '../compra/servicios';
import { avisoRecetarioHTML } from './escasez';
import { nivelFav } from './hogar';
import { objetivos } from './objetivos';
import { diasDe7, fijadosDesde, hayPlatos, huecoQueAbre, huecosDeSemana, nutriDia } from './planeado';

/** Less than this is not cooking: a yogurt, a piece of fruit. */
const MINUTOS_DE_COCINAR = 15;

const dia3 = (iso: string): string => DIAS3[diaSemana(iso)]!;
const diaYNumero = (iso: string): string => `${dia3(iso)} ${Number(iso.slice(8))}`;
const nombreDe = (id: string): string => minuscula(receta(id)?.nombre ?? id);
const irA = (texto: string, iso: string, h: HuecoId): Html => chip(esc(texto), toque('ir-hueco', { iso, h }));
const linea = (...trozos: (Html | false)[]): Html =>
  html`<p class="hint con-chips">${une(trozos, esc(' '))}</p>`;

export function tarjetaResumen(lunes: string): Html {
  const semana: Macros = { kcal: 0, prot: 0, carb: 0, gras: 0 };
  // Whole days away say nothing of how one eats at home.
  const dias = diasDe7(lunes).filter(iso => !HUECOS.every(hueco => S.plan[iso]?.[hueco]?.porViaje));
  for (const iso of dias) {
    const dia = nutriDia(iso);
    for (const macro of MACROS) semana[macro] += dia[macro] / dias.length;
  }
  const platos = huecosDeSemana(lunes).flatMap(({ celda }) => {
    const plato = celda.sobras ? undefined : receta(celda.r);
    return plato ? { plato, enCasa: !celda.fuera } : [];
  });
  const cocinar = platos.filter(({ plato, enCasa }) => enCasa && plato.minutos >= MINUTOS_DE_COCINAR);
  const roja = platos.filter(({ plato }) => plato.carne === 'roja');
  const meta = objetivos();
  const veces = [
    cuantos(cocinar.length, 'vez a cocinar', 'veces a cocinar'),
    cuantos(roja.length, 'plato de carne roja', 'platos de carne roja'),
  ].join(', ');
  return html`
    <section class="card resumen">
      <div class="card-cab">
        <h3>${ico('balanza', { tam: 20 })} La semana</h3>
        <span class="hint">Al día, de media</span>
      </div>
      ${barrasMacros(semana, meta)}
      <p class="hint">${esc(`${fraseMacros(semana, meta, { media: true })} ${veces}.`)}</p>
      ${avisoRecetarioHTML()}
      ${lineaRepetidos(lunes)}
      ${lineaFijados(lunes)}
      ${lineaFavoritas(lunes)}
      ${lineaAntesDeCompra()}
      ${lineaCosteSemana(lunes)}
      ${lineaDesperdicio(lunes)}
      ${lineaCongelador()}
    </section>
  `;
}

/** Nobody has asked yet who cannot eat what: the first menu leads there, until one looks or there is a second. */
export function lineaAlergias(lunes: string): Html {
  const { alergias, alergiasVistas } = S.perfil;
  const hayOtro = () => Object.keys(S.plan).some(iso => lunesDe(iso) !== lunes && hayPlatos(iso));
  if (alergias?.length || alergiasVistas || hayOtro()) return NADA;
  return linea(esc('¿Coméis de todo?'), chip(esc('Alergias'), toque('mirar-alergias')));
}

export function lineaRepetidos(lunes: string): Html {
  const cocinados = huecosDeSemana(lunes).filter(({ celda }) => celda.r && !celda.sobras && !celda.fuera);
  const repetidas = [...porClave(cocinados, ({ celda }) => celda.r!)].filter(([, donde]) => donde.length > 1);
  if (!repetidas.length) return NADA;
  return linea(
    esc('Se repite:'),
    ...repetidas.map(([r, donde]) => irA(`${nombreDe(r)} ×${donde.length}`, donde[1]!.iso, donde[1]!.hueco)),
  );
}

export function lineaFijados(lunes: string): Html {
  const hoy = hoyISO();
  const desde = hoy > lunes ? hoy : lunes;
  const fijados = fijadosDesde(lunes, desde);
  if (!fijados.length) return NADA;
  return linea(
    esc('Fijado:'),
    ...fijados.map(({ iso, h }) => {
      const { r = '' } = S.plan[iso]![h]!;
      return irA(`${receta(r) ? nombreDe(r) : 'receta que ya no existe'} · ${dia3(iso)}`, iso, h);
    }),
    chip(esc('Soltarlos todos'), toque('soltar-fijados', { iso: desde })),
  );
}

export function lineaFavoritas(lunes: string): Html {
  const favoritas = huecosDeSemana(lunes).filter(
    ({ celda: { r, sobras } }) => r && !sobras && S.gustos[r]?.fav,
  );
  if (!favoritas.length)
    return nivelFav() === 'normal'
      ? NADA
      : linea(esc('Ninguna favorita esta semana: ninguna cabía en los minutos, la dieta o el hueco.'));
  return linea(
    esc(`${cuantos(favoritas.length, 'favorita', 'favoritas')}:`),
    ...favoritas.map(({ iso, hueco, celda }) => irA(`${nombreDe(celda.r!)} · ${dia3(iso)}`, iso, hueco)),
  );
}

export function lineaAntesDeCompra(): Html {
  const { compra, faltan } = faltanAntesDeCompra();
  if (!compra || compra <= hoyISO()) return NADA;
  const cambiar = chip(esc('Cambiar el día'), toque('compra-dia-hoja'));
  if (!faltan.length)
    return linea(esc(`Hasta la compra del ${diaYNumero(compra)}, con lo que hay en casa.`), cambiar);
  return linea(
    esc(`Hasta la compra del ${diaYNumero(compra)} ${faltan.length === 1 ? 'falta' : 'faltan'}:`),
    ...faltan.slice(0, 6).map(({ p, cant, u, usos }) => {
      const { iso: dia = compra, rs = [] } = usos[0] ?? {};
      const texto = `${nombreCorto(p)} · ${num(cant, cant < 1 ? 1 : 0)} ${u}`;
      // What is cooked on the eve stands in the next day's menu.
      for (const iso of [dia, sumaDias(dia, 1)]) {
        const hueco = HUECOS.find(h => !!rs[0] && S.plan[iso]?.[h]?.r === rs[0]);
        if (hueco) return irA(texto, iso, hueco);
      }
      return irA(texto, dia, 'comida');
    }),
    faltan.length > 6 && esc(`y\u00a0${faltan.length - 6}\u00a0más`),
    estanEnLista()
      ? chip(esc('Ya en la lista'), toque('ir-compra'))
      : chip(esc('Añadirlo a la lista'), toque('compra-antes')),
    cambiar,
  );
}

export function lineaCosteSemana(lunes: string): Html {
  const { euros, enCasa, sin } = costeSemana(lunes);
  if (!(euros > 0)) return NADA;
  const sesgo = aciertoPrecios();
  const { euros: suma, corregido } = conAcierto(euros, sesgo);
  const frases = [
    ` en ingredientes, unos ${eur(suma / 7)} al día`,
    corregido && ' (corregido con lo que de verdad pagas en el súper)',
    '. Cuenta el menú entero: sirve para comparar semanas.',
    enCasa > 0 && ` De eso, unos ${eur(conAcierto(enCasa, sesgo).euros)} ya los tienes en casa.`,
    sin > 0 && ` De ${cuantos(sin, 'cosa', 'cosas')} no tengo precio.`,
  ];
  return html`<p class="hint"><b>${eur(suma)}</b>${esc(frases.filter(Boolean).join(''))}</p>`;
}

export function lineaDesperdicio(lunes: string): Html {
  const suma = necesarioDeLaSemana({ lunes, hoy: lunes, plan: S.plan, receta });
  const { lineas, euros } = desperdicioDe({ suma, producto, precioPara, hasta: sumaDias(lunes, 6) });
  if (!lineas.length) return NADA;
  const restos = lineas.slice(0, 3).map(({ p, cant, u }) => {
    const texto = `${nombreCorto(p)} (${cantidad({ cant, u }) || num(cant)})`;
    const abre = huecoQueAbre(lunes, p);
    return abre ? irA(texto, abre.iso, abre.h) : esc(texto);
  });
  return linea(
    euros === null ? esc('Algo se irá a la basura:') : html`<b>${eur(euros)}</b> se irán a la basura:`,
    html`${une(restos, esc(', '))}${lineas.length > 3 && esc(` y ${lineas.length - 3} más`)}.`,
    html`
      <span class="entero">
        Son restos de paquete fresco que ningún plato de la semana gasta; toca uno para cambiar el plato que lo abre.
      </span>
    `,
  );
}

export function lineaCongelador(): Html {
  const n = total(S.congelador);
  if (!n) return NADA;
  const pasadas = porReceta(S.congelador, hoyISO()).reduce((suma, { pasadas: p }) => suma + p, 0);
  const demasiado = pasadas > 0 && `, ${cuantos(pasadas, 'lleva', 'llevan')} demasiado`;
  return linea(
    esc(`${cuantos(n, 'ración', 'raciones')} en el congelador${demasiado || ''}.`),
    chip(esc('Verlo'), toque('ir-congelador')),
  );
}
