import {
  boton,
  botonGuardar,
  botonQuitar,
  campoLista,
  campoNumero,
  campoTexto,
  chip,
  comparte,
  hoja,
  lista,
  modulo,
  S,
  toque,
  type Valor,
} from '../../cascara';
import { ico } from '../../iconos';
import { ALERGENOS, DIETAS, ET_DIETA } from '../../nucleo/comida/dieta';
import { fechaClara, hoyISO, MESES } from '../../nucleo/fechas';
import { cuantos, enEuros, esc, mayuscula } from '../../nucleo/formato';
import { comoSeLlama, ideaPara } from '../../nucleo/hogar/cumples';
import { type Html, html } from '../../nucleo/html';
import { disponibleDelMes } from '../finanzas/servicios';
import { deMano, idDe, proximoDe, regalosPendientes, textoCumple } from './estado';

const larga = (dia: string): string => fechaClara(dia, hoyISO(), { larga: true });

/** What is left of the month's money, where it is known. A failure there must not keep the sheet shut. */
function loQueQueda(): Html | '' {
  try {
    const cents = modulo('finanzas') ? disponibleDelMes() : null;
    return typeof cents === 'number'
      ? html` Este mes te quedan unos ${enEuros(cents / 100, 0)} de lo que sueles tener.`
      : '';
  } catch {
    return '';
  }
}

export function hojaRegalo(clave: string | undefined) {
  const pregunta = regalosPendientes().find(una => una.clave === clave);
  if (!pregunta) return;
  const { p, fecha } = pregunta;
  const festivo = p.origen === 'festivo';
  hoja(
    p.nombre,
    festivo ? `${p.que} · ${larga(fecha)}` : `Cumple ${larga(fecha)}`,
    html`
      <input type="hidden" id="rg-clave" value="${esc(clave)}">
      ${campoTexto('rg-idea', 'Qué le compras', ideaPara(p, fecha), 'Una idea, aunque sea a medias')}
      <p class="hint">
        Con esto dejo de preguntarte por ${esc(p.nombre)} este año.${
          !festivo && esc(' La idea sale luego en su ficha y en el aviso del cumpleaños.')
        }
        ${loQueQueda()}
      </p>
      ${botonGuardar(toque('guardar-regalo'))}
    `,
  );
}

const MESES_DEL_ANIO = MESES.map((mes, i): Valor => [i + 1, mayuscula(mes)]);
const DIETAS_DEL_INVITADO = DIETAS.map((dieta): Valor => [dieta === 'todo' ? '' : dieta, ET_DIETA[dieta]]);

export function hojaCumple(id = '') {
  const p = deMano(id);
  const alergias = new Set<string>(p?.alergias);
  hoja(
    p?.nombre ?? 'Nuevo cumpleaños',
    p ? '' : 'Si tienes el calendario de Google conectado, los de tus contactos llegan solos.',
    html`
      <input type="hidden" id="cu-id" value="${esc(p?.id)}">
      ${campoTexto('cu-nombre', 'Quién', p?.nombre, 'Ana')}
      <div class="campos">
        ${campoNumero({ id: 'cu-dia', etiqueta: 'Día', valor: p?.dia, entero: true })}
        ${campoLista('cu-mes', 'Mes', MESES_DEL_ANIO, p?.mes ?? 1)}
      </div>
      ${campoNumero({
        id: 'cu-anio',
        etiqueta: 'Año de nacimiento (si lo sabes)',
        valor: p?.anio,
        entero: true,
        ayuda: esc(
          'Si lo dejas en blanco no se dice la edad, y ya está: es mejor no decirla que decirla mal.',
        ),
      })}
      ${campoTexto('cu-regalo', 'Idea de regalo', p?.regalo, 'Un libro de cocina')}
      ${campoTexto('cu-notas', 'Nota', p?.notas)}
      ${
        comparte('cuidados') &&
        S.hogar.miembros.length > 1 &&
        html`<p class="hint">La nota la lee también quien vive contigo. La idea de regalo se queda aquí.</p>`
      }
      <div class="campo" role="group" aria-labelledby="cu-alergias-et">
        <span class="et" id="cu-alergias-et">Lo que no come, si viene a casa</span>
        <div class="chips" id="cu-alergias">
          ${ALERGENOS.map(({ id: cual, nombre }) => chip(esc(nombre), html`data-alergia="${esc(cual)}"`, alergias.has(cual)))}
        </div>
      </div>
      ${campoLista('cu-dieta', 'Dieta', DIETAS_DEL_INVITADO, p?.dieta ?? '')}
      ${campoNumero({
        id: 'cu-aviso',
        etiqueta: 'Avisarme con (días)',
        entero: true,
        valor: p?.avisoDias ?? S.cumples?.avisoDias ?? 3,
      })}
      ${p && botonQuitar('Quitarlo', toque('quitar-cumple', { id }))}
      ${botonGuardar(toque('guardar-cumple'))}
    `,
  );
}

export function hojaVerCumple(id: string | undefined) {
  const uno = proximoDe(id);
  if (!uno) return;
  const { p, dias, edad, fecha } = uno;
  const deGoogle = p.origen === 'google';
  const idea = ideaPara(p, fecha);
  const apunte = (icono: string, texto: string | undefined) =>
    texto && html`<p class="fila">${ico(icono, { tam: 20 })}<span class="fila-t">${esc(texto)}</span></p>`;
  hoja(
    comoSeLlama(p),
    textoCumple(uno),
    html`
      <section class="card">
        <h3>${ico('campana', { tam: 20 })}${esc(mayuscula(larga(fecha)))}</h3>
        <p class="hint">
          ${esc(dias ? `${dias === 1 ? 'Falta' : 'Faltan'} ${cuantos(dias, 'día', 'días')}.` : 'Es hoy.')}
          ${!p.festivo && esc(edad === null ? ' No consta el año de nacimiento.' : ` Cumple ${edad}.`)}
        </p>
        ${lista([
          apunte('estrella', idea),
          apunte('lapiz', p.notas),
          deGoogle &&
            apunte(
              'info',
              'Viene de tu calendario de Google: la fecha se corrige sola desde Contactos y desde aquí no se puede borrar.',
            ),
        ])}
      </section>
      ${boton(deGoogle && !p.idMano ? 'Apuntar idea de regalo' : 'Editar', toque('editar-cumple', { id: idDe(p), k: p.nombre }), { clase: 'ancho' })}
    `,
  );
}
