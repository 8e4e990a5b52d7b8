import {
  type Acciones,
  boton,
  cerrarHoja,
  fila,
  grave,
  guardar,
  hoja,
  invalidar,
  modulo,
  mutar,
  type Repintable,
  recordar,
  toast,
  toque,
  V,
} from '../../cascara';
import { deUnaEnUna } from '../../nucleo/deUnaEnUna';
import { enlaceSeguro } from '../../nucleo/enlaces';
import { aISOMadrid, cuando, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { anotar, mensajeDe } from '../../nucleo/registro';
import { deStrava, fundirStrava, parcialesDe } from '../../nucleo/salud/strava';
import { enApp, movil } from '../../plataforma';
import { depStrava } from '../deporte/servicios';
import * as red from './red';
import { SECCIONES_SALIDAS } from './traer';

const AJUSTES: readonly Repintable[] = ['hoy', 'aj-salud', 'mod-cuerpo'];
const MEDIA_HORA = 30 * 60_000;
const DIAS_PRIMERA = 42;

/** Null while the answer is on its way. */
export function stravaDisponible(): boolean | null {
  if (V.stravaHay === undefined) {
    V.stravaHay = null;
    void red.disponible().then(si => {
      V.stravaHay = si;
      invalidar('aj-salud');
    });
  }
  return V.stravaHay;
}

const pasada = deUnaEnUna(traer);

/** Brings what is new; it never fails. What goes wrong stays in `aviso` until the next success. */
export async function refrescarStrava(forzar = false): Promise<void> {
  const { on, visto } = depStrava();
  if (!modulo('deporte') || !on || !red.configurado()) return;
  const reciente = !!visto && Date.now() - Date.parse(visto) < MEDIA_HORA;
  if (forzar || !(reciente || pasada.enMarcha())) await pasada();
}

function avisar(aviso: string, sigue = true) {
  Object.assign(depStrava(), { aviso, on: sigue });
  guardar();
  invalidar('mod-cuerpo', 'aj-salud');
}

async function traer() {
  try {
    const { on, visto } = depStrava();
    // Disconnected while it waited for the pass before it.
    if (!on) return;
    const desde = sumaDias(visto ? visto.slice(0, 10) : hoyISO(), visto ? -7 : -DIAS_PRIMERA);
    const dicho = await red.actividades(desde);
    // Disconnected while it answered.
    if (!depStrava().on) return;
    if (!dicho.ok) {
      if (dicho.motivo !== 'sin-permiso') throw new red.FalloStrava(dicho.motivo || 'sin respuesta');
      avisar('Strava ya no da permiso: vuelve a conectar', false);
      return;
    }
    const nuevas = (dicho.sesiones ?? []).flatMap(una => deStrava(una) ?? []);
    const faltan = fundirStrava(depStrava().sesiones, nuevas)
      .lista.filter(s => s.tipo === 'correr' && !s.tramos && (s.km ?? 0) >= 1 && !s.origen)
      .slice(0, 10)
      .flatMap(({ stravaId }) => stravaId ?? []);
    const detallado = faltan.length ? await red.actividades(desde, faltan).catch(() => null) : null;
    const detalles = detallado?.detalles ?? {};
    const strava = depStrava();
    if (!strava.on) return;
    // Files may have been brought meanwhile: the list as it stands now.
    strava.sesiones = fundirStrava(strava.sesiones, nuevas).lista.map(s => {
      const detalle = s.stravaId && Object.hasOwn(detalles, s.stravaId) ? detalles[s.stravaId] : undefined;
      const tramos = parcialesDe(detalle?.tramos);
      return tramos ? { ...s, tramos, kcal: s.kcal ?? detalle?.kcal ?? null } : s;
    });
    Object.assign(strava, {
      atleta: dicho.atleta ?? strava.atleta,
      visto: new Date().toISOString(),
      aviso: '',
    });
    guardar();
    invalidar(...SECCIONES_SALIDAS);
  } catch (error) {
    anotar('strava', error);
    if (!depStrava().on) return;
    avisar(
      error instanceof red.FalloStrava && error.codigo === 'sin-montar'
        ? 'Este despliegue no tiene Strava montado'
        : `Strava no ha contestado: ${mensajeDe(error).slice(0, 60)}`,
    );
  }
}

const filaStrava = (detalle: Html, botones: Html): Html =>
  fila(esc('Strava'), { detalle, bajo: html`<div class="acciones">${botones}</div>` });

/** How Strava is connected, as a row of the settings. */
export function tarjetaStrava(): Html {
  const { on, atleta, visto, sesiones, aviso } = depStrava();
  if (on) {
    const partes = [
      `Conectado${atleta?.nombre ? ` como ${atleta.nombre}` : ''}`,
      visto ? `visto ${cuando(aISOMadrid(Date.parse(visto)))}` : 'sin traer todavía',
      cuantos(sesiones.length, 'salida', 'salidas'),
      aviso,
    ];
    return filaStrava(
      esc(partes.filter(Boolean).join(' · ')),
      html`
        ${boton('Traer ahora', toque('strava-traer'), { clase: 'mini suave' })} ${boton('Desconectar', toque('strava-olvidar'), { clase: 'mini ghost' })}
      `,
    );
  }
  // Without a word, runs would just stop coming.
  const pasa = aviso && html`<span class="urge">${esc(aviso)}.</span> `;
  if (red.configurado() && stravaDisponible())
    return filaStrava(
      html`
        ${pasa}Trae tus salidas con los parciales por kilómetro, el desnivel y el pulso: así las series se juzgan tramo a tramo
      `,
      boton('Conectar con Strava', toque('strava-conectar'), { clase: 'mini suave' }),
    );
  return filaStrava(
    html`
      ${pasa}La API de Strava es de pago desde 2026 y aquí no se paga. Lo que se quería de ella —los parciales por kilómetro— se trae gratis con el <b>GPX de cada salida</b>, en Salud → Cuerpo → Correr → «Traer una salida».
    `,
    boton('Ir a traer una salida', toque('ir-traer-salida'), { clase: 'mini suave' }),
  );
}

async function abrirFuera(url: string) {
  if (enApp() && movil.lanzador) await movil.lanzador.openUrl({ url });
  else window.open(url, '_blank', 'noopener');
}

async function conectar() {
  toast('Pidiendo permiso a Strava…');
  try {
    const url = enlaceSeguro((await red.conectar(red.nuevoEstado())).enlace);
    if (!url) throw new Error('Strava no ha dado el enlace');
    await abrirFuera(url);
    hoja(
      'Termina en Strava',
      'Autoriza a Olva allí y vuelve',
      html`
        <p>
          Se te ha abierto Strava en el navegador. Deja marcado «Ver los datos de tus actividades», autoriza y vuelve aquí.
        </p>
        <p class="hint">
          Si no se ha abierto, <a href="${esc(url)}" target="_blank" rel="noopener">toca aquí</a>.
        </p>
        ${boton('Ya he terminado', toque('strava-terminado'), { clase: 'ancho' })}
      `,
    );
  } catch (error) {
    anotar('strava:conectar', error);
    grave(
      error instanceof red.FalloStrava && error.codigo === 'sin-montar'
        ? 'Este despliegue no tiene Strava montado'
        : `No he podido empezar: ${mensajeDe(error)}`,
    );
  }
}

async function terminado() {
  try {
    const { conectado, atleta = null } = await red.estado();
    if (conectado !== true) {
      toast('Todavía no me llega el permiso. Termina en Strava y vuelve a tocar.');
      return;
    }
    mutar('conectar Strava', ['deporte'], AJUSTES, () => {
      Object.assign(depStrava(), { on: true, atleta, aviso: '' });
    });
    cerrarHoja();
    toast(`Strava conectado${atleta?.nombre ? ` como ${atleta.nombre}` : ''}: trayendo las salidas…`);
    await refrescarStrava(true);
    invalidar('aj-salud');
  } catch (error) {
    anotar('strava:terminado', error);
    grave(`No he podido comprobarlo: ${mensajeDe(error)}`);
  }
}

async function traerAhora() {
  toast('Trayendo de Strava…');
  await refrescarStrava(true);
  invalidar('aj-salud');
  const { on, aviso, sesiones } = depStrava();
  // Disconnected while it waited: that has its own toast, which offers to undo it.
  if (!on && !aviso) return;
  toast(aviso || `${cuantos(sesiones.length, 'salida', 'salidas')} de Strava`, { grave: !!aviso });
}

async function olvidar() {
  // At once: what a refresh brings from now on is not wanted.
  const paso = recordar('desconectar Strava', ['deporte'], AJUSTES);
  Object.assign(depStrava(), { on: false, atleta: null, aviso: '' });
  guardar();
  invalidar(...AJUSTES);
  const dicho = await red.olvidar().catch(error => {
    anotar('strava:olvidar', error);
    return null;
  });
  toast(
    (dicho?.revocado === false && dicho.mensaje) || 'Strava desconectado; las salidas ya traídas se quedan',
    { conDeshacer: paso },
  );
}

export const accionesStrava: Acciones = {
  'strava-conectar': conectar,
  'strava-terminado': terminado,
  'strava-traer': traerAhora,
  'strava-olvidar': olvidar,
};
