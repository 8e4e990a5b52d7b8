import {
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoDia,
  campoLista,
  campoNumero,
  campoTexto,
  D,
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

/** What is stored is an option even where the list lacks it now. */
const conElSuyo = (valores: readonly Valor[], suyo: string, nombre = suyo): Valor[] =>
  valores.some(([valor]) => valor === suyo) ? [...valores] : [...valores, [suyo, nombre]];

const RENUEVA: readonly Valor[] = [
  ['', 'Sin renovación fija'],
  ...Object.entries(ET_RENUEVA).map(([id, texto]): Valor => [id, texto.replace('cada', 'Cada')]),
];

export function hojaContrato(id = '', previo: Partial<Contrato> = {}) {
  const suyo = contratoDe(id);
  const c: Partial<Contrato> = suyo ?? previo;
  const [tipo, huella] = [c.tipo || 'otro', c.huella ?? ''];
  const fijos = recsVivos();
  const recibos: Valor[] = [
    ['', 'Ninguno'],
    ...fijos.map((rec): Valor => [rec.huella, `${rec.concepto} · ${loQueCuesta(rec)}`]),
  ];
  hoja(
    suyo?.nombre ?? 'Un contrato',
    suyo ? suyo.proveedor : 'Qué es, desde cuándo y hasta cuándo te ata.',
    html`
      <input type="hidden" id="ct-id" value="${esc(suyo?.id)}">
      ${campoLista(
        'ct-tipo',
        'Tipo',
        conElSuyo(
          tiposContrato().map((t): Valor => [t.id, t.nombre]),
          tipo,
          'Otro contrato',
        ),
        tipo,
      )}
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
          ? campoLista('ct-huella', 'El recibo del banco', conElSuyo(recibos, huella, 'El que tenía'), huella)
          : html`<input type="hidden" id="ct-huella" value="${esc(huella)}">`
      }
      ${campoTexto('ct-notas', 'Nota', c.notas)}
      ${bloqueAdjuntos(suyo?.id)}
      ${
        suyo &&
        botonQuitar(suyo.baja ? 'Volver a darlo de alta' : 'Darlo de baja', toque('quitar-contrato', { id }))
      }
      ${botonGuardar(toque('guardar-contrato'))}
    `,
  );
}

export function hojaGarantia(id = '', previo: Partial<Garantia> = {}) {
  const suya = garantiaDe(id);
  const g: Partial<Garantia> = suya ?? previo;
  hoja(
    suya?.que ?? 'Una compra con garantía',
    suya ? '' : 'Qué es, cuándo lo compraste y cuántos meses cubre.',
    html`
      <input type="hidden" id="ga-id" value="${esc(suya?.id)}">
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
      ${bloqueAdjuntos(suya?.id)}
      ${suya && botonQuitar('Quitarla', toque('quitar-garantia', { id }))}
      ${botonGuardar(toque('guardar-garantia'))}
    `,
  );
}
