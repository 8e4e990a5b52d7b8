import { type Acciones, type Ctx, grave, guardar, invalidar, mutar, pon, S, toast } from '../../cascara';
import { S_VACIO } from '../../estado';
import { elegirCalendarios, soloElegidos } from '../../nucleo/agenda/leido';
import { ET_HUECO } from '../../nucleo/comida/huecos';
import { cuantos } from '../../nucleo/formato';
import { anotar } from '../../nucleo/registro';
import type { HuecoId } from '../../nucleo/tipos/comida';
import { comerFuera } from '../comida/servicios';
import { cambiarMenu } from '../compra/servicios';
import { listarCalendarios } from './lectura';
import { listaCalendarios, type OpcionCal } from './pantalla';
import { sincronizarCalendario } from './pasada';
import { conectar, disponible, olvidarPermisoLargo, tokenVivo } from './permiso';

/** Looks for the account's calendars and reads the chosen ones; false when there is nothing to read. */
async function buscarCalendarios(): Promise<boolean> {
  const conQue = S.cal.token?.accessToken;
  if (!conQue || !tokenVivo(S.cal)) {
    grave('Vuelve a dar permiso primero');
    return false;
  }
  try {
    const todos = await listarCalendarios(conQue);
    const { cal } = S;
    // Disconnected meanwhile.
    if (cal.token?.accessToken !== conQue) return false;
    cal.cals = elegirCalendarios(cal.cals, todos, cal.ignora);
    cal.todos = todos;
    soloElegidos(cal);
  } catch (error) {
    anotar('calendario:lista', error);
    grave('No se han podido leer tus calendarios');
    return false;
  }
  guardar();
  invalidar('mod-calendario', 'todo');
  await sincronizarCalendario({ forzar: true });
  return S.cal.cals.length > 0;
}

let conectando = false;
async function conectarCalendario() {
  const hay = disponible();
  if (!hay.ok) grave(hay.motivo);
  if (!hay.ok || conectando) return;
  conectando = true;
  toast('Pidiendo permiso a Google…');
  try {
    const token = await conectar();
    Object.assign(S.cal, { token, fallo: '' });
    guardar();
    invalidar('mod-calendario');
    if (await buscarCalendarios()) toast('Calendario conectado');
  } catch (error) {
    anotar('calendario:conectar', error);
    grave('No se ha podido conectar');
  } finally {
    conectando = false;
  }
}

async function refrescar() {
  toast('Mirando el calendario…');
  const pasada = await sincronizarCalendario({ forzar: true });
  if (!S.cal.cals.length) return;
  invalidar('mod-calendario');
  if (pasada?.estado === 'caducado') grave('El permiso ha caducado: vuelve a darlo');
  else if (pasada?.estado !== 'ok') grave('No se ha podido mirar ahora');
  else {
    const faltan = pasada.fallos.length;
    toast(faltan ? `Al día, menos ${cuantos(faltan, 'calendario', 'calendarios')}` : 'Al día');
  }
}

function marcarCalendario({ id = '' }: Ctx) {
  const { cal } = S;
  if (cal.cals.includes(id)) cal.ignora[`cal:${id}`] = true;
  else delete cal.ignora[`cal:${id}`];
  cal.cals = cal.cals.includes(id) ? cal.cals.filter(uno => uno !== id) : [...cal.cals, id];
  soloElegidos(cal);
  guardar();
  // The rest of the screen would go with the last one, and its switch too.
  pon('cal-cuales', listaCalendarios());
  invalidar('hoy', 'agenda', 'casa', 'todo');
  void sincronizarCalendario({ forzar: true });
}

function cambiarOpcion({ id }: Ctx) {
  const opcion = id as OpcionCal;
  S.cal.opciones[opcion] = S.cal.opciones[opcion] === false;
  guardar();
  invalidar('mod-calendario', 'hoy', 'agenda', 'casa');
}

function desconectar() {
  mutar('desconectar el calendario', ['cal'], ['hoy', 'agenda', 'casa', 'todo', 'mod-calendario'], () => {
    S.cal = S_VACIO().cal;
  });
  // No live permission to read stays behind.
  void olvidarPermisoLargo();
  toast('Calendario desconectado', { conDeshacer: true });
}

function marcarFuera({ b, iso = '' }: Ctx) {
  const hueco = b.dataset.hueco as HuecoId;
  cambiarMenu('marcar fuera', () => comerFuera([{ iso, hueco }]));
  toast(`${ET_HUECO[hueco]} marcada como fuera`, { conDeshacer: true });
}

function noComerFuera({ b }: Ctx) {
  S.cal.ignora[b.dataset.clave!] = true;
  guardar();
  invalidar('hoy');
}

export const acciones: Acciones = {
  'cal-conectar': conectarCalendario,
  'cal-calendarios': buscarCalendarios,
  'cal-refrescar': refrescar,
  'cal-marcar': marcarCalendario,
  'cal-opcion': cambiarOpcion,
  'cal-desconectar': desconectar,
  'cal-fuera': marcarFuera,
  'cal-no-fuera': noComerFuera,
};
