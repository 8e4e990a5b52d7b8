// The form of the user's own tasks, and what it stores.

import {
  $,
  type Acciones,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campo,
  campoLista,
  campoNumero,
  campoTexto,
  chip,
  conActual,
  D,
  delCatalogo,
  type Grupo,
  grave,
  hoja,
  marcar,
  opcionesDeGrupo,
  S,
  toque,
  V,
} from '../../cascara';
import { ico, nombresIcono } from '../../iconos';
import {
  CARGAS,
  ESPERAS,
  FRECS,
  IMPORTANCIAS,
  mover,
  textoEspera,
  textoFrec,
} from '../../nucleo/casa/tareas';
import { hoyISO, MESES } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Nivel, Tarea } from '../../nucleo/tipos/casa';
import { cambiarLista } from './acciones/comun';
import { elegido, minutosDe } from './campos';
import { ponerFrecuencia } from './servicios/cambios';
import { cuentaAtras, estadoTarea, frecDe } from './servicios/estado';
import { tareasPropias } from './servicios/lista';

type Modo = 'cada' | 'tras' | 'con';
const MODOS: readonly (readonly [Modo, string])[] = [
  ['cada', 'Cada tantos días'],
  ['tras', 'Después de otra tarea'],
  ['con', 'Ya que hago otra'],
];
const modoDe = (t?: Tarea): Modo => (t?.encadenada ? 'tras' : t?.con ? 'con' : 'cada');

/** How a screen reader says the icons whose names are not written as they are said. */
const ICONO_DICHO: Readonly<Record<string, string>> = {
  atras: 'atrás',
  automatico: 'automático',
  bano: 'baño',
  botiquin: 'botiquín',
  buzon: 'buzón',
  cafe: 'café',
  codigo: 'código',
  frio: 'frío',
  huevofrito: 'huevo frito',
  lapiz: 'lápiz',
  'llave-inglesa': 'llave inglesa',
  mas: 'más',
  sarten: 'sartén',
};

/** What another task may come after, or along with. */
export const posiblesPadres = (id = ''): Tarea[] =>
  D.tareas.tareas.filter(t => t.id !== id).sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));

/** When it is next due, today at the earliest. */
export function proximaDe(t: Tarea): string {
  const [hoy, { vence }] = [hoyISO(), estadoTarea(t)];
  return vence && vence > hoy ? vence : hoy;
}

/** Each mode has its card; only that of the chosen one shows. */
function bloques(t: Tarea | undefined): readonly (readonly [Modo, Html])[] {
  const padres = posiblesPadres(t?.id).map(({ id, nombre }) => [id, nombre] as const);
  const con = (id?: string) =>
    !id || padres.some(([tarea]) => tarea === id)
      ? padres
      : [[id, D.tareasBase.find(una => una.id === id)?.nombre ?? 'La de antes'] as const, ...padres];
  const frec = t ? frecDe(t.id) : 7;
  const frecs = conActual(FRECS, frec, textoFrec);
  const padre = t?.trasDe?.tarea ?? '';
  const espera = S.cadenasProp[padre]?.[t?.id ?? ''] ?? t?.trasDe?.minutos ?? 60;
  return [
    [
      'cada',
      html`
        ${campoLista('tp-frec', 'Cada cuánto', frecs, frec)}
        ${campo(
          'tp-empieza',
          'La próxima vez que toque',
          html`
            <input
              type="date"
              id="tp-empieza"
              min="${esc(hoyISO())}"
              max="9999-12-31"
              value="${esc(t && !t.encadenada ? proximaDe(t) : hoyISO())}"
            >
          `,
          html`A partir de ahí se repite sola con la frecuencia de arriba.`,
        )}
        <h4>Solo en estos meses</h4>
        <div class="chips">
          ${MESES.map((mes, i) =>
            chip(esc(mes.slice(0, 3)), toque('tp-mes', { n: String(i + 1) }), V.tpMeses.has(i + 1)),
          )}
        </div>
        <p class="hint">Opcional. Sin marcar ninguno, todo el año.</p>
      `,
    ],
    [
      'tras',
      html`
        ${campoLista('tp-padre', 'Después de', con(padre), padre)}
        ${campoLista(
          'tp-espera',
          'Cuánto después',
          conActual(
            ESPERAS.map(([m]) => m),
            espera,
            textoEspera,
          ),
          espera,
        )}
        <p class="hint">
          No tiene «cada cuánto»: <b>nace cuando marcas la de antes</b>. Hasta entonces no sale en ninguna lista, que es lo que evita proponerte recoger un tendedero vacío.
        </p>
      `,
    ],
    [
      'con',
      html`
        ${campoLista('tp-aprovecha', 'Aprovechando', con(t?.con), t?.con ?? '')}
        ${campoLista('tp-frec-con', 'Aun así, cada cuánto como mucho', frecs, frec)}
        <p class="hint">
          Tiene su propio ciclo, pero se propone cuando salga la otra: es lo del buzón con la basura. Si se le pasa mucho, sale igual por su cuenta.
        </p>
      `,
    ],
  ];
}

