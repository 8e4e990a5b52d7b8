// What one wants to run, and the plan that comes of it.

import {
  $,
  type Acciones,
  botonGuardar,
  CASILLA,
  type Ctx,
  campoCuando,
  campoInterruptor,
  campoLista,
  campoNumero,
  cerrarHoja,
  chip,
  D,
  encendido,
  escrito,
  fila,
  grave,
  guardar,
  hoja,
  invalidar,
  irAEmbebida,
  marcados,
  mutar,
  numeroDe,
  toast,
  toque,
  type Valor,
} from '../../cascara';
import { fechaClara, hoyISO, lunesDe, sumaDias } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { esCalidad, planCarrera, VDOT_MAX, vdotDe, vdotDeEsfuerzos } from '../../nucleo/salud/carrera';
import { chipsDeDias, depCarrera } from '../deporte/servicios';
import { esfuerzosRecientes, horasMinSeg, MARCAS, nombreDistancia, plan, textoMarca } from './estado';

/** One of several, each with a line that explains it. */
const unaDe = (
  campo: 'cobj' | 'cnivel',
  etiqueta: string,
  opciones: readonly (readonly [id: string, nombre: string, de: string])[],
  elegida: string,
): Html =>
  html`
    <div class="campo">
      <span class="et" id="dep-${esc(campo)}-et">${esc(etiqueta)}</span>
      <input type="hidden" id="dep-${esc(campo)}" value="${esc(elegida)}">
      <div class="lista" id="seg-dep-${esc(campo)}" role="group" aria-labelledby="dep-${esc(campo)}-et">
        ${opciones.map(([id, nombre, de]) =>
          fila(esc(nombre), {
            tap: html`data-${esc(campo)}="${esc(id)}" aria-pressed="${esc(id === elegida)}"`,
            detalle: esc(de),
            fin: CASILLA,
          }),
        )}
      </div>
    </div>
  `;

const CALIDAD: readonly Valor[] = [
  ['', 'Las que toquen (una; dos con cinco días o más)'],
  ['0', 'Ninguna: solo rodajes'],
  ['1', 'Una'],
  ['2', 'Dos'],
  ['3', 'Tres (solo con base)'],
];

function marcaReciente(): Html {
  const { marca } = depCarrera();
  const recientes = esfuerzosRecientes();
  const mejor = vdotDeEsfuerzos(recientes);
  const propuesta = marca ?? (mejor && { m: mejor.d, seg: mejor.seg });
  return html`
    <h4>Una marca reciente (para los ritmos)</h4>
    ${
      mejor &&
      html`
        <p class="hint">
          <b>${esc(marca ? 'De tus salidas' : 'Sugerida de tus salidas')}</b>: ${esc(
            `${textoMarca({ m: mejor.d, seg: mejor.seg })} el ${fechaClara(mejor.iso)}.`,
          )} ${esc(
            marca
              ? 'Tu marca a mano manda; para volver a la de tus salidas, tócala.'
              : 'Ya va puesta abajo; cámbiala si tienes una mejor.',
          )}
        </p>
        <div class="chips">
          ${MARCAS.flatMap(([m]) => {
            const esfuerzo = recientes.get(m);
            return esfuerzo
              ? chip(
                  esc(`${nombreDistancia(m)} · ${horasMinSeg(esfuerzo.seg)}`),
                  html`${toque('dep-marca-usar')} data-m="${m}" data-seg="${esfuerzo.seg}"`,
                )
              : [];
          })}
        </div>
      `
    }
    <div
      class="campos"
      id="dep-marca"
      data-sugerida="${esc(marca || !mejor ? '' : `${mejor.d} ${mejor.seg}`)}"
    >
      ${campoLista('dep-marca-m', 'Distancia', [['', 'Sin marca'], ...MARCAS.map(([m, nombre]): Valor => [m, nombre])], propuesta?.m ?? '')}
      ${campoNumero({
        id: 'dep-marca-min',
        etiqueta: 'Minutos',
        entero: true,
        ejemplo: '24',
        valor: propuesta ? Math.floor(propuesta.seg / 60) : null,
      })}
      ${campoNumero({
        id: 'dep-marca-seg',
        etiqueta: 'Segundos',
        entero: true,
        ejemplo: '30',
        valor: propuesta ? propuesta.seg % 60 : null,
      })}
    </div>
    <p class="hint">
      De los últimos dos o tres meses. De aquí sale el VDOT y de ahí el ritmo de cada tramo. Sin marca manda tu mejor 5 o 10 km reciente; sin salidas, el plan va en minutos.
    </p>
  `;
}

