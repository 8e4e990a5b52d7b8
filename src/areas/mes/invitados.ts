// Guests at home: who comes and what they cannot eat, the table of that date, and what to do before they arrive.

import {
  $,
  $$,
  type Acciones,
  boton,
  type Ctx,
  campoLista,
  campoNumero,
  cerrarHoja,
  chip,
  comparte,
  D,
  escrito,
  filaCasilla,
  type Grupo,
  grave,
  hoja,
  icoSeguro,
  lista,
  marcados,
  mutar,
  numeroDe,
  S,
  toast,
  toque,
} from '../../cascara';
import { visitaDe } from '../../nucleo/agenda/eventos';
import { ALERGENOS, combinaDietas, DIETAS, ET_DIETA, unionVetos } from '../../nucleo/comida/dieta';
import { comensalesDe } from '../../nucleo/comida/raciones';
import { difDias, fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, mayuscula } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { mismo } from '../../nucleo/nube/fusion';
import type { Evento, Invitados, Tarea } from '../../nucleo/tipos/casa';
import type { Alergeno, Dieta } from '../../nucleo/tipos/comida';
import {
  ajustarFijados,
  comensales,
  comensalesDelDia,
  hayPlatos,
  notaMesa,
  notaVetosDia,
} from '../comida/servicios';
import { estadoTarea, frecDe, hechaEl, moverTarea } from '../tareas/servicios';

/** The empty text stands for eating everything. */
const DIETAS_DE_INVITADOS = DIETAS.map(dieta => (dieta === 'todo' ? '' : dieta)).map(
  dieta => [dieta, mayuscula(ET_DIETA[dieta])] as const,
);

export function bloqueInvitados({ invitados }: Partial<Pick<Evento, 'invitados'>>): Html {
  const { n = 2, alergias = [], dieta = '', personas = [] } = invitados ?? {};
  const conocidas = S.cumples.personas;
  return html`
    <h3 class="grupo">Quién viene</h3>
    ${campoNumero({ id: 'ne-cuantos', etiqueta: 'Cuántos vienen', valor: n, entero: true })}
    ${
      conocidas.length > 0 &&
      html`
        <div class="chips" id="ne-personas" role="group" aria-label="Quién viene">
          ${conocidas.map(({ id, nombre }) =>
            chip(esc(nombre), html`data-persona="${esc(id)}"`, personas.includes(id)),
          )}
        </div>
        <p class="hint">
          Los de tus cumpleaños. Tocar a alguien trae lo que no come, si lo apuntaste en su ficha.
        </p>
      `
    }
    <h4>Lo que no pueden comer</h4>
    <div class="chips" id="ne-alergias" role="group" aria-label="Lo que no pueden comer">
      ${ALERGENOS.map(({ id, nombre }) =>
        chip(esc(nombre), html`data-alergia="${esc(id)}"`, alergias.includes(id)),
      )}
    </div>
    ${campoLista('ne-dieta', 'Dieta de quien viene', DIETAS_DE_INVITADOS, dieta)}
    <p class="hint">
      Ese día se cocina para todos y ningún plato lleva lo marcado. Al guardar te ofrezco rehacer el menú y adelantar la limpieza a la víspera.
    </p>
  `;
}

export const leerInvitados = (hueco: Invitados['hueco']): Invitados => ({
  n: comensalesDe(numeroDe('ne-cuantos')),
  alergias: marcados('ne-alergias', 'alergia') as Alergeno[],
  dieta: escrito('ne-dieta') as Dieta,
  personas: marcados('ne-personas', 'persona'),
  hueco,
});

/**
 * Sets the table of a date for all its guests; as always, when nobody comes any more. Those invited from another phone of
 * the home show in what the events of this one, as they were `antes`, do not tell: more places, or what they cannot eat.
 * That stays, and so do they. The caller saves.
 */
export function ponerMesa(fecha: string, antes: readonly Evento[]) {
  const visita = visitaDe(S.eventos, fecha);
  const { [fecha]: sitios = 0, ...comensalesDia } = S.perfil.comensalesDia ?? {};
  const { [fecha]: puestos, ...vetosDia } = S.perfil.vetosDia ?? {};
  const ajenos = mismo(puestos, visitaDe(antes, fecha)?.vetos ?? undefined) ? undefined : puestos;
  const alergias = unionVetos(ajenos?.alergias, visita?.vetos?.alergias);
  const dieta = combinaDietas(ajenos?.dieta, visita?.vetos?.dieta);
  const somosCon = (n = 0) => comensalesDe(comensales() + n);
  const sonMas = comparte('menu') && sitios > somosCon(visitaDe(antes, fecha)?.n);
  if (visita) comensalesDia[fecha] = Math.max(somosCon(visita.n), sonMas ? sitios : 0);
  else if (sitios && (ajenos || sonMas)) comensalesDia[fecha] = sitios;
  if (ajenos || visita?.vetos) vetosDia[fecha] = { alergias, dieta };
  Object.assign(S.perfil, { comensalesDia, vetosDia });
  ajustarFijados([fecha]);
}

