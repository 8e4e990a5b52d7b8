// The sheet that writes an event down, and what saving or deleting one does elsewhere.

import {
  type Acciones,
  botonGuardar,
  type Ctx,
  campoCuando,
  campoLista,
  campoTexto,
  cerrarHoja,
  chip,
  escrito,
  grave,
  hoja,
  marcados,
  S,
  toast,
  toque,
  V,
} from '../../cascara';
import { ANTELACIONES, caeEn, comidaDe, proximaVez, textoAntelacion } from '../../nucleo/agenda/eventos';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import type { Evento, Repite, TipoEvento } from '../../nucleo/tipos/casa';
import type { RefHueco } from '../../nucleo/tipos/comida';
import { porQueNoSuena } from '../avisos/servicios';
import { comerEnCasa, comerFuera, hayPlatos, porRehacer } from '../comida/servicios';
import { cambiarMenu } from '../compra/servicios';
import { avisosDe } from './dia';
import { bloqueInvitados, hojaAntesDeInvitados, leerInvitados, ponerMesa } from './invitados';

const REPITE: readonly (readonly [Repite, string])[] = [
  ['', 'Solo ese día'],
  ['semanal', 'Cada semana'],
  ['mensual', 'Cada mes'],
  ['anual', 'Cada año'],
];
const TIPOS: readonly (readonly [TipoEvento, string])[] = [
  ['otro', 'Otro'],
  ['entreno', 'Entreno'],
  ['trabajo', 'Trabajo'],
  ['cena-fuera', 'Comer o cenar fuera'],
  ['en-casa', 'Invitados en casa'],
  ['salud', 'Médico'],
];

const eventoDe = (id: string | undefined) => S.eventos.find(ev => ev.id === id);

/** The sheet of an event; of a new one, filled with what is already known of it, when there is none of that id. */
export function hojaEvento(id?: string, nuevo: Partial<Omit<Evento, 'id'>> = {}) {
  const guardado = eventoDe(id);
  const ev: Partial<Evento> = guardado ?? { fecha: V.diaSel || hoyISO(), hora: '19:00', ...nuevo };
  const puestos = avisosDe(ev);
  // One without a chip of its own would be lost on saving.
  const minutos = new Set([...ANTELACIONES.map(([antelacion]) => antelacion), ...puestos]);
  const apagados = S.avisos.eventos === false;
  const calla =
    porQueNoSuena() ||
    (apagados ? 'Ahora no sonará: los avisos de la agenda están apagados en Ajustes.' : '');
  const conInvitados = ev.tipo === 'en-casa';
  hoja(
    guardado?.que ?? 'Un evento nuevo',
    guardado ? 'Los cambios valen desde ya' : 'Con el aviso que quieras, o sin ninguno',
    html`
      <input type="hidden" id="ne-id" value="${esc(guardado?.id)}">
      <div class="campos de-dos">
        ${campoCuando('ne-fecha', 'Día', 'date', ev.fecha)}
        ${campoCuando('ne-hora', 'Hora', 'time', ev.hora)}
      </div>
      ${campoTexto('ne-que', 'Qué', ev.que, 'Entreno, cena con…')}
      ${campoTexto('ne-nota', 'Nota', ev.nota)}
      <section class="pila">
        <h3 class="grupo">Avisarme</h3>
        <div class="chips" id="ne-avisos" role="group" aria-label="Avisarme">
          ${[...minutos]
            .sort((a, b) => a - b)
            .map(n => chip(esc(textoAntelacion(n)), html`data-antes="${n}"`, puestos.includes(n)))}
        </div>
        <p class="hint">
          Puedes marcar varios: la cita del médico avisa la semana antes para pedir el día y otra vez media hora antes para salir. Sin ninguno marcado no te aviso de este. ${esc(calla)}
        </p>
      </section>
      <div id="ne-se-repite"${conInvitados && esc(' hidden')}>
        ${campoLista('ne-repite', 'Se repite', REPITE, ev.repite ?? '')}
      </div>
      ${campoLista('ne-tipo', 'Tipo', TIPOS, ev.tipo || 'otro')}
      <section class="pila" id="ne-invitados"${!conInvitados && esc(' hidden')}>
        ${bloqueInvitados(ev)}
      </section>
      ${botonGuardar(toque('guardar-evento'))}
    `,
  );
}

/** Guests come once, and have fields of their own. */
export function alCambiarTipo({ value }: HTMLInputElement) {
  for (const [id, oculto] of [
    ['ne-invitados', value !== 'en-casa'],
    ['ne-se-repite', value === 'en-casa'],
  ] as const) {
    const sitio = document.getElementById(id);
    if (sitio) sitio.hidden = oculto;
  }
}

