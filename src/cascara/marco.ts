// The shell's own actions, handed over like those of any area.

import { aISOMadrid, cuando as enPalabras, horaMadrid, hoyISO } from '../nucleo/fechas';
import { esc } from '../nucleo/formato';
import { html } from '../nucleo/html';
import { limpiarRegistro, registro, registroEnTexto } from '../nucleo/registro';
import type { Area, Ctx, Seccion } from './area';
import { estanTodas } from './areas';
import { arrancar } from './arranque';
import { renderCabecera } from './cabecera';
import { compartirOCopiar } from './compartir';
import { ocultarFallo } from './fallo';
import { deshacer, guardar } from './guardado';
import { cerrarHoja, hoja, rehacerHoja, retomarHoja } from './hoja';
import { S } from './mundo';
import { abrirPantalla, cerrarPantallas, irA, irACocinar, irAComprar, irASub, irATareas } from './navegacion';
import { boton, fila, lista, toque } from './piezas';
import { PILA } from './pila';
import { invalidar, pintaSeccion } from './pintar';
import { plegar } from './pliegues';
import { barrerSueltos } from './sueltos';
import { aplicarTema, TEMAS, type Tema } from './tema';
import { toast } from './toast';
import { vecinos } from './vecinos';

/** Goes somewhere with every stacked screen closed. */
const cerrandoTodo = (ir: () => void) => () => {
  cerrarPantallas();
  ir();
};

function irADinero({ b }: Ctx) {
  cerrarPantallas();
  irA('finanzas');
  irASub('finanzas', 'dinero');
  if (b.dataset.t) vecinos.irAFin?.(b.dataset.t, b.dataset.mes);
}

function verDeshacer() {
  const filas = PILA.toReversed().map(({ n, etiqueta, cuando }, i) =>
    fila(esc(etiqueta), {
      detalle: html`${esc(enPalabras(aISOMadrid(cuando)))} · ${esc(horaMadrid(cuando))}`,
      mandos: i === 0 && boton('Deshacer', toque('deshacer', { id: String(n) }), { clase: 'mini' }),
    }),
  );
  hoja(
    'Deshacer',
    filas.length
      ? 'De lo último a lo primero. Se guardan las 20 últimas.'
      : 'No has deshecho nada porque no hay nada que deshacer.',
    lista(filas),
  );
}

/** In the list of changes the row that was undone goes, and the next one can be. */
function deshacerEste(ctx: Ctx) {
  deshacer(ctx);
  if (ctx.b.closest('#hoja')) rehacerHoja(verDeshacer);
}

function verRegistro() {
  const n = registro().length;
  hoja(
    'Registro de incidencias',
    n
      ? `${n === 1 ? 'La única que hay' : `Las ${n} últimas, lo más reciente al final`}. Aquí no hay telemetría: esto se queda en el móvil salvo que tú lo compartas.`
      : 'Nada que contar: no se ha registrado ningún fallo.',
    html`
      <pre class="registro">${esc(registroEnTexto())}</pre>
      ${
        n > 0 &&
        html`
          <div class="acciones">
            ${boton('Compartir', toque('compartir-registro'), { clase: 'mini' })}
            ${boton('Vaciar', toque('limpiar-registro'), { clase: 'mini ghost' })}
          </div>
        `
      }
    `,
  );
}

function elegirTema(tema: Tema) {
  S.tema = tema;
  guardar();
  aplicarTema();
  invalidar('todo');
}

/** The header's button: one step along system, light, dark. */
export function siguienteTema() {
  const orden = Object.keys(TEMAS) as Tema[];
  elegirTema(orden[(orden.indexOf(S.tema ?? 'sistema') + 1) % orden.length] ?? 'sistema');
}

export const marco: Area = {
  nombre: 'marco',
  acciones: {
    'ir-casa': () => irATareas(),
    'ir-comida': cerrandoTodo(() => irACocinar()),
    'ir-compra': () => irAComprar(),
    'ir-sesion': () => irACocinar('domingo'),
    'ir-frecuencias': cerrandoTodo(() => irATareas('frecuencias')),
    'ir-despensa': cerrandoTodo(() => irAComprar('despensa')),
    'ir-recetario': cerrandoTodo(() => irACocinar('recetario')),
    'ir-dinero': irADinero,
    'ir-fuera': () => abrirPantalla('mod-fuera'),
    deshacer: deshacerEste,
    'ver-deshacer': verDeshacer,
    plegar,
    'retomar-hoja': retomarHoja,
    repintar: ({ id }) => {
      ocultarFallo();
      pintaSeccion(id as Seccion);
    },
    'fallo-reintentar': () => {
      // Older browsers never ask again for a module that failed.
      if (!estanTodas()) return location.reload();
      ocultarFallo();
      return arrancar();
    },
    'fallo-registro': verRegistro,
    'ver-registro': verRegistro,
    'compartir-registro': () => compartirOCopiar(registroEnTexto(), `olva-registro-${hoyISO()}.txt`),
    'limpiar-registro': () => {
      limpiarRegistro();
      cerrarHoja();
      toast('Registro vaciado');
    },
  },
  secciones: { cabecera: renderCabecera },
  grupos: [{ caja: 'seg-tema', atributo: 'data-tema', al: valor => elegirTema(valor as Tema) }],
  trasPintar: () => barrerSueltos(),
};
