import {
  $,
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoDia,
  campoInterruptor,
  campoLista,
  campoNumero,
  campoTexto,
  comparte,
  escrito,
  hayCasa,
  hoja,
  numeroDe,
  plegable,
  toque,
  type Valor,
} from '../../cascara';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, enCampo, esc, num } from '../../nucleo/formato';
import { ordenados } from '../../nucleo/hogar/repostajes';
import { INTERVALOS, kmHoy, mesesDeItv, siguienteDe, TIPOS, tipoDeHito } from '../../nucleo/hogar/vehiculos';
import { type Html, html } from '../../nucleo/html';
import type { Hito, Vehiculo } from '../../nucleo/tipos/modulos';
import { concuerda, vehiculo } from './estado';

const OPCIONES = TIPOS.map(({ id, nombre }): Valor => [id, nombre]);
const oculto = (id: string, valor: unknown): Html =>
  html`<input type="hidden" id="${esc(id)}" value="${esc(valor)}">`;
/** An estimate only shows what to expect: what is not typed is not stored. */
const campoKm = (id: string, etiqueta: string, valor?: number | null, estimados?: number | null): Html =>
  campoNumero({
    id,
    etiqueta,
    entero: true,
    valor: valor || null,
    ejemplo: estimados ? `unos ${num(estimados)}` : '',
  });

const QUE_ES_DE_LA_CASA =
  'Los vehículos no se comparten enteros: se marcan uno a uno. Sin marcar, este coche no lo ve nadie más.';

export function hojaVehiculo(id = '') {
  const v = vehiculo(id);
  hoja(
    v?.nombre ?? 'Nuevo vehículo',
    v
      ? 'Los kilómetros de ahora los usa la app para avisarte por kilometraje.'
      : 'Con el nombre basta para empezar; lo demás se rellena cuando lo tengas a mano.',
    html`
      ${oculto('ve-id', v?.id)}
      ${campoTexto('ve-nombre', 'Nombre', v?.nombre, 'El coche')}
      <div class="campos">
        ${campoTexto('ve-marca', 'Marca', v?.marca)} ${campoTexto('ve-modelo', 'Modelo', v?.modelo)}
        ${campoNumero({ id: 've-anio', etiqueta: 'Año', valor: Number.parseInt(v?.anio ?? '', 10) || null, entero: true })}
        ${campoTexto('ve-matricula', 'Matrícula', v?.matricula)}
        ${campoKm('ve-km', 'Kilómetros hoy', v?.km)} ${campoDia('ve-kmfecha', 'Leídos el', v?.kmFecha || hoyISO())}
      </div>
      ${
        hayCasa() &&
        comparte('vehiculos') &&
        campoInterruptor('ve-compartido', !!v?.compartido, 'Este es de la casa', QUE_ES_DE_LA_CASA)
      }
      ${v && botonQuitar('Quitar este vehículo', toque('quitar-vehiculo', { id }))}
      ${botonGuardar(toque('guardar-vehiculo'))}
    `,
  );
}

/** What was done is noted on two sheets: by itself (`hi`), and with the next one (`hh`). */
export type HojaHito = 'hi' | 'hh';

const loQueCosto = (de: HojaHito, h?: Hito): Html =>
  html`
    <div class="campos">
      ${campoNumero({ id: `${de}-coste`, etiqueta: 'Coste (€)', valor: h?.coste || null, decimales: 2 })}
      ${campoTexto(`${de}-taller`, 'Taller', h?.taller)}
    </div>
    ${campoTexto(`${de}-nota`, 'Nota', h?.nota, 'Cambiadas las pastillas de delante')}
  `;