/** Who comes brings along what they cannot eat. Somebody else may share it: it stays when they do not come. */
function elegirPersona(id: string, boton: HTMLElement) {
  const persona = S.cumples.personas.find(una => una.id === id);
  if (!persona || boton.getAttribute('aria-pressed') !== 'true') return;
  for (const alergeno of $$('#ne-alergias [data-alergia]'))
    if (persona.alergias?.includes(alergeno.dataset.alergia!)) alergeno.setAttribute('aria-pressed', 'true');
  const dieta = $<HTMLSelectElement>('#ne-dieta');
  if (dieta) dieta.value = combinaDietas(dieta.value as Dieta, persona.dieta as Dieta);
}

const visperaDe = (fecha: string): string => {
  const [vispera, hoy] = [sumaDias(fecha, -1), hoyISO()];
  return vispera > hoy ? vispera : hoy;
};

/**
 * What can wait until the day before the guests come, or be done by then. What is due earlier in the week may find no room
 * in its days; with a whole cycle from now in between it comes round again.
 */
function limpiezaDe(fecha: string, vispera: string): Tarea[] {
  const hoy = hoyISO();
  if (fecha <= hoy) return [];
  return D.tareas.tareas.filter(t => {
    const { vence } = estadoTarea(t);
    if (!t.antes_de_invitados || !vence || hechaEl(t.id, vispera)) return false;
    return difDias(vence < hoy ? hoy : vence, vispera) < frecDe(t.id);
  });
}

export function hojaAntesDeInvitados(fecha: string, hueco: Invitados['hueco'], n: number) {
  const vispera = visperaDe(fecha);
  const esHoy = vispera === hoyISO();
  const tareas = limpiezaDe(fecha, vispera);
  const dia = fechaClara(fecha);
  hoja(
    `${cuantos(n, 'invitado', 'invitados')} el ${dia}`,
    `${notaMesa(fecha) || `Ese día coméis ${comensalesDelDia(fecha)}`}${notaVetosDia(fecha)}.`,
    html`
      ${
        hayPlatos(fecha) &&
        html`
          <section class="pila">
            <p class="hint">
              El ${esc(hueco === 'comida' ? 'menú del mediodía' : 'menú de la cena')} de ese día se hizo sin contar con ellos. Puedo rehacer el día entero respetando lo que no comen.
            </p>
            ${boton(`Rehacer el menú del ${dia}`, toque('rehacer-dia', { iso: fecha, k: tareas.length ? 'sigue' : undefined }), { clase: 'ancho' })}
          </section>
        `
      }
      ${
        tareas.length > 0 &&
        html`
          <section class="pila" id="ev-limpieza">
            <h3 class="grupo">Y la casa, ${esc(esHoy ? 'hoy' : `el ${fechaClara(vispera)}`)}</h3>
            ${lista(
              tareas.map(({ id, nombre, minutos, icono }) =>
                filaCasilla(
                  html`data-id="${esc(id)}"`,
                  true,
                  nombre,
                  `${minutos} min`,
                  icoSeguro(icono, { tam: 20 }),
                ),
              ),
            )}
            ${boton(`Adelantarlas ${esHoy ? 'a hoy' : `al ${fechaClara(vispera)}`}`, toque('adelantar-tareas-ok', { iso: vispera }), { clase: 'suave ancho' })}
            <p class="hint">
              Se mueven a ese día sin contar como hechas; lo demás de la casa sigue como estaba.
            </p>
          </section>
        `
      }
      ${boton('Con eso basta', html`data-cerrar-hoja`, { clase: 'ghost ancho' })}
    `,
  );
}

function adelantarTareas({ iso = '' }: Ctx) {
  const ids = marcados('ev-limpieza', 'id');
  if (!ids.length) return grave('No has marcado ninguna', 'ev-limpieza');
  mutar('adelantar la limpieza', ['tareas', 'cadenas', 'pospuestas'], ['hoy', 'casa', 'agenda'], () => {
    for (const id of ids) moverTarea(id, iso);
  });
  cerrarHoja();
  toast(`${cuantos(ids.length, 'tarea movida', 'tareas movidas')} al ${fechaClara(iso)}`, {
    conDeshacer: true,
  });
}

export const gruposInvitados: readonly Grupo[] = [
  { caja: 'ne-alergias', atributo: 'data-alergia', varios: true },
  { caja: 'ne-personas', atributo: 'data-persona', varios: true, al: elegirPersona },
  { caja: 'ev-limpieza', atributo: 'data-id', varios: true },
];
export const accionesInvitados: Acciones = {
  'adelantar-tareas-ok': adelantarTareas,
};
