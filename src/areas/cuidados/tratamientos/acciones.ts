// The sheet of a treatment, and what changes one.

import {
  type Acciones,
  boton,
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoCuando,
  campoInterruptor,
  campoTexto,
  cerrarHoja,
  chip,
  encendido,
  escrito,
  grave,
  guardar,
  hoja,
  icoSeguro,
  invalidar,
  marcados,
  mutar,
  quitarToast,
  S,
  toast,
  toque,
} from '../../../cascara';
import { fechaClara, hoyISO, sumaDias } from '../../../nucleo/fechas';
import { cuantos, esc } from '../../../nucleo/formato';
import { html } from '../../../nucleo/html';
import { idNuevo } from '../../../nucleo/ids';
import { alternarToma, mudarTomas } from '../../../nucleo/salud/botiquin';
import { MOMENTOS_SUPL, momentoSupl } from '../../../nucleo/salud/tomas';
import type { Tratamiento } from '../../../nucleo/tipos/cuidados';
import { porQueNoSuena } from '../../avisos/servicios';
import { SECCIONES } from '../botiquin/acciones';
import { botiquin, tratamientoDe } from '../botiquin/estado';
import { cuandoToca, diaDeLaNoche } from '../tomas';

const DE_FABRICA = ['desayuno', 'cena'];

export function hojaTratamiento(id?: string) {
  const hoy = hoyISO();
  const t = tratamientoDe(id);
  const puestos = t?.momentos ?? DE_FABRICA;
  hoja(
    t?.que ?? 'Un tratamiento',
    'Lo que dice el prospecto: cuántas veces al día y hasta cuándo.',
    html`
      <input type="hidden" id="tr-id" value="${esc(t?.id)}">
      ${campoTexto('tr-que', 'Qué es', t?.que, 'Lo que pone la receta')}
      <section class="pila">
        <h3 class="grupo">Cuándo se toma</h3>
        <div class="chips" id="tr-momentos" role="group" aria-label="Cuándo se toma">
          ${MOMENTOS_SUPL.map(m =>
            chip(
              html`${icoSeguro(m.icono, { tam: 16 })}${esc(m.corto)} · ${esc(m.hora)}`,
              html`data-momento="${esc(m.id)}"`,
              puestos.includes(m.id),
            ),
          )}
        </div>
        <p class="hint">
          Se pide todos los días. Lo que se toma un día a la semana apúntalo en la agenda, con «Se repite».
        </p>
      </section>
      <div class="campos de-dos">
        ${campoCuando('tr-desde', 'Desde', 'date', t?.desde ?? hoy)}
        ${campoCuando('tr-hasta', 'Hasta (incluido)', 'date', t?.hasta)}
      </div>
      <p class="hint">Sin «hasta» es abierto —lo de la tensión, por ejemplo— y no se archiva solo.</p>
      ${campoInterruptor(
        'tr-aviso',
        !!t?.aviso,
        'Avisarme a cada toma',
        `Una notificación por momento con lo que falte, como los suplementos. ${porQueNoSuena()}`,
      )}
      ${campoTexto('tr-notas', 'Nota', t?.notas, 'Con comida, sin alcohol…')}
      ${
        t &&
        html`
          ${
            !t.archivado &&
            t.desde <= hoy &&
            boton('Darlo por acabado', toque('archivar-tratamiento', { id: t.id }), { clase: 'mini suave' })
          }
          ${botonQuitar('Borrarlo', toque('quitar-tratamiento', { id: t.id }))}
        `
      }
      ${botonGuardar(toque('guardar-tratamiento'))}
    `,
  );
}

const cambiar = (etiqueta: string, tratamientos: (antes: Tratamiento[]) => Tratamiento[]) =>
  mutar(etiqueta, ['botiquin'], SECCIONES, () => {
    S.botiquin = { ...botiquin(), tratamientos: tratamientos(botiquin().tratamientos) };
  });

const leer = () => ({
  que: escrito('tr-que'),
  momentos: marcados('tr-momentos', 'momento'),
  desde: escrito('tr-desde'),
  hasta: escrito('tr-hasta'),
  notas: escrito('tr-notas'),
  aviso: encendido('tr-aviso'),
});