export function hojaHito(id: string | undefined, k?: string) {
  const v = vehiculo(id);
  if (!v) return;
  const h = v.hitos.find(uno => uno.id === k);
  hoja(
    h ? `${tipoDeHito(h.tipo).nombre}, del historial` : 'Apuntar algo hecho',
    `${v.nombre} · ${h ? fechaClara(h.fecha, hoyISO(), { larga: true }) : 'lo que ya está pasado'}`,
    html`
      ${oculto('hi-v', v.id)} ${oculto('hi-id', h?.id)}
      ${campoLista('hi-tipo', 'Qué', OPCIONES, h?.tipo ?? 'revision')}
      <div class="campos">
        ${campoDia('hi-fecha', 'Cuándo', h?.fecha)}
        ${campoKm('hi-km', 'Km', h?.km, h ? null : kmHoy(v, hoyISO()))}
      </div>
      ${loQueCosto('hi', h)}
      ${h && botonQuitar('Quitar del historial', toque('quitar-hito', { id: v.id, k: h.id }))}
      ${botonGuardar(toque('guardar-hito'))}
    `,
  );
}

/** When the next one would be, from the day and the kilometres of this one. */
export function propuesta(v: Vehiculo, tipo: string, fecha: string, km: number | null) {
  const siguiente = siguienteDe(tipo, { fecha, km: km || kmHoy(v, fecha || hoyISO()), v, hoy: hoyISO() });
  return { fecha: siguiente.fecha ?? '', km: siguiente.km };
}

function cadaCuanto(v: Vehiculo, tipo: string): string {
  const meses = tipo === 'itv' ? mesesDeItv(v, hoyISO()) : INTERVALOS[tipo]?.meses;
  if (!meses) return 'De esto no hay un «cada cuánto», así que si no toca otra vez, déjalo vacío y ya está.';
  const plazo = meses % 12 ? cuantos(meses, 'mes', 'meses') : meses === 12 ? 'un año' : `${meses / 12} años`;
  return tipo === 'itv' && Number(v.anio)
    ? `Te lo he puesto a ${plazo} — es lo que le toca a un coche de ${v.anio}. Cámbialo si en el taller te dijeron otra cosa.`
    : `Te lo he puesto a ${plazo}, que es lo normal. Cámbialo si en el taller te dijeron otra cosa.`;
}

export function hojaHecho(id: string | undefined, tipo = '') {
  const v = vehiculo(id);
  if (!v) return;
  const [hoy, ahora] = [hoyISO(), v.proximos.find(p => p.tipo === tipo)];
  const antes = ahora?.aviso || 30;
  const siguiente = propuesta(v, tipo, hoy, null);
  hoja(
    `${tipoDeHito(tipo).nombre}, ${concuerda('hech', tipo)}`,
    `${v.nombre} · lo apunto y muevo la próxima`,
    html`
      ${oculto('hh-v', v.id)} ${oculto('hh-tipo', tipo)} ${oculto('hh-aviso', antes)}
      <div class="campos">
        ${campoDia('hh-fecha', '¿Qué día fue?')} ${campoKm('hh-km', 'Km', null, kmHoy(v, hoy))}
      </div>
      <section
        class="card"
        id="hh-siguiente"
        data-fecha="${esc(siguiente.fecha)}"
        data-km="${esc(enCampo(siguiente.km))}"
      >
        <h3>¿Y cuándo toca la próxima?</h3>
        <div class="campos">
          ${campoCuando('hh-sig-fecha', 'Fecha', 'date', siguiente.fecha)}
          ${campoKm('hh-sig-km', 'O a los… km', siguiente.km)}
        </div>
        <p class="hint">${esc(cadaCuanto(v, tipo))}</p>
        ${
          ahora &&
          html`
            <p class="hint">
              Te avisaré con ${esc(cuantos(antes, 'día', 'días'))} de antelación, como hasta ahora. Eso se cambia en «Lo que viene».
            </p>
          `
        }
      </section>
      ${plegable({ clave: 'hh-mas', etiqueta: 'Lo que costó, el taller y una nota', html: loQueCosto('hh') })}
      ${botonQuitar('Esto ya no me toca más', toque('quitar-proximo', { id: v.id, k: tipo }))}
      ${botonGuardar(toque('guardar-hecho'), 'Hecho, y la próxima apuntada')}
    `,
  );
}

