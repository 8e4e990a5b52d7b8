import {
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoDia,
  campoLista,
  campoNumero,
  campoTexto,
  D,
  delCatalogo,
  hoja,
  toque,
  type Valor,
} from '../../cascara';
import { esc } from '../../nucleo/formato';
import { ET_RENUEVA } from '../../nucleo/hogar/papeles';
import { html } from '../../nucleo/html';
import type { Contrato, Garantia } from '../../nucleo/tipos/modulos';
import { bloqueAdjuntos } from './adjuntos';
import { contratoDe, garantiaDe, loQueCuesta, recsVivos, tiposContrato } from './estado';

const RENUEVA: readonly Valor[] = [
  ['', 'Sin renovación fija'],
  ...Object.entries(ET_RENUEVA).map(([id, texto]): Valor => [id, texto.replace('cada', 'Cada')]),
];

export function hojaContrato(id = '', previo: Partial<Contrato> = {}) {
  const guardado = contratoDe(id);
  const c: Partial<Contrato> = guardado ?? previo;
  const [tipo, huella] = [c.tipo || 'otro', c.huella ?? ''];
  const fijos = recsVivos();
  const recibos = [
    { id: '', nombre: 'Ninguno' },
    ...fijos.map(rec => ({ id: rec.huella, nombre: `${rec.concepto} · ${loQueCuesta(rec)}` })),
  ];
  hoja(
    guardado?.nombre ?? 'Un contrato',
    guardado ? guardado.proveedor : 'Qué es, desde cuándo y hasta cuándo te ata.',
    html`
      <input type="hidden" id="ct-id" value="${esc(guardado?.id)}">
      ${campoLista('ct-tipo', 'Tipo', delCatalogo(tiposContrato(), tipo, 'Otro contrato'), tipo)}
      ${campoTexto('ct-nombre', 'Nombre', c.nombre, 'Fibra de casa')}
      ${campoTexto('ct-proveedor', 'Con quién', c.proveedor, 'Movistar')}
      <div class="campos">
        ${campoCuando('ct-desde', 'Desde', 'date', c.desde)}
        ${campoCuando('ct-perm', 'Permanencia hasta', 'date', c.permanenciaHasta)}
      </div>
      ${campoLista('ct-renueva', 'Se renueva', RENUEVA, c.renueva ?? '')}
      ${campoCuando('ct-renueva-el', 'Renueva el (si no es el aniversario de «desde»)', 'date', c.renuevaEl)}
      ${
        fijos.length
          ? campoLista(
              'ct-huella',
              'El recibo del banco',
              delCatalogo(recibos, huella, 'El que tenía'),
              huella,
            )
          : html`<input type="hidden" id="ct-huella" value="${esc(huella)}">`
      }
      ${campoTexto('ct-notas', 'Nota', c.notas)}
      ${bloqueAdjuntos(guardado?.id)}
      ${
        guardado &&
        botonQuitar(
          guardado.baja ? 'Volver a darlo de alta' : 'Darlo de baja',
          toque('quitar-contrato', { id }),
        )
      }
      ${botonGuardar(toque('guardar-contrato'))}
    `,
  );
}

export function hojaGarantia(id = '', previo: Partial<Garantia> = {}) {
  const guardada = garantiaDe(id);
  const g: Partial<Garantia> = guardada ?? previo;
  hoja(
    guardada?.que ?? 'Una compra con garantía',
    guardada ? '' : 'Qué es, cuándo lo compraste y cuántos meses cubre.',
    html`
      <input type="hidden" id="ga-id" value="${esc(guardada?.id)}">
      <input type="hidden" id="ga-mov" value="${esc(g.movId)}">
      ${campoTexto('ga-que', 'Qué es', g.que, 'La lavadora')}
      <div class="campos">
        ${campoDia('ga-comprado', 'Comprado el', g.comprado)}
        ${campoNumero({
          id: 'ga-meses',
          etiqueta: 'Meses de garantía',
          entero: true,
          valor: g.meses ?? D.contratos_tipos?.garantia_meses ?? 36,
        })}
        ${campoTexto('ga-tienda', 'Dónde', g.tienda, 'MediaMarkt')}
        ${campoNumero({ id: 'ga-importe', etiqueta: 'Cuánto (€)', valor: g.cents ? g.cents / 100 : null, decimales: 2 })}
      </div>
      ${campoTexto('ga-notas', 'Nota', g.notas, 'Número de serie, dónde está el ticket…')}
      ${bloqueAdjuntos(guardada?.id)}
      ${guardada && botonQuitar('Quitarla', toque('quitar-garantia', { id }))}
      ${botonGuardar(toque('guardar-garantia'))}
    `,
  );
}
