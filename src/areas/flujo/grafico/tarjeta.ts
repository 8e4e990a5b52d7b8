// The long chart of the money: what comes in, what goes out and what is left.

import { boton, cabeceraDato, chip, comoSeLee, segmentos, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import {
  nombreMesCorto,
  nombreMesLargo,
  type Punto,
  tituloModo,
  VENTANAS_FIN,
} from '../../../nucleo/dinero/finanzas';
import {
  agregados,
  type ContextoFlujo,
  conDosLados,
  type EstadoFlujo,
  pesosDe,
  type SerieFlujo,
  type SuperVista,
  superSerie,
  totalDe,
  VISTAS,
} from '../../../nucleo/dinero/flujo';
import { ctsCorto, esc } from '../../../nucleo/formato';
import { areasConEjes, despejadas, leyendaAreas } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import {
  catsGasto,
  chipsModo,
  fin,
  movimientos,
  puntosEnEuros,
  seDibuja,
  seriesParaGraf,
  sinApagadas,
  tramoConDatos,
  trozo,
} from '../../finanzas/servicios';
import { bloqueCruceSueldo } from './cruce';
import { detalleSuper } from './detalle';
import { estadoSuper } from './estado';
import { type PesoEn, panelAgregados } from './series';
import { ET_VISTA, pieSuper, porQueNada, TITULO_VISTA } from './textos';

const TOPE_MESES = 120;

/** What can be looked at from inside: its key and its name. */
function puertas({ vista, nivel }: EstadoFlujo, { series }: SuperVista): (readonly [string, string])[] {
  if (nivel || vista === 'total') return [];
  if (vista === 'gastos') return series.filter(s => !s.resto).map(s => [s.clave, s.nombre] as const);
  const hayOtros = series.find(s => s.clave === 'otros')?.puntos.some(([, v]) => v);
  return [
    ...(fin().nominas?.length ? [['sueldo', 'El sueldo'] as const] : []),
    ...(hayOtros ? [['otros', 'Otros ingresos'] as const] : []),
  ];
}

const migas = ({ migas: [raiz, aqui] }: SuperVista): Html | false =>
  !!aqui &&
  html`
    <div class="juntos">
      <button type="button" class="btn mini ghost" ${toque('super-subir')}>
        ${ico('atras', { tam: 16 })}
        ${esc(raiz?.nombre)}
      </button>
      <b>${esc(aqui.nombre)}</b>
    </div>
  `;

const ventanas = (conDatos: number, ventana: number): Html =>
  html`
    <div class="chips" role="group" aria-label="Cuántos meses se ven">
      ${VENTANAS_FIN.filter(([meses]) => meses <= 12 || conDatos >= meses).map(([meses, nombre]) =>
        chip(esc(nombre), toque('super-ventana', { k: String(meses) }), meses === ventana),
      )}
    </div>
  `;

/** The shares that say something: of a level's own side they would be the whole, of a gross pay more than that. */
function pesos({ vista, nivel }: EstadoFlujo, { referencia }: SuperVista, desde: number): PesoEn | null {
  if (vista === 'gastos') return (cents, i) => pesosDe(cents, desde + i, referencia);
  if (vista === 'ingresos' && !nivel)
    return (cents, i) => ({ ...pesosDe(cents, desde + i, referencia), deGastos: null });
  return null;
}

function contexto(conDatos: number, hasta: string, ventana: number): ContextoFlujo {
  const meses = Math.max(2, Math.min(ventana || conDatos, conDatos, TOPE_MESES));
  return {
    movimientos: movimientos(),
    nominas: fin().nominas,
    cats: catsGasto(),
    hasta: `${hasta}-28`,
    meses,
  };
}

export function bloqueSuperGrafico(): Html {
  const { meses: conDatos, hasta } = tramoConDatos();
  if (conDatos < 2) return NADA;
  const ctx = contexto(conDatos, hasta, estadoSuper().ventana);
  const vista = superSerie(ctx, estadoSuper());
  const estado = estadoSuper(vista.meses.length);
  const { modo, tramo, apagadas } = estado;

  const [desde, ultimo] = tramo ?? [0, vista.meses.length - 1];
  const corta = (puntos: readonly Punto[]): Punto[] => puntos.slice(desde, ultimo + 1);
  const recorta = (series: readonly SerieFlujo[]) => series.map(s => ({ ...s, puntos: corta(s.puntos) }));
  const columnas = vista.meses.slice(desde, ultimo + 1);
  V.finSuperEtiquetas = columnas;
  const columna = columnas.indexOf(estado.mes);

  const encendidas = recorta(vista.encendidas);
  const ambas = conDosLados(vista);
  const sinSigno = estado.vista === 'gastos';
  const pesoEn = pesos(estado, vista, desde);
  const linea = vista.linea && corta(vista.linea.puntos);
  const dicho = agregados(linea ?? totalDe(encendidas));
  const porMeses = vista.porMeses.linea?.puntos ?? totalDe(vista.porMeses.series);

  // Where all bands lie on one side, each has a colour of its own; the largest spending never that of what comes in.
  const paraGraf = seriesParaGraf(recorta(vista.series), !ambas, sinSigno ? 1 : 0);
  const cadaX = Math.max(3, Math.ceil(columnas.length / 7));
  const nombres = columnas.map(mes => esc(nombreMesCorto(mes)));
  const dibujo =
    seDibuja(totalDe(encendidas)) &&
    areasConEjes(sinApagadas(paraGraf, apagadas), {
      alto: 104,
      titulo: esc(tituloModo(TITULO_VISTA[estado.vista], modo)),
      linea: linea && { puntos: puntosEnEuros(linea) },
      accion: 'super-mes',
      rango: 'super',
      desde,
      marcado: columna,
      cadaX,
      nombres: columnas.map(mes => esc(nombreMesLargo(mes))),
      etiquetas: despejadas(nombres, cadaX),
    });
  const leyenda = leyendaAreas(paraGraf, {
    accion: 'super-serie',
    apagadas,
    linea: !!dibujo && !!vista.linea && esc(estado.vista === 'total' ? 'Lo que queda' : vista.linea.nombre),
  });
  const dentro = puertas(estado, vista);

  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('subir', { tam: 20 })}Cómo va el dinero</h3>
        ${cabeceraDato({
          ultimo: dicho.ultimo,
          media: dicho.media,
          fmt: cents => ctsCorto(sinSigno ? Math.abs(cents) : cents),
          urg: estado.vista === 'total' && (dicho.ultimo ?? 0) < 0,
        })}
      </div>
      ${segmentos(
        'Qué se mira',
        VISTAS.map(k => [ET_VISTA[k], k === estado.vista, toque('super-vista', { k })] as const),
      )}
      ${migas(vista)}
      ${ventanas(conDatos, estado.ventana)}
      ${chipsModo('super-modo', modo, 'seg-super-modo')}
      ${dibujo || html`<p class="hint">${porQueNada(estado, conDatos, !encendidas.length)}</p>`}
      ${leyenda}
      ${
        dibujo &&
        dentro.length > 0 &&
        html`
          <div class="strip">
            ${dentro.map(([k, nombre]) => chip(esc(nombre), toque('super-bajar', { k })))}
          </div>
          <p class="hint">Toca uno para ver por dentro de qué está hecho.</p>
        `
      }
      ${
        dibujo &&
        vista.series.some(s => s.estimado) &&
        html`
          <p class="hint">
            El IRPF que ves es una <strong>estimación</strong>: tu nómina no lo trae como línea suelta.
          </p>
        `
      }
      ${dibujo && comoSeLee('super', pieSuper(estado, vista), 'mod-finanzas')}
      ${tramo && boton(`Ver los ${vista.meses.length} meses`, toque('super-todo'), { clase: 'mini ghost' })}
      ${panelAgregados({ ultimo: dicho, meses: agregados(corta(porMeses)), encendidas, pesoEn, ambas, sinSigno })}
    </section>
    ${trozo('cruce', () => bloqueCruceSueldo(estado, ctx, vista.meses.length))}
    ${detalleSuper({ estado, vista, ctx, columna, pesoEn, ambas })}
  `;
}