/** A proposal that nobody touched follows the day and the kilometres typed. */
export function seguirPropuesta() {
  const [v, caja] = [vehiculo(escrito('hh-v')), $('#hh-siguiente')];
  if (!v || !caja) return;
  const { fecha, km: meta } = propuesta(v, escrito('hh-tipo'), escrito('hh-fecha'), numeroDe('hh-km'));
  const nueva = { fecha, km: enCampo(meta) };
  for (const cual of ['fecha', 'km'] as const) {
    const campo = $<HTMLInputElement>(`#hh-sig-${cual}`);
    if (campo && campo.value === caja.dataset[cual]) campo.value = nueva[cual];
    caja.dataset[cual] = nueva[cual];
  }
}

export function hojaProximo(id: string | undefined, k?: string) {
  const v = vehiculo(id);
  if (!v) return;
  const p = v.proximos.find(({ tipo }) => tipo === k);
  hoja(
    p ? `${tipoDeHito(p.tipo).nombre}, ¿cuándo toca?` : 'Lo que toca',
    `${v.nombre} · por fecha, por kilómetros o por las dos`,
    html`
      ${oculto('px-v', v.id)}
      ${campoLista('px-tipo', 'Qué', OPCIONES, p?.tipo ?? 'itv')}
      <div class="campos">
        ${campoCuando('px-fecha', 'Fecha', 'date', p?.fecha)} ${campoKm('px-km', 'O a los… km', p?.km)}
      </div>
      ${campoNumero({ id: 'px-aviso', etiqueta: 'Avisarme con (días)', entero: true, valor: p?.aviso ?? 30 })}
      <p class="hint">
        Si pones las dos cosas, manda la que llegue antes — que es lo que hace el taller. Para avisarte por kilómetros la app necesita dos lecturas separadas; hasta entonces solo sabrá decirte si ya te pasaste.
      </p>
      ${p && botonQuitar('Quitarlo', toque('quitar-proximo', { id: v.id, k: p.tipo }))}
      ${botonGuardar(toque('guardar-proximo'))}
    `,
  );
}

const QUE_ES_LLENO = `Es lo que hace que se pueda saber el consumo: los litros que echas son justo los que gastaste desde el último lleno. Si lo dejas a medias los litros no se pierden —se suman al próximo lleno—, pero de este repostaje no sale un consumo.`;

interface DeUnCargo {
  movId?: string;
  cents?: number;
  fecha?: string;
  rid?: string;
}
export function hojaRepostaje(id: string | undefined, { movId, cents, fecha, rid }: DeUnCargo = {}) {
  const v = vehiculo(id);
  if (!v) return;
  const r = v.repostajes?.find(uno => uno.id === rid);
  const antes = ordenados(v).findLast(({ km }) => km > 0);
  const importe = r?.cents || cents;
  hoja(
    r ? 'Ese repostaje' : 'He repostado',
    v.nombre,
    html`
      ${oculto('re-v', v.id)} ${oculto('re-id', r?.id)} ${oculto('re-mov', r?.movId ?? movId)}
      <div class="campos">
        ${campoNumero({ id: 're-litros', etiqueta: 'Litros', valor: r?.litros || null })}
        ${campoNumero({ id: 're-eur', etiqueta: 'Euros', valor: importe ? importe / 100 : null, decimales: 2 })}
        ${campoKm('re-km', 'Kilómetros', r?.km, r ? null : kmHoy(v, hoyISO()))}
        ${campoDia('re-fecha', 'Cuándo', r?.fecha ?? fecha)}
      </div>
      ${campoInterruptor('re-lleno', r?.lleno ?? true, 'He llenado el depósito', QUE_ES_LLENO)}
      ${
        !r && movId
          ? html`
            <p class="hint">
              El importe viene del extracto, así que no hace falta que lo escribas. Solo los litros y los kilómetros.
            </p>
          `
          : antes &&
            html`
              <p class="hint">
                La última vez ibas por ${num(antes.km)} km, el ${esc(fechaClara(antes.fecha))}.
              </p>
            `
      }
      ${campoTexto('re-donde', 'Gasolinera', r?.donde, 'La de la salida 12')}
      ${r && botonQuitar('Quitar este repostaje', toque('quitar-repostaje', { id: v.id, k: r.id }))}
      ${botonGuardar(toque('guardar-repostaje'))}
    `,
  );
}