export function hojaTareaPropia({ id = '' }: Pick<Ctx, 'id'>) {
  const t = tareasPropias().find(una => una.id === id);
  const modo = modoDe(t);
  const icono = t?.icono ?? 'casa';
  const zona = t?.zona ?? 'general';
  V.tpMeses = new Set(t?.meses);
  hoja(
    t?.nombre ?? 'Una tarea nueva',
    t ? 'Los cambios valen desde ya' : 'Como las de la app: entra en Casa con las demás',
    html`
      <input type="hidden" id="tp-id" value="${esc(t?.id)}">
      <input type="hidden" id="tp-modo" value="${esc(modo)}">
      <input type="hidden" id="tp-icono" value="${esc(icono)}">
      ${campoTexto('tp-nombre', 'Qué hay que hacer', t?.nombre, 'Regar el jardín')}
      <div class="campos">
        ${campoLista('tp-zona', 'Dónde', delCatalogo(D.tareas.zonas, zona, 'Donde estaba'), zona)}
        ${campoNumero({
          id: 'tp-minutos',
          etiqueta: 'Cuánto cuesta',
          valor: t?.minutos ?? 10,
          entero: true,
          unidad: 'min',
        })}
      </div>
      <h3 class="grupo">Cuándo toca</h3>
      <div class="seg columna" id="seg-tpcuando" role="group" aria-label="Cuándo toca">
        ${opcionesDeGrupo('data-tpcuando', MODOS, modo)}
      </div>
      ${bloques(t).map(
        ([valor, dentro]) =>
          html`
            <section class="card" id="tp-${esc(valor)}"${valor !== modo && esc(' hidden')}>${dentro}</section>
          `,
      )}
      <h3 class="grupo">Lo demás</h3>
      <section class="card">
        ${campo(
          'tp-hora',
          'A qué hora avisarte',
          html`<input type="time" id="tp-hora" value="${esc((t && S.horasTarea[t.id]) || t?.hora)}">`,
          html`Opcional. Solo suena si tienes encendidos los avisos de tareas.`,
        )}
        <div class="campos">
          ${campoLista('tp-carga', 'Esfuerzo', CARGAS, t?.carga ?? 2)}
          ${campoLista('tp-importancia', 'Si no se hace', IMPORTANCIAS, t?.importancia ?? 2)}
        </div>
        <p class="hint">
          El esfuerzo decide que no te caigan dos gordas el mismo día. Lo otro ordena la lista cuando no cabe todo.
        </p>
      </section>
      <h3 class="grupo">Icono</h3>
      <div class="chips iconos" id="tp-iconos" role="group" aria-label="Icono">
        ${nombresIcono().map(
          nombre =>
            html`
              <button
                type="button"
                class="btn-ico${nombre === icono && esc(' on')}"
                aria-pressed="${esc(nombre === icono)}"
                aria-label="${esc(ICONO_DICHO[nombre] ?? nombre)}"
                data-pico="${esc(nombre)}"
              >
                ${ico(nombre, { tam: 22 })}
              </button>
            `,
        )}
      </div>
      ${t && botonQuitar('Borrar la tarea', toque('borrar-tarea-propia', { id: t.id }))}
      ${botonGuardar(toque('guardar-tarea-propia'))}
    `,
  );
}

export const gruposPropia: readonly Grupo[] = [
  {
    caja: 'seg-tpcuando',
    atributo: 'data-tpcuando',
    campo: 'tp-modo',
    al: modo => {
      for (const [uno] of MODOS) $(`#tp-${uno}`)?.toggleAttribute('hidden', uno !== modo);
    },
  },
  { caja: 'tp-iconos', atributo: 'data-pico', campo: 'tp-icono' },
];

