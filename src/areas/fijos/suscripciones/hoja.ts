// The sheet of one subscription: what the statement does not know.

import {
  botonGuardar,
  botonQuitar,
  type Ctx,
  campoCuando,
  campoInterruptor,
  campoLista,
  campoNumero,
  campoSegmentos,
  campoTexto,
  cerrarHoja,
  delCatalogo,
  encendido,
  escrito,
  grave,
  hoja,
  numeroDe,
  S,
  toast,
  toque,
} from '../../../cascara';
import { aCents, aEuros, subcategorias } from '../../../nucleo/dinero/finanzas';
import { elegible, idNuevo, PERIODOS } from '../../../nucleo/dinero/suscripciones';
import { esDia, hoyISO } from '../../../nucleo/fechas';
import { html } from '../../../nucleo/html';
import type { Suscripcion } from '../../../nucleo/tipos/dinero';
import { cambiar, catsGasto, fin } from '../../finanzas/servicios';

/** What the open sheet carries beside its fields. */
type Oculto = Pick<Suscripcion, 'id' | 'huella' | 'desde'>;
let abierta: Oculto = { id: '' };

/** The stored one with that id, or else a new one that begins with what `borrador` has. */
export function hojaSuscripcion(id = '', borrador: Partial<Suscripcion> = {}) {
  const guardada = fin().suscripciones?.find(s => s.id === id);
  const s = guardada ?? borrador;
  abierta = { id: guardada?.id ?? '', huella: s.huella, desde: s.desde };
  hoja(
    s.nombre || 'Una suscripción',
    guardada ? 'Los cambios valen desde ya' : 'Lo que el extracto no sabe: cada cuánto y cuándo renueva',
    html`
      ${campoTexto('su-nombre', 'Cómo se llama', s.nombre, 'Netflix')}
      <div class="campos">
        ${campoNumero({ id: 'su-cuanto', etiqueta: 'Cuánto (€)', valor: s.cents ? aEuros(s.cents) : null, decimales: 2 })}
        ${campoCuando('su-proxima', 'Próxima renovación', 'date', s.proxima || hoyISO())}
      </div>
      ${campoSegmentos(
        'su-periodo',
        'Cada cuánto cobra',
        'data-periodo',
        Object.entries(PERIODOS).map(([periodo, texto]) => [periodo, texto.replace('cada ', '')] as const),
        elegible(s.periodo) ? s.periodo : 'mes',
      )}
      ${campoLista(
        'su-cat',
        'De qué es',
        delCatalogo(
          [{ id: '', nombre: 'sin clasificar' }, ...subcategorias(catsGasto())],
          s.cat ?? '',
          'La que tenía',
        ),
        s.cat,
      )}
      ${campoTexto('su-notas', 'Notas', s.notas, 'Plan familiar, lo pagamos a medias')}
      ${
        guardada &&
        campoInterruptor(
          'su-activa',
          guardada.activa !== false,
          'Activa',
          'Parada no cuenta en el total ni avisa, pero no se borra',
        )
      }
      ${guardada && botonQuitar('Borrarla', toque('su-borrar', { id: guardada.id }))}
      ${botonGuardar(toque('su-guardar'))}
    `,
  );
}

function guardarSuscripcion() {
  const { id, huella = '', desde } = abierta;
  const nombre = escrito('su-nombre');
  if (!nombre) return grave('¿Cómo se llama?', 'su-nombre');
  const cents = aCents(numeroDe('su-cuanto'));
  if (!(cents > 0)) return grave('¿Cuánto cobra?', 'su-cuanto');
  const proxima = escrito('su-proxima');
  if (!esDia(proxima)) return grave('¿Cuándo es la próxima?', 'su-proxima');
  const periodo = escrito('su-periodo');
  const datos: Omit<Suscripcion, 'id'> = {
    nombre,
    cents,
    proxima,
    huella,
    periodo: elegible(periodo) ? periodo : 'mes',
    cat: escrito('su-cat'),
    notas: escrito('su-notas'),
    desde: desde || hoyISO(),
    activa: !id || encendido('su-activa'),
  };
  const estaba = cambiar(id ? 'la suscripción de antes' : 'la suscripción nueva', () => {
    const guardada = S.fin.suscripciones?.find(s => s.id === id);
    if (guardada) Object.assign(guardada, datos);
    else S.fin.suscripciones = [...(S.fin.suscripciones ?? []), { id: idNuevo(), ...datos }];
    return !!guardada;
  });
  cerrarHoja();
  toast(estaba ? 'Suscripción cambiada' : `«${nombre}» apuntada`, { conDeshacer: true });
}

function borrar({ id }: Ctx) {
  cambiar('la suscripción', () => {
    S.fin.suscripciones = S.fin.suscripciones?.filter(s => s.id !== id);
  });
  cerrarHoja();
  toast('Borrada', { conDeshacer: true });
}

export const acciones = {
  'su-nueva': () => hojaSuscripcion(),
  'su-ver': ({ id }: Ctx) => hojaSuscripcion(id),
  'su-guardar': guardarSuscripcion,
  'su-borrar': borrar,
};
