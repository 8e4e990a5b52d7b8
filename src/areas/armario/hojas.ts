import {
  $,
  boton,
  botonGuardar,
  campoCuando,
  campoInterruptor,
  campoLista,
  campoNumero,
  campoTexto,
  delCatalogo,
  fila,
  hoja,
  icoSeguro,
  toque,
} from '../../cascara';
import { ico } from '../../iconos';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { enEuros, esc } from '../../nucleo/formato';
import { desgaste } from '../../nucleo/hogar/armario';
import { type Html, html } from '../../nucleo/html';
import type { Prenda } from '../../nucleo/tipos/modulos';
import { cargarFotos, hayFotos } from '../fotos/servicios';
import { coloresPrenda, prenda, tipoDeLaPrenda, tiposPrenda } from './estado';
import { ESTRELLA, fotoDeLaHoja, imagenDe, puestas, queEs } from './piezas';

export function hojaPrenda(id = '') {
  const p = prenda(id);
  const [tipo, color] = [p?.tipo || 'camiseta', p?.color || 'negro'];
  hoja(
    p?.nombre ?? 'Nueva prenda',
    p ? '' : 'Con el tipo y el color basta. La foto se añade después si quieres.',
    html`
      <input type="hidden" id="pr-id" value="${esc(p?.id)}">
      ${campoTexto('pr-nombre', 'Cómo la llamas', p?.nombre, 'La camisa azul')}
      <div class="campos">
        ${campoLista('pr-tipo', 'Qué es', delCatalogo(tiposPrenda(), tipo), tipo)}
        ${campoLista('pr-color', 'Color', delCatalogo(coloresPrenda(), color), color)}
        ${campoTexto('pr-marca', 'Marca', p?.marca)}
        ${campoTexto('pr-talla', 'Talla', p?.talla)}
        ${campoCuando('pr-comprada', 'Comprada el', 'date', p?.comprada)}
        ${campoNumero({ id: 'pr-precio', etiqueta: 'Precio (€)', valor: p?.precio || null, decimales: 2 })}
      </div>
      <p class="hint">
        La fecha y el precio son opcionales, pero son lo que luego dice cuánto te ha costado cada puesta. Sin precio no se inventa: se deja en blanco.
      </p>
      ${campoInterruptor('pr-favorita', !!p?.favorita, 'Favorita', 'Suma puntos al proponer', ESTRELLA)}
      ${
        p &&
        html`
          <div id="pr-foto">${fotoDeLaHoja(p)}</div>
          ${boton('Retirarla del armario', toque('retirar-prenda', { id }), { clase: 'ghost' })}
        `
      }
      ${botonGuardar(toque('guardar-prenda'))}
    `,
  );
  void cargarFotos($('#pr-foto'));
}

function loQueSeSabe(p: Prenda): string {
  const { usos, precio, porUso, sinEstrenar } = desgaste(p, hoyISO());
  return [
    usos ? `La última vez, ${elCuando(p.usos.at(-1)!)}.` : 'Todavía no te la has puesto.',
    porUso !== null && `Te sale a ${enEuros(porUso)} cada vez.`,
    !precio && 'No consta el precio, así que no puedo decir cuánto te cuesta cada puesta.',
    sinEstrenar && 'Lleva más de medio año en el armario sin usarse.',
  ]
    .filter(Boolean)
    .join(' ');
}

const botonEstado = ({ id, estado }: Prenda): Html =>
  estado === 'limpia'
    ? boton('Me la pongo hoy', toque('me-lo-pongo', { id }))
    : boton('Está limpia', toque('pr-limpia', { id }));

export function hojaVerPrenda(id: string | undefined) {
  const p = prenda(id);
  if (!p) return;
  const marca = [p.marca, p.talla].filter(Boolean).join(' · ');
  hoja(
    p.nombre,
    queEs(p),
    html`
      <input type="hidden" id="pr-ver" value="${esc(p.id)}">
      ${p.foto && hayFotos() && imagenDe(p, 'foto')}
      <section class="card">
        <div class="card-cab">
          <h3>
            ${icoSeguro(tipoDeLaPrenda(p).icono, { tam: 20 })}
            ${esc(p.usos.length ? puestas(p.usos.length) : 'Sin estrenar')}
          </h3>
          <span class="hint">${esc(p.estado ?? 'limpia')}</span>
        </div>
        <p class="hint">${esc(loQueSeSabe(p))}</p>
        ${marca && fila(esc(marca), { guia: ico('info', { tam: 20 }) })}
      </section>
      <div class="acciones">
        ${botonEstado(p)}
        ${boton('Editar', toque('editar-prenda', { id: p.id }), { clase: 'suave' })}
      </div>
    `,
  );
  void cargarFotos($('#hoja-cuerpo'));
}
