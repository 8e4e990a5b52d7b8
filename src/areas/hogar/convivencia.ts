// "La casa": who lives here, what is shared, and who does what.

import {
  boton,
  comparte,
  fila,
  filaInterruptor,
  hayCasa,
  hoja,
  lista,
  miembros,
  pon,
  S,
  toque,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { MESES } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { ARRANQUES, DOMINIOS } from '../../nucleo/nube/hogar';
import type { Miembro } from '../../nucleo/tipos/hogar';
import { boteSinSitio, disponible } from '../cuenta/servicios';
import { yo } from './personas';
import { bloqueRamitas } from './ramitas';
import { bloqueBalance } from './reparto';

const ICO_DOMINIO: Readonly<Record<string, string>> = {
  tareas: 'casa',
  compra: 'compra',
  menu: 'comida',
  cuidados: 'hoja',
  bote: 'ahorro',
  vehiculos: 'coche',
  ramitas: 'hoja',
};

function dondeSeEntra(): string {
  const hay = disponible();
  return hay.ok ? 'Se hace en «Todo», arriba.' : hay.motivo;
}

const sinHogar = (): Html =>
  S.cuenta
    ? vacio(
        'gente',
        'Todavía no hay casa compartida',
        html`
          Una casa compartida sincroniza solo lo que enciendas con quien viva contigo: de fábrica, las tareas y nada más. Tu salud, tu diario y tu dinero no entran en ella ni con todo encendido.
        `,
        html`
          <div class="pila">
            ${boton('Crear una casa compartida', toque('crear-hogar'), { clase: 'ancho' })}
            ${boton('Entrar con un código', toque('unirse-hogar'), { clase: 'suave ancho' })}
          </div>
        `,
      )
    : vacio(
        'gente',
        'Todavía no hay casa compartida',
        html`
          Hace falta entrar con una cuenta, que es lo que identifica a cada uno. ${esc(dondeSeEntra())} Sin cuenta la app funciona igual, solo que para uno.
        `,
      );

function desdeCuando({ desde }: Miembro): string {
  const [, anio, mes] = /^(\d{4})-(\d{2})/.exec(desde ?? '') ?? [];
  const nombre = MESES[Number(mes) - 1];
  return nombre ? `en la casa desde ${nombre} de ${anio}` : 'en la casa';
}

const quienesSomos = (codigo: string, nombre: string): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(nombre || 'Nuestra casa')}</h3>
        <span class="pill">${Math.max(1, miembros().length)}</span>
      </div>
      <p class="hint">
        Código <b>${esc(codigo)}</b>. Quien lo tenga entra en la casa, así que se comparte con quien vive aquí y con nadie más.
      </p>
      ${
        miembros().length
          ? lista(
              miembros().map(miembro =>
                fila(esc(miembro.uid === yo() ? 'Tú' : miembro.nombre || 'Alguien de la casa'), {
                  detalle: esc(desdeCuando(miembro)),
                }),
              ),
            )
          : html`
            <p class="hint">
              Todavía no he podido leer quién más está en la casa. Se vuelve a mirar al abrir la app.
            </p>
          `
      }
      ${boteSinSitio()}
      ${boton('Compartir el código', toque('compartir-hogar'), { clase: 'suave ancho' })}
    </section>
  `;

const queSeComparte = (): Html =>
  html`
    <section class="pila">
      <h3 class="grupo">Qué se comparte</h3>
      <div class="card">
        ${lista(
          DOMINIOS.map(({ id, nombre, que }) =>
            filaInterruptor(
              html`${toque('dominio-hogar', { id })} aria-label="Compartir ${esc(nombre)}"`,
              comparte(id),
              nombre,
              que,
              ico(ICO_DOMINIO[id] ?? 'casa', { tam: 20 }),
            ),
          ),
        )}
        <p class="hint">
          De fábrica solo van las tareas. Lo que enciendas aquí lo ve quien viva en esta casa; lo que apagues deja de subir, y no le borra nada a nadie de lo que ya subiste.
        </p>
      </div>
    </section>
  `;

const loQueNoSale = (): Html =>
  html`
    <section class="card">
      <h3>Lo que no sale nunca</h3>
      <p class="hint">
        Tu salud, tu diario, el ciclo, el armario, los suplementos y tu dinero no entran en la casa ni con un interruptor: son de una persona, no de una casa. Los gastos comunes son otra cosa y van en el bote.
      </p>
    </section>
  `;

const aSolas = (): Html =>
  html`
    <section class="card">
      <p class="hint">
        Mientras vivas aquí solo, la app se comporta como siempre: el reparto y el bote aparecen en cuanto entre alguien más con el código.
      </p>
    </section>
  `;

export function renderCasaHogar() {
  const hogar = S.cuenta?.hogar;
  pon(
    'casa-cuerpo',
    hogar?.codigo
      ? html`
        <div class="tablero">
          ${quienesSomos(hogar.codigo, hogar.nombre)}
          ${queSeComparte()}
          ${loQueNoSale()}
          ${hayCasa() ? html`${comparte('tareas') && bloqueBalance()}${bloqueRamitas()}` : aSolas()}
        </div>
      `
      : sinHogar(),
  );
}

/** With what a new or joined home begins. */
export function hojaArranqueHogar(codigo?: string) {
  const luego = 'Esto se cambia luego, uno a uno.';
  hoja(
    '¿Por dónde empezáis?',
    codigo ? `Código ${codigo}. ${luego}` : luego,
    html`
      ${lista(
        ARRANQUES.map(({ id, nombre, recomendado, que }) =>
          fila(esc(`${nombre}${recomendado ? ' · lo normal' : ''}`), {
            tap: toque('arranque-hogar', { id }),
            guia: ico(recomendado ? 'check' : 'casa', { tam: 20 }),
            detalle: esc(que),
          }),
        ),
      )}
      <p class="hint">
        Lo tuyo —el diario, el ciclo, el dinero, la salud— no entra en ninguno de los tres: no tiene interruptor.
      </p>
    `,
  );
}