function pega({
  que,
  momentos,
  desde,
  hasta,
}: ReturnType<typeof leer>): Parameters<typeof grave> | undefined {
  if (!que) return ['¿Qué es?', 'tr-que'];
  if (!momentos.length) return ['¿Cuándo se toma?', 'tr-momentos'];
  if (!desde) return ['¿Desde cuándo?', 'tr-desde'];
  return hasta && hasta < desde ? ['Acaba antes de empezar', 'tr-hasta'] : undefined;
}

function guardarTratamiento() {
  const datos = leer();
  const falta = pega(datos);
  if (falta) return grave(...falta);
  const { que, momentos, hasta } = datos;
  const viejo = tratamientoDe(escrito('tr-id'));
  cambiar(viejo ? 'el tratamiento' : 'apuntar un tratamiento', todos => {
    if (!viejo) return [...todos, { id: idNuevo('tr'), ...datos, hecho: {} }];
    const { archivado, ...resto } = viejo;
    const acabado = archivado && !!hasta && (hasta === viejo.hasta || hasta < hoyISO());
    const hecho = mudarTomas(viejo, diaDeLaNoche(), momentos);
    return todos.map(t => (t === viejo ? { ...resto, ...datos, hecho, ...(acabado && { archivado }) } : t));
  });
  cerrarHoja();
  const tomas = `${cuantos(momentos.length, 'toma', 'tomas')} al día`;
  toast(`${que}: ${hasta ? `hasta el ${fechaClara(hasta)}, ` : ''}${tomas}`, { conDeshacer: true });
}

function archivar({ id }: Ctx) {
  const hoy = hoyISO();
  const t = tratamientoDe(id);
  // One that has not begun yet has nothing to end.
  if (!t || t.desde > hoy) return;
  const hasta = t.hasta && t.hasta <= hoy ? t.hasta : hoy;
  cambiar('acabar el tratamiento', todos =>
    todos.map(otro => (otro === t ? { ...t, hasta, archivado: true } : otro)),
  );
  cerrarHoja();
  toast(`${t.que}: acabado`, { conDeshacer: true });
}

function quitar({ id }: Ctx) {
  const t = tratamientoDe(id);
  if (!t) return;
  cambiar('borrar el tratamiento', todos => todos.filter(otro => otro !== t));
  cerrarHoja();
  toast(`${t.que}: borrado`, { conDeshacer: true });
}

/** Ticked longer ahead than this, it may well be yesterday's that was taken: today's would be forgotten. */
const ANTES = 3 * 60 * 60_000;

function marcarToma({ id, k = '', iso = hoyISO() }: Ctx) {
  const t = tratamientoDe(id);
  if (!t || !k) return;
  t.hecho = alternarToma(t.hecho, iso, k);
  guardar();
  invalidar(...SECCIONES);
  // What still says that it was taken is no longer so.
  if (!t.hecho[iso]?.includes(k)) return quitarToast();
  const { hora } = momentoSupl(k);
  if (cuandoToca(iso, k, hora) - Date.now() < ANTES) return;
  const ayer = sumaDias(iso, -1);
  const faltaAyer = ayer >= t.desde && !t.hecho[ayer]?.includes(k);
  toast(`${t.que}: tomada la de hoy a las ${hora}`, {
    ...(faltaAyer && { boton: { accion: 'toma-de-ayer', texto: 'Era la de ayer', id, h: k, iso } }),
  });
}

function eraLaDeAyer({ id, h = '', iso = '' }: Ctx) {
  const t = tratamientoDe(id);
  if (!t?.hecho[iso]?.includes(h)) return;
  t.hecho = alternarToma(alternarToma(t.hecho, iso, h), sumaDias(iso, -1), h);
  guardar();
  invalidar(...SECCIONES);
  toast(`${t.que}: apuntada en la de ayer`);
}

export const accionesTratamientos: Acciones = {
  'nuevo-tratamiento': () => hojaTratamiento(),
  'ver-tratamiento': ({ id }) => hojaTratamiento(id),
  'guardar-tratamiento': guardarTratamiento,
  'archivar-tratamiento': archivar,
  'quitar-tratamiento': quitar,
  'toma-trat': marcarToma,
  'toma-de-ayer': eraLaDeAyer,
};
