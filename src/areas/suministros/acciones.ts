import {
  type Acciones,
  alDeshacer,
  botonGuardar,
  botonIcono,
  type Ctx,
  campoDia,
  campoNumero,
  cerrarHoja,
  escrito,
  fila,
  grave,
  hoja,
  irAPapeles,
  lista,
  mutar,
  numeroDe,
  rehacerHoja,
  S,
  seVeHoja,
  toast,
  toque,
} from '../../cascara';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type TipoSuministro, tramos } from '../../nucleo/hogar/suministros';
import { html } from '../../nucleo/html';
import { idNuevo } from '../../nucleo/ids';
import { hacerRecordatorio } from '../recordatorios/servicios';
import { consumoDicho, contadorDe, lecturasDe, tipoDe } from './estado';

export function hojaLectura(id: string | undefined) {
  const tipo = tipoDe(id);
  if (!tipo?.contador) return;
  const ultima = lecturasDe(id).at(-1);
  hoja(
    `Contador de ${tipo.nombre.toLowerCase()}`,
    ultima
      ? `La última: ${consumoDicho(ultima.valor, tipo)} el ${fechaClara(ultima.fecha)}.`
      : 'La primera lectura no dice nada; la segunda, ya.',
    html`
      <input type="hidden" id="lc-tipo" value="${esc(tipo.id)}">
      ${campoDia('lc-fecha', 'Día')}
      ${campoNumero({
        id: 'lc-valor',
        etiqueta: `Lectura (${tipo.unidad})`,
        ejemplo: ultima ? num(ultima.valor) : 'lo que marca',
        ayuda: html`
          Lo que marca el contador, el número entero de la esquina, no lo que dice el recibo. Si te cambiaron el contador, apunta la nueva sin más: un retroceso no cuenta como consumo.
        `,
      })}
      ${botonGuardar(toque('guardar-lectura'))}
    `,
  );
}

const tituloLecturas = ({ nombre }: TipoSuministro): string => `Lecturas de ${nombre.toLowerCase()}`;

export function hojaLecturas(id: string | undefined) {
  const tipo = tipoDe(id);
  if (!tipo) return;
  const todas = lecturasDe(id);
  const hasta = new Map(tramos(todas).map(tramo => [tramo.hasta, tramo]));
  hoja(
    tituloLecturas(tipo),
    cuantos(todas.length, 'lectura', 'lecturas'),
    lista(
      todas.toReversed().map(({ fecha, valor }) => {
        const tramo = hasta.get(fecha);
        const gasto = tramo
          ? ` · ${consumoDicho(tramo.consumo, tipo)} en ${cuantos(tramo.dias, 'día', 'días')} (${num(tramo.porDia, 1)}/día)`
          : '';
        return fila(esc(consumoDicho(valor, tipo)), {
          detalle: esc(fechaClara(fecha) + gasto),
          mandos: botonIcono(
            'cerrar',
            `Quitar la lectura del ${fechaClara(fecha)}`,
            toque('quitar-lectura', { id: tipo.id, k: fecha }),
            18,
          ),
        });
      }),
    ),
  );
}

const ponLecturas = (tipo: string, lecturas: { fecha: string; valor: number }[]) => {
  const contador = contadorDe(tipo) ?? { id: idNuevo('ct'), tipo };
  const otros = (S.suministros?.contadores ?? []).filter(otro => otro.tipo !== tipo);
  S.suministros = { ...S.suministros, contadores: [...otros, { ...contador, lecturas }] };
};

function guardarLectura() {
  const [tipo, fecha, cifra] = [tipoDe(escrito('lc-tipo')), escrito('lc-fecha'), numeroDe('lc-valor')];
  if (!tipo) return;
  if (!fecha || fecha > hoyISO()) return grave('Pon el día', 'lc-fecha');
  if (cifra === null || cifra < 0) return grave('¿Qué marca el contador?', 'lc-valor');
  mutar(
    'la lectura del contador',
    ['suministros', 'rec'],
    ['hoy', 'agenda', 'mod-papeles', 'todo', 'cabecera'],
    () => {
      const otras = (contadorDe(tipo.id)?.lecturas ?? []).filter(lectura => lectura.fecha !== fecha);
      ponLecturas(tipo.id, [...otras, { fecha, valor: cifra }]);
      // Noting the reading is doing that reminder.
      hacerRecordatorio('contadores');
    },
  );
  cerrarHoja();
  const lecturas = lecturasDe(tipo.id);
  const tramo = tramos(lecturas).at(-1);
  const dicho =
    tramo?.hasta === fecha
      ? `${consumoDicho(tramo.consumo, tipo)} en ${cuantos(tramo.dias, 'día', 'días')}`
      : lecturas.length === 1
        ? 'Primera lectura. Con la siguiente habrá consumo'
        : 'Apuntada';
  toast(dicho, { conDeshacer: true });
}

function quitar({ id = '', k }: Ctx) {
  const [tipo, contador] = [tipoDe(id), contadorDe(id)];
  if (!tipo || !contador) return;
  mutar('la lectura del contador', ['suministros'], ['hoy', 'mod-papeles', 'todo', 'cabecera'], () =>
    ponLecturas(
      id,
      contador.lecturas.filter(({ fecha }) => fecha !== k),
    ),
  );
  const rehace = () => rehacerHoja(() => hojaLecturas(id));
  if (lecturasDe(id).length) rehace();
  else cerrarHoja();
  alDeshacer(() => seVeHoja(tituloLecturas(tipo)) && rehace());
  toast('Quitada', { conDeshacer: true });
}

export const acciones: Acciones = {
  'abrir-suministros': () => irAPapeles('suministros'),
  'nueva-lectura': ({ id }) => hojaLectura(id),
  'ver-lecturas': ({ id }) => hojaLecturas(id),
  'guardar-lectura': guardarLectura,
  'quitar-lectura': quitar,
};