/** While a plan lasts, its own start comes first: a new mark must not send one back to its first week. */
function comienzos(): Valor[] {
  const [vigente, lunes] = [plan(), lunesDe(hoyISO())];
  const dura =
    !!vigente && vigente.desde < lunes && sumaDias(vigente.desde, vigente.semanas.length * 7) > hoyISO();
  return [
    ...(dura ? [[vigente.desde, `Como va, desde el ${fechaClara(vigente.desde)}`] as const] : []),
    [lunes, 'Esta semana'],
    [sumaDias(lunes, 7), 'La que viene'],
  ];
}

export function hojaCarreraAjustes() {
  const c = depCarrera();
  const desde = comienzos();
  const calidad = Object.entries(D.carrera.sesiones).filter(([tipo]) => esCalidad(tipo));
  hoja(
    'Qué quieres correr',
    'El plan sale de esto',
    html`
      ${unaDe(
        'cobj',
        'Objetivo',
        D.carrera.objetivos.map(({ id, nombre, de, semanas }) => [id, nombre, `${de} · ${semanas} semanas`]),
        c.objetivo,
      )}
      ${unaDe(
        'cnivel',
        'Cuánto llevas',
        D.carrera.niveles.map(({ id, nombre, de }) => [id, nombre, de]),
        c.nivel,
      )}
      <div class="campo">
        <span class="et" id="dep-cdias-et">Qué días sales</span>
        <div class="chips semana" id="seg-dep-cdias" role="group" aria-labelledby="dep-cdias-et">
          ${chipsDeDias('cdia', c.dias)}
        </div>
        <p class="hint">El último que marques de lunes a sábado será el del rodaje largo.</p>
      </div>
      <div class="campos">
        ${campoCuando('dep-chora', 'A qué hora (opcional)', 'time', c.hora)}
        ${campoLista('dep-cdesde', 'Empezar', desde, desde.some(([dia]) => dia === c.desde) ? c.desde : desde[0]![0])}
      </div>
      ${campoInterruptor('dep-cuestas', c.cuestas, 'Tengo una cuesta cerca', 'Entran sesiones de cuestas entre la tercera y la sexta semana')}
      <h4>Cómo quieres las semanas</h4>
      ${campoLista('dep-calidad', 'Sesiones de calidad por semana', CALIDAD, c.calidadSemana == null ? '' : String(c.calidadSemana))}
      <p class="hint">
        Con dos días a la semana los dos cuentan: una de calidad y el largo, sin rodaje suave. El resto de días, si los hay, van suaves: cuatro de cada cinco kilómetros tienen que ir fáciles para que la calidad sea calidad.
      </p>
      <div class="campo">
        <span class="et" id="dep-tipos-et">
          <b>Qué sesiones de calidad quieres</b> (sin marcar nada, las del objetivo):
        </span>
        <div class="chips" id="dep-tipos" role="group" aria-labelledby="dep-tipos-et">
          ${calidad
            .filter(([tipo]) => tipo !== 'cuestas')
            .map(([tipo, { nombre }]) =>
              chip(esc(nombre), html`data-tipo="${esc(tipo)}"`, !!c.tipos?.includes(tipo)),
            )}
        </div>
        <p class="hint">${calidad.map(([, { nombre, de }]) => html`<b>${esc(nombre)}</b>: ${esc(de)} `)}</p>
      </div>
      ${campoInterruptor('dep-sinlargo', !!c.sinLargo, 'Sin rodaje largo', 'Si no puedes salir más de una hora seguida. El largo es el que enseña a aguantar: quítalo solo si no cabe')}
      ${marcaReciente()}
      ${botonGuardar(toque('dep-carrera-guardar'), c.plan ? 'Guardar y rehacer el plan' : 'Montar el plan')}
    `,
  );
}