function alternarMes({ b, n }: Ctx) {
  const mes = Number(n);
  if (!V.tpMeses.delete(mes)) V.tpMeses.add(mes);
  marcar([b], () => V.tpMeses.has(mes));
}

/** The fields of the chosen mode alone; null when one that it needs is missing. */
function deModo(): Partial<Tarea> | null {
  const modo = elegido('tp-modo') as Modo;
  if (modo === 'tras') {
    const tarea = elegido('tp-padre');
    const minutos = Number(elegido('tp-espera')) || 0;
    return tarea ? { encadenada: true, trasDe: { tarea, minutos }, frecuencia: 7 } : null;
  }
  if (modo === 'con') {
    const con = elegido('tp-aprovecha');
    return con ? { con, frecuencia: Number(elegido('tp-frec-con')) } : null;
  }
  const meses = [...V.tpMeses].sort((a, b) => a - b);
  return {
    frecuencia: Number(elegido('tp-frec')),
    ...(elegido('tp-empieza') && { empieza: elegido('tp-empieza') }),
    ...(meses.length > 0 && meses.length < 12 && { meses }),
  };
}

const CLAVES = ['tareasProp', 'tareas', 'cadenas', 'frec', 'cadenasProp', 'horasTarea'] as const;

/** Drops the waits chosen for a task; `tambienTras`, those of the tasks that come after it too. */
function olvidarEsperas(id: string, { tambienTras = false } = {}) {
  if (tambienTras) delete S.cadenasProp[id];
  for (const [padre, hijos] of Object.entries(S.cadenasProp)) {
    delete hijos[id];
    if (!Object.keys(hijos).length) delete S.cadenasProp[padre];
  }
}

function guardarTarea() {
  const nombre = elegido('tp-nombre');
  const deSuModo = deModo();
  if (!nombre) return grave('¿Qué hay que hacer?', 'tp-nombre');
  if (!deSuModo)
    return grave('¿Después de cuál?', elegido('tp-modo') === 'con' ? 'tp-aprovecha' : 'tp-padre');
  const vieja = tareasPropias().find(t => t.id === elegido('tp-id'));
  const id = vieja?.id ?? idNuevo('tp');
  const t = {
    id,
    nombre,
    zona: elegido('tp-zona'),
    minutos: minutosDe('tp-minutos') ?? 10,
    carga: Number(elegido('tp-carga')) as Nivel,
    importancia: Number(elegido('tp-importancia')) as Nivel,
    icono: elegido('tp-icono'),
    ...(elegido('tp-hora') && { hora: elegido('tp-hora') }),
    ...deSuModo,
  } as Tarea;
  cambiarLista(
    vieja ? 'la tarea de antes' : 'la tarea nueva',
    CLAVES,
    () => {
      if (!vieja) {
        S.tareasProp = [...tareasPropias(), t];
        return;
      }
      S.tareasProp = tareasPropias().map(una => (una.id === id ? t : una));
      if (vieja.encadenada && !t.encadenada) delete S.cadenas[id];
      const hoy = hoyISO();
      if (t.empieza)
        S.tareas[id] = mover(S.tareas[id], t.empieza > hoy ? t.empieza : hoy, t.frecuencia, cuentaAtras());
      else if (t.con) ponerFrecuencia(id, t.frecuencia);
      // The form showed what was chosen elsewhere: from now on it decides.
      delete S.frec[id];
      delete S.horasTarea[id];
      olvidarEsperas(id);
    },
    vieja ? 'Tarea cambiada' : `«${nombre}» añadida`,
  );
}

function borrar({ id = '' }: Ctx) {
  const nombre = tareasPropias().find(t => t.id === id)?.nombre ?? 'la tarea';
  cambiarLista(
    `«${nombre}»`,
    [...CLAVES, 'pospuestas'],
    () => {
      S.tareasProp = tareasPropias().filter(t => t.id !== id);
      for (const clave of ['tareas', 'cadenas', 'frec', 'horasTarea', 'pospuestas'] as const)
        delete S[clave][id];
      olvidarEsperas(id, { tambienTras: true });
    },
    'Borrada',
  );
}

export const accionesPropia: Acciones = {
  'nueva-tarea': () => hojaTareaPropia({}),
  'editar-tarea': hojaTareaPropia,
  'tp-mes': alternarMes,
  'guardar-tarea-propia': guardarTarea,
  'borrar-tarea-propia': borrar,
};
