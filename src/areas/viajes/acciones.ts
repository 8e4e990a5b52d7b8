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
import { cuantos } from '../../nucleo/formato';
import { cambiarMenu } from '../compra/servicios';
import { refrescarTareas } from '../tareas/servicios';
import { hojaViaje } from './hoja';
import { apuntarViaje, quitarViaje } from './menu';
import { sugerenciasViaje } from './propuestas';
import { ajustarZona, viajes } from './zona';

/** A trip moves half the home: all of it goes back with one undo. */
function cambiar(texto: string, cambio: () => void) {
  cambiarMenu('los días fuera', cambio, {
    claves: ['fuera', 'fueraIgnora', 'tipoDia'],
    secciones: ['casa', 'todo', 'mod-fuera'],
  });
  cerrarHoja();
  refrescarTareas();
  ajustarZona({ repintar: false });
  toast(texto, { conDeshacer: true });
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
  'fuera-aceptar': aceptar,
  'fuera-desde-sug': ponerFechas,
  'fuera-ignorar': ignorar,
};
