// The food settings: every preference that the menu reads, a card each.

import {
  $,
  boton,
  campoNumero,
  chip,
  contador,
  D,
  diasSemana,
  equipoDe,
  fila,
  filaCasilla,
  filaInterruptor,
  hayCasa,
  icoSeguro,
  lista,
  miembros,
  modulo,
  pon,
  receta,
  S,
  segmentos,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { CATALOGO_HUECOS, ET_HUECO, esPrincipal, HUECOS, PAPELES } from '../../nucleo/comida/planificador';
import { cts, esc, listar, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { HuecoId } from '../../nucleo/tipos/comida';
import {
  ademasVivo,
  comensales,
  DE_HUECO,
  ET_PAPEL,
  habitualesFueraVivos,
  habitualesVivos,
  NIVELES,
  NIVELES_FAV,
  nivelFav,
  objetivos,
  papelCabeEn,
  REPARTO,
} from '../comida/servicios';
import { aprietoSuper } from '../compra/servicios';

const tarjeta = (icono: string, titulo: string, ayuda: string, cuerpo: Html): Html =>
  html`
    <section class="card">
      <h3>${ico(icono, { tam: 20 })} ${esc(titulo)}</h3>
      ${ayuda && html`<p class="hint">${esc(ayuda)}</p>`}
      ${cuerpo}
    </section>
  `;
/** A block a slot: its name and what is said of it, a control beside them, and the rest below. */
const bloque = (h: HuecoId, detalle: string, control: Html, resto: Html = NADA): Html =>
  fila(esc(ET_HUECO[h]), { detalle: esc(detalle), mandos: control, bajo: resto });
const nota = (texto: string): Html => html`<p class="hint">${esc(texto)}</p>`;

/* What a person needs */

const CAMPOS = [
  ['kcal', 'obj-kcal', 'Calorías'],
  ['proteina', 'obj-prot', 'Proteína'],
  ['carb', 'obj-carb', 'Hidratos'],
  ['gras', 'obj-gras', 'Grasa'],
] as const;

/** The fields one types into stay; the rest is painted anew at each change. */
export const ajustesFijos = html`
  <section class="card ancha">
    <h3>${ico('balanza', { tam: 20 })} Objetivos del día</h3>
    <div class="campos de-dos">
      ${CAMPOS.map(([, id, etiqueta], i) => campoNumero({ id, etiqueta, unidad: i ? 'g' : 'kcal', entero: true }))}
    </div>
    <div id="obj-nota"></div>
  </section>
  <div id="aj-comida-tarjetas"></div>
`;

function renderObjetivos() {
  const ahora = objetivos();
  for (const [clave, id] of CAMPOS) {
    const campo = $<HTMLInputElement>(`#${id}`);
    if (campo && campo !== document.activeElement) campo.value = String(ahora[clave] ?? '');
  }
  pon('obj-nota', deDonde());
}

function deDonde(): Html {
  const { dePeso, manual } = objetivos();
  if (manual)
    return html`
      <p class="hint">Los has puesto a mano. </p>
      ${boton('Volver al cálculo por peso', toque('obj-auto'), { clase: 'mini suave' })}
    `;
  if (!dePeso) return nota('Conecta la salud y se calculan solos con tu peso.');
  const mujer = S.perfil.genero === 'mujer';
  return nota(
    `Calculados con tus ${num(dePeso, 2)} kg: ${mujer ? 28 : 30} kcal y 1,6 g de proteína por kilo, ${mujer ? '1' : '0,9'} g de grasa —que es un suelo, no un cupo— y el resto en hidratos.`,
  );
}

/* The meals of the day */

const tarjetaHuecos = (): Html =>
  tarjeta(
    'comida',
    'Las comidas del día',
    'Cuáles y en qué orden: el planificador llena una por hueco. Comida y cena son las principales; el almuerzo y la merienda tiran de las recetas de «algo más».',
    lista(
      CATALOGO_HUECOS.map(h =>
        filaCasilla(toque('hueco-dia', { id: h }), HUECOS.includes(h), ET_HUECO[h], DE_HUECO[h]),
      ),
    ),
  );

function tarjetaComposicion(): Html {
  const composicion = S.perfil.composicion ?? {};
  const reparto = REPARTO();
  const macro = (h: HuecoId, k: 'prot' | 'carb', texto: string): Html => {
    const puesto = composicion[h]?.[k] ?? 'normal';
    return fila(esc(texto), {
      mandos: segmentos(
        `${texto} en ${ET_HUECO[h].toLowerCase()}`,
        NIVELES.map(([n, nombre]) => [nombre, n === puesto, toque('comp-macro', { h, k, n })] as const),
      ),
      clase: 'baja corta',
    });
  };
  return tarjeta(
    'ajustes',
    'La composición del día',
    'Qué parte de las kcal del día le toca a cada comida, y en cuáles quieres más proteína o más hidratos. El menú acerca cada plato a ese tamaño y empuja las macros hacia donde las pidas; sin tocar nada, reparte como siempre.',
    html`
      ${lista(
        HUECOS.map(h => {
          const pedido = composicion[h]?.kcal ?? 0;
          const parte = pedido > 0 ? pedido : Math.round(100 * (reparto[h] ?? 0));
          const nombre = ET_HUECO[h].toLowerCase();
          return bloque(
            h,
            `${parte} % de las kcal${pedido > 0 ? '' : ', de fábrica'}`,
            contador(
              num(parte),
              { etiqueta: `Menos kcal en ${nombre}`, tap: toque('comp-kcal', { h, n: '-1' }) },
              { etiqueta: `Más kcal en ${nombre}`, tap: toque('comp-kcal', { h, n: '1' }) },
            ),
            html`${macro(h, 'prot', 'Proteína')}${macro(h, 'carb', 'Hidratos')}`,
          );
        }),
      )}
      ${nota('Los porcentajes se reparten sobre lo que sumen: no hace falta que den cien.')}
      ${
        Object.keys(composicion).length > 0 &&
        boton('Volver a lo de fábrica', toque('comp-borrar'), { clase: 'suave ancho' })
      }
    `,
  );
}

const tarjetaTupper = (): Html =>
  tarjeta(
    'tupper',
    'Comidas de tupper',
    'Los días que esa comida te la llevas. Ahí el menú prefiere lo que tengas en el congelador, las sobras y las recetas que viajan bien.',
    lista(
      HUECOS.filter(esPrincipal).map(h =>
        fila(esc(ET_HUECO[h]), {
          bajo: diasSemana(
            `${ET_HUECO[h]} de tupper`,
            d => !!S.perfil.tupper?.[h]?.includes(d),
            d => toque('tupper-dia', { h, n: String(d) }),
          ),
        }),
      ),
    ),
  );

/* What the home likes */

const PESO_DE_FAVORITAS = {
  normal: 'Ahora una favorita gana a una receta parecida, y poco más.',
  mas: 'Ahora una favorita gana a casi todo lo demás, y las que ya pusiste a mano no se castigan por repetirse.',
  mucho:
    'Ahora las favoritas van casi siempre por delante; en comida y cena ninguna sale dos veces por semana.',
};

function tarjetaFavoritas(): Html {
  const n = Object.values(S.gustos).filter(({ fav }) => fav).length;
  const nivel = nivelFav();
  const cuantas = n
    ? `Tienes ${n} ${n === 1 ? 'favorita' : 'favoritas'}`
    : 'Todavía no tienes ninguna favorita';
  return tarjeta(
    'estrella',
    'Tus favoritas',
    'Cuánto pesan en el menú las recetas con estrella. Suban lo que suban, ninguna sale dos veces en comida o cena la misma semana, y la dieta y los alérgenos mandan igual.',
    html`
      ${segmentos(
        'Cuánto pesan las favoritas',
        NIVELES_FAV.map(([n, nombre]) => [nombre, n === nivel, toque('fav-nivel', { n })] as const),
      )}
      ${nota(`${cuantas}: se marcan con la estrella en la ficha de cada receta. ${PESO_DE_FAVORITAS[nivel]}`)}
    `,
  );
}

/** "ensalada verde y pan": the names of some recipes inside a sentence. */
const nombres = (ids: readonly string[]): string => listar(ids.map(id => receta(id)?.nombre.toLowerCase()));

function tarjetaHabituales(): Html {
  const enCasa = habitualesVivos();
  const fuera = habitualesFueraVivos();
  const quitar = (id: string, h: HuecoId, texto: string): Html =>
    chip(
      html`${esc(texto)}${ico('cerrar', { tam: 14 })}`,
      toque('habitual', { id, h }),
      true,
      `Quitar ${receta(id)?.nombre ?? id} de lo de siempre`,
    );
  return tarjeta(
    'repetir',
    'Lo de siempre',
    'Lo que sueles tomar en cada hueco, con sus variantes. Con algo marcado, ese hueco se llena solo con eso y va rotando; también se marca desde la ficha de cualquier receta.',
    html`
      ${lista(
        HUECOS.map(h => {
          const habituales = enCasa[h] ?? [];
          const chips = [
            ...habituales.map(id => quitar(id, h, receta(id)?.nombre ?? id)),
            ...(fuera[h] ?? []).map(({ r, cents, mas = [] }) => {
              const precio = cents ? ` · ${cts(cents)}` : '';
              const con = mas.length ? ` · con ${nombres(mas)}` : '';
              return quitar(r, h, `${receta(r)?.nombre ?? r} · en el trabajo${precio}${con}`);
            }),
          ];
          return bloque(
            h,
            habituales.length ? '' : 'Lo que toque del recetario.',
            html`
              <button
                type="button"
                class="btn mini suave"
                aria-label="Elegir lo de siempre en ${esc(ET_HUECO[h].toLowerCase())}"
                ${toque('elegir-habituales', { h })}
              >
                Elegir
              </button>
            `,
            html`${chips.length > 0 && html`<div class="chips">${chips}</div>`}`,
          );
        }),
      )}
    `,
  );
}

function tarjetaAdemas(): Html {
  const { activo, siempre } = ademasVivo();
  const conPapeles = HUECOS.flatMap(h => {
    const papeles = PAPELES.filter(papel => papelCabeEn(papel, h));
    return papeles.length ? [{ h, papeles }] : [];
  });
  return tarjeta(
    'mas',
    'Acompañamientos',
    '',
    html`
      ${filaInterruptor(
        toque('ademas'),
        activo,
        'Que el menú añada algo al lado',
        'Una ensalada, una pieza de fruta, el pan: cuando el plato se queda corto para lo que le toca al hueco, el menú lo completa. Como mucho dos, y nunca uno que no puedas comer.',
      )}
      ${nota('Y lo que quieres siempre, aunque el plato ya llegue: fruta de postre en la comida, por ejemplo.')}
      ${
        activo &&
        lista(
          conPapeles.map(({ h, papeles }) =>
            fila(esc(ET_HUECO[h]), {
              bajo: html`
                <div class="chips">
                  ${papeles.map(k =>
                    chip(
                      esc(`siempre ${ET_PAPEL[k]}`),
                      toque('ademas-siempre', { h, k }),
                      !!siempre[h]?.includes(k),
                      `Siempre ${ET_PAPEL[k]}: ${ET_HUECO[h]}`,
                    ),
                  )}
                </div>
              `,
            }),
          ),
        )
      }
    `,
  );
}

/* The home and its kitchen */

function tarjetaComensales(): Html {
  const n = comensales();
  const casa = hayCasa() ? miembros().length : 0;
  const sois = casa > 0 && casa !== n ? ` En casa sois ${casa}.` : '';
  const texto =
    n === 1
      ? 'Solo tú: las recetas se cocinan tal cual vienen.'
      : `Cada plato se cocina para ${n}. Las recetas que dan de más se reparten en días siguientes mientras aguanten, y las que dan de menos se suben.`;
  return tarjeta(
    'gente',
    'Cuántos coméis en casa',
    'Cada uno se come una ración. Esto cambia lo que se cocina de cada receta y lo que sale en la lista de la compra; los objetivos del día son tuyos y no se tocan.',
    html`
      ${fila(esc('Comensales'), {
        mandos: contador(
          num(n),
          { etiqueta: 'Uno menos', tap: toque('comensales-menos'), tope: n === 1 },
          { etiqueta: 'Uno más', tap: toque('comensales-mas') },
        ),
      })}
      ${nota(texto + sois)}
    `,
  );
}

const tarjetaCocina = (): Html =>
  tarjeta(
    'olla',
    'Lo que tengo en la cocina',
    'Las recetas que necesiten algo que no tienes marcado no se proponen. Cuando compres algo nuevo, márcalo aquí.',
    lista(
      D.disponibilidad.equipo.map(({ id, nombre, icono }) =>
        filaCasilla(toque('equipo', { id }), equipoDe(id), nombre, '', icoSeguro(icono, { tam: 20 })),
      ),
    ),
  );

function comoAprieta(): string {
  if (!S.perfil.menuPrecio) return 'Apagado: el menú no mira lo que cuesta.';
  const aprieta = aprietoSuper();
  if (aprieta === null)
    return modulo('finanzas')
      ? 'Encendido, pero sin efecto: pon un tope a Alimentación en Finanzas y entonces sabré si aprieta.'
      : 'Encendido, pero sin efecto: hace falta el módulo de Dinero y un tope de Alimentación.';
  return aprieta > 0
    ? `Este mes aprieta (${Math.round(aprieta * 100)} %): el menú tira hacia lo barato.`
    : 'Este mes vas bien de presupuesto, así que no mueve nada.';
}

const tarjetaPrecio = (): Html =>
  tarjeta(
    'ahorro',
    'El precio del menú',
    '',
    html`
      ${filaInterruptor(
        toque('menu-precio'),
        !!S.perfil.menuPrecio,
        'Que el menú mire el presupuesto',
        'Solo empuja cuando el tope del súper va apretado para lo que llevas de mes. Un mes normal no mueve ni un plato, y nunca descarta una receta por cara.',
      )}
      ${nota(comoAprieta())}
    `,
  );

function tarjetaSesion(): Html {
  const dia = Number.isInteger(S.sesion?.dia) ? S.sesion.dia : 0;
  return tarjeta(
    'olla',
    'El día de la sesión',
    'La sesión de cocina deja hechas las bases de los siete días siguientes. La compra grande se propone la víspera.',
    diasSemana(
      'El día de la sesión',
      d => d === dia,
      d => toque('sesion-dia', { n: String(d) }),
    ),
  );
}

const tarjetaCongela = (): Html =>
  tarjeta(
    'despensa',
    'Cocinar de más y congelar',
    '',
    filaInterruptor(
      toque('congela'),
      !!S.perfil.congela,
      'Que el menú cocine tandas enteras',
      'De un guiso de cinco raciones que aguanta tres días, las que no caben en la nevera van al congelador en vez de no cocinarse. Solo en las recetas que congelan bien.',
    ),
  );

const TARJETAS = [
  tarjetaHuecos,
  tarjetaComposicion,
  tarjetaTupper,
  tarjetaFavoritas,
  tarjetaHabituales,
  tarjetaAdemas,
  tarjetaComensales,
  tarjetaCocina,
  tarjetaPrecio,
  tarjetaSesion,
  tarjetaCongela,
];

export function renderAjustesComida() {
  renderObjetivos();
  pon('aj-comida-tarjetas', html`<div class="tablero">${TARJETAS.map(pinta => pinta())}</div>`);
}
