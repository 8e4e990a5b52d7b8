import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  escrito,
  grave,
  guardar,
  invalidar,
  S,
  toast,
  V,
} from '../../cascara';
import { cuantosDias } from '../../nucleo/agenda/ausencias';
import { diasDeRango, sinModo } from '../../nucleo/agenda/jornada';
import { HUECOS } from '../../nucleo/comida/huecos';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos } from '../../nucleo/formato';
import { notaVacios, planearDias, sinLlenar } from '../comida/servicios';
import { cambiarMenu } from '../compra/servicios';
import { refrescarTareas } from '../tareas/servicios';
import { hojaViaje } from './hoja';
import { apuntarViaje, quitarViaje } from './menu';
import { sugerenciasViaje } from './propuestas';
import { ajustarZona, viajes } from './zona';

/** The meals to come that trips have taken. */
const deViaje = () =>
  Object.entries(S.plan).flatMap(([iso, dia]) =>
    HUECOS.filter(hueco => iso >= hoyISO() && dia[hueco]?.porViaje).map(hueco => ({ iso, hueco })),
  );

/** A trip moves half the home: all of it goes back with one undo. What it gives back has no menu yet. */
function cambiar(texto: string, cambio: () => void) {
  const antes = deViaje();
  cambiarMenu('los días fuera', cambio, {
    claves: ['fuera', 'fueraIgnora', 'tipoDia'],
    secciones: ['casa', 'todo', 'mod-fuera'],
  });
  cerrarHoja();
  refrescarTareas();
  ajustarZona({ repintar: false });
  const dias = antes.flatMap(({ iso, hueco }) => (S.plan[iso]?.[hueco] ? [] : iso)).sort();
  toast(texto, {
    conDeshacer: true,
    ...(dias.length && {
      boton: { accion: 'menu-en-casa', texto: 'Hacer el menú', iso: dias[0], h: dias.at(-1) },
    }),
  });
}

function planearEnCasa({ iso = '', h = iso }: Ctx) {
  const dias = diasDeRango(iso, h);
  const { vacios } = cambiarMenu('el menú de esos días', () => sinLlenar(dias, () => planearDias(dias)));
  toast(`Menú hecho para esos días${notaVacios(vacios)}`, { conDeshacer: true });
}

function guardarViaje() {
  const [id, desde, hasta] = [escrito('vj-id'), escrito('vj-desde'), escrito('vj-hasta')];
  if (!desde || !hasta) return grave('Pon las dos fechas', desde ? 'vj-hasta' : 'vj-desde');
  if (hasta < desde) return grave('La vuelta es antes de la ida', 'vj-hasta');
  const vacaciones = $<HTMLInputElement>('#vj-vacaciones');
  const sug = V.sugFuera;
  const viaje = {
    desde,
    hasta,
    que: escrito('vj-que'),
    salgo: escrito('vj-salgo'),
    vuelvo: escrito('vj-vuelvo'),
    zona: $<HTMLSelectElement>('#vj-zona')?.value,
    origen: sug ? 'cal' : 'mano',
    ...($<HTMLInputElement>('#vj-todos')?.checked && { todos: true }),
  } as const;
  // Left unticked it says nothing; unticked, that these are no holidays.
  const yaNo = !!vacaciones?.defaultChecked && !vacaciones.checked;
  const dias = cuantos(cuantosDias(viaje), 'día', 'días');
  cambiar(`${dias} fuera · sin tareas y sin menú`, () => {
    // A stored trip may be several in one: it is taken away and entered anew.
    const tenia = viajes().find(uno => uno.id === id)?.vacaciones ?? [];
    const eran = tenia.filter(iso => S.tipoDia[iso] === 'vacaciones');
    quitarViaje(id);
    if (yaNo) S.tipoDia = sinModo(S.tipoDia, diasDeRango(desde, hasta), 'vacaciones');
    apuntarViaje({ ...viaje, deVacaciones: vacaciones?.checked || (!yaNo && eran) });
    if (sug) S.fueraIgnora[sug] = true;
  });
  V.sugFuera = '';
}

const sugerencia = (clave: string | undefined) => sugerenciasViaje().find(sug => sug.clave === clave);

function aceptar({ id }: Ctx) {
  const sug = sugerencia(id);
  if (!sug) return;
  const { desde, hasta, que, dias } = sug;
  cambiar(cuantos(dias, 'día fuera apuntado', 'días fuera apuntados'), () =>
    apuntarViaje({ desde, hasta, que, origen: 'cal' }),
  );
}

function ponerFechas({ id }: Ctx) {
  const sug = sugerencia(id);
  if (!sug) return;
  V.sugFuera = sug.clave;
  hojaViaje('', sug);
}

function ignorar({ id }: Ctx) {
  S.fueraIgnora[id!] = true;
  guardar();
  invalidar('mod-fuera', 'todo');
}

const abrirViaje = ({ id }: Ctx) => {
  V.sugFuera = '';
  hojaViaje(id);
};

export const accionesViaje: Acciones = {
  'nuevo-viaje': abrirViaje,
  'editar-viaje': abrirViaje,
  'guardar-viaje': guardarViaje,
  'quitar-viaje': ({ id }) => cambiar('Quitado · vuelves a estar en casa esos días', () => quitarViaje(id)),
  'menu-en-casa': planearEnCasa,
  'fuera-aceptar': aceptar,
  'fuera-desde-sug': ponerFechas,
  'fuera-ignorar': ignorar,
};