function leerEvento(): Omit<Evento, 'id'> {
  const tipo = escrito('ne-tipo') as TipoEvento;
  const [fecha, hora] = [escrito('ne-fecha'), escrito('ne-hora')];
  const enCasa = tipo === 'en-casa';
  return {
    fecha,
    hora,
    que: escrito('ne-que'),
    nota: escrito('ne-nota'),
    tipo,
    repite: enCasa ? '' : (escrito('ne-repite') as Repite),
    avisos: marcados('ne-avisos', 'antes')
      .map(Number)
      .sort((a, b) => b - a),
    ...(enCasa && { invitados: leerInvitados(comidaDe(hora)) }),
  };
}

/** The meals that an event takes off the menu: its next one, and those of all days that have a menu already. */
function comidasFuera(ev: Omit<Evento, 'id'> | undefined): RefHueco[] {
  if (ev?.tipo !== 'cena-fuera') return [];
  const conMenu = Object.keys(S.plan).filter(dia => dia >= hoyISO() && caeEn(ev, dia));
  const dias = new Set([proximaVez(ev, hoyISO()), ...conMenu]);
  return [...dias].sort().map(iso => ({ iso, hueco: comidaDe(ev.hora) }));
}

/** Takes them off the menu; what was eaten or already out may hold what it cost, and stays. */
function quitarComidas(comidas: readonly RefHueco[]): string {
  const quitadas = comidas.filter(({ iso, hueco }) => {
    const celda = S.plan[iso]?.[hueco];
    return !celda?.comido && (!celda?.fuera || celda.porHabitual);
  });
  comerFuera(quitadas);
  return quitadas[0] ? `Apuntado. He quitado esa ${quitadas[0].hueco} del menú` : '';
}

/** A meal out that moves gives its old places back, unless something was noted of them. */
function devolverComidas(antes: readonly RefHueco[], ahora: readonly RefHueco[]) {
  const vuelven = antes.filter(({ iso, hueco }) => {
    const celda = S.plan[iso]?.[hueco];
    const sigue = ahora.some(otra => otra.iso === iso && otra.hueco === hueco);
    return !sigue && iso >= hoyISO() && celda?.fuera && Object.keys(celda).length === 1;
  });
  for (const { iso, hueco } of vuelven) comerEnCasa(iso, hueco);
}

const cambiar = <T>(etiqueta: string, cambio: () => T): T =>
  cambiarMenu(etiqueta, cambio, { claves: ['eventos', 'perfil'], secciones: ['cuidados'] });

function guardarEvento() {
  const datos = leerEvento();
  const { fecha, hora, que, invitados, avisos = [] } = datos;
  if (!que || !fecha) return grave(que ? '¿Qué día?' : '¿Qué es?', que ? 'ne-fecha' : 'ne-que');
  const viejo = eventoDe(escrito('ne-id'));
  const [antes, ahora] = [comidasFuera(viejo), comidasFuera(datos)];
  const { eventos } = S;
  const id = viejo?.id ?? idNuevo('e');
  const dicho = cambiar(viejo ? 'el evento' : 'el evento nuevo', () => {
    const nuevo: Evento = { ...viejo, invitados: undefined, ...datos, id };
    S.eventos = viejo ? S.eventos.map(ev => (ev.id === id ? nuevo : ev)) : [...S.eventos, nuevo];
    if (viejo?.invitados) ponerMesa(viejo.fecha, eventos);
    if (invitados) ponerMesa(fecha, eventos);
    const quitadas = quitarComidas(ahora);
    devolverComidas(antes, ahora);
    return quitadas;
  });
  cerrarHoja();
  if (invitados && fecha >= hoyISO()) return hojaAntesDeInvitados(fecha, invitados.hueco, invitados.n);
  const suena = hora && avisos.length ? cuantos(avisos.length, 'aviso', 'avisos') : 'sin avisos';
  toast(dicho || `${viejo ? 'Cambiado' : 'Apuntado'} · ${suena}`);
}

function borrarEvento({ id }: Ctx) {
  const viejo = eventoDe(id);
  cambiar('el evento', () => {
    const { eventos } = S;
    S.eventos = eventos.filter(ev => ev.id !== id);
    if (viejo?.invitados) ponerMesa(viejo.fecha, eventos);
  });
  // Who takes away today's weekly pill may mean today's alone.
  const dicho = viejo?.repite ? 'Borrado, con todas sus repeticiones' : 'Borrado';
  // The menu was made for all of them.
  const sobraMenu = !!viejo?.invitados && porRehacer(viejo.fecha).length > 0 && hayPlatos(viejo.fecha);
  toast(dicho, {
    conDeshacer: true,
    ...(sobraMenu && { boton: { accion: 'rehacer-dia', texto: 'Rehacer ese día', iso: viejo.fecha } }),
  });
}

export const accionesEvento: Acciones = {
  'nuevo-evento': () => hojaEvento(),
  'editar-evento': ({ id }) => hojaEvento(id),
  'guardar-evento': guardarEvento,
  'borrar-evento': borrarEvento,
};