function guardarCarrera() {
  const dias = marcados('seg-dep-cdias', 'cdia').map(Number);
  if (dias.length < 2) return grave('Marca al menos dos días', 'seg-dep-cdias');
  const m = Number(escrito('dep-marca-m')) || 0;
  const seg = Math.round((numeroDe('dep-marca-min') ?? 0) * 60 + (numeroDe('dep-marca-seg') ?? 0));
  // Five minutes typed for fifty would train a champion.
  if (m && !((vdotDe(m, seg) ?? VDOT_MAX) < VDOT_MAX))
    return grave('Esa marca no cuadra: mira el tiempo', 'dep-marca-min');
  // A suggestion that nobody touched is no mark: better runs must go on counting.
  const sugerida = $('#dep-marca')?.dataset.sugerida === `${m} ${seg}`;
  const marca = m && !sugerida ? { m, seg } : null;
  const tipos = marcados('dep-tipos', 'tipo');
  const calidad = escrito('dep-calidad');
  const c = depCarrera();
  mutar('el plan', ['deporte'], ['hoy', 'agenda', 'mod-cuerpo', 'todo'], () => {
    const otraMarca = JSON.stringify(marca) !== JSON.stringify(c.marca ?? null);
    const otroObjetivo = !!c.plan && escrito('dep-cobj') !== c.plan.objetivo;
    const lunes = lunesDe(hoyISO());
    Object.assign(c, {
      objetivo: escrito('dep-cobj'),
      nivel: escrito('dep-cnivel'),
      dias,
      hora: escrito('dep-chora'),
      marca,
      cuestas: encendido('dep-cuestas'),
      sinLargo: encendido('dep-sinlargo'),
      // Another goal has weeks of its own.
      desde: otroObjetivo && escrito('dep-cdesde') < lunes ? lunes : escrito('dep-cdesde'),
      calidadSemana: calidad === '' ? null : Number(calidad),
      tipos: tipos.length ? tipos : null,
      ...(otraMarca && { vdot: null }),
    });
    c.plan = planCarrera(D.carrera, c);
  });
  cerrarHoja();
  irAEmbebida('mod-cuerpo', 'correr');
  toast(c.plan ? 'Plan montado' : 'No he podido montar el plan', { conDeshacer: true });
}

function usarMarca({ b }: Ctx) {
  const [m, seg] = [Number(b.dataset.m), Number(b.dataset.seg)];
  const campos = { 'marca-m': m, 'marca-min': Math.floor(seg / 60), 'marca-seg': seg % 60 };
  for (const [id, cuanto] of Object.entries(campos)) {
    const campo = $<HTMLInputElement>(`#dep-${id}`);
    if (campo) campo.value = String(cuanto);
  }
  // Going back to what one has run: it stays a suggestion, so that better runs count.
  const mejor = vdotDeEsfuerzos(esfuerzosRecientes());
  const caja = $('#dep-marca');
  if (caja) caja.dataset.sugerida = mejor?.d === m ? `${m} ${seg}` : '';
  toast(`Marca puesta: ${textoMarca({ m, seg })}`);
}

function preparar({ id }: Ctx) {
  if (!id || !D.carrera.objetivos.some(una => una.id === id)) return;
  depCarrera().objetivo = id;
  guardar();
  invalidar('mod-cuerpo');
  hojaCarreraAjustes();
  toast('Objetivo cambiado: revisa los días y monta el plan');
}

export const accionesAjustes: Acciones = {
  'dep-carrera-ajustes': hojaCarreraAjustes,
  'dep-carrera-guardar': guardarCarrera,
  'dep-marca-usar': usarMarca,
  'dep-objetivo-distancia': preparar,
};
export const gruposAjustes = [
  { caja: 'seg-dep-cobj', atributo: 'data-cobj', campo: 'dep-cobj' },
  { caja: 'seg-dep-cnivel', atributo: 'data-cnivel', campo: 'dep-cnivel' },
  { caja: 'seg-dep-cdias', atributo: 'data-cdia', varios: true },
  { caja: 'dep-tipos', atributo: 'data-tipo', varios: true },
] as const;
